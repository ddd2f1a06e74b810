/*
 * Keeps textures under picture numbers and draws them with GL. Each way of loading or making a
 * picture ends in add(), which gives out the number, and each drawing method looks that number up
 * again. DrawPicture() writes its quad into quads_, DrawParticles() draws straight from the
 * vertices it is given, and collected particles wait for BatchDrawParticles(). Whether a picture
 * counts as a PNG decides how its blend factors are changed before drawing. PushRenderTarget() and
 * PopRenderTarget() have to be called in pairs.
 */
#include "engine/render/Engine2DRenderer.h"

#include <algorithm>
#include <array>
#include <utility>

#include "engine/core/FileIOManager.h"
#include "engine/render/IParticleManager.h"
#include "engine/render/PictureBlend.h"
#include "engine/render/PictureFile.h"
#include "platform/TextureCache.h"

namespace Vendrake {

namespace gl = platform::gl;

namespace {

constexpr FRECT Whole{0, 0, 1, 1};

bool isSizeDrawable(int width, int height) {
    return width > 0 && height > 0 && std::max(width, height) <= gl::maxTextureSize();
}

gl::Blend blendOf(int pictureBlend) {
    switch (pictureBlend) {
        case BLEND_ALPHA:
            return {GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA};
        case BLEND_ADD:
            return {GL_ONE, GL_ONE};
        case BLEND_COPY:
            return {GL_ONE, GL_ZERO};
        case BLEND_ADD_ALPHA:
            return {GL_SRC_ALPHA, GL_ONE};
        case BLEND_MULTIPLY:
            return {GL_DST_COLOR, GL_ZERO};
        // A value without a case of its own leaves the blend factors as they are now.
        default:
            return gl::blendFunc();
    }
}

void bind(const platform::Texture& texture) {
    // Unit 1 holds the alpha of a texture that keeps it in a second GL texture, unit 0 the texture
    // itself.
    if (texture.alphaName()) gl::bindTexture(1, texture.alphaName());
    gl::bindTexture(0, texture.name());
}

// Returns the corners clockwise, beginning at the top right. GL draws a quad as two triangles,
// which meet on the line from its first to its third corner: here from the top right to the bottom
// left.
std::array<FPOINT, 4> cornersOf(const FRECT& area, const VKMATRIX3* matrix = nullptr) {
    std::array<FPOINT, 4> corners{{{area.right, area.top},
                                   {area.right, area.bottom},
                                   {area.left, area.bottom},
                                   {area.left, area.top}}};
    if (matrix)
        for (FPOINT& corner : corners) corner = VKVec3TransformCoord(corner, *matrix);
    return corners;
}

// Returns where `part` is drawn when `source` fills `destination`.
FRECT placeOfPart(const FRECT& part, const FRECT& source, const FRECT& destination) {
    // The source must not be empty, or this divides by zero. DrawPicture() ensures that by its
    // test of the seen part. Example: if a source from 0 to 0.5 fills 0 to 100, the scale is 200,
    // and a part from 0.25 to 0.5 lands on 50 to 100.
    const float scaleX = destination.Width() / source.Width();
    const float scaleY = destination.Height() / source.Height();
    return {destination.left + (part.left - source.left) * scaleX,
            destination.top + (part.top - source.top) * scaleY,
            destination.left + (part.right - source.left) * scaleX,
            destination.top + (part.bottom - source.top) * scaleY};
}

// Reduces a part by half a texel on each side. Otherwise the texels beside it would be blended in.
std::array<float, 4> texelMiddles(const FRECT& part, const platform::Texture& texture) {
    // For a texture 64 texels wide this is 0.0078, so the whole width becomes 0.0078 to 0.9922.
    const float x = 0.5f / float(texture.pixelsWide()), y = 0.5f / float(texture.pixelsHigh());
    return {part.left + x, part.top + y, part.right - x, part.bottom - y};
}

// Tells for which formats SetPictureData() may create a missing texture.
bool isPlainFormat(VKTEXTURE_FORMAT format) {
    return format == TEXTURE_FORMAT_ARGB8888 || format == TEXTURE_FORMAT_RGB565 ||
           format == TEXTURE_FORMAT_ARGB4444;
}

}  // namespace

Engine2DRenderer::Engine2DRenderer(iadapter& adapter)
    : adapter_(adapter), driverForms_(platform::Texture::compressedForms()) {}

Engine2DRenderer::~Engine2DRenderer() = default;

void Engine2DRenderer::SetParticleManager(std::unique_ptr<IParticleManager> manager) {
    particleManager_ = std::move(manager);
}

bool Engine2DRenderer::OnResetDevice() {
    if (particleManager_) particleManager_->OnResetDevice();
    return true;
}

// The pointer stays good while other pictures are added, since an unordered_map does not move its
// elements. It ends when this picture is freed.
const Engine2DRenderer::CPicInfo* Engine2DRenderer::find(int picture) const {
    const auto found = pictures_.find(picture);
    return found == pictures_.end() ? nullptr : &found->second;
}

const platform::Texture* Engine2DRenderer::findTexture(int picture) const {
    const CPicInfo* found = find(picture);
    // Null means either an unknown number or a picture that has no pixels yet. Callers that must
    // tell these apart use find().
    return found ? found->texture.get() : nullptr;
}

// The colours of a PNG are not multiplied by its alpha. So if a PNG is drawn with the source factor
// ONE, this changes the factor to the alpha, and returns the bits that make a tint opaque. The
// caller sets these bits in each tint. Returns 0 if nothing was changed.
VKCOLOR Engine2DRenderer::shapeByAlpha(const CPicInfo& picture, gl::Blend& blend) {
    if (!picture.isPng || blend.source != GL_ONE) return 0;
    // Adding with ONE, ONE thus becomes SRC_ALPHA, ONE, so the clear parts of a PNG add nothing,
    // whatever colour they hold.
    blend.source = GL_SRC_ALPHA;
    return 0xFF000000;
}

int Engine2DRenderer::add(CPicInfo picture, PictureInfo* info) {
    // Has to be copied before the picture is moved into the map.
    if (info) *info = picture.info;
    // Counts up first, so the first picture gets 1 and 0 stays free to mean failure.
    pictures_.emplace(++lastPicture_, std::move(picture));
    return lastPicture_;
}

int Engine2DRenderer::LoadPicture(const std::wstring& path) {
    XBuffer file;
    if (!FileIOManager::GetFileImage(path, file)) return 0;
    const int picture =
        LoadPictureFile({file, driverForms_}, nullptr, TEXTURE_FORMAT_NONE, POOL_MANAGED);
    // Reports only a file that was read but gave no picture. A file that could not be read has
    // already returned 0 above.
    if (picture == 0) FileIOManager::ReportDamaged(path);
    return picture;
}

int Engine2DRenderer::LoadPictureFromNativePath(const std::string& path) {
    std::shared_ptr<platform::Texture> texture = platform::TextureCache::shared().load(path);
    if (!texture) return 0;
    // Only the size is known here. The picture also starts with isPng false, whatever the file is,
    // so shapeByAlpha() leaves its blending alone unless ShapeLike() marks it later.
    const PictureInfo info{texture->pixelsWide(), texture->pixelsHigh()};
    return add({info, std::move(texture), nullptr});
}

int Engine2DRenderer::LoadPictureFromMem(const void* data, int size, PictureInfo* info,
                                         VKTEXTURE_FORMAT format, VKPOOL_TYPE pool) {
    if (!data || size <= 0) return 0;
    return LoadPictureFile({XBuffer(data, size), driverForms_}, info, format, pool);
}

int Engine2DRenderer::LoadPictureFile(const PictureFile& file, PictureInfo* info,
                                      VKTEXTURE_FORMAT format, VKPOOL_TYPE pool) {
    std::shared_ptr<platform::Texture> texture = MakeTexture(file);
    if (!texture) return 0;
    VKIMAGE_INFO kind;
    const bool isKnown =
        GetCreateTextureFormatFromFileInMemory(file.bytes.constbegin(), file.bytes.size(), kind);
    // A format given by the caller wins. The one found in the file is used only when none was
    // asked for.
    if (isKnown && format == TEXTURE_FORMAT_NONE) format = kind.format;
    // The size comes from the finished texture and not from the header of the file.
    const PictureInfo made{texture->pixelsWide(), texture->pixelsHigh(), format, pool};
    return add({made, std::move(texture), nullptr, kind.type == IMAGE_PNG}, info);
}

int Engine2DRenderer::NewPicture(int width, int height, PictureInfo* info,
                                 VKTEXTURE_FORMAT format) {
    if (!isSizeDrawable(width, height)) return 0;
    if (format == TEXTURE_FORMAT_NONE) format = TEXTURE_FORMAT_ARGB8888;
    // The texture stays null until SetPictureData() brings pixels. Until then DrawPicture()
    // accepts the number and draws nothing.
    return add({{width, height, format, POOL_MANAGED}, nullptr, nullptr}, info);
}

// Writes pixels into a picture, or into one area of it, and creates the texture of a picture from
// NewPicture() at the first call. The checks come before that, so a bad area or too little data
// leaves a new picture without a texture.
bool Engine2DRenderer::SetPictureData(int picture, const void* data, int size, const CRECT* area) {
    const auto found = pictures_.find(picture);
    if (found == pictures_.end() || !data) return false;
    const auto& [width, height, format, pool] = found->second.info;
    const CRECT part = area ? *area : CRECT{0, 0, width, height};
    // In 64 bits the product below cannot overflow an int. An ARGB8888 area of 100 by 50 needs at
    // least 20000 bytes.
    const int64_t pixelBytes = format == TEXTURE_FORMAT_ARGB4444 ? 2 : 4;
    if (part.left < 0 || part.left > part.right || part.right > width || part.top < 0 ||
        part.top > part.bottom || part.bottom > height ||
        size < pixelBytes * part.Width() * part.Height())
        return false;

    std::shared_ptr<platform::Texture>& texture = found->second.texture;
    if (!texture && isPlainFormat(format))
        texture =
            platform::Texture::create({GetPlatformPixelFormat(format), width, height, {}, {}});
    if (!texture) return false;
    if (format != TEXTURE_FORMAT_ARGB8888) return true;
    // The format in the info can be one that the caller named when loading, so the texture itself
    // is asked too before bytes are written to it.
    return texture->format() == platform::PixelFormat::Rgba8888 &&
           texture->update(part.left, part.top, part.Width(), part.Height(), data, size);
}

bool Engine2DRenderer::FreePicture(int picture) {
    return pictures_.erase(picture) > 0;
}

bool Engine2DRenderer::GetPictureInfo(int picture, PictureInfo& info) const {
    const CPicInfo* found = find(picture);
    if (found) info = found->info;
    return found;
}

bool Engine2DRenderer::GetPictureInfo(int picture, int& pitch, int& width, int& height) const {
    PictureInfo info;
    if (!GetPictureInfo(picture, info)) return false;
    width = info.width;
    height = info.height;
    // Follows from the format in the info, which need not be that of the texture. The three
    // results stay untouched when the picture is unknown.
    pitch = RowBytes(info.format, info.width);
    return true;
}

bool Engine2DRenderer::IsTextureEtc(int picture) const {
    const platform::Texture* texture = findTexture(picture);
    return texture && texture->alphaName();
}

int Engine2DRenderer::CreateRenderTarget(int width, int height, VKTEXTURE_FORMAT format) {
    if (!isSizeDrawable(width, height)) return 0;
    std::shared_ptr<platform::RenderTexture> target =
        platform::RenderTexture::create(width, height);
    if (!target) return 0;
    if (format == TEXTURE_FORMAT_NONE) format = TEXTURE_FORMAT_ARGB8888;
    // The picture shares the texture of its target, so what is drawn into the target can be drawn
    // like any other picture.
    return add({{width, height, format, POOL_DEFAULT}, target->texture(), target});
}

void Engine2DRenderer::ShapeLike(int atlas, int picture) {
    const CPicInfo* const like = find(picture);
    const auto found = pictures_.find(atlas);
    // The mark is only ever set: an atlas that has taken one PNG keeps it when pictures of other
    // kinds follow.
    if (like && found != pictures_.end()) found->second.isPng |= like->isPng;
}

bool Engine2DRenderer::FreeRenderTarget(int picture) {
    const CPicInfo* found = find(picture);
    // An ordinary picture is refused and stays loaded.
    return found && found->target && FreePicture(picture);
}

bool Engine2DRenderer::PushRenderTarget(int picture) {
    const CPicInfo* found = find(picture);
    if (!found || !found->target) return false;
    found->target->begin();
    // The stack shares ownership, so a target that is freed while it is pushed lives on until its
    // pop.
    targets_.emplace_back(picture, found->target);
    return true;
}

bool Engine2DRenderer::PopRenderTarget() {
    if (targets_.empty()) return false;
    // Targets end in the reverse of the order in which they began.
    targets_.back().second->end();
    targets_.pop_back();
    return true;
}

// Returns false only for an unknown number. A picture without pixels, a source outside the texture
// or a missing destination counts as drawn.
bool Engine2DRenderer::DrawPicture(const DrawPictureParam& param) {
    const CPicInfo* picture = find(param.picture);
    if (!picture) return false;
    const platform::Texture* texture = picture->texture.get();
    const FRECT& source = param.source ? *param.source : Whole;
    // Cuts the source to the texture, and placeOfPart() cuts the destination to match. A source
    // from -0.5 to 0.5 on a destination from 0 to 100 is drawn from 50 to 100 with the texels 0 to
    // 0.5.
    const FRECT seen{std::max(source.left, 0.f), std::max(source.top, 0.f),
                     std::min(source.right, 1.f), std::min(source.bottom, 1.f)};
    const bool isSeen = seen.left < seen.right && seen.top < seen.bottom;
    if (!texture || !isSeen || !param.destination) return true;

    // Turns the limit from a part of the seen height into a texture coordinate: with 0.25 to 0.75
    // seen, a limit of 0.5 also gives 0.5.
    const float greyLimit = param.grey ? seen.top + seen.Height() * param.greyLimit : 0;
    gl::Blend blend = blendOf(param.blend);
    // A copy into a render target must keep colours and alpha as they are. Otherwise the colours
    // would be multiplied by alpha here, and again when an atlas marked by ShapeLike() is drawn.
    const bool isForAtlas = param.blend == BLEND_COPY && !targets_.empty();
    const VKCOLOR opaque = isForAtlas ? 0 : shapeByAlpha(*picture, blend);
    QuadBatch::Look look{blend, texture->name(), texture->alphaName(), param.grey, greyLimit};
    // An unknown mask, or one without pixels, is left out and the picture is drawn without it. The
    // look has to be complete before it goes to add().
    if (const platform::Texture* mask = param.mask ? findTexture(param.mask) : nullptr) {
        look.mask = mask->name();
        look.maskPart = texelMiddles(param.maskSource ? *param.maskSource : Whole, *mask);
    }
    TCT1VERTEX* vertices = quads_.add(look);

    constexpr VKCOLOR White = 0xFFFFFFFF;
    // Callers give colours in the order top left, top right, bottom left, bottom right.
    // cornersOf() begins at the top right and goes clockwise, hence 1, 3, 2, 0.
    constexpr int ColourOfCorner[] = {1, 3, 2, 0};
    const VKCOLOR* colours = param.colours ? param.colours : &White;
    // With fewer than four colours the first one tints the whole quad.
    const bool isOneColour = !param.colours || param.colourCount < 4;
    // The matrix moves only the places on the screen. The texels keep to the upright part of the
    // texture.
    const auto places = cornersOf(placeOfPart(seen, source, *param.destination), param.matrix);
    const auto texels = cornersOf(seen);
    for (int i = 0; i < 4; ++i) {
        const VKCOLOR colour = colours[isOneColour ? 0 : ColourOfCorner[i]] | opaque;
        vertices[i] = {places[i].x, places[i].y, 0, 1, colour, texels[i].x, texels[i].y};
    }
    return true;
}

bool Engine2DRenderer::DrawBox(const FRECT& box, VKCOLOR colour, VKFILLMODE fill,
                               const VKMATRIX3* matrix) {
    std::array<TCT1VERTEX, 4> vertices;
    const auto corners = cornersOf(box, matrix);
    for (int i = 0; i < 4; ++i) vertices[i] = {corners[i].x, corners[i].y, 0, 1, colour, 0, 0};
    platform::pushShader("ShaderPositionColor");
    gl::enableAttributes(gl::PositionColor);
    setVertices(vertices.data());
    // The loop joins the last corner to the first, so four vertices close the box.
    if (gl::needsPixels()) glDrawArrays(GL_LINE_LOOP, 0, 4);
    platform::popShader();
    return fill == FILL_OUTLINE || fill == FILL_SOLID;
}

bool Engine2DRenderer::DrawParticles(int picture, const TCT1VERTEX* vertices, int count) {
    const platform::Texture* texture = findTexture(picture);
    if (!texture || !vertices || count <= 0) return false;
    platform::Program& program = platform::shader(
        texture->alphaName() ? "ShaderPositionTextureColorXEtc" : "ShaderPositionTextureColorX");
    // Tells the shader how to combine texel and vertex colour. The value is the one last given to
    // SetTextureColorBlendType().
    program.set("u_tss_color_op", static_cast<platform::ColorOp>(colourBlend_));
    platform::pushShader(program);
    const gl::Blend given = gl::blendFunc();
    gl::Blend blend = given;
    std::vector<TCT1VERTEX> shaped;
    // find() cannot return null here, since findTexture() has just found the same picture.
    if (const VKCOLOR opaque = shapeByAlpha(*find(picture), blend)) {
        // The vertices belong to the caller and are const, so the opaque tints go into a copy. It
        // is declared outside this block because drawQuads() still reads it below.
        shaped.assign(vertices, vertices + count);
        for (TCT1VERTEX& vertex : shaped) vertex.colour |= opaque;
        vertices = shaped.data();
        gl::blendFunc(blend.source, blend.destination);
    }
    bind(*texture);
    drawQuads(vertices, count);
    platform::popShader();
    // Puts back the factors found at the start, so the change for a PNG does not reach later
    // drawing.
    gl::blendFunc(given.source, given.destination);
    return true;
}

bool Engine2DRenderer::CollectParticles(int picture, VKTEXCOLORBLEND_TYPE colourBlend,
                                        PSL_RENDSTATE state, const TCT1VERTEX* vertices,
                                        int count) {
    // Makes an empty batch for a look that is new. Particles of one look keep the order in which
    // they came, but the looks are drawn in the order of the map, by picture number first.
    auto& batch = particles_[{picture, colourBlend, state.source, state.destination}];
    batch.insert(batch.end(), vertices, vertices + count);
    return true;
}

bool Engine2DRenderer::BatchDrawParticles() {
    for (auto batch = particles_.begin(); batch != particles_.end();) {
        auto& [look, vertices] = *batch;
        if (vertices.empty()) {  // nothing was collected since the last call
            // erase() returns the batch that follows, so the loop must not step on as well.
            batch = particles_.erase(batch);
            continue;
        }
        const auto& [picture, colourBlend, source, destination] = look;
        // DrawParticles() is given only the picture and the vertices, so the rest of the look has
        // to be set before it. The colour blend of the last batch stays set afterwards.
        SetTextureColorBlendType(colourBlend);
        state_.set(source, destination);
        DrawParticles(picture, vertices.data(), int(vertices.size()));
        // Keeps the batch and its memory for the next call, as the same looks tend to return. If
        // nothing comes by then, the test above removes it.
        vertices.clear();
        ++batch;
    }
    return true;
}

}  // namespace Vendrake
