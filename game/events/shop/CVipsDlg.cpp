/*
 * Lists one row for each record of the VIP configuration table, with its name and text. OnCreate
 * has to attach the pane to its window before Init fills it. The two buttons lead away from the
 * list: one asks the server for goods, the other opens the top-up activity.
 */
#include "game/events/shop/CVipsDlg.h"

#include "config/game.h"
#include "game/events/CEventDlg.h"
#include "game/home/CTopControlDialog.h"
#include "game/home/shared/Screens.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/Window.h"
#include "protocols/Exchange.h"

using namespace dravel::gsp;

namespace {

constexpr uint32_t NotReachedColour = 0xFF999999;

class CVipitemUnit : public PaneItemUnit {
public:
    CVipitemUnit(int64_t index, int level)
        : PaneItemUnit(index, "vipitem.layout"), m_level(level) {}

    void InitSelf() override {
        PaneItemUnit::InitSelf();
        const auto& record = game::GetcvipconfigTableInstance().getRecorder(m_level);
        // The record's ID doubles as the VIP level, so a role at VIP 3 sees the text of row 3 in
        // white and that of row 4 in NotReachedColour.
        const bool isReached = MainRole().GetRoleDetail().vipLevel >= m_level;
        Child("vipitem/title1")->setText(record.name);
        Child("vipitem/text")->setText(record.text, isReached ? TextWhite : NotReachedColour);
    }

private:
    const int m_level;
};

}  // namespace

void CVipsDlg::OnCreate() {
    CDialog::OnCreate();
    IfOpen(&CTopControlDialog::ShowInfoWnd, true);
    OnClick("vips/case/back", &CVipsDlg::HandleVips_case_backBtnClicked);
    OnClick("vips/case/back1", &CVipsDlg::HandleVips_case_back1BtnClicked);
    m_pane.SetPane(Child("vips/case/scroll"));
}

void CVipsDlg::Init() {
    m_pane.Fill<CVipitemUnit>(idsOf(game::GetcvipconfigTableInstance()));
}

void CVipsDlg::HandleVips_case_backBtnClicked() {
    SendToServer(exchange::CRequestGoods());
}

void CVipsDlg::HandleVips_case_back1BtnClicked() {
    ShowTopUpActivity();
}
