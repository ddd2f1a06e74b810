#pragma once

#include <map>
#include <mutex>
#include <string>
#include <utility>
#include <vector>

#include "GUI/include/String.h"
#include "pfs/CFileIO.h"
#include "pfs/CImageData.h"

namespace GUI {

// A copy of a file's bytes.
class RawDataContainer {
public:
    const uint8_t* getDataPtr() const { return d_data.empty() ? nullptr : d_data.data(); }
    size_t getSize() const { return d_data.size(); }
    void setData(std::vector<uint8_t> data) { d_data = std::move(data); }
    void release() { setData({}); }

private:
    std::vector<uint8_t> d_data;
};

// A file's path and a stamp of its state. Two versions are compared to see whether the file has
// changed.
using FileVersion = std::pair<std::wstring, PFS::CFileIO::CStamp>;

// Provides the XML files and the pictures of the user interface. A file is named by its resource
// group, which stands for a directory, and its file name. Files may be read on any thread. The
// groups are changed on the main thread only.
class ResourceProvider {
public:
    virtual ~ResourceProvider() = default;

    // Does nothing if `directory` is an empty string.
    void setResourceGroupDirectory(const String& group, const String& directory);
    String getResourceGroupDirectory(const String& group) const;
    void clearResourceGroupDirectory(const String& group);

    // Files are read from this group if the caller passes an empty name for the group.
    void setDefaultResourceGroup(const String& group);
    String getDefaultResourceGroup() const;

    // The group's directory and the file name. For an unknown group, only the file name.
    String getFinalFilename(const String& fileName, const String& group) const;

    // Reads the whole file. Throws if the file name is empty. If the file is missing, `output`
    // usually stays as it is.
    virtual void loadRawDataContainer(const String& fileName, PFS::CImageData& output,
                                      const String& group) = 0;
    virtual void loadRawDataContainer(const String& fileName, RawDataContainer& output,
                                      const String& group) = 0;
    virtual void unloadRawDataContainer(RawDataContainer& data) { data.release(); }
    virtual bool isPresent(const String& fileName, const String& group) const = 0;
    virtual FileVersion getVersion(const String& fileName, const String& group) const = 0;

    // Appends the names of the files in the group's directory that match the pattern, and returns
    // their number. Finds ordinary files only, none in packages.
    size_t getResourceGroupFileNames(std::vector<String>& names, const String& pattern,
                                     const String& group) const;

private:
    mutable std::mutex d_mutex;
    std::map<String, String, String::FastLessCompare> d_directories;
    String d_defaultResourceGroup;
};

// Reads files through the package file system. File names are converted to lower case.
class PFSResourceProvider : public ResourceProvider {
public:
    static std::wstring GUIStringToWString(const String& text);
    std::wstring GetPFSFileName(const String& fileName, const String& group) const;

    void loadRawDataContainer(const String& fileName, PFS::CImageData& output,
                              const String& group) override;
    void loadRawDataContainer(const String& fileName, RawDataContainer& output,
                              const String& group) override;
    bool isPresent(const String& fileName, const String& group) const override;
    // A file in a package counts as unchanged: its stamp is always empty.
    FileVersion getVersion(const String& fileName, const String& group) const override;
};

// Reads ordinary files, without the package file system.
class DefaultResourceProvider : public ResourceProvider {
public:
    void loadRawDataContainer(const String& fileName, PFS::CImageData& output,
                              const String& group) override;
    // Unlike the other overload, this one throws if the file is missing. Both throw if the file
    // cannot be read.
    void loadRawDataContainer(const String& fileName, RawDataContainer& output,
                              const String& group) override;
    bool isPresent(const String& fileName, const String& group) const override;
    FileVersion getVersion(const String& fileName, const String& group) const override;
};

}  // namespace GUI
