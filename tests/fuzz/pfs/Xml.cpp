// Reads everything in XML documents of the text form and of the binary form, and converts each to
// the other form.
#include "pfs/xml/OctetsWriter.h"
#include "tests/pfs/xml/XmlDump.h"

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    XMLIO::CFileReader reader, binary;
    if (reader.OpenData(data, size) != 0) return 0;
    Dump(reader);
    PFS::CDataBlock octets;
    std::wstring text;
    if (reader.SaveAsOctets(octets)) {
        reader.SaveAsString(text);
    } else if (const XMLIO::CINode root = reader.GetRootNode()) {
        if (binary.OpenData(XMLIO::OCTETSIO::WriteOctets(root)) != 0) __builtin_trap();
    }
    return 0;
}
