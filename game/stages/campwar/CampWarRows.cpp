/*
 * Fills the rows of the camp war's rankings and of its exchange. Both kinds of ranking end in one
 * private constructor: a camp is first turned into a record of its leader that carries the camp's
 * rank and score, while a role is passed on as it is. That constructor fills the windows and
 * delegates the rank and the portrait to helpers. A row of the exchange looks up the offered item,
 * shows it with its price and sends a purchase request on a click.
 */
#include "game/stages/campwar/CampWarRows.h"

#include "config/game.h"
#include "config/item.h"
#include "game/events/RewardCells.h"
#include "game/home/shared/Screens.h"
#include "game/home/shared/Texts.h"
#include "game/home/shared/Widgets.h"
#include "game/role/CMainRoleDataManager.h"
#include "game/role/ItemCells.h"
#include "game/shell/CNetConnection.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CIconManager.h"
#include "GUI/include/elements/ItemCell.h"
#include "protocols/CampWar.h"

using namespace dravel::gsp;

namespace {

// Ranks 1 to 3 have a picture each; the ranks after them are shown as a number.
constexpr int MedalCount = 3;
constexpr int PriceMessage = 445;

// The camp's leader, with the rank and the score of the whole camp.
campwar::RoleRankInfo LeaderOf(const campwar::CampRankInfo& camp) {
    // The values are matched by position, so they must keep the order of the fields of
    // RoleRankInfo. The leader's id stands as the role's id, which makes the row's button show the
    // leader.
    return {camp.rank,         camp.leaderId, camp.leaderName, camp.camp,
            camp.leaderHeroId, camp.score,    camp.leaderLevel};
}

}  // namespace

CZhenyingRankitemUnit::CZhenyingRankitemUnit(int64_t index, const campwar::CampRankInfo& camp)
    : CZhenyingRankitemUnit(index, LeaderOf(camp), CMainRoleDataManager::GetCampName(camp.camp),
                            true) {}

CZhenyingRankitemUnit::CZhenyingRankitemUnit(int64_t index, const campwar::RoleRankInfo& role)
    : CZhenyingRankitemUnit(index, role, role.name, false) {}

// The title is the camp's name or the role's own. The second name and its label are visible only
// for a camp, where they tell who leads it.
CZhenyingRankitemUnit::CZhenyingRankitemUnit(int64_t index, const campwar::RoleRankInfo& role,
                                             const std::wstring& title, bool isCamp)
    : PaneItemUnit(index, "zhenyingzhanitem.layout", true) {
    for (const char* number : {"2", "3", "4", "5", "6"})
        Child(std::string("XuanZeDuiZhangItemButtonItem/zhenyingicon") + number)->hide();
    ShowRank(role.rank);
    ShowHero(role.heroId);
    SetPlainText(Child("zhenyingzhanitem/back/name"), title);
    SetPlainText(Child("zhenyingzhanitem/back/name1"), role.name);
    Child("zhenyingzhanitem/back/name1")->setVisible(isCamp);
    Child("zhenyingzhanitem/back/text")->setVisible(isCamp);
    SetNumber(Child("zhenyingzhanitem/back/toptext1"), role.score);
    SetNumber(Child("zhenyingzhanitem/back/levelnumber"), role.level);
    ShowCampIcon(Child("zhenyingzhanitem/back/zhenyingicon"), role.camp);
    // Copies the id, because the record can be the temporary made by LeaderOf and is gone when the
    // click comes. A negative id makes the click do nothing.
    OnClick("zhenyingzhanitem/back/checkzhenrong", [id = role.roleId] {
        if (id < 0) return;
        WatchRole(id);
        CGameUImanager::GetInstance()->DetachIME();
    });
}

// Rank 2 shows only the second picture, and rank 7 only the number 7. A rank of 0 or less shows
// neither.
void CZhenyingRankitemUnit::ShowRank(int rank) {
    for (int medal = 1; medal <= MedalCount; ++medal)
        Child("zhenyingzhanitem/back/artnum" + std::to_string(medal))->setVisible(rank == medal);
    GUI::Window* const number = Child("zhenyingzhanitem/back/num");
    number->setVisible(rank > MedalCount);
    if (rank > MedalCount) SetNumber(number, rank);
}

// An unknown hero leaves the cell untouched. The frame and the portrait are set independently,
// each only if the hero's record has a positive value for it.
void CZhenyingRankitemUnit::ShowHero(int heroId) {
    const auto& heroes = item::GetcheroconfigTableInstance();
    if (!heroes.hasRecorder(heroId)) return;
    const item::cheroconfig& hero = heroes.getRecorder(heroId);
    if (const CellImage ground = GetItemFrameImage(hero.color); hero.color > 0)
        Child<GUI::ItemCell>("zhenyingzhanitem/back/item")
            ->SetBackGroundImage(ground.imageset, ground.image);
    if (hero.icon > 0)
        Child<GUI::ItemCell>("zhenyingzhanitem/back/item/small")
            ->SetImage(CIconManager::GetInstance()->GetRoleHeadByID(heroId));
}

CZhenyingRwarditemUnit::CZhenyingRwarditemUnit(int64_t index, const game::chuodongduihuan& offer)
    : PaneItemUnit(index, "exchangeitem.layout", true) {
    // A record with id -1 means that the item is unknown. The row then stays with a disabled
    // button and gets no handler for a click.
    const item::citemattr& record = item::GetcitemattrTableInstance().getRecorder(offer.jiangliid);
    Child("exchangeitem/item/vip")->hide();
    Child("exchangeitem/buy")->setEnabled(record.id != -1);
    if (record.id == -1) return;

    SetMessage(Child("exchangeitem/time"), PriceMessage, {std::to_wstring(offer.tiaojianshuliang)});
    Child("exchangeitem/time")->show();
    Child("exchangeitem/name11")->setText(DescribeItem(record, offer.jianglinum));
    Child("exchangeitem/name")->setText(record.name);
    SetItemCellAttr(Child<GUI::ItemCell>("exchangeitem/item"), record.icon, record.color,
                    offer.jianglinum);
    // The handler keeps a copy of the request, so it doesn't depend on the offer after the
    // constructor returns.
    campwar::msg::CBuyCampWarItem request;
    request.id = offer.id;
    OnClick("exchangeitem/buy", [request] { SendAndWait<campwar::msg::SBuyCampWarItem>(request); });
}
