/*
 * Shows a giver and a receiver side by side and asks the server to pass the growth on. InitData()
 * stores the pair, and RefreshData() redraws both sides from it, also whenever the role's heroes
 * change. The receiver is picked in CHeroSelectDlg, which comes back through InitData() with the
 * same giver. The dialog changes no hero itself; it sends the two keys and waits for SPassHero.
 */
#include "game/heroes/CHeroTransferDlg.h"

#include "game/heroes/CHeroDlg.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/ItemCell.h"

using namespace dravel::gsp;

namespace {

std::string Name(const char* part) {
    return std::string("militarytransfer/case/") + part;
}

}  // namespace

void CHeroTransferDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(true);
    ShowEmptyCell(Child<GUI::ItemCell>(Name("add")));
    OnClick(Name("ok"), &CHeroTransferDlg::HandleConfirmBtnClicked);
    OnClick(Name("cansel"), &CHeroTransferDlg::HandleCancelBtnClicked);
    OnClick(Name("add"), &CHeroTransferDlg::HandleHeadCellClicked);
    On(MainRole().m_eventHeroChange, &CHeroTransferDlg::RefreshData);
    // Once the server has answered, the giver stays and the receiver is cleared, so the player can
    // look at the result and choose again.
    On<hero::SPassHero>([this] { InitData(nullptr, nullptr); });
}

void CHeroTransferDlg::InitData(const CHero* giver, const CHero* receiver) {
    if (giver) m_giver = giver;
    m_receiver = receiver;
    RefreshData();
}

// Closes the dialog if the giver no longer exists. A giver without a config leaves the window as
// it was.
void CHeroTransferDlg::RefreshData() {
    const CHero* const giver = m_giver.get();
    if (!giver) return OnClose();
    if (!giver->GetConfig()) return;
    Child(Name("color1"))->setProperty("Image", "");
    ShowGiver(*giver);
    const CHero* const receiver = m_receiver.get();
    // These two windows are hidden without a receiver, while the hint on the cell appears instead.
    for (const char* part : {"level1", "step1"}) Child(Name(part))->setVisible(receiver);
    ShowAddHint(Child(Name("add")), !receiver);
    if (receiver)
        ShowReceiver(*receiver);
    else
        AskForReceiver();
}

void CHeroTransferDlg::ShowGiver(const CHero& giver) {
    SetItemCellAttr(Child<GUI::ItemCell>(Name("item")), &giver);
    Child(Name("name"))->setText(giver.m_strName);
    SetColorsetToWindow(Child(Name("color")), giver.m_nColor);
    SetNumber(Child(Name("level")), giver.getLevel());
    SetNumber(Child(Name("step")), giver.m_nEvolution);
    SetNumber(Child(Name("tips/list")), giver.getLevel());
    SetNumber(Child(Name("tips/list1")), giver.canXiulianTimes());
}

void CHeroTransferDlg::ShowReceiver(const CHero& receiver) {
    if (!receiver.GetConfig()) return;
    SetItemCellAttr(Child<GUI::ItemCell>(Name("add")), &receiver);
    Child(Name("addname"))->setText(receiver.m_strName);
    SetNumber(Child(Name("color1")), receiver.m_nColor);
    SetColorsetToWindow(Child(Name("color1")), receiver.m_nColor);
    SetNumber(Child(Name("level1")), receiver.getLevel());
    SetNumber(Child(Name("step1")), receiver.m_nEvolution);
    Child(Name("ok"))->setEnabled(true);
}

// Undoes what ShowReceiver() has set, so that nothing of an earlier receiver stays visible, and
// blocks the confirm button until there is a new one.
void CHeroTransferDlg::AskForReceiver() {
    ShowEmptyCell(Child<GUI::ItemCell>(Name("add")));
    for (const char* part : {"addname", "color1", "level1", "step1"})
        Child(Name(part))->setText("");
    Child(Name("ok"))->setEnabled(false);
}

// The present receiver goes along, so that cancelling the selection brings him back.
void CHeroTransferDlg::HandleHeadCellClicked() {
    Show(&CHeroSelectDlg::InitData, CHeroSelectDlg::Receiver, m_giver.get(), m_receiver.get());
}

// Both heroes are looked up again, because either may have gone since the button was enabled.
void CHeroTransferDlg::HandleConfirmBtnClicked() {
    if (!m_giver.get() || !m_receiver.get()) return;
    hero::CPassHero request;
    request.giverKey = m_giver.key();
    request.receiverKey = m_receiver.key();
    SendAndWait<hero::SPassHero>(request);
}

void CHeroTransferDlg::HandleCancelBtnClicked() {
    Show(&CHeroDlg::InitData);
}
