#pragma once

#include <array>
#include <cstdint>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "protocols/Heroes.h"

namespace dravel::gsp::hero {
struct SSelectHero;
}

// Recruits heroes: single, tenfold and free draws. Whether a draw is free is followed in every
// frame, also without the dialog, since it puts a mark on the page bar. The draws of the day, and
// when the next is free, lie in the role's data.
class CSolderGetDlg : public CSingletonDialog<CSolderGetDlg> {
public:
    GUI::String GetLayoutFileName() const override { return "militarystyle.layout"; }

    enum Tier { Gold, Silver, Copper, TierCount };
    static void RequestDraw(int kind);  // one of DrawKinds, which are a tier + 1
    static int PriceOf(int kind);       // of a single draw, in gold
    static void EndRequest() { m_answerDue = 0; }

    static void OnDrawn(const dravel::gsp::hero::SSelectHero& draw);
    static void SetCopperDraws(int used);   // today, of the free ones
    static void RefreshGetDianjiangInfo();  // each frame

    void OnClose() override;
    void HandleClickCancle() { OnClose(); }
    void setVipPosition();

    static inline std::array<bool, TierCount> m_bCanGetFree{};
    static constexpr std::array<int, TierCount> m_nSolderGetFreeUseCount{1, 1, 5};

protected:
    void OnCreate() override;
    void DestroyDialog() override;

private:
    // What a tier's windows depend on, so that they are written only when it changes.
    struct TierState {
        bool free;
        int number;  // the seconds until it is free, or else the free draws used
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

    static inline int64_t m_answerDue = 0;  // to a draw; by the clock, 0 for none

    std::array<Watched<TierState>, TierCount> m_shown;
};
