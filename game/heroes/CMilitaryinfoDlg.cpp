/*
 * Fills a card with the stats, growth, bonds and stars of one catalogue entry, and moves to the
 * entries beside it. InitData() does all the drawing, both on opening and when the player steps
 * on. The dialog remembers the entry's index instead of a pointer, and the two step buttons ask
 * CTujianDlg for the entry with that index and then for its neighbour.
 */
#include "game/heroes/CMilitaryinfoDlg.h"

#include "config/item.h"
#include "game/heroes/CTujianDlg.h"
#include "game/heroes/HeroViews.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/ItemCells.h"
#include "GUI/include/elements/RichEditbox.h"
#include "util/StringCover.h"

using dravel::gsp::item::cheroconfig;

namespace {

constexpr const char* Previous = "militaryinfo/headback/e";
constexpr const char* Next = "militaryinfo/mid/energy";
constexpr const char* Relations = "militaryinfo/bot/zhi/meet";

// Each row ties a window to a stat and to the config field with that stat's growth, so ShowStats()
// handles all five alike. A value and its growth must stay in the same row.
constexpr struct {
    const char* window;
    int BattleStats::*value;
    double cheroconfig::*growth;
} Stats[] = {{"militaryinfo/infoback/bingli", &BattleStats::army, &cheroconfig::armygrow},
             {"militaryinfo/infoback/gong", &BattleStats::attack, &cheroconfig::attagrow},
             {"militaryinfo/infoback/fang", &BattleStats::defend, &cheroconfig::denfgrow},
             {"militaryinfo/infoback/ji", &BattleStats::wisdom, &cheroconfig::wisegrow},
             {"militaryinfo/infoback/shi", &BattleStats::speed, &cheroconfig::speedgrow}};

}  // namespace

void CMilitaryinfoDlg::OnCreate() {
    CDialog::OnCreate();
    ShowStatusBar(false);
    // The windows are numbered from 1 and the array from 0, so m_stars[0] is "star1" and
    // m_stars[2] is "star3".
    for (size_t i = 0; i < m_stars.size(); ++i)
        m_stars[i] = Child("militaryinfo/background/di/star" + std::to_string(i + 1));
    ShowStars(m_stars, 0);
    OnClick(Previous, &CMilitaryinfoDlg::HandleMilitaryinfo_mid_evolutionBtnClicked);
    OnClick(Next, &CMilitaryinfoDlg::HandleMilitaryinfo_mid_energyBtnClicked);
    CountEachTap(FindChild(Previous));
    CountEachTap(FindChild(Next));
    OnClick("militaryinfo/background/di/out",
            &CMilitaryinfoDlg::HandleMilitaryinfo_mid_leaveBtnClicked);
    Child("militaryinfo/bot")->setAlwaysOnTop(true);
    Child(Relations)->deactivate();
}

void CMilitaryinfoDlg::InitData(STujianItemInfo* info) {
    // A null entry leaves the present card as it is. The step buttons rely on this when their
    // lookup finds nothing.
    if (!info) return;
    // The stars of the previous entry are cleared at once, because the new ones are drawn only at
    // the very end by ShowQuality().
    ShowStars(m_stars, 0);
    // Stored before the check of the config, so that the step buttons continue from this entry
    // even when its hero can't be drawn.
    m_index = info->index;
    CHero& hero = info->hero;
    if (!hero.GetConfig()) return;
    // The hero's colour depends on the role's camp. For a hero of another camp, the colour decides
    // which bonds are shown.
    hero.m_nBaseColor = MainRole().getColorWithCamp(hero.getCamp(), hero.m_nColor);

    Child("militaryinfo/flag/name")->setText(hero.m_strName);
    ShowPortrait(Child("militaryinfo/headback"), Child("militaryinformation/case/headback/role"),
                 hero);
    ShowLevel(Child("militaryinfo/infoback/level"), Child("militaryinfo/infoback/grow"), hero, 1);
    ShowStats(hero);
    if (!HasBoundSkill(hero)) return;

    Child("militaryinfo/bot/zhi/introduction")->setText(hero.m_strDescribe);
    ShowRelations(Child<GUI::RichEditbox>(Relations), hero);
    // The neighbours wrap round at both ends of the list, so the first and the last entry also
    // have one on each side.
    Child(Previous)->setEnabled(CTujianDlg::GetPreviousInfo(info) != nullptr);
    Child(Next)->setEnabled(CTujianDlg::GetNextInfo(info) != nullptr);
    ShowQuality(hero);
}

void CMilitaryinfoDlg::ShowStats(const CHero& hero) {
    const BattleStats stats = hero.GetStats();
    for (const auto& stat : Stats) {
        GUI::Window* const window = FindChild(stat.window);
        // The number has to be written before the growth, which is appended to it in green after a
        // plus sign.
        SetNumber(window, stats.*stat.value);
        AddColorTextToWnd(window, L"+" + StringCover::NumTowstring(hero.GetConfig()->*stat.growth),
                          TextGreen);
    }
}

// The colour depends on the hero's camp and on the role's camp. For a hero of another camp, this
// colour also decides the number of stars.
void CMilitaryinfoDlg::ShowQuality(CHero& hero) {
    const int color = MainRole().getColorWithCamp(hero.getCamp(), hero.m_nColor);
    SetColorsetToWindow(Child("militaryinfo/nameback/color"), color);
    // The hero is the catalogue's own entry and not a copy, so the new colour stays with it. It
    // must be set before the stars are counted, since GetHeroStarNum() receives this hero.
    if (hero.getCamp() != MainRole().GetRoleDetail().camp) hero.m_nColor = color;
    ShowStars(m_stars, MainRole().GetHeroStarNum(&hero));
}

void CMilitaryinfoDlg::HandleMilitaryinfo_mid_evolutionBtnClicked() {
    // A null from the lookup passes through GetPreviousInfo() to InitData(), which then does
    // nothing.
    InitData(CTujianDlg::GetPreviousInfo(CTujianDlg::FindInfo(m_index)));
}

void CMilitaryinfoDlg::HandleMilitaryinfo_mid_energyBtnClicked() {
    InitData(CTujianDlg::GetNextInfo(CTujianDlg::FindInfo(m_index)));
}

void CMilitaryinfoDlg::HandleMilitaryinfo_mid_leaveBtnClicked() {
    Show(&CTujianDlg::Init);
}
