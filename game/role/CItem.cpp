/*
 * Turns an item message of the server, or a bare id, into an object that item cells can show.
 * CItem::Init() stores the ids and the count, lets the virtual MakeTips() read the data of the
 * item's own kind, and then takes name, camp and colour from the tables. The derived Init()
 * methods call it first, because their stats or needed numbers depend on that camp and colour.
 * Stats are scaled by the role's attribute for the camp at that moment and are not updated here
 * when it changes later. Shop offers take the same path with a made-up item.
 */
#include "game/role/CItem.h"

#include "config/attr.h"
#include "config/chips.h"
#include "config/game.h"
#include "config/item.h"
#include "config/Numbers.h"
#include "game/role/CMainRoleDataManager.h"
#include "game/role/ItemIds.h"
#include "net/Marshal.h"
#include "platform/Log.h"
#include "util/Share.h"
#include "util/StringCover.h"

using namespace dravel::gsp;

namespace {

const CMainRoleDataManager& RoleData() {
    return *CMainRoleDataManager::GetInstance();
}

const item::citemattr& ItemRecord(int id) {
    return item::GetcitemattrTableInstance().getRecorder(id);
}

// Reads `values`, in their order, from the data of an item. When the data ends early, the remaining
// values stay as they were.
template <class... Values>
void ReadTips(const char* kind, const ZERU::Octets& tips, Values&... values) {
    try {
        const ZERU::Marshal::OctetsStream stream(tips);
        (stream >> ... >> values);
    } catch (const ZERU::Marshal::Exception&) {
        platform::log(platform::LogPriority::Warn, "role", "%s Marshal Error", kind);
    }
}

// Fills an item that is in no bag, such as an offer of a shop, from the tables.
void InitOffer(CItem& offer, int itemId, int key, int count) {
    Item item;
    item.itemId = static_cast<int16_t>(itemId);
    item.itemKey = key;
    offer.Init(item, CMainRoleDataManager::GetBagTypeByID(itemId));
    // Set last, because Init() overwrites m_nNum with the count of the made-up item.
    offer.m_nNum = count;
}

}  // namespace

// --- Every item

void CItem::Init(const Item& item, int bag) {
    m_nID = item.itemId;
    m_nKey = item.itemKey;
    m_nBag = bag;
    m_nNum = item.itemNum;
    // Runs before the table values are taken, so an override cannot rely on this item's camp or
    // colour yet.
    MakeTips(item.tips);
    if (TakeTableValues() && FamilyOf(m_nID) == ItemFamily::Soul)
        m_nColor = RoleData().getColor(m_nID, 0);
}

// Does not call MakeTips(), so a kind with data of its own has to set it itself, as CSkillItem
// does.
void CItem::InitBaseInfo(int id) {
    m_nID = id;
    m_nKey = -1;
    m_nBag = -1;
    m_nNum = 0;
    TakeTableValues();
}

bool CItem::TakeTableValues() {
    const item::citemattr& record = ItemRecord(m_nID);
    // On an unknown id the fields keep what they held before.
    if (record.id == -1) return false;
    m_strName = record.name;
    m_nCamp = record.camp;
    m_nColor = RoleData().getColorWithCamp(record.camp, record.color);
    m_nIcon = record.icon;
    m_nSort = record.sort;
    m_strDescribe = record.describe;
    m_strDrop = record.drop;
    m_bCanUse = record.use == 1;
    m_vecItemIcons = GetPackContents(m_nID);
    return true;
}

void CItem::InitWithConfig(const item::citemattr& record) {
    m_nID = record.id;
    m_vecItemIcons = GetPackContents(m_nID);
}

int CItem::onRefreshColorWithCamp(int color, int camp) {
    return CMainRoleDataManager::GetInstance()->getColorWithCamp(camp, color);
}

bool CItem::IsPack(int id) {
    return ItemRecord(id).type == 2;
}

