#pragma once
// Reads what a player sees, to compare a page that has been open for a while with the same page
// opened anew.
#include <gtest/gtest.h>

#include <map>
#include <regex>
#include <string>

#include "app/GameWindows.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/WindowManager.h"

using Looks = std::map<std::string, std::string>;  // by window name

// The looks of all visible windows except the notice bar. Times such as 12:30 are left out, since
// they change between two calls.
inline Looks LooksOfAll() {
    static const std::regex Time(R"(\d\d:\d\d(:\d\d)?)");
    Looks looks;
    for (const auto& window : app::windows::visible()) {
        const GUI::Window* const shown = GUI::WindowManager::getSingleton().findWindow(window.name);
        const bool isNotice = window.name.rfind("MessageTips", 0) == 0;
        if (isNotice || !shown || shown->getEffectiveAlpha() == 0) continue;
        std::string& look = looks[window.name];
        look = std::regex_replace(window.text, Time, "a time");
        for (const char* property : {"Disabled", "Image", "CurrentProgress", "Selected"})
            if (const auto value = app::windows::property(window.name, property))
                look += std::string(" ") + property + "=" + *value;
        if (const auto* cell = dynamic_cast<const GUI::ItemCell*>(shown))
            for (const GUI::CellTextUnit& unit : cell->GetTextUnits())
                look += std::string(" ") + unit.text.c_str();
    }
    return looks;
}

inline void ExpectSame(const Looks& shown, const Looks& anew) {
    for (const auto& [window, look] : shown)
        if (const auto found = anew.find(window); found == anew.end())
            ADD_FAILURE() << window << " is still shown: " << look;
        else
            EXPECT_EQ(look, found->second) << window;
    for (const auto& [window, look] : anew)
        if (!shown.count(window)) ADD_FAILURE() << window << " is missing: " << look;
}
