/*
 * Filters a flat list of windows whose order and depths encode a tree: a window's descendants
 * follow it directly, each with a greater depth. The searches copy what matches and keep that
 * order, so the first result is the first in the list. Names, types and texts all go through one
 * wildcard test, and row searches rebuild subtrees from the depths alone.
 */
#include "app/WindowSearch.h"

#include <algorithm>
#include <iterator>
#include <sstream>
#include <string_view>

namespace app {
namespace {

using Window = PlayedGame::Window;

std::string withSingleBlanks(const std::string& text) {
    std::istringstream words(text);
    std::string joined;
    for (std::string word; words >> word;) joined += (joined.empty() ? "" : " ") + word;
    return joined;
}

// Compares what precedes the first star, then tries the rest of the pattern at each later
// position. For "a*c" and "abc", "c" fails against "bc" but fits "c".
bool fits(std::string_view pattern, std::string_view text) {
    const size_t star = pattern.find('*');
    if (star == pattern.npos) return pattern == text;
    if (pattern.substr(0, star) != text.substr(0, star)) return false;
    // Includes the end of the text, so that a star can stand for nothing and "a*" fits "a".
    for (size_t rest = star; rest <= text.size(); ++rest)
        if (fits(pattern.substr(star + 1), text.substr(rest))) return true;
    return false;
}

template <class Test> Windows those(const Windows& windows, Test test) {
    Windows found;
    std::copy_if(windows.begin(), windows.end(), std::back_inserter(found), test);
    return found;
}

// With depths 0, 1, 2, 2, 1 and top 1, this returns the windows 1 to 3.
Windows treeOf(const Windows& windows, size_t top) {
    size_t end = top + 1;
    while (end < windows.size() && windows[end].depth > windows[top].depth) ++end;
    return {windows.begin() + long(top), windows.begin() + long(end)};
}

Windows rowOf(const Windows& windows, size_t member, const std::string& name) {
    Windows row = treeOf(windows, member);
    for (size_t above = member; above-- > 0;) {
        // Not an ancestor, but an earlier sibling or something inside one.
        if (windows[above].depth >= row.front().depth) continue;
        if (windows[above].depth == 0 || fits("*ScrolledContainer", windows[above].type)) break;
        Windows wider = treeOf(windows, above);
        // The member itself counts as one, so a second match means that this ancestor spans
        // several rows.
        if (named(wider, name).size() > 1) break;
        row = std::move(wider);
    }
    return row;
}

template <class Word> std::string list(const Windows& windows, Word word) {
    constexpr size_t Most = 40;
    std::string text;
    for (size_t i = 0; i < std::min(windows.size(), Most); ++i)
        text += (i > 0 ? ", " : "") + word(windows[i]);
    return windows.empty() ? "nothing" : windows.size() > Most ? text + " and more" : text;
}

}  // namespace

bool matches(const std::string& pattern, const std::string& text) {
    return fits(withSingleBlanks(pattern), withSingleBlanks(text));
}

// Blanks in names count exactly, unlike those in texts.
Windows named(const Windows& windows, const std::string& name) {
    return those(windows, [&](const Window& window) { return fits(name, window.name); });
}

Windows showing(const Windows& windows, const std::string& text) {
    return those(windows, [&](const Window& window) { return matches(text, window.text); });
}

Windows floatingTips(const Windows& windows) {
    return those(windows, [](const Window& window) { return fits("*MessageTip", window.type); });
}

Windows namedInRow(const Windows& windows, const std::string& name, const std::string& text) {
    Windows found;
    for (size_t i = 0; i < windows.size(); ++i)
        if (fits(name, windows[i].name) && !showing(rowOf(windows, i, name), text).empty())
            found.push_back(windows[i]);
    return found;
}

std::string listDialogs(const Windows& windows) {
    return list(those(windows, [](const Window& window) { return window.depth == 1; }),
                [](const Window& window) { return window.name; });
}

std::string listTexts(const Windows& windows) {
    return list(those(windows, [](const Window& window) { return !window.text.empty(); }),
                [](const Window& window) { return '"' + withSingleBlanks(window.text) + '"'; });
}

}  // namespace app
