// The settings, the content and the scrolling of a rich edit box. The other parts of the class are
// in RichEditboxLayout.cpp, RichEditboxEditing.cpp and RichEditboxText.cpp.
#include "GUI/include/elements/RichEditbox.h"

#include <algorithm>

#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/Font.h"
#include "GUI/include/ImagesetManager.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/RichEditbox_xmlHandler.h"
#include "GUI/include/SafeNumbers.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

// clang-format off
MemberProperty<&RichEditbox::isReadOnly, &RichEditbox::setReadOnly> readOnly("ReadOnly", "False");
MemberProperty<&RichEditbox::isWordWrapped, &RichEditbox::setWordWrapping> wordWrap("WordWrap", "True");
MemberProperty<&RichEditbox::getMaxTextLength, &RichEditbox::setMaxTextLength, ValueText<uint32_t>> maxTextLength("MaxTextLength", "1073741824");
MemberProperty<&RichEditbox::getSelectionBrushImage, &RichEditbox::setSelectionBrushImage> selectionBrush("SelectionBrushImage", "");
MemberProperty<&RichEditbox::isVertScrollbarAlwaysShown, &RichEditbox::setShowVertScrollbar> forceVertScrollbar("ForceVertScrollbar", "False");
MemberProperty<&RichEditbox::isBackGroundEnabled, &RichEditbox::SetBackGroundEnable> backgroundEnable("BackGroundEnable", "True");
MemberProperty<&RichEditbox::getLineSpace, &RichEditbox::setLineSpace, SixDecimals> lineSpace("LineSpace", "1.0");
// clang-format on

using ComponentPtr = RichEditbox::ComponentPtr;

// Returns null for other types, so it also serves as a predicate for the counting algorithms
// below. The component itself must not be null; add() keeps null out of the lists.
RichEditboxEmotionComponent* asEmotion(const ComponentPtr& component) {
    return component->GetType() == RichEditboxComponent::Emotion
               ? static_cast<RichEditboxEmotionComponent*>(component.get())
               : nullptr;
}

// Moves the pointers in their order. The clear() is needed because the moved-from elements would
// otherwise stay behind as null pointers.
void moveBehind(std::vector<ComponentPtr>& from, std::vector<ComponentPtr>& to) {
    to.insert(to.end(), std::make_move_iterator(from.begin()), std::make_move_iterator(from.end()));
    from.clear();
}

// Subscribed to the horizontal bar, so that an attempt to show it fails loudly.
bool refuseToShow(const EventArgs&) {
    throw InvalidRequestException("handle_horscrollVisError");
}

// --- Creation of components, which are then appended or inserted. The result is null if the
// arguments make no sense.

ComponentPtr makeLinkText(const String& text, Font* font, const ColourRect& colours) {
    const auto link = std::make_shared<RichEditboxLinkTextComponent>(text, font);
    link->setColours(colours);
    return link;
}

ComponentPtr makeGoTo(const String& text, Font* font, const ColourRect& colours) {
    const auto link = std::make_shared<RichEditboxGoToComponent>(text, font);
    link->setColours(colours);
    return link;
}

ComponentPtr makeNameLink(int64_t roleId, const String& name, Font* font, int colourType = 0) {
    const auto link = std::make_shared<RichEditboxNameLinkComponent>(roleId, name);
    link->setFont(font);
    link->SetNameColorType(colourType);
    return link;
}

std::shared_ptr<RichEditboxTipsLinkComponent> makeTipsLink(const String& text,
                                                           const String& fontName,
                                                           const TipsLinkInf& object) {
    // Type 0, key 0 or an empty text gives null, which add() drops and InsertTipsLinkInCarat()
    // tests for.
    if (object.type == 0 || object.key == 0 || text.empty()) return nullptr;
    return std::make_shared<RichEditboxTipsLinkComponent>(text, fontName, object);
}

ComponentPtr makeFamilyRecruit(const FamilyRecruitInf& family, Font* font) {
    const auto link = std::make_shared<RichEditboxFamilyRecruitLinkComponent>(family);
    link->setFont(font);
    return link;
}

// The id -1 stands for no emoticon.
ComponentPtr makeEmotion(int id) {
    return id == -1 ? nullptr : std::make_shared<RichEditboxEmotionComponent>(id);
}

