/*
 * Draws the text of a look's component in a window. Each drawing chooses the font and the text,
 * has them parsed and formatted by the Layout kept for that window, moves the area for the
 * vertical alignment and draws with the colours and border that apply. Parsing is repeated only if
 * one of its inputs has changed, whereas formatting runs for every drawing. Layouts holds these
 * results by window address and now and then drops those no longer in use.
 */
#include <optional>
#include <unordered_map>

#include "GUI/include/Font.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/FormattedRenderedString.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/RenderedStringParser.h"
#include "GUI/include/skin/ImageryComponents.h"
#include "GUI/include/skin/SkinXMLHelper.h"
#include "GUI/include/TextFlaws.h"
#include "GUI/include/Window.h"
#include "GUI/include/WindowManager.h"

namespace GUI {

namespace {

constexpr uint32_t DefaultBorderColour = 0xFF1B1305;
const ColourRect DefaultTextColours(0xFFFFF5E2, 0xFFFFF5E2, 0xFFBE9857, 0xFFBE9857);

// Reads this property of the window into `value`, unless the property's name is empty.
void read(const Window& window, const String& property, bool& value) {
    if (!property.empty()) value = PropertyHelper::stringToBool(window.getProperty(property));
}
void read(const Window& window, const String& property, colour& value) {
    if (!property.empty()) value = PropertyHelper::stringToColour(window.getProperty(property));
}

// The text that a component has drawn in one window, parsed and formatted. It is kept for the next
// drawing.
struct Layout {
    const RenderedString& parse(const Window& window, const String& source, Font& with,
                                const ColourRect* modColours);
    FormattedRenderedString& format(const RenderedString& string, HorizontalTextFormatting how,
                                    const Size& area);

    // The number of the drawing that last used this layout, as counted by Layouts.
    uint64_t lastDrawn = 0;

private:
    // The values from which `parsed` was made.
    String text;
    // This pointer and `parser` are only compared, never followed, so the objects need not exist
    // any more.
    const Font* font = nullptr;
    // One number for all fonts. It reveals a change that the font's address cannot show.
    uint32_t fontRevision = 0;
    const RenderedStringParser* parser = nullptr;
    // Empty if the text was parsed without colours.
    std::optional<ColourRect> colours;
    RenderedString parsed;

    std::unique_ptr<FormattedRenderedString> formatter;
    HorizontalTextFormatting formatting = HorizontalTextFormatting::LeftAligned;
};

const RenderedString& Layout::parse(const Window& window, const String& source, Font& with,
                                    const ColourRect* modColours) {
    RenderedStringParser& reader = window.getRenderedStringParser();
    // Two missing sets of colours count as equal, and a missing and a given one as different.
    const bool sameColours = modColours ? colours && *colours == *modColours : !colours;
    if (!sameColours || text != source || font != &with || parser != &reader ||
        fontRevision != Font::getRevision()) {
        // The result is assigned before the values it was made from. If the parser throws, the old
        // values still match the old result, and the next drawing tries again.
        parsed = reader.parse(source, &with, modColours);
        text = source;
        font = &with;
        fontRevision = Font::getRevision();
        parser = &reader;
        colours = modColours ? std::optional(*modColours) : std::nullopt;
    }
    return parsed;
}

FormattedRenderedString& Layout::format(const RenderedString& string, HorizontalTextFormatting how,
                                        const Size& area) {
    // The formatter's type depends on `how`, so a change needs a new object. Otherwise the string
    // is set anew each time, since the caller may pass the window's own string instead of
    // `parsed`.
    if (formatter && formatting == how) {
        formatter->setRenderedString(string);
    } else {
        formatter = makeFormattedString(how, string);
        formatting = how;
    }
    formatter->format(area);
    return *formatter;
}

}  // namespace

// Keeps a Layout for each window that was drawn recently. After a window has been destroyed, a new
// window at the same address may find the old window's Layout here. That is harmless: the text is
// parsed again if anything differs.
class TextComponent::Layouts {
public:
    Layout& of(const Window& window) {
        // Only a new window can trigger the clean-up; one that already has a layout never does.
        if (d_layouts.size() >= d_capacity && d_layouts.count(&window) == 0) clean();
        Layout& layout = d_layouts[&window];
        layout.lastDrawn = ++d_drawings;
        return layout;
    }

private:
    // Removes the layouts of destroyed windows. Also removes a layout if it has not been used for a
    // long time, which means during twice as many drawings as there are layouts.
    void clean() {
        // With 32 layouts, `old` is 64. At drawing 100, a layout last used at drawing 36 stays and
        // one last used at 35 goes.
        const uint64_t old = 2 * d_layouts.size();
        for (auto entry = d_layouts.begin(); entry != d_layouts.end();) {
            const bool stays = WindowManager::getSingleton().isAlive(entry->first) &&
                               d_drawings - entry->second.lastDrawn <= old;
            entry = stays ? std::next(entry) : d_layouts.erase(entry);
        }
        // Leaves room to double before the next clean-up: 40 remaining layouts give 80, and 10
        // give the minimum of 32.
        d_capacity = std::max(Least, d_layouts.size() * 2);
    }

