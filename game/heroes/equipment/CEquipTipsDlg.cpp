/*
 * Fills a card with an item's general data, then with the rows and buttons that suit equipment or
 * a skill. InitData() decides whether the item is a hero's own skill, and from then on FindItem()
 * is the one way to reach it. Item and hero changes run Refresh(), which closes the card once the
 * item cannot be found. The buttons pass the item's key and the way in to the next dialog, so that
 * it can lead back to the right screen.
 */
#include "game/heroes/equipment/CEquipTipsDlg.h"

#include "config/item.h"
#include "game/heroes/equipment/CEquipCastDlg.h"
#include "game/heroes/equipment/CEquipSaleDlg.h"
#include "game/heroes/equipment/CEquipStrongDlg.h"
#include "game/heroes/equipment/CSkillstrongDlg.h"
#include "game/heroes/equipment/Equipment.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "game/role/MainRoleDataAdapter.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/elements/ItemCell.h"

namespace {

constexpr const char* Cell = "equiptips/item";
constexpr const char* Enhance = "equiptips/strong";
constexpr const char* Recast = "equiptips/strong1";
constexpr const char* Change = "equiptips/change";
constexpr const char* Drop = "equiptips/drop";
constexpr int RowCount = 4;
constexpr int HighestSkillGrade = 10;

std::string RowIcon(int row) {
    return "equiptips/skill" + std::to_string(row + 1);
}

std::string RowValue(int row) {
    return "equiptips/skillname" + std::to_string(row + 1);
}

}  // namespace

CEquipTipsDlg::CEquipTipsDlg() {
    m_iStyle = 0;
    m_bShowDropEffect = false;
}

void CEquipTipsDlg::OnCreate() {
    CDialog::OnCreate();
    Child(Cell)->getParent()->setAlwaysOnTop(true);
    Child(Drop)->setVisible(!MainRoleDataAdapter::IsShieldedState());
    OnClick(Enhance, &CEquipTipsDlg::HandleStrongBtnClicked);
    OnClick(Recast, &CEquipTipsDlg::HandleCastBtnClicked);
    OnClick(Change, &CEquipTipsDlg::HandleChangeBtnClicked);
    OnClick("equiptips/cast", &CEquipTipsDlg::OnClose);
    // Both events matter, because FindItem() reads either an item or the skill of a hero.
    On(MainRole().m_eventItemChange, &CEquipTipsDlg::Refresh);
    On(MainRole().m_eventHeroChange, &CEquipTipsDlg::Refresh);
}

void CEquipTipsDlg::InitData(const CItem* item, EquipEnterWay way, int extra) {
    m_iEnterWay = way;
    m_iExtra = extra;
    // Without an item this stays false, and Refresh() then ignores later events instead of closing
    // the dialog.
    m_hasItem = item;
    m_item = item;
    // The dialog can be filled again for another item, so the previous owner must not remain:
    // FindItem() would prefer its skill to the new item.
    m_owner = nullptr;
    if (!item) return;
    // A hero's own skill carries the hero's key. Comparing the pointers as well rules out other
    // items whose key merely equals that of some hero.
    const CHero* const hero = MainRole().GetHeroColumn().GetHeroByKey(item->m_nKey);
    if (hero && hero->GetBindSkill() == item) m_owner = hero;
    Refresh();
}

const CItem* CEquipTipsDlg::FindItem() const {
    const CHero* const owner = m_owner.get();
    // The skill is read from the hero on each call, so a skill object that has been replaced is
    // picked up.
    return owner ? owner->GetBindSkill() : m_item.get();
}

// --- What the dialog shows

void CEquipTipsDlg::Refresh() {
    if (!m_hasItem) return;
    const CItem* const item = FindItem();
    if (!item) return OnClose();
    Child<GUI::ItemCell>(Cell)->SetImage(CIconManager::GetInstance()->GetIconByID(item->m_nIcon));
    Child("equiptips/name")->setText(item->m_strName);
    SetColorsetToWindow(Child("equiptips/color"), item->m_nColor);
    SetNumber(Child("equiptips/pingfen"), item->m_nScore);
    Child("equiptips/name6")->setText(item->m_strDescribe);
    Child(Drop)->setText(item->m_strDrop);
    SetNumber(Child("equiptips/level"), LevelOf(*item));
    SetGradeImageToWindow(Child("equiptips/step"), item);
    // The functions below show only the rows they fill, so rows left from an earlier item must be
    // hidden first.
    for (int row = 0; row < RowCount; ++row) {
        Child(RowIcon(row))->hide();
        Child(RowValue(row))->hide();
    }
    Child(Change)->setEnabled(m_iEnterWay == FromLineup);
    if (const auto* piece = dynamic_cast<const CEquipItem*>(item)) RefreshEquipItemInfo(*piece);
    if (const auto* skill = dynamic_cast<const CSkillItem*>(item)) RefreshSkillItemInfo(*skill);
}

