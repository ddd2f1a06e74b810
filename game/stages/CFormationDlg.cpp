/*
 * Lets the player arrange heroes on numbered slots by dragging cards, and sends the arrangement to
 * the server, either for a battle or as a mere edit. m_slots maps a slot, counted from 1, to a
 * hero, and the cards are redrawn from it after each drop. A borrowed helper sits in the same map,
 * marked by m_helperSlot, until the request is sent. The start button works only between the
 * arrival of a formation in setFormInfo() and the sending of the request.
 */
#include "game/stages/CFormationDlg.h"

#include "config/battle.h"
#include "config/item.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/battle/CBattlePrepare.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CIconManager.h"
#include "game/stages/CBattleFriendChooseDlg.h"
#include "protocols/Form.h"

using namespace dravel::gsp;

namespace {

constexpr const char* StartButton = "zhenxing1/kaishizhandou";
constexpr const char* Field = "zhenxing/case/imageback/zhenxinglist";
constexpr float CardWidth = 156;
constexpr float CardHeight = 217;
constexpr int White = 1;

// Entry 0 belongs to slot 1. The names follow no single pattern, for instance LV2 and LV6 have
// another parent than the other levels, so they are listed instead of being built from the slot's
// number.
constexpr struct {
    const char* frame;
    const char* level;
} CardNames[] = {
    {"zhenxinglist/linshiyong1", "zhenxinglist/LV1"},
    {"zhenxinglist/linshiyong11", "zhenxing/LV2"},
    {"zhenxinglist/linshiyong12", "zhenxinglist/LV3"},
    {"zhenxinglist/linshiyong13", "zhenxinglist/LV4"},
    {"zhenxinglist/linshiyong14", "zhenxinglist/LV5"},
    {"zhenxinglist/linshiyong15", "zhenxing/LV6"},
};

void ShowFigure(GUI::Window* window, int picture) {
    SetPicture(window, CIconManager::GetInstance()->GetRoleMiddleByID(picture));
}

void ShowLevel(GUI::Window* window, int level) {
    window->setText("LV " + std::to_string(level));
}

}  // namespace

void CFormationDlg::Edit() {
    // A dialog that is already open keeps its opener, so a formation opened with a helper does not
    // turn into a mere edit.
    if (!m_sSingletonDlg && Show<CFormationDlg>()) m_sSingletonDlg->m_opener = OnlyToEdit;
    SendToServer(form::msg::CGetForm());
}

void CFormationDlg::OnCreate() {
    CDialog::OnCreate();
    OnClick(StartButton, &CFormationDlg::HandleStartBattle);
    OnClick("zhenxing/case/imageback/nameBG/name", &CFormationDlg::HandleStartBattle);
    OnClick("zhenxing/case/imageback/back", &CFormationDlg::HandleBack);
    On<form::msg::SChangeFrom>(&CFormationDlg::OnFormationTaken);
    // Stays disabled until setFormInfo() has brought the slots; before that there is no
    // arrangement to send.
    Child(StartButton)->disable();
    for (int slot = 1; slot <= SlotCount; ++slot) CreateCard(slot);
    m_dragArea = Child(Field)->getOuterRectClipper();
    m_pWindow->setAlwaysOnTop(true);
}

void CFormationDlg::CreateCard(int slot) {
    const std::string path = "zhenxing/case/imageback/";
    // The captain and helper marks of all slots are children of the first card's frame and differ
    // only by their number.
    const std::string marks = path + CardNames[0].frame;
    const std::string number = std::to_string(slot);
    GUI::Window* const frame = Child(path + CardNames[slot - 1].frame);
    // The last value is the frame's place before any drag. checkPosInd() compares with it, so a
    // card on the move does not take its slot's area along.
    m_cards[slot - 1] = {frame,
                         Child("zhenxing/role" + number),
                         Child(path + CardNames[slot - 1].level),
                         Child(marks + "/duizhangicon" + number),
                         Child(marks + "/haoyouicon" + number),
                         frame->getOuterRectClipper().getPosition()};
    // The mouse handlers read the slot back from this ID.
    frame->setID(slot);
    On(frame, GUI::Window::EventMouseButtonDown, &CFormationDlg::JueseMouseDown);
    On(frame, GUI::Window::EventMouseMove, &CFormationDlg::MoveJuese);
    On(frame, GUI::Window::EventMouseButtonUp, &CFormationDlg::JueseMouseUp);
    On(frame, GUI::Window::EventMouseLeaves, &CFormationDlg::EndDrag);
    ShowCard(slot);
}

