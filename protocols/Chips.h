// Fragments of items: who holds them, the fights for them, and making whole items of them.
#pragma once

#include "protocols/Message.h"

namespace dravel::gsp::chips {

struct HolderKinds : Constants {
    enum : int16_t { Computer, Role };
};

// An opponent who holds the requested fragment.
struct ChipsRoleInfo {
    int16_t kind = 0;  // HolderKinds
    int64_t roleId = 0;
    std::wstring name;
    int16_t level = 0;
    int32_t heroId = 0;  // for a computer opponent, its battle NPC id
    int32_t grade = 0;
    int32_t extra1 = 0;
    int32_t extra2 = 0;
    int8_t color = 0;

    template <class A> void fields(A& a) {
        a(kind, roleId, name, level, heroId, grade, extra1, extra2, color);
    }
};

namespace msg {

struct BeanImport : Message<BeanImport, 4301, 32> {};

struct CGetChipsRoleInfo : Message<CGetChipsRoleInfo, 4302, 64, 4303> {
    int32_t itemId = 0;
    int32_t itemKey = 0;

    template <class A> void fields(A& a) { a(itemId, itemKey); }
};

struct SGetChipsRoleInfo : Message<SGetChipsRoleInfo, 4303, 120000> {
    std::list<ChipsRoleInfo> roles;

    template <class A> void fields(A& a) { a(roles); }
};

// These fields are copied from the ChipsRoleInfo of the chosen opponent.
struct CChipsFight : Message<CChipsFight, 4304, 64, 4305> {
    int16_t kind = 0;
    int64_t roleId = 0;
    int32_t level = 0;

    template <class A> void fields(A& a) { a(kind, roleId, level); }
};

struct SChipsFight : Message<SChipsFight, 4305, 64, AnyReply> {};

struct CRefreshChipsRoleInfo : Message<CRefreshChipsRoleInfo, 4306, 64, 4303> {
    int32_t itemId = 0;
    int32_t itemKey = 0;

    template <class A> void fields(A& a) { a(itemId, itemKey); }
};

struct CGetChipsInfo : Message<CGetChipsInfo, 4307, 64, 4308> {};

struct SGetChipsInfo : Message<SGetChipsInfo, 4308, 120000> {
    int32_t fights = 0;    // fights used today, less the extra fights from items and purchases
    int32_t losses = 0;    // how often others took a fragment from the role today
    int64_t truceEnd = 0;  // in milliseconds; until then nobody can take a fragment from the role

    template <class A> void fields(A& a) { a(fights, losses, truceEnd); }
};

struct CChipsCompose : Message<CChipsCompose, 4309, 64, 4310> {
    int32_t itemId = 0;

    template <class A> void fields(A& a) { a(itemId); }
};

// The body has one byte or two. The game does not use them.
struct SChipsCompose : Message<SChipsCompose, 4310, 120000> {
    int8_t extra = 0;

    template <class A> void fields(A& a) { a(extra); }
    void unmarshal(const OctetsStream& from) override {
        Message::unmarshal(from);
        if (!from.eos()) from >> extra;
    }
};

using Messages =
    MessageList<BeanImport, CGetChipsRoleInfo, SGetChipsRoleInfo, CChipsFight, SChipsFight,
                CRefreshChipsRoleInfo, CGetChipsInfo, SGetChipsInfo, CChipsCompose, SChipsCompose>;

}  // namespace msg
}  // namespace dravel::gsp::chips
