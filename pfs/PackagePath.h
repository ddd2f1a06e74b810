// How package paths are written: "/" between the parts, one at the front, none at the end. Mount
// points and the names in packages are lower case; file names are lower-cased on their way in.
#pragma once

#include <string>

namespace PFS {

// Mount points, filters and directories.
bool CheckDirFileStringFormat(const std::wstring& path);
// File names; makes the name lower case.
bool CheckDirFileStringFormatEx(std::wstring& path);
// What a mount stands on: a package path, or a path of the operating system.
bool CheckDeviceStringFormat(const std::wstring& device);

// Resolves ".", "..", backslashes and doubled separators. Nothing leads out of "/".
void MakeCanonicalPath(std::wstring& path);

// Whether the path is the directory itself or lies in it.
bool IsPathInside(const std::wstring& path, const std::wstring& directory);

std::wstring JoinPath(const std::wstring& directory, const std::wstring& path);

// Whether a part of the path is "..". No file system follows it out of its directory.
bool HasParentPart(const std::wstring& path);
// Whether the path names the directory that it starts from: "", "/", "." or "/./", for example.
bool IsRootPath(const std::wstring& path);

std::wstring WithForwardSlashes(std::wstring path);
// Only from A to Z, as phones disagree on the other letters.
void MakeLower(std::wstring& text);
bool EqualsIgnoringCase(const std::wstring& one, const std::wstring& other);

}  // namespace PFS
