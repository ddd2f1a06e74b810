/*
 * Implements the pieces that make up the content of a rich edit box: texts, links, images, image
 * buttons and emoticons. The box asks a piece for its size, draws it at a position and passes
 * mouse events to it. A text piece can be cut in two: it keeps the left part and returns the right
 * part for the caller to place. Clicks and hovering lead to events or to the hooks held by the
 * System, which may be unset and are therefore tested before a call. Pieces can also write
 * themselves as markup, using the names the markup handler defines.
 */
#include "GUI/include/elements/RichEditboxComponents.h"

#include <algorithm>

#include "GUI/include/elements/CompnentTip.h"
#include "GUI/include/Exceptions.h"
#include "GUI/include/FontManager.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/RichEditbox_xmlHandler.h"
#include "GUI/include/System.h"
#include "GUI/include/TextUtils.h"

namespace GUI {

namespace {

using Markup = RichEditbox_xmlHandler;

const colour White(0xFFFFFFFF);

// Works on its own copy, so drawing does not alter the colours of a component. Null means no
// modulation.
ColourRect modulated(ColourRect colours, const ColourRect* by) {
    if (by) colours *= *by;
    return colours;
}

const SystemHooks& hooks() {
    return System::getSingleton();
}

// What is shown is up to the hook. Without one, hovering shows no tip.
void showCompnentTip(RichEditboxComponent& component) {
    if (hooks().d_ComponentHoverFunc) hooks().d_ComponentHoverFunc(component);
}

void hideCompnentTip() {
    if (CompnentTip* const tip = System::getSingleton().getDefaultCompnentTip())
        tip->SetTargetCompnent(nullptr, false);
}

// An empty name gives null. An image component accepts that: it then has no size and draws
// nothing.
const Image* findImage(const String& imageset, const String& image) {
    if (imageset.empty() || image.empty()) return nullptr;
    return ImagesetManager::getSingleton().get(imageset).findImage(image);
}

// Returns `setting`, but replaces a width or height of 0 by that of the image.
Size sizeOf(const Image& image, const Size& setting) {
    // For an image of 32 by 48, the setting {20, 0} gives 20 by 48.
    return {setting.d_width > 0 ? setting.d_width : image.getWidth(),
            setting.d_height > 0 ? setting.d_height : image.getHeight()};
}

// Writes one element, attribute by attribute.
class Element {
public:
    explicit Element(const String& name) : d_name(name), d_text("<" + name) {}

