#include "pfs/CStringHelper.h"

#include <algorithm>

namespace PFSX {

int CStringHelper::HexToInt(wchar_t digit) {
    if (digit >= L'0' && digit <= L'9') return digit - L'0';
    if (digit >= L'a' && digit <= L'f') return digit - L'a' + 10;
    if (digit >= L'A' && digit <= L'F') return digit - L'A' + 10;
    return 0;
}

std::wstring CStringHelper::Data2String(const PFS::CDataBlock& data) {
    constexpr wchar_t Digits[] = L"0123456789abcdef";
    std::wstring text;
    text.reserve(size_t{data.GetSize()} * 2);
    const uint8_t* bytes = data.GetData();
    for (uint32_t i = 0; i < data.GetSize(); ++i) {
        text += Digits[bytes[i] >> 4];
        text += Digits[bytes[i] & 15];
    }
    return text;
}

PFS::CDataBlock CStringHelper::String2Data(const std::wstring& text) {
    PFS::CDataBlock data;
    data.Resize((text.size() + 1) / 2);
    uint8_t* bytes = data.GetData();
    for (size_t i = 0; i < text.size(); ++i)
        bytes[i / 2] = static_cast<uint8_t>(bytes[i / 2] << 4 | HexToInt(text[i]));
    return data;
}

std::wstring CStringHelper::Hash2String(uint64_t hash) {
    uint8_t bytes[8];
    for (uint8_t& byte : bytes) {
        byte = static_cast<uint8_t>(hash);
        hash >>= 8;
    }
    return Data2String(PFS::CDataBlock(bytes, sizeof bytes));
}

uint64_t CStringHelper::String2Hash(const std::wstring& text) {
    const PFS::CDataBlock data = String2Data(text);
    uint64_t hash = 0;
    for (uint32_t i = std::min(data.GetSize(), 8u); i > 0; --i)
        hash = hash << 8 | data.GetData()[i - 1];
    return hash;
}

}  // namespace PFSX
