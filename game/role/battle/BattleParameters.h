// The size of the battle's screen, and the numbered parameters that tune its motions.
#pragma once

#include <string>

// clang-format off
constexpr int GetScreenWidth() { return 640; }
constexpr int GetScreenHeight() { return 960; }
constexpr int GetBattleWidth() { return 640; }
constexpr int GetBattleHeight() { return 960; }
constexpr int GetXOri() { return (GetScreenWidth() - GetBattleWidth()) / 2; }
constexpr int GetYOri() { return (GetScreenHeight() - GetBattleHeight()) / 2; }
// clang-format on

// These read a parameter by its id in the table cparaconfig, which holds texts. A missing one is
// empty. Where a number is read, a text that does not begin with one counts as 0.
struct WStringValue {
    explicit WStringValue(int id);
    std::wstring value;
};

struct StringValue {
    explicit StringValue(int id);
    std::string value;
};

template <class Number> struct NumberValue {
    explicit NumberValue(int id);
    Number value;
};
using IntValue = NumberValue<int>;
using FloatValue = NumberValue<float>;

// Two numbers; the table holds them as "first;second".
template <class Number> struct PairValue {
    explicit PairValue(int id);
    Number first = 0;
    Number second = 0;
};
using IntPairValue = PairValue<int>;
using FloatPairValue = PairValue<float>;
