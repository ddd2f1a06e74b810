// Checks the demo's tables: ids in them refer to records that exist, and the records and values
// that the game relies on are there.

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

// Checks the demo's tables in two ways. One test reads the XML files directly and follows ids from
// table to table, guided by a list of fields and their target tables: numbers are scanned from a
// field's text, a picker keeps those that are ids, and these are looked up among the ids of the
// targets. The other tests ask the loaded, typed tables for counts, ranges and texts. The fixture
// loads the tables before each test and unloads them after it.
const std::wstring Directory = L"/config/autoconfig";

class DemoTables : public PFS::Sandbox {
protected:
    // The mount has to come first, because Directory is a path below it. InitialAsync() loads what
    // Initialize() leaves for later, such as the tips.
    DemoTables() {
        Mount(L"/config", PFSX::CStringHelper::String2Wstring(BINARY_DIR "/demo/artres/config"));
        XMLCONFIG::Initialize(Directory, L"");
        XMLCONFIG::InitialAsync();
    }
    // The tables outlive the fixture object. If they stayed loaded, Initialize() would return -1
    // in the next test.
    ~DemoTables() override { XMLCONFIG::Uninitialize(); }
};

// --- References between tables

std::vector<int> All(const std::vector<int>& numbers) {
    // The default picker, for fields in which each number is an id.
    return numbers;
}
// Picks the items from the numbers in a text like "item-count,item-count".
std::vector<int> Contents(const std::vector<int>& numbers) {
    std::vector<int> items;
    // Items stand at the even positions: "12-3,40-1" arrives as 12, 3, 40, 1 and leaves 12 and 40.
    for (size_t i = 0; i < numbers.size(); i += 2) items.push_back(numbers[i]);
    return items;
}
// Picks the targets from the numbers in a text like "kind@value@target@target".
std::vector<int> Targets(const std::vector<int>& numbers) {
    // Skips the kind and the value: 2, 50, 9101, 9102 leaves 9101 and 9102. With fewer than two
    // numbers, min() keeps the start within the vector and the result is empty. The value has to
    // be a whole number, since a decimal point would split it in two and shift the targets.
    return {numbers.begin() + std::min<size_t>(2, numbers.size()), numbers.end()};
}

// One rule for one field. Tables within a rule are alternatives, while separate rules for the same
// field must all hold: "bindskill" has two, so its ids must exist both as skills and as things.
struct Reference {
    std::wstring table, field;
    std::vector<std::wstring> targets;  // each id in the field must exist in one of these tables
    std::vector<int> (*idsOf)(const std::vector<int>& numbers) = All;
};

// These stand above the list because objects at namespace scope in one file are initialised in the
// order of their definitions, and the rows copy these strings.
const std::wstring Hero = L"item.cheroconfig", Thing = L"item.citemattr",
                   Skill = L"item.cskillconfig", Figure = L"battle.cbattlenpcconfig";

