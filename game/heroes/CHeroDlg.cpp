/*
 * Shows heroes, souls or the soul shop in one list, depending on the selected tab. Selecting a tab
 * calls its Init method, which goes through BeginTab to empty the list and the queue, then puts
 * the objects to show into m_waiting. The frame event calls run, which turns queued objects into
 * rows. Changes to heroes or items call the same Init methods, and BeginTab makes these do nothing
 * while another tab is selected.
 */
#include "game/heroes/CHeroDlg.h"

#include "game/heroes/CHeroInfoDlg.h"
#include "game/heroes/CHeroSelectDlg.h"
#include "game/heroes/CHeroUpgradeDlg.h"
#include "game/heroes/CHeroXiulianDlg.h"
#include "game/home/shared/MainPackItemUnit.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/GroupButton.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/Attr.h"
#include "util/MessageText.h"

using namespace dravel::gsp;

namespace {

constexpr const char* List = "military/case/militarylist";
constexpr const char* Info = "military/case/info";
constexpr const char* NoSouls = "military/case/none";
constexpr int SummonMessage = 37;
constexpr int SoulsMessage = 111;
constexpr int AdviceMessage = 113;

// A row with a hero, or with the souls that summon one.
class HeroItemUnit : public PaneBaseObjectUnit {
public:
    HeroItemUnit(const CBaseObject* object, int64_t index)
        : PaneBaseObjectUnit(index, object, "militaryitem.layout") {}

    void InitSelf() override {
        if (!GetObject()) return;
        PaneBaseObjectUnit::InitSelf();
        // Only a hero with a place in the troop gets a text here, so the layout's own text is
        // cleared for the others.
        Child("militaryitem/already")->setText("");
        if (const auto* hero = GetObject<CHero>(); hero && hero->GetConfig()) ShowHero(*hero);
        if (const auto* souls = GetObject<CSoulItem>()) ShowSouls(*souls);
    }

private:
    void ShowHero(const CHero& hero) {
        ShowCampIcon(Child("militaryitem/zhenying"), hero.getCamp());
        Child("militaryitem/name")->setText(hero.m_strName);
        SetColorsetToWindow(Child("militaryitem/pinzhi"), hero.m_nColor);
        ShowEvolution(Child("militaryitem/level"), hero);
        SetNumber(Child("militaryitem/percent"), hero.getLevel());
        SetNumber(Child("militaryitem/score"), hero.getScore());
        SetItemCellAttr(Child<GUI::ItemCell>("militaryitem/item"), &hero);
        // The vice place is tested first and wins if both lookups find the hero.
        if (MainRole().GetViceHeroPosByKey(hero.m_nKey) >= 0)
            SetMessage(Child("militaryitem/already"), ViceHeroMessage);
        else if (MainRole().GetHeroPosInTroopList(hero.m_nKey) >= 0)
            SetMessage(Child("militaryitem/already"), InTroopMessage);
        Child("militaryitem/casting")->setEnabled(HasSecondCopy(hero));

        OnClick("militaryitem/item", &HeroItemUnit::HandleHeadCellClicked);
        OnClick("militaryitem/casting", &HeroItemUnit::HandleJinhuaBtnClicked);
        // In a row of souls the same button summons the hero instead; ShowSouls gives it another
        // text and handler.
        OnClick("militaryitem/strong", &HeroItemUnit::HandlePeiyangBtnClicked);
    }

    void ShowSouls(const CSoulItem& souls) {
        Child("militaryitem/name")->setText(souls.m_strName);
        SetColorsetToWindow(Child("militaryitem/pinzhi"), souls.m_nColor);
        auto* const cell = Child<GUI::ItemCell>("militaryitem/item");
        ShowHead(cell, souls.m_nHeroID, souls.m_nColor);
        cell->SetTextUnit(std::to_string(souls.m_nNum), GUI::ItemCellTextBottomRight, TextWhite);
        ShowSoulWorth(Child("militaryitem/score1"), souls);
        for (const char* name :
             {"militaryitem/score", "militaryitem/casting", "militaryitem/percent"})
            Child(name)->hide();
        ShowNote("militaryitem/kind", true);

        GUI::Window* const summon = Child("militaryitem/strong");
        SetMessage(summon, SummonMessage);
        // Having exactly the needed number is enough: with 30 needed, 30 souls enable the button
        // and 29 do not.
        summon->setEnabled(souls.m_nNum >= souls.m_nNeedNum);
        OnClick(summon, &HeroItemUnit::HandleSummonClicked);
    }

    void HandleHeadCellClicked() {
        // The last argument is the kind of draw that brought the hero; a hero opened from the list
        // has none, hence -1.
        if (const auto* hero = GetObject<CHero>())
            Show(&CHeroInfoDlg::InitData, hero, CHeroInfoDlg::FromList, -1);
    }

    void HandleJinhuaBtnClicked() {
        if (const auto* hero = GetObject<CHero>(); hero && PassGate(Feature::Evolution))
            Show(&CHeroUpgradeDlg::InitData, hero, nullptr);
    }

    void HandlePeiyangBtnClicked() {
        if (const auto* hero = GetObject<CHero>(); hero && PassGate(Feature::Cultivation))
            Show(&CHeroXiulianDlg::InitData, hero);
    }

    void HandleSummonClicked() {
        hero::CSummonHero request;
        request.itemKey = GetKey();
        if (GetObject()) SendAndWait<hero::SSummonHero>(request);
    }
};

}  // namespace

