#pragma once

#include <string>

#include "engine/core/FreqCountable.h"
#include "engine/core/Types.h"

namespace Vendrake {

class CFontManager;
class IParticleManager;
struct PictureFile;

// Values of VKTEXTURE_FORMAT in use; any other is kept and handed back.
enum VKTEXTURE_FORMAT : uint32_t {
    TEXTURE_FORMAT_NONE = 0,
    TEXTURE_FORMAT_ARGB8888 = 21,
    TEXTURE_FORMAT_RGB565 = 23,
    TEXTURE_FORMAT_ARGB4444 = 26,
};

enum VKPIXEL_FORMAT : int { PIXEL_RGB565 = 1, PIXEL_RGBA8888 = 2, PIXEL_RGBA4444 = 3 };

enum VKFILLMODE : int { FILL_OUTLINE = 0, FILL_SOLID = 1 };

enum VKPOOL_TYPE { POOL_DEFAULT = 0, POOL_MANAGED = 1 };

struct XDisplayMode {
    int width = 0;
    int height = 0;
    int bitsPerPixel = 0;
};

struct PictureInfo {
    int width = 0;
    int height = 0;
    VKTEXTURE_FORMAT format = TEXTURE_FORMAT_NONE;
    VKPOOL_TYPE pool = POOL_DEFAULT;
};

// A corner of a particle: place, colour and picture coordinates.
struct TCT1VERTEX {
    float x, y, z, rhw;
    VKCOLOR colour;
    float u, v;
};

// The same without the reciprocal of its depth.
struct UTCT1VERTEX {
    float x, y, z;
    VKCOLOR colour;
    float u, v;
};

enum VKALPHABLEND_TYPE : int;  // the numbers of StateManager.h
enum VKTEXCOLORBLEND_TYPE : int;

struct PSL_RENDSTATE {
    VKALPHABLEND_TYPE source;
    VKALPHABLEND_TYPE destination;
    bool operator==(const PSL_RENDSTATE& o) const {
        return source == o.source && destination == o.destination;
    }
};

// One picture drawn onto a rectangle of the screen.
struct DrawPictureParam {
    int picture = 0;
    const FRECT* destination = nullptr;
    const VKMATRIX3* matrix = nullptr;  // applied to the corners
    const VKCOLOR* colours = nullptr;   // one, or four: a corner each. None is white
    int colourCount = 0;
    int blend = 0;                  // 0 ordinary, 1 to 7 as PictureBlend.h lists
    const FRECT* source = nullptr;  // in parts of the picture, 0 to 1; none is all of it
    bool grey = false;
    float greyLimit = 0;  // from the top, in parts of the height
    float redLimit = 0;
    // A second picture, whose alpha says where the first is seen, and the part of it that is laid
    // over the whole of the first. What is drawn through a mask is never grey.
    int mask = 0;
    const FRECT* maskSource = nullptr;
};

// One picture for many rectangles.
struct DrawBatchPictureParam {
    int picture = 0;
    int secondPicture = 0;
    const FRECT* destinations = nullptr;
    int count = 0;  // 1 to 2048
    const VKCOLOR* colours = nullptr;
    int colourCount = 0;
    int blend = 0;
    const FRECT* source = nullptr;
    bool separateAlpha = false;
};

// Pictures by number, blending and particles: all that the particle systems need. 0 is no picture.
class IBaseRenderer {
public:
    virtual ~IBaseRenderer() = default;

    virtual XDisplayMode GetDisplayMode() const = 0;  // the logic space

    // Pictures from the bytes of a file; info, when given, tells what came out.
    virtual int LoadPictureFromMem(const void* data, int size, PictureInfo* info = nullptr,
                                   VKTEXTURE_FORMAT format = TEXTURE_FORMAT_NONE,
                                   VKPOOL_TYPE pool = POOL_MANAGED) = 0;
    virtual int NewPicture(int width, int height, PictureInfo* info = nullptr,
                           VKTEXTURE_FORMAT format = TEXTURE_FORMAT_NONE) = 0;
    // Only a picture of 32 bits takes the pixels; of others, just the sizes are checked.
    virtual bool SetPictureData(int picture, const void* data, int size, const CRECT* area) = 0;
    virtual bool FreePicture(int picture) = 0;
    virtual bool GetPictureInfo(int picture, PictureInfo& info) const = 0;
    virtual bool GetPictureInfo(int picture, int& pitch, int& width, int& height) const = 0;
    virtual bool IsTextureEtc(int) const { return false; }

