#pragma once

#include <cstddef>

#include "GUI/include/Rect.h"
#include "GUI/include/Size.h"
#include "GUI/include/String.h"
#include "GUI/include/Vector2.h"

namespace GUI {

// A picture in the memory of the graphics processor. The renderer creates and destroys it.
class Texture {
public:
    enum PixelFormat {
        Rgb = 0,
        Rgba = 1,
        Pvrtc2 = 2,
        Pvrtc4 = 3,
        Atc = 4,
        AtcSecond = 5,
        NoFormat = 6,
        Dxt3 = 7,
        Dxt5 = 8,
        Etc = 9,
    };

    virtual ~Texture() = default;

    virtual const Size& getSize() const = 0;  // of the whole texture, in texels
    virtual const Size& getOriginalDataSize() const = 0;
    virtual const Vector2& getTexelScaling() const = 0;
    virtual bool hasFailed() const { return false; }  // true if its file could not be loaded

    virtual void loadFromFile(const String& name, const String& resourceGroup) = 0;
    // For a compressed format, `data` holds a whole picture file, including its header.
    virtual void loadFromMemory(const void* data, size_t byteCount, const Size& size,
                                PixelFormat format) = 0;
    virtual void updataFromMemory(const void* data, const Size& dataSize, const Rect& area,
                                  PixelFormat format) = 0;
};

}  // namespace GUI
