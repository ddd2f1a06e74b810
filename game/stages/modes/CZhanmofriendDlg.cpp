/*
 * Shows helpers as rows with check boxes and keeps the ids of the picked ones in the order of
 * picking. A click on a row flips its check box, and the box's change event calls HandleCheck,
 * which updates m_selected. RefreshSelection then derives the number on each row from that list,
 * so the rows store no order of their own. A new list of helpers starts with nothing picked.
 */
#include "game/stages/modes/CZhanmofriendDlg.h"

#include <algorithm>

#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CMessageManager.h"
#include "GUI/include/elements/Checkbox.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/RaidBoss.h"
#include "util/MessageText.h"

namespace {

constexpr size_t MostHelpers = 5;
constexpr int UpdatePrice = 5000;

constexpr int TooManyMessage = 386;

}  // namespace

// A row with a helper, in the layout of the hero chooser's rows.
class CNormalHeroUnit : public PaneItemUnit {
public:
    CNormalHeroUnit(int64_t index, const CZhanmofriendDlg::Helper& helper, CZhanmofriendDlg& dialog)
        : PaneItemUnit(index, "militarychooseitem.layout", true),
          m_roleId(helper.roleId),
          m_check(Child<GUI::Checkbox>("militarychooseitem/check")) {
        for (const GUI::String unused :
             {"zhenying", "level", "pinzhi", "percent", "score", "yuanhun"})
            Child("militarychooseitem/" + unused)->hide();
        SetItemCellAttr(Child<GUI::ItemCell>("militarychooseitem/item"), helper.heroId,
                        helper.color, 0);
        SetPlainText(Child("militarychooseitem/name"), helper.name);
        GUI::Window* const level = Child("militarychooseitem/score1");
        level->setText(StringCover::getMessageString(LevelMessage) + std::to_wstring(helper.level));
        // The level takes the name's horizontal position, so the two line up.
        level->setXPosition(Child("militarychooseitem/name")->getXPosition());
        level->show();

        OnClick(GetWindow(), &CNormalHeroUnit::Toggle);
        On(m_check, GUI::Checkbox::EventCheckStateChanged,
           [this, &dialog] { dialog.HandleCheck(*this); });
    }

    int64_t GetRoleId() const { return m_roleId; }
    bool IsChecked() const { return m_check->isSelected(); }
    void Uncheck() { m_check->setSelected(false); }

    void ShowOrder(int order) {  // from 1; 0: not picked
        GUI::Window* const text = Child("militarychooseitem/already");
        text->setText("  ORDER:" + std::to_string(order));
        text->setVisible(order > 0);
    }

private:
    void Toggle() {
        m_check->setSelected(!IsChecked());
        FinishGuideStepIfDue(GuideChooseHero);
    }

    int64_t m_roleId;
    GUI::Checkbox* m_check;
};

void CZhanmofriendDlg::OnCreate() {
    CDialog::OnCreate();
    m_rows.SetPane(Child("zhanmofriend/case/zhanmofriendlist"));
    OnClick("zhanmofriend/case/ok", &CZhanmofriendDlg::HandleReturn);
    OnClick("zhanmofriend/case/return", &CZhanmofriendDlg::HandleReturn);
    OnClick("zhanmofriend/case/update", &CZhanmofriendDlg::HandleUpdate);
    RefreshSelection();
}

void CZhanmofriendDlg::ShowHelpers(const std::vector<Helper>& helpers) {
    m_selected.clear();
    m_rows.Fill<CNormalHeroUnit>(helpers, *this);
    RefreshSelection();
}

void CZhanmofriendDlg::HandleCheck(CNormalHeroUnit& row) {
    // The id is taken out whether the box was ticked or cleared. So it can never be in the list
    // twice, and the limit below counts only the other helpers.
    m_selected.erase(std::remove(m_selected.begin(), m_selected.end(), row.GetRoleId()),
                     m_selected.end());
    // With five others picked, a sixth tick is undone. Should this call HandleCheck again, the row
    // is no longer checked and its id is not in the list, so the picks stay as they are.
    if (row.IsChecked() && m_selected.size() == MostHelpers) {
        row.Uncheck();
        return ShowTip(TooManyMessage);
    }
    if (row.IsChecked()) m_selected.push_back(row.GetRoleId());
    RefreshSelection();
}

void CZhanmofriendDlg::RefreshSelection() {
    for (const auto& unit : m_rows.GetUnits()) {
        auto& row = static_cast<CNormalHeroUnit&>(*unit);
        const auto found = std::find(m_selected.begin(), m_selected.end(), row.GetRoleId());
        // The number is the position in the list plus 1. If 70 and 40 were picked in this order,
        // 40 shows 2; once 70 is cleared, 40 moves up to 1.
        row.ShowOrder(found == m_selected.end() ? 0 : int(found - m_selected.begin()) + 1);
    }
    SetNumber(Child("zhanmofriend/case/money"), MainRole().GetRoleDetail().money);
}

// There is no request for other helpers against the raid boss. So if the role can pay, the box only
// closes.
void CZhanmofriendDlg::HandleUpdate() {
    CMessageManager::GetInstance()->AddConfirmBox(
        CMessageManager::Question, Text("zhanmofriend/case/t"), [](CBoxInfo& box) {
            // Exactly 5000 is enough. With 4999 the box stays open and a tip tells why.
            if (MainRole().GetRoleDetail().money >= UpdatePrice) return;
            box.KeepOpen();
            ShowTip(NoSilverMessage);
        });
}

void CZhanmofriendDlg::HandleReturn() {
    // The answer to this request goes to CZhanmoDlg::ShowBoss, so the player returns to an
    // up-to-date boss page.
    if (m_iEnterWay == FromRaidBoss) SendToServer(dravel::gsp::play::raidboss::CMainView());
    OnClose();
}
