/*
 * Turns a document tree into its binary form: the tag, the number of strings, the strings, then
 * the nodes, which refer to strings by number. Writer does the work in its constructor, and
 * Document only joins the parts. Both passes run the same Add, so the second one meets just the
 * strings that the first one counted and NumberStrings numbered.
 */
#include "pfs/xml/OctetsWriter.h"

#include <algorithm>
#include <map>
#include <string>
#include <vector>

#include "pfs/xml/OctetsReader.h"
#include "util/StringCover.h"

namespace XMLIO::OCTETSIO {

namespace {

// Appends a number in the compact form of 1, 2, 4 or 5 bytes.
void Append(std::string& out, uint32_t number) {
    // The highest byte comes first, so the first byte holds the bits that tell the length. For
    // example, 300 is 0x12C, becomes 0x812C and is written as 81 2C.
    const auto bytes = [&](uint32_t value, int count) {
        while (count > 0) out += static_cast<char>(value >> 8 * --count);
    };
    if (number < 0x80) return bytes(number, 1);
    if (number < 0x4000) return bytes(number | 0x8000, 2);
    if (number < 0x20000000) return bytes(number | 0xC0000000, 4);
    bytes(0xE0, 1);
    bytes(number, 4);
}

// Goes through the document twice: first to count how often each string is used, then to write the
// nodes.
class Writer {
public:
    explicit Writer(const CINode& root) {
        Add(root);
        NumberStrings();
        // The first pass wrote 0 for each string number, so its nodes are dropped.
        m_nodes.clear();
        Add(root);
    }

    PFS::CDataBlock Document() const {
        std::string document(std::begin(FormTag), std::end(FormTag));
        Append(document, m_strings.size());
        document += m_dictionary + m_nodes;
        return PFS::CDataBlock(document.data(), document.size());
    }

private:
    struct String {
        uint32_t uses = 0;
        uint32_t number = 0;
    };

    void Add(const CINode& node) {
        const bool comment = node.GetType() == NODE_OTHER;
        Append(m_nodes, static_cast<uint32_t>(node.GetType()));
        AddString(comment ? L"#comment" : node.GetName());
        AddString(comment ? node.GetName() : node.GetText());

        // The map sorts the attributes by name and keeps the first of equal names, so the count is
        // taken from it and not from the list of names.
        std::map<std::wstring, std::wstring> attributes;
        for (const std::wstring& name : node.GetAttributeNames())
            attributes.emplace(name, node.GetAttribute(name));
        Append(m_nodes, attributes.size());
        for (const auto& [name, value] : attributes) {
            AddString(name);
            AddString(value);
        }

        const std::vector<CINode> children = node.GetChildren();
        Append(m_nodes, children.size());
        for (const CINode& child : children) Add(child);
    }

    void AddString(const std::wstring& text) {
        String& string = m_strings[text];
        ++string.uses;
        Append(m_nodes, string.number);
    }

    // The most frequent strings get the smallest numbers, which take fewer bytes.
    void NumberStrings() {
        std::vector<std::pair<const std::wstring, String>*> byUse;
        for (auto& string : m_strings) byUse.push_back(&string);
        // Strings with equal counts keep the order of the map, so equal documents give equal
        // bytes. Numbers 0 to 127 take one byte.
        std::stable_sort(byUse.begin(), byUse.end(), [](const auto* a, const auto* b) {
            return a->second.uses > b->second.uses;
        });
        for (uint32_t number = 0; number < byUse.size(); ++number) {
            byUse[number]->second.number = number;
            const std::string units = StringCover::WStringToOctets(byUse[number]->first);
            // The length is in bytes and includes the two zero bytes at the end.
            Append(m_dictionary, units.size() + 2);
            m_dictionary += units;
            m_dictionary.append(2, '\0');
        }
    }

    std::map<std::wstring, String> m_strings;
    std::string m_dictionary;
    std::string m_nodes;
};

}  // namespace

PFS::CDataBlock WriteOctets(const CINode& root) {
    return Writer(root).Document();
}

}  // namespace XMLIO::OCTETSIO
