#pragma once

#include <cstdint>
#include <string>

#include "pfs/CDataBlock.h"
#include "util/StringCover.h"

namespace PFSX {

// Text conversions of the package layer: paths for the operating system, and numbers, hashes and
// data for the meta files.
class CStringHelper {
public:
    template <class... Arguments> static size_t utf_length(Arguments... arguments) {
        return StringCover::utf_length(arguments...);
    }
    template <class... Arguments> static size_t encoded_size(Arguments... arguments) {
        return StringCover::encoded_size(arguments...);
    }
    template <class... Arguments> static size_t encode(Arguments... arguments) {
        return StringCover::encode(arguments...);
    }

    // Convert to and from UTF-8. Texts are cut at 4096 bytes or characters.
    static std::string Wstring2String(const std::wstring& text) {
        return StringCover::SUNWstring2String(text);
    }
    static std::wstring String2Wstring(const std::string& text) {
        return StringCover::SUNString2Wstring(text);
    }

    static std::wstring Int2String(int number) { return std::to_wstring(number); }
    static std::wstring UInt2String(unsigned number) { return std::to_wstring(number); }
    static std::wstring Long2String(long number) { return std::to_wstring(number); }
    static std::wstring FileSize2String(uint64_t size) { return std::to_wstring(size); }
    static std::wstring Double2String(double number) { return StringCover::NumTowstring(number); }
    static int String2Int(const std::wstring& text) { return ScanNumber<int>(text); }
    static uint64_t String2FileSize(const std::wstring& text) { return ScanNumber<uint64_t>(text); }

    // Data is written as two lower-case hexadecimal digits per byte. When a text has an odd number
    // of digits, its last digit becomes a byte of its own.
    static int HexToInt(wchar_t digit);
    static std::wstring Data2String(const PFS::CDataBlock& data);
    static PFS::CDataBlock String2Data(const std::wstring& text);

    // A hash is written as 16 hexadecimal digits, the lowest byte first.
    static std::wstring Hash2String(uint64_t hash);
    static uint64_t String2Hash(const std::wstring& text);
};

}  // namespace PFSX
