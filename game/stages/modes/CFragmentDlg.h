#pragma once

#include <list>
#include <optional>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Chips.h"

// The role's fragments, to be composed, and those who hold a missing one, to be fought for it.
class CFragmentDlg : public CSingletonDialog<CFragmentDlg> {
public:
    using Challenger = dravel::gsp::chips::ChipsRoleInfo;

    GUI::String GetLayoutFileName() const override { return "suipiannew.layout"; }

    void initData();
    void InitNum(long long snatchesUsed, long long timesSnatched, long long truceEnd);
    void InitChallengers(const dravel::gsp::chips::msg::SGetChipsRoleInfo& message);
    void RefreshItem();   // shows the page of fragments
    void RefreshEnemy();  // and that of the challengers
    void RefreshTime();   // of the truce
    void RefreshBtn();    // counts the fragments that stand in for any other
    bool haveMian() const;

    void AskForChallengers(int itemId, int itemKey);
    void Snatch(const Challenger& challenger);
    void HandleBack() { RefreshItem(); }
    void HandleSelectEquipType() { RefreshItem(); }
    void HandleMianzhanClicked();
    void HandleRefreshAromItem();
    void HandleOK();

protected:
    void OnCreate() override;

private:
    struct Piece {
        int id;
        int key;
    };

    template <class Request> void AskAboutPiece() const;
    void HandleFightEnd();
    void ShowPage(bool ofChallengers);
    void ShowTruce(bool shown);

    ItemUnitPane m_fragments;
    ItemUnitPane m_challengers;
    std::list<Challenger> m_listChallengers;
    std::optional<Piece> m_piece;  // whose challengers were asked for last
    int64_t m_snatchesLeft = 0;
    int64_t m_truceEnd = 0;
    Watched<int> m_truceSeconds;
};

// A list of challengers opens the dialog.
std::vector<dravel::gsp::MessageBinding> BindFragmentMessages();
