// Measures the conversion of a role with 300 heroes and 500 items to bytes and back. Protocol
// buffers do the same for comparison.
#include <benchmark/benchmark.h>

#include "protocols/Role.h"
#ifdef HAVE_PROTOBUF
#include "role.pb.h"
#endif

namespace {

using dravel::gsp::RoleDetail;
using Stream = ZERU::Marshal::OctetsStream;

constexpr int Heroes = 300;
constexpr int Items = 500;
constexpr char Tips[] = "\1\2\3\4\5";  // 6 bytes with the final 0, like a skill's data

// Builds the same role on each call, so the benchmarks here convert equal data and their times can
// be compared.
RoleDetail role() {
    RoleDetail role;
    role.roleId = 1234567;
    role.roleName = L"Adventurer";
    role.level = 60;
    // Needs more than 32 bits.
    role.money = 9876543210;
    for (int i = 0; i < Items; ++i) {
        // Spreads the items over the bags 1 to 4, with 125 in each: item 0 goes to bag 1, item 3
        // to bag 4, and item 4 to bag 1 again.
        role.bags[i % 4 + 1].items.push_back(
            {int16_t(3000 + i), 100000 + i, 5, ZERU::Octets(Tips, sizeof Tips)});
    }
    for (int i = 0; i < Heroes; ++i) {
        role.heroes.push_back({int16_t(i + 1), int16_t(9000 + i), i * 1000, 4, 2, 1, 30, 100, 200,
                               300, 400, ZERU::Octets(Tips, sizeof Tips)});
    }
    return role;
}

void marshal(benchmark::State& state) {
    // Built outside the loop, so its cost is not measured.
    const RoleDetail sent = role();
    for (auto _ : state) {
        // Each pass starts with an empty stream, so creating and freeing it counts in the time.
        Stream bytes;
        bytes << sent;
        benchmark::DoNotOptimize(bytes.size());
    }
}
BENCHMARK(marshal);

void unmarshal(benchmark::State& state) {
    Stream bytes;
    bytes << role();
    for (auto _ : state) {
        // Reads from a copy, so that the original stays whole for the next pass. The time includes
        // this copy, which unmarshal_protobuf() does not need.
        Stream arrived(bytes);
        RoleDetail received;
        arrived >> received;
        benchmark::DoNotOptimize(received.heroes.size());
    }
}
BENCHMARK(unmarshal);

#ifdef HAVE_PROTOBUF
// Takes the values from role(), so that both formats carry the same data. The name is written
// again because the source holds it as wide text.
peer::Role peerRole() {
    const RoleDetail source = role();
    // The explicit length keeps the final 0. Without it, the text would end before the 0 and have
    // 5 bytes instead of 6.
    const std::string tips(Tips, sizeof Tips);
    peer::Role role;
    role.set_role_id(source.roleId);
    role.set_role_name("Adventurer");
    role.set_level(source.level);
    role.set_money(source.money);
    for (const auto& [number, bag] : source.bags) {
        for (const auto& from : bag.items) {
            // The index operator creates a bag when its first item arrives.
            peer::Item& item = *(*role.mutable_bags())[number].add_items();
            item.set_item_id(from.itemId);
            item.set_item_key(from.itemKey);
            item.set_item_num(from.itemNum);
            item.set_tips(tips);
        }
    }
    for (const auto& from : source.heroes) {
        peer::Hero& hero = *role.add_heroes();
        hero.set_hero_key(from.heroKey);
        hero.set_hero_id(from.heroId);
        hero.set_ext_exp(from.extExp);
        hero.set_base_color(from.baseColor);
        hero.set_evolution(from.evolution);
        hero.set_evo_progress(from.evoProgress);
        hero.set_xiulian_times(from.xiulianTimes);
        hero.set_xiulian_army(from.xiulianArmy);
        hero.set_xiulian_attack(from.xiulianAttack);
        hero.set_xiulian_defend(from.xiulianDefend);
        hero.set_xiulian_wisdom(from.xiulianWisdom);
        hero.set_skill_tips(tips);
    }
    return role;
}

void marshal_protobuf(benchmark::State& state) {
    const peer::Role sent = peerRole();
    for (auto _ : state) {
        // New in each pass, like the stream in marshal().
        std::string bytes;
        sent.SerializeToString(&bytes);
        benchmark::DoNotOptimize(bytes.size());
    }
}
BENCHMARK(marshal_protobuf);

void unmarshal_protobuf(benchmark::State& state) {
    std::string bytes;
    peerRole().SerializeToString(&bytes);
    for (auto _ : state) {
        peer::Role received;
        received.ParseFromString(bytes);
        benchmark::DoNotOptimize(received.heroes_size());
    }
}
BENCHMARK(unmarshal_protobuf);
#endif

}  // namespace