ComponentPtr makeImage(const Image* image, int64_t data, int number) {
    if (!image) return nullptr;
    const auto component = std::make_shared<RichEditboxImageComponent>(image, number);
    component->SetUserData(data);
    return component;
}

}  // namespace

RichEditbox::RichEditbox(const String& type, const String& name) : Window(type, name) {
    addProperties({&readOnly, &wordWrap, &maxTextLength, &selectionBrush, &forceVertScrollbar,
                   &backgroundEnable, &lineSpace});
    d_acceptsKeyboardInput = true;
    d_handlesSlides = true;
    EnableDrag(true);
}

// Both scroll bars must already exist as children here. The layout of the children comes before
// formatText(), as the space for the text depends on it.
void RichEditbox::initialiseComponents() {
    for (Scrollbar* bar : {getVertScrollbar(), getHorzScrollbar()}) {
        bar->hide();
        bar->subscribeEvent(Scrollbar::EventScrollPositionChanged,
                            {&RichEditbox::handleScrollChanged, this});
    }
    getHorzScrollbar()->subscribeEvent(EventShown, refuseToShow);
    performChildWindowLayout();
    formatText();
}

void RichEditbox::fire(const String& event) {
    WindowEventArgs e(this);
    fireEvent(event, e, EventNamespace);
}

// --- Settings

void RichEditbox::setReadOnly(bool setting) {
    if (setting == d_readOnly) return;
    SetLockState(false);  // comes first, as it does nothing in an editable box
    d_readOnly = setting;
    fire(EventReadOnlyChanged);
    d_acceptsKeyboardInput = !setting;
    d_handlesSlides = d_dragMoveParticipant = setting;
    // This also converts typed emoticon codes, and computes GetCharCount() of an editable box.
    layOut(Everything);
}

void RichEditbox::setWordWrapping(bool setting) {
    if (setting == d_wordWrap) return;
    d_wordWrap = setting;
    // The text is laid out first, because configureScrollbars() derives the bar from the height of
    // the finished lines.
    layOut(Everything);
    configureScrollbars();
    fire(EventWordWrapModeChanged);
}

// Stores the limit and reports it, but does not itself shorten a text that is already longer.
void RichEditbox::setMaxTextLength(size_t characters) {
    if (characters == d_maxTextLength) return;
    d_maxTextLength = characters;
    fire(EventMaximumTextLengthChanged);
}

void RichEditbox::setShowVertScrollbar(bool setting) {
    if (setting == d_forceVertScrollbar) return;
    d_forceVertScrollbar = setting;
    configureScrollbars();
    fire(EventVertScrollbarModeChanged);
}

void RichEditbox::SetBackGroundEnable(bool setting) {
    d_backgroundEnabled = setting;
    invalidate();
}

void RichEditbox::setSelectionBrushImage(const Image* image) {
    d_selectionBrush = image;
    invalidate();
}

// --- Appending

void RichEditbox::AppendText(const String& text, const ColourRect& colours, bool bordered,
                             const colour& borderColour) {
    const auto component = std::make_shared<RichEditboxTextComponent>(text, getFont(), colours);
    component->setBorder(bordered, borderColour);
    AddRefreshComponent(component);
}

void RichEditbox::AppendBreak() {
    AddRefreshComponent(std::make_shared<RichEditboxBreakLineComponent>());
}

void RichEditbox::AppendImage(const String& imageset, const String& image) {
    const auto component = std::make_shared<RichEditboxImageComponent>(imageset, image);
    component->SetUserData(0);
    AddRefreshComponent(component);
}

void RichEditbox::AppendImage(const Image* image, int64_t data, int number) {
    AddRefreshComponent(makeImage(image, data, number));
}

void RichEditbox::AppendLinkText(const String& text, const ColourRect& colours) {
    AddRefreshComponent(makeLinkText(text, getFont(), colours));
}

void RichEditbox::AppendGoToText(const String& text, const ColourRect& colours) {
    AddRefreshComponent(makeGoTo(text, getFont(), colours));
}

