/*
 * Lists the contents of a pack, one row for each entry of its m_vecItemIcons. ShowPack() opens the
 * dialog and initWithItem() fills it, reading the pack only during that call.
 */
#include "game/home/shared/CShowItemsDlg.h"

#include "config/item.h"
#include "game/events/RewardCells.h"
#include "game/home/shared/Screens.h"
#include "GUI/include/elements/ItemCell.h"

using namespace dravel::gsp;

namespace {

class CShowItemsUnit : public PaneItemUnit {
public:
    // The constructor fills the row's windows itself, so the layout has to be loaded at once.
    CShowItemsUnit(int64_t index, const CItem::SItemIcons& content)
        : PaneItemUnit(index, "exchangeitem.layout", true) {
        const auto& [itemId, count] = content;
        Child("exchangeitem/buy")->hide();
        const item::citemattr* const record = FindItemRecord(itemId);
        // An unknown id leaves the row with the layout's own texts.
        if (!record) return;
        auto* const cell = Child<GUI::ItemCell>("exchangeitem/item");
        Child("exchangeitem/name")->setText(ShowReward(cell, itemId, record->color, count).name);
        Child("exchangeitem/name11")->setText(DescribeItem(*record, count));
        Child("exchangeitem/time")->hide();
        Child("exchangeitem/item/vip")->hide();
    }
};

}  // namespace

void CShowItemsDlg::ShowPack(const CItem& pack) {
    Show(&CShowItemsDlg::initWithItem, &pack);
}

void CShowItemsDlg::OnCreate() {
    CDialog::OnCreate();
    m_list.SetPane(Child("email/emailcase/case/msglist"));
    OnClick("email/case/closebtn", &CShowItemsDlg::HandleCloseBtn);
}

void CShowItemsDlg::initWithItem(const CItem* pack) {
    // Switching the flag off and on moves the window in front, as KeepInFront() does.
    GetWindow()->setAlwaysOnTop(false);
    GetWindow()->setAlwaysOnTop(true);
    if (!pack || pack->m_vecItemIcons.empty()) return OnClose();
    // Without this, a second pack would be added below the first.
    m_list.ClearPane();
    m_list.Fill<CShowItemsUnit>(pack->m_vecItemIcons);
}
