// Makes packages from folders, and finds what the game could not read in them.
#pragma once

#include <string>
#include <vector>

#include "pfs/CImageData.h"

namespace PFS {

// What is wrong, a line for each fault.
using CProblems = std::vector<std::wstring>;

// Puts every file of the folder into a package, under its path from there. Files are deflated where
// that is worth the time it takes to read them, or never. With problems no package is written, and
// one that was there stays.
CProblems MakePackage(const std::wstring& folder, const std::wstring& package, bool isStored);

// Looks at every name, header and byte.
CProblems CheckPackage(const CImageData& package);

}  // namespace PFS
