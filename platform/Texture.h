// A GL texture, made from a picture of any pixel format. A compressed format that the driver does
// not support is decoded first. After a lost context the texture restores itself, unless it is
// idle. When the driver has no memory for the picture, the texture is transparent until a later
// attempt succeeds. GL thread only.
#pragma once

#include <GLES2/gl2.h>

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "platform/GlContext.h"
#include "platform/Picture.h"

namespace platform {

class Texture final : GlObject {
public:
    // Loads the picture again, for example after a lost context. Returns nothing when that fails.
    using Source = std::function<std::optional<Picture>()>;

    // Keeps the picture, to restore the texture after a lost context. Returns null when the
    // picture's size is not allowed, when it has too few bytes, or when GL reports an error other
    // than a lack of memory.
    static std::shared_ptr<Texture> create(Picture picture);
    // Keeps the source instead of the picture. This saves memory when the picture can be read from
    // a file again.
    static std::shared_ptr<Texture> create(const Picture& picture, Source source);
    // Decodes a picture file, and keeps the file's bytes, which usually take less memory than the
    // pixels. Returns null when the file cannot be decoded.
    static std::shared_ptr<Texture> decode(std::vector<uint8_t> file);
    ~Texture();

    // The compressed formats that the driver takes as they are, a bit for each PixelFormat.
    static unsigned compressedForms();

    PixelFormat format() const { return format_; }
    int pixelsWide() const { return width_; }
    int pixelsHigh() const { return height_; }
    GLuint name() const { return name_; }
    // The texture that holds the alpha of an ETC1 picture; 0 when there is none. The shaders with
    // "Etc" in their names read it from texture unit 1.
    GLuint alphaName() const { return alphaName_; }

    // Replaces a part of the texture. `pixels` has the texture's own format, in rows without
    // padding. False for a compressed texture, a part that is not all inside, or too few bytes.
    bool update(int x, int y, int width, int height, const void* pixels, size_t size);

    // Marks the texture as out of use for now, or as used again. When the GL context is lost, an
    // idle texture is not loaded again, and its name becomes 0.
    void setIdle(bool isIdle) { isIdle_ = isIdle; }

    // Loads the picture from the source again. A texture without a source stays as it is.
    bool reload();

    // Whether the picture is missing because the driver had no memory for it.
    bool isMissing() const { return isMissing_; }
    // Loads one missing picture again, unless that has failed within the last second. The director
    // calls this before it draws the scene; `now` is in seconds.
    static void tryMissingAgain(double now);

private:
    Texture() = default;
    bool upload(const Picture& picture);
    void setMissing(bool isMissing);
    std::optional<Picture> askSource() const;
    void restore() override;
    void bringBack();

    PixelFormat format_ = PixelFormat::Rgba8888;
    int width_ = 0;
    int height_ = 0;
    GLuint name_ = 0;
    GLuint alphaName_ = 0;
    bool isMissing_ = false;
    bool isIdle_ = false;
    Picture kept_;  // what to upload after a lost context, unless there is a source
    Source source_;
};

}  // namespace platform