    // The value is escaped, but the attribute name is written as it is. Returning the element
    // allows the calls to be chained.
    Element& add(const String& attribute, const String& value) {
        d_text += " " + attribute + "=\"" + escapeMarkup(value) + "\"";
        return *this;
    }
    Element& add(const String& attribute, int64_t value) {
        return add(attribute, PropertyHelper::int64_tToString(value));
    }
    // Only the top left colour is written, so a gradient does not survive in the markup.
    Element& add(const String& attribute, const ColourRect& colours) {
        return add(attribute, PropertyHelper::colourToString(colours.d_top_left));
    }
    // Leaves the attribute out altogether instead of writing an empty one.
    Element& addUnlessEmpty(const String& attribute, const String& value) {
        return value.empty() ? *this : add(attribute, value);
    }
    Element& addImage(const String& imageset, const String& name, const Image& image) {
        return add(imageset, image.getImagesetName()).add(name, image.getName());
    }
    // Writes a separate closing tag, as in <a b="1"></a>. The element itself stays unchanged.
    String end() const { return d_text + "></" + d_name + ">"; }

private:
    // A reference, so the name must live until end() has been called. The chains below are single
    // expressions and meet this.
    const String& d_name;
    String d_text;
};

}  // namespace

// --- The base of all components

void RichEditboxComponent::DrawSelectFlag(GeometryBuffer& buffer, const Vector2& position,
                                          const ColourRect& colours, const Rect* clip,
                                          const Image* brush, size_t, size_t) const {
    // Covers the whole component and ignores the character range, since a component without text
    // is selected as a unit. RichEditboxTextComponent overrides this to mark a part.
    if (brush) brush->draw(buffer, Rect(position, getPixelSize()), clip, colours);
}

void RichEditboxComponent::DrawMouseOnFlag(GeometryBuffer& buffer, const Vector2& position,
                                           const ColourRect& colours, const Rect* clip) const {
    if (const Image* const brush = System::getSingleton().getMouseOnFlagImage())
        brush->draw(buffer, Rect(position, getPixelSize()), clip, colours);
}

// Subscribers get the press of any button first. The guide event follows for the left button
// alone, and only on a component that is marked for a guide.
bool RichEditboxComponent::onMouseButtonDown(MouseEventArgs& e) {
    fireEvent(EventMouseButtonDown, e, EventNamespace);
    if (d_guide && e.button == LeftButton) {
        RichEditBoxCoponentEventArgs args(this);
        fireEvent(EventGuideEnd, args, EventNamespace);
    }
    return false;
}

void RichEditboxComponent::onMouseEnter() {
    // Set before the event, so that subscribers already see the new state.
    d_mouseOn = true;
    RichEditBoxCoponentEventArgs e(this);
    fireEvent(EventMouseEnter, e, EventNamespace);
}

void RichEditboxComponent::onMouseLeave() {
    d_mouseOn = false;
    RichEditBoxCoponentEventArgs e(this);
    fireEvent(EventMouseLeave, e, EventNamespace);
}

// --- The base of all components that show a text

void RichEditboxTextBase::setText(const String& text) {
    d_text = text;
    // Marks the stored width as out of date. Derived classes must therefore change the text
    // through this method; writing d_text directly would leave the old width in use.
    d_measuredFont = nullptr;
}

// An empty name selects the default font. This is looked up at each use, so a later change of the
// default font takes effect here too.
void RichEditboxTextBase::setFont(const String& name) {
    d_font = name.empty() ? nullptr : &FontManager::getSingleton().get(name);
}

Font* RichEditboxTextBase::effectiveFont() const {
    return d_font ? d_font : System::getSingleton().getDefaultFont();
}

// The width is stored because measuring goes through the whole text. It is measured again after a
// new text, with another font, or when the font revision has moved on. The line space is part of
// the height: a font of height 16 and a space of 2 give 18. Without a font the size is zero.
Size RichEditboxTextBase::getPixelSize() const {
    Font* const font = effectiveFont();
    if (!font) return {};
    if (font != d_measuredFont || d_measuredRevision != Font::getRevision()) {
        d_extent = font->getTextExtent(d_text);
        d_measuredFont = font;
        d_measuredRevision = Font::getRevision();
    }
    return {d_extent, font->getFontHeight() + d_lineSpace};
}

size_t RichEditboxTextBase::getSpaceCount() const {
    return std::count(d_text.begin(), d_text.end(), utf32(' '));
}

// Without any font nothing is drawn. The extra space is handed to the font, which can widen the
// blanks for justified lines.
void RichEditboxTextBase::drawText(GeometryBuffer& buffer, const Vector2& position,
                                   const ColourRect& colours, const ColourRect* modColours,
                                   const Rect* clip, float spaceExtra, bool border,
                                   const colour& borderColour) const {
    if (Font* const font = effectiveFont())
        font->drawText(buffer, d_text, position, clip, modulated(colours, modColours), spaceExtra,
                       1, 1, d_underlined, border, borderColour);
}

// --- Text

RichEditboxTextComponent::RichEditboxTextComponent(const String& text, const String& fontName)
    : RichEditboxTextComponent(text) {
    setFont(fontName);
}

void RichEditboxTextComponent::draw(GeometryBuffer& buffer, const Vector2& position,
                                    const ColourRect* modColours, const Rect* clip,
                                    float verticalSpace, float spaceExtra, bool forceBorder) const {
    drawText(buffer, position + Vector2(0, verticalSpace), d_colours, modColours, clip, spaceExtra,
             forceBorder || d_bordered, d_borderColour);
}

// Marks the characters from `from` up to but not including `to`. If the text is 20 wide before the
// first and 50 wide up to the last, the brush starts at 20 and is 30 wide. The height is that of
// the font, without the line space.
void RichEditboxTextComponent::DrawSelectFlag(GeometryBuffer& buffer, const Vector2& position,
                                              const ColourRect& colours, const Rect* clip,
                                              const Image* brush, size_t from, size_t to) const {
    const Font* const font = effectiveFont();
    if (!brush || !font || from >= to) return;
    const float left = extentOf(from);
    brush->draw(buffer, position + Vector2(left, 0), {extentOf(to) - left, font->getFontHeight()},
                clip, colours);
}

// Throws if there is no font, so callers that must not fail test for a font first, as
// GetIndexByWidth() does.
size_t RichEditboxTextComponent::charAt(float width) const {
    if (Font* const font = effectiveFont()) return font->getCharAtPixel(d_text, 0, width);
    throw InvalidRequestException(
        "RenderedStringTextComponent::split: unable to split with no font set.");
}

// The count is limited to the length of the text, so asking for one character past the end gives
// the full width.
float RichEditboxTextComponent::extentOf(size_t characters) const {
    Font* const font = effectiveFont();
    return font ? font->getTextExtent(d_text.ptr(), std::min<size_t>(characters, d_text.size()))
                : 0;
}

// Keeps what fits into the width and returns the rest. If not even the first character fits, this
// component is left with an empty text.
RichEditboxComponent::Ptr RichEditboxTextComponent::split(float width) {
    return cutOff(charAt(width));
}

// The copy comes first, so that the rest takes over colours, border and font. The rest must also
// get its text before this one is shortened. Cutting "hello" at 2 leaves "he" here and returns
// "llo". The index must not exceed the length.
std::shared_ptr<RichEditboxTextComponent> RichEditboxTextComponent::cutOff(size_t index) {
    auto rest = std::make_shared<RichEditboxTextComponent>(*this);
    rest->setText(d_text.substr(index));
    setText(d_text.substr(0, index));
    return rest;
}

// Finds the caret position nearest to x. If the character under x reaches from 20 to 30, its
// middle is 25: an x of 24 gives the position before it, 26 the one behind it. Beyond the last
// character there is nothing to step over, so the index is not raised.
size_t RichEditboxTextComponent::GetIndexByWidth(float x) const {
    if (d_text.empty() || !effectiveFont()) return 0;
    const size_t under = charAt(x);
    const float middle = (extentOf(under) + extentOf(under + 1)) / 2;
    return under < d_text.size() && x > middle ? under + 1 : under;
}

// Index 0 and an index past the end give a zero size, including the height, so callers cannot rely
// on the height there.
Size RichEditboxTextComponent::GetOffsetOfIndex(size_t index) const {
    const Font* const font = effectiveFont();
    if (!font || index == 0 || index > d_text.size()) return {};
    return {extentOf(index), font->getFontHeight()};
}

// Tells where the caret goes if the text is split at this width, and must be asked before split()
// shortens the text. If 5 characters stay, index 7 becomes 2 in the new component and the result
// is true. Index 5 stays at the end of the old one. If nothing fits, the whole text moves and the
// index keeps its value.
bool RichEditboxTextComponent::GetNewCaratPos(float width, size_t index, size_t& newIndex) const {
    const size_t kept = charAt(width);
    const bool moves = kept == 0 || index > kept;
    newIndex = moves ? index - kept : index;
    return moves;
}

// Returns true, without changing the text, when the deletion would leave nothing; the caller can
// then remove the whole component. In "abc" with index 2, the "b" goes and the result is false.
// Index 0 is treated as 1.
bool RichEditboxTextComponent::HandleBackSpace(size_t index) {
    index = std::max<size_t>(index, 1);
    const size_t start = TextUtils::getPreviousCharIdx(d_text, index);
    if (index - start >= d_text.size()) return true;
    setText(String(d_text).erase(start, index - start));
    return false;
}

// Text of the same colour is inserted in place, and the result is null. For another colour the
// component is cut at the index and its right part is returned. The new text is not inserted in
// that case, since one component holds a single colour setting. Only the top left colours are
// compared.
RichEditboxComponent::Ptr RichEditboxTextComponent::HandleChar(size_t index, const String& text,
                                                               const ColourRect& colours) {
    if (text.empty() || index > d_text.size()) return nullptr;
    if (colours.d_top_left != d_colours.d_top_left) return cutOff(index);
    setText(String(d_text).insert(index, text));
    return nullptr;
}

RichEditboxComponent::Ptr RichEditboxTextComponent::InsertComponent(
    size_t index, const RichEditboxComponent& component) {
    if (component.GetType() == Text) {
        const auto& text = static_cast<const RichEditboxTextComponent&>(component);
        return HandleChar(index, text.d_text, text.d_colours);
    }
    // At the end of the text no cut is needed, as the new component can simply follow this one.
    return index < d_text.size() ? cutOff(index) : nullptr;
}

String RichEditboxTextComponent::GenerateParseText() const {
    return Element(Markup::TextElement)
        .addUnlessEmpty(Markup::TextAttribute, d_text)
        .add(Markup::ColorAttribute, d_colours)
        .end();
}

// The range excludes `to`: 1 to 3 of "hello" gives "el". A range past the end gives an empty
// string and not a shortened one.
String RichEditboxTextComponent::GeneratePureText(size_t from, size_t to) const {
    return from < to && to <= d_text.size() ? d_text.substr(from, to - from) : String();
}

// --- Links that fire an event when they are clicked

void RichEditboxLinkBase::onMouseLeave() {
    // Leaving cancels the press, so a release after the pointer has come back does not count as a
    // click.
    d_pushed = false;
    RichEditboxComponent::onMouseLeave();
}

RichEditboxLinkTextComponent::RichEditboxLinkTextComponent(const String& text,
                                                           const String& fontName)
    : RichEditboxLinkTextComponent(text) {
    setFont(fontName);
}

// The size without the line space. Without a font the size is already zero, and subtracting the
// space would make the height negative.
Size RichEditboxLinkTextComponent::getDrawPixelSize() const {
    const Size size = getPixelSize();
    return effectiveFont() ? Size(size.d_width, size.d_height - d_lineSpace) : size;
}

void RichEditboxLinkTextComponent::draw(GeometryBuffer& buffer, const Vector2& position,
                                        const ColourRect* modColours, const Rect* clip,
                                        float verticalSpace, float spaceExtra,
                                        bool forceBorder) const {
    // A pushed link moves two pixels right and down, which changes the drawing but not the size.
    const float shift = d_pushed ? 2 : 0;
    drawText(buffer, position + Vector2(shift, verticalSpace + shift), d_colours, modColours, clip,
             spaceExtra, forceBorder);
}

// Returns true only for the left press that pushes the link. The base handler runs first for any
// button, so its events are fired in each case.
bool RichEditboxLinkTextComponent::onMouseButtonDown(MouseEventArgs& e) {
    RichEditboxComponent::onMouseButtonDown(e);
    if (e.button != LeftButton || d_pushed) return false;
    d_pushed = true;
    ++e.handled;
    return true;
}

// A click needs both press and release on this link. The pushed state is removed before the event,
// so subscribers find the link released.
bool RichEditboxLinkTextComponent::onMouseButtonUp(MouseEventArgs& e) {
    if (e.button == LeftButton && d_pushed) {
        d_pushed = false;
        ++e.handled;
        fireEvent(EventLeftButtonClick, e, EventNamespace);
    }
    return true;
}

String RichEditboxLinkTextComponent::GenerateParseText() const {
    return Element(Markup::TextLinkElement).addUnlessEmpty(Markup::TextAttribute, d_text).end();
}

// The text starts empty because SetRoleName() builds it from the name.
RichEditboxNameLinkComponent::RichEditboxNameLinkComponent(int64_t roleId, const String& name)
    : RichEditboxLinkTextComponent(NameLink, "", 0xFFBAFFF6), d_roleId(roleId) {
    SetRoleName(name);
}

// Keeps the bare name for the markup and shows it in brackets: "abc" appears as "[abc]". The two
// must change together, so the name should not be set through setText().
void RichEditboxNameLinkComponent::SetRoleName(const String& name) {
    d_name = name;
    setText("[" + name + "]");
}

// Other types are stored as well, but leave the present colour unchanged.
void RichEditboxNameLinkComponent::SetNameColorType(int type) {
    d_colourType = type;
    if (type == 0) d_colours = colour(0xFFBAFFF6);
    if (type == 1) d_colours = colour(0xFF06DB97);
}

// The hook is called for any button and before the link is pushed. The result is true even if the
// base class does not take the press.
bool RichEditboxNameLinkComponent::onMouseButtonDown(MouseEventArgs& e) {
    if (hooks().d_NameLinkFunc) hooks().d_NameLinkFunc(*this);
    RichEditboxLinkTextComponent::onMouseButtonDown(e);
    return true;
}

String RichEditboxNameLinkComponent::GenerateParseText() const {
    return Element(Markup::NameLinkElement)
        .add(Markup::ObjRoleID, d_roleId)
        .add(Markup::RoleName, d_name)
        .add(Markup::ColorAttribute, d_colourType)
        .end();
}

RichEditboxTipsLinkComponent::RichEditboxTipsLinkComponent(const String& text,
                                                           const String& fontName,
                                                           const TipsLinkInf& object)
    : RichEditboxLinkTextComponent(TipsLink, text, 0xFFFFFF00), d_object(object) {
    setFont(fontName);
}

bool RichEditboxTipsLinkComponent::onMouseButtonDown(MouseEventArgs& e) {
    // Other buttons skip the hook, but still reach the base handler below and its events.
    const bool asksForTips = e.button == LeftButton || e.button == RightButton;
    if (asksForTips && hooks().d_TipsLinkFunc) hooks().d_TipsLinkFunc(*this);
    RichEditboxLinkTextComponent::onMouseButtonDown(e);
    return true;
}

String RichEditboxTipsLinkComponent::GenerateParseText() const {
    return Element(Markup::TipsLinkElement)
        .addUnlessEmpty(Markup::TextAttribute, d_text)
        .add(Markup::ObjRoleID, d_object.roleId)
        .add(Markup::ObjType, d_object.type)
        .add(Markup::ObjKey, d_object.key)
        .add(Markup::ObjBaseID, d_object.baseId)
        .add(Markup::ObjShopID, d_object.shopId)
        .add(Markup::ObjCounterID, d_object.counter)
        .add(Markup::ObjBind, d_object.bind)
        .add(Markup::ObjLoseEffTime, d_object.loseEffectTime)
        .add(Markup::TextColor, d_colours)
        .end();
}

// The type is NameLink here too. Code that meets this type must not take the component for a
// RichEditboxNameLinkComponent without a further test.
RichEditboxFamilyRecruitLinkComponent::RichEditboxFamilyRecruitLinkComponent(
    const FamilyRecruitInf& family)
    : RichEditboxLinkTextComponent(NameLink, "[" + family.name + "]", 0xFFFFFF33),
      d_family(family) {}

// As with name links, the hook comes first, serves any button, and the press counts as taken.
bool RichEditboxFamilyRecruitLinkComponent::onMouseButtonDown(MouseEventArgs& e) {
    if (hooks().d_FamilyRecruitLinkFunc) hooks().d_FamilyRecruitLinkFunc(*this);
    RichEditboxLinkTextComponent::onMouseButtonDown(e);
    return true;
}

String RichEditboxFamilyRecruitLinkComponent::GenerateParseText() const {
    return Element(Markup::FamilyRecruitElement)
        .add(Markup::FamilyID, d_family.id)
        .add(Markup::FamilyName, d_family.name)
        .add(Markup::FamilyLeaderID, d_family.leaderId)
        .add(Markup::FamilyLeader, d_family.leader)
        .add(Markup::FamilyLevel, d_family.level)
        .add(Markup::FamilyRank, d_family.rank)
        .add(Markup::FamilyAim, d_family.aim)
        .end();
}

// --- Links that lead to another place

void RichEditboxWayComponent::draw(GeometryBuffer& buffer, const Vector2& position,
                                   const ColourRect* modColours, const Rect* clip,
                                   float verticalSpace, float spaceExtra, bool forceBorder) const {
    // The pushed colour wins over the hover colour, because the pointer is normally still on the
    // link during a press. The component's own colours are used when neither state applies.
    const ColourRect hover(colour(0xFFFF0000)), pushed(colour(0xFFA9A9A9));
    const float shift = d_pushed ? 1 : 0;
    drawText(buffer, position + Vector2(shift, verticalSpace + shift),
             d_pushed    ? pushed
             : d_mouseOn ? hover
                         : d_colours,
             modColours, clip, spaceExtra, forceBorder);
}

// The link is followed on the press, not on the release, so the pushed state only affects the
// drawing. It is set before follow(), which may run foreign code.
bool RichEditboxWayComponent::onMouseButtonDown(MouseEventArgs& e) {
    RichEditboxComponent::onMouseButtonDown(e);
    if (e.button != LeftButton) return false;
    d_pushed = true;
    follow();
    return true;
}

bool RichEditboxWayComponent::onMouseButtonUp(MouseEventArgs& e) {
    if (e.button == LeftButton) d_pushed = false;
    return true;
}

// A callback set on this component takes the place of the general hook. If neither exists, the
// press has no further effect.
void RichEditboxGoToComponent::follow() {
    if (const auto callback = d_callback ? d_callback : hooks().d_GoToLinkFunc) callback(*this);
}

// The tip is requested before the event is fired, and onMouseLeave() hides it again in the same
// order.
void RichEditboxGoToComponent::onMouseEnter() {
    showCompnentTip(*this);
    RichEditboxWayComponent::onMouseEnter();
}

void RichEditboxGoToComponent::onMouseLeave() {
    hideCompnentTip();
    RichEditboxWayComponent::onMouseLeave();
}

String RichEditboxGoToComponent::GenerateParseText() const {
    return Element(Markup::GoToElement)
        .addUnlessEmpty(Markup::TextAttribute, d_text)
        .add(Markup::ColorAttribute, d_colours)
        .add(Markup::MapAttribute, d_target.map)
        .add(Markup::XPosAttribute, d_target.x)
        .add(Markup::YPosAttribute, d_target.y)
        .add(Markup::NpcidAttribute, d_target.npc)
        .end();
}

void RichEditboxHttpComponent::follow() {
    if (hooks().d_LinkHttpFunc) hooks().d_LinkHttpFunc(d_address);
}

String RichEditboxHttpComponent::GenerateParseText() const {
    return Element(Markup::LinkHttpElement)
        .addUnlessEmpty(Markup::TextAttribute, d_text)
        .addUnlessEmpty(Markup::HttpAddress, d_address)
        .add(Markup::ColorAttribute, d_colours)
        .end();
}

// --- Images

RichEditboxImageComponent::RichEditboxImageComponent(const String& imageset, const String& image,
                                                     int number)
    : RichEditboxImageComponent(findImage(imageset, image), number) {}

// The image must not be null. The padding moves the area but is not scaled: at x 10, with a left
// padding of 3, a width of 32 and a scale of 0.5, the area reaches from 13 to 29.
Rect RichEditboxImageComponent::getDrawArea(const Vector2& position, float verticalSpace,
                                            float scale) const {
    const auto [width, height] = sizeOf(*d_image, d_size);
    return {position + Vector2(d_padding.d_left, d_padding.d_top + verticalSpace),
            Size(width * scale, height * scale)};
}

Size RichEditboxImageComponent::getPixelSize() const {
    if (!d_image) return {};
    // Measured from the origin, the right and bottom edges already contain the left and top
    // padding. A padding of 3 and 2 around a width of 32 gives 35 + 2 = 37.
    const Rect image = getDrawArea({}, 0, d_scale);
    return {image.d_right + d_padding.d_right, image.d_bottom + d_padding.d_bottom + d_lineSpace};
}

// An image cannot be cut, so callers have to move it to another line as a whole.
RichEditboxComponent::Ptr RichEditboxImageComponent::split(float) {
    throw InvalidRequestException(
        "RenderedStringImageComponent::split: this component does not support being split.");
}

void RichEditboxImageComponent::drawImage(const Image& image, GeometryBuffer& buffer,
                                          const Rect& area, const ColourRect* modColours,
                                          const Rect* clip) const {
    image.draw(buffer, area, clip, modulated(d_colours, modColours));
}

void RichEditboxImageComponent::draw(GeometryBuffer& buffer, const Vector2& position,
                                     const ColourRect* modColours, const Rect* clip,
                                     float verticalSpace, float, bool) const {
    if (!d_image) return;
    const Rect area = getDrawArea(position, verticalSpace, d_scale);
    // Remembered for onMouseEnter(), which passes it to the hover hook.
    d_drawPosition = area.getPosition();

    // Numbers from 1 to 99 count as amounts and get a frame if the System has one. The number
    // itself is written from 2 upwards, so a single item shows only the frame.
    const bool counted = d_number >= 1 && d_number <= 99;
    const System& system = System::getSingleton();
    if (const Image* const frame = counted ? system.getImageCountFrameImage() : nullptr) {
        constexpr float Border = 6.5f;
        // Adding the rectangles moves each edge outwards by 6.5: an area from 0 to 40 becomes -6.5
        // to 46.5. The frame is drawn first, so the image lies on top of it.
        drawImage(*frame, buffer, area + Rect(-Border, -Border, Border, Border), modColours, clip);
    }
    drawImage(*d_image, buffer, area, modColours, clip);
    if (Font* const font = counted && d_number > 1 ? system.getDefaultFont() : nullptr)
        font->drawText(buffer, PropertyHelper::intToString(d_number),
                       area.getPosition() + Vector2(40, 40), clip, modulated(White, modColours));
}

// The number also selects the kind of tip. Above 100 the general component tip is requested, from
// 1 to 99 the image hook gets the user data and the last drawing position, and 0 or less shows
// none.
void RichEditboxImageComponent::onMouseEnter() {
    if (d_number > 100)
        showCompnentTip(*this);
    else if (d_number >= 1 && hooks().d_ImageHoverFunc)
        hooks().d_ImageHoverFunc(static_cast<int32_t>(d_userData), d_drawPosition);
    RichEditboxComponent::onMouseEnter();
}

void RichEditboxImageComponent::onMouseLeave() {
    if (d_number > 100)
        hideCompnentTip();
    else if (d_number >= 1 && d_number < 100 && hooks().d_ImageHoverFunc)
        hooks().d_ImageHoverFunc(0, {});
    RichEditboxComponent::onMouseLeave();
}

String RichEditboxImageComponent::GenerateParseText() const {
    if (!d_image) return {};
    return Element(Markup::ImageElement)
        .addImage(Markup::ImageSetNameAttribute, Markup::ImageAttribute, *d_image)
        .end();
}

// Passes number 0 to the base, so the button gets neither a frame nor an amount.
RichEditboxButtonImageComponent::RichEditboxButtonImageComponent(const Names& normal,
                                                                 const Names& hover,
                                                                 const Names& pushed, int id)
    : RichEditboxImageComponent(ButtonImage, findImage(normal.imageset, normal.image), 0),
      d_hoverImage(needImage(hover)),
      d_pushedImage(needImage(pushed)),
      d_id(id) {}

// Empty names give null, which makes draw() fall back on the normal image. For other names
// getImage() returns a reference, so the result is not null.
const Image* RichEditboxButtonImageComponent::needImage(const Names& names) {
    if (names.imageset.empty() || names.image.empty()) return nullptr;
    return &ImagesetManager::getSingleton().get(names.imageset).getImage(names.image);
}

void RichEditboxButtonImageComponent::draw(GeometryBuffer& buffer, const Vector2& position,
                                           const ColourRect* modColours, const Rect* clip,
                                           float verticalSpace, float, bool) const {
    if (!d_image) return;
    const Image* image = d_image;
    if (d_mouseOn && d_hoverImage)
        image = d_hoverImage;
    else if (d_pushed && d_pushedImage)
        image = d_pushedImage;
    // The area comes from the normal image whichever image is drawn, so the button does not change
    // its size with its state.
    drawImage(*image, buffer, getDrawArea(position, verticalSpace, 1), modColours, clip);
}

bool RichEditboxButtonImageComponent::onMouseButtonDown(MouseEventArgs& e) {
    constexpr int LastButton = 11;
    RichEditboxComponent::onMouseButtonDown(e);
    // The hook runs once per press, as a pushed button ignores further presses until it is
    // released or left. Buttons with an id above 11 do not react, though the press still counts as
    // taken.
    if (e.button == LeftButton && !d_pushed && d_id <= LastButton) {
        d_pushed = true;
        if (hooks().d_ButtonImageClickFunc) hooks().d_ButtonImageClickFunc(*this);
    }
    return true;
}

bool RichEditboxButtonImageComponent::onMouseButtonUp(MouseEventArgs& e) {
    if (e.button != LeftButton) return false;
    d_pushed = false;
    return true;
}

void RichEditboxButtonImageComponent::onMouseEnter() {
    showCompnentTip(*this);
    RichEditboxComponent::onMouseEnter();
}

void RichEditboxButtonImageComponent::onMouseLeave() {
    hideCompnentTip();
    // The release may happen outside the button, where it would not be noticed, so the state is
    // reset here.
    d_pushed = false;
    RichEditboxComponent::onMouseLeave();
}

String RichEditboxButtonImageComponent::GenerateParseText() const {
    // The element describes three images, so nothing is written if one of them is absent.
    if (!d_image || !d_hoverImage || !d_pushedImage) return {};
    return Element(Markup::ButtonImageElement)
        .addImage(Markup::ImageSetNameAttribute, Markup::ImageAttribute, *d_image)
        .addImage(Markup::HImageSetNameAttribute, Markup::HImageAttribute, *d_hoverImage)
        .addImage(Markup::PImageSetNameAttribute, Markup::PImageAttribute, *d_pushedImage)
        .end();
}

// --- Emoticons

RichEditboxEmotionComponent::RichEditboxEmotionComponent(int id) : RichEditboxComponent(Emotion) {
    // The subscription must come before SetAnimateID(), which fires the frame event at once for a
    // new id. The hook would otherwise miss the first frame.
    if (hooks().d_EmotionFrameFunc)
        subscribeEvent(EventEmotionFrameChange, hooks().d_EmotionFrameFunc);
    SetAnimateID(id);
}

// Setting the same id again does not fire the frame event. The elapsed time is kept when the id
// changes.
void RichEditboxEmotionComponent::SetAnimateID(int id) {
    if (id == d_id) return;
    d_id = id;
    changeFrame();
}

void RichEditboxEmotionComponent::changeFrame() {
    RichEditBoxCoponentEventArgs e(this);
    fireEvent(EventEmotionFrameChange, e, EventNamespace);
}

// Fires the frame event at each update and returns true if the image is a different one
// afterwards. RichEditbox::updateSelf() redraws only in that case. Without an id the time still
// adds up, but no event is fired.
bool RichEditboxEmotionComponent::updata(float elapsed) {
    const Image* const former = d_image;
    d_elapsed += elapsed;
    if (d_id != -1) changeFrame();
    return d_image != former;
}

// Here the scale applies to the padding and the line space too: a width of 32 with a padding of 2
// on both sides and a scale of 0.75 gives 36 * 0.75 = 27. Without a frame the emoticon takes no
// space.
Size RichEditboxEmotionComponent::getPixelSize() const {
    if (!d_image) return {};
    const auto [width, height] = sizeOf(*d_image, d_size);
    return {(width + d_padding.d_left + d_padding.d_right) * d_scale.d_x,
            (height + d_padding.d_top + d_padding.d_bottom + d_lineSpace) * d_scale.d_y};
}

RichEditboxComponent::Ptr RichEditboxEmotionComponent::split(float) {
    throw InvalidRequestException(
        "RenderedStringImageComponent::split: this component does not support being split.");
}

void RichEditboxEmotionComponent::draw(GeometryBuffer& buffer, const Vector2& position,
                                       const ColourRect* modColours, const Rect* clip,
                                       float verticalSpace, float, bool) const {
    if (!d_image) return;
    d_image->draw(buffer, position + Vector2(d_padding.d_left, d_padding.d_top + verticalSpace),
                  {d_image->getWidth() * d_scale.d_x, d_image->getHeight() * d_scale.d_y}, clip,
                  modulated(White, modColours));
}

// The emoticon event is fired for any button and comes before the general press event of the base
// class.
bool RichEditboxEmotionComponent::onMouseButtonDown(MouseEventArgs& e) {
    RichEditBoxCoponentEventArgs args(this);
    fireEvent(EventEmotionClick, args, EventNamespace);
    return RichEditboxComponent::onMouseButtonDown(e);
}

String RichEditboxEmotionComponent::GenerateParseText() const {
    if (d_id == -1) return {};
    return Element(Markup::EmotionElement).add(Markup::EmotionID, d_id).end();
}

// Gives the typed code, such as "#12" for id 12. The range is ignored, because the code is
// meaningful only as a whole. An id outside 0 to the System's maximum gives an empty string.
String RichEditboxEmotionComponent::GeneratePureText(size_t, size_t) const {
    if (d_id < 0 || d_id > System::getSingleton().getMaxEmotionID()) return {};
    return "#" + PropertyHelper::intToString(d_id);
}

}  // namespace GUI
