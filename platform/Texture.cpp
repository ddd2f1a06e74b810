/*
 * Uploads pictures to GL and brings them back when the context or memory was lost. Both create()
 * functions go through upload(), which sends the colours, then a separate alpha texture if the
 * picture needs one, and records through setMissing() whether memory ran out. For a later upload a
 * texture has either a source to ask or its kept_ picture, and bringBack() chooses between them.
 * Textures without memory wait in one shared list, from which tryMissingAgain() takes the first.
 */
#include "platform/Texture.h"

#include <GLES2/gl2ext.h>

#include <algorithm>
#include <cstring>
#include <exception>
#include <utility>
#include <vector>

#include "platform/BlockDecoders.h"
#include "platform/GlState.h"
#include "platform/Log.h"

namespace platform {

namespace {

struct PixelForm {
    GLenum channels;
    GLenum type;
    int bytes;
};

PixelForm pixelForm(PixelFormat format) {
    switch (format) {
        case PixelFormat::Rgb888:
            return {GL_RGB, GL_UNSIGNED_BYTE, 3};
        case PixelFormat::Rgb565:
            return {GL_RGB, GL_UNSIGNED_SHORT_5_6_5, 2};
        case PixelFormat::Rgba4444:
            return {GL_RGBA, GL_UNSIGNED_SHORT_4_4_4_4, 2};
        // Compressed formats end up here too, which fits the RGBA pixels that uploadColors()
        // decodes them to.
        default:
            return {GL_RGBA, GL_UNSIGNED_BYTE, 4};
    }
}

struct CompressedForm {
    PixelFormat format;
    GLenum name;
    const char* extension;
};

constexpr CompressedForm KnownForms[] = {
    {PixelFormat::Pvrtc2, GL_COMPRESSED_RGBA_PVRTC_2BPPV1_IMG, "GL_IMG_texture_compression_pvrtc"},
    {PixelFormat::Pvrtc4, GL_COMPRESSED_RGBA_PVRTC_4BPPV1_IMG, "GL_IMG_texture_compression_pvrtc"},
    {PixelFormat::Etc1, GL_ETC1_RGB8_OES, "GL_OES_compressed_ETC1_RGB8_texture"},
    {PixelFormat::Atc, GL_ATC_RGBA_EXPLICIT_ALPHA_AMD, "GL_AMD_compressed_ATC_texture"},
    {PixelFormat::AtcInterpolated, GL_ATC_RGBA_INTERPOLATED_ALPHA_AMD,
     "GL_AMD_compressed_ATC_texture"},
    {PixelFormat::Dxt1, GL_COMPRESSED_RGBA_S3TC_DXT1_EXT, "GL_EXT_texture_compression_s3tc"},
    {PixelFormat::Dxt3, GL_COMPRESSED_RGBA_S3TC_DXT3_EXT, "GL_EXT_texture_compression_s3tc"},
    {PixelFormat::Dxt5, GL_COMPRESSED_RGBA_S3TC_DXT5_EXT, "GL_EXT_texture_compression_s3tc"},
};

// GL's name for a compressed format; 0 when the driver does not support it.
GLenum compressedForm(PixelFormat format) {
    for (const CompressedForm& form : KnownForms) {
        if (form.format == format) return gl::hasExtension(form.extension) ? form.name : 0;
    }
    return 0;
}

// Binds the texture, and sets its filters and edges. Creates the texture first when `name` is 0.
void prepare(GLuint& name) {
    if (name == 0) glGenTextures(1, &name);
    gl::bindTexture(name);
    // GL's default filter expects mipmaps, and no mipmaps are uploaded. OpenGL ES 2.0 also
    // requires clamped edges for sizes that are not powers of two.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    // Rows have no padding. Three RGB888 pixels take 9 bytes, but with GL's default alignment of 4
    // it would step 12 bytes to the next row.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
}

GLenum uploadPixels(const PixelForm& form, int width, int height, const uint8_t* pixels) {
    glTexImage2D(GL_TEXTURE_2D, 0, GLint(form.channels), width, height, 0, form.channels, form.type,
                 pixels);
    return glGetError();
}

bool uploadBlocks(const Picture& picture) {
    const GLenum form = compressedForm(picture.format);
    if (form == 0) return false;
    glCompressedTexImage2D(GL_TEXTURE_2D, 0, form, picture.width, picture.height, 0,
                           GLsizei(pictureSize(picture.format, picture.width, picture.height)),
                           picture.pixels.data());
    // Reading the error also clears it, so a refused compressed upload does not spoil the result
    // of the decoded one that uploadColors() tries next.
    return glGetError() == GL_NO_ERROR;
}

GLenum uploadColors(const Picture& picture) {
    // Owns the decoded or blank pixels, and must outlive the upload because `pixels` may point
    // into it.
    std::vector<uint8_t> made;
    const uint8_t* pixels = picture.pixels.data();
    if (isCompressed(picture.format)) {
        if (uploadBlocks(picture)) return GL_NO_ERROR;
        made.resize(pictureSize(PixelFormat::Rgba8888, picture.width, picture.height));
        decodeBlocks(picture.format, picture.width, picture.height, pixels, made.data());
        pixels = made.data();
    } else if (picture.pixels.empty()) {
        // Given a null pointer, GL would leave the contents undefined. Zeros make the texture
        // transparent, or black in a format without alpha.
        made.resize(pictureSize(picture.format, picture.width, picture.height));
        pixels = made.data();
    }
    return uploadPixels(pixelForm(picture.format), picture.width, picture.height, pixels);
}

// The textures that the driver had no memory for, in the order in which they are tried again. The
// list is never destroyed, since static objects may still own textures when the program ends.
std::vector<Texture*>& missing() {
    static auto& all = *new std::vector<Texture*>;
    return all;
}

}  // namespace

std::shared_ptr<Texture> Texture::create(Picture picture) {
    std::shared_ptr<Texture> texture(new Texture);
    if (!texture->upload(picture)) return nullptr;
    texture->kept_ = std::move(picture);
    return texture;
}

std::shared_ptr<Texture> Texture::create(const Picture& picture, Source source) {
    std::shared_ptr<Texture> texture(new Texture);
    if (!texture->upload(picture)) return nullptr;
    texture->source_ = std::move(source);
    return texture;
}

std::shared_ptr<Texture> Texture::decode(std::vector<uint8_t> file) {
    const std::optional<Picture> picture = decodePicture(file.data(), file.size());
    if (!picture) return nullptr;
    return create(*picture,
                  [file = std::move(file)] { return decodePicture(file.data(), file.size()); });
}

Texture::~Texture() {
    // Takes the texture off the missing list, which would otherwise keep a pointer to a destroyed
    // object.
    setMissing(false);
    gl::deleteTexture(name_);
    gl::deleteTexture(alphaName_);
}

bool Texture::upload(const Picture& picture) {
    if (!isComplete(picture)) return false;
    if (std::max(picture.width, picture.height) > gl::maxTextureSize()) return false;
    const std::vector<uint8_t> alpha = alphaPlane(picture);

    // Forgets errors of earlier calls, so that only those of the upload count.
    for (int old = 0; old < 8 && glGetError() != GL_NO_ERROR; ++old) {
    }
    prepare(name_);
    GLenum error = uploadColors(picture);
    if (alpha.empty()) {
        // An earlier picture may have had an alpha texture that this one does not need. The name
        // becomes 0, so alphaName() reports none.
        gl::deleteTexture(std::exchange(alphaName_, 0));
    } else if (error == GL_NO_ERROR) {
        prepare(alphaName_);
        const PixelForm form{GL_ALPHA, GL_UNSIGNED_BYTE, 1};
        error = uploadPixels(form, picture.width, picture.height, alpha.data());
    }
    // Lack of memory counts as success here: the caller gets a transparent texture that is tried
    // again later. The size recorded below is still the picture's, although GL holds one pixel.
    if (error != GL_NO_ERROR && error != GL_OUT_OF_MEMORY) return false;
    setMissing(error == GL_OUT_OF_MEMORY);
    format_ = picture.format;
    width_ = picture.width;
    height_ = picture.height;
    return true;
}

// A texture that the driver had no memory for shows one transparent pixel instead of its picture.
void Texture::setMissing(bool isMissing) {
    std::vector<Texture*>& all = missing();
    // isMissing_ is true exactly while the texture is in the list, so the search finds it. A
    // texture that fails again goes to the end: with A and B waiting, a failure of A leaves B, A,
    // and B has the next turn.
    if (isMissing_) all.erase(std::find(all.begin(), all.end(), this));
    isMissing_ = isMissing;
    if (!isMissing) return;
    all.push_back(this);
    gl::deleteTexture(std::exchange(alphaName_, 0));
    prepare(name_);
    constexpr uint8_t Clear[4] = {};
    uploadPixels(pixelForm(PixelFormat::Rgba8888), 1, 1, Clear);
}

void Texture::tryMissingAgain(double now) {
    static double lastFailure = 0;
    // After a failure at 10.0, calls do nothing until 11.0. A success sets no wait, so the next
    // call can go on with the next texture. If the clock jumps back before the last failure, the
    // wait is dropped.
    if (missing().empty() || (now >= lastFailure && now < lastFailure + 1)) return;
    Texture& texture = *missing().front();
    texture.bringBack();
    if (texture.isMissing_) lastFailure = now;
}

unsigned Texture::compressedForms() {
    unsigned forms = 0;
    for (const CompressedForm& form : KnownForms) {
        if (gl::hasExtension(form.extension)) forms |= 1u << int(form.format);
    }
    return forms;
}

std::optional<Picture> Texture::askSource() const {
    // A source that throws is treated like one that returns nothing, so restoring can go on to the
    // transparent fallback.
    try {
        return source_();
    } catch (const std::exception& error) {
        log(LogPriority::Error, "main", "a texture's source failed: %s", error.what());
        return std::nullopt;
    }
}

bool Texture::update(int x, int y, int width, int height, const void* pixels, size_t size) {
    const PixelForm form = pixelForm(format_);
    // Computed in 64 bits, with negative sizes as 0, so that the product cannot wrap and pass the
    // size check. The bounds are compared by subtraction for the same reason: in a texture 256
    // wide, a part at x = 200 may be at most 56 wide.
    const uint64_t needed = uint64_t(std::max(width, 0)) * std::max(height, 0) * form.bytes;
    if (isCompressed(format_) || x < 0 || y < 0 || width < 0 || height < 0 || width > width_ - x ||
        height > height_ - y || needed > size) {
        return false;
    }

    // A missing texture has only one pixel in GL, so the part would not fit. The new pixels then
    // go just into kept_, and show once the picture is brought back.
    if (!isMissing_) {
        gl::bindTexture(name_);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, form.channels, form.type, pixels);
    }

