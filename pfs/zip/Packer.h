// Makes packages from folders, and finds entries that the game could not read.
#pragma once

#include <string>
#include <vector>

#include "pfs/CImageData.h"

namespace PFS {

// One message for each problem.
using CProblems = std::vector<std::wstring>;

// Packs every file of the folder, with its path relative to the folder. With `isStored`, files are
// never compressed; otherwise a file is compressed if that saves more than about 10%. If there are
// any problems, no package is written and an existing one is kept.
CProblems MakePackage(const std::wstring& folder, const std::wstring& package, bool isStored);

// Checks every name, header and byte.
CProblems CheckPackage(const CImageData& package);

}  // namespace PFS