void RichEditbox::AppendNameLink(int64_t roleId, const String& name) {
    AddRefreshComponent(makeNameLink(roleId, name, getFont()));
}

void RichEditbox::AppendTipsLink(const String& text, const String& fontName,
                                 const TipsLinkInf& object) {
    AddRefreshComponent(makeTipsLink(text, fontName, object));
}

void RichEditbox::AppendFamilyRecruit(const FamilyRecruitInf& family) {
    AddRefreshComponent(makeFamilyRecruit(family, getFont()));
}

void RichEditbox::AppendEmotion(int id) {
    AddRefreshComponent(makeEmotion(id));
}

// XML allows just one root element, so the markup is wrapped in one. This lets it hold several
// elements side by side.
void RichEditbox::AppendParseText(const String& markup, bool filter) {
    if (markup.empty()) return;
    const RichEditbox_xmlHandler handler("<content>" + markup + " </content>", *this, filter);
    if (filter) handler.CheckShied();
}

// Queues the component. It is not part of the content until Refresh() moves it there, so several
// can be appended for the cost of one layout.
void RichEditbox::AddRefreshComponent(ComponentPtr component) {
    add(std::move(component), d_refreshList);
}

// Puts the component straight into the content, without a layout.
void RichEditbox::AddComponent(ComponentPtr component) {
    add(std::move(component), d_content);
}

// Both ways of appending end here. Null is ignored, so the make functions need no test at their
// callers. Line space and emoticon scale are copied into the component now. While the box is
// locked, the component goes to the waiting list whichever list was asked for, and
// SetLockState(false) later puts it behind the content.
void RichEditbox::add(ComponentPtr component, std::vector<ComponentPtr>& list) {
    if (!component) return;
    component->SetLineSpace(d_lineSpace);
    if (auto* const emotion = asEmotion(component)) emotion->SetScale(d_emotionScale);
    (d_locked ? d_waitList : list).push_back(std::move(component));
}

// In a locked box the queued components still join the content, but the view is left alone. The
// layout then follows when the lock is removed.
void RichEditbox::Refresh() {
    moveBehind(d_refreshList, d_content);
    if (!d_locked) showNewest();
}

// format() may move the scroll bar. This can lock the box, as if the user had scrolled back, so the
// lock is removed afterwards.
void RichEditbox::showNewest() {
    format();
    d_locked = false;
    // This may fire the scroll event once more. With the thumb at the end, the handler asks for an
    // unlocked box, which is already the case.
    HandleEnd();
}

// Does nothing while the box is locked. The lines and the update list hold positions in the
// content, so they must be emptied together with it, and the caret and selection go back to their
// initial state.
void RichEditbox::Clear() {
    if (d_locked) return;
    d_content.clear();
    d_refreshList.clear();
    d_lines.clear();
    d_updateList.clear();
    d_carat = d_selectionStart = d_selectionEnd = d_selectionAnchor = {};
    d_charCount = 0;
    forgetStartLine();
    invalidate();
}

// --- Inserting

void RichEditbox::InsertLinkTextInCarat(const String& text, const ColourRect& colours) {
    if (!text.empty()) InsertComponentInCarat(makeLinkText(text, getFont(), colours), true);
}

void RichEditbox::InsertGoToTextInCarat(const String& text, const ColourRect& colours) {
    InsertComponentInCarat(makeGoTo(text, getFont(), colours), true);
}

void RichEditbox::InserEmotionInCarat(int id) {
    InsertComponentInCarat(makeEmotion(id), true);
}

void RichEditbox::InsertImageInCarat(const Image* image) {
    // Number 0 keeps the image plain: RichEditboxImageComponent draws a frame and calls hover
    // hooks only from 1 upwards.
    InsertComponentInCarat(makeImage(image, -1, 0), true);
}

void RichEditbox::InsertNameLinkInCarat(int64_t roleId, const String& name, int colourType) {
    InsertComponentInCarat(makeNameLink(roleId, name, getFont(), colourType), true);
}

void RichEditbox::InsertTipsLinkInCarat(const String& text, const String& fontName,
                                        const TipsLinkInf& object, const ColourRect& colours) {
    const auto link = makeTipsLink(text, fontName, object);
    // The test must come before setColours(), since makeTipsLink() returns null for an incomplete
    // object. The colours given here replace the yellow that the constructor sets.
    if (!link) return;
    link->setColours(colours);
    InsertComponentInCarat(link, true);
}

