#pragma once

#include <list>

#include "protocols/CampWar.h"

namespace GUI {
class RichEditbox;
}

// The battle log of the camp war: coloured lines about fights and buffs. Fights that are passed to
// Queue() are written in batches, by PlayNextBatch().
class CampWarLog {
public:
    using Roles = std::list<dravel::gsp::campwar::RRoleInfo>;

    void SetBox(GUI::RichEditbox* box);
    void Clear();  // clears the box and the queue

    void WriteFight(const dravel::gsp::campwar::msg::SStartCampWarFight& fight);
    void WriteBuff(const std::wstring& name, int buffType, const Roles& enemies);

    // A single fight is added to the queue; any other list replaces the queue.
    void Queue(const std::list<dravel::gsp::campwar::CampWarMessage>& fights);
    // writes some fights of the queue; the fifteenth call after Queue() writes all that are left
    void PlayNextBatch();

    // These list the roles of one side in `box`. ListOwnRoles() adds the player's own role if it is
    // missing.
    static void ListOwnRoles(GUI::RichEditbox* box, const Roles& roles);
    static void ListEnemyRoles(GUI::RichEditbox* box, const Roles& roles);

private:
    static constexpr size_t BatchCount = 15;

    void AppendRoundFight(const dravel::gsp::campwar::CampWarMessage& fight);

    GUI::RichEditbox* m_pBox = nullptr;
    std::list<dravel::gsp::campwar::CampWarMessage> m_queue;  // fights that are not written yet
    size_t m_batchSize = 1;
    size_t m_batchesLeft = 0;
};

// Whether the player's own role has taken part in the fight.
bool IsOwnFight(const dravel::gsp::campwar::msg::SStartCampWarFight& fight);
