/*
 * Creates and owns the buffers, textures and texture targets of the user interface, and sets up
 * the GL state around its drawing. A texture from a file is returned without waiting for the file:
 * its image comes from the released pictures, or later from a request that tasks fulfil.
 * OnFrameEnd() collects the finished requests and invalidates the windows if they have to be drawn
 * again. A texture counts as needed in a frame if it carries that frame's number, d_frame. Calls
 * of beginRendering() and endRendering() must be paired, since they push and pop matrices and the
 * shader.
 */
#include "GUI/include/Engine2DRenderer.h"

#include <algorithm>
#include <utility>

#include "GUI/include/Exceptions.h"
#include "GUI/include/RenderingSurface.h"
#include "GUI/include/ResourceProvider.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/System.h"
#include "GUI/include/Window.h"
#include "GUI/src/RendererModules/Engine2D/Engine2DGeometryBuffer.h"
#include "GUI/src/RendererModules/Engine2D/Engine2DRenderTarget.h"
#include "GUI/src/RendererModules/Engine2D/Engine2DTexture.h"
#include "GUI/src/RendererModules/Engine2D/ReleasedPictures.h"
#include "GUI/src/RendererModules/Engine2D/TextureLoading.h"
#include "platform/GlState.h"
#include "platform/Matrix.h"
#include "platform/Shaders.h"

