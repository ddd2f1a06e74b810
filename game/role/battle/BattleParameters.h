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

// A parameter is a text of the table. One that is missing is empty, and what is no number is 0.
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

// Written "first;second".
template <class Number> struct PairValue {
    explicit PairValue(int id);
    Number first = 0;
    Number second = 0;
};
using IntPairValue = PairValue<int>;
using FloatPairValue = PairValue<float>;
