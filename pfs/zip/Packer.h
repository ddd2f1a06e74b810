// Makes packages from folders, and finds faulty entries in packages.
#pragma once

#include <string>
#include <vector>

#include "pfs/CImageData.h"

namespace PFS {

// One message for each problem.
using CProblems = std::vector<std::wstring>;

// Packs the files of the folder and of the folders below it, each with its path relative to the
// folder. With `isStored`, files are never compressed; otherwise a file is compressed if that saves
// more than about 10%. If there are any problems, no package is written and an existing one is
// kept.
CProblems MakePackage(const std::wstring& folder, const std::wstring& package, bool isStored);

// Checks the names, the local headers and the data of the entries.
CProblems CheckPackage(const CImageData& package);

}  // namespace PFS
