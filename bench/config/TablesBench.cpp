// Loads all tables, which have about 20,000 records together, as text and as binary XML. Also looks
// up single records by id.

#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>
#include <vector>

#include "config/item.h"
#include "config/XMLCONFIG.h"
#include "pfs/CEnv.h"
#include "pfs/CStringHelper.h"
#include "pfs/xml/CFileReader.h"
#include "pfs/xml/OctetsWriter.h"

namespace {

// Files writes every table named in the two .def lists into a temporary directory, once as text
// and once in binary form, and mounts that directory as /bench. LoadTables then times the start of
// the configuration from one of the two forms, and LookUp times access to single records of one
// enlarged table. The integer division gives 285 records for each table.
constexpr int RecordsOfTable = 20000 / 70;
constexpr int LargeTable = 10000;

// The second argument only selects the overload for the type of a field; its value is not used.
std::string Attribute(const std::string& name, int) {
    return " " + name + "=\"12345\"";
}
std::string Attribute(const std::string& name, double) {
    return " " + name + "=\"12.5\"";
}
std::string Attribute(const std::string& name, const std::wstring&) {
    return " " + name + "=\"A text as long as names are\"";
}
// Lists get no attribute, so the records contain nothing for such fields.
template <class Item> std::string Attribute(const std::string&, const std::vector<Item>&) {
    return {};
}

// A directory with every table in the text and in the binary form.
class Files {
public:
    // The .def files are expanded inside this constructor. RECORD opens a block and starts an
    // empty attribute text, each FIELD adds to it, and END writes the table and closes the block,
    // so the three macros only work together and in this order.
    Files() {
#define RECORD(space, record)                         \
    {                                                 \
        const std::string table = #space "." #record; \
        std::string fields;
// The id is left out because Write gives each record its own.
#define FIELD(type, name) \
    if (std::string(#name) != "id") fields += Attribute(#name, type{});
#define END                               \
    Write(table, fields, RecordsOfTable); \
    }
#include "config/Tables.def"
#include "config/tips.def"
        PFS::CEnv::Mount(L"/bench", PFSX::CStringHelper::String2Wstring(m_root), PFS::FS_NATIVE, 0);
    }
    ~Files() {
        std::filesystem::remove_all(m_root);
    }

    // Writes one table in both forms, replacing files of the same name. Ids are multiples of 7:
    // 285 records have the ids 7 to 1995. The binary form is made from the parsed text, so both
    // hold the same records.
    void Write(const std::string& table, const std::string& fields, int count) const {
        std::string text = "<table>\n";
        for (int id = 1; id <= count; ++id)
            text += "<record id=\"" + std::to_string(id * 7) + "\"" + fields + "/>\n";
        text += "</table>";
        XMLIO::CFileReader reader;
        reader.OpenData(text.data(), text.size());
        const PFS::CDataBlock binary = XMLIO::OCTETSIO::WriteOctets(reader.GetRootNode());
        Save("text", table, text.data(), text.size());
        Save("binary", table, binary.GetData(), binary.GetSize());
    }

private:
    // The name is taken by value because it is changed to lower case. Both forms get the same file
    // name, ending in .xml, so only the directory tells them apart.
    void Save(const std::string& form, std::string table, const void* data, size_t size) const {
        std::transform(table.begin(), table.end(), table.begin(), ::tolower);
        std::filesystem::create_directories(m_root + "/" + form);
        std::ofstream(m_root + "/" + form + "/dravel.gsp." + table + ".xml", std::ios::binary)
            .write(static_cast<const char*>(data), static_cast<std::streamsize>(size));
    }

    // The name is fixed, so all Files objects share one directory, and the first to be destroyed
    // removes it for the others.
    std::string m_root = std::filesystem::temp_directory_path() / "bench-config";
};

void LoadTables(benchmark::State& state, const std::wstring& directory) {
    // The benchmark library may call this function several times, and both forms use it; being
    // static, the files are written just once.
    static const Files files;
    for (auto _ : state) {
        XMLCONFIG::Initialize(directory, L"");
        XMLCONFIG::InitialAsync();
        // The check and the unloading are not timed. Without unloading, the next iteration would
        // start with the tables already loaded.
        state.PauseTiming();
        const std::vector<int> ids = idsOf(dravel::gsp::item::GetcherolinkconfigTableInstance());
        if (ids.size() != RecordsOfTable) state.SkipWithError("not loaded");
        XMLCONFIG::Uninitialize();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(LoadTables, text, L"/bench/text")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(LoadTables, binary, L"/bench/binary")->Unit(benchmark::kMillisecond);

void LookUp(benchmark::State& state) {
    Files files;
    // This replaces the 285 records that the constructor wrote for this table, so it must happen
    // before the configuration is initialized.
    files.Write("item.citemattr", " name=\"x\"", LargeTable);
    XMLCONFIG::Initialize(L"/bench/text", L"");
    unsigned id = 0;
    for (auto _ : state) {
        // The step shares no factor with 10,000, so no id repeats within 10,000 lookups, and
        // successive ids lie far apart: 7919, 5838, 3757. The factor 7 below matches the spacing
        // of the ids in Write.
        id = (id + 7919) % LargeTable;
        benchmark::DoNotOptimize(
            &dravel::gsp::item::GetcitemattrTableInstance().getRecorder(static_cast<int>(id) * 7));
    }
    XMLCONFIG::Uninitialize();
}
BENCHMARK(LookUp);

}  // namespace