// A table is named by the part of its file's name between "dravel.gsp." and ".xml";
// ForEachRecord() adds the rest. A row without a picker uses All().
const Reference References[] = {
    {Hero, L"soulid", {Thing}},
    {Hero, L"bindskill", {Skill}},
    {Hero, L"bindskill", {Thing}},
    {Hero, L"bindsweapon", {L"item.cequipconfig"}},
    {Hero, L"bindscloth", {L"item.cequipconfig"}},
    {Hero, L"bindshorse", {L"item.cequipconfig"}},
    {Hero, L"qiyuanattr", {Hero, L"item.cequipconfig", Skill}, Targets},
    {Thing, L"par1", {Hero, Thing}},
    {Thing, L"itemicons", {Thing}, Contents},
    {L"item.cequipconfig", L"id", {Thing}},
    {L"item.ccollectionconfig", L"reward", {Thing}},
    {L"item.ccollectionconfig", L"collectionitem", {Thing}},
    {L"item.cshopconfig", L"itemid", {Thing}},
    {L"item.cherolinkconfig", L"heroid", {Hero}},
    {L"item.cherolinkconfig", L"linkid", {Hero}},
    {L"item.ctradeconfig", L"item", {Thing}},
    {L"item.ctradeconfig", L"itemlist", {L"item.CItemList"}},
    {L"item.CItemList", L"items", {Thing, Hero}},
    {L"item.cfriendshopconfig", L"itemid", {Thing}},
    {L"battle.cbattlexuezhan", L"battle", {Figure}},
    {L"chips.CChips", L"id", {Thing}},
    {L"chips.CChips", L"itemSn", {Thing}},
    {L"game.cstarthero", L"heroid", {Hero}},
    {L"game.ctujianconfig", L"heroid", {Hero}},
    {L"game.cvipstore", L"item", {Thing}},
    {L"game.cvipstore", L"vip", {L"game.cvipconfig"}},
    {L"game.cTurntableAwardconfig", L"itemid", {Thing}},
    {L"game.chuodongduihuan", L"jiangliid", {Thing}},
    {L"game.CZhanMoBossGuanLianBiao", L"BattleNpcID", {Figure}},
    {L"game.CZhanMoBossGuanLianBiao", L"AwardID", {Thing}},
    {L"campwar.CCampwarFightInfo", L"host", {L"campwar.CCampNameInfo"}},
    {L"campwar.CCampwarFightInfo", L"opponent", {L"campwar.CCampNameInfo"}},
    {L"campwar.CCampWarFall", L"awardID", {Thing}},
    {L"explore.CExploreInfo", L"dropItem1", {Thing}},
    {L"explore.CExploreInfo", L"dropItem2", {Thing}},
    {L"explore.CExploreInfo", L"dropItem3", {Thing}},
    {L"explore.CExploreBossInfo", L"npcId", {Figure}},
    {L"explore.CExploreBossInfo", L"awardId", {Thing}},
    {L"explore.CExploreMonsterInfo", L"battleId", {Figure}},
    {L"explore.CExploreMonsterInfo", L"awardId", {Thing}},
    {L"task.cbasedatacfg", L"putugongjiid", {Skill}},
    {L"task.cfubenconfig", L"drop1", {Thing}},
    {L"task.cfubenconfig", L"drop2", {Thing}},
    {L"task.cfubenconfig", L"drop3", {Thing}},
    {L"task.cfubenconfig", L"dropitem1", {Thing}},
    {L"task.cfubenconfig", L"dropitem2", {Thing}},
    {L"task.cfubenconfig", L"dropitem3", {Thing}},
    {L"task.cguankaconfig", L"battleID", {Figure}},
    {L"task.cguankaconfig", L"drop1", {Thing}},
    {L"task.cguankaconfig", L"drop2", {Thing}},
    {L"task.cjuqingconfig", L"id", {L"task.cguankaconfig"}},
    {L"task.ctianticonfig", L"battleID", {Figure}},
    {L"task.ceventconfig", L"icon", {Thing}},
    {L"task.cqiandaoconfig", L"item1", {Thing}},
    {L"task.cqiandaoconfig", L"item2", {Thing}},
    {L"task.cqiandaoconfig", L"item3", {Thing}},
    {L"task.csigninconfig", L"itemId", {Thing}},
    {L"task.CRookieConfig", L"itemId", {Thing}},
    {L"task.cyaoqingren", L"items", {Thing}},
    {L"task.cchargeconfig", L"items", {Thing}},
    {L"task.cconsumeconfig", L"items", {Thing}},
    {L"task.cmeirenconfig", L"heroid", {Hero}},
    {L"task.cmeirenconfig", L"heroid1", {Hero}},
    {L"task.cmeirenconfig", L"skin", {L"task.ccosplay"}},
    {L"task.cweiboconfig", L"msgid", {L"message.cmessage"}},
    {L"task.cxuezhanguding", L"item", {Thing}},
    {L"task.cxuezhanxunhuan", L"item", {Thing}},
    {L"task.cquanfuchengjiu", L"itemid1", {Thing}},
    {L"task.cquanfuchengjiu", L"itemid2", {Thing}},
    {L"task.ccampchengjiu", L"itemid1", {Thing}},
    {L"task.ccampchengjiu", L"itemid2", {Thing}},
    {L"task.cgerenchengjiu", L"itemid", {Thing}},
};

// Works on the XML itself, so that a field can be chosen by its name at run time, which the typed
// records do not offer. Visits the direct children of the root in this one file and does not
// follow its "nextfile". A file that does not open fails the test but does not end it.
template <class Visit> void ForEachRecord(const std::wstring& table, const Visit& visit) {
    XMLIO::CFileReader document;
    EXPECT_EQ(document.OpenFile(Directory + L"/dravel.gsp." + table + L".xml"), 0);
    for (const XMLIO::CINode& record : document.GetRootNode().GetChildren()) visit(record);
}

// Repeated ids fold into one, which is enough for a test of membership.
std::set<int> IdsOf(const std::wstring& table) {
    std::set<int> ids;
    ForEachRecord(
        table, [&](const XMLIO::CINode& record) { ids.insert(record.GetAttributeInteger(L"id")); });
    return ids;
}

// Takes each run of digits as a number and anything else as a separator, a minus sign included:
// "5-2,8-1" gives 5, 2, 8, 1. A text without digits gives nothing, so an empty field refers to
// nothing.
std::vector<int> NumbersIn(std::wstring_view text) {
    std::vector<int> numbers;
    for (size_t at = 0; (at = text.find_first_of(L"0123456789", at)) != text.npos;) {
        numbers.push_back(ScanNumber<int>(text.substr(at)));
        // If the digits reach the end of the text, this moves to its size, where the next search
        // finds nothing and the loop ends.
        at = std::min(text.find_first_not_of(L"0123456789", at), text.size());
    }
    return numbers;
}

