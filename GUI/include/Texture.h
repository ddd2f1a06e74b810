#pragma once

#include <cstddef>

#include "GUI/include/Rect.h"
#include "GUI/include/Size.h"
#include "GUI/include/String.h"
#include "GUI/include/Vector2.h"

namespace GUI {

// A picture on the graphics processor. Made and destroyed by the renderer.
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

    virtual const Size& getSize() const = 0;  // of the texture itself, in texels
    virtual const Size& getOriginalDataSize() const = 0;
    virtual const Vector2& getTexelScaling() const = 0;
    virtual bool hasFailed() const { return false; }  // its file holds no picture

    virtual void loadFromFile(const String& name, const String& resourceGroup) = 0;
    // Compressed formats take the whole bytes of the file.
    virtual void loadFromMemory(const void* data, size_t byteCount, const Size& size,
                                PixelFormat format) = 0;
    virtual void updataFromMemory(const void* data, const Size& dataSize, const Rect& area,
                                  PixelFormat format) = 0;
};

}  // namespace GUI