void RichEditbox::InsertFamilyRecruitInCarat(const FamilyRecruitInf& family) {
    InsertComponentInCarat(makeFamilyRecruit(family, getFont()), true);
}

// --- Emoticons

size_t RichEditbox::GetEmotionNum() const {
    return std::count_if(d_content.begin(), d_content.end(), asEmotion);
}

void RichEditbox::GetAllEmotionID(std::vector<int>& ids) const {
    ids.clear();
    for (const ComponentPtr& component : d_content)
        if (const auto* const emotion = asEmotion(component))
            ids.push_back(emotion->GetAnimateID());
}

// Counts lines, not emoticons: with lines {first 0, count 1} and {first 1, count 2}, and emoticons
// at 1 and 2, the result is 1. The lines must match the present content, or the range would run
// past its end.
size_t RichEditbox::GetEmotionLineNum() const {
    return std::count_if(d_lines.begin(), d_lines.end(), [this](const LineInfo& line) {
        const auto first = d_content.begin() + line.first;
        return std::any_of(first, first + line.count, asEmotion);
    });
}

// Shrinks emoticons for small mixed layouts. Two emoticon lines among three lines give 0.84375,
// but two among two keep full size. Three give 0.75 whatever the total, and other counts give 1.
Vector2 RichEditbox::GetEmotionScaleByLineNum(size_t emotionLines, size_t lines) {
    if (emotionLines == 2 && lines > 2) return {0.84375f, 0.84375f};
    if (emotionLines == 3) return {0.75f, 0.75f};
    return {1, 1};
}

// Includes the waiting and queued components, so that they already have the new scale when they
// appear. Components added later take theirs from d_emotionScale, which this method does not set.
void RichEditbox::SetAllEmotionScale(const Vector2& scale) {
    for (const auto* list : {&d_content, &d_waitList, &d_refreshList})
        for (const ComponentPtr& component : *list)
            if (auto* const emotion = asEmotion(component)) emotion->SetScale(scale);
}

// Only a read-only box gets its update list from here; for an editable one the call does nothing.
void RichEditbox::RefreshUpdateCpnList(size_t first, size_t last) {
    if (d_readOnly) updateEmotionsIn(first, last);
}

// Collects the positions of emoticons from first to last, both included, stopping at the end of
// the content. The list holds positions and not pointers, so it has to be rebuilt when components
// are inserted or removed before them.
void RichEditbox::updateEmotionsIn(size_t first, size_t last) {
    d_updateList.clear();
    for (size_t i = first; i <= last && i < d_content.size(); ++i)
        if (asEmotion(d_content[i])) d_updateList.push_back(i);
}

void RichEditbox::updateSelf(float elapsed) {
    Window::updateSelf(elapsed);
    if (isVisible()) {
        // The loop has no early exit, because each listed emoticon must receive the elapsed time
        // even after one has already changed.
        bool changed = false;
        for (const size_t i : d_updateList)
            if (i < d_content.size() && d_content[i]->updata(elapsed)) changed = true;
        if (changed) invalidate();
    }
    // Stands outside the visibility test, so a hidden box also releases its waiting content in
    // time.
    updateScrollLock(elapsed);
}

// --- Scrolling

Scrollbar* RichEditbox::getVertScrollbar() const {
    return getOwnChild<Scrollbar>(*this, VertScrollbarNameSuffix);
}
Scrollbar* RichEditbox::getHorzScrollbar() const {
    return getOwnChild<Scrollbar>(*this, HorzScrollbarNameSuffix);
}

// Tells the renderer that its remembered first line may be out of date. A missing renderer or one
// of another class is skipped, as the cast then gives null.
void RichEditbox::forgetStartLine() const {
    if (auto* const drawer = dynamic_cast<RichEditboxWindowRenderer*>(getWindowRenderer()))
        drawer->FixStartDrawLineIdx();
}

