#include "pfs/xml/XmlText.h"

#include <algorithm>
#include <cctype>

#include "pfs/xml/SlimXml.h"

namespace XMLIO {

namespace {

// Removes spaces, declarations and comments, since equal documents may differ in them. For the same
// reason, &gt; and &apos; become plain characters.
std::string Essence(std::string_view text) {
    std::string essence;
    while (!text.empty()) {
        size_t taken = 1;
        if (text.substr(0, 2) == "<?") {
            taken = std::min(text.find('>'), text.size() - 1) + 1;
        } else if (text.substr(0, 4) == "<!--") {
            taken = std::min(text.find("-->"), text.size() - 3) + 3;
        } else if (text.substr(0, 4) == "&gt;") {
            essence += '>';
            taken = 4;
        } else if (text.substr(0, 6) == "&apos;") {
            essence += '\'';
            taken = 6;
        } else if (!std::isspace(static_cast<unsigned char>(text[0]))) {
            essence += text[0];
        }
        text.remove_prefix(taken);
    }
    return essence;
}

// Returns the first name of an element or an attribute that contains a line break, or nothing. Such
// a name shows that the reader has misread the document.
std::wstring FindBrokenName(const CINode& node) {
    if (node.GetType() == NODE_OTHER) return {};  // a comment, whose text counts as its name
    std::vector<std::wstring> names = node.GetAttributeNames();
    names.push_back(node.GetName());
    for (const std::wstring& name : names)
        if (name.find_first_of(L"\r\n") != std::wstring::npos) return name;
    for (const CINode& child : node.GetChildren()) {
        std::wstring name = FindBrokenName(child);
        if (!name.empty()) return name;
    }
    return {};
}

}  // namespace

std::string WriteXmlText(const CINode& root) {
    slim::XmlDocument document;
    document.addCopy(root);
    std::wstring text;
    document.writeChildNodes(text, 0);
    return ws2s(text);
}

std::string FindMisreadXml(const CINode& root, std::string_view source) {
    const std::string written = Essence(source.substr(std::min(source.find('<'), source.size())));
    const std::string read = Essence(WriteXmlText(root));
    const auto [place, other] =
        std::mismatch(written.begin(), written.end(), read.begin(), read.end());
    if (place == written.end() && other == read.end()) return ws2s(FindBrokenName(root));
    return written.substr(place - written.begin(), 40);
}

}  // namespace XMLIO
