/*
 * Shows one gain of the role on a card and moves the guide for new players along. The server's
 * message reaches ShowFirst(), which opens the card through InitData(). That tells heroes from
 * items by the base id, then looks the object up by key in the role's own lists, so the role must
 * hold it by then. Pressing the button closes the card and lets the main control dialog go on with
 * the guide.
 */
#include "game/home/shared/CItemrewardDlg.h"

#include "game/home/CMainControlDlg.h"
#include "game/home/shared/Guide.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "game/role/ItemIds.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

constexpr const char* Sure = "battlereward/sure";
constexpr const char* Title = "battlereward/case/title1";
constexpr const char* Cell = "battlereward/case/item";
constexpr const char* Name = "battlereward/case/itemname";
constexpr const char* Description = "battlereward/case/itemdescribe";

// The steps of the guide that point at this dialog's button, and the functions that start the steps
// after them.
constexpr struct {
    int step;
    void (CMainControlDlg::*next)();
} GuideSteps[] = {{GuideItemCard, &CMainControlDlg::ZhengzhanGuide},
                  {GuideRewardCard, &CMainControlDlg::fubenGuide}};

std::wstring DescriptionOf(const CItem& item) {
    // Fragments get a text built from their id and colour; other bags use the item's own
    // description.
    if (item.m_nBag != BagTypes::Fragments) return item.m_strDescribe;
    return DescribeFragment(item.m_strDescribe, item.m_nID, item.m_nColor);
}

void ShowFirst(const item::SShowAddItem& gains) {
    // The check must precede front(), which is undefined for an empty list. Of several gains, only
    // the first gets a card.
    if (gains.items.empty()) return;
    const item::ShowItemData& first = gains.items.front();
    Show(&CItemrewardDlg::InitData, first.itemKey, first.itemId, first.itemNum);
}

}  // namespace

CItemrewardDlg::CItemrewardDlg() {
    m_iStyle = 0;
    m_bShowDropEffect = false;
    m_bOpensByItself = true;
}

void CItemrewardDlg::OnCreate() {
    CDialog::OnCreate();
    FinishGuideStep();  // a step that points elsewhere would take the card's taps
    // Keeps the layout's title, because ShowHero() overwrites it and ShowItem() has to put it
    // back.
    m_itemTitle = Child(Title)->getText();
    OnClick(Sure, &CItemrewardDlg::HandleSureBtnClicked);
}

void CItemrewardDlg::InitData(int key, int baseId, int count) {
    // A hero's card returns here, so it starts no guide step.
    if (FamilyOf(baseId) == ItemFamily::Hero) return ShowHero(key);
    const int bag = CMainRoleDataManager::GetBagTypeByID(baseId);
    if (bag == -1) return OnClose();
    if (const CItem* item = MainRole().GetItemByKey(bag, key)) ShowItem(*item, count);
    for (const auto& guide : GuideSteps)
        if (IsGuideStepDue(guide.step)) StartGuideStep(guide.step, GetWindow(), Child(Sure));
}

void CItemrewardDlg::ShowHero(int key) {
    const CHero* const hero = MainRole().GetHeroColumn().GetHeroByKey(key);
    if (!hero) return;
    SetItemCellAttr(Child<GUI::ItemCell>(Cell), hero);
    Child(Name)->setText(hero->m_strName);
    Child(Description)->setText(hero->m_strDescribe);
    Child(Title)->setText(L"获得英雄");
}

void CItemrewardDlg::ShowItem(const CItem& item, int count) {
    auto* const cell = Child<GUI::ItemCell>(Cell);
    SetItemCellAttr(cell, &item);
    // A single piece shows no number: 1 gives an empty text, 5 gives "5".
    cell->SetTextUnit(count < 2 ? "" : std::to_string(count), GUI::ItemCellTextBottomRight,
                      0xFFFFFFFF);
    Child(Name)->setText(item.m_strName);
    Child(Description)->setText(DescriptionOf(item));
    Child(Title)->setText(m_itemTitle);
}

void CItemrewardDlg::HandleSureBtnClicked() {
    // Nothing after this call uses the card's own members.
    OnClose();
    for (const auto& guide : GuideSteps) {
        FinishGuideStepIfDue(guide.step);
        // Called for both rows on each press, whether or not FinishGuideStepIfDue() had a step to
        // finish.
        IfOpen(guide.next);
    }
}

std::vector<MessageBinding> BindRewardMessages() {
    return {onMessage<item::SShowAddItem>(ShowFirst)};
}
