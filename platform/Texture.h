// A GL texture made from a picture in any of its forms. What the driver cannot take compressed is
// decoded first. It comes back by itself after a lost context, and when the driver had no memory
// for it: until then it is transparent. GL thread only.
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
    // Gives the picture once more, as it is wanted after a lost context.
    using Source = std::function<std::optional<Picture>()>;

    // The texture keeps the picture for a lost context. Null when the sides are beyond what GL
    // takes, the bytes are too few for them, or GL refuses.
    static std::shared_ptr<Texture> create(Picture picture);
    // It keeps nothing but the source: better for what can be read again or is small as a file.
    static std::shared_ptr<Texture> create(const Picture& picture, Source source);
    // Decodes a picture file and keeps its bytes, which are fewer than the pixels.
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

    // Replaces a part. The rows follow one another without gaps, in the picture's own format; false
    // for a compressed texture, a part outside of it, or too few bytes.
    bool update(int x, int y, int width, int height, const void* pixels, size_t size);

    // Nobody draws an idle texture. If the context is lost meanwhile, it stays away and has no
    // name.
    void setIdle(bool isIdle) { isIdle_ = isIdle; }

    // Asks the source again; a texture without one stays as it is.
    bool reload();

    // Whether the driver had no memory for it. Those are tried again, one a frame so that the game
    // goes on meanwhile, and after a failure not for a second.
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
