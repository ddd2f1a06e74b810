// The files that pictures come from: PVR, ATC, DDS, PNG, JPEG or TGA.
#pragma once

#include <cstddef>
#include <memory>
#include <optional>

#include "engine/core/FileIOManager.h"
#include "engine/render/Renderer.h"
#include "platform/Picture.h"

namespace platform {
class Texture;
}  // namespace platform

namespace Vendrake {

// One that has been decoded, which any thread can do. Only its texture is left to make.
struct PictureFile {
    PictureFile() = default;
    PictureFile(XBuffer file, unsigned driverForms);  // that the renderer names

    XBuffer bytes;                             // none: there is no such file
    std::optional<platform::Picture> picture;  // none: it is broken, or of another kind
};

// Reads and decodes one in the background. OnReady hands it to the renderer.
class PictureReadTask : public FileIOManager::AsyncReadTask {
public:
    PictureReadTask(const Renderer& renderer, const std::wstring& path, int priority = 0)
        : AsyncReadTask(path, priority), driverForms_(renderer.GetDriverForms()) {}

    size_t GetUpload() const override { return file_.picture ? file_.picture->pixels.size() : 0; }

protected:
    void Execute() override;

    PictureFile file_;

private:
    const unsigned driverForms_;
};

// Null when there is no picture, or GL cannot take it.
std::shared_ptr<platform::Texture> MakeTexture(const PictureFile& file);

enum VKIMAGE_FILEFORMAT { IMAGE_BMP, IMAGE_JPEG, IMAGE_TGA, IMAGE_PNG, IMAGE_DDS };

struct VKIMAGE_INFO {
    VKIMAGE_FILEFORMAT type = IMAGE_TGA;
    VKTEXTURE_FORMAT format = TEXTURE_FORMAT_ARGB8888;  // that the file suggests
};

// The kind of a file by its first bytes. False, with the info as it was, when they say nothing or
// are too few for that kind.
bool GetCreateTextureFormatFromFileInMemory(const void* file, size_t size, VKIMAGE_INFO& info);

// Numbers that the engine has no name for count as those of the platform.
platform::PixelFormat GetPlatformPixelFormat(VKTEXTURE_FORMAT format);
platform::PixelFormat GetPlatformPixelFormat(VKPIXEL_FORMAT format);

// How long a row of pixels is in a format; 0 when that is not known.
int RowBytes(VKTEXTURE_FORMAT format, int width);

}  // namespace Vendrake
