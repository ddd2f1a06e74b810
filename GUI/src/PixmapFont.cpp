/*
 * Provides fonts whose glyphs are images of an imageset. The constructor registers two shared
 * properties, gets the imageset from a file or by name, and then computes the line height; glyphs
 * arrive afterwards through defineMapping, mostly from "Mapping" properties. Stored advances
 * already contain the scaling in d_advanceScaling, so updateFont can convert them to a new scaling
 * and writeXMLToStream_impl can take it out again.
 */
#include "GUI/include/PixmapFont.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "GUI/include/Exceptions.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/XMLSerializer.h"

namespace GUI {

namespace {

// With this resource group, the file name is the name of an imageset that is already loaded.
const String ExistingImageset = "*";

// Setting this property discards the glyphs defined so far, so it has to come before the mappings
// that belong to the new imageset.
class PixmapImageset : public Property {
public:
    PixmapImageset() : Property("Imageset") {}
    String get(const PropertyReceiver* receiver) const override {
        return static_cast<const PixmapFont*>(receiver)->getImageset()->getName();
    }
    void set(PropertyReceiver* receiver, const String& value) override {
        // The cast is unchecked, so the property may only be added to a PixmapFont.
        static_cast<PixmapFont*>(receiver)->setImageset(value);
    }
};

// This property can be set, but not read. "65,12,ImageOfA" maps code point 65 to an image, with an
// advance of 12.
class PixmapMapping : public Property {
public:
    PixmapMapping() : Property("Mapping") {}
    String get(const PropertyReceiver*) const override { return {}; }
    void set(PropertyReceiver* receiver, const String& value) override;
};

void PixmapMapping::set(PropertyReceiver* receiver, const String& value) {
    std::istringstream fields(value.c_str());
    // With a global locale that groups digits by commas, "65,12" could be read as a single number.
    fields.imbue(std::locale::classic());
    uint32_t codepoint = 0;
    float advance = 0;
    char firstComma = 0, secondComma = 0;
    std::string image;
    fields >> codepoint >> firstComma >> advance >> secondComma >> image;
    // A missing image name also makes the stream fail, so all three fields are required.
    if (!fields || firstComma != ',' || secondComma != ',')
        throw InvalidRequestException("Bad glyph Mapping specified: " + value);
    static_cast<PixmapFont*>(receiver)->defineMapping(static_cast<utf32>(codepoint),
                                                      fromUtf8(image), advance);
}

PixmapImageset imagesetProperty;
PixmapMapping mappingProperty;

}  // namespace

PixmapFont::PixmapFont(const String& name, const String& imagesetFile, const String& resourceGroup,
                       bool autoScaled, const Size& nativeResolution)
    : Font(name, "Pixmap", imagesetFile, resourceGroup, autoScaled, nativeResolution) {
    addProperty(&imagesetProperty);
    addProperty(&mappingProperty);
    // updateFont dereferences d_glyphImages, so the imageset must be there first.
    loadImageset();
    PixmapFont::updateFont();
}

PixmapFont::~PixmapFont() {
    releaseImageset();
}

// If this font has created its imageset, frees the name of the imageset. The imageset itself stays
// alive, because other fonts may use it by now.
void PixmapFont::releaseImageset() {
    if (d_ownsImageset) ImagesetManager::getSingleton().retire(*d_glyphImages);
    // Without this, the destructor would retire the imageset a second time after setImageset.
    d_ownsImageset = false;
}

void PixmapFont::loadImageset() {
    ImagesetManager& imagesets = ImagesetManager::getSingleton();
    if (d_resourceGroup == ExistingImageset) {
        d_glyphImages = &imagesets.get(d_filename);
        return;
    }
    Imageset_xmlHandler file(d_filename, d_resourceGroup);
    const String name = file.getObjectName();
    // Must be asked before the next statement, after which the name is defined in either case. A
    // font that finds the name taken shares that imageset and doesn't own it.
    d_ownsImageset = !imagesets.isDefined(name);
    d_glyphImages = &imagesets.doExistingObjectAction(name, file.getObject(), ExistsActionReturn);
}

void PixmapFont::setImageset(const String& name) {
    // If this lookup throws, the font still has its old imageset and glyphs.
    Imageset& imageset = ImagesetManager::getSingleton().get(name);
    if (&imageset != d_glyphImages) releaseImageset();
    d_glyphImages = &imageset;
    d_resourceGroup = ExistingImageset;
    d_filename = name;
    // The glyphs point to images of the previous imageset.
    d_glyphs.clear();
    updateFont();
}

void PixmapFont::defineMapping(utf32 codepoint, const String& imageName, float advance) {
    const Image& image = d_glyphImages->getImage(imageName);
    // An advance of -1 stands for the image's own: a width of 10 and an offset of 1.5 give 11.
    if (advance == -1) advance = std::trunc(image.getWidth() + image.getOffsets().d_x);
    if (d_autoScale) advance *= d_advanceScaling;
    // A second mapping of a code point replaces the first, but the line keeps its height until
    // updateFont computes it anew.
    d_glyphs[codepoint] = {&image, advance};
    addToLine(codepoint, image);
    measuresChanged();
}

// Extends the height of the font's line, so that the line holds the image and the baseline.
void PixmapFont::addToLine(utf32 codepoint, const Image& image) {
    const float top = image.getOffsets().d_y;
    d_maxCodepoint = std::max<uint32_t>(d_maxCodepoint, codepoint);
    // Offsets count downwards from the baseline. An image with offset -10 and height 13 needs an
    // ascender of 10 and a descender of -3, so the height is 13.
    d_ascender = std::max(d_ascender, -top);
    d_descender = std::min(d_descender, -(top + image.getHeight()));
    d_height = d_ascender - d_descender;
}

void PixmapFont::updateFont() {
    const float scaling = d_autoScale ? d_scaling.d_x : 1;
    d_glyphImages->setAutoScalingEnabled(d_autoScale);
    d_glyphImages->setNativeResolution(d_nativeResolution);

    d_maxCodepoint = 0;
    d_ascender = d_descender = d_height = 0;
    d_glyphs.forEach([&](utf32 codepoint, FontGlyph& glyph) {
        // Replaces the old scaling by the new one: an advance of 12 stored as 18 at 1.5 becomes 24
        // at 2.
        glyph.advance *= scaling / d_advanceScaling;
        addToLine(codepoint, *glyph.image);
    });
    // Has to follow the loop, which divides by the old scaling.
    d_advanceScaling = scaling;
    measuresChanged();
}

void PixmapFont::writeXMLToStream_impl(XMLSerializer& xml) const {
    // Advances are written unscaled, so that loading them at another resolution doesn't scale them
    // twice.
    d_glyphs.forEach([&](utf32 codepoint, const FontGlyph& glyph) {
        xml.openTag("Mapping")
            .attribute("Codepoint", PropertyHelper::uintToString(codepoint))
            .attribute("HorzAdvance",
                       PropertyHelper::floatToString(glyph.advance / d_advanceScaling))
            .attribute("Image", glyph.image->getName())
            .closeTag();
    });
}

}  // namespace GUI
