/*
 * Turns three server replies about improved items into effects on the screen.
 * BindEquipmentMessages() pairs the type of a reply with its handler, and the handlers keep no
 * state between replies.
 */
#include "game/heroes/equipment/EquipmentMessages.h"

#include "game/home/shared/Widgets.h"
#include "protocols/Item.h"

using namespace dravel::gsp;

namespace {

constexpr const wchar_t* Enhanced = L"geffect/ui/shanguangmingzi/qianghuachenggong";
constexpr const wchar_t* EnhancedTimes = L"geffect/ui/shanguangmingzi/qianghuabaoji";
constexpr const wchar_t* Recast = L"geffect/ui/shanguangmingzi/chongzhuchenggong";
constexpr const wchar_t* RecastWell = L"geffect/ui/shanguangmingzi/chongzhubaoji";
constexpr int MostLevels = 5;

void OnEnhanced(const item::SRefreshRefineEquip& reply) {
    const int levels = reply.result;
    // A result outside 1 to 5 plays nothing. One level plays the plain effect; for 3 levels, "3"
    // is appended to the path in EnhancedTimes.
    if (levels < 1 || levels > MostLevels) return;
    PlayEffectDialog(levels == 1 ? Enhanced : EnhancedTimes + std::to_wstring(levels));
}

void OnRecast(const item::SRefreshRenewEquip& reply) {
    PlayScreenEffect(reply.critical ? RecastWell : Recast);
}

void OnTrained(const item::SLevelUpSkillItem&) {
    PlayScreenEffect(Enhanced);
}

}  // namespace

std::vector<MessageBinding> BindEquipmentMessages() {
    return {onMessage<item::SRefreshRefineEquip>(OnEnhanced),
            onMessage<item::SRefreshRenewEquip>(OnRecast),
            onMessage<item::SLevelUpSkillItem>(OnTrained)};
}
