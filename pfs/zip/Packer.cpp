#include "pfs/zip/Packer.h"

#include <map>

#include "pfs/CEnv.h"
#include "pfs/CNativeFile.h"
#include "pfs/PackagePath.h"
#include "pfs/zip/CFileWriter.h"
#include "pfs/zip/CRunZipFS.h"

namespace PFS {

using ZIPFILE::CFileCentral;

namespace {

constexpr int PackingLevel = 9;

CDataBlock Deflated(const CImageData& image) {
    ZIPFILE::helper::CZipStreamDeflate deflate(PackingLevel);
    CDataBlock packed, end;
    deflate.Deflate(image.GetData(), static_cast<uint32_t>(image.GetSize()), packed);
    deflate.End(end);
    packed.Append(end);
    return packed;
}

void WriteEntry(ZIPFILE::CFileWriter& writer, const std::wstring& name, const CImageData& image,
                bool isStored) {
    CFileCentral entry;
    entry.name = name;
    entry.method = ZIPFILE::METHOD_STORED;
    entry.originalSize = entry.compressedSize = static_cast<uint32_t>(image.GetSize());
    entry.crc32 = ZIPFILE::helper::crc32_nn(0, image.GetData(), image.GetSize());
    CImageData stored = image;
    if (!isStored) {
        const CDataBlock packed = Deflated(image);
        if (packed.GetSize() < image.GetSize() / 10 * 9) {
            entry.method = ZIPFILE::METHOD_DEFLATED;
            entry.compressedSize = packed.GetSize();
            stored = CImageData(packed);
        }
    }
    writer.WriteNextCentral(entry);
    writer.WriteDeflateData(stored.GetData(), stored.GetSize());
}

// Returns what is wrong with the entry, or an empty text.
std::wstring ProblemOf(const CImageData& package, const CFileCentral& entry) {
    std::wstring lower = entry.name;
    MakeLower(lower);
    if (lower != entry.name) return L"the name has capitals";
    if (HasParentPart(entry.name) || entry.name[0] == L'/') return L"no name inside a package";

    CFileCentral header = entry;
    if (!header.ReadLocalExtra(package)) return L"no local header";
    const CImageData image = ZIPFILE::GetImage(package, header.GetData());
    if (!image) return L"the data is damaged";
    if (ZIPFILE::helper::crc32_nn(0, image.GetData(), image.GetSize()) != entry.crc32)
        return L"the data has another CRC";
    return {};
}

}  // namespace

CProblems CheckPackage(const CImageData& package) {
    CProblems problems;
    std::map<ZIPFILE::HashPair, std::wstring> names;
    try {
        ZIPFILE::ParseFileCentral(package, [&](const CFileCentral& entry) {
            const std::wstring problem = ProblemOf(package, entry);
            if (!problem.empty()) problems.push_back(entry.name + L": " + problem);
            const auto [known, isNew] = names.emplace(ZIPFILE::HashPair(entry.name), entry.name);
            if (!isNew) problems.push_back(entry.name + L": taken for " + known->second);
        });
    } catch (const ZIPFILE::CZipFileBadFormat&) {
        problems.push_back(L"no package");
    }
    return problems;
}

CProblems MakePackage(const std::wstring& folder, const std::wstring& package, bool isStored) {
    // Sorted by name, so that the same folder always gives the same order of entries.
    std::map<std::wstring, std::wstring> files;
    const int error = FindFiles(folder, [&](const std::wstring& path, const std::wstring& native) {
        files.emplace(path.substr(1), native);
    });
    if (error) return {folder + L": cannot be read"};
    CProblems problems;
    PFSX::CReplacingFile out;
    if (!out.Open(package)) return {package + L": cannot be written"};
    try {
        ZIPFILE::CFileWriter writer(out, ZIPFILE::ZipSignatures);
        for (const auto& [name, native] : files) {
            PFSX::CNativeFile file;
            file.Open(native, FILE_OPEN_EXISTING, FILE_ACCESS_READ);
            const CImageData image = file.GetImage();  // null when it cannot be read
            if (!ZIPFILE::IsEntryName(name))
                problems.push_back(name + L": the name has characters that packages cannot hold");
            else if (!image)
                problems.push_back(name + L": cannot be read");
            else
                WriteEntry(writer, name, image, isStored);
        }
        writer.WriteEnd();
    } catch (const ZIPFILE::CZipWriteError&) {
        return {package + L": cannot be written"};
    }
    const CProblems found = CheckPackage(out.GetImage());
    problems.insert(problems.end(), found.begin(), found.end());
    if (problems.empty() && !out.Replace()) problems.push_back(package + L": cannot be written");
    return problems;
}

}  // namespace PFS
