#pragma once

#include <list>
#include <optional>

#include "game/home/shared/Texts.h"
#include "game/shell/ui/CSingletonDialog.h"
#include "game/shell/ui/ItemUnitPane.h"
#include "protocols/Chips.h"

// Has two pages. One lists the role's fragments and combines them into items. The other lists
// opponents from whom the role can win a missing fragment.
class CFragmentDlg : public CSingletonDialog<CFragmentDlg> {
public:
    using Challenger = dravel::gsp::chips::ChipsRoleInfo;

    GUI::String GetLayoutFileName() const override { return "suipiannew.layout"; }

    void initData();
    void InitNum(long long snatchesUsed, long long timesSnatched, long long truceEnd);
    void InitChallengers(const dravel::gsp::chips::msg::SGetChipsRoleInfo& message);
    void RefreshItem();   // shows the page of fragments
    void RefreshEnemy();  // shows the page of opponents
    void RefreshTime();   // updates the time of the truce
    void RefreshBtn();    // updates the buttons of the fragments; not called by the game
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
    std::optional<Piece> m_piece;  // the fragment for which opponents were requested last
    int64_t m_snatchesLeft = 0;
    int64_t m_truceEnd = 0;
    Watched<int> m_truceSeconds;
};

// Fills the dialog's page of opponents when the server sends them.
std::vector<dravel::gsp::MessageBinding> BindFragmentMessages();