// --- Who stands where

void CFormationDlg::onSetHpler(const helper::Helpers& helper, int helperKind) {
    // Only remembers the helper; setFormInfo() finds a slot for him.
    m_opener = WithHelper;
    m_helper = helper;
    m_helperKind = helperKind;
}

void CFormationDlg::setFormInfo(const Slots& slots) {
    m_slots = slots;
    m_helperSlot = 0;
    Child(StartButton)->enable();
    // emplace() leaves a taken slot as it is, so the helper gets the first free one: with 1, 2 and
    // 4 taken, slot 3. If none is free, m_helperSlot stays 0 and he is not placed.
    for (int slot = 1; m_opener == WithHelper && !m_helperSlot && slot <= SlotCount; ++slot)
        if (m_slots.emplace(slot, m_helper.heroId).second) m_helperSlot = slot;
    setFormHeadImage();
    if (IsGuideStepOpen(GuideFormation))
        StartGuideStep(GuideFormation, GetWindow(), Child(StartButton));
}

void CFormationDlg::setFormHeadImage() {
    for (int slot = 1; slot <= SlotCount; ++slot) ShowCard(slot);
    EndDrag();
}

void CFormationDlg::ShowCard(int slot) {
    const Card& card = m_cards[slot - 1];
    const auto entry = m_slots.find(slot);
    const bool isTaken = entry != m_slots.end();
    // The helper's entry holds a hero id, while the others hold keys of the player's own heroes,
    // so his must not be looked up among them.
    const CHero* const hero = isTaken && slot != m_helperSlot
                                  ? MainRole().GetHeroColumn().GetHeroByKey(entry->second)
                                  : nullptr;
    SetMidHeroBackColorsetToWindow(card.frame, White);
    card.picture->setVisible(isTaken);
    card.level->setVisible(isTaken);
    card.helperMark->setVisible(isTaken && !hero);
    card.captainMark->setVisible(hero && entry->second == MainRole().GetHeroKeyInTroopListByPos(0));
    if (hero) {
        ShowFigure(card.picture, hero->m_nID);
        SetMidHeroBackColorsetToWindow(card.frame, hero->m_nColor);
        ShowLevel(card.level, hero->getLevel());
    } else if (isTaken) {
        ShowBorrowedHero(card, entry->second);
    }
}

void CFormationDlg::ShowBorrowedHero(const Card& card, int heroId) {
    // The id alone does not tell which table it belongs to, so heroes are tried first and battle
    // figures serve as the fallback.
    if (const auto& heroes = item::GetcheroconfigTableInstance(); heroes.hasRecorder(heroId)) {
        const auto& hero = heroes.getRecorder(heroId);
        ShowFigure(card.picture, hero.pic);
        SetMidHeroBackColorsetToWindow(card.frame, hero.color);
    } else {
        const auto& figure = battle::GetcbattlenpcconfigTableInstance().getRecorder(heroId);
        ShowFigure(card.picture, figure.icon);
        SetMidHeroBackColorsetToWindow(card.frame, figure.color);
    }
    ShowLevel(card.level, m_helper.heroLevel);
}

// --- Dragging a card

