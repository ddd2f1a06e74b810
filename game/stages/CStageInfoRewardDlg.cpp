/*
 * Fills a small page with the money, the experience and at most two items of a sweep. OnCreate()
 * closes the dialogs of the battle before its own windows are built, and InitData() then writes
 * the numbers and pairs the items with the cells in order. Items after the second are not shown.
 */
#include "game/stages/CStageInfoRewardDlg.h"

#include "config/item.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/stages/CStageInfoShowDlg.h"
#include "game/stages/CStageInfoShowExpDlg.h"
#include "game/stages/StageParts.h"
#include "GUI/include/Window.h"
#include "protocols/Fight.h"

using namespace dravel::gsp;

namespace {

constexpr int DropCells = 2;

void ShowFind(const DropCell& cell, const fight::MopUpItem& find) {
    // An id below 1 stands for no item. The caller has hidden the cell, and it stays hidden.
    if (find.itemId < 1) return;
    const item::citemattr& record = item::GetcitemattrTableInstance().getRecorder(find.itemId);
    // A negative kind passes 0 instead of the item's count.
    cell.Show(record.name, record.icon, MainRole().getColorWithCamp(record.camp, record.color),
              find.kind < 0 ? 0 : find.count);
}

}  // namespace

void CStageInfoRewardDlg::OnCreate() {
    CStageInfoShowDlg::CloseDialog();
    CStageInfoShowExpDlg::CloseDialog();
    CDialog::OnCreate();
    OnClick("stageimageexp/list/reload", &CStageInfoRewardDlg::OnClose);
    Child("createcopylevelitem/list")->setClippedByParent(true);
    Child("createcopylevelitem/list/exp")->show();
}

void CStageInfoRewardDlg::InitData(const std::list<fight::MopUpItem>& items, int money, int exp) {
    SetNumber(Child("createcopylevelitem/list/exp"), exp);
    SetNumber(Child("createcopylevelitem/list/yinliang"), money);
    Child("createcopylevelitem/list/guankaname")->setText(L"扫荡奖励");
    auto find = items.begin();
    for (int number = 1; number <= DropCells; ++number) {
        const DropCell cell(Child("createcopylevelitem/list"), number);
        cell.Hide();
        // The iterator moves on even if ShowFind() shows nothing, so the second item stays in the
        // second cell.
        if (find != items.end()) ShowFind(cell, *find++);
    }
}
