#pragma once

#include <cstdint>

#include "game/shell/ui/CSingletonDialog.h"

// The screen of the former camp war, which was fought on each evening of a season. Nothing opens
// it, and it sends no requests.
class CZhenyingDlg : public CSingletonDialog<CZhenyingDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "zhenying.layout"; }

    // The end of the season, in milliseconds of the server's clock.
    void SetEndTime(int64_t time) { m_endTime = time; }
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
