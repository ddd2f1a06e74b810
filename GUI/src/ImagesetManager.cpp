/*
 * Creates imagesets from XML files, image files or existing textures, and keeps them by name. The
 * XML handler builds one imageset while parsing: its opening element creates the object, and each
 * Image element inside adds an image to it. The manager also passes display changes on to its
 * imagesets and runs the release of textures at the end of a frame.
 */
#include "GUI/include/ImagesetManager.h"

#include "GUI/include/FontManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/System.h"
#include "GUI/include/XMLSerializer.h"

namespace GUI {

// The parser calls back into this object during construction, so the file has been read by the
// time the constructor returns. An empty group name selects the default group of the imagesets.
Imageset_xmlHandler::Imageset_xmlHandler(const String& fileName, const String& resourceGroup)
    : ResourceXMLHandler("Imageset_xmlHandler") {
    System::getSingleton().getXMLParser().parseXMLFile(
        *this, fileName, "Imageset.xsd",
        resourceGroup.empty() ? Imageset::getDefaultResourceGroup() : resourceGroup);
}

// An unknown element is logged and skipped, so the rest of the file is still read.
void Imageset_xmlHandler::elementStart(const String& element, const XMLAttributes& attributes) {
    if (element == "Image")
        elementImageStart(attributes);
    else if (element == "Imageset")
        elementImagesetStart(attributes);
    else
        logLine(Errors, "Imageset_xmlHandler::elementStart: Unknown element encountered: <",
                element, ">");
}

void Imageset_xmlHandler::elementEnd(const String& element) {
    // Only the closing Imageset element matters, because an Image is complete as soon as it
    // starts.
    if (element != "Imageset") return;
    const Imageset& imageset = object("elementImagesetEnd");
    logLine(Informative, "Finished creation of Imageset '", imageset.getName(), "' via XML file. ",
            Logger::address(&imageset));
}

void Imageset_xmlHandler::elementImagesetStart(const XMLAttributes& attributes) {
    const String name = attributes.getValueAsString("Name");
    const String file = attributes.getValueAsString("Imagefile");
    const String group = attributes.getValueAsString("ResourceGroup");
    logLine(Standard, "Started creation of Imageset from XML specification:");
    logLine(Standard, "---- GUI Imageset name: ", name);
    logLine(Standard, "---- Source texture file: ", file,
            " in resource group: ", group.empty() ? "(Default)" : group);

    // The object must exist before the Image elements arrive, since they are added to it. Setting
    // the resolution and scaling now means that those images are created at the right size.
    d_object = std::make_unique<Imageset>(name, file, group);
    d_object->setNativeResolution(
        Size(static_cast<float>(attributes.getValueAsInteger("NativeHorzRes", 640)),
             static_cast<float>(attributes.getValueAsInteger("NativeVertRes", 480))));
    d_object->setAutoScalingEnabled(attributes.getValueAsBool("AutoScaled", false));
    d_object->setAutoLoadTexture(attributes.getValueAsBool("AutoLoadTexture", true));
}

// Relies on the Imageset element having been read before. The area is given as a position and a
// size, so XPos 10 with Width 20 reaches from 10 to 30. A name used twice makes defineImage()
// throw.
void Imageset_xmlHandler::elementImageStart(const XMLAttributes& attributes) {
    Imageset& imageset = object("elementImageStart");
    const auto number = [&attributes](const char* name) {
        return static_cast<float>(attributes.getValueAsInteger(name));
    };
    imageset.defineImage(
        attributes.getValueAsString("Name"),
        Rect({number("XPos"), number("YPos")}, {number("Width"), number("Height")}),
        {number("XOffset"), number("YOffset")});
}

ImagesetManager::ImagesetManager() : NamedXMLResourceManager("Imageset") {
    logLine(Standard, "GUI::ImagesetManager singleton created ", Logger::address(this));
}

ImagesetManager::~ImagesetManager() {
    logLine(Standard, "---- Begining cleanup of Imageset system ----");
    // The imagesets are destroyed here, between the two log lines, and each gives up its texture
    // through the renderer, which must still exist at this point.
    destroyAll();
    logLine(Standard, "GUI::ImagesetManager singleton destroyed ", Logger::address(this));
}

Imageset& ImagesetManager::create(const String& name, Texture& texture,
                                  XMLResourceExistsAction action) {
    logLine(Standard, "Attempting to create Imageset '", name, "' with texture only.");
    // The new imageset is built before the name is looked up, and its ownership is handed over. If
    // the name is taken, the action decides what happens, so callers should use the returned
    // reference.
    return doExistingObjectAction(name, std::make_unique<Imageset>(name, texture), action);
}

Imageset& ImagesetManager::createFromImageFile(const String& name, const String& fileName,
                                               const String& resourceGroup,
                                               XMLResourceExistsAction action) {
    logLine(Standard, "Attempting to create Imageset '", name, "' using image file '", fileName,
            "'.");
    return doExistingObjectAction(name, std::make_unique<Imageset>(name, fileName, resourceGroup),
                                  action);
}

// Gives null both for an unknown imageset and for an unknown image, so a caller can test for an
// image without handling exceptions.
const Image* ImagesetManager::findImage(const String& imageset, const String& image) const {
    const Imageset* const found = find(imageset);
    return found ? found->findImage(image) : nullptr;
}

// Each imageset stores the new factors, even one that does not scale automatically at present.
void ImagesetManager::notifyDisplaySizeChanged(const Size& size) {
    forEach([&size](Imageset& imageset) { imageset.notifyDisplaySizeChanged(size); });
}

void ImagesetManager::writeImagesetToStream(const String& name, std::ostream& stream) const {
    XMLSerializer xml(stream);
    get(name).writeXMLToStream(xml);
}

// The frame is ended only after both the imagesets and the fonts have had their chance to release
// textures.
void ImagesetManager::UpdateTextureState() {
    forEach([](Imageset& imageset) { imageset.UpdateTextureState(); });
    FontManager::getSingleton().UpdateTextureState();
    endFrame();
}

// Goes further than UpdateTextureState() for imagesets, since it ignores the list of kept textures
// and the automatic loading setting, but it leaves the fonts alone. Images drawn afterwards
// request their textures again.
void ImagesetManager::CleanUPTextureState() {
    forEach([](Imageset& imageset) { imageset.cleanUpTextureState(); });
    endFrame();
}

// Shared last step of both release passes. The render textures are reset before the renderer is
// told that the frame is over.
void ImagesetManager::endFrame() {
    Renderer& renderer = System::getSingleton().getRenderer();
    renderer.ResetRenderTextures();
    renderer.OnFrameEnd();
}

}  // namespace GUI
