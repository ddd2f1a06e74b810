/*
 * Manages a set of named images that share one texture. The texture is requested from the renderer
 * when an image is first drawn, and can be released between frames and requested again by the next
 * draw. A request that fails is remembered, so that it is not repeated for each draw. The images
 * are scaled by the ratio of the display size to the native resolution, if auto scaling is on.
 */
#include "GUI/include/Imageset.h"

#include "GUI/include/Exceptions.h"
#include "GUI/include/Logger.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/include/System.h"
#include "GUI/include/Texture.h"
#include "GUI/include/XMLSerializer.h"
#include "GUI/src/Quad.h"

namespace GUI {

namespace {

// Images of these textures appear on many screens, so UpdateTextureState() does not release them.
const String KeptTextures[] = {"newbattle11.tga", "rolehead.tga"};

Renderer& renderer() {
    return System::getSingleton().getRenderer();
}

}  // namespace

String Imageset::d_defaultResourceGroup;

Imageset::Imageset(const String& name, const String& textureFile, const String&)
    : d_name(name), d_textureFile(textureFile) {
    // Assigns the same value again, but this also works out the scaling for the current display,
    // so a renderer must already exist.
    setNativeResolution(d_nativeResolution);
}

// An imageset made this way has no texture file, so it cannot request the texture again once it is
// gone.
Imageset::Imageset(const String& name, Texture& texture) : Imageset(name, String(), String()) {
    d_texture = &texture;
}

Imageset::~Imageset() {
    unload();
}

void Imageset::setTexture(Texture* texture) {
    if (!texture)
        throw NullObjectException(
            "Imageset::setTexture - Texture object supplied for Imageset creation must be valid.");
    d_texture = texture;
}

// The failure mark is cleared last because releaseTexture() may set it. Afterwards a draw may try
// the file again.
void Imageset::unload() {
    undefineAllImages();
    releaseTexture();
    d_textureFailed = false;
}

const Image& Imageset::getImage(const String& name) const {
    if (const Image* image = findImage(name)) return *image;
    throw UnknownObjectException("Imageset::getImage - The Image named '" + name +
                                 "' could not be found in Imageset '" + d_name + "'.");
}

// Returns null for an unknown name, where getImage() throws. The pointer is valid only as long as
// the image stays defined.
const Image* Imageset::findImage(const String& name) const {
    const auto image = d_images.find(name);
    return image == d_images.end() ? nullptr : &image->second;
}

void Imageset::defineImage(const String& name, const Rect& area, const Vector2& offset) {
    if (isImageDefined(name))
        throw AlreadyExistsException("Imageset::defineImage - An image with the name '" + name +
                                     "' already exists in Imageset '" + d_name + "'.");
    const Vector2 scaling = imageScaling();
    // The image starts with the scaling in force now, so it matches those defined before it.
    d_images.emplace(name, Image(this, name, area, offset, scaling.d_x, scaling.d_y));
}

void Imageset::setAutoScalingEnabled(bool setting) {
    if (setting == d_autoScaled) return;
    d_autoScaled = setting;
    updateImageScalingFactors();
}

void Imageset::setNativeResolution(const Size& size) {
    d_nativeResolution = size;
    notifyDisplaySizeChanged(renderer().getDisplaySize());
}

// With a native resolution of 640 by 480, a display of 1280 by 720 gives factors of 2 and 1.5. A
// native size of zero or less gives 1, which avoids a division by zero. The factors are stored
// even while auto scaling is off, so that switching it on later uses the current display.
void Imageset::notifyDisplaySizeChanged(const Size& size) {
    const auto factor = [](float display, float native) {
        return native > 0 ? display / native : 1;
    };
    d_scaling = {factor(size.d_width, d_nativeResolution.d_width),
                 factor(size.d_height, d_nativeResolution.d_height)};
    if (d_autoScaled) updateImageScalingFactors();
}

Vector2 Imageset::imageScaling() const {
    return d_autoScaled ? d_scaling : Vector2(1, 1);
}

void Imageset::updateImageScalingFactors() {
    const Vector2 scaling = imageScaling();
    for (auto& [name, image] : d_images) {
        image.setHorzScaling(scaling.d_x);
        image.setVertScaling(scaling.d_y);
    }
}

void Imageset::draw(GeometryBuffer& buffer, const Rect& source, const Rect& destination,
                    const Rect* clip, const ColourRect& colours, QuadSplitMode mode) const {
    // The left edge serves as the priority. The smaller it is, the sooner the texture is loaded.
    if (!d_texture) requestTexture(destination.d_left);
    // The request may have been refused or have failed, in which case nothing is drawn this time.
    if (!d_texture) return;

    Quad quad;
    // There is nothing to append if no part of the image is left to draw.
    if (!quad.set(source, destination, clip, d_texture->getTexelScaling())) return;
    Vertex vertices[Quad::VertexCount];
    quad.write(vertices, CornerColours(colours), mode);
    buffer.setActiveTexture(d_texture);
    buffer.appendGeometry(vertices, Quad::VertexCount);
}

// Called from the const draw(), so it changes only the texture and the failure mark. Without a
// file name there is nothing to load.
void Imageset::requestTexture(float priority) const {
    if (d_textureFile.empty() || d_textureFailed) return;
    trace("draw create Tetxure:%s \n", d_textureFile);
    try {
        d_texture = renderer().createTexture(d_textureFile, d_defaultResourceGroup, priority);
    } catch (const Exception&) {
        d_textureFailed = true;  // the exception has already been logged
    }
}

void Imageset::releaseTexture() {
    if (!d_texture) return;
    trace("imageset release Tetxure:%s \n", d_textureFile);
    // This must be read before the release, after which the texture may no longer exist. It
    // carries a failed load over to the imageset, so that the next draw does not start the same
    // load again.
    d_textureFailed = d_texture->hasFailed();
    renderer().ReleaseTexture(d_texture);
    d_texture = nullptr;
}

// The gentler of the two ways to release: it spares the kept textures and imagesets whose
// automatic loading is off.
void Imageset::UpdateTextureState() {
    const bool kept = std::find(std::begin(KeptTextures), std::end(KeptTextures), d_textureFile) !=
                      std::end(KeptTextures);
    if (d_autoLoadTexture && !kept) cleanUpTextureState();
}

// Releases only what a later draw can bring back. A texture without a file name could not be
// requested again, and one that the renderer uses as a render target is not an ordinary loaded
// file.
void Imageset::cleanUpTextureState() {
    if (d_texture && !d_textureFile.empty() && !renderer().isTextureRender(d_texture))
        releaseTexture();
}

void Imageset::writeXMLToStream(XMLSerializer& xml) const {
    const auto whole = [](float value) {
        return PropertyHelper::uintToString(toWhole<uint32_t>(value));
    };
    xml.openTag("Imageset")
        .attribute("Name", d_name)
        .attribute("Imagefile", d_textureFile)
        .attribute("NativeHorzRes", whole(d_nativeResolution.d_width))
        .attribute("NativeVertRes", whole(d_nativeResolution.d_height));
    // The two flags are written only when they differ from the values that Imageset_xmlHandler
    // assumes for missing attributes, false for AutoScaled and true for AutoLoadTexture.
    if (d_autoScaled) xml.attribute("AutoScaled", "true");
    if (!d_autoLoadTexture) xml.attribute("AutoLoadTexture", "false");
    for (const auto& [name, image] : d_images) image.writeXMLToStream(xml);
    xml.closeTag();
}

}  // namespace GUI
