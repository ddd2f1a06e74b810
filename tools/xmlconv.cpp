// xmlconv FROM TO        turns a text XML document into its binary form, or a binary one into text
// xmlconv --check FILE   reports a place where the game would misread a text document
#include <cstdio>
#include <fstream>
#include <sstream>
#include <string>

#include "pfs/xml/CFileReader.h"
#include "pfs/xml/OctetsWriter.h"
#include "pfs/xml/XmlText.h"

namespace {

// Returns 1, so that a caller can pass it on as the exit status.
int Fail(const std::string& path, const std::string& problem) {
    std::fprintf(stderr, "%s: %s\n", path.c_str(), problem.c_str());
    return 1;
}

bool Write(const std::string& path, const void* data, size_t size) {
    std::ofstream file(path, std::ios::binary);
    file.write(static_cast<const char*>(data), static_cast<std::streamsize>(size));
    // The stream buffers, so a full disk may show only at the flush; without it, the result could
    // be true for a file that is cut short.
    return bool(file.flush());
}

// With an empty `to`, the document is only checked and nothing is written. The result is the exit
// status.
int Convert(const std::string& from, const std::string& to) {
    std::ostringstream bytes;
    bytes << std::ifstream(from, std::ios::binary).rdbuf();
    const std::string source = bytes.str();
    XMLIO::CFileReader reader;
    const int result = reader.OpenData(source.data(), source.size());
    const XMLIO::CINode root = reader.GetRootNode();
    // The root decides, not `result`, which only goes into the message.
    if (!root) return Fail(from, "no document (" + std::to_string(result) + ")");

    PFS::CDataBlock octets;
    // True is taken to mean that the source is binary, so it becomes text; otherwise `octets` is
    // filled below.
    if (reader.SaveAsOctets(octets)) {
        const std::string text = XMLIO::WriteXmlText(root);
        return to.empty() || Write(to, text.data(), text.size()) ? 0
                                                                 : Fail(to, "cannot be written");
    }
    // Comes before the output is opened, so a document that fails leaves an existing `to` as it
    // was.
    const std::string misread = XMLIO::FindMisreadXml(root, source);
    if (!misread.empty()) return Fail(from, "not read as it is written: " + misread);
    octets = XMLIO::OCTETSIO::WriteOctets(root);
    return to.empty() || Write(to, octets.GetData(), octets.GetSize())
               ? 0
               : Fail(to, "cannot be written");
}

}  // namespace

int main(int count, char** words) {
    if (count == 3) {
        const bool check = std::string(words[1]) == "--check";
        return check ? Convert(words[2], "") : Convert(words[1], words[2]);
    }
    std::fputs("xmlconv FROM TO\nxmlconv --check FILE\n", stderr);
    return 2;
}