    static constexpr size_t Least = 32;
    std::unordered_map<const Window*, Layout> d_layouts;
    size_t d_capacity = Least;
    uint64_t d_drawings = 0;
};

TextComponent::TextComponent() : d_layouts(std::make_shared<Layouts>()) {}

void TextComponent::render_impl(Window& window, Rect& area, const ColourRect* modColours,
                                const Rect* clipper) const {
    // A property source takes precedence over the component's font. If the resulting name is
    // empty, the window's own font is used.
    const String fontName =
        d_fontPropertySource.empty() ? d_font : window.getProperty(d_fontPropertySource);
    Font* const font =
        fontName.empty() ? window.getFont() : FontManager::getSingleton().findForDrawing(fontName);
    if (!font) return;

    Layout& layout = d_layouts->of(window);
    const RenderedString* string;
    // The property comes first, even if its text is empty, then the component's text, then the
    // window's. The window's text is parsed here only if the font differs; otherwise the string
    // that the window holds is used.
    if (isTextFetchedFromProperty())
        string = &layout.parse(window, window.getProperty(d_textPropertySource), *font, modColours);
    else if (!d_text.empty())
        string = &layout.parse(window, d_text, *font, modColours);
    else if (font != window.getFont())
        string = &layout.parse(window, window.getTextVisual(), *font, modColours);
    else
        string = &window.getRenderedString();

    const FormattedRenderedString& lines = layout.format(
        *string,
        SkinXMLHelper::fromProperty(window, d_horzFormattingPropertySource, d_horzFormatting),
        area.getSize());
    reportCutText(window, lines, area.getSize());
    const auto vertical =
        SkinXMLHelper::fromProperty(window, d_vertFormattingPropertySource, d_vertFormatting);
    if (vertical == VerticalTextFormatting::CentreAligned)
        area.d_top += (area.getHeight() - lines.getVerticalExtent()) * 0.5f;
    if (vertical == VerticalTextFormatting::BottomAligned)
        area.d_top = area.d_bottom - lines.getVerticalExtent();

    const Border border = InitBorderInf(window);
    lines.SetBorderInf(border.enabled, border.colours);
    bool defaultColours = false;
    read(window, d_defaultColourEnablePropertySource, defaultColours);
    ColourRect colours = defaultColours ? DefaultTextColours : d_colours.get(window);
    // Applied to the default colours as well as to the component's own.
    if (modColours) colours *= *modColours;
    lines.draw(window.getGeometryBuffer(), area.getPosition(), &colours, clipper);
}

TextComponent::Border TextComponent::InitBorderInf(const Window& window) const {
    Border border;
    read(window, d_defaultBorderEnablePropertySource, border.enabled);
    // The default border wins: its colour is fixed and the two other properties are not even read.
    if (border.enabled) return {true, DefaultBorderColour};
    read(window, d_borderEnablePropertySource, border.enabled);
    read(window, d_borderColourPropertySource, border.colours);
    return border;
}

}  // namespace GUI
