#pragma once

#include <array>
#include <bitset>
#include <memory>

#include "GUI/include/ColourRect.h"
#include "GUI/include/Image.h"
#include "GUI/include/PropertySet.h"
#include "GUI/include/Rect.h"
#include "GUI/include/Size.h"
#include "GUI/include/String.h"
#include "GUI/include/Vector2.h"

namespace GUI {

class GeometryBuffer;
class XMLSerializer;

// One character of a font: its picture, and the distance from its start to the start of the next
// character.
struct FontGlyph {
    const Image* image = nullptr;
    float advance = 0;

    // The distance from the character's start to the right edge of its picture. The picture may
    // reach into the next character.
    float getRenderedAdvance() const {
        return image ? image->getWidth() + image->getOffsets().d_x : 0;
    }
};

// Glyphs by code point. They are in arrays, because every character that is measured or drawn is
// looked up here, which has to be fast. A page is an array of 64 glyphs; it is allocated when its
// first glyph is added.
class GlyphMap {
public:
    FontGlyph* find(utf32 codepoint) const {
        Page* const page = d_pages[codepoint / PageSize].get();
        return page && page->used[codepoint % PageSize] ? &page->glyphs[codepoint % PageSize]
                                                        : nullptr;
    }
    FontGlyph& operator[](utf32 codepoint);  // adds the glyph if it is missing
    void clear() { d_pages = {}; }
    size_t size() const {
        size_t count = 0;
        for (const auto& page : d_pages) count += page ? page->used.count() : 0;
        return count;
    }
    template <class Function> void forEach(Function function) const;  // in the order of code points

private:
    static constexpr size_t PageSize = 64;
    struct Page {
        std::bitset<PageSize> used;
        std::array<FontGlyph, PageSize> glyphs;
    };
    std::array<std::unique_ptr<Page>, 0x10000 / PageSize> d_pages;
};

template <class Function> void GlyphMap::forEach(Function function) const {
    for (size_t page = 0; page < d_pages.size(); ++page)
        for (size_t i = 0; d_pages[page] && i < PageSize; ++i)
            if (d_pages[page]->used[i])
                function(static_cast<utf32>(page * PageSize + i), d_pages[page]->glyphs[i]);
}

// Measures and draws text. The functions that measure a text are not const, because they may create
// glyphs. A font that the manager replaces stays alive until the user interface ends, so pointers
// to it may be kept.
class Font : public PropertySet {
public:
    static constexpr uint32_t DefaultColour = 0xFFFFFFFF;
    static inline const Size DefaultNativeResolution{640, 480};

    const String& getName() const { return d_name; }
    const String& getTypeName() const { return d_type; }

    // --- A line of text, in pixels
    float getFontHeight(float yScale = 1) const { return (d_ascender - d_descender) * yScale; }
    float getLineSpacing(float yScale = 1) const { return d_height * yScale; }
    float getBaseline(float yScale = 1) const { return d_ascender * yScale; }

    float getTextExtent(const String& text, float xScale = 1) {
        return getTextExtent(text.ptr(), text.length(), xScale);
    }
    float getTextExtent(const utf32* text, size_t length, float xScale = 1);
    float getAdvance(const String& text);  // the sum of the characters' advances
    // Returns the index of the character that lies `pixel` pixels to the right of where the
    // character `start` begins, or the text's length if the text ends before that.
    size_t getCharAtPixel(const String& text, size_t start, float pixel, float xScale = 1);

    // xScale and yScale move the characters, but never change their size. The border is drawn
    // around each character, with the alpha of the text.
    void drawText(GeometryBuffer& buffer, const String& text, const Vector2& position,
                  const Rect* clip, const ColourRect& colours, float spaceExtra = 0,
                  float xScale = 1, float yScale = 1, bool underline = false, bool border = false,
                  const ColourRect& borderColours = ColourRect());

    // --- Characters
    // If the font lacks the character, the result is null, an empty glyph or the font's substitute
    // glyph.
    FontGlyph* getGlyphData(utf32 codepoint) {
        if (d_numberFont && codepoint <= LastNumber) return d_numberFont->getGlyphData(codepoint);
        FontGlyph* const glyph = d_glyphs.find(codepoint);
        return glyph ? glyph : makeGlyph(codepoint);
    }
    FontGlyph* getNumberGlyphData(utf32 codepoint) {  // null above code point 255
        return codepoint <= LastNumber ? getGlyphData(codepoint) : nullptr;
    }
    bool isCodepointAvailable(utf32 codepoint) const {
        return codepoint >= 32 && codepoint <= d_maxCodepoint;
    }
    // Takes the characters up to code point 255 from another font. With an empty name, this font's
    // own characters are used again.
    void SetNumberFont(const String& name);

    // --- Adapting to the display's size
    const Size& getNativeResolution() const { return d_nativeResolution; }
    void setNativeResolution(const Size& size);
    bool isAutoScaled() const { return d_autoScale; }
    void setAutoScaled(bool setting);
    void notifyDisplaySizeChanged(const Size& size);

    virtual void updateFont() = 0;  // adapts the glyphs to the current settings and display
    // Called after a frame for a replaced or unloaded font. A FreeTypeFont then frees all its
    // glyphs if the frame drew none of them.
    virtual void releaseUnseenGlyphs() {}

    void writeXMLToStream(XMLSerializer& xml) const;

    // This number changes when texts have to be measured again. Code that caches the size of a text
    // keeps the number too, and compares it.
    static uint32_t getRevision() { return s_revision; }

    static void setDefaultResourceGroup(const String& group) { d_defaultResourceGroup = group; }
    static const String& getDefaultResourceGroup() { return d_defaultResourceGroup; }

protected:
    static constexpr utf32 LastNumber = 0xFF;  // the last code point that the number font serves

    Font(const String& name, const String& type, const String& fileName,
         const String& resourceGroup, bool autoScaled, const Size& nativeResolution);

    void updateScaling(const Size& displaySize);
    static void measuresChanged();  // call it when texts have to be measured and drawn again
    virtual FontGlyph* makeGlyph(utf32) { return nullptr; }
    virtual void uploadGlyphs() {}  // uploads the glyphs that are new since the last call
    virtual void writeXMLToStream_impl(XMLSerializer& xml) const = 0;

    String d_name;
    String d_type;
    String d_filename;
    String d_resourceGroup;
    float d_ascender = 0;   // above the baseline
    float d_descender = 0;  // below the baseline, so negative
    float d_height = 0;     // from one line to the next
    bool d_autoScale;
    Size d_nativeResolution;
    Vector2 d_scaling;
    uint32_t d_maxCodepoint = 0;
    Font* d_numberFont = nullptr;
    GlyphMap d_glyphs;

private:
    static inline uint32_t s_revision = 0;
    static String d_defaultResourceGroup;
};

}  // namespace GUI
