#include "pfs/PackagePath.h"

#include <algorithm>

#include "pfs/CEnv.h"
#include "util/WideText.h"

namespace PFS {

namespace {

bool IsSeparator(wchar_t character) {
    return character == L'/' || character == L'\\';
}

bool Passes(bool good, const std::wstring& text) {
    if (!good) CEnv::GetOutLogInstance()->Print(L" error : %s\n", text.c_str());
    return good;
}

// Whether the path is longer than "/", begins with "/" and does not end with it.
bool IsNamed(const std::wstring& path) {
    return path.size() > 1 && path.front() == L'/' && path.back() != L'/';
}

// Whether MakeCanonicalPath() may have to change the path. Also true for names that begin with a
// dot, which are rare.
bool MayNeedWork(const std::wstring& path) {
    for (size_t i = 0; i < path.size(); ++i) {
        if (path[i] == L'\\') return true;
        if (path[i] == L'/' && i + 1 < path.size() && (path[i + 1] == L'/' || path[i + 1] == L'.'))
            return true;
    }
    return false;
}

// Calls `function` with the start and the length of each part of the path.
template <class Function> void ForEachPart(const std::wstring& path, Function function) {
    for (size_t begin = 0; begin < path.size();) {
        const size_t end =
            std::find_if(path.begin() + begin, path.end(), IsSeparator) - path.begin();
        if (end > begin) function(begin, end - begin);
        begin = end + 1;
    }
}

}  // namespace

bool CheckDirFileStringFormat(const std::wstring& path) {
    const auto isForbidden = [](wchar_t character) {
        return character == L'\\' || tolower_x(character) != character;
    };
    return Passes(IsNamed(path) && std::none_of(path.begin(), path.end(), isForbidden), path);
}

bool CheckDirFileStringFormatEx(std::wstring& path) {
    if (!Passes(IsNamed(path), path)) return false;
    MakeLower(path);
    return true;
}

bool CheckDeviceStringFormat(const std::wstring& device) {
    const bool good = !device.empty() && device[0] != L'.' &&
                      (device[0] != L'/' || device.find(L'\\') == std::wstring::npos);
    return Passes(good, device);
}

void MakeCanonicalPath(std::wstring& path) {
    if (!MayNeedWork(path)) return;
    std::wstring canonical;
    canonical.reserve(path.size());
    const bool isRooted = IsSeparator(path[0]);
    ForEachPart(path, [&](size_t begin, size_t length) {
        if (path.compare(begin, length, L".") == 0) return;
        if (path.compare(begin, length, L"..") == 0) {
            const size_t parent = canonical.rfind(L'/');
            canonical.resize(parent == std::wstring::npos ? 0 : parent);
            return;
        }
        if (isRooted || !canonical.empty()) canonical += L'/';
        canonical.append(path, begin, length);
    });
    path.swap(canonical);
}

bool IsPathInside(const std::wstring& path, const std::wstring& directory) {
    return path.size() >= directory.size() && path.compare(0, directory.size(), directory) == 0 &&
           (path.size() == directory.size() || path[directory.size()] == L'/');
}

std::wstring JoinPath(const std::wstring& directory, const std::wstring& path) {
    const bool isJoined = path.empty() || IsSeparator(path[0]);
    return isJoined ? directory + path : directory + L'/' + path;
}

bool HasParentPart(const std::wstring& path) {
    bool found = false;
    ForEachPart(path, [&](size_t begin, size_t length) {
        found |= path.compare(begin, length, L"..") == 0;
    });
    return found;
}

bool IsRootPath(const std::wstring& path) {
    bool isRoot = true;
    ForEachPart(path, [&](size_t begin, size_t length) {
        isRoot &= path.compare(begin, length, L".") == 0;
    });
    return isRoot;
}

std::wstring WithForwardSlashes(std::wstring path) {
    std::replace(path.begin(), path.end(), L'\\', L'/');
    return path;
}

void MakeLower(std::wstring& text) {
    for (wchar_t& character : text) character = tolower_x(character);
}

bool EqualsIgnoringCase(const std::wstring& one, const std::wstring& other) {
    return std::equal(one.begin(), one.end(), other.begin(), other.end(),
                      [](wchar_t a, wchar_t b) { return tolower_x(a) == tolower_x(b); });
}

}  // namespace PFS
