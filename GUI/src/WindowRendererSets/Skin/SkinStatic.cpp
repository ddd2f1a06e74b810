#include "GUI/src/WindowRendererSets/Skin/SkinStatic.h"

#include "GUI/include/elements/AutoScrollStaticText.h"
#include "GUI/include/Font.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/TextFlaws.h"
#include "GUI/src/elements/ScrollPages.h"
#include "GUI/src/skin/ChildWidget.h"

namespace GUI {

namespace {

constexpr const char* HorizontalNames[] = {
    "LeftAligned",         "RightAligned",         "HorzCentred",     "HorzJustified",
    "WordWrapLeftAligned", "WordWrapRightAligned", "WordWrapCentred", "WordWrapJustified"};
constexpr const char* VerticalNames[] = {"TopAligned", "VertCentred", "BottomAligned"};

using HorizontalText = NamedText<HorizontalTextFormatting, HorizontalNames>;
using VerticalText = NamedText<VerticalTextFormatting, VerticalNames>;
using Text = SkinStaticText;

void readOnly(Text&, float) {}

// clang-format off
RendererProperty<&SkinStatic::isFrameEnabled, &SkinStatic::setFrameEnabled> frameEnabled("FrameEnabled", "True");
RendererProperty<&SkinStatic::isBackgroundEnabled, &SkinStatic::setBackgroundEnabled> backgroundEnabled("BackgroundEnabled", "True");
RendererProperty<&SkinStaticImage::getImage, &SkinStaticImage::setImage> image("Image");
RendererProperty<&SkinStaticImage::isImageSizeEnabled, &SkinStaticImage::SetImageSizeEnable> imageSizeEnable("ImageSizeEnable", "True");
RendererProperty<&Text::getTextColours, &Text::setTextColours> textColours("TextColours", "FFFFFFFF");
RendererProperty<&Text::getVerticalFormatting, &Text::setVerticalFormatting, VerticalText> vertFormatting("VertFormatting", "VertCentred");
RendererProperty<&Text::getHorizontalFormatting, &Text::setHorizontalFormatting, HorizontalText> horzFormatting("HorzFormatting", "LeftAligned");
RendererProperty<&Text::isVerticalScrollbarEnabled, &Text::setVerticalScrollbarEnabled> vertScrollbar("VertScrollbar", "False");
RendererProperty<&Text::isHorizontalScrollbarEnabled, &Text::setHorizontalScrollbarEnabled> horzScrollbar("HorzScrollbar", "False");
RendererProperty<&Text::getHorizontalTextExtent, readOnly> horzExtent("HorzExtent", "0");
RendererProperty<&Text::getVerticalTextExtent, readOnly> vertExtent("VertExtent", "0");
RendererProperty<&Text::isBorderEnabled, &Text::SetBorderEnable> borderEnable("BorderEnable", "False");
RendererProperty<&Text::getBorderColour, &Text::SetBorderColour> borderColour("BorderColour", "FF543100");
RendererProperty<&Text::isDefaultColourEnabled, &Text::SetDefaultColorEnable> defaultColourEnable("DefaultColourEnable", "False");
RendererProperty<&Text::isDefaultBorderEnabled, &Text::SetDefaultBorderEnable> defaultBorderEnable("DefaultBorderEnable", "False");
RendererProperty<&Text::isTitle, &Text::SetTitleEnable> title("Title", "False");
// clang-format on

constexpr uint32_t DefaultTextColour = 0xFF6EE6FF, DefaultBorderColour = 0xFF003454;
constexpr uint32_t TitleColour = 0xFF132842, TitleBorderColour = 0xFFA6E3FF;
const String TitleFont("hkhb-14");

bool isShown(const WindowRef<Scrollbar>& scrollbar) {
    return scrollbar && scrollbar->isVisible(true);
}

}  // namespace

// --- Frame and background

SkinStatic::SkinStatic(const String& name) : SkinRenderer(name) {
    registerProperties({&frameEnabled, &backgroundEnabled});
}

void SkinStatic::render() {
    constexpr const char* Backgrounds[2][2] = {
        {"NoFrameEnabledBackground", "NoFrameDisabledBackground"},
        {"WithFrameEnabledBackground", "WithFrameDisabledBackground"}};
    Window& window = widget();
    const bool disabled = window.isDisabled();
    if (d_frameEnabled) drawState(window, {disabled ? "DisabledFrame" : "EnabledFrame"});
    if (d_backgroundEnabled) drawState(window, {Backgrounds[d_frameEnabled][disabled]});
    drawState(window, {disabled ? "Disabled" : "Enabled"});
}

// --- Image

SkinStaticImage::SkinStaticImage(const String& name) : SkinStatic(name) {
    registerProperties({&image, &imageSizeEnable});
}

void SkinStaticImage::SetImageSizeEnable(bool setting) {
    if (!change(d_imageSizeEnabled, setting)) return;
    if (setting) {
        d_window->setMaxSize({{1, 0}, {1, 0}});
        d_window->setMinSize({});
    } else if (d_image) {
        const Size frame = isFrameEnabled() ? Size(16, 13) : Size();
        const UVector2 size({0, d_image->getWidth() + frame.d_width},
                            {0, d_image->getHeight() + frame.d_height});
        d_window->setMinSize(size);
        d_window->setMaxSize(size);
    }
}

void SkinStaticImage::render() {
    SkinStatic::render();
    if (!d_image) return;
    const Rect area = getLookArea(*d_window, {"ImageArea"});
    Rect clip = area;
    clip.setWidth(area.getWidth() * d_window->GetWidthClip());
    drawState(*d_window, {isFrameEnabled() ? "WithFrameImage" : "NoFrameImage", "WithFrameImage"},
              area, &clip);
}

// --- Text

SkinStaticText::SkinStaticText(const String& name)
    : SkinStatic(name), d_textColours(DefaultTextColour), d_borderColour(DefaultBorderColour) {
    registerProperties({&textColours, &vertFormatting, &horzFormatting, &vertScrollbar,
                        &horzScrollbar, &horzExtent, &vertExtent, &borderEnable, &borderColour,
                        &defaultColourEnable, &defaultBorderEnable, &title});
}

void SkinStaticText::setVerticalFormatting(VerticalTextFormatting formatting) {
    if (change(d_vertFormatting, formatting)) configureScrollbars();
}

void SkinStaticText::setHorizontalFormatting(HorizontalTextFormatting formatting) {
    if (!change(d_horzFormatting, formatting)) return;
    d_formatter.reset();
    configureScrollbars();
}

SkinStaticText::Style SkinStaticText::getStyle() const {
    if (d_title) return {ColourRect(TitleColour), true, TitleBorderColour};
    return {d_defaultColour ? ColourRect(DefaultTextColour) : d_textColours,
            d_defaultBorder || d_border,
            d_defaultBorder ? colour(DefaultBorderColour) : d_borderColour};
}

void SkinStaticText::takeTitleFont() const {
    const Font* const font = d_window->getFont();
    if (!font || font->getName() == TitleFont) return;
    if (Font* const titleFont = FontManager::getSingleton().findForDrawing(TitleFont))
        d_window->setFont(titleFont);
}

// This usually costs little if nothing has changed, because the formatter keeps its lines.
const FormattedRenderedString& SkinStaticText::format(const Size& area) const {
    if (d_title) takeTitleFont();
    const RenderedString& text = d_window->getRenderedString();
    if (d_formatter)
        d_formatter->setRenderedString(text);
    else
        d_formatter = makeFormattedString(d_horzFormatting, text);
    d_formatter->format(area);
    return *d_formatter;
}

Size SkinStaticText::getDocumentSize() const {
    const FormattedRenderedString& lines = format(getTextRenderArea().getSize());
    return {lines.getHorizontalExtent(), lines.getVerticalExtent()};
}

Rect SkinStaticText::getTextRenderArea() const {
    const String suffix = getScrollSuffix(isShown(d_horzScrollbar), isShown(d_vertScrollbar));
    return getLookArea(
        *d_window,
        {(isFrameEnabled() ? "WithFrameTextRenderArea" : "NoFrameTextRenderArea") + suffix,
         "WithFrameTextRenderArea"});
}

void SkinStaticText::render() {
    SkinStatic::render();
    if (d_window->getText().empty()) return;
    const Rect clip = getTextRenderArea();
    const FormattedRenderedString& lines = format(clip.getSize());
    if (!d_vertScrolling && !d_horzScrolling) reportCutText(*d_window, lines, clip.getSize());
    Rect area = clip;
    placeHorizontally(area);
    placeVertically(area, lines.getVerticalExtent());

    Style style = getStyle();
    style.text.modulateAlpha(d_window->getEffectiveAlpha());
    lines.SetBorderInf(style.border, style.borderColour);
    lines.draw(d_window->getGeometryBuffer(), area.getPosition() + getOffset(), &style.text, &clip);
}

// Moves a text that scrolls sideways. The formatter has aligned its lines in the width of the
// visible area. At the scroll position 0, a text that is aligned to the right shows its right end,
// and any other text its left end.
void SkinStaticText::placeHorizontally(Rect& area) const {
    if (!isShown(d_horzScrollbar)) return;
    const float position = d_horzScrollbar->getScrollPosition();
    switch (d_horzFormatting) {
        case HorizontalTextFormatting::RightAligned:
        case HorizontalTextFormatting::WordWrapRightAligned:
            area.offset({position, 0});
            break;
        case HorizontalTextFormatting::CentreAligned:
        case HorizontalTextFormatting::WordWrapCentreAligned:
            area.offset({(d_horzScrollbar->getDocumentSize() - area.getWidth()) / 2 - position, 0});
            break;
        default:
            area.offset({-position, 0});
    }
}

void SkinStaticText::placeVertically(Rect& area, float textHeight) const {
    const float position = d_vertScrollbar ? d_vertScrollbar->getScrollPosition() : 0;
    const float room = area.getHeight() - textHeight;
    if (d_vertFormatting == VerticalTextFormatting::BottomAligned)
        area.offset({0, room + position});
    else if (d_vertFormatting == VerticalTextFormatting::CentreAligned && !isShown(d_vertScrollbar))
        area.offset({0, pixelAligned(room * 0.5f)});
    else
        area.offset({0, -position});
}

// --- Scrolling

void SkinStaticText::onLookNFeelAssigned() {
    const auto find = [this](const String& suffix) {
        return dynamic_cast<Scrollbar*>(findChildWidget(*d_window, suffix));
    };
    Scrollbar* const vertical = find(VertScrollbarNameSuffix);
    Scrollbar* const horizontal = find(HorzScrollbarNameSuffix);
    if (!vertical || !horizontal) return;
    d_vertScrollbar = vertical;
    d_horzScrollbar = horizontal;
    vertical->hide();
    horizontal->hide();
    d_window->performChildWindowLayout();

    const auto listen = [this](Window& to, const String& event,
                               bool (SkinStaticText::*handler)(const EventArgs&)) {
        d_connections.push_back(to.subscribeEvent(event, {handler, this}));
    };
    listen(*vertical, Scrollbar::EventScrollPositionChanged, &SkinStaticText::handleScrolled);
    listen(*horizontal, Scrollbar::EventScrollPositionChanged, &SkinStaticText::handleScrolled);
    listen(*d_window, Window::EventTextChanged, &SkinStaticText::handleTextChanged);
    listen(*d_window, Window::EventSized, &SkinStaticText::handleLayoutChanged);
    listen(*d_window, Window::EventFontChanged, &SkinStaticText::handleLayoutChanged);
    listen(*d_window, Window::EventMouseWheel, &SkinStaticText::handleMouseWheel);
    configureScrollbars();
}

void SkinStaticText::onLookNFeelUnassigned() {
    d_connections.clear();
    d_vertScrollbar = d_horzScrollbar = {};
}

void SkinStaticText::enableScrolling(bool& which, bool setting) {
    which = setting;
    configureScrollbars();
    d_window->performChildWindowLayout();
}

// Each call of a scroll bar may run a handler that destroys the window together with both bars.
void SkinStaticText::configureScrollbars() {
    if (!d_vertScrollbar || !d_horzScrollbar) return;
    const auto show = [](const WindowRef<Scrollbar>& bar, bool setting) {
        if (bar) bar->setVisible(setting);
    };
    // A scroll bar that appears takes room from the text, which may make the other bar necessary.
    // So this runs twice.
    for (int bars = 0; bars < 2; ++bars) {
        const Size document = getDocumentSize(), page = getTextRenderArea().getSize();
        show(d_vertScrollbar, d_vertScrolling && document.d_height > page.d_height);
        show(d_horzScrollbar, d_horzScrolling && document.d_width > page.d_width);
    }
    const Size document = getDocumentSize(), page = getTextRenderArea().getSize();
    if (d_vertScrollbar) layPage(*d_vertScrollbar.get(), document.d_height, page.d_height);
    if (d_horzScrollbar) layPage(*d_horzScrollbar.get(), document.d_width, page.d_width);
}

bool SkinStaticText::handleTextChanged(const EventArgs&) {
    configureScrollbars();
    if (d_vertScrollbar) d_vertScrollbar->setScrollPosition(0);
    return true;
}

bool SkinStaticText::handleLayoutChanged(const EventArgs&) {
    configureScrollbars();
    return true;
}

bool SkinStaticText::handleMouseWheel(const EventArgs& e) {
    turnWheel({d_vertScrollbar.get(), d_horzScrollbar.get()},
              static_cast<const MouseEventArgs&>(e).wheelChange);
    return true;
}

bool SkinStaticText::handleScrolled(const EventArgs&) {
    d_window->invalidate();
    return true;
}

// --- Texts that scroll by themselves, and links

Vector2 SkinAutoScrollStaticText::getOffset() const {
    const auto* const text = dynamic_cast<const AutoScrollStaticText*>(d_window);
    return {text ? text->getLeftOffset() : 0, 0};
}

void SkinLinkText::render() {
    LinkText& link = widget();
    Font* const font = link.getFont();
    if (link.getText().empty() || !font) return;

    const Rect area = getLookArea(link, {"LinkTextRenderingArea"});
    const bool pushed = link.isPushed() && !link.isDisabled();
    const uint32_t colour = link.isDisabled()   ? 0xFF7F7F7F
                            : pushed            ? 0xFFA9A9A9
                            : link.isHovering() ? 0xFFFF0000
                                                : 0xFFFFFF00;
    const Vector2 position = area.getPosition() + (pushed ? Vector2(1, 1) : Vector2());
    font->drawText(link.getGeometryBuffer(), link.getText(), position, &area, ColourRect(colour), 0,
                   1, 1, true);
}

}  // namespace GUI
