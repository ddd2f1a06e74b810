/*
 * Lists the role's equipment by tab, or its skills, with buttons in each row that lead to the
 * dialogs for details, improvement and recasting. OnCreate() prepares the list and the tabs,
 * InitData() picks the page, and Refresh() fills the list from the role's data. The chosen tab is
 * kept in MainRole() and not in the dialog, so a new dialog opens on it and a sale started here
 * uses it too.
 */
#include "game/heroes/equipment/CEquipDlg.h"

#include "game/heroes/equipment/CEquipCastDlg.h"
#include "game/heroes/equipment/CEquipSaleDlg.h"
#include "game/heroes/equipment/CEquipStrongDlg.h"
#include "game/heroes/equipment/CEquipTipsDlg.h"
#include "game/heroes/equipment/CSkillstrongDlg.h"
#include "game/heroes/equipment/Equipment.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "GUI/include/elements/GroupButton.h"

namespace {

constexpr const char* Tabs[] = {"equip/all", "equip/aron", "equip/clo", "equip/horse"};
constexpr int TabCount = std::size(Tabs);
constexpr const char* Info = "equip/case/info";
constexpr const char* Sale = "equip/background/title/d";
constexpr const char* List = "equip/case/equiplist";
constexpr int SkillsMessage = 47;

class EquipItemUnit : public EquipRowUnit {
public:
    EquipItemUnit(int64_t index, const CItem* item) : EquipRowUnit(index, item, "equipitem") {}

    void InitSelf() override {
        EquipRowUnit::InitSelf();
        Part("already")->setXPosition({0, 300});
        Part("already")->setWidth({0, 180});
        // Null for a skill, which cannot be recast. Its "strong" button is still shown, as it
        // leads to the skill's training.
        const auto* const piece = GetObject<CEquipItem>();
        Part("strong")->show();
        Part("casting")->setVisible(piece != nullptr);
        if (piece) {
            Part("strong")->setEnabled(CanEnhance(*piece));
            Part("casting")->setEnabled(CanRecast(*piece));
        }
        OnClick(Part("item"), &EquipItemUnit::ShowCard);
        OnClick(Part("strong"), &EquipItemUnit::Enhance);
        OnClick(Part("casting"), &EquipItemUnit::Recast);
    }

private:
    void ShowCard() {
        if (const CItem* item = GetObject<CItem>())
            Show(&CEquipTipsDlg::InitData, item, FromList, 0);
    }

    void Enhance() {
        // The kind of object is tested before PassGate(), so only the gate of the matching feature
        // is asked.
        if (GetObject<CEquipItem>() && PassGate(Feature::Enhancing))
            Show(&CEquipStrongDlg::InitData, GetKey(), FromList);
        if (GetObject<CSkillItem>() && PassGate(Feature::SkillTraining))
            Show(&CSkillstrongDlg::InitData, FromList, GetKey(), std::vector<int>(), 0);
    }

    void Recast() {
        // The 0 leaves the choice of the material to the recast dialog.
        if (GetObject() && PassGate(Feature::Recasting))
            Show(&CEquipCastDlg::InitData, GetKey(), 0, FromList);
    }
};

}  // namespace

void CEquipDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(true);
    // InitData() overwrites this text on the skills page and restores it from here for equipment.
    m_equipmentInfo = Child(Info)->getText();
    m_list.SetPane(Child(List));
    OnClick(Sale, [] {
        if (auto* sale = Show<CEquipSaleDlg>())
            sale->InitData(CEquipSaleDlg::Sell, MainRole().m_nEquipTab, 0, 0);
    });
    CreateTabs();
    OnceAFrame(MainRole().m_eventItemChange, &CEquipDlg::Refresh);
}

void CEquipDlg::CreateTabs() {
    for (int id = 0; id < TabCount; ++id) {
        auto* const tab = MakeTab(Child<GUI::GroupButton>(Tabs[id]), id);
        On(tab, GUI::GroupButton::EventSelectStateChanged, &CEquipDlg::HandleSelectTab);
    }
    // This comes after the handlers are connected and the list has its pane, because the selection
    // can call HandleSelectTab(), which clears the list. Refresh() does nothing then, as no page
    // is chosen yet.
    Child<GUI::GroupButton>(Tabs[MainRole().m_nEquipTab])->setSelected(true);
}

void CEquipDlg::HandleSelectTab(const GUI::WindowEventArgs& e) {
    MainRole().m_nEquipTab = static_cast<int>(e.window->getID());
    m_list.ClearPane();
    Refresh();
}

void CEquipDlg::InitData(Page page) {
    m_iPage = page;
    m_list.ClearPane();
    // Starts at 1: the first tab is left as it is on both pages.
    for (int id = 1; id < TabCount; ++id) Child(Tabs[id])->setVisible(page == Equipment);
    Child(Sale)->setVisible(page == Equipment);
    ShowNote("equip/title", page == Skills);
    if (page == Equipment)
        Child(Info)->setText(m_equipmentInfo);
    else
        SetMessage(Child(Info), SkillsMessage);
    Refresh();
}

void CEquipDlg::Refresh() {
    if (m_iPage == 0) return;
    m_list.Fill<EquipItemUnit>(m_iPage == Skills ? MainRole().GetItemsByBag(BagTypes::Skills)
                                                 : EquipmentOfTab(MainRole().m_nEquipTab));
}

void CEquipDlg::SetScrollablePaneByItemKey(int key) {
    ScrollToKey(m_list, key);
}
