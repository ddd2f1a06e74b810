#pragma once

#include <cstdint>
#include <memory>

#include "protocols/Task.h"

// The activities that the server runs, and the state of the day's two meals. CEventDlg shows them.

class CBaseEvent {
public:
    using Payload = ZERU::Marshal::OctetsStream;

    static std::unique_ptr<CBaseEvent> Create(int kind);  // null for a kind without a panel
    virtual ~CBaseEvent() = default;

    // Values that a damaged payload lacks stay as they were.
    virtual void Init(const dravel::gsp::task::ActivityInfo& info);
    virtual void MakeTips(const Payload&) {}

    int m_nID = 0;
    int m_nType = 0;
    int m_nIcon = 0;  // id of an item, whose icon is shown
    int m_nColor = 0;
};

class CLiangCangEvent : public CBaseEvent {
public:
    void MakeTips(const Payload& payload) override;

    uint8_t m_claimed[2] = {};
};

class CQiandaoEvent : public CBaseEvent {
public:
    void MakeTips(const Payload& payload) override;

    // Today's place in the current series of daily sign-ins. Some servers count from 0. Day 0
    // has no gifts in the table.
    uint8_t m_day = 0;
    uint8_t m_claimed = 0;
};

class CShengjiEvent : public CBaseEvent {
public:
    void MakeTips(const Payload& payload) override;

    int32_t m_levelBase = 0;  // gifts are offered for this level + 10, + 20 and + 30
};

class CWeekEvent : public CBaseEvent {};

class CYuekaEvent : public CBaseEvent {};

class CAddCashEvent : public CBaseEvent {
public:
    void MakeTips(const Payload& payload) override;

    dravel::gsp::task::ChargeActivityView m_view;
};

class CLeijixiaohaoEvent : public CBaseEvent {
public:
    void MakeTips(const Payload& payload) override;

    dravel::gsp::task::ConsumeActivityView m_view;
};

// The state of one of the day's two meals.
struct Meal {
    enum State { Eaten, NotYet, Served, Late, Missed };

    State state = Eaten;
    int secondsToWait = 0;

    bool CanBeClaimed() const { return state == Served || state == Late; }
    bool operator==(const Meal& other) const {
        return state == other.state && secondsToWait == other.secondsToWait;
    }
};
// `meal` is 0 or 1; `timeOfDay` is in milliseconds
Meal MealAt(int meal, bool claimed, int64_t timeOfDay);
