#include "pfs/xml/OctetsReader.h"

#include <algorithm>
#include <cstring>

#include "pfs/CEnv.h"
#include "pfs/CNativeFile.h"
#include "pfs/xml/StringHelper.h"

namespace XMLIO::OCTETSIO {

using StringHelper::Escaped;

namespace {

constexpr int Malformed = -2999;

bool WriteElement(const CINode& node, size_t depth, std::wstring& out);

// Returns false if the node, or the last of its children, has no text form.
bool WriteNode(const CINode& node, size_t depth, std::wstring& out) {
    out.append(depth, L'\t');
    const std::wstring text = node.GetText();
    switch (node.GetType()) {
        case NODE_ELEMENT:
            return WriteElement(node, depth, out);
        case NODE_TEXT:
            out += Escaped(text) + L"\r\n";
            return true;
        case NODE_CDATA:
            out += L"<![CDATA[" + text + L"]]>\r\n";
            return true;
        case NODE_OTHER:
            if (node.Name() != L"#comment") return false;
            out += L"<!--" + text + L"-->\r\n";
            return true;
        default:
            return false;
    }
}

bool WriteElement(const CINode& node, size_t depth, std::wstring& out) {
    const std::wstring name = node.GetName();
    const std::wstring text = Escaped(node.GetText());
    out += L"<" + name;
    for (const std::wstring& attribute : node.GetAttributeNames())
        out += L" " + attribute + L"=\"" + Escaped(node.GetAttribute(attribute)) + L"\"";
    if (node.GetChildrenCount() == 0) {
        out += text.empty() ? L"/>\r\n" : L">" + text + L"</" + name + L">\r\n";
        return true;
    }
    out += L">\r\n";
    bool written = true;
    for (const CINode& child : node.GetChildren()) written = WriteNode(child, depth + 1, out);
    out.append(depth, L'\t');
    if (!text.empty()) out.append(text + L"\r\n").append(depth, L'\t');
    out += L"</" + name + L">\r\n";
    return written;
}

class CMemoryException {};

// Reads compact numbers and strings of bytes. Throws when the data ends too early.
class CMemoryObject {
public:
    CMemoryObject(const uint8_t* data, size_t size) : m_at(data), m_end(data + size) {}

    size_t Left() const { return m_end - m_at; }

    uint8_t PopByte8() { return *GetNextString(1); }

    const uint8_t* GetNextString(size_t count) {
        if (count > Left()) throw CMemoryException();
        m_at += count;
        return m_at - count;
    }

    // A number takes 1, 2, 4 or 5 bytes, as its first bits say. The most significant byte comes
    // first.
    uint32_t PopCompactUint32() {
        const uint8_t first = PopByte8();
        if (first < 0x80) return first;
        if (first < 0xC0) return (first & 0x3F) << 8 | PopByte8();
        const uint8_t* b = GetNextString(first < 0xE0 ? 3 : 4);
        if (first < 0xE0) return (first & 0x3F) << 24 | b[0] << 16 | b[1] << 8 | b[2];
        return uint32_t{b[0]} << 24 | b[1] << 16 | b[2] << 8 | b[3];
    }

    // Reads the count of a list whose elements take at least `leastBytes` each. Throws when the
    // rest of the data is too short for that many.
    uint32_t Count(size_t leastBytes) {
        const uint32_t count = PopCompactUint32();
        if (count > Left() / leastBytes) throw CMemoryException();
        return count;
    }

private:
    const uint8_t* m_at;
    const uint8_t* m_end;
};

}  // namespace

class COctetsReader::Parser {
public:
    Parser(COctetsReader& out, const uint8_t* data, size_t size)
        : m_out(out), m_cursor(data, size) {}

    void MakeRootNode() {
        ReadStrings();
        m_out.m_attributes.reserve(m_cursor.Left() / LeastAttribute);
        // Reserves room for all nodes, so that they are never moved.
        m_out.m_nodes.reserve(m_cursor.Left() / LeastNode + 1);
        m_out.m_nodes.emplace_back();
        ReadNode(0, 1);
    }

private:
    // The fewest bytes that a string, an attribute and a node take.
    static constexpr size_t LeastString = 3;
    static constexpr size_t LeastAttribute = 2;
    static constexpr size_t LeastNode = 5;

    static constexpr uint32_t ShortString = 8;

    // Reads the list of strings, and adds an empty string at its end. An attribute whose name is
    // not in the list gets this empty string as its name.
    void ReadStrings() {
        m_stringCount = m_cursor.Count(LeastString);
        m_out.m_strings.resize(m_stringCount + 1);
        m_out.m_characters.reset(new wchar_t[m_cursor.Left() / 2 + ShortString]);
        wchar_t* const start = m_out.m_characters.get();
        wchar_t* end = start;
        for (uint32_t i = 0; i < m_stringCount; ++i) {
            const uint32_t size = m_cursor.PopCompactUint32();
            if (size < 2) throw CMemoryException();
            const uint8_t* units = m_cursor.GetNextString(size);
            StringPlace& place = m_out.m_strings[i];
            place.start = static_cast<uint32_t>(end - start);
            place.size = size / 2 - 1;
            CopyUnits(units, place.size, end);
            end += place.size;
        }
    }

