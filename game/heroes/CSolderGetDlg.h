#pragma once

#include <array>
#include <cstdint>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "protocols/Heroes.h"

namespace dravel::gsp::hero {
struct SSelectHero;
}

// Recruits heroes at random, one or ten with each draw. Some draws are free. Each frame checks
// whether a draw is free, even while the dialog is closed, because a free draw marks a button of
// the page bar. The role's data has the times of the next free draws.
class CSolderGetDlg : public CSingletonDialog<CSolderGetDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militarystyle.layout"; }

    enum Tier { Gold, Silver, Copper, TierCount };
    static void RequestDraw(int kind);  // one of DrawKinds; for a single draw, its tier + 1
    static int PriceOf(int kind);       // of a single draw, in gold
    static void EndRequest() { m_answerDue = 0; }

    static void OnDrawn(const dravel::gsp::hero::SSelectHero& draw);
    static void SetCopperDraws(int used);   // the free draws used today
    static void RefreshGetDianjiangInfo();  // called each frame

    void OnClose() override;
    void HandleClickCancle() { OnClose(); }
    void setVipPosition();

    static inline std::array<bool, TierCount> m_bCanGetFree{};
    static constexpr std::array<int, TierCount> m_nSolderGetFreeUseCount{1, 1, 5};

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    // What the windows of a tier show. They are updated only when this changes.
    struct TierState {
        bool free;
        // If `free`: the free draws used today (only copper counts them). Otherwise: the seconds
        // until the next free draw.
        int number;
        bool marked;

        bool operator==(const TierState& other) const {
            return free == other.free && number == other.number && marked == other.marked;
        }
    };

    static void ShowWaitingCard();
    static void FollowDay();
    static void RefreshMarks();
    void ShowTier(int tier);
    void HandleClickGet(const GUI::WindowEventArgs& e);
    void HandleClickGetTen() { RequestDraw(dravel::gsp::hero::DrawKinds::TenGold); }
    void HandleClickAddCash();
    void HandleCreateEffectEnd();

    // RequestDraw() does nothing before this time, in milliseconds of platform::Clock.
    static inline int64_t m_answerDue = 0;

    std::array<Watched<TierState>, TierCount> m_shown;
};
