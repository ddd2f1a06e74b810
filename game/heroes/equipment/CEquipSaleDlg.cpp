/*
 * Lets the player check items in a list and sells them, or hands the choice to the server or to
 * the dialog that asked for it. InitData() sets the mode, which decides the candidates, the
 * filter, how many rows can stay checked and what follows on leaving. Checking a row raises an
 * event that ends in SelectItem(), which may uncheck rows again. OK goes through SendChoice() and
 * OperClose(), and Cancel through OperClose() alone with an empty choice; after a sale the dialog
 * stays open.
 */
#include "game/heroes/equipment/CEquipSaleDlg.h"

#include <algorithm>

#include "game/events/shop/CExchangeDlg.h"
#include "game/heroes/equipment/CEquipCastDlg.h"
#include "game/heroes/equipment/CEquipTipsDlg.h"
#include "game/heroes/equipment/CSkillstrongDlg.h"
#include "game/heroes/equipment/Equipment.h"
#include "game/heroes/HeroViews.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/shell/CNetConnection.h"
#include "GUI/include/elements/Checkbox.h"
#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

constexpr int InUseMessage = 88;
constexpr int ValuableMessage = 207;
constexpr int HighestPlainColor = 3;

// The messages above the list. For a sale, the texts of the layout stay.
constexpr struct {
    CEquipSaleDlg::Mode mode;
    int title;
    int info;
} Headings[] = {{CEquipSaleDlg::Wear, 28, 29},
                {CEquipSaleDlg::RecastMaterial, 30, 31},
                {CEquipSaleDlg::CarrySkill, 32, 33},
                {CEquipSaleDlg::SkillMaterials, 32, 33},
                {CEquipSaleDlg::HeroSkillMaterials, 32, 33},
                {CEquipSaleDlg::Trade, 264, 265}};

bool Holds(const std::vector<int>& numbers, int number) {
    return std::find(numbers.begin(), numbers.end(), number) != numbers.end();
}

// A skill fails the cast, so its colour alone decides. A piece of colour 4 is valuable, and so is
// one of colour 3 that has been refined.
bool IsValuable(const CItem& item) {
    const auto* const piece = dynamic_cast<const CEquipItem*>(&item);
    return item.m_nColor > HighestPlainColor || (piece && piece->m_nRefine != 0);
}

}  // namespace

// A row whose windows are not loaded yet counts as unchecked.
class EquipSaleItemUnit : public EquipRowUnit {
public:
    EquipSaleItemUnit(int64_t index, const CItem* item)
        : EquipRowUnit(index, item, "equipsaleitem") {}

    void InitSelf() override {
        EquipRowUnit::InitSelf();
        On(Box(), GUI::Checkbox::EventCheckStateChanged, [this] {
            // Unchecking raises the event too but stops here, so SelectItem() can uncheck rows
            // without being called again.
            if (IsChecked()) IfOpen(&CEquipSaleDlg::SelectItem, *this);
        });
        OnClick(Part("item"), [this] {
            if (const CItem* item = GetObject<CItem>())
                Show(&CEquipTipsDlg::InitData, item, ViewOnly, 0);
        });
        OnClick(GetWindow(), [this] { SetChecked(!IsChecked()); });
    }

    // A row also counts as unchecked when the role no longer has its item, so the object of a
    // checked row can be used without a test for null.
    bool IsChecked() const { return GetWindow() && Box()->isSelected() && GetObject(); }
    void SetChecked(bool checked) {
        if (GetWindow()) Box()->setSelected(checked);
    }

private:
    GUI::Checkbox* Box() const { return Child<GUI::Checkbox>("equipsaleitem/check"); }
};

void CEquipSaleDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(true);
    m_list.SetPane(Child("equipsale/case/equiplist"));
    OnClick("equipsale/sure", &CEquipSaleDlg::HandleOkBtnClicked);
    OnClick("equipsale/cansel", [this] { OperClose({}); });
    OnceAFrame(MainRole().m_eventItemChange, &CEquipSaleDlg::RefreshData);
}

