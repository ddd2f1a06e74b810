#pragma once

#include <string>

#include "engine/core/FreqCountable.h"
#include "engine/core/Types.h"

namespace Vendrake {

class CFontManager;
class IParticleManager;
struct PictureFile;

// The texture formats that have a name here. A picture can also have another number, for example
// the code "DXT5" from a DDS file.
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

// A corner of a picture or particle: position, colour and texture coordinates.
struct TCT1VERTEX {
    float x, y, z, rhw;
    VKCOLOR colour;
    float u, v;
};

// Like TCT1VERTEX, but without rhw.
struct UTCT1VERTEX {
    float x, y, z;
    VKCOLOR colour;
    float u, v;
};

enum VKALPHABLEND_TYPE : int;  // defined in StateManager.h
enum VKTEXCOLORBLEND_TYPE : int;

struct PSL_RENDSTATE {
    VKALPHABLEND_TYPE source;
    VKALPHABLEND_TYPE destination;
    bool operator==(const PSL_RENDSTATE& o) const {
        return source == o.source && destination == o.destination;
    }
};

// The parameters of DrawPicture(), which draws a picture into a rectangle of the screen.
struct DrawPictureParam {
    int picture = 0;
    const FRECT* destination = nullptr;
    const VKMATRIX3* matrix = nullptr;  // applied to the corners
    // One colour, or four: top left, top right, bottom left, bottom right. Null: white.
    const VKCOLOR* colours = nullptr;
    int colourCount = 0;
    int blend = 0;                  // a PictureBlend
    const FRECT* source = nullptr;  // shown part of the picture, 0 to 1; null: all
    bool grey = false;
    float greyLimit = 0;  // the part of the height, from the top, that is grey
    float redLimit = 0;
    // An optional second picture. Its alpha decides where the first one is visible. `maskSource` is
    // the part of it that covers the whole first picture. A masked picture is never grey.
    int mask = 0;
    const FRECT* maskSource = nullptr;
};

// The parameters of DrawBatchPicture(), which draws nothing.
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

// Functions for pictures, blending and particles. Particle systems draw with them. Each picture has
// a number; 0 stands for none.
class IBaseRenderer {
public:
    virtual ~IBaseRenderer() = default;

    virtual XDisplayMode GetDisplayMode() const = 0;  // size in logic coordinates

    // Creates a picture from the bytes of a file. If `info` is given, it gets the size and format.
    virtual int LoadPictureFromMem(const void* data, int size, PictureInfo* info = nullptr,
                                   VKTEXTURE_FORMAT format = TEXTURE_FORMAT_NONE,
                                   VKPOOL_TYPE pool = POOL_MANAGED) = 0;
    virtual int NewPicture(int width, int height, PictureInfo* info = nullptr,
                           VKTEXTURE_FORMAT format = TEXTURE_FORMAT_NONE) = 0;
    // Changes only pictures with 32 bits per pixel. For others, it checks the parameters, but their
    // pixels stay as they are.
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

    // `count` is the number of vertices, four for each quad. CollectParticles() stores particles;
    // BatchDrawParticles() then draws those with the same picture and blending together.
    virtual bool DrawParticles(int picture, const TCT1VERTEX* vertices, int count) = 0;
    bool DrawParticles(int picture, const UTCT1VERTEX* vertices, int count);
    virtual bool CollectParticles(int picture, VKTEXCOLORBLEND_TYPE colourBlend,
                                  PSL_RENDSTATE state, const TCT1VERTEX* vertices, int count) = 0;
    virtual bool BatchDrawParticles() = 0;
};

// Draws pictures, boxes and particles in the order of the calls. Only collected particles are drawn
// later. Main thread only.
class Renderer : public FreqCountable, public IBaseRenderer {
public:
    virtual int LoadPicture(const std::wstring& path) = 0;  // path in the file packages
    virtual int LoadPictureFromNativePath(const std::string& path) = 0;
    // Creates a picture from a decoded file. Another thread may decode it; GetDriverForms() tells
    // that thread which compressed formats the graphics driver supports.
    virtual int LoadPictureFile(const PictureFile& file, PictureInfo* info = nullptr,
                                VKTEXTURE_FORMAT format = TEXTURE_FORMAT_NONE,
                                VKPOOL_TYPE pool = POOL_MANAGED);
    // A bit for each compressed platform::PixelFormat that the graphics driver supports.
    virtual unsigned GetDriverForms() const { return 0; }

    virtual bool DrawPicture(const DrawPictureParam& param) = 0;
    bool DrawPicture(int picture, const FRECT& destination, VKCOLOR colour = 0xFFFFFFFF) {
        DrawPictureParam param;
        param.picture = picture;
        param.destination = &destination;
        param.colours = &colour;
        param.colourCount = 1;
        return DrawPicture(param);
    }
    // Draws nothing. Only checks the parameters, and sets the blending of particles to param.blend.
    bool DrawBatchPicture(const DrawBatchPictureParam& param);
    // Draws only the outline, even with FILL_SOLID. Returns false for an unknown fill mode.
    virtual bool DrawBox(const FRECT& box, VKCOLOR colour, VKFILLMODE fill = FILL_OUTLINE,
                         const VKMATRIX3* matrix = nullptr) = 0;

    // A render target can be drawn like any other picture.
    virtual int CreateRenderTarget(int width, int height,
                                   VKTEXTURE_FORMAT format = TEXTURE_FORMAT_NONE) = 0;
    virtual bool FreeRenderTarget(int picture) = 0;
    virtual bool PushRenderTarget(int picture) = 0;
    virtual bool PopRenderTarget() = 0;
    // Call this when `picture` was copied into `atlas`. An atlas that contains a PNG is blended
    // like a PNG.
    virtual void ShapeLike(int /*atlas*/, int /*picture*/) {}

    // Call this after a lost GL context, once the textures are restored.
    virtual bool OnResetDevice() = 0;

    virtual IParticleManager* GetParticleManager() = 0;
    virtual CFontManager* GetFontManager() = 0;

    // Drawing needs no preparation, so these functions do nothing. Only End() counts the frame,
    // unless a subclass overrides it.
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