    // The source does not know the new pixels, so from now on the texture keeps all pixels itself.
    if (source_) {
        kept_ = askSource().value_or(Picture{});
        source_ = nullptr;
    }
    // Holds when the source failed or its picture has since changed in size or format. The copy
    // then starts blank, and resize() below fills it with zeros.
    if (kept_.format != format_ || kept_.width != width_ || kept_.height != height_) {
        kept_ = {format_, width_, height_, {}, {}};
    }
    kept_.pixels.resize(pictureSize(format_, width_, height_));
    const size_t row = size_t(width) * form.bytes;
    const auto* from = static_cast<const uint8_t*>(pixels);
    for (int i = 0; i < height; ++i, from += row) {
        // In an RGBA texture 256 wide, the part at x = 10, y = 2 starts at byte (2 x 256 + 10) x 4
        // = 2088.
        std::memcpy(&kept_.pixels[(size_t(y + i) * width_ + x) * form.bytes], from, row);
    }
    return true;
}

bool Texture::reload() {
    if (!source_) return true;
    const std::optional<Picture> picture = askSource();
    return picture && upload(*picture);
}

void Texture::restore() {
    // The names belong to the lost context. They must be 0 before bringBack(), because prepare()
    // creates a texture only for a name of 0.
    name_ = alphaName_ = 0;
    if (!isIdle_) bringBack();
}

void Texture::bringBack() {
    if (source_ ? reload() : upload(kept_)) return;
    log(LogPriority::Error, "main", "a texture of %d x %d stays transparent", width_, height_);
    // Keeps the size, so that users of the texture still see the same dimensions, but the format
    // becomes RGBA8888. The source or kept picture is left alone and is tried again at the next
    // restore.
    upload({PixelFormat::Rgba8888, width_, height_, {}, {}});
}

}  // namespace platform
