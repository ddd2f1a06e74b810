#pragma once
// Reads what the game has filled into a page or into a row of a list.
#include <map>
#include <regex>
#include <stdexcept>
#include <string>
#include <vector>

#include "app/GameWindows.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/PropertyHelper.h"
#include "GUI/include/System.h"
#include "GUI/include/WindowManager.h"

// Compares each window of a layout with the same window as it was loaded.
class Filled {
public:
    // Returns what differs, in the order of the windows' names. Each window begins a new line:
    //
    //     /case/item: frame=newcontrol11/wupinkuang4 icon=rolehead/9301 number=3
    //     /case/lock: hidden
    //     /case/name: Iskar
    //     /case/ok: Disabled=True
    //
    // `root` is the outermost window of the layout, such as "timetask" or "0chengjiuitem/back". The
    // text leaves out the first part of the names. The rows of a list have layouts of their own, so
    // they are read one by one. The seconds of a countdown become two dots.
    static std::string In(const std::string& root, std::string layout = {}) {
        const std::string row = root.substr(0, root.find_first_not_of("0123456789"));
        const std::string outermost = root.substr(row.size());
        const std::string first = outermost.substr(0, outermost.find('/'));
        if (layout.empty()) layout = first;
        auto& windows = GUI::WindowManager::getSingleton();
        GUI::Window* const fresh = windows.loadWindowLayout(layout + ".layout", Fresh);
        GUI::System::getSingleton().getGUISheet()->addChildWindow(fresh);
        std::map<std::string, bool> wasVisible;
        ShowAll(*fresh, wasVisible);
        const Parts before = PartsOf(Fresh + outermost, Fresh);
        windows.destroyWindow(fresh);

        const Parts now = PartsOf(root, row);
        if (now.empty()) throw std::runtime_error(root + " is not visible");
        std::string lines;
        for (const auto& [name, part] : before) {
            std::string changes;
            if (const auto shown = now.find(name); shown != now.end()) {
                for (const auto& [property, value] : shown->second.look)
                    if (part.look.at(property) != value)
                        changes += " " + property + (value.empty() ? "none" : value);
                if (changes.empty() && !wasVisible[Fresh + name]) changes = " shown";
            } else if (wasVisible[Fresh + name] && now.count(part.parent)) {
                changes = " hidden";
            }
            const bool isLeftOut = name.rfind(first + "/", 0) == 0;
            if (!changes.empty())
                lines += name.substr(isLeftOut ? first.size() : 0) + ":" + changes + "\n";
        }
        return lines;
    }

private:
    struct Part {
        std::map<std::string, std::string> look;  // by "property="; the text has the key ""
        std::string parent;
    };
    using Parts = std::map<std::string, Part>;  // by the window's name, without the row's number

    static inline const std::string Fresh = "fresh ";  // name prefix of the newly loaded copy

    static void ShowAll(GUI::Window& window, std::map<std::string, bool>& wasVisible) {
        wasVisible[window.getName().c_str()] = window.isVisible(true);
        if (window.isAutoWindow()) return;  // a part of its parent, such as a scrollbar
        window.show();
        for (GUI::Window* child : window.getChildren()) ShowAll(*child, wasVisible);
    }

    // "set:skin image:Mark" becomes "skin/Mark". Of four colours, only the top left one is kept.
    static std::string Short(const std::string& value) {
        const size_t image = value.find(" image:");
        if (value.rfind("set:", 0) == 0 && image != value.npos)
            return value.substr(4, image - 4) + "/" + value.substr(image + 7);
        return value.rfind("tl:", 0) == 0 ? value.substr(3, 8) : value;
    }

    static std::string NameOf(const GUI::Image* image) {
        return image ? Short(GUI::PropertyHelper::imageToString(image).c_str()) : "";
    }

    static std::map<std::string, std::string> LookOf(const app::PlayedGame::Window& window) {
        static const std::regex Seconds(R"(^((\d\d:)?\d\d:)\d\d$)");
        std::map<std::string, std::string> look{
            {"", std::regex_replace(window.text, Seconds, "$1..")}};
        for (const std::string property :
             {"AlwaysOnTop", "CurrentProgress", "Disabled", "Image", "Selected", "TextColours"})
            if (const auto value = app::windows::property(window.name, property))
                look[property + "="] = Short(*value);
        const auto* const cell = dynamic_cast<const GUI::ItemCell*>(
            GUI::WindowManager::getSingleton().findWindow(window.name));
        if (!cell) return look;
        look["frame="] = NameOf(cell->GetEquipColorImage());
        look["icon="] = NameOf(cell->GetImage());
        std::string& number = look["number="];
        for (const GUI::CellTextUnit& unit : cell->GetTextUnits()) number += unit.text.c_str();
        return look;
    }

    // The visible windows from `root` on whose names begin with the prefix.
    static Parts PartsOf(const std::string& root, const std::string& prefix) {
        Parts parts;
        std::vector<std::string> path;  // from the outermost window to the current one
        size_t rootDepth = std::string::npos;
        for (const auto& window : app::windows::visible()) {
            path.resize(window.depth);
            path.push_back(window.name);
            if (window.name == root) rootDepth = window.depth;
            if (path.size() <= rootDepth || path[rootDepth] != root) continue;
            if (window.name.rfind(prefix, 0) != 0) continue;
            const std::string parent = window.name == root ? "" : path[window.depth - 1];
            parts[window.name.substr(prefix.size())] = {
                LookOf(window), parent.substr(std::min(prefix.size(), parent.size()))};
        }
        return parts;
    }
};
