#pragma once

#include <cstdarg>
#include <cstdint>
#include <string>

#include "pfs/CBaseFile.h"
#include "pfs/CPFSBase.h"
#include "pfs/meta/CMetaInfo.h"

namespace PFS {

class CFileHashMethod;

// Error codes of the package file system, all negative. Positive codes are those of the operating
// system.
enum ERROR_CODE {
    ERROR_META_VERSION = -966,
    ERROR_META_INVALID = -967,
    ERROR_FILE_TOO_LARGE = -968,
    ERROR_BUFFER_TOO_SMALL = -969,
    ERROR_WRITE_ONLY = -970,
    ERROR_FILE_NOT_OPEN = -971,
    ERROR_COMMIT = -974,
    ERROR_FILE_OPEN = -975,
    ERROR_DIRECTORY_NOT_EMPTY = -977,
    ERROR_DIRECTORY_EXISTS = -978,
    ERROR_NOTHING_TO_REMOVE = -979,
    ERROR_EMPTY_PATH = -980,
    ERROR_FILE_NAME = -981,
    ERROR_XML = -982,
    ERROR_READ_ONLY_PACKAGE = -984,
    ERROR_INFLATE = -985,
    ERROR_NAME_CONVERSION = -986,
    ERROR_TARGET_EXISTS = -987,
    ERROR_NO_DIRECTORY = -988,
    ERROR_OPEN_CONFLICT = -989,
    ERROR_READ_ONLY = -990,
    ERROR_NOT_FOUND = -991,
    ERROR_NO_MOUNT_SERVES = -992,
    ERROR_BUSY = -993,
    ERROR_NOT_MOUNTED = -995,
    ERROR_NO_IMPLEMENTATION = -996,
    ERROR_DIRECTORY_NAME = -997,
    ERROR_DEVICE_NAME = -998,
    ERROR_PACKAGE = -999,
    ERROR_ALREADY_MOUNTED = -1000,
    ERROR_NO_BASE_FILTER = -1097,
    ERROR_FILTER_NAME = -1098,
    ERROR_FILTER_MOUNT_POINT = -1099,
    ERROR_OPTION_VALUE = -1197,
    ERROR_OPTION_NAME = -1198,
    ERROR_OPTION_GROUP = -1199,
    ERROR_NO_DEVICE_GIVEN = -1293,
    ERROR_DEVICE_IN_USE = -1295,
    ERROR_DEVICE_NOT_MOUNTED = -1296,
    ERROR_DEVICE_MISSING = -1297,
    ERROR_DEVICE_EMPTY = -1300,
    ERROR_COPY_SIZE = -1998,  // incomplete copy, wrong size or hash, or unknown reason
    ERROR_NO_DECODER = -1999,
    ERROR_NO_ENCODER = -2000,
    ERROR_NO_FILE_TO_MAP = -2999,
    ERROR_WRAP_FILE = -3000,
};

// Receives the log lines of the package file system. Without a log they are discarded.
class COutLog : public CUncopyableObject {
public:
    // Uses the format of StringCover::vsnwprintf_x, where %s takes a wide text.
    void Print(const wchar_t* format, ...);
    virtual void VPrint(const wchar_t* format, va_list arguments) = 0;
};

// The interface of the package file system, which shows directories and packages as one tree of
// paths. Paths begin with "/" and are lower case; capitals in file names are converted. If several
// mount points contain a path, the longest one counts, unless a base filter applies. Mount and
// unmount only on the main thread, while no other thread uses these paths. Any thread may open
// files. Most functions that fail store the reason for GetLastError().
class CEnv {
public:
    static bool Mount(const std::wstring& mountPoint, const std::wstring& device, FS_TYPE type,
                      unsigned flags);
    static bool Unmount(const std::wstring& mountPoint, bool commit);
    static bool Commit(const std::wstring& mountPoint);

    static CBaseFile* OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access);
    static bool CloseFile(CBaseFile* file);
    static bool IsFileExisting(const std::wstring& path);
    static bool RemoveFile(const std::wstring& path);
    // When one of these three fails, or the process ends meanwhile, the target has either its old
    // content or all of the new one. There is one exception: if no new file can take the place of
    // the old one, as in a write-protected directory, the old file is overwritten, and may then be
    // incomplete.
    static bool ReplaceFile(const std::wstring& path, CBaseFile& content);
    static bool FileCopy(const std::wstring& source, const std::wstring& target, bool failIfExists);
    static bool FileCopyWithoutWMeta(const std::wstring& source, const std::wstring& target,
                                     bool failIfExists);

    static bool AddFileMetaInfo(const std::wstring& path, const CMetaInfo& info);
    static bool SetFileMetaInfo(const std::wstring& path, const CMetaInfo& info);
    static bool GetFileMetaInfo(const std::wstring& path, CMetaInfo& info);
    static bool GetMetaInfos(const std::wstring& mountPoint, CMetaInfoMap& infos);
    static bool SetMetaInfos(const std::wstring& mountPoint, CMetaInfoMap& infos);
    static bool GetMetaInfosEx(const std::wstring& directory, CMetaInfoMap& infos);
    static bool CheckMetaInfo(const std::wstring& mountPoint);
    static bool RefreshMetaFile(const std::wstring& mountPoint);
    static bool GetMetaFileHash(const std::wstring& mountPoint, uint64_t& hash);

    static void SetFileHashMethod(const CFileHashMethod& method);
    static const CFileHashMethod& GetFileHashMethod();
    static void SetDefaultFileHashMethod();

    static bool PFSFileNameToNativeFileName(const std::wstring& path, std::wstring& nativePath);
    static bool NativeFileNameToPFSFileName(const std::wstring& nativePath, std::wstring& path);

    // While the base filter is enabled, files of the filter directory replace those of the mount
    // point.
    static bool SetBaseFilter(const std::wstring& mountPoint, const std::wstring& filter);
    static bool GetBaseFilter(const std::wstring& mountPoint, std::wstring& filter);
    static bool EnableBaseFilter(bool enable);
    static bool IsBaseFilterEnabled();

    static bool SetOption(int group, const std::wstring& name, const std::wstring& value);
    static bool GetOption(int group, const std::wstring& name, std::wstring& value);

    static int GetLastError();
    // The last error, for callers who know that something has failed. Never 0, even if another
    // thread has cleared the error meanwhile.
    static int GetFailure();
    static void SetLastError(int error);

    static void SetOutLogInstance(COutLog* log);  // null: log lines are discarded
    static COutLog* GetOutLogInstance();

    static uint64_t MakeStringHash(const std::wstring& text);
};

}  // namespace PFS
