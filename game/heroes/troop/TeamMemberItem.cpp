/*
 * Builds the rows of both hero lists and the list that holds them. Refresh() adds the troop's
 * heroes right away and queues the role's heroes, from which AddNext() takes one per call, so a
 * long list is built up bit by bit. A row keeps its choice only in its check box and reports each
 * change to the open dialog, which decides whether to accept it.
 */
#include "game/heroes/troop/TeamMemberItem.h"

#include <algorithm>

#include "game/heroes/troop/ChooseTeamLeaderDlg.h"
#include "game/heroes/troop/ChooseTeamMatesDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "GUI/include/elements/ButtonBase.h"
#include "GUI/include/elements/Checkbox.h"
#include "GUI/include/elements/ItemCell.h"

namespace {

constexpr const char* RowButton = "XuanZeDuiZhangItemButtonItem";
constexpr const char* CaptainFlag = "XuanZeDuiZhangItem/TLFlag";
constexpr int TroopEntries = 7, FightingPlaces = 5;

}  // namespace

TeamMemberItem::TeamMemberItem(const CHero& hero, int64_t index)
    : PaneBaseObjectUnit(index, &hero, "XuanZeDuiZhangItem.layout", true) {
    auto* const button = Child<GUI::ButtonBase>(RowButton);
    button->setMinScale(0.99F);
    button->setID(static_cast<uint32_t>(index));
    OnClick(button, &TeamMemberItem::HandleMemberClicked);

    m_box = Child<GUI::Checkbox>("XuanZeDuiZhangItem/checkbox");
    m_box->setID(static_cast<uint32_t>(index));
    // Disables the box of the first row, which is the captain's when place 0 of the troop is
    // filled.
    m_box->setEnabled(index != 0);
    On(m_box, GUI::Checkbox::EventCheckStateChanged, &TeamMemberItem::HandleOnCheckBoxClicked);
    Child(CaptainFlag)->hide();
    initObjects(hero);
}

void TeamMemberItem::initObjects(const CHero& hero) {
    const auto part = [this](const std::string& name) {
        return Child("XuanZeDuiZhangItem/" + name);
    };
    SetItemCellAttr(Child<GUI::ItemCell>("XuanZeDuiZhangItem/CardIcon"), &hero);
    SetColorsetToWindow(part("PinZhiIcon"), hero.m_nColor);
    part("name")->setText(hero.m_strName);
    part("CardLevel")->setAlwaysOnTop(true);
    // Only the first entry spells out std::pair: the type of the list is deduced from it, and the
    // braces of the others are converted to that type.
    for (const auto& [name, value] : {std::pair("ZhanDouLiScore", hero.getScore()),
                                      {"CardLevel", hero.getLevel()},
                                      {"Attack", hero.getAttack()},
                                      {"HP", hero.getArmy()},
                                      {"defence", hero.getDefend()},
                                      {"intelligent", hero.getWisdom()}})
        SetNumber(part(name), value);

    ShowEvolution(part("PinJieIcon"), hero);
    ShowStars({part("star1"), part("star2"), part("star3")}, MainRole().GetHeroStarNum(&hero));
}

bool TeamMemberItem::IsChecked() const {
    // A row without a window has no box to ask and counts as unchecked.
    return GetWindow() && m_box->isSelected();
}

void TeamMemberItem::SetChecked(bool checked) {
    if (GetWindow()) m_box->setSelected(checked);
}

void TeamMemberItem::MarkAsCaptain() {
    Child(RowButton)->setEnabled(false);
    Child(CaptainFlag)->show();
    Child(CaptainFlag)->setAlwaysOnTop(true);
}

void TeamMemberItem::HandleOnCheckBoxClicked() {
    if (ChooseTeamLeaderDlg* dialog = ChooseTeamLeaderDlg::m_sSingletonDlg)
        dialog->SetSelected(GetIndex());
    else
        IfOpen(&ChooseTeamMatesDlg::SetSelected, GetIndex());
}

void TeamMemberItem::HandleClicked() {
    IfOpen(&ChooseTeamLeaderDlg::SetSelected, GetIndex());
}

void TeamMatesItem::HandleClicked() {
    const ChooseTeamMatesDlg* dialog = ChooseTeamMatesDlg::m_sSingletonDlg;
    // A ticked row is cleared in any case. With 4 boxes ticked, checkIsSelectedable() is false, so
    // a tap on a fifth row leaves it unticked.
    SetChecked(!IsChecked() && dialog && dialog->checkIsSelectedable());
}

void TeamList::Refresh(GUI::Window* pane, Kind kind) {
    m_pane.ClearPane();
    m_pane.SetPane(pane);
    // Must be set before the first Add(), which picks the class of the row by it.
    m_kind = kind;
    m_shown.clear();
    CHeroColumn& heroes = MainRole().GetHeroColumn();
    for (int place = 0; place < TroopEntries; ++place) {
        const CHero* hero = heroes.GetHeroByKey(MainRole().GetHeroKeyInTroopListByPos(place));
        if (!hero) continue;
        TeamMemberItem& row = Add(*hero);
        if (place == 0)
            row.MarkAsCaptain();
        else if (kind == Mates)
            row.SetChecked(true);
    }
    // Heroes added above can turn up in the queue again; AddNext() filters them out.
    m_waiting.Assign(heroes.GetHeroes());
}

void TeamList::AddNext() {
    const auto* const hero = static_cast<const CHero*>(m_waiting.Next());
    if (!hero) return;
    const int place = MainRole().GetHeroPosInTroopList(hero->m_nKey);
    // A skipped hero uses up the call, so some frames add no row.
    if (place >= 0 && place < FightingPlaces) return;
    const auto shown = m_shown.find(hero->m_nID);
    // If id 12 is listed with colour 3, another hero 12 of colour 3 is dropped, while one of
    // colour 4 gets a row. Add() keeps the first colour on record, so later heroes are still
    // compared with 3.
    if (shown == m_shown.end() || shown->second != hero->m_nColor) Add(*hero);
}

TeamMemberItem& TeamList::Add(const CHero& hero) {
    // Rows are numbered 0, 1, 2 in the order in which they are added.
    const auto index = static_cast<int64_t>(m_pane.GetUnits().size());
    std::unique_ptr<TeamMemberItem> row = m_kind == Mates
                                              ? std::make_unique<TeamMatesItem>(hero, index)
                                              : std::make_unique<TeamMemberItem>(hero, index);
    // Taken before the move, which leaves the pointer empty. The row itself stays where it is,
    // owned by the pane from then on.
    TeamMemberItem& added = *row;
    m_pane.AddItemUnit(std::move(row));
    m_shown.emplace(hero.m_nID, hero.m_nColor);
    return added;
}

std::vector<TeamMemberItem*> TeamList::GetRows() const {
    std::vector<TeamMemberItem*> rows;
    for (const auto& unit : m_pane.GetUnits())
        rows.push_back(static_cast<TeamMemberItem*>(unit.get()));
    return rows;
}

int TeamList::CountChecked() const {
    const std::vector<TeamMemberItem*> rows = GetRows();
    return static_cast<int>(
        std::count_if(rows.begin(), rows.end(), [](const auto* row) { return row->IsChecked(); }));
}
