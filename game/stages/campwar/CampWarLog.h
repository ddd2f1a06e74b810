#pragma once

#include <list>

#include "protocols/CampWar.h"

namespace GUI {
class RichEditbox;
}

// The battle log of the camp war: coloured lines for fights and buffs, and the fights of a round,
// which wait in a queue and are played in batches.
class CampWarLog {
public:
    using Roles = std::list<dravel::gsp::campwar::RRoleInfo>;

    void SetBox(GUI::RichEditbox* box);
    void Clear();  // the queue too

    void WriteFight(const dravel::gsp::campwar::msg::SStartCampWarFight& fight);
    void WriteBuff(const std::wstring& name, int buffType, const Roles& enemies);

    // A single fight joins the queue; any other list takes its place.
    void Queue(const std::list<dravel::gsp::campwar::CampWarMessage>& fights);
    void PlayNextBatch();  // the fifteenth brings all that is left

    // Into a box of their own. Who is missing among the own roles is added to them.
    static void ListOwnRoles(GUI::RichEditbox* box, const Roles& roles);
    static void ListEnemyRoles(GUI::RichEditbox* box, const Roles& roles);

private:
    static constexpr size_t BatchCount = 15;

    void AppendRoundFight(const dravel::gsp::campwar::CampWarMessage& fight);

    GUI::RichEditbox* m_pBox = nullptr;
    std::list<dravel::gsp::campwar::CampWarMessage> m_queue;  // not written yet
    size_t m_batchSize = 1;
    size_t m_batchesLeft = 0;
};

// Whether the role itself has fought there, and not two others.
bool IsOwnFight(const dravel::gsp::campwar::msg::SStartCampWarFight& fight);
