// The demo's tables, as the game loads them: every id leads somewhere, and the records are there
// that the game cannot do without.

#include <gmock/gmock.h>

#include <numeric>
#include <set>

#include "config/attr.h"
#include "config/battle.h"
#include "config/campwar.h"
#include "config/game.h"
#include "config/item.h"
#include "config/message.h"
#include "config/task.h"
#include "config/XMLCONFIG.h"
#include "pfs/xml/CFileReader.h"
#include "tests/pfs/Sandbox.h"
#include "util/ScanNumber.h"

using namespace dravel::gsp;

namespace {

const std::wstring directory = L"/config/autoconfig";

class DemoTables : public PFS::Sandbox {
protected:
    DemoTables() {
        Mount(L"/config", PFSX::CStringHelper::String2Wstring(BINARY_DIR "/demo/artres/config"));
        XMLCONFIG::Initialize(directory, L"");
        XMLCONFIG::InitialAsync();
    }
    ~DemoTables() override { XMLCONFIG::Uninitialize(); }
};

// -- References --

std::vector<int> All(const std::vector<int>& numbers) {
    return numbers;
}
// "item-count,item-count"
std::vector<int> Contents(const std::vector<int>& numbers) {
    std::vector<int> items;
    for (size_t i = 0; i < numbers.size(); i += 2) items.push_back(numbers[i]);
    return items;
}
// "kind@value@target@target"
std::vector<int> Targets(const std::vector<int>& numbers) {
    return {numbers.begin() + std::min<size_t>(2, numbers.size()), numbers.end()};
}

struct Reference {
    std::wstring table, field;
    std::vector<std::wstring> targets;  // one of them holds the id
    std::vector<int> (*idsOf)(const std::vector<int>& numbers) = All;
};

const std::wstring hero = L"item.cheroconfig", thing = L"item.citemattr",
                   skill = L"item.cskillconfig", figure = L"battle.cbattlenpcconfig";

const Reference references[] = {
    {hero, L"soulid", {thing}},
    {hero, L"bindskill", {skill}},
    {hero, L"bindskill", {thing}},
    {hero, L"bindsweapon", {L"item.cequipconfig"}},
    {hero, L"bindscloth", {L"item.cequipconfig"}},
    {hero, L"bindshorse", {L"item.cequipconfig"}},
    {hero, L"qiyuanattr", {hero, L"item.cequipconfig", skill}, Targets},
    {thing, L"par1", {hero, thing}},
    {thing, L"itemicons", {thing}, Contents},
    {L"item.cequipconfig", L"id", {thing}},
    {L"item.ccollectionconfig", L"reward", {thing}},
    {L"item.ccollectionconfig", L"collectionitem", {thing}},
    {L"item.cshopconfig", L"itemid", {thing}},
    {L"item.cherolinkconfig", L"heroid", {hero}},
    {L"item.cherolinkconfig", L"linkid", {hero}},
    {L"item.ctradeconfig", L"item", {thing}},
    {L"item.ctradeconfig", L"itemlist", {L"item.CItemList"}},
    {L"item.CItemList", L"items", {thing, hero}},
    {L"item.cfriendshopconfig", L"itemid", {thing}},
    {L"battle.cbattlexuezhan", L"battle", {figure}},
    {L"chips.CChips", L"id", {thing}},
    {L"chips.CChips", L"itemSn", {thing}},
    {L"game.cstarthero", L"heroid", {hero}},
    {L"game.ctujianconfig", L"heroid", {hero}},
    {L"game.cvipstore", L"item", {thing}},
    {L"game.cvipstore", L"vip", {L"game.cvipconfig"}},
    {L"game.cTurntableAwardconfig", L"itemid", {thing}},
    {L"game.chuodongduihuan", L"jiangliid", {thing}},
    {L"game.CZhanMoBossGuanLianBiao", L"BattleNpcID", {figure}},
    {L"game.CZhanMoBossGuanLianBiao", L"AwardID", {thing}},
    {L"campwar.CCampwarFightInfo", L"host", {L"campwar.CCampNameInfo"}},
    {L"campwar.CCampwarFightInfo", L"opponent", {L"campwar.CCampNameInfo"}},
    {L"campwar.CCampWarFall", L"awardID", {thing}},
    {L"explore.CExploreInfo", L"dropItem1", {thing}},
    {L"explore.CExploreInfo", L"dropItem2", {thing}},
    {L"explore.CExploreInfo", L"dropItem3", {thing}},
    {L"explore.CExploreBossInfo", L"npcId", {figure}},
    {L"explore.CExploreBossInfo", L"awardId", {thing}},
    {L"explore.CExploreMonsterInfo", L"battleId", {figure}},
    {L"explore.CExploreMonsterInfo", L"awardId", {thing}},
    {L"task.cbasedatacfg", L"putugongjiid", {skill}},
    {L"task.cfubenconfig", L"drop1", {thing}},
    {L"task.cfubenconfig", L"drop2", {thing}},
    {L"task.cfubenconfig", L"drop3", {thing}},
    {L"task.cfubenconfig", L"dropitem1", {thing}},
    {L"task.cfubenconfig", L"dropitem2", {thing}},
    {L"task.cfubenconfig", L"dropitem3", {thing}},
    {L"task.cguankaconfig", L"battleID", {figure}},
    {L"task.cguankaconfig", L"drop1", {thing}},
    {L"task.cguankaconfig", L"drop2", {thing}},
    {L"task.cjuqingconfig", L"id", {L"task.cguankaconfig"}},
    {L"task.ctianticonfig", L"battleID", {figure}},
    {L"task.ceventconfig", L"icon", {thing}},
    {L"task.cqiandaoconfig", L"item1", {thing}},
    {L"task.cqiandaoconfig", L"item2", {thing}},
    {L"task.cqiandaoconfig", L"item3", {thing}},
    {L"task.csigninconfig", L"itemId", {thing}},
    {L"task.CRookieConfig", L"itemId", {thing}},
    {L"task.cyaoqingren", L"items", {thing}},
    {L"task.cchargeconfig", L"items", {thing}},
    {L"task.cconsumeconfig", L"items", {thing}},
    {L"task.cmeirenconfig", L"heroid", {hero}},
    {L"task.cmeirenconfig", L"heroid1", {hero}},
    {L"task.cmeirenconfig", L"skin", {L"task.ccosplay"}},
    {L"task.cweiboconfig", L"msgid", {L"message.cmessage"}},
    {L"task.cxuezhanguding", L"item", {thing}},
    {L"task.cxuezhanxunhuan", L"item", {thing}},
    {L"task.cquanfuchengjiu", L"itemid1", {thing}},
    {L"task.cquanfuchengjiu", L"itemid2", {thing}},
    {L"task.ccampchengjiu", L"itemid1", {thing}},
    {L"task.ccampchengjiu", L"itemid2", {thing}},
    {L"task.cgerenchengjiu", L"itemid", {thing}},
};

template <class Visit> void ForEachRecord(const std::wstring& table, const Visit& visit) {
    XMLIO::CFileReader document;
    EXPECT_EQ(document.OpenFile(directory + L"/dravel.gsp." + table + L".xml"), 0);
    for (const XMLIO::CINode& record : document.GetRootNode().GetChildren()) visit(record);
}

std::set<int> IdsOf(const std::wstring& table) {
    std::set<int> ids;
    ForEachRecord(
        table, [&](const XMLIO::CINode& record) { ids.insert(record.GetAttributeInteger(L"id")); });
    return ids;
}

std::vector<int> NumbersIn(std::wstring_view text) {
    std::vector<int> numbers;
    for (size_t at = 0; (at = text.find_first_of(L"0123456789", at)) != text.npos;) {
        numbers.push_back(ScanNumber<int>(text.substr(at)));
        at = std::min(text.find_first_not_of(L"0123456789", at), text.size());
    }
    return numbers;
}

// What stands in the field's attribute, or in each item of its list.
std::vector<std::wstring> Values(const XMLIO::CINode& record, const std::wstring& field) {
    std::vector<std::wstring> values{record.GetAttribute(field)};
    for (const XMLIO::CINode& child : record.GetChildren())
        if (child.Name() == field)
            for (const XMLIO::CINode& item : child.GetChildren())
                values.push_back(item.GetSubText());
    return values;
}

TEST_F(DemoTables, ReferToRecordsThatExist) {
    std::map<std::wstring, std::set<int>> ids;
    for (const Reference& reference : references) {
        std::set<int> known{0};  // nothing
        for (const std::wstring& target : reference.targets) {
            if (!ids.count(target)) ids[target] = IdsOf(target);
            known.insert(ids[target].begin(), ids[target].end());
        }
        ForEachRecord(reference.table, [&](const XMLIO::CINode& record) {
            for (const std::wstring& value : Values(record, reference.field))
                for (int id : reference.idsOf(NumbersIn(value)))
                    EXPECT_TRUE(known.count(id))
                        << testing::PrintToString(reference.table) << " "
                        << record.GetAttributeInteger(L"id") << ": "
                        << testing::PrintToString(reference.field) << " names " << id;
        });
    }
}

// -- What the game relies on --

std::vector<int> Range(int first, int last) {
    std::vector<int> ids(last - first + 1);
    std::iota(ids.begin(), ids.end(), first);
    return ids;
}

TEST_F(DemoTables, HoldWhatTheGameReliesOn) {
    EXPECT_EQ(item::GetcskillconfigTableInstance().getRecorder(5100).id, 5100);
    EXPECT_GT(task::GetcbasedatacfgTableInstance().getRecorder(1).recoveryInterval, 0);
    EXPECT_EQ(idsOf(attr::GetclevelconfigTableInstance()), Range(1, 100));
    EXPECT_EQ(idsOf(game::GetcvipconfigTableInstance()), Range(0, 12));
    EXPECT_EQ(idsOf(game::GetcstartheroTableInstance()), Range(1, 6));
    EXPECT_EQ(idsOf(campwar::GetCCampNameInfoTableInstance()), Range(1, 6));
    EXPECT_EQ(idsOf(campwar::GetCCampwarInfoTableInstance()), Range(1, 6));
    EXPECT_EQ(idsOf(task::GetcmeirenconfigTableInstance()), Range(1, 6));

    std::set<std::pair<int, int>> places;
    const auto& awards = game::GetcTurntableAwardconfigTableInstance();
    for (int id : idsOf(awards))
        places.emplace(awards.getRecorder(id).tableid, awards.getRecorder(id).itemcheck);
    EXPECT_EQ(places.size(), 4U * 8U);
    EXPECT_EQ(*places.begin(), std::pair(1, 1));
    EXPECT_EQ(*places.rbegin(), std::pair(4, 8));
}

TEST_F(DemoTables, MakeNamesThatFitTheirField) {
    const auto& names = game::GetcrannameTableInstance();
    size_t first = 0, middle = 0;
    for (int id : idsOf(names)) {
        if (id == 0) continue;
        first = std::max(first, names.getRecorder(id).first.size());
        middle = std::max(middle, names.getRecorder(id).middle.size());
    }
    EXPECT_LE(first + middle, 7U);
    const int count = static_cast<int>(idsOf(names).size()) - 1;
    EXPECT_EQ(names.getRecorder(0).first, std::to_wstring(count));
    EXPECT_EQ(names.getRecorder(0).middle, std::to_wstring(count));
}

TEST_F(DemoTables, HaveTextsThatCanBeFilled) {
    const auto& messages = message::GetcmessageTableInstance();
    for (int id : idsOf(messages)) {
        const std::wstring& text = messages.getRecorder(id).msg;
        EXPECT_FALSE(text.empty()) << id;
        EXPECT_EQ(std::count(text.begin(), text.end(), L'$') % 2, 0) << id;
    }
}

}  // namespace
