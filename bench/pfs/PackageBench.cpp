// Measures the time to open 5,000 entries of a package by their names and to read each into a
// buffer.
#include <benchmark/benchmark.h>
#include <unistd.h>

#include <string>
#include <vector>

#include "pfs/CEnv.h"
#include "pfs/CNativeFile.h"
#include "pfs/CStringHelper.h"
#include "pfs/zip/CFileWriter.h"
#ifdef HAS_LIBZIP
#include <zip.h>
#endif

namespace {

constexpr int Entries = 5000;
// 32,768 bytes. It bounds the sizes that Package writes, and so one buffer of this size holds any
// entry.
constexpr uint32_t LargestEntry = 32 << 10;

// Spreads the entries over 50 folders: entry 123 is ui/imagesets/group23/picture123.tga. The
// writer and both readers take their names from here, so they agree.
std::string NameOf(int entry) {
    return "ui/imagesets/group" + std::to_string(entry % 50) + "/picture" + std::to_string(entry) +
           ".tga";
}

// Returns letters, which take less space when they are deflated.
std::vector<char> MakeContent() {
    // An entry starts at an offset of up to 4,999 and has at most 32,767 bytes, so it ends well
    // within these 65,536.
    std::vector<char> content(2 * LargestEntry);
    uint32_t value = 1;
    // The top four bits of each value choose one of 16 letters, a to p. The first value is
    // 1,015,568,748, whose top bits are 3, which gives d. The multiplication wraps around, as is
    // defined for unsigned numbers.
    for (char& byte : content) byte = char('a' + ((value = value * 1664525 + 1013904223) >> 28));
    return content;
}

// A package file in /tmp, which is deleted with the object.
class Package {
public:
    // The process id and the method in the path keep the two packages, and benchmarks that run at
    // the same time, apart.
    explicit Package(uint16_t method)
        : m_path("/tmp/bench-" + std::to_string(getpid()) + "-" + std::to_string(method) + ".pfs") {
        PFSX::CNativeFile file;
        file.Open(PFSX::CStringHelper::String2Wstring(m_path), PFS::FILE_CREATE_ALWAYS,
                  PFS::FILE_ACCESS_WRITE);
        ZIPFILE::CFileWriter writer(file, ZIPFILE::ZipSignatures);
        const std::vector<char> content = MakeContent();
        for (int i = 0; i < Entries; ++i) {
            ZIPFILE::CFileCentral entry;
            const std::string name = NameOf(i);
            entry.name.assign(name.begin(), name.end());
            entry.method = method;
            writer.WriteNextCentral(entry);
            // Sizes range from 1,000 to 32,767 bytes: entry 5 has 1000 + 39595 % 31768 = 8,827.
            // Starting at a different letter makes the contents differ too.
            writer.WriteFileData(content.data() + i,
                                 1000 + uint32_t(i) * 7919 % (LargestEntry - 1000));
        }
        // This must follow the last entry, as a zip file ends with the directory of its entries.
        writer.WriteEnd();
    }
    ~Package() { unlink(m_path.c_str()); }
    const std::string& GetPath() const { return m_path; }

private:
    std::string m_path;
};

// The first call writes both packages, whichever method is asked for, and later runs use them
// again. Callers ask before their loops, so the writing is not timed. Being static, the packages
// are deleted when the program ends.
const std::string& PackageOf(const benchmark::State& state) {
    static const Package stored(ZIPFILE::METHOD_STORED), deflated(ZIPFILE::METHOD_DEFLATED);
    return (state.range(0) == ZIPFILE::METHOD_STORED ? stored : deflated).GetPath();
}

void OpenAndRead(benchmark::State& state) {
    PFS::CEnv::Mount(L"/bench", PFSX::CStringHelper::String2Wstring(PackageOf(state)),
                     PFS::FS_RUN_ZIP, 0);
    // The names are built ahead, so that the loop does not time their conversion.
    std::vector<std::wstring> names;
    for (int i = 0; i < Entries; ++i)
        names.push_back(L"/bench/" + PFSX::CStringHelper::String2Wstring(NameOf(i)));
    std::vector<char> buffer(LargestEntry);
    for (auto _ : state)
        for (const std::wstring& name : names) {
            PFS::CFile file;
            // The buffer holds the largest entry, so a single Read must return the full size.
            if (!file.Open(name, PFS::FILE_OPEN_EXISTING, PFS::FILE_ACCESS_READ) ||
                file.Read(buffer.data(), LargestEntry) != file.GetSize())
                state.SkipWithError("an entry cannot be read");
            benchmark::ClobberMemory();
        }
    // The function runs once or more for each method, and each run mounts its own package at the
    // same path.
    PFS::CEnv::Unmount(L"/bench", false);
}
// In the zip format, 0 means stored and 8 means deflated.
BENCHMARK(OpenAndRead)->ArgName("method")->Arg(0)->Arg(8)->Unit(benchmark::kMillisecond);

#ifdef HAS_LIBZIP
void OpenAndReadLibzip(benchmark::State& state) {
    zip_t* const package = zip_open(PackageOf(state).c_str(), ZIP_RDONLY, nullptr);
    std::vector<std::string> names;
    for (int i = 0; i < Entries; ++i) names.push_back(NameOf(i));
    std::vector<char> buffer(LargestEntry);
    for (auto _ : state)
        for (const std::string& name : names) {
            zip_file_t* const file = zip_fopen(package, name.c_str(), 0);
            // No entry is shorter than 1,000 bytes, so a smaller count, or the -1 of an error,
            // means a failure.
            if (zip_fread(file, buffer.data(), LargestEntry) < 1000)
                state.SkipWithError("an entry cannot be read");
            zip_fclose(file);
            benchmark::ClobberMemory();
        }
    zip_close(package);
}
BENCHMARK(OpenAndReadLibzip)->ArgName("method")->Arg(0)->Arg(8)->Unit(benchmark::kMillisecond);
#endif

}  // namespace
