#pragma once

#include <string>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "platform/Clock.h"

// The story before a battle of the campaign. Each tap shows the next line; a long line takes
// several taps. The tap after the last line saves how far the story has been told, and leads to the
// battle.
class CJuqingDlg : public CSingletonDialog<CJuqingDlg> {
public:
    CJuqingDlg() { m_iStyle = StylePermanent; }
    GUI::String GetLayoutFileName() const override { return "juqing.layout"; }

    void onInitDataWithRecord(int storyId);
    // Handles the end of a touch anywhere on the screen. The windows get it afterwards.
    void onMouseUpJuqing();
    // False for the first half second. A player may tap "Fight" twice, and the second tap must not
    // skip the first line.
    bool IsSeen() const { return platform::Clock::seconds() - m_openedAt >= ReactionTime; }
    void Refresh();  // keeps the story in front of dialogs that open later

    void OnCreate() override;

private:
    void ShowLine();
    bool ReadOn();
    void Finish();

    static constexpr double ReactionTime = 0.5;

    const double m_openedAt = platform::Clock::seconds();
    int m_storyId = 0;
    std::vector<std::wstring> m_lines;
    size_t m_line = 0;
    float m_top = 0;  // scroll position after the last tap
};