void RichEditbox::configureScrollbars() {
    // Without a look the bars may not exist yet.
    if (getLookNFeel().empty()) return;
    Scrollbar* const bar = getVertScrollbar();
    const float page = getTextRenderArea().getHeight();
    // The hiding flag wins over the forcing flag. If neither is set, the bar appears once the text
    // is higher than the visible area.
    const bool shown =
        !d_hideVertScrollbar && (d_forceVertScrollbar || GetExtendSize().d_height > page);
    if (shown != bar->isVisible(true)) {
        bar->setVisible(shown);
        layOut(Everything);  // the bar may have changed the width of the text
    }
    const Font* const font = getFont();
    // Both heights are read again instead of reusing `page`, because the layout above may have
    // changed them.
    bar->setDocumentSize(pixelAligned(GetExtendSize().d_height));
    bar->setPageSize(pixelAligned(getTextRenderArea().getHeight()));
    // At least one pixel, so that the mouse wheel still moves the text when there is no font.
    bar->setStepSize(std::max(1.0f, pixelAligned(font ? font->getFontHeight() : 0)));
    bar->setScrollPosition(pixelAligned(bar->getScrollPosition()));
    forgetStartLine();
}

void RichEditbox::HandleTop() {
    if (d_readOnly && d_wordWrap) getVertScrollbar()->setScrollPosition(0);
}

// Works in read-only, word-wrapped boxes. With a document of 500 and a page of 120, the position
// becomes 380, which puts the last line at the bottom.
void RichEditbox::HandleEnd() {
    if (!d_readOnly || !d_wordWrap) return;
    Scrollbar* const bar = getVertScrollbar();
    bar->setScrollPosition(bar->getDocumentSize() - bar->getPageSize());
}

void RichEditbox::onMouseWheel(MouseEventArgs& e) {
    Window::onMouseWheel(e);
    Scrollbar* const bar = getVertScrollbar();
    // Leaves the event unhandled when there is nothing to scroll.
    if (!bar->isVisible() || bar->getDocumentSize() <= bar->getPageSize()) return;
    // A positive wheel change leads back to older lines: from 100 with a step of 16, a change of 1
    // gives 84.
    bar->setScrollPosition(bar->getScrollPosition() - e.wheelChange * bar->getStepSize());
    ++e.handled;
}

void RichEditbox::onMouseSlide(MouseEventArgs& e) {
    getVertScrollbar()->onMouseSlide(e);
}

// --- The lock, which keeps new content back while the user reads older lines

void RichEditbox::SetSrollBarLockTime(float seconds) {
    d_scrollLockTime = seconds;
    d_scrollLockEnabled = true;
}

// Scrolling away from the end locks the box and starts the timer at 0; returning to the end stops
// it with -1 and unlocks. Further scrolling away from the end starts the wait anew.
bool RichEditbox::handleScrollChanged(const EventArgs&) {
    forgetStartLine();
    invalidate();
    if (!d_readOnly || !d_scrollLockEnabled) return true;
    const bool atEnd = getVertScrollbar()->isThumbOnEnd();
    d_scrollLockTimer = atEnd ? -1 : 0;
    // d_keepLocked blocks only the unlocking; scrolling back still locks.
    if (!atEnd || !d_keepLocked) SetLockState(!atEnd);
    return true;
}

// Time counts only while content is waiting. With a lock time of 5, the box opens at the first
// update that brings the sum above 5, not at exactly 5.
void RichEditbox::updateScrollLock(float elapsed) {
    if (d_scrollLockTimer < 0 || d_waitList.empty()) return;
    d_scrollLockTimer += elapsed;
    if (d_scrollLockTimer <= d_scrollLockTime) return;
    // The timer is stopped before unlocking, because that scrolls the box and so enters
    // handleScrollChanged(), which sets the timer itself.
    d_scrollLockTimer = -1;
    if (!d_keepLocked) SetLockState(false);
}

// Locking just sets the flag. Unlocking puts the waiting components behind the content in the
// order of their arrival, lays everything out and scrolls to the end. An editable box and an
// unchanged state are ignored.
void RichEditbox::SetLockState(bool lock) {
    if (!d_readOnly || lock == d_locked) return;
    d_locked = lock;
    if (lock) return;
    moveBehind(d_waitList, d_content);
    showNewest();
}

}  // namespace GUI
