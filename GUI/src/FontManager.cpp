/*
 * Creates fonts from XML or from direct calls, keeps them by name and passes display changes on to
 * them. For XML, the handler's constructor runs the whole parse: the Font element builds the
 * object, and Mapping elements then add characters to a pixmap font. The direct calls build the
 * font first and leave it to doExistingObjectAction to settle what happens if the name is taken.
 * Retired fonts are held apart until their glyphs can be released.
 */
#include "GUI/include/FontManager.h"

#include "GUI/include/FreeTypeFont.h"
#include "GUI/include/Logger.h"
#include "GUI/include/PixmapFont.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/System.h"
#include "GUI/include/XMLSerializer.h"

namespace GUI {

namespace {

void logFont(const String& type, const String& name, const String& file, const String& group) {
    logLine(Standard, "---- GUI font name: ", name);
    logLine(Standard, "----       Font type: ", type);
    logLine(Standard, "----     Source file: ", file,
            " in resource group: ", (group.empty() ? String("(Default)") : group));
}

std::unique_ptr<Font> makeFont(const XMLAttributes& attributes) {
    const String type = attributes.getValueAsString("Type");
    const String name = attributes.getValueAsString("Name");
    const String file = attributes.getValueAsString("Filename");
    const String group = attributes.getValueAsString("ResourceGroup");
    const bool autoScaled = attributes.getValueAsBool("AutoScaled");
    // Font::writeXMLToStream leaves these values out when they equal the default, so both places
    // have to use the same constant.
    const Size& usual = Font::DefaultNativeResolution;
    const Size resolution(attributes.getValueAsFloat("NativeHorzRes", usual.d_width),
                          attributes.getValueAsFloat("NativeVertRes", usual.d_height));
    if (type == "FreeType") {
        logFont(type, name, file, group);
        // The default size stands here as text for the log and below as the number that is used.
        // The two have to change together.
        logLine(Standard, "---- Real point size: ", attributes.getValueAsString("Size", "12"));
        auto font = std::make_unique<FreeTypeFont>(name, attributes.getValueAsFloat("Size", 12),
                                                   attributes.getValueAsBool("AntiAlias", true),
                                                   file, group, autoScaled, resolution);
        // The name is looked up in the FontManager right away, so a font that supplies the numbers
        // has to be created before this one. Without the attribute there is no number font. If the
        // call throws, the unique_ptr frees the new font.
        font->SetNumberFont(attributes.getValueAsString("NumberFont"));
        return font;
    }
    if (type == "Pixmap") {
        logFont(type, name, file, group);
        return std::make_unique<PixmapFont>(name, file, group, autoScaled, resolution);
    }
    // Thrown before anything is assigned to d_object.
    throw InvalidRequestException(
        "Font_xmlHandler::elementFontStart: Encountered unknown font type of '" + type + "'");
}

}  // namespace

// The parser calls elementStart and elementEnd from inside this constructor, so d_object is filled
// by the time it returns. An empty group is replaced by the default group for fonts.
Font_xmlHandler::Font_xmlHandler(const String& fileName, const String& resourceGroup)
    : ResourceXMLHandler("Font_xmlHandler") {
    System::getSingleton().getXMLParser().parseXMLFile(
        *this, fileName, "Font.xsd",
        resourceGroup.empty() ? Font::getDefaultResourceGroup() : resourceGroup);
}

void Font_xmlHandler::elementStart(const String& element, const XMLAttributes& attributes) {
    if (element == "Font") {
        logLine(Standard, "Started creation of Font from XML specification:");
        d_object = makeFont(attributes);
    } else if (element == "Mapping") {
        elementMappingStart(attributes);
    } else {
        // An unknown element is only logged, and the parse goes on. An unknown font type, in
        // contrast, throws.
        logLine(Errors, "Font_xmlHandler::elementStart: Unknown element encountered: <", element,
                ">");
    }
}

void Font_xmlHandler::elementMappingStart(const XMLAttributes& attributes) {
    // A Mapping needs a Font element before it, since it adds to the object that element created.
    if (!d_object)
        throw InvalidRequestException(
            "Imageset_xmlHandler::elementMappingStart: Attempt to access null object.");
    // A Mapping in a font of another kind is logged and skipped, and the font itself remains
    // usable.
    if (auto* const font = dynamic_cast<PixmapFont*>(d_object.get()))
        font->defineMapping(static_cast<utf32>(attributes.getValueAsInteger("Codepoint")),
                            attributes.getValueAsString("Image"),
                            attributes.getValueAsFloat("HorzAdvance", -1));
    else
        logLine(Errors,
                "Imageset_xmlHandler::elementMappingStart: <Mapping> element is only valid for "
                "Pixmap type fonts.");
}

void Font_xmlHandler::elementEnd(const String& element) {
    // Nothing has to be completed here: the font was ready after its start tag and its mappings,
    // and it stays in d_object.
    if (element == "Font" && d_object)
        logLine(Informative, "Finished creation of Font '", d_object->getName(), "' via XML file. ",
                Logger::address(d_object.get()));
}

FontManager::FontManager() : NamedXMLResourceManager("Font") {
    logLine(Standard, "GUI::FontManager singleton created. ", Logger::address(this));
}

FontManager::~FontManager() {
    logLine(Standard, "---- Begining cleanup of Font system ----");
    // Destroys the fonts while the manager is still whole, and between the two log lines.
    destroyAll();
    logLine(Standard, "GUI::FontManager singleton destroyed. ", Logger::address(this));
}

Font& FontManager::createFreeTypeFont(const String& name, float pointSize, bool antiAliased,
                                      const String& fontFile, const String& resourceGroup,
                                      bool autoScaled, const Size& nativeResolution,
                                      XMLResourceExistsAction action) {
    logLine(Standard, "Attempting to create FreeType font '", name, "' using font file '", fontFile,
            "'.");
    // The font is built before the name is checked. A font file that cannot be used therefore
    // throws before an existing font of that name is touched, but the work is also done when the
    // action then keeps the old one.
    return doExistingObjectAction(
        name,
        std::make_unique<FreeTypeFont>(name, pointSize, antiAliased, fontFile, resourceGroup,
                                       autoScaled, nativeResolution),
        action);
}

Font& FontManager::createPixmapFont(const String& name, const String& imagesetFile,
                                    const String& resourceGroup, bool autoScaled,
                                    const Size& nativeResolution, XMLResourceExistsAction action) {
    logLine(Standard, "Attempting to create Pixmap font '", name, "' using imageset file '",
            imagesetFile, "'.");
    // Here too the new font is complete before the name is checked.
    return doExistingObjectAction(name,
                                  std::make_unique<PixmapFont>(name, imagesetFile, resourceGroup,
                                                               autoScaled, nativeResolution),
                                  action);
}

Font* FontManager::findForDrawing(const String& name) const {
    Font* const font = find(name);
    // Drawing repeats with each frame, so a plain log call would repeat the same line again and
    // again. The caller has to cope with null.
    if (!font) logOnce(Errors, "FontManager: there is no font '", name, "' to draw with.");
    return font;
}

void FontManager::doPostObjectAdditionAction(Font& font) {
    // Runs after the font has been stored, so a size of 1 means that it is the only one. It then
    // becomes the default font.
    if (d_objects.size() == 1) System::getSingleton().setDefaultFont(&font);
}

void FontManager::notifyDisplaySizeChanged(const Size& size) {
    // Fonts without auto-scaling are told as well, because they keep their factors up to date for
    // later.
    forEach([&size](Font& font) { font.notifyDisplaySizeChanged(size); });
}

void FontManager::updateAllFont() {
    forEach([](Font& font) { font.updateFont(); });
}

void FontManager::UpdateTextureState() {
    // Only retired fonts are asked. A FreeType font keeps its glyphs as long as one of its
    // textures is still drawn, so this has to be called repeatedly until they are gone.
    for (const auto& font : d_retired) font->releaseUnseenGlyphs();
}

void FontManager::writeFontToStream(const String& name, std::ostream& stream) const {
    XMLSerializer xml(stream, 4);
    get(name).writeXMLToStream(xml);
}

}  // namespace GUI
