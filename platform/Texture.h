// A GL texture, made from a picture of any pixel format. A compressed format that the driver does
// not support is decoded first. After a lost context the texture restores itself. When the driver
// has no memory for it, it stays transparent until a later attempt succeeds. GL thread only.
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
    // Returns the picture again, which is needed after a lost context.
    using Source = std::function<std::optional<Picture>()>;

    // Keeps the picture, to restore the texture after a lost context. Null when the picture is too
    // large for GL or has too few bytes, or when GL refuses it.
    static std::shared_ptr<Texture> create(Picture picture);
    // Keeps only the source. Use this when the picture can be read again, or is small as a file.
    static std::shared_ptr<Texture> create(const Picture& picture, Source source);
    // Decodes a picture file and keeps the file's bytes, which take less memory than the pixels.
    static std::shared_ptr<Texture> decode(std::vector<uint8_t> file);
    ~Texture();

    // The compressed formats that the driver takes as they are, a bit for each PixelFormat.
    static unsigned compressedForms();

    PixelFormat format() const { return format_; }
    int pixelsWide() const { return width_; }
    int pixelsHigh() const { return height_; }
    GLuint name() const { return name_; }
    // The texture that holds the alpha of an ETC1 picture, for unit 1; 0 when there is none.
    GLuint alphaName() const { return alphaName_; }

    // Replaces a part of the texture. `pixels` has the texture's own format, in rows without
    // padding. False for a compressed texture, a part that is not all inside, or too few bytes.
    bool update(int x, int y, int width, int height, const void* pixels, size_t size);

    // An idle texture is not drawn. If the GL context is lost meanwhile, the texture is not loaded
    // again, and its name is 0.
    void setIdle(bool isIdle) { isIdle_ = isIdle; }

    // Loads the picture from the source again. A texture without a source stays as it is.
    bool reload();

    // Whether the driver had no memory for the texture. tryMissingAgain() is called in each frame.
    // It tries only one such texture a frame, so that the game does not stall, and waits a second
    // after a failure.
    bool isMissing() const { return isMissing_; }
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
