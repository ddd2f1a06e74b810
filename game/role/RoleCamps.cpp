// How the role's camp changes colours, item ids and stats.
#include "config/Camps.h"
#include "config/campwar.h"
#include "config/item.h"
#include "config/task.h"
#include "game/role/CMainRoleDataManager.h"
#include "game/role/ItemIds.h"

using namespace dravel::gsp;
using namespace dravel::gsp::camps;

namespace {

// Builds the text that names a picture in an imageset: "newbattle11", camp 3 and an empty kind
// give "set:newbattle11 image:camp3". A number that is no camp gives an empty text.
std::string CampPicture(const char* imageset, int camp, const char* kind) {
    if (!IsCamp(camp)) return {};
    return std::string("set:") + imageset + " image:" + CMainRoleDataManager::GetCampKey(camp) +
           kind;
}

}  // namespace

void CMainRoleDataManager::initHeroVal() {
    const task::cbasedatacfg& record = task::GetcbasedatacfgTableInstance().getRecorder(1);
    // Without the record, the factors stay as they were.
    if (record.id == -1) return;
    // The order matters: Nearness yields an index into m_fCampAttr, so each percentage must stand
    // at the rank it belongs to. The list must also have at least as many entries as m_fCampAttr.
    // A percentage of 80 becomes the factor 0.8.
    const int percents[] = {record.heropurpleoneatt, record.heropurpletwoatt, record.heroblueoneatt,
                            record.herobluetwoatt,   record.herogreenatt,     record.herowhiteatt};
    for (size_t i = 0; i < m_fCampAttr.size(); ++i) m_fCampAttr[i] = percents[i] / 100.0F;
}

float CMainRoleDataManager::getAttribute(int camp) const {
    const int own = m_roleDetail.camp;
    // The factor 1 leaves a stat unchanged. It applies to the role's own camp and whenever either
    // side has no camp.
    if (!IsCamp(camp) || !IsCamp(own) || camp == own) return 1;
    return m_fCampAttr[Nearness[own - 1][camp - 1]];
}

int CMainRoleDataManager::getColorWithCamp(int camp, int color) const {
    return getOtherColorWithCamp(m_roleDetail.camp, camp, color);
}

int CMainRoleDataManager::getOtherColorWithCamp(int fromCamp, int camp, int color) const {
    if (!IsCamp(fromCamp) || !IsCamp(camp)) return color;
    // Camps are numbered from 1 and the table from 0. The result depends only on the two camps;
    // the colour passed in is just the fallback for a missing camp.
    return Colors[Nearness[fromCamp - 1][camp - 1]];
}

int CMainRoleDataManager::getColorWithIdAndCamp(int camp, int color, int itemId) const {
    const ItemFamily family = FamilyOf(itemId);
    // The range test relies on Equipment, Skill and Soul being neighbours in ItemFamily. Example:
    // id 4215 belongs to family 4, Equipment, so its colour depends on the camp.
    const bool hasCamp = (family >= ItemFamily::Equipment && family <= ItemFamily::Soul) ||
                         family == ItemFamily::Hero || IsSuiPianId(itemId);
    return hasCamp ? getColorWithCamp(camp, color) : color;
}

int CMainRoleDataManager::getItemIdWithIdAndDis(int index, int id) const {
    return VariantOf(id, m_roleDetail.camp, index);
}

bool CMainRoleDataManager::getCampWithItemidAndDis(int index, int id) const {
    // Up to index 1 the camp digit of the id decides: 4215 fits a role of camp 2. Above that, the
    // id must be exactly the variant for the role's camp.
    return index > 1 ? id == getItemIdWithIdAndDis(index, id) : CampOf(id) == m_roleDetail.camp;
}

// For souls. A soul without a camp counts as one of camp 1 if the role's camp has an odd number,
// otherwise as one of camp 2.
int CMainRoleDataManager::getColor(int id, int base) const {
    // Examples for a soul without a camp: role camp 3 gives 2 - 1 = 1, and role camp 4 gives 2 - 0
    // = 2.
    const int camp = IsCamp(CampOf(id)) ? CampOf(id) : 2 - m_roleDetail.camp % 2;
    return base + getColorWithCamp(camp, 0);
}

CMainRoleDataManager::ItemLook CMainRoleDataManager::getIconAndColorWithCfg(
    const item::citemattr& record, int index) const {
    // A record with camp 0 stands for a choice by camp: its par1 is the id from which the variant
    // for the role's camp is derived. Id, icon, colour and name then all come from that variant's
    // record.
    const item::citemattr& used = record.camp != 0 ? record
                                                   : item::GetcitemattrTableInstance().getRecorder(
                                                         getItemIdWithIdAndDis(index, record.par1));
    return {used.id, used.icon, getColorWithIdAndCamp(used.camp, used.color, used.id), used.name};
}

// --- How camps and colours are shown

std::wstring CMainRoleDataManager::GetCampName(int camp) {
    return campwar::GetCCampNameInfoTableInstance().getRecorder(camp).campName;
}

std::string CMainRoleDataManager::GetCampKey(int camp) {
    return IsCamp(camp) ? "camp" + std::to_string(camp) : "";
}

std::string CMainRoleDataManager::GetCampKeySelected(int camp) {
    // The check is needed here too, as otherwise a number without a camp would give the bare
    // suffix.
    return IsCamp(camp) ? GetCampKey(camp) + "selected" : "";
}

std::string CMainRoleDataManager::GetCampIcon(int camp) {
    return CampPicture("newbattle11", camp, "");
}

std::string CMainRoleDataManager::GetCampIconSelected(int camp) {
    return CampPicture(m_strCampImageset, camp, "selected");
}

std::string CMainRoleDataManager::GetCampIconBig(int camp) {
    return CampPicture(m_strCampImageset, camp, "big");
}

std::wstring CMainRoleDataManager::GetColorValue(int color) {
    static constexpr const wchar_t* Values[] = {L"FF000000", L"FFFFFFFF", L"FF00FF00", L"FF0000FF",
                                                L"FF9A32CD", L"FFEE4000", L"FFFFD700"};
    return Values[GUI::toIndex(color, std::size(Values))];
}
