// Measures the time to open a table and to read every attribute once. The table is read from 5 MB
// of text, and from its binary form.
#include <benchmark/benchmark.h>

#include <cstring>
#include <string>

#include "pfs/xml/CFileReader.h"
#include "pfs/xml/OctetsWriter.h"
#ifdef HAS_PUGIXML
#include <pugixml.hpp>
#endif

namespace {

// Puts `text` before each literal: nothing gives "id", and L gives L"id". The narrow and the wide
// names thus come from one list and keep the same order.
#define ATTRIBUTES(text)                                                                        \
    {                                                                                           \
        text##"id", text##"name", text##"describe", text##"level", text##"price", text##"icon", \
            text##"quality", text##"attack", text##"defence", text##"speed", text##"usetype",   \
            text##"rate"                                                                        \
    }
// MakeTable pairs Names[i] with values[i], so a change of the order or number of names needs the
// same change there.
constexpr const char* Names[] = ATTRIBUTES();
constexpr std::wstring_view WideNames[] = ATTRIBUTES(L);

// Adds rows until the text has 5,000,000 bytes, so the number of rows follows from their length,
// and the last one may go slightly beyond.
std::string MakeTable() {
    std::string table = "<?xml version=\"1.0\" encoding=\"utf-8\"?>\n<data>\n";
    for (int row = 0; table.size() < 5'000'000; ++row) {
        const std::string id = std::to_string(30000 + row);
        // The different divisors make the columns repeat at different distances. Row 1234 has the
        // id 31234, the level 64, the price 234 * 20 = 4680 and the rate 0.34. The name starts
        // with a character of three bytes in UTF-8, so that the readers meet more than ASCII.
        const std::string values[] = {id,
                                      "\xE5\x89\x91" + id,
                                      "A blade of the " + std::to_string(row % 700) + "th school",
                                      std::to_string(row % 90),
                                      std::to_string(row % 500 * 20),
                                      "item/icon" + std::to_string(row % 300),
                                      std::to_string(row % 5),
                                      std::to_string(row % 251),
                                      std::to_string(row % 241),
                                      std::to_string(row % 97),
                                      "1",
                                      "0." + std::to_string(row % 50)};
        table += "\t<itemattr";
        for (size_t i = 0; i < std::size(values); ++i)
            table.append(" ").append(Names[i]).append("=\"").append(values[i]).append("\"");
        // Reading never visits this nested element, but the parser has to get through it.
        table += ">\n\t\t<effects><int>" + std::to_string(row % 30) +
                 "</int></effects>\n\t</itemattr>\n";
    }
    return table + "</data>\n";
}

// The text is made at the first call and kept until the program ends, so pointers into it stay
// valid and the benchmarks share the same input.
const std::string& Table() {
    static const std::string Text = MakeTable();
    return Text;
}

// Opens the table anew in each iteration, so that parsing is timed along with the reading. Both
// forms of the table pass through this loop, and so a difference in their times comes from the
// form.
void ReadTable(benchmark::State& state, const PFS::CDataBlock& table) {
    for (auto _ : state) {
        XMLIO::CFileReader reader;
        if (reader.OpenData(table) != 0) state.SkipWithError("the table does not open");
        // The sum of the lengths gives the reads a result that the compiler cannot drop.
        size_t characters = 0;
        const XMLIO::CINode root = reader.GetRootNode();
        for (uint32_t i = 0, rows = root.GetChildrenCount(); i < rows; ++i) {
            const XMLIO::CINode row = root.GetChildAt(i);
            for (const std::wstring_view name : WideNames) characters += row.Attribute(name).size();
        }
        benchmark::DoNotOptimize(characters);
    }
}

void TextXml(benchmark::State& state) {
    ReadTable(state, PFS::CDataBlock(Table().data(), Table().size()));
}
BENCHMARK(TextXml)->Unit(benchmark::kMillisecond);

// Parses the text and converts it to the binary form before ReadTable starts the timing. `text`
// has to live until WriteOctets has gone through its nodes.
void BinaryXml(benchmark::State& state) {
    XMLIO::CFileReader text;
    text.OpenData(Table().data(), Table().size());
    ReadTable(state, XMLIO::OCTETSIO::WriteOctets(text.GetRootNode()));
}
BENCHMARK(BinaryXml)->Unit(benchmark::kMillisecond);

#ifdef HAS_PUGIXML
void PeerPugixml(benchmark::State& state) {
    for (auto _ : state) {
        pugi::xml_document document;
        // load_buffer parses a copy, so the shared text stays unchanged for the next iteration.
        if (!document.load_buffer(Table().data(), Table().size()))
            state.SkipWithError("the table does not open");
        size_t characters = 0;
        // pugixml leaves out the XML declaration by default, so the first child is <data> and its
        // children are the rows.
        for (const pugi::xml_node row : document.first_child())
            for (const char* name : Names) characters += std::strlen(row.attribute(name).value());
        benchmark::DoNotOptimize(characters);
    }
}
BENCHMARK(PeerPugixml)->Unit(benchmark::kMillisecond);
#endif

}  // namespace
