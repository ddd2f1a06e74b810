// The form of package paths: the parts are separated by "/", with one at the front and none at the
// end. Mount points and names in packages are lower case. File names are converted to lower case
// when they are used.
#pragma once

#include <string>

namespace PFS {

// Checks the form of a path that has to be lower case.
bool CheckDirFileStringFormat(const std::wstring& path);
// Checks the form of a file name, and converts it to lower case.
bool CheckDirFileStringFormatEx(std::wstring& path);
// Checks the form of a device, which is a package path or a path of the operating system.
bool CheckDeviceStringFormat(const std::wstring& device);

// In a path that begins with a slash, resolves "..", removes "." and doubled separators, and turns
// backslashes into slashes. A ".." at the root is dropped.
void MakeCanonicalPath(std::wstring& path);

// Whether the path is the directory itself or anything below it.
bool IsPathInside(const std::wstring& path, const std::wstring& directory);

std::wstring JoinPath(const std::wstring& directory, const std::wstring& path);

// Whether a part of the path is "..". Such a path could leave the mounted directory, so CNativeFS
// refuses it.
bool HasParentPart(const std::wstring& path);
// Whether the path names the directory in which it starts, such as "", "/", "." or "/./".
bool IsRootPath(const std::wstring& path);

std::wstring WithForwardSlashes(std::wstring path);
void MakeLower(std::wstring& text);  // converts only A to Z
// Ignores the case of A to Z only.
bool EqualsIgnoringCase(const std::wstring& one, const std::wstring& other);

}  // namespace PFS
