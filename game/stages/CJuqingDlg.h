#pragma once

#include <string>
#include <vector>

#include "game/shell/ui/CSingletonDialog.h"
#include "platform/Clock.h"

// The story before a battle of the campaign, a line for each tap; a long line takes several. The
// tap after the last one moves the role's story record on, and leads to the battle.
class CJuqingDlg : public CSingletonDialog<CJuqingDlg> {
public:
    CJuqingDlg() { m_iStyle = StylePermanent; }
    GUI::String GetLayoutFileName() const override { return "juqing.layout"; }

    void onInitDataWithRecord(int storyId);
    void onMouseUpJuqing();  // a finger lifts, anywhere; before the windows hear of it
    // Not yet by whoever taps "Fight" twice: his second tap is not for its first line.
    bool IsSeen() const { return platform::Clock::seconds() - m_openedAt >= ReactionTime; }
    void Refresh();  // stays above what has opened since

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
    float m_top = 0;  // of what is read of the line
};
