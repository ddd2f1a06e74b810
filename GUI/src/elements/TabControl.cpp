/*
 * Shows one of several windows at a time and gives each a button to select it. Windows added to
 * the control are diverted into the tab pane by addTab(), which also creates the button, and
 * d_tabs ties window, button and event connection together in display order. Every removal from
 * the pane arrives at handleContentRemoved(), so forgetTab() is the one place that drops a tab.
 * Selection runs through selectTab(), and the layout positions the buttons one after another,
 * since each depends on its predecessor.
 */
#include "GUI/include/elements/TabControl.h"

#include <algorithm>

#include "GUI/include/elements/TabButton.h"
#include "GUI/include/elements/WidgetRenderers.h"
#include "GUI/include/Font.h"
#include "GUI/include/Logger.h"
#include "GUI/include/MemberProperty.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"
#include "GUI/src/elements/Tell.h"
#include "GUI/src/elements/WidgetParts.h"

namespace GUI {

namespace {

const String TabSound("biaoqian.wav");

struct PositionText {
    static constexpr const char* Names[] = {"Top", "Bottom", "Left"};

    // The first letter may be in lower case. An unknown name gives an invalid position, which
    // setTabPanePosition() ignores.
    static TabControl::TabPanePosition read(String text) {
        if (!text.empty() && text[0] >= 'a') text[0] -= 'a' - 'A';
        return static_cast<TabControl::TabPanePosition>(
            std::find(std::begin(Names), std::end(Names), text) - Names);
    }
    static String write(TabControl::TabPanePosition position) { return Names[position]; }
};

// clang-format off
MemberProperty<&TabControl::getTabHeight, &TabControl::setTabHeight> tabHeight("TabHeight", "{0.0,19.000}");
MemberProperty<&TabControl::getTabTextPadding, &TabControl::setTabTextPadding> tabTextPadding("TabTextPadding", "{0.000000,5.000000}");
MemberProperty<&TabControl::getTabPanePosition, &TabControl::setTabPanePosition, PositionText> tabPanePosition("TabPanePosition", "top");
MemberProperty<&TabControl::getInitialTab, &TabControl::setInitialTab> initialTab("InitialTab", "0");
// clang-format on

String getLeafName(const Window& window) {
    const String& name = window.getName();
    // "Root/Page1" gives "Page1", and a name without a slash is returned whole.
    const String::size_type slash = name.rfind('/');
    return slash == String::npos ? name : name.substr(slash + 1);
}

}  // namespace

TabControl::TabControl(const String& type, const String& name) : Window(type, name) {
    addProperties({&tabHeight, &tabTextPadding, &tabPanePosition, &initialTab});
}

void TabControl::setLookNFeel(const String& look) {
    // Read before the look changes and selected again afterwards. If no tab is selected, this is
    // 0.
    const uint32_t shown = getInitialTab();
    Window::setLookNFeel(look);
    setSelectedTabAtIndex(shown);
}

// A layout holds the tabs' windows directly, so the panes are not written to it.
void TabControl::initialiseComponents() {
    for (Window* pane : {getTabPane(), getTabButtonPane()}) pane->setWritingXMLAllowed(false);
    getTabPane()->subscribeEvent(EventChildRemoved, {&TabControl::handleContentRemoved, this});
    performChildWindowLayout();
}

// A layout can show or hide the windows of the tabs. So the initial tab is selected after these
// windows have been read.
void TabControl::endInitialisation() {
    Window::endInitialisation();
    // The index was already applied when the property was read, but the tabs might not have
    // existed then.
    setSelectedTabAtIndex(d_initialTab);
}

int TabControl::writeChildWindowsXML(XMLSerializer& xml) const {
    for (const Tab& tab : d_tabs) tab.window->writeXMLToStream(xml);
    // The tabs' windows are children of the pane and not of this control, so the base class does
    // not count them.
    return Window::writeChildWindowsXML(xml) + static_cast<int>(d_tabs.size());
}

Window* TabControl::getTabPane() const {
    return getOwnChild<Window>(*this, ContentPaneNameSuffix);
}
Window* TabControl::getTabButtonPane() const {
    return getOwnChild<Window>(*this, TabButtonPaneNameSuffix);
}

// --- Tabs

void TabControl::addChild_impl(Window* window) {
    // A window whose name contains the content pane's suffix becomes a direct child. Any other
    // window is treated as the content of a new tab.
    if (window->getName().find(ContentPaneNameSuffix) != String::npos)
        Window::addChild_impl(window);
    else
        addTab(window);
}

void TabControl::removeChild_impl(Window* window) {
    // The contents of a tab have the pane as their parent, so they need the other path.
    if (window->getParent() == this)
        Window::removeChild_impl(window);
    else
        removeContents(window);
}

void TabControl::addTab(Window* window) {
    if (!window)
        return logLine(Informative, "Attempt to add null window pointer as tab to TabControl '",
                       getName(), "'.  Ignoring!");
    TabButton* const button = createTabButton(*window);  // comes first, as it may throw
    button->setFont(getFont());
    button->setTargetWindow(window);
    button->subscribeEvent(TabButton::EventClicked, {&TabControl::handleTabButtonClicked, this});
    getTabButtonPane()->addChildWindow(button);
    // The tab is recorded before its window enters the pane. If a handler takes the window away at
    // once, forgetTab() then finds the record and removes the button as well.
    d_tabs.push_back(
        {window, button,
         window->subscribeEvent(EventTextChanged, {&TabControl::handleContentTextChanged, this})});
    getTabPane()->addChildWindow(window);
    // A handler may have given the window another parent.
    if (window->getParent() != getTabPane()) return forgetTab(*window);

    // The first tab is selected at once so that the control is not empty. Later ones start hidden
    // and do not disturb the selection.
    if (d_tabs.size() == 1)
        selectTab(window);
    else
        window->hide();
    // A height of -1 pixel means that none has been set, and the first tab turns it into 28
    // pixels.
    if (d_tabHeight == UDim(0, -1)) d_tabHeight = {0, 28};
    performChildWindowLayout();
    invalidate();
}

TabButton* TabControl::createTabButton(const Window& window) const {
    // The button's name uses just the last part of the window's name. So "A/Page" and "B/Page"
    // would ask for the same button name in one control.
    return getRenderer<TabControlWindowRenderer>(*this, "TabControl::createTabButton - ")
        .createTabButton(getTabButtonPane()->getName() + TabButtonNameSuffix + getLeafName(window));
}

void TabControl::removeContents(Window* window) {
    // Leaving the pane fires its event, and handleContentRemoved() then drops the tab. Windows
    // that are not in the pane are ignored.
    if (window && window->getParent() == getTabPane()) getTabPane()->removeChildWindow(window);
}

// Called whenever a window leaves the tab pane: removed by this control, taken by another parent,
// or destroyed.
bool TabControl::handleContentRemoved(const EventArgs& e) {
    forgetTab(*static_cast<const WindowEventArgs&>(e).window);
    return true;
}

void TabControl::forgetTab(const Window& window) {
    const auto tab = std::find_if(d_tabs.begin(), d_tabs.end(),
                                  [&](const Tab& other) { return other.window == &window; });
    // A tab may already be gone when addTab() calls this after a handler moved the window, so an
    // unknown window is no error.
    if (tab == d_tabs.end()) return;
    // This and the button are read now, because erasing the tab ends the iterator.
    const bool wasShown = tab->isSelected() && isVisible();
    TabButton* const button = tab->button.get();
    d_tabs.erase(tab);
    // While the control itself is being destroyed, only the record is dropped: no button is
    // destroyed, no other tab selected and no layout done.
    if (isDestructionStarted()) return;
    WindowManager::getSingleton().destroyWindow(button);
    // If the shown tab left, the first remaining one takes over. If a hidden tab left, the
    // selection stays.
    if (wasShown && !d_tabs.empty()) selectTab(d_tabs.front().window);
    performChildWindowLayout();
    invalidate();
}

Window* TabControl::getTabContents(const String& name) const {
    for (const Tab& tab : d_tabs)
        if (tab.window->getName() == name) return tab.window;
    return nullptr;
}

Window* TabControl::getTabContents(size_t child) const {
    const Window* const pane = getTabPane();
    // Counts the children of the pane, while getTabContentsAtIndex() counts the tabs in their own
    // order.
    return child < pane->getChildCount() ? pane->getChildAtIdx(child) : nullptr;
}

Window* TabControl::getTabContentsAtIndex(size_t index) const {
    return index < d_tabs.size() ? d_tabs[index].window : nullptr;
}

TabButton* TabControl::getTabButtonAtIndex(size_t index) const {
    return index < d_tabs.size() ? d_tabs[index].button.get() : nullptr;
}

TabButton* TabControl::getButtonForTabContents(const Window* window) const {
    for (const Tab& tab : d_tabs)
        if (tab.window == window && tab.button) return tab.button.get();
    throw UnknownObjectException(
        "TabControl::getButtonForTabContents - The Window object is not a tab contents.");
}

bool TabControl::handleContentTextChanged(const EventArgs& e) {
    const Window* const window = static_cast<const WindowEventArgs&>(e).window;
    getButtonForTabContents(window)->setText(window->getText());
    performChildWindowLayout();
    invalidate();
    return true;
}

// --- Selection

bool TabControl::Tab::isSelected() const {
    // A tab without a button counts as not selected.
    return button && button->isSelected();
}

void TabControl::selectTab(const Window* window) {
    if (!window) return;
    // Called for its exception: a window that is not a tab is refused before the present selection
    // is touched.
    getButtonForTabContents(window);
    bool changed = false;
    for (size_t i = 0; i < d_tabs.size(); ++i) {  // by index, as handlers may add tabs
        const Tab& tab = d_tabs[i];
        const bool selected = tab.window == window;
        // Going from the first tab to the second changes two tabs but leads to one event.
        // Selecting the shown tab again sets the same states and fires none.
        changed |= selected != tab.isSelected();
        if (tab.button) tab.button->setSelected(selected);
        tab.window->setVisible(selected);
    }
    if (!changed) return;
    tell(this, &TabControl::onSelectionChanged);
}

void TabControl::onSelectionChanged(WindowEventArgs& e) {
    System::getSingleton().PlayUISound(TabSound);
    invalidate();
    fireEvent(EventSelectionChanged, e, EventNamespace);
}

bool TabControl::handleTabButtonClicked(const EventArgs& e) {
    // The cast relies on addTab() subscribing this handler to tab buttons alone.
    const auto* const button =
        static_cast<TabButton*>(static_cast<const WindowEventArgs&>(e).window);
    selectTab(button->getTargetWindow());
    return true;
}

size_t TabControl::getSelectedTabIndex() const {
    for (size_t i = 0; i < d_tabs.size(); ++i)
        if (d_tabs[i].isSelected()) return i;
    // Throws when nothing is selected, whereas getInitialTab() returns 0 in that case.
    throw UnknownObjectException("TabControl::getSelectedTabIndex - Current tab not in list?");
}

// Returns the tab that is selected now and not the stored d_initialTab, so the property reads as
// the tab on display.
uint32_t TabControl::getInitialTab() const {
    const auto selected =
        std::find_if(d_tabs.begin(), d_tabs.end(), [](const Tab& tab) { return tab.isSelected(); });
    return selected == d_tabs.end() ? 0 : selected - d_tabs.begin();
}

void TabControl::setInitialTab(uint32_t index) {
    // Kept for endInitialisation(), because the tabs may be added after this property has been
    // read.
    d_initialTab = index;
    setSelectedTabAtIndex(index);
}

bool TabControl::isTabContentsSelected(const Window* window) const {
    return getButtonForTabContents(window)->isSelected();
}

// --- Layout

void TabControl::setTabHeight(const UDim& height) {
    d_tabHeight = height;
    performChildWindowLayout();
}

void TabControl::setTabTextPadding(const UDim& padding) {
    d_tabTextPadding = padding;
    performChildWindowLayout();
}

void TabControl::setTabPanePosition(TabPanePosition position) {
    if (position < Top || position > Left) return;
    d_panePosition = position;
    performChildWindowLayout();
}

void TabControl::onFontChanged(WindowEventArgs&) {
    for (size_t i = 0; i < d_tabs.size(); ++i)
        if (d_tabs[i].button) d_tabs[i].button->setFont(getFont());
}

// Before the usual layout, this sets the panes' properties "EnableTop", "EnableBottom" and
// "EnableLeft", if they exist. They tell the look on which side the tab buttons lie.
void TabControl::performChildWindowLayout() {
    // Without a look the panes do not exist yet, and the lookups below need them.
    if (getLookNFeel().empty()) return;
    const std::pair<const char*, TabPanePosition> switches[] = {
        {"EnableTop", Top}, {"EnableBottom", Bottom}, {"EnableLeft", Left}};
    for (Window* pane : {getTabPane(), getTabButtonPane()})
        for (const auto& [property, position] : switches)
            if (pane->isPropertyPresent(property))
                pane->setProperty(property, position == d_panePosition ? "1" : "0");
    Window::performChildWindowLayout();

    // The order matters: a button's place is computed from the area of the one before it, which
    // has to be final by then.
    for (size_t i = 0; i < d_tabs.size(); ++i) placeButton(i);
    for (const String& suffix : {ButtonScrollLeftSuffix, ButtonScrollRightSuffix})
        if (Window* const scroll = findChildWidget(*this, suffix)) scroll->hide();
}

void TabControl::placeButton(size_t index) {
    constexpr float FirstStart = 10;
    if (!d_tabs[index].button) return;
    TabButton& button = *d_tabs[index].button.get();
    const TabButton* const before = index > 0 ? d_tabs[index - 1].button.get() : nullptr;
    const URect former = before ? before->getArea() : URect();
    // The first button starts at 10 pixels, and every later one starts a gap behind the end of its
    // predecessor.
    const auto behind = [&](const UDim& end, float gap) {
        return index > 0 ? end + UDim(0, gap) : UDim(0, FirstStart);
    };
    if (d_panePosition == Left) {
        // Buttons are stacked downwards here. The first one spans from 10 pixels to 0.22 of the
        // height plus 10, so the second begins at 0.22 plus 11.
        button.setPosition({{0, 0}, behind(former.d_max.d_y, 1)});
        button.setSize({{0, 32}, {0.22f, 0}});
    } else {
        Font* const font = button.getFont();
        const float text = font ? font->getTextExtent(button.getText()) : 0;
        button.setPosition({behind(former.d_max.d_x, 5), {0, 0}});
        // A text 30 wide gives the minimum width of 66, so the first button spans 10 to 76 and the
        // next starts at 81. If that one's text is 60 wide, it is 80 wide and ends at 161.
        button.setSize({{0, std::max(text + 20, 66.f)}, d_tabHeight});
    }
    // A button that would begin at or beyond the right edge is hidden, while one that begins
    // inside and is cut off stays visible.
    button.setVisible(button.getXPosition().d_offset < getPixelSize().d_width);
    button.invalidate();
}

}  // namespace GUI
