/*
 * Turns a file name and a resource group into a path and reads the file. The base class keeps a
 * directory for each group, under a lock, and joins it with the name. PFSResourceProvider looks
 * the path up through the PFS library, while DefaultResourceProvider reads straight from the disk.
 * In both, one overload fills an image and the other a raw container, and they differ in how they
 * treat a missing file.
 */
#include "GUI/include/ResourceProvider.h"

#include <fnmatch.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "GUI/include/Exceptions.h"
#include "pfs/CBaseFile.h"
#include "pfs/CEnv.h"
#include "pfs/PackagePath.h"

namespace GUI {

// An empty directory changes nothing; clearResourceGroupDirectory() is the way to remove an entry.
// The stored text ends with a slash, because getFinalFilename() just joins the parts: "ui" and
// "a.xml" become "ui/a.xml".
void ResourceProvider::setResourceGroupDirectory(const String& group, const String& directory) {
    if (directory.empty()) return;
    const bool ended = directory[directory.length() - 1] == '/';
    const std::lock_guard lock(d_mutex);
    d_directories[group] = ended ? directory : directory + "/";
}

// An empty group stands for the default group. An unknown group gives an empty string, so the file
// name is then used as it is. The result is a copy, which stays valid when another thread changes
// the map after the lock is released.
String ResourceProvider::getResourceGroupDirectory(const String& group) const {
    const std::lock_guard lock(d_mutex);
    const auto entry = d_directories.find(group.empty() ? d_defaultResourceGroup : group);
    return entry == d_directories.end() ? String() : entry->second;
}

void ResourceProvider::clearResourceGroupDirectory(const String& group) {
    const std::lock_guard lock(d_mutex);
    d_directories.erase(group);
}

void ResourceProvider::setDefaultResourceGroup(const String& group) {
    const std::lock_guard lock(d_mutex);
    d_defaultResourceGroup = group;
}

String ResourceProvider::getDefaultResourceGroup() const {
    const std::lock_guard lock(d_mutex);
    return d_defaultResourceGroup;
}

// Takes no lock of its own, since getResourceGroupDirectory() already does.
String ResourceProvider::getFinalFilename(const String& fileName, const String& group) const {
    return getResourceGroupDirectory(group) + fileName;
}

// Appends to the names that are already there and returns how many it added. It looks at regular
// files directly in the directory, not in those below it, and adds names without a path. Without a
// directory it searches the current one; a directory that cannot be opened adds nothing.
size_t ResourceProvider::getResourceGroupFileNames(std::vector<String>& names,
                                                   const String& pattern,
                                                   const String& group) const {
    const String directory = getResourceGroupDirectory(group);
    const size_t before = names.size();
    std::error_code failure;
    for (const auto& entry : std::filesystem::directory_iterator(
             directory.empty() ? "./" : directory.c_str(), failure)) {
        const std::string name = entry.path().filename().string();
        if (entry.is_regular_file(failure) && fnmatch(pattern.c_str(), name.c_str(), 0) == 0)
            names.push_back(fromUtf8(name));
    }
    return names.size() - before;
}

// Copies character by character, without converting an encoding.
std::wstring PFSResourceProvider::GUIStringToWString(const String& text) {
    return {text.begin(), text.end()};
}

// Puts the directory in lower case as well: "UI/" and "Main.xml" give "ui/main.xml". All lookups
// of this class use this path, so names that differ only in case mean the same file.
std::wstring PFSResourceProvider::GetPFSFileName(const String& fileName,
                                                 const String& group) const {
    std::wstring path = GUIStringToWString(getFinalFilename(fileName, group));
    PFS::MakeLower(path);
    return path;
}

// Only an empty name throws here. If the file is missing or empty, the output stays as it was, so
// the caller has to check its size.
void PFSResourceProvider::loadRawDataContainer(const String& fileName, PFS::CImageData& output,
                                               const String& group) {
    if (fileName.empty())
        throw InvalidRequestException(
            "PFSResourceProvider::load - Filename supplied for data loading must be valid");
    PFS::CFile file;
    if (file.Open(GetPFSFileName(fileName, group), PFS::FILE_OPEN_EXISTING,
                  PFS::FILE_ACCESS_READ) &&
        file.GetSize() != 0)
        output = file.GetImage();
}

void PFSResourceProvider::loadRawDataContainer(const String& fileName, RawDataContainer& output,
                                               const String& group) {
    PFS::CImageData file;
    loadRawDataContainer(fileName, file, group);
    // Copies the bytes, because the image ends with this method.
    if (file.GetSize() != 0) output.setData({file.GetData(), file.GetData() + file.GetSize()});
}

bool PFSResourceProvider::isPresent(const String& fileName, const String& group) const {
    return PFS::CFile::IsFileExisting(GetPFSFileName(fileName, group));
}

FileVersion PFSResourceProvider::getVersion(const String& fileName, const String& group) const {
    const std::wstring path = GetPFSFileName(fileName, group);
    std::wstring nativePath;
    // A file without a native path on the disk gets the default stamp, so its version carries just
    // the path.
    const bool isOnDisk = PFS::CEnv::PFSFileNameToNativeFileName(path, nativePath);
    return {path, isOnDisk ? PFS::CFileIO::GetStamp(nativePath) : PFS::CFileIO::CStamp{}};
}

void DefaultResourceProvider::loadRawDataContainer(const String& fileName, PFS::CImageData& output,
                                                   const String& group) {
    // The other overload throws for a missing file, whereas this one leaves the output alone. An
    // empty name is let through so that it still throws below.
    if (!fileName.empty() && !isPresent(fileName, group)) return;
    RawDataContainer file;
    loadRawDataContainer(fileName, file, group);
    if (file.getSize() != 0)
        output = PFS::CImageData(PFS::CDataBlock(file.getDataPtr(), file.getSize()));
}

void DefaultResourceProvider::loadRawDataContainer(const String& fileName, RawDataContainer& output,
                                                   const String& group) {
    if (fileName.empty())
        throw InvalidRequestException(
            "DefaultResourceProvider::load - Filename supplied for data loading must be valid");
    // Opens at the end, so that tellg() gives the size.
    std::ifstream file(getFinalFilename(fileName, group).c_str(), std::ios::binary | std::ios::ate);
    // Opening can succeed for a directory on some platforms, so the check for a regular file is
    // needed too.
    if (!file || !isPresent(fileName, group))
        throw InvalidRequestException("DefaultResourceProvider::load - " + fileName +
                                      " does not exist");
    const std::streamoff size = file.tellg();
    // tellg() gives -1 on failure; the limit of 0 keeps that from becoming a huge vector size
    // before the next line throws.
    std::vector<uint8_t> bytes(std::max<std::streamoff>(size, 0));
    if (size < 0 || !file.seekg(0).read(reinterpret_cast<char*>(bytes.data()), size))
        throw GenericException("DefaultResourceProvider::loadRawDataContainer - Problem reading " +
                               fileName);
    // Reached only after a complete read, so a failure leaves the output unchanged.
    output.setData(std::move(bytes));
}

bool DefaultResourceProvider::isPresent(const String& fileName, const String& group) const {
    std::error_code failure;
    return std::filesystem::is_regular_file(getFinalFilename(fileName, group).c_str(), failure);
}

// Keeps the case of the path, unlike GetPFSFileName().
FileVersion DefaultResourceProvider::getVersion(const String& fileName, const String& group) const {
    const String path = getFinalFilename(fileName, group);
    const std::wstring nativePath(path.begin(), path.end());
    return {nativePath, PFS::CFileIO::GetStamp(nativePath)};
}

}  // namespace GUI
