// Makes packages of the game's data and looks into them:
//
//     pack make FOLDER PACKAGE [--store]   packs the folder's files, and deflates those that shrink
//                                          by more than about 10 %; with --store, deflates none
//     pack list PACKAGE                    prints sizes and names
//     pack check PACKAGE                   prints what is wrong with the package
#include <sys/stat.h>

#include <cstdio>
#include <string>
#include <vector>

#include "pfs/CNativeFile.h"
#include "pfs/CStringHelper.h"
#include "pfs/zip/Packer.h"
#include "pfs/zip/ZipRecords.h"

namespace {

using namespace PFS;

int Report(const CProblems& problems) {
    for (const std::wstring& problem : problems)
        std::fprintf(stderr, "%s\n", PFSX::CStringHelper::Wstring2String(problem).c_str());
    return problems.empty() ? 0 : 1;
}

// The game's file functions create files that only their owner can read. A new package gets the
// usual permissions instead, like the output of a compiler.
int Make(const std::wstring& folder, const std::wstring& package, bool isStored) {
    const bool isNew = !CFileIO::IsFileExisting(package);
    const int result = Report(MakePackage(folder, package, isStored));
    const mode_t masked = umask(0);
    if (result == 0 && isNew)
        chmod(PFSX::CStringHelper::Wstring2String(package).c_str(), 0666 & ~masked);
    return result;
}

int List(const CImageData& package) try {
    ZIPFILE::ParseFileCentral(package, [](const ZIPFILE::CFileCentral& entry) {
        std::printf("%10u %10u %s %s\n", entry.originalSize, entry.compressedSize,
                    entry.method == ZIPFILE::METHOD_STORED ? "stored  " : "deflated",
                    PFSX::CStringHelper::Wstring2String(entry.name).c_str());
    });
    return 0;
} catch (const ZIPFILE::CZipFileBadFormat&) {
    return Report({L"no package"});
}

}  // namespace

int main(int count, char** values) {
    std::vector<std::wstring> words;
    for (int i = 1; i < count; ++i) words.push_back(PFSX::CStringHelper::String2Wstring(values[i]));
    const std::wstring command = words.empty() ? L"" : words[0];
    const bool isStored = words.size() == 4 && words[3] == L"--store";
    if (command == L"make" && (words.size() == 3 || isStored))
        return Make(words[1], words[2], isStored);
    if ((command == L"list" || command == L"check") && words.size() == 2) {
        PFSX::CNativeFile file;
        if (!file.Open(words[1], FILE_OPEN_EXISTING, FILE_ACCESS_READ))
            return Report({words[1] + L": cannot be read"});
        return command == L"list" ? List(file.GetImage()) : Report(CheckPackage(file.GetImage()));
    }
    std::fputs("pack make FOLDER PACKAGE [--store]\npack list PACKAGE\npack check PACKAGE\n",
               stderr);
    return 2;
}