std::vector<CItem::SItemIcons> CItem::GetPackContents(int id) {
    std::vector<SItemIcons> contents;
    if (!IsPack(id)) return contents;
    for (const std::wstring& entry : StringCover::splitString(ItemRecord(id).itemicons, L",")) {
        // The search starts at 1 so that the minus of a negative id is not taken for the
        // separator. "5012-3" gives item 5012, three times; "-1-3" gives id -1 and is dropped.
        const size_t dash = entry.find(L'-', 1);
        if (dash == entry.npos) continue;
        const SItemIcons icons{_wtoi(entry.c_str()), _wtoi(entry.c_str() + dash + 1)};
        if (icons.itemId != -1) contents.push_back(icons);
    }
    return contents;
}

// --- Skills

void CSkillItem::Init(const Item& item, int bag) {
    CItem::Init(item, bag);
    // MakeTips() has already refreshed once, but with the camp from before the table was read.
    // This second pass uses the right one.
    RefreshInfo();
}

void CSkillItem::InitBaseInfo(int id) {
    CItem::InitBaseInfo(id);
    m_nLevel = 1;
    m_nRefine = 0;
    m_nThird = 0;
    RefreshInfo();
}

void CSkillItem::MakeTips(const ZERU::Octets& tips) {
    ReadTips("CSkillItem", tips, m_nLevel, m_nRefine, m_nThird);
    RefreshInfo();
}

void CSkillItem::RefreshInfo() {
    const item::cskillconfig& record = item::GetcskillconfigTableInstance().getRecorder(m_nID);
    if (record.id == -1) return;
    const float camp = RoleData().getAttribute(m_nCamp);
    // With strength 100, growth 5, level 3 and a camp factor of 1.2 this gives (100 + 15) * 1.2 =
    // 138, and 144 for the next level.
    const auto strength = [&](int level) {
        return RoundStat((record.skillstrength + record.skillstrengthgrow * level) * camp);
    };
    m_nScore = partsOf(camp);
    m_nStrength = strength(m_nLevel);
    m_nNextStrength = strength(m_nLevel + 1);

    // The percentages grow with the first, the fourth, the seventh refining, and so on.
    const int step = (m_nRefine + 2) / 3;
    const int values[] = {record.jingattr1, record.jingattr2, record.jingattr3};
    const double shares[] = {record.jingnum1, record.jingnum2, record.jingnum3};
    for (int i = 0; i < 3; ++i) {
        m_nJingValue[i] = RoundStat(values[i] * camp);
        m_nJingPercent[i] = partsOf(step * shares[i]);
    }
}

void CSkillItem::getPassiveSkillEffect(StatPercents& effect) const {
    const item::cskillconfig& record = item::GetcskillconfigTableInstance().getRecorder(m_nID);
    if (record.aimTypes != SkillAims::Passive) return;
    // The growth is made whole before it is multiplied by the level, unlike in RefreshInfo(), so
    // the effect can differ from m_nStrength when the growth has a fraction.
    const int strength =
        record.skillstrength + GUI::toWhole<int>(record.skillstrengthgrow) * m_nLevel;
    effect.Add(record.attrup, RoundStat(strength * RoleData().getAttribute(m_nCamp)));
}

// Goes by fixed id ranges, ends included, while getPassiveSkillEffect() goes by the table's
// aimTypes. A new passive skill has to satisfy both.
bool CSkillItem::isPassive() const {
    return (m_nID >= 5417 && m_nID <= 5420) || (m_nID >= 5509 && m_nID <= 5516) ||
           (m_nID >= 8000 && m_nID <= 8100);
}

// --- Equipment

void CEquipItem::Init(const Item& item, int bag) {
    CItem::Init(item, bag);
    RefreshInfo();
}

void CEquipItem::MakeTips(const ZERU::Octets& tips) {
    ReadTips("CEquipItem", tips, m_nLevel, m_nRefine, m_nThird);
}