// `value` is the tab for Sell, the position for Wear, the bag for Trade, the place from 0 for
// CarrySkill, and the key of the item in question for RecastMaterial and SkillMaterials. `partner`
// is the hero's key for Wear and CarrySkill, the trade's id for Trade, and for the choice of
// materials the enter way, which goes back to the calling dialog. `extra` is only handed back to
// the skill dialog.
void CEquipSaleDlg::InitData(Mode mode, int value, int partner, int extra,
                             const std::vector<int>& baseIds) {
    m_iEnterWay = m_iMode = mode;
    m_iValue = value;
    m_iPartner = partner;
    m_iExtra = extra;
    m_vecBaseIds = baseIds;
    for (const auto& heading : Headings) {
        if (heading.mode != mode) continue;
        SetMessage(Child("equipsale/all"), heading.title);
        SetMessage(Child("equipsale/case/info"), heading.info);
    }
    m_list.ClearPane();
    RefreshData();
}

bool CEquipSaleDlg::ChoosesMaterials() const {
    return m_iMode == SkillMaterials || m_iMode == HeroSkillMaterials;
}

// --- The list

void CEquipSaleDlg::RefreshData() {
    std::vector<CItem*> items = GetCandidates();
    items.erase(std::remove_if(items.begin(), items.end(),
                               [this](const CItem* item) { return !IsListed(*item); }),
                items.end());
    // The least valuable items come first when the player sells them, or uses them up to train a
    // skill.
    if (m_iMode == Sell || ChoosesMaterials()) std::reverse(items.begin(), items.end());
    m_list.Fill<EquipSaleItemUnit>(items);
}

std::vector<CItem*> CEquipSaleDlg::GetCandidates() const {
    const CMainRoleDataManager& role = MainRole();
    if (m_iMode == Sell) return EquipmentOfTab(m_iValue);
    if (m_iMode == Wear) return role.GetEquipItemsByPos(m_iValue);
    if (m_iMode == Trade) return role.GetItemsByBag(m_iValue);
    if (m_iMode == CarrySkill || ChoosesMaterials()) return role.GetItemsByBag(BagTypes::Skills);
    const CItem* const recast = role.GetItemByKey(BagTypes::Equipment, m_iValue);
    // If the piece to be recast is gone, the list is empty.
    if (m_iMode != RecastMaterial || !recast) return {};
    return role.GetItemsByBaseID(BagTypes::Equipment, recast->m_nID);
}

bool CEquipSaleDlg::IsListed(const CItem& item) const {
    if (item.m_nBag != BagTypes::Equipment && item.m_nBag != BagTypes::Skills) return false;
    switch (m_iMode) {
        case RecastMaterial:
            // A worn piece is still offered here; SelectItem() shows a tip for it but leaves it
            // checked.
            return item.m_nKey != m_iValue;
        case SkillMaterials:
            return item.m_nKey != m_iValue && !WearerKeyOf(item);
        case Sell:
        case HeroSkillMaterials:
            return !WearerKeyOf(item);
        case Trade:
            // A skill can be traded while a hero carries it, but a piece of equipment cannot while
            // it is worn.
            return Holds(m_vecBaseIds, item.m_nID) &&
                   (item.m_nBag == BagTypes::Skills || !WearerKeyOf(item));
        case CarrySkill:
            // A skill that the hero carries already can change places with another one, but cannot
            // fill a free place.
            return WearerKeyOf(item) != m_iPartner || !IsForFreePlace();
        default:
            return true;
    }
}

bool CEquipSaleDlg::IsForFreePlace() const {
    const auto& troops = MainRole().GetRoleDetail().troops;
    // For a hero with 2 skills, places 0 and 1 are taken and 2 is free. If no troop has the hero,
    // the place counts as free.
    return std::none_of(troops.begin(), troops.end(), [this](const Troop& troop) {
        return troop.heroKey == m_iPartner && static_cast<int>(troop.skillKeys.size()) > m_iValue;
    });
}

// --- Choosing items

std::vector<EquipSaleItemUnit*> CEquipSaleDlg::GetCheckedRows() const {
    std::vector<EquipSaleItemUnit*> checked;
    for (const auto& unit : m_list.GetUnits())
        if (auto& row = static_cast<EquipSaleItemUnit&>(*unit); row.IsChecked())
            checked.push_back(&row);
    return checked;
}