void CEquipTipsDlg::RefreshEquipItemInfo(const CEquipItem& piece) {
    constexpr const char* Kinds[] = {"qi", "fu", "ma"};
    // Positions 1 to 3 become indexes 0 to 2. Position 0 gives -1, which turns into a huge size_t,
    // fails the check and leaves the image alone.
    const auto kind = static_cast<size_t>(piece.m_nPosition - 1);
    if (kind < std::size(Kinds)) ShowKind(Kinds[kind]);
    int row = 0;
    for (const Attribute& attribute : Attributes) {
        const int value = piece.m_stats.*attribute.value;
        // Takes the first four non-zero values in the order of Attributes; row moves on only when
        // a value is shown, so no gaps appear.
        if (value != 0 && row < RowCount) ShowRow(row++, attribute.label, std::to_string(value));
    }
    Child(Enhance)->setEnabled(m_iEnterWay != ViewOnly && CanEnhance(piece));
    Child(Recast)->setEnabled(m_iEnterWay != ViewOnly && CanRecast(piece));
    // RefreshSkillItemInfo() hides this button, so it has to be shown again for equipment.
    Child(Recast)->show();
}

void CEquipTipsDlg::RefreshSkillItemInfo(const CSkillItem& skill) {
    ShowKind("ji");
    ShowRow(0, SkillEffectLabel, EffectTextOf(skill));
    const auto& record = dravel::gsp::item::GetcskillconfigTableInstance().getRecorder(skill.m_nID);
    // Entry row - 1 names the attribute whose percentage is in m_nJingPercent[row - 1]. Row 0
    // holds the skill's effect, so the three pairs fill rows 1 to 3, and only at grades 1 to 10.
    const int kinds[] = {record.jingattr1, record.jingattr2, record.jingattr3};
    if (skill.m_nRefine >= 1 && skill.m_nRefine <= HighestSkillGrade)
        for (int row = 1; row < RowCount; ++row)
            ShowRow(row, GetSkillAttrImgName(kinds[row - 1]),
                    std::to_string(skill.m_nJingPercent[row - 1]) + "%");
    // The range test depends on the order of the values in EquipEnterWay; a value inserted between
    // these two would enable the button as well.
    Child(Enhance)->setEnabled(m_iEnterWay >= FromList && m_iEnterWay <= FromOwnSkill);
    Child(Recast)->hide();
}

void CEquipTipsDlg::ShowKind(const char* image) {
    Child("equiptips/image")->setProperty("Image", GetImagesetPath("newcontrol13", image));
}

void CEquipTipsDlg::ShowRow(int row, const GUI::String& label, const GUI::String& value) {
    SetLabelImage(Child(RowIcon(row)), label);
    Child(RowIcon(row))->show();
    Child(RowValue(row))->setText(value);
    Child(RowValue(row))->show();
}

// --- The dialog's buttons

void CEquipTipsDlg::HandleStrongBtnClicked() {
    const CItem* const item = FindItem();
    const int way = m_iEnterWay;
    // A null item fails both casts and ends in the last branch, which leaves the dialog open. For
    // equipment and skills the card closes even when the gate or the way in prevents the next
    // dialog.
    if (dynamic_cast<const CEquipItem*>(item)) {
        if (PassGate(Feature::Enhancing) && (way == FromList || way == FromLineup))
            Show(&CEquipStrongDlg::InitData, item->m_nKey, way);
    } else if (dynamic_cast<const CSkillItem*>(item)) {
        // For a hero's own skill m_nKey is the hero's key, which is what CSkillstrongDlg expects
        // when the way is FromOwnSkill or FromHeroCard. The empty vector means that no materials
        // are chosen yet.
        if (PassGate(Feature::SkillTraining) && way >= FromList && way <= FromHeroCard)
            Show(&CSkillstrongDlg::InitData, way, item->m_nKey, std::vector<int>(),
                 way == FromHeroCard ? m_iExtra : 0);
    } else {
        return;
    }
    OnClose();
}

void CEquipTipsDlg::HandleCastBtnClicked() {
    const auto* const piece = dynamic_cast<const CEquipItem*>(FindItem());
    if (!piece) return;
    if (PassGate(Feature::Recasting) && (m_iEnterWay == FromList || m_iEnterWay == FromLineup))
        Show(&CEquipCastDlg::InitData, piece->m_nKey, 0, m_iEnterWay);
    OnClose();
}

void CEquipTipsDlg::HandleChangeBtnClicked() {
    const CItem* const item = FindItem();
    const int wearer = item ? WearerKeyOf(*item) : 0;
    if (wearer == 0) return;
    const auto* const piece = dynamic_cast<const CEquipItem*>(item);
    // The chooser wants a different number for each mode: the kind of equipment for Wear, the
    // place among the troop's skills for CarrySkill. It is worked out before OnClose(), while the
    // item is still at hand.
    const int slot = piece ? piece->m_nPosition : MainRole().GetSkillPosInTroopList(item->m_nKey);
    OnClose();
    if (auto* chooser = Show<CEquipSaleDlg>())
        chooser->InitData(piece ? CEquipSaleDlg::Wear : CEquipSaleDlg::CarrySkill, slot, wearer, 0);
}
