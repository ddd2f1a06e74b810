#pragma once

#include <cstdint>

#include "game/shell/ui/CSingletonDialog.h"

// The former screen of the camp war, which was fought by three factions on each evening of a
// season. It asks the server nothing, and nothing leads to it.
class CZhenyingDlg : public CSingletonDialog<CZhenyingDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "zhenying.layout"; }

    void SetEndTime(int64_t time) { m_endTime = time; }  // of the season, by the server's clock
    void RefreshTime();
    void RefreshCommonInfo(int score, int rank, int merit);

protected:
    void OnCreate() override;

private:
    void TurnPage(int steps);
    void ShowCountdown(int message, int64_t end);

    int m_page = 0;
    int64_t m_endTime = 0;
};