void CEquipSaleDlg::SelectItems(const std::vector<int>& keys) {
    const auto& rows = m_list.GetUnits();
    for (size_t i = 0; i < rows.size(); ++i) {
        auto& row = static_cast<EquipSaleItemUnit&>(*rows[i]);
        if (!Holds(keys, row.GetKey())) continue;
        // SetChecked() does nothing for a row without windows, so the list is first shown as far
        // as this row.
        m_list.ShowUpTo(i);
        row.SetChecked(true);
    }
}

void CEquipSaleDlg::SelectItem(EquipSaleItemUnit& row) {
    const CItem* const item = row.GetObject<CItem>();
    if (!item) return;
    if (WearerKeyOf(*item)) ShowTip(InUseMessage, {item->m_strName});
    if (m_iMode == Sell) {
        if (IsValuable(*item)) ShowTip(ValuableMessage, {item->m_strName});
    } else if (ChoosesMaterials()) {
        // The count includes the new row: with MostMaterials rows checked it may stay, and with
        // one more it is unchecked.
        if (GetCheckedRows().size() > CSkillstrongDlg::MostMaterials) row.SetChecked(false);
    } else {
        // These modes take a single item, so the new row replaces the one checked before.
        for (EquipSaleItemUnit* other : GetCheckedRows()) other->SetChecked(other == &row);
    }
}

// --- Leaving the dialog

void CEquipSaleDlg::HandleOkBtnClicked() {
    if (m_iMode == Sell) return SellChecked();
    std::vector<int> chosen;
    for (const EquipSaleItemUnit* row : GetCheckedRows()) chosen.push_back(row->GetKey());
    // One key is enough, as SelectItem() leaves only one row checked in the modes for which
    // SendChoice() has a request. Materials pass through it without one and reach their dialog in
    // OperClose().
    if (!chosen.empty()) SendChoice(chosen.front());
    OperClose(chosen);
}

void CEquipSaleDlg::SellChecked() const {
    item::CSellItem request;
    request.bag = BagTypes::Equipment;
    // A checked row sells its whole stack.
    for (const EquipSaleItemUnit* row : GetCheckedRows())
        request.items[row->GetKey()] = row->GetObject()->m_nNum;
    if (!request.items.empty()) SendAndWait(request);
}

// The server counts places from 1.
void CEquipSaleDlg::SendChoice(int key) const {
    // A position of -1 becomes 0, and the tests below then send nothing for a hero outside the
    // troop. For a trade, m_iPartner is not a hero and the place is not used.
    const auto place = static_cast<uint8_t>(MainRole().GetHeroPosInTroopList(m_iPartner) + 1);
    if (m_iMode == Wear && place > 0) {
        hero::CSwitchEquip request;
        request.place = place;
        request.itemKey = key;
        SendToServer(request);
    } else if (m_iMode == CarrySkill && place > 0) {
        hero::CSwitchSkill request;
        request.place = place;
        request.slot = static_cast<uint8_t>(m_iValue + 1);
        request.itemKey = key;
        SendToServer(request);
    } else if (m_iMode == Trade) {
        item::CRequestTradeItem request;
        request.tradeId = m_iPartner;
        request.bag = static_cast<int8_t>(m_iValue);
        request.itemKey = key;
        SendAndWait(request);
    }
}

void CEquipSaleDlg::OperClose(const std::vector<int>& chosen) {
    OnClose();
    if (m_iMode == Sell) ReturnToEquipList();
    if (m_iMode == Wear || m_iMode == CarrySkill) ReturnToLineup(m_iPartner);
    // After Cancel, the recast dialog gets the key 0 and looks for a spare piece itself.
    if (m_iMode == RecastMaterial)
        Show(&CEquipCastDlg::InitData, m_iValue, chosen.empty() ? 0 : chosen.front(), m_iPartner);
    if (ChoosesMaterials())
        Show(&CSkillstrongDlg::InitData, m_iPartner, m_iValue, chosen, m_iExtra);
    if (m_iMode == Trade) Show(&CExchangeDlg::Init);
}