// Adds to the name and the colour, so it must run just once after each time the table values are
// taken. A second run would append the refining twice.
void CEquipItem::RefreshInfo() {
    const item::cequipconfig& record = item::GetcequipconfigTableInstance().getRecorder(m_nID);
    if (record.id == -1 || attr::GetclevelconfigTableInstance().getRecorder(m_nLevel).id == -1)
        return;
    m_nPosition = record.position;
    if (m_nRefine > 0) {
        // Refining 1 to 8 lifts the colour by one, 9 and more by two, up to 7. Colour 4 at +9
        // becomes 6.
        m_nColor = std::min(m_nColor + (m_nRefine > 8 ? 2 : 1), 7);
        m_strName += L"+" + std::to_wstring(m_nRefine);
    }

    // The gain from refining is multiplied by the number of full tens in the level, except for
    // speed.
    const int tens = m_nLevel / 10;
    const double camp = RoleData().getAttribute(m_nCamp);
    const auto stats = [&](int levels, int refine) -> BattleStats {
        // Base 100, growth 2 and refining gain 1.5 at level 25, refined 3 times: 100 + 2 * 24 + 2
        // * 1.5 * 3 = 157, before the camp factor.
        const auto stat = [&](int base, double perLevel, double perRefine, int times) {
            return RoundStat((base + perLevel * levels + times * perRefine * refine) * camp);
        };
        return {stat(record.army, record.armygrow, record.armyremakegrow, tens),
                stat(record.atta, record.attagrow, record.attaremakegrow, tens),
                stat(record.denf, record.denfgrow, record.denfremakegrow, tens),
                stat(record.wise, record.wisegrow, record.wiseremakegrow, tens),
                stat(record.speed, record.speedgrow, record.speedremakegrow, 1)};
    };
    m_stats = stats(m_nLevel - 1, m_nRefine);
    m_nextLevel = stats(m_nLevel, m_nRefine);
    m_nextRefine = stats(m_nLevel - 1, m_nRefine + 1);
    m_nScore = m_stats.GetScore();
}

// --- Souls and fragments

void CSoulItem::Init(const Item& item, int bag) {
    CItem::Init(item, bag);
    const item::citemattr& record = ItemRecord(m_nID);
    if (record.id == -1) return;
    m_nHeroID = record.par1;
    // Needs the final colour, which CItem::Init() has set for souls by now.
    m_nNeedNum = CMainRoleDataManager::getSoulNeedNumWithColor(m_nID, m_nColor);
}

void CChipsItem::Init(const Item& item, int bag) {
    CItem::Init(item, bag);
    const chips::CChips& record = chips::GetCChipsTableInstance().getRecorder(m_nID);
    if (record.id == -1) return;
    m_nChipsType = record.chipsType;
    m_nItemSn = record.itemSn;
    m_nNeedNum = CMainRoleDataManager::getSuiPianNeedNumWithColor(m_nID, m_nColor);
}

void CChipsItem::Init(const chips::CChips& record) {
    InitOffer(*this, record.id, 0, 0);
    // The needed number depends on the colour, so it is known only after InitOffer(). The count of
    // 0 passed there is a placeholder.
    m_nNum = m_nNeedNum;
}

// --- Offers of the shops

void CShopItem::Init(const item::cshopconfig& record) {
    InitOffer(*this, record.itemid, record.id, record.num);
    m_nShopType = record.shoptype;
    m_nPrice = record.price;
    m_nRewardColor = record.rewardcolor;
}

void CVipShopItem::Init(const game::cvipstore& record) {
    // The count is that of one purchase; the table's num goes to m_nStoreNum. m_nBoughtNum is not
    // touched here.
    InitOffer(*this, record.item, record.id, 1);
    m_nVip = record.vip;
    m_nType = record.type;
    m_nPrice = record.price;
    m_nStoreNum = record.num;
    m_nItemColor = record.itemcolor;
}