void CFormationDlg::JueseMouseDown(const GUI::MouseEventArgs& e) {
    const int slot = int(e.window->getID());
    // A second press during a drag is ignored, as is a press on an empty slot.
    if (m_draggedSlot || slot < 1 || slot > SlotCount || !m_slots.count(slot)) return;
    m_draggedSlot = slot;
    m_dragStart = e.window->getPosition();
}

void CFormationDlg::MoveJuese(const GUI::MouseEventArgs& e) {
    if (!m_draggedSlot || int(e.window->getID()) != m_draggedSlot) return;
    // Tests where the pointer will be after this move. Leaving the field cancels the drag, and
    // m_slots stays unchanged.
    if (!m_dragArea.isPointInRect(e.position + e.moveDelta)) return EndDrag();
    e.window->setPosition(e.window->getPosition() +
                          GUI::UVector2{{0, e.moveDelta.d_x}, {0, e.moveDelta.d_y}});
}

void CFormationDlg::JueseMouseUp(const GUI::MouseEventArgs& e) {
    const int from = m_draggedSlot;
    if (!from) return;
    // checkPosInd() counts from 0 and returns SlotCount for a miss. With six slots, a miss makes
    // `to` 7, which the next test rejects.
    const int to = checkPosInd(e.position) + 1;
    if (to <= SlotCount && to != from && m_slots.count(from)) Move(from, to);
    // Needed after a miss too: it puts the dragged frame back. Frames never change places for
    // good; only their contents are redrawn.
    setFormHeadImage();
}

void CFormationDlg::EndDrag() {
    // The slot is cleared as it is read, so a further call, such as from the mouse leaving the
    // frame, does nothing.
    if (const int slot = std::exchange(m_draggedSlot, 0))
        m_cards[slot - 1].frame->setPosition(m_dragStart);
}

// A hero who already stands at `to` moves to `from`.
void CFormationDlg::Move(int from, int to) {
    // Has to be asked before the swap, because operator[] creates a missing entry. Moving from 1
    // to an empty 4 leaves a default value in 1, which is erased so that the slot counts as empty
    // again.
    const bool wasEmpty = !m_slots.count(to);
    std::swap(m_slots[from], m_slots[to]);
    if (wasEmpty) m_slots.erase(from);
    if (m_helperSlot == from)
        m_helperSlot = to;
    else if (m_helperSlot == to)
        m_helperSlot = from;
}

int CFormationDlg::checkPosInd(const GUI::Vector2& point) const {
    for (int index = 0; index < SlotCount; ++index) {
        // The edges belong to the card: for an origin of (100, 50), the point (256, 267) is still
        // inside.
        const auto [x, y] = point - m_cards[index].origin;
        if (x >= 0 && x <= CardWidth && y >= 0 && y <= CardHeight) return index;
    }
    return SlotCount;
}

// --- Into battle

void CFormationDlg::HandleStartBattle() {
    // A tap on the name also comes here, and the name is not disabled along with the button.
    if (Child(StartButton)->isDisabled()) return;
    FinishGuideStepIfDue(GuideFormation);
    Child(StartButton)->disable();
    form::msg::CChangeForm request;
    // The helper travels in fields of his own. If he stands in slot 3 beside heroes in 1 and 2,
    // the request has slots 1 and 2 and a helperSlot of 3.
    if (m_helperSlot) {
        m_slots.erase(m_helperSlot);
        request.helperSlot = std::exchange(m_helperSlot, 0);
        request.helperKind = m_helperKind;
    }
    request.slots = m_slots;
    SendToServer(request);
}

// Before a battle, the dialog stays open. CloseBattlePreparation() closes it when the battle is
// shown.
void CFormationDlg::OnFormationTaken() {
    // Only after a mere edit does the server's answer close this dialog and the list of helpers;
    // otherwise it leads on to the battle.
    if (m_opener != OnlyToEdit) return CBattlePrepare::NewInstance().sendSnd();
    OnClose();
    CBattleFriendChooseDlg::CloseDialog();
}