    // Copies a string of `count` 16-bit units. If the string is short and enough data follows it,
    // always copies 8 units, which is faster; the surplus units are ignored.
    void CopyUnits(const uint8_t* units, uint32_t count, wchar_t* out) const {
        uint16_t run[ShortString];
        if (count <= ShortString && m_cursor.Left() >= sizeof run) {
            std::memcpy(run, units, sizeof run);
            for (size_t i = 0; i < ShortString; ++i) out[i] = run[i];
        } else {
            for (uint32_t i = 0; i < count; ++i)
                out[i] = static_cast<wchar_t>(units[2 * i + 1] << 8 | units[2 * i]);
        }
    }

    uint32_t ReadString(uint32_t otherwise = NoString) {
        const uint32_t number = m_cursor.PopCompactUint32();
        return number < m_stringCount ? number : otherwise;
    }

    void ReadNode(uint32_t place, size_t depth) {
        if (depth > MaxDepth) throw CMemoryException();
        TreeNode node;
        node.type = static_cast<int>(m_cursor.PopCompactUint32());
        node.name = ReadString();
        node.text = ReadString();
        node.firstAttribute = static_cast<uint32_t>(m_out.m_attributes.size());
        node.attributeCount = m_cursor.Count(LeastAttribute);
        for (uint32_t left = node.attributeCount; left > 0; --left) {
            Attribute& attribute = m_out.m_attributes.emplace_back();
            attribute.name = ReadString(m_stringCount);
            attribute.value = ReadString();
        }
        node.childCount = m_cursor.Count(LeastNode);
        node.firstChild = static_cast<uint32_t>(m_out.m_nodes.size());
        m_out.m_nodes[place] = node;

        // All children are added before the first one is read. So all announced nodes must fit into
        // the rest of the data; otherwise damaged counts could allocate far too much memory.
        m_promised += node.childCount;
        if (m_promised > m_cursor.Left() / LeastNode) throw CMemoryException();
        m_out.m_nodes.resize(m_out.m_nodes.size() + node.childCount);
        for (uint32_t i = 0; i < node.childCount; ++i) {
            --m_promised;
            ReadNode(node.firstChild + i, depth + 1);
        }
    }

    COctetsReader& m_out;
    CMemoryObject m_cursor;
    uint32_t m_stringCount = 0;
    size_t m_promised = 0;  // nodes that were announced but not read yet
};

int COctetsReader::OpenData(const PFS::CImageData& image) {
    Clear();
    m_image = {};
    const uint64_t size = image.GetSize();
    if (size <= sizeof FormTag || size - sizeof FormTag > UINT32_MAX ||
        !std::equal(FormTag, std::end(FormTag), image.GetData()))
        return Malformed;
    try {
        Parser(*this, image.GetData() + sizeof FormTag, size - sizeof FormTag).MakeRootNode();
    } catch (const CMemoryException&) {
        Clear();
        return Malformed;
    }
    m_image = image;
    m_root = &m_nodes.front();
    return 0;
}

int COctetsReader::OpenNativeFile(const std::wstring& path) {
    PFSX::CNativeFile file;
    if (file.Open(path, PFS::FILE_OPEN_EXISTING, PFS::FILE_ACCESS_READ)) return OpenFile(file);
    return PFS::CEnv::GetFailure();
}

void COctetsReader::Close() {
    Clear();
    m_image = {};
}

void COctetsReader::GetAttributeNames(Node node, std::vector<std::wstring>& out) const {
    out.clear();
    CTreeReader::GetAttributeNames(node, out);
    std::sort(out.begin(), out.end());
    out.erase(std::unique(out.begin(), out.end()), out.end());
}

bool COctetsReader::GetAttribute(Node node, std::wstring_view name, std::wstring& value) const {
    const std::wstring_view found = FindAttribute(node, name);
    value = found;
    return found.data() != nullptr;
}

bool COctetsReader::EncodeToBinary(PFS::CDataBlock& out) const {
    if (m_image.GetSize() == 0) return false;
    out.Assign(m_image.GetData(), m_image.GetSize());
    return true;
}

bool COctetsReader::EncodeToXML(std::wstring& out) const {
    std::wstring text;
    if (!m_root || !WriteNode(CINode(this, m_root), 0, text)) return false;
    out = std::move(text);
    return true;
}

}  // namespace XMLIO::OCTETSIO
