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

// The bytes of a file, as a copy of their own.
class RawDataContainer {
public:
    const uint8_t* getDataPtr() const { return d_data.empty() ? nullptr : d_data.data(); }
    size_t getSize() const { return d_data.size(); }
    void setData(std::vector<uint8_t> data) { d_data = std::move(data); }
    void release() { setData({}); }

private:
    std::vector<uint8_t> d_data;
};

// A file's path, and the stamp of its present content.
using FileVersion = std::pair<std::wstring, PFS::CFileIO::CStamp>;

// Where the files of the user interface come from. Everybody names a file and a resource group; the
// provider knows the directory of each group. Any thread may ask; the groups change on the main
// thread.
class ResourceProvider {
public:
    virtual ~ResourceProvider() = default;

    // An empty directory changes nothing.
    void setResourceGroupDirectory(const String& group, const String& directory);
    String getResourceGroupDirectory(const String& group) const;
    void clearResourceGroupDirectory(const String& group);

    // Stands in for an empty group.
    void setDefaultResourceGroup(const String& group);
    String getDefaultResourceGroup() const;

    // The group's directory and the file name; the name alone for an unknown group.
    String getFinalFilename(const String& fileName, const String& group) const;

    // The whole file. What is missing or empty leaves the output as it was; only an empty name
    // throws.
    virtual void loadRawDataContainer(const String& fileName, PFS::CImageData& output,
                                      const String& group) = 0;
    virtual void loadRawDataContainer(const String& fileName, RawDataContainer& output,
                                      const String& group) = 0;
    virtual void unloadRawDataContainer(RawDataContainer& data) { data.release(); }
    virtual bool isPresent(const String& fileName, const String& group) const = 0;
    virtual FileVersion getVersion(const String& fileName, const String& group) const = 0;

    // Appends the names of a native directory's files that match the pattern, and counts them.
    size_t getResourceGroupFileNames(std::vector<String>& names, const String& pattern,
                                     const String& group) const;

private:
    mutable std::mutex d_mutex;
    std::map<String, String, String::FastLessCompare> d_directories;
    String d_defaultResourceGroup;
};

// Reads through the package file system, whose names are lower case.
class PFSResourceProvider : public ResourceProvider {
public:
    static std::wstring GUIStringToWString(const String& text);
    std::wstring GetPFSFileName(const String& fileName, const String& group) const;

    void loadRawDataContainer(const String& fileName, PFS::CImageData& output,
                              const String& group) override;
    void loadRawDataContainer(const String& fileName, RawDataContainer& output,
                              const String& group) override;
    bool isPresent(const String& fileName, const String& group) const override;
    // What lies in a package never changes.
    FileVersion getVersion(const String& fileName, const String& group) const override;
};

// Reads native files, for tools that have no packages.
class DefaultResourceProvider : public ResourceProvider {
public:
    void loadRawDataContainer(const String& fileName, PFS::CImageData& output,
                              const String& group) override;
    // This form also throws for a file that is missing or cannot be read.
    void loadRawDataContainer(const String& fileName, RawDataContainer& output,
                              const String& group) override;
    bool isPresent(const String& fileName, const String& group) const override;
    FileVersion getVersion(const String& fileName, const String& group) const override;
};

}  // namespace GUI
