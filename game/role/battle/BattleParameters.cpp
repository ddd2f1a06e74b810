/*
 * Reads parameters from the texts of a table and converts them to strings, numbers or pairs of
 * numbers.
 */
#include "game/role/battle/BattleParameters.h"

#include "config/para.h"
#include "util/StringCover.h"

namespace {

const std::wstring& TextOf(int id) {
    return dravel::gsp::para::GetcparaconfigTableInstance().getRecorder(id).para;
}

}  // namespace

WStringValue::WStringValue(int id) : value(TextOf(id)) {}

StringValue::StringValue(int id) : value(ws2s(TextOf(id))) {}

template <class Number> NumberValue<Number>::NumberValue(int id)
    : value(ScanNumber<Number>(TextOf(id))) {}

template <class Number> PairValue<Number>::PairValue(int id) {
    const std::vector<std::wstring> parts = StringCover::splitString(TextOf(id), L";");
    // The text "30" sets only `first`; `second` keeps its 0.
    if (!parts.empty()) first = ScanNumber<Number>(parts[0]);
    if (parts.size() > 1) second = ScanNumber<Number>(parts[1]);
}

// The constructors are defined in this file, so other files can link only the number types listed
// here.
template struct NumberValue<int>;
template struct NumberValue<float>;
template struct PairValue<int>;
template struct PairValue<float>;
