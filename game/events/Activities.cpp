/*
 * Turns the server's activity records into event objects and works out the state of a meal from
 * the time of day. Create picks the class by kind; Init then fills the object, first from the
 * payload through the virtual MakeTips, then with type, icon and colour from the config table.
 * Each MakeTips lists its fields in the order in which they lie in the payload, because Decode
 * reads them in sequence. MealAt depends on its arguments alone.
 */
#include "game/events/Activities.h"

#include "config/task.h"
#include "platform/Log.h"
#include "util/TimeText.h"

using namespace dravel::gsp;

namespace {

// Reads the values one after another. If one cannot be read whole, it stays as it was, and so do
// all that follow.
template <class... Values>
void Decode(const char* kind, const CBaseEvent::Payload& payload, Values&... values) try {
    // Reading goes into a fresh value that is moved over only on success, so an exception halfway
    // leaves the old value intact.
    const auto read = [&payload](auto& value) {
        std::remove_reference_t<decltype(value)> whole{};
        payload >> whole;
        value = std::move(whole);
    };
    (read(values), ...);
} catch (const ZERU::Marshal::Exception&) {
    platform::log(platform::LogPriority::Warn, "main", " %s Marshal Error", kind);
}

}  // namespace

std::unique_ptr<CBaseEvent> CBaseEvent::Create(int kind) {
    switch (kind) {
        case task::ActivityKinds::Meals:
            return std::make_unique<CLiangCangEvent>();
        case task::ActivityKinds::SignIn:
            return std::make_unique<CQiandaoEvent>();
        case task::ActivityKinds::LevelGifts:
            return std::make_unique<CShengjiEvent>();
        case task::ActivityKinds::Week:
            return std::make_unique<CWeekEvent>();
        case task::ActivityKinds::TopUp:
            return std::make_unique<CAddCashEvent>();
        case task::ActivityKinds::MonthCard:
            return std::make_unique<CYuekaEvent>();
        case task::ActivityKinds::Spending:
            return std::make_unique<CLeijixiaohaoEvent>();
        default:
            return nullptr;
    }
}

void CBaseEvent::Init(const task::ActivityInfo& info) {
    m_nID = info.id;
    MakeTips(Payload(info.payload));
    const auto& record = task::GetceventconfigTableInstance().getRecorder(m_nID);
    // Without a record, type, icon and colour keep their old values; the id and the payload's
    // values are already set by then.
    if (record.id == -1) return;
    m_nType = record.type;
    m_nIcon = record.icon;
    m_nColor = record.color;
}

void CLiangCangEvent::MakeTips(const Payload& payload) {
    Decode("CLiangCangEvent", payload, m_claimed[0], m_claimed[1]);
}

void CQiandaoEvent::MakeTips(const Payload& payload) {
    Decode("CQiandaoEvent", payload, m_day, m_claimed);
}

void CShengjiEvent::MakeTips(const Payload& payload) {
    Decode("CShengjiEvent", payload, m_levelBase);
}

void CAddCashEvent::MakeTips(const Payload& payload) {
    Decode("CAddCashEvent", payload, m_view);
}

void CLeijixiaohaoEvent::MakeTips(const Payload& payload) {
    Decode("CLeijixiaohaoEvent", payload, m_view);
}

Meal MealAt(int meal, bool claimed, int64_t timeOfDay) {
    constexpr int64_t Hour = BWLD_UTILS::HourMilliSeconds;
    constexpr struct {
        int64_t served, late, missed;
    } Times[] = {{11 * Hour, 14 * Hour, 19 * Hour}, {19 * Hour, 22 * Hour, 24 * Hour}};
    // For meal 0, 10:30 gives NotYet with 1800 seconds to wait, 14:00 sharp is still Served, a
    // millisecond later is Late, and from 19:00 on it is Missed.
    const auto& [served, late, missed] = Times[meal];
    if (claimed) return {Meal::Eaten};
    if (timeOfDay < served) return {Meal::NotYet, static_cast<int>((served - timeOfDay) / 1000)};
    if (timeOfDay <= late) return {Meal::Served};
    return {timeOfDay < missed ? Meal::Late : Meal::Missed};
}
