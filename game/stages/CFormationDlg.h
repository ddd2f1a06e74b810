#pragma once

#include <array>
#include <map>

#include "game/shell/ui/CSingletonDialog.h"
#include "GUI/include/Window.h"
#include "protocols/Helper.h"

// The formation, which the server stores: six places, between which the player drags his cards.
// Before a battle, this dialog is the last step. When the server has confirmed the formation, the
// fight request that CBattlePrepare holds is sent.
class CFormationDlg : public CSingletonDialog<CFormationDlg> {
public:
    using Slots = std::map<int32_t, int32_t>;  // hero keys by place (1 to 6)

    enum Opener { WithHelper, OnlyToEdit, BeforeBattle };
    static constexpr int SlotCount = 6;

    CFormationDlg() { m_iStyle = 0; }
    GUI::String GetLayoutFileName() const override { return "zhenxingnew.layout"; }

    static void Edit();  // opens the dialog only to change the formation

    // Sets the helper. His hero takes the first free place when setFormInfo() is called.
    void onSetHpler(const dravel::gsp::helper::Helpers& helper, int helperKind);
    void setFormInfo(const Slots& slots);
    void setFormHeadImage();
    // Returns the index, from 0, of the place at `point`, or SlotCount when there is none.
    int checkPosInd(const GUI::Vector2& point) const;

    void OnCreate() override;

private:
    struct Card {
        GUI::Window* frame;
        GUI::Window* picture;
        GUI::Window* level;
        GUI::Window* captainMark;
        GUI::Window* helperMark;
        GUI::Vector2 origin;  // top left corner of the frame on the screen while it is not dragged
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
    // The place of the helper's hero; 0: none. In m_slots, this place has the id of the hero, not a
    // key.
    int m_helperSlot = 0;

    std::array<Card, SlotCount> m_cards{};
    GUI::Rect m_dragArea;
    int m_draggedSlot = 0;
    GUI::UVector2 m_dragStart;
};
