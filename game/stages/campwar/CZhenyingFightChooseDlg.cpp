/*
 * Lets the player mark a camp and asks the server for the move. A tap stores the choice in the
 * role's data, where the ok button and TakeAnswer() read it. TakeAnswer() is static and so works
 * without an open dialog: it first updates the role's camp, and then RefreshCamp() closes this
 * dialog, opens the fight dialog and requests its data.
 */
#include "game/stages/campwar/CZhenyingFightChooseDlg.h"

#include "config/Camps.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/Journey.h"
#include "game/stages/campwar/CZhenyingFightDlg.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RichEditbox.h"
#include "util/MessageText.h"

using namespace dravel::gsp;
using namespace dravel::gsp::campwar::msg;

namespace {

constexpr const char* Description =
    "zhenyingchoosenew/case/image/flagback/zhenyingcase/zhenyingback/zhenyingtext";
constexpr int RefusalMessage = 348;
constexpr int FirstCampMessage = 437;

std::string Named(const std::string& name) {
    return "zhenyingchoosenew/case/image/" + name;
}

// The key is part of window names as well as the name of a picture. A key "x" leads to the cell
// "zhenyingicons/x", the note "zhenyingicons/xbonus" and the flag "flagback/x".
std::string KeyOf(int camp) {
    return CMainRoleDataManager::GetCampKey(camp);
}

}  // namespace

void CZhenyingFightChooseDlg::OnCreate() {
    CDialog::OnCreate();
    Child<GUI::RichEditbox>(Description)->setReadOnly(true);
    for (int camp = 1; camp <= camps::Count; ++camp) CreateCell(camp);
    // A role without a valid camp starts with no cell marked and no description.
    if (const int own = MainRole().GetRoleDetail().camp; camps::IsCamp(own)) Select(own);
    ShowReward(MainRole().m_nCampWarEndValue);
    OnClick(Named("ok"), &CZhenyingFightChooseDlg::HandleOkBtnClicked);
    OnClick(Named("quit"), &CZhenyingFightChooseDlg::HandleQuitBtnClicked);
}

GUI::ItemCell* CZhenyingFightChooseDlg::CellOf(int camp) const {
    return FindChild<GUI::ItemCell>(Named("zhenyingicons/" + KeyOf(camp)));
}

void CZhenyingFightChooseDlg::CreateCell(int camp) {
    // Comes before the null check, so the flag is hidden even when the layout has no cell for the
    // camp.
    ShowNote(Named("flagback/" + KeyOf(camp)), false);
    GUI::ItemCell* const cell = CellOf(camp);
    if (!cell) return;
    const bool isOwn = camp == MainRole().GetRoleDetail().camp;
    cell->SetBackGroundImage(CMainRoleDataManager::m_strCampImageset,
                             isOwn ? CMainRoleDataManager::GetCampKeySelected(camp) : KeyOf(camp));
    // If a press selected the cell, HandleCampClicked() would find it selected already and ignore
    // the tap.
    cell->setSelectsOnPress(false);
    // Camps count from 1 and these ids from 0, so camp 3 gets id 2.
    cell->setID(camp - 1);
    On(cell, GUI::Window::EventMouseClick, [this, camp] { HandleCampClicked(camp); });
}

// Shows the bonus note of the marked camp alone. A value that is no camp matches no note and hides
// the reward line too.
void CZhenyingFightChooseDlg::ShowReward(int markedCamp) {
    for (int camp = 1; camp <= camps::Count; ++camp)
        ShowNote(Named("zhenyingicons/" + KeyOf(camp) + "bonus"), camp == markedCamp);
    for (const char* name : {"rewardback/rewardtext", "rewardback/yuanbao", "rewardback/rewardnum"})
        Child(Named(name))->setVisible(camps::IsCamp(markedCamp));
    Child(Named("rewardback/rewardnum"))->setText("20");
}

// Marks the camp and shows its description, but does not touch m_nCampWarChoice;
// HandleCampClicked() writes that.
void CZhenyingFightChooseDlg::Select(int camp) {
    for (int other = 1; other <= camps::Count; ++other) {
        if (GUI::ItemCell* const cell = CellOf(other)) cell->SetSelected(other == camp);
        ShowNote(Named("flagback/" + KeyOf(other)), other == camp);
    }
    auto* const box = Child<GUI::RichEditbox>(Description);
    // Without this, each choice would add its text below the former one.
    box->Clear();
    // The descriptions follow each other in the order of the camps: camp 3 uses message 437 + 3 -
    // 1 = 439.
    box->AppendParseText(StringCover::getMessageString(FirstCampMessage + camp - 1));
    box->AppendBreak();
    box->Refresh();
    box->HandleTop();
}

void CZhenyingFightChooseDlg::HandleCampClicked(int camp) {
    // The cell cannot be null here, because CreateCell() binds this handler only to cells it has
    // found.
    if (CellOf(camp)->isSelected()) return;
    MainRole().m_nCampWarChoice = camp;
    Select(camp);
}

void CZhenyingFightChooseDlg::HandleOkBtnClicked() {
    CChangeCamp request;
    request.camp = MainRole().m_nCampWarChoice;
    // Choosing the present camp is refused here, without asking the server.
    if (request.camp == MainRole().GetRoleDetail().camp) return ShowTip(RefusalMessage);
    SendAndWait<SChangeCamp>(request);
}

void CZhenyingFightChooseDlg::HandleQuitBtnClicked() {
    OnClose();
    SendAndWait(CGetCampWarMainView());
}

void CZhenyingFightChooseDlg::TakeAnswer(const SChangeCamp& answer) {
    // The new camp is taken from the stored choice and not from the answer, so a result of 1 is
    // not enough: the choice must be positive as well.
    if (answer.result != 1 || MainRole().m_nCampWarChoice <= 0) return ShowTip(RefusalMessage);
    // Set before RefreshCamp() runs, so the dialog opened there already finds the new camp.
    MainRole().GetRoleDetail().camp = MainRole().m_nCampWarChoice;
    if (GetJourney().TakeAnswer({CChangeCamp::TYPE}))
        IfOpen(&CZhenyingFightChooseDlg::RefreshCamp, answer);
}

void CZhenyingFightChooseDlg::RefreshCamp(const SChangeCamp&) {
    OnClose();
    Show<CZhenyingFightDlg>();
    // Sent last, so the fight dialog has been opened before the answer can arrive.
    SendToServer(CGetCampWarMainView());
}
