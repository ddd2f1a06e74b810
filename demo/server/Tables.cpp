/*
 * Reads table values as they apply to a role's camp, and reports records that are lacking. Camps
 * count from 1 and the arrays from 0, hence the - 1 in the lookups. The rank found in
 * camps::Nearness picks both the colour and the share, so these two agree; without a valid camp on
 * both sides, neither is changed.
 */
#include "demo/server/Tables.h"

#include <cxxabi.h>

#include <algorithm>
#include <cstdlib>
#include <memory>

#include "config/attr.h"
#include "config/Camps.h"
#include "config/item.h"
#include "config/task.h"
#include "demo/server/World.h"
#include "platform/Log.h"

namespace server {

using camps::IsCamp;

void refuseForLack(const std::type_info& record, const std::string& lack) {
    // The demangled name is allocated with malloc(), so free() must release it. It is null on
    // failure, and the raw name is logged instead.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(record.name(), nullptr, nullptr, nullptr), &std::free);
    platform::logOnce(
        platform::LogPriority::Warn,
        std::string("the table ") + (name ? name.get() : record.name()) + " lacks " + lack);
    refuse();
}

int colorFor(int ownCamp, int camp, int color) {
    if (!IsCamp(ownCamp) || !IsCamp(camp)) return color;
    return camps::Colors[camps::Nearness[ownCamp - 1][camp - 1]];
}

float shareFor(int ownCamp, int camp) {
    if (!IsCamp(ownCamp) || !IsCamp(camp)) return 1;
    const auto& base = task::GetcbasedatacfgTableInstance().getRecorder(1);
    const int percents[] = {base.heropurpleoneatt, base.heropurpletwoatt, base.heroblueoneatt,
                            base.herobluetwoatt,   base.herogreenatt,     base.herowhiteatt};
    // The float matters at halves: 15 * 0.7F is just below 10.5 and rounds to 10, where a double
    // would give 11.
    return percents[camps::Nearness[ownCamp - 1][camp - 1]] / 100.0F;
}

int variantFor(int ownCamp, int itemId, int variant) {
    const item::citemattr* const record = findRecord(item::GetcitemattrTableInstance(), itemId);
    if (!record || record->camp != 0) return itemId;
    return camps::VariantOf(record->par1, ownCamp, variant);
}

int skillExperienceFor(int ownCamp, int skillId, int level) {
    constexpr int OfOtherColors = 10000;
    const auto& skill = recordOf(item::GetcitemattrTableInstance(), skillId);
    const auto& step = recordOf(attr::GetclevelconfigTableInstance(), level);
    const int needs[] = {step.skillexp1, step.skillexp2, step.skillexp3, step.skillexp4,
                         step.skillexp5};
    // Colour 1 has index 0. A colour of 0 wraps round to a huge index and so, like colours above
    // 5, gets OfOtherColors.
    const size_t index = static_cast<size_t>(colorFor(ownCamp, skill.camp, skill.color) - 1);
    return index < std::size(needs) ? needs[index] : OfOtherColors;
}

int64_t recoveryInterval() {
    // A table value below 1 counts as one minute, so the interval stays positive.
    return std::max(task::GetcbasedatacfgTableInstance().getRecorder(1).recoveryInterval, 1) *
           World::Minute;
}

}  // namespace server
