/*
 * Mounts the game's resources and reads package files whole, reporting those that are missing or
 * damaged. Init() has to succeed before package paths can be resolved. Background work goes to the
 * executor, and OnUpdate() completes it on the main thread within limits of time and upload size.
 */
#include "engine/core/FileIOManager.h"

#include <array>
#include <cstdio>
#include <string_view>

#include "engine/core/FileHelpers.h"
#include "engine/core/PObject.h"
#include "pfs/CBaseFile.h"
#include "platform/Clock.h"
#include "platform/Flaws.h"
#include "platform/Log.h"
#include "util/CFileUtil.h"
#include "util/StringCover.h"
#include "util/SystemUIUtil.h"

namespace Vendrake {

using platform::log;
using platform::LogPriority;

void PFSLog::VPrint(const wchar_t* format, va_list arguments) {
    std::array<wchar_t, 1024> text{};
    StringCover::vsnwprintf_x(text.data(), int(text.size()), format, arguments);
    std::fputs(ws2s(text.data()).c_str(), stdout);
}

bool FileIOManager::Init() {
    const std::string root = CFileUtil::GetRootDir() + "/artres";
    log(LogPriority::Debug, "main", "fileio init %s\n", root.c_str());
    // Shows the mount manager's reason with the real directory in place of "/knrp". It returns
    // false so that Init() can return its result directly.
    const auto fail = [&](const char* line) {
        log(LogPriority::Debug, "main", "%s", line);
        const std::wstring failure = replace(mounts_.GetFailure(), L"/knrp", s2ws(root));
        SystemUIUtil::showThatGameDoesNotStart(ws2s(failure) + ".");
        return false;
    };
    // The root must be mounted first, because the mount list is itself read through "/knrp".
    if (mounts_.ParseMountElement(L"/knrp", s2ws(root), L"", 0) != 0)
        return fail("mount root error.\n");
    log(LogPriority::Debug, "main", "mount root succ.\n");
    if (mounts_.MountDevicesFromXML(L"/knrp/cfg/mount_ios.xml") != 0)
        return fail("mount xml android err.\n");
    log(LogPriority::Debug, "main", "mount xml android succ.\n");
    log(LogPriority::Debug, "main", "fileio init succ.\n");
    return true;
}

bool FileIOManager::GetFileImage(const std::wstring& path, XBuffer& file) {
    PFS::CFile opened;
    if (!opened.Open(path, PFS::FILE_OPEN_EXISTING, PFS::FILE_ACCESS_READ)) {
        platform::reportFlaw("there is no file " + ws2s(path));
        return false;
    }
    XBuffer image(opened.GetImage());
    // An empty file counts as damaged. The caller's buffer is assigned only after this check, so
    // it keeps its content on failure.
    if (image.empty()) {
        ReportDamaged(path);
        return false;
    }
    file = std::move(image);
    return true;
}

bool FileIOManager::LoadPObject(const std::wstring& path, PObject& object) {
    XBuffer file;
    // GetFileImage() has already reported a failure of its own, so only content that the object
    // rejects is reported below.
    if (!GetFileImage(path, file)) return false;
    const bool isRead = object.LoadFromMem(file);
    if (!isRead) ReportDamaged(path);
    return isRead;
}

void FileIOManager::ReportDamaged(const std::wstring& path) {
    platform::reportFlaw("the file " + ws2s(path) + " is damaged");
}

std::wstring FileIOManager::Translate3DPathToVKPath(const std::wstring& path) {
    struct Rule {
        std::wstring_view first;   // characters with which the path may begin
        std::wstring_view second;  // characters that may follow; empty: any
        const wchar_t* folder;
    };
    // The first rule that fits decides, and the whole path is kept behind the folder. "ef\x"
    // becomes "/3d/ef/x", "sh\x" becomes "/config/sh/x" and "so\x" becomes "/so/x", while "sa\x"
    // fits no rule.
    constexpr Rule Rules[] = {{L"3Mm", L"", L"/"},
                              {L"Ee", L"", L"/3d/"},
                              {L"Ss", L"Hh", L"/config/"},
                              {L"Ss", L"Oo", L"/"}};
    const auto has = [&](size_t at, std::wstring_view letters) {
        // The length is checked before the character is read, so an empty path fits no rule and
        // gives an empty result.
        return letters.empty() || (at < path.size() && letters.find(path[at]) != letters.npos);
    };
    for (const auto& [first, second, folder] : Rules)
        if (has(0, first) && has(1, second)) return replace(folder + path, L"\\", L"/");
    return {};
}

void FileIOManager::OnUpdate() {
    // Budget and WorthTelling are milliseconds. The time of an update that takes longer than
    // WorthTelling is printed.
    constexpr int Budget = 16, WorthTelling = 2;
    // In bytes, 1048576 per update.
    constexpr size_t Uploads = 1 << 20;
    const int64_t start = platform::Clock::milliseconds();
    // The budget is checked only between tasks, so one slow task can make the update take longer
    // than 16 milliseconds.
    executor_.CompleteTasks(Budget, Uploads);
    const auto taken = int(platform::Clock::milliseconds() - start);
    if (taken > WorthTelling) std::printf("update time:%d\n", taken);
}

}  // namespace Vendrake
