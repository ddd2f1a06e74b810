/*
 * Gives outside code a view of the game's GUI by window name: it lists what is shown, reads
 * properties, scrolls, and tells whether a touch would reach a window. Listing walks down the tree
 * from the GUI sheet, while scrolling and the wheel walk up through the parents. Positions are
 * compared in the coordinates of the windows' unclipped outer rectangles. Functions that take a
 * window name need an existing window, whereas those without one do nothing or return an empty
 * result when there is no GUI yet.
 */
#include "app/GameWindows.h"

#include <algorithm>

#include "game/shell/CGameApplication.h"
#include "GUI/include/CGUITaskManager.h"
#include "GUI/include/elements/MessageTip.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/elements/ScrollablePane.h"
#include "GUI/include/elements/Scrollbar.h"
#include "GUI/include/Engine2DRenderer.h"
#include "GUI/include/System.h"
#include "GUI/include/TextFlaws.h"
#include "GUI/include/WindowManager.h"

namespace app::windows {
namespace {

// Null before the GUI system exists, or while it has no sheet, so callers test it first.
GUI::Window* sheet() {
    const GUI::System* system = GUI::System::getSingletonPtr();
    return system ? system->getGUISheet() : nullptr;
}

GUI::Window& byName(const std::string& name) {
    return *GUI::WindowManager::getSingleton().getWindow(GUI::fromUtf8(name));
}

// Joins the text of the box's components in order, with a newline for each line break component.
std::string richText(const GUI::RichEditbox& box) {
    std::string text;
    for (const auto& part : box.GetComponents()) {
        const bool isBreak = part->GetType() == GUI::RichEditboxComponent::BreakLine;
        text += isBreak ? "\n" : part->GeneratePureText(0, part->GetMaxIndex()).c_str();
    }
    return text;
}

// Removes the tags that GUI::BasicRenderedStringParser reads, and undoes the escapes of
// GUI::escapeControlStrings.
std::string withoutTags(const std::string& markup) {
    // This character is dropped from the result wherever it stands outside a tag.
    constexpr char Separator = 1;
    std::string text;
    // For example, "[a]Hi\[x]" gives "Hi[x]": the tag is skipped, the escaped bracket is kept
    // without its backslash, and the last bracket is ordinary text because no tag is open.
    for (size_t i = 0; i < markup.size(); ++i) {
        const char next = i + 1 < markup.size() ? markup[i + 1] : '\0';
        if (markup[i] == '\\' && (next == '[' || next == 'n')) {
            text += next == 'n' ? '\n' : next;
            // Skips the escaped character as well, or a "[" would be taken for the start of a tag
            // in the next round.
            ++i;
        } else if (markup[i] == '[' && markup.find(']', i) != markup.npos) {
            // Jumps to the closing bracket, and the loop's own step then passes it. A "[" with no
            // "]" after it is kept as text.
            i = markup.find(']', i);
        } else if (markup[i] != Separator) {
            text += markup[i];
        }
    }
    return text;
}

std::string shownText(const GUI::Window& window) {
    if (const auto* tip = dynamic_cast<const GUI::MessageTip*>(&window)) {
        std::string text = richText(*tip->getRichEditbox());
        std::replace(text.begin(), text.end(), '\n', ' ');  // the game breaks long lines at spaces
        return text;
    }
    if (const auto* box = dynamic_cast<const GUI::RichEditbox*>(&window)) return richText(*box);
    const std::string text = window.getText().c_str();
    // Without text parsing, brackets and backslashes are plain text and must stay.
    return window.isTextParsingEnabled() ? withoutTags(text) : text;
}

// Adds a window before its children, each child one level deeper. An invisible window ends the
// walk there, so nothing below it is listed.
void addVisible(const GUI::Window& window, int depth, std::vector<PlayedGame::Window>& windows) {
    if (!window.isVisible(true)) return;
    // The area is not clipped, so a window that is scrolled out of view is listed with its full
    // size and may lie outside its parent.
    const GUI::Rect& area = window.getUnclippedOuterRect();
    windows.push_back({window.getName().c_str(), window.getType().c_str(), shownText(window),
                       area.d_left, area.d_top, area.getWidth(), area.getHeight(), depth});
    for (const GUI::Window* child : window.getChildren()) addVisible(*child, depth + 1, windows);
}

// Scrolls along one axis until the range from start to end is visible. If the range is longer than
// the view, shows its middle.
void scroll(GUI::Scrollbar& bar, float start, float end, float viewStart, float viewEnd) {
    // With a range from 100 to 400 and a view from 0 to 200, the range shrinks to 249 to 251
    // around its middle, and the bar moves by 51.
    if (end - start > viewEnd - viewStart) {
        const float middle = (start + end) / 2;
        start = middle - 1;
        end = middle + 1;
    }
    // The way is negative when the range starts before the view and positive when it ends after
    // it. A range from 250 to 300 in a view from 0 to 200 gives 100; a range that fits gives 0 and
    // leaves the bar alone.
    const float way = start < viewStart ? start - viewStart : end > viewEnd ? end - viewEnd : 0;
    if (way == 0) return;
    bar.Stop();
    bar.setScrollPosition(bar.getScrollPosition() + way);
}

// Climbs to the ancestor directly below the sheet. A window without a parent, such as the sheet
// itself, is returned unchanged.
const GUI::Window* dialogOf(const GUI::Window* window) {
    while (window->getParent() && window->getParent() != sheet()) window = window->getParent();
    return window;
}

}  // namespace

std::vector<PlayedGame::Window> visible() {
    std::vector<PlayedGame::Window> windows;
    if (sheet()) addVisible(*sheet(), 0, windows);
    return windows;
}

// An empty optional means that the window lacks the property, which differs from a property with
// an empty value.
std::optional<std::string> property(const std::string& window, const std::string& name) {
    const GUI::String key = GUI::fromUtf8(name);
    if (!byName(window).isPropertyPresent(key)) return std::nullopt;
    return byName(window).getProperty(key).c_str();
}

void scrollIntoView(const std::string& name) {
    const GUI::Window& window = byName(name);
    for (GUI::Window* above = window.getParent(); above; above = above->getParent()) {
        const auto* pane = dynamic_cast<GUI::ScrollablePane*>(above);
        if (!pane) continue;
        // Measured anew for each pane, from the innermost outwards, because scrolling an inner
        // pane moves the window within the outer ones.
        const GUI::Rect area = window.getUnclippedOuterRect();
        GUI::Rect view = pane->getViewableArea();
        // Shifts the pane's view by the pane's own position, so that it can be compared with the
        // window's area.
        view.offset(pane->getUnclippedOuterRect().getPosition());
        scroll(*pane->getVertScrollbar(), area.d_top, area.d_bottom, view.d_top, view.d_bottom);
        scroll(*pane->getHorzScrollbar(), area.d_left, area.d_right, view.d_left, view.d_right);
    }
}

// Returns what keeps a touch of the window's middle from reaching the window, or an empty text. A
// window that lets touches through counts as reachable if another window of the same dialog gets
// the touch.
std::string obstacle(const std::string& name) {
    // Tested first, so during a battle the answer does not depend on the window at all.
    if (GetGameApplication()->GetGameState() == CGameApplication::StateBattle)
        return "is hidden by a battle";
    const GUI::Window& window = byName(name);
    const GUI::Rect& area = window.getUnclippedOuterRect();
    const GUI::Vector2 middle = area.getCentre();
    if (!window.getOuterRectClipper().isPointInRect(middle)) return "is out of view";

    const GUI::System& system = GUI::System::getSingleton();
    const GUI::Window* const target = system.getTargetWindow(middle, true);
    // No target is taken to mean that a modal window holds the input, so its name is the answer.
    if (!target)
        return std::string("is behind the modal ") + system.getModalTarget()->getName().c_str();
    // A hit on the window's own child or on one of its ancestors counts as reaching it.
    if (target == &window || target->isAncestor(&window) || window.isAncestor(target)) return {};
    if (window.isMousePassThroughEnabled() && dialogOf(target) == dialogOf(&window)) return {};
    return std::string("is covered by ") + target->getName().c_str();
}

// Moves the vertical scrollbar of the innermost list that is longer than its view, even if the
// scrollbar is hidden.
void turnWheel(float notches, float x, float y) {
    constexpr float Notch = 80;
    const GUI::System* system = GUI::System::getSingletonPtr();
    if (!system || GetGameApplication()->GetGameState() == CGameApplication::StateBattle) return;
    // Starts at the window under the point and climbs, so the innermost suitable list wins.
    for (auto* list = system->getTargetWindow({x, y}, true); list; list = list->getParent()) {
        for (GUI::Window* child : list->getChildren()) {
            auto* bar = dynamic_cast<GUI::Scrollbar*>(child);
            // A bar whose content fits its page is passed over, which lets the wheel act on an
            // outer list.
            if (!bar || !bar->isVertical() || bar->getDocumentSize() <= bar->getPageSize())
                continue;
            bar->Stop();
            // One notch upwards takes 80 off the position, for example from 200 to 120. Returning
            // here keeps outer lists still.
            return bar->setScrollPosition(bar->getScrollPosition() - notches * Notch);
        }
    }
}

void reportFlawsOfTexts() {
    if (sheet()) GUI::reportFlawsOfTexts(*sheet());
}

bool lackPictures() {
    const GUI::System* system = GUI::System::getSingletonPtr();
    // With no GUI system or another kind of renderer, the pointer is null and the answer is false.
    const auto* renderer =
        system ? dynamic_cast<const GUI::Engine2DRenderer*>(&system->getRenderer()) : nullptr;
    return renderer && renderer->isLoadingSeen();
}

void waitForPictures() {
    if (auto* loader = GUI::CGUITaskManager::getSingletonPtr()) loader->WaitUntilIdle();
}

}  // namespace app::windows
