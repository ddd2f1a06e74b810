/*
 * Carries the server's messages into the role's data. BindRoleMessages() makes one handler for
 * each kind of message; a handler stores the new values first and raises its event, if it has one,
 * afterwards, so that observers read the new state. The handlers refer to the data manager without
 * owning it, so it must outlive the returned bindings. Changes to the contents of a bag go through
 * ItemsChanged(), which tells observers and then sorts.
 */
#include "game/role/RoleMessages.h"

#include "game/role/CMainRoleDataManager.h"
#include "game/shell/CGameApplication.h"
#include "game/shell/ChannelPlatformInterface.h"
#include "protocols/Attr.h"
#include "protocols/Exchange.h"
#include "protocols/Play.h"
#include "protocols/Role.h"
#include "protocols/Stage.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

// Binds a message that brings one new value for the role's record.
template <class Message, class Value, class Field>
MessageBinding BindAttribute(CMainRoleDataManager& data, Value RoleDetail::*value,
                             Field Message::*field) {
    // The member pointers are captured by value, because the parameters are gone when a message
    // arrives. The two sides may differ in type, as the assignment converts the value.
    return onMessage<Message>([&data, value, field](const Message& message) {
        data.GetRoleDetail().*value = message.*field;
        data.m_eventAttrChange.Bingo();
    });
}

std::string JsonText(const std::string& text) {
    std::string json = "\"";
    for (const char c : text) {
        // Where char is signed, the bytes of UTF-8 text above 0x7F are negative. Without the cast
        // they would pass for control characters and index outside Digits.
        if (static_cast<unsigned char>(c) < 0x20) {
            constexpr const char* Digits = "0123456789abcdef";
            json += {'\\', 'u', '0', '0', Digits[c >> 4], Digits[c & 15]};
            continue;
        }
        if (c == '"' || c == '\\') json += '\\';
        json += c;
    }
    return json + '"';
}

// Joins the members into one JSON object whose values are all strings: a with 1 and b with 2 give
// {"a":"1","b":"2"}. The pairs only refer to the wide strings, which must live until the call
// returns.
std::string makeSimpleJson(
    std::initializer_list<std::pair<const char*, const std::wstring&>> members) {
    std::string json;
    for (const auto& [key, value] : members)
        json += (json.empty() ? "{" : ",") + JsonText(key) + ":" + JsonText(ws2s(value));
    return json + "}";
}

// The bags are sorted after the event, so that observers find new items at the end of a bag.
void ItemsChanged(CMainRoleDataManager& data) {
    data.m_eventItemChange.Bingo();
    data.SortBag();
}

}  // namespace