    virtual void SetAlphaBlendSrcType(VKALPHABLEND_TYPE type) = 0;
    virtual void SetAlphaBlendDstType(VKALPHABLEND_TYPE type) = 0;
    virtual VKALPHABLEND_TYPE GetAlphaBlendSrcType() const = 0;
    virtual VKALPHABLEND_TYPE GetAlphaBlendDstType() const = 0;
    virtual void SetTextureColorBlendType(VKTEXCOLORBLEND_TYPE type) = 0;
    virtual VKTEXCOLORBLEND_TYPE GetTextureColorBlendType() const = 0;

    // Four vertices a particle. Collected ones are drawn together, by picture and blending.
    virtual bool DrawParticles(int picture, const TCT1VERTEX* vertices, int count) = 0;
    bool DrawParticles(int picture, const UTCT1VERTEX* vertices, int count);
    virtual bool CollectParticles(int picture, VKTEXCOLORBLEND_TYPE colourBlend,
                                  PSL_RENDSTATE state, const TCT1VERTEX* vertices, int count) = 0;
    virtual bool BatchDrawParticles() = 0;
};

// The engine's one drawing object. Every call draws at once, in the order of the calls; the main
// thread calls it while a frame is drawn.
class Renderer : public FreqCountable, public IBaseRenderer {
public:
    virtual int LoadPicture(const std::wstring& path) = 0;  // a package path
    virtual int LoadPictureFromNativePath(const std::string& path) = 0;
    // One that another thread has read and decoded, for a driver that takes these compressed forms.
    virtual int LoadPictureFile(const PictureFile& file, PictureInfo* info = nullptr,
                                VKTEXTURE_FORMAT format = TEXTURE_FORMAT_NONE,
                                VKPOOL_TYPE pool = POOL_MANAGED);
    virtual unsigned GetDriverForms() const { return 0; }  // a bit for each platform::PixelFormat

    virtual bool DrawPicture(const DrawPictureParam& param) = 0;
    bool DrawPicture(int picture, const FRECT& destination, VKCOLOR colour = 0xFFFFFFFF) {
        DrawPictureParam param;
        param.picture = picture;
        param.destination = &destination;
        param.colours = &colour;
        param.colourCount = 1;
        return DrawPicture(param);
    }
    // Draws nothing: it checks what it is given, and sets the blending of particles by the mode.
    bool DrawBatchPicture(const DrawBatchPictureParam& param);
    // Always as an outline; false for a mode that there is not.
    virtual bool DrawBox(const FRECT& box, VKCOLOR colour, VKFILLMODE fill = FILL_OUTLINE,
                         const VKMATRIX3* matrix = nullptr) = 0;

    // A render target is a picture too.
    virtual int CreateRenderTarget(int width, int height,
                                   VKTEXTURE_FORMAT format = TEXTURE_FORMAT_NONE) = 0;
    virtual bool FreeRenderTarget(int picture) = 0;
    virtual bool PushRenderTarget(int picture) = 0;
    virtual bool PopRenderTarget() = 0;
    // An atlas is added to the screen in the way of the pictures that it was put together from.
    virtual void ShapeLike(int /*atlas*/, int /*picture*/) {}

    virtual bool OnResetDevice() = 0;  // after the GL context was lost and its textures came back

    virtual IParticleManager* GetParticleManager() = 0;
    virtual CFontManager* GetFontManager() = 0;

    // The frame's draw calls go out as they come: there is nothing to begin or clear, and its end
    // only counts it.
    bool Begin(VKCOLOR) { return true; }

    bool ClearZ() { return true; }
    bool JustBegin() { return true; }
    bool JustEnd() { return true; }
    virtual bool End() {
        CountFrame();
        return true;
    }
};

}  // namespace Vendrake
