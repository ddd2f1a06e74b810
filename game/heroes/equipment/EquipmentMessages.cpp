#include "game/heroes/equipment/EquipmentMessages.h"

#include "game/home/shared/Screens.h"
#include "game/shell/ui/CGameUImanager.h"
#include "game/shell/ui/CTexiaoDlg.h"
#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

constexpr const wchar_t* Enhanced = L"geffect/ui/shanguangmingzi/qianghuachenggong";
constexpr const wchar_t* EnhancedTimes = L"geffect/ui/shanguangmingzi/qianghuabaoji";
constexpr const wchar_t* Recast = L"geffect/ui/shanguangmingzi/chongzhuchenggong";
constexpr const wchar_t* RecastWell = L"geffect/ui/shanguangmingzi/chongzhubaoji";
constexpr int MostLevels = 5;

void PlayOnce(const wchar_t* effect) {
    CGameUImanager::GetInstance()->AddUIEffect(nullptr, effect, false);
}

void OnEnhanced(const item::SRefreshRefineEquip& reply) {
    const int levels = reply.result;
    if (levels < 1 || levels > MostLevels) return;
    if (auto* screen = Show<CTexiaoDlg>())
        screen->PlayTexiaoEffect(levels == 1 ? Enhanced : EnhancedTimes + std::to_wstring(levels));
}

void OnRecast(const item::SRefreshRenewEquip& reply) {
    PlayOnce(reply.critical ? RecastWell : Recast);
}

void OnTrained(const item::SLevelUpSkillItem&) {
    PlayOnce(Enhanced);
}

}  // namespace

std::vector<MessageBinding> BindEquipmentMessages() {
    return {onMessage<item::SRefreshRefineEquip>(OnEnhanced),
            onMessage<item::SRefreshRenewEquip>(OnRecast),
            onMessage<item::SLevelUpSkillItem>(OnTrained)};
}