std::vector<MessageBinding> BindRoleMessages(CMainRoleDataManager& data) {
    // Several handlers keep this reference instead of asking for the record again, so the record
    // must remain the same object while the bindings live. Its contents may be replaced.
    RoleDetail& role = data.GetRoleDetail();
    return {
        // --- The role
        BindAttribute(data, &RoleDetail::exp, &attr::SRefreshRoleExp::exp),
        BindAttribute(data, &RoleDetail::vipLevel, &attr::SRefreshVipLevel::vipLevel),
        BindAttribute(data, &RoleDetail::tili, &attr::SRefreshTili::tili),
        BindAttribute(data, &RoleDetail::huoli, &attr::SRefreshHuoli::huoli),
        BindAttribute(data, &RoleDetail::soul, &attr::SRefreshSoul::soul),
        BindAttribute(data, &RoleDetail::yuanbao, &attr::SRefreshYuanBao::yuanbao),
        BindAttribute(data, &RoleDetail::money, &item::SRefreshMoney::money),
        onMessage<attr::SRefreshLevel>([&](const auto& message) {
            // The level is stored before RefreshRoleExData() runs, and the event comes last, so
            // that observers see the whole change.
            role.level = message.level;
            data.RefreshRoleExData();
            data.m_nNewLevel = message.level;
            data.m_eventAttrChange.Bingo();
        }),
        onMessage<attr::SRefreshChargeSum>(
            [&](const auto& message) { role.chargeSum = message.chargeSum; }),
        onMessage<SChangeName>([&](const auto& message) {
            // Any result other than 1 leaves the name as it is and raises no event.
            if (message.result != 1) return;
            role.roleName = message.name;
            data.m_eventAttrChange.Bingo();
        }),
        onMessage<SGameTime>([&](const auto& message) { data.SetServerTime(message.time); }),
        onMessage<play::SPlayStatus>([&](const auto& message) {
            data.SetStatusOfEventPlay(message.playId, message.status, message.time);
        }),
        onMessage<SNotifyNew>([&](const auto& message) {
            // The server does not report when fragments suffice to make an item: the game itself
            // adds this news. So it has to stay when the server's list replaces the present one.
            constexpr int FragmentsRow = 2;
            // This must be read before the list is replaced, as the old ids are lost afterwards.
            const bool hadFragments = data.HasNews(News::Stronger, FragmentsRow);
            data.m_vecNotifyIds = message.ids;
            // The second check keeps the id from standing in the list twice.
            if (hadFragments && !data.HasNews(News::Stronger, FragmentsRow))
                data.m_vecNotifyIds.push_back(NewsIds::Fragments);
            data.onCheckNotifyShow();
        }),
        onMessage<SChannelExtraInfo>([](const auto& message) {
            // The temporary JSON text lives until the end of this statement, so the pointer is
            // valid only during the call to SetValues().
            GetChannelPlatformInterface().SetValues(
                makeSimpleJson({{"userId", message.userId},
                                {"accessToken", message.accessToken},
                                {"callbackURL", message.callbackURL}})
                    .c_str());
        }),
        onMessage<exchange::SReplyGooglePlayRceipt>(
            [](const auto& message) { GetGameApplication()->ConfirmReceipt(message.orderId); }),

        // --- Limits of the day, purchases, free draws and visits
        onMessage<attr::SRefreshMopUp>(
            [&](const auto& message) { data.m_nMopUpNum = message.mopUpNum; }),
        onMessage<attr::SRefreshResetNum>(
            [&](const auto& message) { data.m_nResetNum = message.resetNum; }),
        onMessage<item::SSendBoughtItems>(
            [&](const auto& message) { data.RefreshBuyItemNums(message.counts); }),
        onMessage<item::SSendTodayRecoverd>([&](const auto& message) {
            // The index is the kind's number less one. The message has no value for kind 2, so
            // entry 1 keeps what it holds.
            data.m_nTodayRecovered[0] = message.kind1;
            data.m_nTodayRecovered[2] = message.kind3;
            data.m_nTodayRecovered[3] = message.kind4;
        }),
        onMessage<item::SRefreshVipBuyInfo>([&](const auto& message) {
            data.GetVipShopItemColumn().RefreshBuyNum(message.counts);
        }),
        onMessage<hero::SSendFreeSelectTime>([&](const auto& message) {
            // The order gold, silver, copper is the one in which
            // MainRoleDataAdapter::GetNearestGetHeroTime() unpacks the times.
            data.m_nSolderGetFreeTimePoint = {message.goldTime, message.silverTime,
                                              message.copperTime};
        }),
        onMessage<hero::SSendBeautyStatus>([&](const auto& message) {
            data.m_nLastBeautyVisit = message.lastVisit;
            data.m_nBeautyVisits = message.visits;
        }),

        // --- Items
        onMessage<item::SModItemNum>([&](const auto& message) {
            CItem* const item = data.GetItemByKey(message.bag, message.itemKey);
            if (!item) return;
            // No sorting is needed after this, because ItemColumn::Sort() does not compare the
            // number of an item.
            item->m_nNum = message.itemNum;
            data.m_eventItemChange.Bingo();
        }),
        onMessage<item::SRemoveItem>([&](const auto& message) {
            // For a bag without a column nothing changes, so no event is raised either.
            if (!data.getItemColumn(message.bag)) return;
            // All keys are removed before the single event, so observers do not see a
            // half-finished removal.
            for (int key : message.itemKeys) data.RemoveItem(message.bag, key);
            ItemsChanged(data);
        }),
        onMessage<item::SAddItem>([&](const auto& message) {
            if (!data.getItemColumn(message.bag)) return;
            data.AddItems(message.bag, message.items);
            ItemsChanged(data);
        }),
        onMessage<item::SRefreshItem>([&](const auto& message) {
            // AddItems() would append an item with an unknown key. This check limits the message
            // to items that the bag already holds.
            if (!data.GetItemByKey(message.bag, message.item.itemKey)) return;
            data.AddItems(message.bag, {message.item});
            ItemsChanged(data);
        }),

        // --- Heroes
        onMessage<hero::SRefreshHero>([&](const auto& message) {
            // A known hero is updated in place, so pointers to it stay valid; an unknown one is
            // added.
            if (CHero* hero = data.GetHeroColumn().GetHeroByKey(message.hero.heroKey))
                hero->Update(message.hero);
            else
                data.GetHeroColumn().AddHero(message.hero);
        }),
        onMessage<hero::SRemoveHero>([&](const auto& message) {
            for (int key : message.heroKeys) data.GetHeroColumn().RemoveHero(key);
            data.m_eventHeroChange.Bingo();
        }),
        onMessage<attr::SRefreshHeroExtExp>([&](const auto& message) {
            if (CHero* hero = data.GetHeroColumn().GetHeroByKey(message.heroKey))
                hero->m_nExtExp = message.extExp;
        }),
        onMessage<hero::SRefreshTroops>([&](const auto& message) {
            // RefreshTroops() also moves captains to the front, so observers of the event find the
            // final positions.
            data.RefreshTroops(message.troops);
            data.m_eventTroopChange.Bingo();
        }),
        onMessage<hero::SSkinInfo>(
            [&](const auto& message) { data.RefreshBeautySkinInfo(message.skins); }),
        onMessage<hero::SSkinInfos>([&](const auto& message) {
            for (const auto& [beauty, skins] : message.skins) data.RefreshBeautySkinInfo(skins);
        }),

        // --- The campaign
        onMessage<stage::SSendStages>([&](const auto& message) { data.GetStages().Init(message); }),
        onMessage<stage::SRefreshStage>([&](const auto& message) {
            data.GetStages().RefreshStage(message.stageId, message.stars, message.starReward == 1,
                                          message.clearance == 1);
        }),
        onMessage<stage::SEnterStage>([&](const auto& message) {
            // Battles of a stage that is not known are ignored.
            if (CStageInfo* stage = data.GetStages().GetStage(message.stageId))
                stage->RefreshStageBattles(message.battles);
        }),
        onMessage<stage::SRefreshStageBattle>([&](const auto& message) {
            // A battle's id is its stage's id with one more digit: battle 1234 belongs to stage
            // 123.
            if (CStageInfo* stage = data.GetStages().GetStage(message.battle.battleId / 10))
                stage->RefreshStageBattle(message.battle);
        }),
        onMessage<stage::SRefreshjuqingRecord>(
            [&](const auto& message) { role.juqingRecord = message.storyRecord; }),
    };
}