namespace GUI {

namespace gl = platform::gl;

std::unique_ptr<Engine2DRenderer> Engine2DRenderer::bootstrapSystem() {
    if (System::getSingletonPtr())
        throw InvalidRequestException(
            "Engine2DRenderer::bootstrapSystem: GUI::System object is already initialised.");
    return std::unique_ptr<Engine2DRenderer>(new Engine2DRenderer);
}

// Takes ownership of the renderer and the resource provider, so nobody else may still own them.
// Both pointers are fetched before System::destroy(), and the objects are deleted after it, when
// the function returns. So they still exist while the System shuts down.
void Engine2DRenderer::destroySystem() {
    const System* const system = System::getSingletonPtr();
    if (!system)
        throw InvalidRequestException(
            "Engine2DRenderer::destroySystem: GUI::System object is not created or was already "
            "destroyed.");
    const std::unique_ptr<Renderer> renderer(&system->getRenderer());
    const std::unique_ptr<ResourceProvider> provider(system->getResourceProvider());
    System::destroy();
}

// Needs a current GL context, because the viewport and the largest texture size are read here. The
// compressed forms are stored, since each loading request passes them on to its tasks.
Engine2DRenderer::Engine2DRenderer()
    : d_displaySize(getViewportSize()),
      d_maxTextureSize(gl::maxTextureSize()),
      d_textureForms(platform::Texture::compressedForms()),
      d_releasedPictures(std::make_unique<ReleasedPictures>()),
      d_defaultTarget(std::make_unique<Engine2DViewportTarget>(*this)),
      d_defaultRoot(std::make_unique<RenderingRoot>(*d_defaultTarget)) {
    d_defaultTarget->setArea(Rect({}, d_displaySize));
}

Engine2DRenderer::~Engine2DRenderer() {
    destroyAllTextures();
}

Size Engine2DRenderer::getViewportSize() {
    return {float(gl::viewport().width), float(gl::viewport().height)};
}

float Engine2DRenderer::getSizeNextPOT(float size) {
    const auto whole = toWhole<uint32_t>(size);
    // Zero gives 2, 1 stays 1, 5 gives 8 and 8 stays 8. The 64 bits matter above 2^31, where the
    // next power no longer fits into 32 bits and the loop would not end.
    uint64_t power = whole == 0 ? 2 : 1;
    while (power < whole) power *= 2;
    return static_cast<float>(power);
}

// The result is a square with the larger of both powers: 100 x 300 becomes 512 x 512.
Size Engine2DRenderer::getAdjustedSize(const Size& size) const {
    const float side = std::max(getSizeNextPOT(size.d_width), getSizeNextPOT(size.d_height));
    return {side, side};
}

const String& Engine2DRenderer::getIdentifierString() const {
    static const String Identifier("GUI::Engine2DRenderer - Engine2D renderer module.");
    return Identifier;
}

GeometryBuffer& Engine2DRenderer::createGeometryBuffer() {
    auto buffer = std::make_unique<Engine2DGeometryBuffer>(*this);
    // std::move() is only a cast, so get() still returns the address for the key. The buffer
    // changes its owner in the assignment itself.
    return *(d_geometryBuffers[buffer.get()] = std::move(buffer));
}

void Engine2DRenderer::destroyGeometryBuffer(const GeometryBuffer& buffer) {
    d_geometryBuffers.erase(&buffer);
}

void Engine2DRenderer::destroyAllGeometryBuffers() {
    d_geometryBuffers.clear();
}

TextureTarget* Engine2DRenderer::createTextureTarget() {
    auto target = std::make_unique<Engine2DTextureTarget>(*this);
    return (d_textureTargets[target.get()] = std::move(target)).get();
}

void Engine2DRenderer::destroyTextureTarget(TextureTarget* target) {
    d_textureTargets.erase(target);
}

void Engine2DRenderer::destroyAllTextureTargets() {
    d_textureTargets.clear();
}

Engine2DTexture& Engine2DRenderer::addTexture(bool fromFile) {
    auto texture = std::make_shared<Engine2DTexture>(fromFile ? Engine2DTexture::File
                                                              : Engine2DTexture::Memory);
    return *(d_textures[texture.get()] = texture);
}

Texture& Engine2DRenderer::createTexture() {
    return addTexture(false);
}

// The texture gets a size but no image. Until it is filled, prepare() returns false for it.
Texture& Engine2DRenderer::createTexture(const Size& size) {
    Engine2DTexture& texture = addTexture(false);
    texture.setSize(size);
    return texture;
}

Texture& Engine2DRenderer::createTexture(std::shared_ptr<platform::Texture> engineTexture) {
    Engine2DTexture& texture = addTexture(false);
    texture.setEngine2DTexture(std::move(engineTexture));
    return texture;
}

Texture* Engine2DRenderer::createTexture(const String& fileName, const String& resourceGroup,
                                         float priority) {
    const System& system = System::getSingleton();
    const ResourceProvider& provider = *system.getResourceProvider();
    // This check comes before addTexture(), so that a missing file leaves no entry in d_textures.
    if (!provider.isPresent(fileName, resourceGroup))
        throw RendererException(noPicture(system.getImageCodec(), fileName));
    const FileVersion version = provider.getVersion(fileName, resourceGroup);
    Engine2DTexture& texture = addTexture(true);
    // A released picture of the same file version needs no request, so the texture has its image
    // and size right away. Otherwise the texture has no image until takePictures() finds its
    // request done.
    if (auto picture = d_releasedPictures->take(version)) {
        texture.setPictureOf(version, std::move(picture));
        return &texture;
    }
    texture.expect(requestPicture(fileName, resourceGroup, version, priority, d_textureForms));
    d_loadingTextures.push_back(texture.shared_from_this());
    return &texture;
}

void Engine2DRenderer::destroyTexture(Texture& texture) {
    const auto entry = d_textures.find(&texture);
    if (entry == d_textures.end()) return;
    // Geometry may share this object, so erasing the entry alone might not free the image. The
    // cleanup also drops a running request, which makes the loading tasks give up.
    entry->second->cleanupEngine2DTexture();
    d_textures.erase(entry);
}

// Starts again from the first entry each time, because destroyTexture() erases the entry and an
// iterator to it would become invalid.
void Engine2DRenderer::destroyAllTextures() {
    while (!d_textures.empty()) destroyTexture(*d_textures.begin()->second);
}

void Engine2DRenderer::ReleaseTexture(Texture* texture) {
    if (!isTextureValid(texture)) return;
    // This must come before destroyTexture(), which gives up the image that d_releasedPictures may
    // keep.
    static_cast<Engine2DTexture&>(*texture).release(*d_releasedPictures);
    destroyTexture(*texture);
}

// Targets load matrices of their own when they are activated. The pushed ones and the saved
// scissor box let endRendering() bring back the state of the caller.
void Engine2DRenderer::beginRendering() {
    d_loadingSeen = false;
    platform::projection().push();
    platform::modelView().push();
    gl::blendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    d_savedScissor = gl::scissor();
    platform::pushShader("ShaderPositionTextureColor");
}

void Engine2DRenderer::endRendering() {
    platform::projection().pop();
    platform::modelView().pop();
    gl::blendFunc(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA);
    gl::setScissor(d_savedScissor);
    platform::popShader();
}

void Engine2DRenderer::setDisplaySize(const Size& size) {
    if (size == d_displaySize) return;
    d_displaySize = size;
    d_defaultTarget->setArea(Rect(d_defaultTarget->getArea().getPosition(), size));
}

// Returns true if the texture has an image that can be drawn now.
bool Engine2DRenderer::prepare(Engine2DTexture& texture, const GeometryBuffer& buffer) {
    if (texture.isLoading()) {
        d_loadingSeen = true;
        // A loading texture is marked although it is not drawn, so that isTextureRender() reports
        // it as needed.
        MarkRenderTexture(&texture);
        // A window with a texture of its own is redrawn only when it is invalidated. So while such
        // a window lacks an image, OnFrameEnd() invalidates all windows.
        const RenderingSurface* surface = buffer.getTargetSurface();
        if (surface && surface->isRenderingWindow()) d_redraw = true;
        return false;
    }
    return texture.getEngineTexture();
}

// Unmarks all textures at once, because a mark counts only while it equals d_frame. A texture
// marked in frame 7 is no longer marked when d_frame becomes 8.
void Engine2DRenderer::ResetRenderTextures() {
    ++d_frame;
}

// If windows were drawn into this texture, the textures that they use are marked too. They are
// needed again when one of the windows changes.
void Engine2DRenderer::MarkRenderTexture(Texture* texture) {
    auto& drawn = static_cast<Engine2DTexture&>(*texture);
    // The new number is stored before the content is visited. So a texture that is used many times
    // passes its mark on once per frame, and one that is reached again through its own content
    // does not start an endless recursion.
    if (std::exchange(drawn.lastDrawn, d_frame) != d_frame && drawn.content)
        drawn.content->markTextures();
}

bool Engine2DRenderer::isTextureRender(const Texture* texture) const {
    return isTextureValid(texture) &&
           static_cast<const Engine2DTexture*>(texture)->lastDrawn == d_frame;
}

// Call it after the drawing of the frame, because endFrame() clears the pictures that the targets
// collected for it.
void Engine2DRenderer::OnFrameEnd() {
    d_releasedPictures->removeOld();
    d_defaultTarget->endFrame();
    for (const auto& entry : d_textureTargets) entry.second->endFrame();
    takePictures();
}

void Engine2DRenderer::takePictures() {
    const auto settled = [this](const std::shared_ptr<Engine2DTexture>& texture) {
        if (!texture->isLoading()) return true;  // its loading has been cancelled
        // True also if loading has failed. The windows are then redrawn as well, since other
        // textures may have waited for this one.
        if (!texture->finishLoading()) return false;
        d_redraw = true;
        return true;
    };
    // remove_if() calls settled() exactly once for each texture, which matters because settled()
    // takes over the image and ends the request.
    d_loadingTextures.erase(
        std::remove_if(d_loadingTextures.begin(), d_loadingTextures.end(), settled),
        d_loadingTextures.end());
    // The flag is cleared here. While a window with its own texture still lacks an image,
    // prepare() sets it again when that window is drawn.
    if (!std::exchange(d_redraw, false)) return;
    if (Window* sheet = System::getSingleton().getGUISheet()) sheet->invalidate(true);
}

}  // namespace GUI
