/*
 * Measures and draws text by moving a pen from glyph to glyph, and skips characters for which
 * getGlyphData returns null. Drawing first collects the quads and then uploads the glyphs that
 * were made on the way. A shared revision number rises when measures change, and formatted texts
 * compare it to notice that their lines are outdated. The scaling factors relate the display to
 * the font's native resolution.
 */
#include "GUI/include/Font.h"

#include <algorithm>

#include "GUI/include/Exceptions.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/Renderer.h"
#include "GUI/include/System.h"
#include "GUI/include/XMLSerializer.h"
#include "GUI/src/GlyphQuads.h"

namespace GUI {

namespace {

constexpr utf32 Space = ' ';

class NameProperty : public Property {
public:
    NameProperty() : Property("Name") {}
    String get(const PropertyReceiver* receiver) const override {
        return static_cast<const Font*>(receiver)->getName();
    }
    void set(PropertyReceiver* receiver, const String&) override {
        logLine(Errors,
                "FontProperties::Name::set: Attempt to set read-only propery 'Name' on Font '",
                get(receiver), "'- ignoring.");
    }
};

// These objects hold no font, since the receiver comes with each call. One of each therefore
// serves all fonts.
NameProperty nameProperty;
MemberProperty<&Font::getNativeResolution, &Font::setNativeResolution> nativeRes("NativeRes");
MemberProperty<&Font::isAutoScaled, &Font::setAutoScaled> autoScaled("AutoScaled");

}  // namespace

String Font::d_defaultResourceGroup;

// Access alone creates the page and marks the code point as used, even if the glyph keeps its
// default value. Pages are allocated separately, so a glyph stays at its address while others are
// added.
FontGlyph& GlyphMap::operator[](utf32 codepoint) {
    std::unique_ptr<Page>& page = d_pages[codepoint / PageSize];
    if (!page) page = std::make_unique<Page>();
    page->used.set(codepoint % PageSize);
    return page->glyphs[codepoint % PageSize];
}

Font::Font(const String& name, const String& type, const String& fileName,
           const String& resourceGroup, bool autoScale, const Size& nativeResolution)
    : d_name(name),
      d_type(type),
      d_filename(fileName),
      d_resourceGroup(resourceGroup),
      d_autoScale(autoScale),
      d_nativeResolution(nativeResolution) {
    addProperty(&nameProperty);
    addProperty(&nativeRes);
    addProperty(&autoScaled);
    // Only the factors are computed here. updateFont needs the derived class, which is not
    // constructed yet.
    updateScaling(System::getSingleton().getRenderer().getDisplaySize());
}

void Font::updateScaling(const Size& displaySize) {
    const auto factor = [](float display, float native, float otherwise) {
        // A native size of zero or less falls back to the default, which avoids a division by
        // zero. A display 1920 wide and a native width of 1280 give 1.5.
        return display / (native > 0 ? native : otherwise);
    };
    d_scaling = {
        factor(displaySize.d_width, d_nativeResolution.d_width, DefaultNativeResolution.d_width),
        factor(displaySize.d_height, d_nativeResolution.d_height,
               DefaultNativeResolution.d_height)};
}

void Font::setNativeResolution(const Size& size) {
    d_nativeResolution = size;
    notifyDisplaySizeChanged(System::getSingleton().getRenderer().getDisplaySize());
}

void Font::notifyDisplaySizeChanged(const Size& size) {
    // The factors are kept current without auto-scaling too, because setAutoScaled goes straight
    // to updateFont, which may need them.
    updateScaling(size);
    if (d_autoScale) updateFont();
}

void Font::setAutoScaled(bool setting) {
    if (d_autoScale == setting) return;
    d_autoScale = setting;
    updateFont();
}

void Font::measuresChanged() {
    ++s_revision;
    if (System* system = System::getSingletonPtr()) system->signalRedraw();
}

void Font::SetNumberFont(const String& name) {
    Font* const font = name.empty() ? nullptr : &FontManager::getSingleton().get(name);
    // Follows the chain of number fonts before anything is changed and refuses one that leads back
    // here, this font itself included. That keeps chains free of circles, so this loop and the one
    // in drawText come to an end. An empty name removes the number font.
    for (const Font* next = font; next; next = next->d_numberFont)
        if (next == this)
            throw InvalidRequestException("Font::SetNumberFont: '" + name +
                                          "' takes its own numbers from font '" + d_name + "'.");
    d_numberFont = font;
    measuresChanged();
}

float Font::getTextExtent(const utf32* text, size_t length, float xScale) {
    float pen = 0, right = 0;
    for (const utf32* unit = text; unit != text + length; ++unit) {
        const FontGlyph* const glyph = getGlyphData(*unit);
        if (!glyph) continue;
        // An image may reach beyond its advance. With advances of 10 and 8 and a last image 12
        // wide, the pen ends at 18, but the text reaches to 22.
        right = std::max(right, pen + glyph->getRenderedAdvance() * xScale);
        pen += glyph->advance * xScale;
    }
    return std::max(pen, right);
}

// The unscaled distance the pen moves, without the overhang that getTextExtent includes.
float Font::getAdvance(const String& text) {
    float pen = 0;
    for (const utf32 unit : text)
        if (const FontGlyph* const glyph = getGlyphData(unit)) pen += glyph->advance;
    return pen;
}

size_t Font::getCharAtPixel(const String& text, size_t start, float pixel, float xScale) {
    if (pixel <= 0) return start;
    float pen = 0;
    for (size_t i = start; i < text.length(); ++i) {
        const FontGlyph* const glyph = getGlyphData(text[i]);
        if (!glyph) continue;
        pen += glyph->advance * xScale;
        // A pixel on a boundary belongs to the next character: with advances of 10, pixel 9 gives
        // index 0 and pixel 10 gives index 1.
        if (pen > pixel) return i;
    }
    return text.length();
}

void Font::drawText(GeometryBuffer& buffer, const String& text, const Vector2& position,
                    const Rect* clip, const ColourRect& colours, float spaceExtra, float xScale,
                    float yScale, bool underline, bool border, const ColourRect& borderColours) {
    const float baseline = position.d_y + getBaseline(yScale);
    // Calls `function` with each glyph that has an image, and with its position.
    const auto forEachGlyph = [&](auto function) {
        float pen = position.d_x;
        for (const utf32 unit : text) {
            const FontGlyph* const glyph = getGlyphData(unit);
            if (!glyph) continue;
            if (glyph->image) {
                const float offset = glyph->image->getOffsets().d_y;
                // At yScale 1 the correction is zero. With an offset of -20 and a yScale of 0.5 it
                // moves the place down by 10, which leaves -10 once the image's own offset is
                // added.
                function(*glyph, Vector2(pen, baseline - (offset - offset * yScale)));
            }
            pen += glyph->advance * xScale;
            if (unit == Space) pen += spaceExtra;
        }
    };

    GlyphQuads quads(buffer, clip, colours);
    if (border) quads.setBorder(borderColours);
    forEachGlyph(
        [&](const FontGlyph& glyph, const Vector2& place) { quads.add(*glyph.image, place); });
    quads.flush();
    // Glyphs may have been created while the quads were added, so the upload comes last. It
    // includes the number fonts, which may have supplied some of the glyphs.
    for (Font* font = this; font; font = font->d_numberFont) font->uploadGlyphs();

    const Image* const line = FontManager::getSingleton().d_underlineImage;
    if (!underline || !line) return;
    forEachGlyph([&](const FontGlyph& glyph, const Vector2& place) {
        // One piece, a pixel high, for each glyph with an image. The width is the advance rather
        // than the image's width, so the pieces of neighbouring glyphs meet.
        line->draw(buffer, place + Vector2(0, 1), Size(glyph.advance * xScale, 1), clip, colours);
    });
}

void Font::writeXMLToStream(XMLSerializer& xml) const {
    xml.openTag("Font")
        .attribute("Name", d_name)
        .attribute("Filename", d_filename)
        .attribute("Type", d_type);
    if (!d_resourceGroup.empty()) xml.attribute("ResourceGroup", d_resourceGroup);
    const auto writeResolution = [&xml](const char* name, float value, float otherwise) {
        // A default value is left out, because makeFont in the font manager fills in the same
        // default when it reads the file.
        if (value != otherwise)
            xml.attribute(name, PropertyHelper::uintToString(toWhole<uint32_t>(value)));
    };
    writeResolution("NativeHorzRes", d_nativeResolution.d_width, DefaultNativeResolution.d_width);
    writeResolution("NativeVertRes", d_nativeResolution.d_height, DefaultNativeResolution.d_height);
    if (d_autoScale) xml.attribute("AutoScaled", "true");
    writeXMLToStream_impl(xml);
    xml.closeTag();
}

}  // namespace GUI
