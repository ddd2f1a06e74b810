// Reads and decodes picture files: PVR, ATC, DDS, PNG, JPEG and TGA.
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

// A decoded picture file. Any thread can create it; only the main thread can then make the texture.
struct PictureFile {
    PictureFile() = default;
    // driverForms: the compressed formats that the driver supports, from Renderer::GetDriverForms()
    PictureFile(XBuffer file, unsigned driverForms);

    XBuffer bytes;                             // empty: the file is missing or empty
    std::optional<platform::Picture> picture;  // empty: the file cannot be decoded
};

// Reads and decodes a picture file in the background. Derived classes pass file_ to the renderer in
// OnReady().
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

// Returns null when there is no picture or GL cannot use it.
std::shared_ptr<platform::Texture> MakeTexture(const PictureFile& file);

enum VKIMAGE_FILEFORMAT { IMAGE_BMP, IMAGE_JPEG, IMAGE_TGA, IMAGE_PNG, IMAGE_DDS };

struct VKIMAGE_INFO {
    VKIMAGE_FILEFORMAT type = IMAGE_TGA;
    VKTEXTURE_FORMAT format = TEXTURE_FORMAT_ARGB8888;  // the texture format that suits the file
};

// Detects the type of a file by its first bytes. If that fails, or the file is too short for its
// type, returns false and leaves `info` unchanged.
bool GetCreateTextureFormatFromFileInMemory(const void* file, size_t size, VKIMAGE_INFO& info);

// Only the 8888, 565 and 4444 formats are converted. Any other number is treated as a
// platform::PixelFormat.
platform::PixelFormat GetPlatformPixelFormat(VKTEXTURE_FORMAT format);
platform::PixelFormat GetPlatformPixelFormat(VKPIXEL_FORMAT format);

// Returns the size of a row in bytes, with its padding: a row of pixels for ARGB8888 and ARGB4444,
// a row of blocks for DXT formats. Returns 0 for any other format.
int RowBytes(VKTEXTURE_FORMAT format, int width);

}  // namespace Vendrake
