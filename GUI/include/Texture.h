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
        PF_RGB = 0,
        PF_RGBA = 1,
        PF_PVRTC2 = 2,
        PF_PVRTC4 = 3,
        PF_ATC = 4,
        PF_ATC_SECOND = 5,
        PF_NONE = 6,
        PF_DXT3 = 7,
        PF_DXT5 = 8,
        PF_ETC = 9,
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