// The value of the field's attribute, and, if the field is a list, the values of its items.
std::vector<std::wstring> Values(const XMLIO::CINode& record, const std::wstring& field) {
    // Both forms are read, so a row in References need not tell whether its field is an attribute
    // or a list.
    std::vector<std::wstring> values{record.GetAttribute(field)};
    for (const XMLIO::CINode& child : record.GetChildren())
        if (child.Name() == field)
            for (const XMLIO::CINode& item : child.GetChildren())
                values.push_back(item.GetSubText());
    return values;
}

TEST_F(DemoTables, ReferToRecordsThatExist) {
    std::map<std::wstring, std::set<int>> ids;
    for (const Reference& reference : References) {
        std::set<int> known{0};  // 0 refers to nothing
        for (const std::wstring& target : reference.targets) {
            // Many rows share a target, so the ids of a table are read once and kept. An empty
            // table also gets an entry and is not read again.
            if (!ids.count(target)) ids[target] = IdsOf(target);
            known.insert(ids[target].begin(), ids[target].end());
        }
        // A failed check does not stop the walk, so one run can report several broken references,
        // each with its table, record and field.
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

// --- Records and values that the game relies on

std::vector<int> Range(int first, int last) {
    // Both ends are included: Range(1, 6) has 6 - 1 + 1 = 6 numbers.
    std::vector<int> ids(last - first + 1);
    std::iota(ids.begin(), ids.end(), first);
    return ids;
}

TEST_F(DemoTables, HoldWhatTheGameReliesOn) {
    // A look-up of an absent id answers with a record whose id is -1, so comparing the id shows
    // that the record exists.
    EXPECT_EQ(item::GetcskillconfigTableInstance().getRecorder(5100).id, 5100);
    EXPECT_GT(task::GetcbasedatacfgTableInstance().getRecorder(1).recoveryInterval, 0);
    // The lists are compared whole, so an extra id fails just as a missing one does.
    EXPECT_EQ(idsOf(attr::GetclevelconfigTableInstance()), Range(1, 100));
    EXPECT_EQ(idsOf(game::GetcvipconfigTableInstance()), Range(0, 12));
    EXPECT_EQ(idsOf(game::GetcstartheroTableInstance()), Range(1, 6));
    EXPECT_EQ(idsOf(campwar::GetCCampNameInfoTableInstance()), Range(1, 6));
    EXPECT_EQ(idsOf(campwar::GetCCampwarInfoTableInstance()), Range(1, 6));
    EXPECT_EQ(idsOf(task::GetcmeirenconfigTableInstance()), Range(1, 6));

    // The set drops repeated pairs, so its size counts the different places that the awards take.
    std::set<std::pair<int, int>> places;
    const auto& awards = game::GetcTurntableAwardconfigTableInstance();
    for (int id : idsOf(awards))
        places.emplace(awards.getRecorder(id).tableid, awards.getRecorder(id).itemcheck);
    EXPECT_EQ(places.size(), 4U * 8U);
    // Pairs are ordered by tableid and then by itemcheck, so the first and last entries are the
    // lowest and highest places.
    EXPECT_EQ(*places.begin(), std::pair(1, 1));
    EXPECT_EQ(*places.rbegin(), std::pair(4, 8));
}

TEST_F(DemoTables, MakeNamesThatFitTheirField) {
    const auto& names = game::GetcrannameTableInstance();
    size_t first = 0, middle = 0;
    for (int id : idsOf(names)) {
        // Record 0 holds the number of names instead of parts of a name, as the end of this test
        // checks.
        if (id == 0) continue;
        // The longest parts are sought separately, because they may come from different records.
        // Parts of 3 and 4 letters just fit the limit of 7.
        first = std::max(first, names.getRecorder(id).first.size());
        middle = std::max(middle, names.getRecorder(id).middle.size());
    }
    EXPECT_LE(first + middle, 7U);
    // Record 0 is not counted: with 201 ids, both of its texts must read "200".
    const int count = static_cast<int>(idsOf(names).size()) - 1;
    EXPECT_EQ(names.getRecorder(0).first, std::to_wstring(count));
    EXPECT_EQ(names.getRecorder(0).middle, std::to_wstring(count));
}

TEST_F(DemoTables, HaveTextsThatCanBeFilled) {
    const auto& messages = message::GetcmessageTableInstance();
    for (int id : idsOf(messages)) {
        const std::wstring& text = messages.getRecorder(id).msg;
        EXPECT_FALSE(text.empty()) << id;
        // An odd count means that a dollar sign lacks its partner: "$a$ and $b$" passes with four,
        // "$a and" fails with one. A text without any passes too.
        EXPECT_EQ(std::count(text.begin(), text.end(), L'$') % 2, 0) << id;
    }
}

}  // namespace
