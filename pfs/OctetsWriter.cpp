#include "pfs/OctetsWriter.h"

#include <algorithm>
#include <map>
#include <string>
#include <unordered_map>

#include "pfs/OctetsReader.h"

namespace XMLIO::OCTETSIO {

namespace {

constexpr uint32_t None = 0xFFFFFFFF;

class Writer {
public:
    void Node(const CINode& node) {
        const int type = node.GetType();
        const bool comment = type == NODE_OTHER;
        Number(m_nodes, static_cast<uint32_t>(type));
        Number(m_nodes, comment ? Index(L"#comment") : IndexOrNone(node.GetName()));
        Number(m_nodes, IndexOrNone(comment ? node.GetName() : node.GetText()));

        std::map<std::wstring, std::wstring> attributes;
        for (const std::wstring& name : node.GetAttributeNames())
            attributes.emplace(name, node.GetAttribute(name));
        Number(m_nodes, attributes.size());
        for (const auto& [name, value] : attributes) {
            Number(m_nodes, Index(name));
            Number(m_nodes, Index(value));
        }

        const std::vector<CINode> children = node.GetChildren();
        Number(m_nodes, children.size());
        for (const CINode& child : children) Node(child);
    }

    PFS::CDataBlock Document() const {
        std::string head(std::begin(FORM_TAG), std::end(FORM_TAG));
        Number(head, m_indexes.size());
        PFS::CDataBlock document(head.data(), head.size());
        document.Append(m_strings.data(), m_strings.size());
        document.Append(m_nodes.data(), m_nodes.size());
        return document;
    }

public:
    static void Number(std::string& out, uint32_t number) {
        const int bytes = number < 0x80 ? 1 : number < 0x4000 ? 2 : number < 0x20000000 ? 4 : 5;
        if (bytes == 2) number |= 0x8000;
        if (bytes == 4) number |= 0xC0000000;
        if (bytes == 5) out += '\xE0';
        for (int i = std::min(bytes, 4); i > 0; --i)
            out += static_cast<char>(number >> 8 * (i - 1));
    }

    uint32_t IndexOrNone(const std::wstring& text) { return text.empty() ? None : Index(text); }

    // The string's number; a new one is added to the dictionary.
    uint32_t Index(const std::wstring& text) {
        const auto [place, added] = m_indexes.try_emplace(text, m_indexes.size());
        if (added) {
            std::string units;
            for (const wchar_t character : text) Character(units, static_cast<uint32_t>(character));
            Character(units, 0);
            Number(m_strings, units.size());
            m_strings += units;
        }
        return place->second;
    }

    static void Character(std::string& units, uint32_t character) {
        if (character > 0xFFFF) {
            Character(units, 0xD7C0 + (character >> 10));
            character = 0xDC00 | (character & 0x3FF);
        }
        units += static_cast<char>(character);
        units += static_cast<char>(character >> 8);
    }

    std::unordered_map<std::wstring, uint32_t> m_indexes;
    std::string m_strings;
    std::string m_nodes;
};

}  // namespace

static void Count(const CINode& n, std::unordered_map<std::wstring, int>& c) {
    c[n.GetName()]++;
    c[n.GetText()]++;
    for (auto& a : n.GetAttributeNames()) {
        c[a]++;
        c[n.GetAttribute(a)]++;
    }
    for (auto& k : n.GetChildren()) Count(k, c);
}
PFS::CDataBlock WriteOctets(const CINode& root) {
    Writer writer;
    std::unordered_map<std::wstring, int> c;
    Count(root, c);
    std::vector<std::pair<int, std::wstring>> v;
    for (auto& [s, n] : c) v.push_back({-n, s});
    std::sort(v.begin(), v.end());
    for (auto& p : v) writer.Index(p.second);
    writer.Node(root);
    return writer.Document();
}

}  // namespace XMLIO::OCTETSIO
