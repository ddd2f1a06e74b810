/*
 * Fills windows with the data of heroes and souls, answers questions about a hero, and holds the
 * waiting rows of a list that is built over several frames. The free functions keep no state: they
 * work from their arguments, the config tables and MainRole(), and those that draw write straight
 * to the windows they are given. RowQueue is the exception, as it holds the objects still to be
 * shown.
 */
#include "game/heroes/HeroViews.h"

#include <algorithm>

#include "config/item.h"
#include "game/heroes/troop/CMyBattleHerosDlg.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/role/ItemCells.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/elements/ItemCell.h"
#include "GUI/include/elements/RichEditbox.h"
#include "GUI/include/PropertyHelper.h"
#include "util/Share.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

bool IsInLineup(const CHero& hero) {
    return MainRole().GetHeroPosInTroopList(hero.m_nKey) >= 0 ||
           MainRole().GetViceHeroPosByKey(hero.m_nKey) >= 0;
}

bool HasSecondCopy(const CHero& hero) {
    return MainRole().GetItemNumByBaseIDs({hero.m_nID}) > 1;
}

void ShowHead(GUI::ItemCell* cell, int heroId, int color) {
    const CellImage frame = GetItemFrameImage(color);
    cell->SetImage(CIconManager::GetInstance()->GetRoleHeadByID(heroId));
    cell->SetEquipColorImage(frame.imageset, frame.image);
}

void ShowEvolution(GUI::Window* mark, const CHero& hero) {
    mark->setVisible(hero.m_nEvolution > 0);
    SetGradeImageToWindow(mark, hero.m_nColor, hero.m_nEvolution);
}

void ShowSoulWorth(GUI::Window* window, const CSoulItem& souls) {
    constexpr int WorthMessage = 112;
    const int64_t each =
        item::GetccolorconfigTableInstance().getRecorder(souls.m_nColor).SoulOfferGrow;
    SetMessage(window, WorthMessage,
               {std::to_wstring(souls.m_nNeedNum), std::to_wstring(each * souls.m_nNum)});
}

void SetNeedAndStock(GUI::Window* window, int64_t need, int64_t stock) {
    window->setText(std::to_string(need) + "/" + std::to_string(stock));
}

void ShowPortrait(GUI::Window* backdrop, GUI::Window* figure, const CHero& hero) {
    SetBigHeroBackImagesetToWindow(backdrop, hero.getCamp());
    SetPicture(figure, CIconManager::GetInstance()->GetRoleBigByID(hero.m_nID));
}

// The copy of `count` falls by one for each star: 2 shows the first two and hides the third, and 0
// or less hides all three.
void ShowStars(const std::array<GUI::Window*, 3>& stars, int count) {
    for (GUI::Window* star : stars) star->setVisible(count-- > 0);
}

std::wstring GrowthText(const CHero& hero) {
    // Counting in thousandths and dividing by 10.0 keeps one decimal: 456 parts give 45.6.
    return StringCover::NumTowstring(partsOf(hero.getExtPro(), 1000) / 10.0) + L"%";
}

void ShowLevel(GUI::Window* level, GUI::Window* growth, const CHero& hero, int baseLevel) {
    const int extra = hero.getExtLevel();
    level->setText(std::to_string(baseLevel) + (extra > 0 ? "+" + std::to_string(extra) : ""));
    growth->setText(GrowthText(hero));
}

void ShowRelations(GUI::RichEditbox* box, const CHero& hero) {
    constexpr int LinesOfBox = 6;
    constexpr uint32_t ActiveColour = 0xFFFFE326;
    BattleStats stats;
    std::list<CHeroRelation> active;
    MainRole().GetHeroInfoInTroop(hero.m_nKey, -1, stats, active);
    const auto isActive = [&active](const CHeroRelation& relation) {
        return std::any_of(active.begin(), active.end(), [&](const CHeroRelation& other) {
            return other.index == relation.index;
        });
    };

    const std::vector<std::wstring> texts = hero.getRelationsDesc();
    const std::list<CHeroRelation> relations = hero.getRelations();
    box->Clear();
    // Blank lines centre the texts in the box: 2 texts get (6 - 2) / 2 = 2 of them, 5 texts get
    // none because the half is dropped, and with more than 6 the loop does not run.
    for (int blank = (LinesOfBox - int(texts.size())) / 2; blank > 0; --blank) {
        AppendRun(box, " ");  // gives the line its height
        box->AppendBreak();
    }
    auto relation = relations.begin();
    for (const std::wstring& text : texts) {
        // Texts and relations are paired by position. The end test comes first, so the iterator
        // does not move past the end, and texts beyond the last relation stay white.
        const bool holds = relation != relations.end() && isActive(*relation++);
        AppendRun(box, text, holds ? ActiveColour : TextWhite);
        box->AppendBreak();
    }
    box->Refresh();
    box->HandleTop();
}

bool HasBoundSkill(const CHero& hero) {
    // A skill that is not in the table is told by a record with the id -1.
    return item::GetcitemattrTableInstance().getRecorder(hero.GetConfig()->bindskill).id != -1;
}

void ReturnToLineup(int heroKey) {
    if (auto* lineup = Show(&CMyBattleHerosDlg::Init))
        lineup->SelectCell(lineup->GetCellOfHero(heroKey));
    ShowStatusBar(false);
}

void AddColorTextToWnd(GUI::Window* window, const GUI::String& text, uint32_t colour) {
    if (!window || text.empty()) return;
    const auto tag = [](const GUI::String& colours) { return "[colrect='" + colours + "']"; };
    // The old text gets a tag with the window's own colours, because the tag of the new colour is
    // to apply only to what follows it.
    window->setText(tag(window->getProperty("TextColours")) + window->getText() +
                    tag(GUI::PropertyHelper::colourRectToString(GUI::ColourRect(colour))) + text);
}

// Entries whose object is gone read as null and are dropped on the way. The pointer is taken
// before pop_front() destroys the entry.
CBaseObject* RowQueue::Next() {
    while (!m_waiting.empty()) {
        CBaseObject* const object = m_waiting.front().get();
        m_waiting.pop_front();
        if (object) return object;
    }
    return nullptr;
}
