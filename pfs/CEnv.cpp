/*
 * Leads calls by path to the mounted file system that serves them. A call usually checks the form
 * of its path, looks up the mount in the table, runs the operation there, and hands the resulting
 * code to Done, which stores it and turns it into a bool. The stored error and the log belong to
 * the whole process, so with several threads the last error may come from another thread's call.
 * Options are a second way, by group number and name, to reach the base filter and the meta
 * versions.
 */
#include "pfs/CEnv.h"

#include <atomic>

#include "pfs/CPacketFileSystem.h"
#include "pfs/meta/CFileMetaInfo.h"
#include "pfs/PackagePath.h"

namespace PFS {

namespace {

// Stands in when no log is set, so that g_outLog is never null and callers can print without a
// test.
class CDummyOutLog : public COutLog {
public:
    void VPrint(const wchar_t*, va_list) override {}
};

CDummyOutLog g_dummyLog;
std::atomic<COutLog*> g_outLog{&g_dummyLog};
std::atomic<int> g_lastError{0};

CPacketFileSystem& Table() {
    return CPacketFileSystem::GetInstance();
}

// Stores the code as the last error, and returns whether it was 0.
bool Done(int error) {
    // Success is stored too: Done(0) wipes out an earlier error, while Done(ERROR_TARGET_EXISTS)
    // stores -987 and returns false.
    CEnv::SetLastError(error);
    return error == 0;
}

bool Refuse(int error, const wchar_t* reason, const std::wstring& text) {
    // The path is an argument and not part of the format, so a percent sign in it is printed as it
    // stands.
    CEnv::GetOutLogInstance()->Print(L"%s%s\n", reason, text.c_str());
    return Done(error);
}

bool CheckDirectory(const std::wstring& directory) {
    return CheckDirFileStringFormat(directory) ||
           Refuse(ERROR_DIRECTORY_NAME, L"不合法的目录格式!", directory);
}

// The reference is not const, so the check can rewrite the text. Callers therefore pass a copy of
// their own: OnFile takes its path by value, and IsFileExisting copies it first.
bool CheckFileName(std::wstring& path) {
    return CheckDirFileStringFormatEx(path) ||
           Refuse(ERROR_FILE_NAME, L"不合法的文件名格式!", path);
}

// Runs an operation on the file system that is mounted at `mountPoint` itself, not above it.
template <class Operation> bool OnMount(const std::wstring& mountPoint, Operation operation) {
    if (!CheckDirectory(mountPoint)) return false;
    CPFSBase* const mount = Table().FindMount(mountPoint);
    return Done(mount ? operation(*mount) : ERROR_NOT_MOUNTED);
}

// Runs an operation on the file system that contains the path. The operation gets the path inside
// that file system.
template <class Operation> bool OnFile(std::wstring path, Operation operation) {
    if (!CheckFileName(path)) return false;
    // The lookup also turns `path` into the path inside the mount, so it has to come before the
    // operation.
    CPFSBase* const mount = Table().FindPFSBase(path);
    return Done(mount ? operation(*mount, path) : ERROR_NO_MOUNT_SERVES);
}

// Turns the result of an operation that returns a bool into an error code. The operation has stored
// the reason of a failure as the last error.
int ErrorUnless(bool succeeded) {
    // GetLastError() would not do here: if another thread had cleared the error meanwhile, the
    // failure would become 0 and count as success.
    return succeeded ? 0 : CEnv::GetFailure();
}

// Compares the places on the disk, so one file reached through two mount points is recognized. The
// copies are made lower case here because the caller's paths have not been converted yet. A path
// that no mount serves equals nothing.
bool IsSameFile(std::wstring one, std::wstring other) {
    MakeLower(one);
    MakeLower(other);
    const CPFSBase* const mountOfOne = Table().FindPFSBase(one);
    const CPFSBase* const mountOfOther = Table().FindPFSBase(other);
    return mountOfOne && mountOfOther &&
           mountOfOne->GetNativeFilePath(one) == mountOfOther->GetNativeFilePath(other);
}

}  // namespace

void COutLog::Print(const wchar_t* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    // The argument list is valid only until va_end, so an implementation of VPrint must use it up
    // before it returns.
    VPrint(format, arguments);
    va_end(arguments);
}

bool CEnv::Mount(const std::wstring& mountPoint, const std::wstring& device, FS_TYPE type,
                 unsigned flags) {
    if (!CheckDirectory(mountPoint)) return false;
    if (!CheckDeviceStringFormat(device))
        return Refuse(ERROR_DEVICE_NAME, L"不合法的设备名!", device);
    return Done(Table().Mount(mountPoint, device, type, flags));
}

bool CEnv::Unmount(const std::wstring& mountPoint, bool commit) {
    // After a refused directory name the table is not touched, and the error stored by the check
    // remains.
    return CheckDirectory(mountPoint) && Done(Table().Unmount(mountPoint, commit));
}

bool CEnv::Commit(const std::wstring& mountPoint) {
    return OnMount(mountPoint, [](CPFSBase& mount) { return ErrorUnless(mount.Commit()); });
}

CBaseFile* CEnv::OpenFile(const std::wstring& path, unsigned mode, FILE_ACCESS access) {
    // Stays null when the name is refused or no mount serves it. The bool of OnFile can be
    // dropped, since the reason is stored as the last error.
    CBaseFile* file = nullptr;
    OnFile(path, [&](CPFSBase& mount, const std::wstring& inner) {
        return mount.OpenFile(inner, mode, access, file);
    });
    return file;
}

bool CEnv::CloseFile(CBaseFile* file) {
    // The caller gives up the file here and must not use the pointer again. Null is accepted, but
    // gives false without storing an error.
    delete file;
    return file != nullptr;
}

// Does not go through OnFile, because a path without a mount is an ordinary "no" here and not a
// failure to store.
bool CEnv::IsFileExisting(const std::wstring& path) {
    std::wstring inner = path;
    if (!CheckFileName(inner)) return false;
    CPFSBase* const mount = Table().FindPFSBase(inner);
    return mount && mount->IsFileExisting(inner);
}

bool CEnv::RemoveFile(const std::wstring& path) {
    return OnFile(
        path, [](CPFSBase& mount, const std::wstring& inner) { return mount.RemoveFile(inner); });
}

bool CEnv::ReplaceFile(const std::wstring& path, CBaseFile& content) {
    return OnFile(path, [&](CPFSBase& mount, const std::wstring& inner) {
        return mount.ReplaceFile(inner, content);
    });
}

bool CEnv::FileCopy(const std::wstring& source, const std::wstring& target, bool failIfExists) {
    if (!FileCopyWithoutWMeta(source, target, failIfExists)) return false;
    CMetaInfo info;
    // Meta information is copied only if the source has some. A failure in this step does not fail
    // the copy, and Done(0) then clears the error it stored.
    if (GetFileMetaInfo(source, info)) AddFileMetaInfo(target, info);
    return Done(0);
}

bool CEnv::FileCopyWithoutWMeta(const std::wstring& source, const std::wstring& target,
                                bool failIfExists) {
    const bool isExisting = IsFileExisting(target);
    // Comes before the test for the same file, so copying a file onto itself with `failIfExists`
    // gives ERROR_TARGET_EXISTS.
    if (failIfExists && isExisting) return Done(ERROR_TARGET_EXISTS);
    // Without this, a file would be replaced while its own content is being read. "/a/x" and
    // "/A/x" count as the same file.
    if (isExisting && IsSameFile(source, target)) return Done(0);
    CFile content;
    // The source is opened first, so a source that cannot be opened leaves the target untouched.
    return content.Open(source, FILE_OPEN_EXISTING, FILE_ACCESS_READ) &&
           ReplaceFile(target, content);
}

bool CEnv::AddFileMetaInfo(const std::wstring& path, const CMetaInfo& info) {
    return OnFile(path, [&](CPFSBase& mount, const std::wstring& inner) {
        return mount.AddFileMetaInfo(inner, info);
    });
}

bool CEnv::SetFileMetaInfo(const std::wstring& path, const CMetaInfo& info) {
    return OnFile(path, [&](CPFSBase& mount, const std::wstring& inner) {
        return mount.SetFileMetaInfo(inner, info);
    });
}

bool CEnv::GetFileMetaInfo(const std::wstring& path, CMetaInfo& info) {
    return OnFile(path, [&](CPFSBase& mount, const std::wstring& inner) {
        return mount.GetFileMetaInfo(inner, info);
    });
}

bool CEnv::GetMetaInfos(const std::wstring& mountPoint, CMetaInfoMap& infos) {
    return OnMount(mountPoint, [&](CPFSBase& mount) {
        infos = mount.GetMetaInfoMap();
        return 0;
    });
}

bool CEnv::SetMetaInfos(const std::wstring& mountPoint, CMetaInfoMap& infos) {
    return OnMount(mountPoint, [&](CPFSBase& mount) {
        // `infos` is swapped into the mount, so the caller must not expect to find the same
        // entries in it afterwards.
        mount.SwapMetaInfoMap(infos);
        return 0;
    });
}

bool CEnv::GetMetaInfosEx(const std::wstring& directory, CMetaInfoMap& infos) {
    if (!CheckDirectory(directory)) return false;
    // The directory need not be a mount point. The result is true however many entries are found,
    // and the last error is left as it was.
    Table().GetMetaInfosEx(directory, infos);
    return true;
}

bool CEnv::CheckMetaInfo(const std::wstring& mountPoint) {
    // This operation returns an error code itself, unlike Commit and RefreshMetaFile, whose bool
    // needs ErrorUnless.
    return OnMount(mountPoint, [](CPFSBase& mount) { return mount.CheckMetaInfo(); });
}

bool CEnv::RefreshMetaFile(const std::wstring& mountPoint) {
    return OnMount(mountPoint,
                   [](CPFSBase& mount) { return ErrorUnless(mount.RefreshMetaFile()); });
}

bool CEnv::GetMetaFileHash(const std::wstring& mountPoint, uint64_t& hash) {
    return OnMount(mountPoint,
                   [&](CPFSBase& mount) { return ErrorUnless(mount.GetMetaFileHash(hash)); });
}

void CEnv::SetFileHashMethod(const CFileHashMethod& method) {
    CFileMetaInfo::SetFileHashMethod(method);
}
const CFileHashMethod& CEnv::GetFileHashMethod() {
    return CFileMetaInfo::GetFileHashMethod();
}
void CEnv::SetDefaultFileHashMethod() {
    CFileMetaInfo::SetDefautFileHashMethod();
}

bool CEnv::PFSFileNameToNativeFileName(const std::wstring& path, std::wstring& nativePath) {
    if (!CheckDirFileStringFormat(path))
        return Refuse(ERROR_FILE_NAME, L"不合法的文件名格式!", path);
    return Done(Table().PFSFileNameToNativeFileName(path, nativePath));
}

bool CEnv::NativeFileNameToPFSFileName(const std::wstring& nativePath, std::wstring& path) {
    return Done(Table().NativeFileNameToPFSFileName(nativePath, path));
}

bool CEnv::SetBaseFilter(const std::wstring& mountPoint, const std::wstring& filter) {
    // Each argument has its own code, -1099 for the mount point and -1098 for the filter, so the
    // caller can tell which one was refused.
    if (!CheckDirFileStringFormat(mountPoint)) return Done(ERROR_FILTER_MOUNT_POINT);
    if (!CheckDirFileStringFormat(filter)) return Done(ERROR_FILTER_NAME);
    return Done(Table().SetBaseFilter(mountPoint, filter));
}

bool CEnv::GetBaseFilter(const std::wstring& mountPoint, std::wstring& filter) {
    if (!CheckDirFileStringFormat(mountPoint)) return Done(ERROR_FILTER_MOUNT_POINT);
    return Done(Table().GetBaseFilter(mountPoint, filter));
}

bool CEnv::EnableBaseFilter(bool enable) {
    Table().EnableBaseFilter(enable);
    return true;
}

bool CEnv::IsBaseFilterEnabled() {
    return Table().IsBaseFilterEnabled();
}

namespace {

// Callers pass these numbers as plain ints to SetOption and GetOption, so changing a value breaks
// them.
enum OPTION_GROUP {
    OPTION_GENERAL = 0,
    OPTION_UNUSED_1 = 1,
    OPTION_UNUSED_2 = 2,
    OPTION_BASE_FILTER = 10,
    OPTION_META_VERSION = 11,
};

const std::wstring BaseFilterOption = L"base-filter";

// Returns 0 when the group can have an option of this name, or else the error. In the groups for
// the base filter and the meta version, the name is a mount point.
int CheckOption(int group, const std::wstring& name) {
    switch (group) {
        case OPTION_GENERAL:
            return name == BaseFilterOption ? 0 : ERROR_OPTION_NAME;
        case OPTION_UNUSED_1:
        case OPTION_UNUSED_2:
            // The group is known but has no options, so the name is reported as wrong and not the
            // group.
            return ERROR_OPTION_NAME;
        case OPTION_BASE_FILTER:
            // The name is not checked here, since SetBaseFilter and GetBaseFilter check it and
            // have a more exact error for it.
            return 0;
        case OPTION_META_VERSION:
            return CheckDirFileStringFormat(name) ? 0 : ERROR_OPTION_NAME;
        default:
            return ERROR_OPTION_GROUP;
    }
}

}  // namespace

bool CEnv::SetOption(int group, const std::wstring& name, const std::wstring& value) {
    if (const int error = CheckOption(group, name)) return Done(error);
    if (group == OPTION_BASE_FILTER) return SetBaseFilter(name, value);
    if (group == OPTION_META_VERSION) return Done(Table().SetBaseFilesMetaVersion(name, value));
    // Only the general group gets this far, and its one name is "base-filter". The value must
    // match exactly: "1" switches the filter on, "0" switches it off, and "TRUE" gives
    // ERROR_OPTION_VALUE.
    const bool isOn = value == L"true" || value == L"1";
    if (!isOn && value != L"false" && value != L"0") return Done(ERROR_OPTION_VALUE);
    return EnableBaseFilter(isOn);
}

bool CEnv::GetOption(int group, const std::wstring& name, std::wstring& value) {
    if (const int error = CheckOption(group, name)) return Done(error);
    if (group == OPTION_BASE_FILTER) return GetBaseFilter(name, value);
    if (group == OPTION_META_VERSION) return Done(Table().GetBaseFilesMetaVersion(name, value));
    // Gives words that SetOption accepts again; a value set as "1" reads back as "true".
    value = IsBaseFilterEnabled() ? L"true" : L"false";
    return true;
}

int CEnv::GetLastError() {
    return g_lastError.load(std::memory_order_relaxed);
}
int CEnv::GetFailure() {
    // The error is read just once. A second read for the return value could find 0 after another
    // thread's success.
    const int error = GetLastError();
    return error ? error : ERROR_COPY_SIZE;
}
void CEnv::SetLastError(int error) {
    g_lastError.store(error, std::memory_order_relaxed);
}

void CEnv::SetOutLogInstance(COutLog* log) {
    // The log is not owned here. It must outlive its use, including by threads that fetched the
    // pointer before it was exchanged.
    g_outLog = log ? log : &g_dummyLog;
}
COutLog* CEnv::GetOutLogInstance() {
    return g_outLog;
}

}  // namespace PFS
