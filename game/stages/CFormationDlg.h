#pragma once

#include <array>
#include <map>

#include "game/shell/ui/CSingletonDialog.h"
#include "GUI/include/Window.h"
#include "protocols/Helper.h"

// The last step before every battle: six cards, which the player drags into place. The server owns
// the formation; once it has taken the new one, the request that CBattlePrepare holds goes out.
class CFormationDlg : public CSingletonDialog<CFormationDlg> {
public:
    using Slots = std::map<int32_t, int32_t>;  // from 1, to the key of a hero

    enum Opener { WithHelper, OnlyToEdit, BeforeBattle };
    static constexpr int SlotCount = 6;

    CFormationDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "zhenxingnew.layout"; }

    static void Edit();  // without a battle after it

    // Its hero takes the first slot that the server's formation leaves free.
    void onSetHpler(const dravel::gsp::helper::Helpers& helper, int helperKind);
    void setFormInfo(const Slots& slots);
    void setFormHeadImage();
    int checkPosInd(const GUI::Vector2& point) const;  // from 0; SlotCount beside all cards

    void OnCreate() override;

private:
    struct Card {
        GUI::Window* frame;
        GUI::Window* picture;
        GUI::Window* level;
        GUI::Window* captainMark;
        GUI::Window* helperMark;
        GUI::Vector2 origin;  // on the screen
    };

    void CreateCard(int slot);
    void ShowCard(int slot);
    void ShowBorrowedHero(const Card& card, int heroId);

    void JueseMouseDown(const GUI::MouseEventArgs& e);
    void MoveJuese(const GUI::MouseEventArgs& e);
    void JueseMouseUp(const GUI::MouseEventArgs& e);
    void EndDrag();
    void Move(int from, int to);

    void HandleStartBattle();
    void HandleBack() { OnClose(); }
    void OnFormationTaken();

    Opener m_opener = BeforeBattle;
    dravel::gsp::helper::Helpers m_helper;
    int m_helperKind = 0;
    Slots m_slots;
    int m_helperSlot = 0;  // holds the id of its hero, which may equal the key of another

    std::array<Card, SlotCount> m_cards{};
    GUI::Rect m_dragArea;
    int m_draggedSlot = 0;
    GUI::UVector2 m_dragStart;
};