void CHeroDlg::OnCreate() {
    // In the order of the enum Tab, whose values are used as index, as window ID and as index into
    // Fill.
    static constexpr const char* TabNames[] = {"military/all", "military/aron",
                                               "military/exchange"};
    CDialog::OnCreate();
    m_list.SetPane(Child(List));
    for (int tab = 0; tab < TabCount; ++tab) {
        m_tabs[tab] = MakeTab(Child<GUI::GroupButton>(TabNames[tab]), tab);
        On(m_tabs[tab], GUI::GroupButton::EventSelectStateChanged, &CHeroDlg::HandleSelectHeroType);
    }
    OnClick("military/case/sale", &CHeroDlg::HandleClickSale);
    On(MainRole().m_eventHeroChange, &CHeroDlg::InitHeroTab);
    On(MainRole().m_eventItemChange, &CHeroDlg::InitSoulTab);
    On(MainRole().m_eventFrame, &CHeroDlg::run);
    On<attr::SRefreshSoul>(&CHeroDlg::RefreshSoulNum);
    InitData();
}

void CHeroDlg::InitData() {
    ShowStatusBar(true);
    // If the tab is already selected, selecting it again would bring no change of state to react
    // to, so the list is filled directly. Otherwise the event leads to InitHeroTab through
    // HandleSelectHeroType.
    if (m_tabs[Heroes]->isSelected())
        InitHeroTab();
    else
        m_tabs[Heroes]->setSelected(true);
}

void CHeroDlg::ShowSoulTab() {
    m_tabs[Souls]->setSelected(true);
}

void CHeroDlg::HandleCreateEffectEnd() {
    if (GetWindow()) InitData();
}

void CHeroDlg::HandleSelectHeroType(const GUI::WindowEventArgs& e) {
    static constexpr void (CHeroDlg::*Fill[])() = {&CHeroDlg::InitHeroTab, &CHeroDlg::InitSoulTab,
                                                   &CHeroDlg::InitExchangeTab};
    if (e.window->getID() < TabCount) (this->*Fill[e.window->getID()])();
}

bool CHeroDlg::BeginTab(Tab tab) {
    // Must come before anything is changed, because the events for heroes and items arrive
    // whichever tab is open.
    if (!m_tabs[tab]->isSelected()) return false;
    // The soul shop uses this window for the number of souls, which RefreshSoulNum writes; the
    // advice would overwrite it.
    if (tab != Exchange) SetMessage(Child(Info), AdviceMessage);
    Child("military/case/sale")->setVisible(tab != Exchange);
    ShowNote(NoSouls, false);
    m_list.ClearPane();
    // Otherwise run would go on adding the previous tab's objects to the new list.
    m_waiting.Clear();
    return true;
}

void CHeroDlg::InitHeroTab() {
    if (BeginTab(Heroes)) m_waiting.Assign(MainRole().GetHeroColumn().GetHeroes());
}

void CHeroDlg::InitSoulTab() {
    if (!BeginTab(Souls)) return;
    if (const ItemColumn* bag = MainRole().getItemColumn(BagTypes::Souls))
        m_waiting.Assign(bag->GetItemsSortByColor(true));
    // Tests the queue and not the list, which is still empty until run is next called. A missing
    // bag leaves the queue empty too, so the note appears then as well.
    ShowNote(NoSouls, m_waiting.IsEmpty());
}

void CHeroDlg::InitExchangeTab() {
    RefreshSoulNum();
    if (BeginTab(Exchange))
        m_waiting.Assign(MainRole().GetShopItemColumn().GetItems(item::ShopTypes::Souls));
}

void CHeroDlg::RefreshSoulNum() {
    // The message about souls can arrive on any tab, and on the other two this window shows the
    // advice.
    if (!m_tabs[Exchange]->isSelected()) return;
    const std::wstring text = StringCover::getMessageString(
        SoulsMessage, std::to_wstring(MainRole().GetRoleDetail().soul));
    if (!text.empty()) Child(Info)->setText(text);
}

void CHeroDlg::run() {
    // Fills the list up to RowsAtOnce in one call, then adds a single row per call, since the size
    // is tested after each addition. If RowsAtOnce were 6, ten objects would give 6 rows in the
    // first frame and one in each of the next four.
    while (const CBaseObject* const object = m_waiting.Next()) {
        // Counting the rows already present keeps the index continuous from one frame to the next.
        const auto index = static_cast<int64_t>(m_list.GetUnits().size());
        // The type of the object picks the row, so run need not know which tab filled the queue.
        if (const auto* offer = dynamic_cast<const CShopItem*>(object))
            m_list.AddItemUnit(std::make_unique<MainPackItemUnit>(offer, index));
        else
            m_list.AddItemUnit(std::make_unique<HeroItemUnit>(object, index));
        if (m_list.GetUnits().size() >= RowQueue::RowsAtOnce) return;
    }
}

void CHeroDlg::HandleClickSale() {
    // BeginTab hides the sale button in the soul shop, so the other case is the heroes' tab.
    if (m_tabs[Souls]->isSelected())
        Show(&CHeroSelectDlg::InitSoulData, CHeroSelectDlg::SellSouls);
    else
        Show(&CHeroSelectDlg::InitData, CHeroSelectDlg::SellHeroes, nullptr, nullptr);
}

void CHeroDlg::SetScrollablePaneByKey(int key) {
    ScrollToKey(m_list, key);
}
