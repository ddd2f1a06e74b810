#include "pfs/SlimXmlReader.h"

#include <algorithm>
#include <array>

#include "pfs/StringHelper.h"
#include "util/Utf8.h"

namespace XMLIO::SLIM_XML {

namespace {

template <class Char> bool IsSpace(Char c) {
    return c == ' ' || c == '\t';
}
template <class Char> bool EndsElementName(Char c) {
    return IsSpace(c) || c == '/';
}
template <class Char> bool EndsAttributeName(Char c) {
    return EndsElementName(c) || c == '=';
}

std::wstring DecodeUtf16(std::string_view bytes, size_t low) {
    std::wstring text(bytes.size() / 2, L'\0');
    for (size_t i = 0; i < text.size(); ++i) {
        const auto lowByte = static_cast<uint8_t>(bytes[2 * i + low]);
        const auto highByte = static_cast<uint8_t>(bytes[2 * i + 1 - low]);
        text[i] = static_cast<wchar_t>(highByte << 8 | lowByte);
    }
    return text;
}

// As far as it is UTF-8.
std::wstring DecodeUtf8(std::string_view bytes) {
    std::wstring text(bytes.size(), L'\0');
    text.resize(
        utf8::Decode(bytes.data(), bytes.size(), text.data(), text.size(), utf8::StrictLength));
    return text;
}

}  // namespace

// One pass over a document, which is either valid UTF-8 or decoded already. Names and values are
// copied to the reader's buffer; a name that comes again is kept once.
template <class Char> class CSlimXmlReader::Parser {
public:
    using View = std::basic_string_view<Char>;

    Parser(CSlimXmlReader& out, View document)
        : m_out(out), m_rest(document), m_end(document.data() + document.size()) {
        m_out.m_characters.reset(new wchar_t[document.size() + utf8::AsciiRun]);
        m_textEnd = m_out.m_characters.get();
        m_out.m_attributes.reserve(document.size() / 6);
        m_out.m_strings.reserve(document.size() / 5);
        m_names.fill({View(), NoString});
    }

    bool Parse() {
        m_pending.emplace_back();  // the document itself
        m_open.push_back(0);
        while (FindTag()) {
            const bool fits = m_tag[0] == '/'   ? EndElement()
                              : m_tag[0] == '?' ? true
                              : m_tag[0] == '!' ? AddComment()
                                                : AddElement();
            if (!fits) return false;
        }
        if (m_open.size() != 1) return false;
        SettleChildren();
        m_out.m_nodes.push_back(m_pending.front());
        return true;
    }

private:
    // The next tag, without its brackets; a comment's with its closing dashes.
    bool FindTag() {
        constexpr Char commentStart[] = {'!', '-', '-'};
        constexpr Char commentEnd[] = {'-', '-', '>'};
        const size_t start = m_rest.find('<');
        if (start == View::npos) return false;
        m_textBefore = m_rest.substr(0, start);
        m_rest.remove_prefix(start + 1);
        const bool comment = m_rest.size() > 6 && m_rest.substr(0, 3) == View(commentStart, 3);
        size_t end = comment ? m_rest.find(commentEnd, 0, 3) : m_rest.find('>');
        if (end == View::npos) return false;
        if (comment) end += 2;
        m_tag = m_rest.substr(0, end);
        m_rest.remove_prefix(end + 1);
        return !m_tag.empty();
    }

    bool AddComment() {
        if (m_tag.size() < 5) return false;
        TreeNode& comment = m_pending.emplace_back();
        comment.type = NODE_OTHER;
        m_hasEntities = false;
        comment.name = Add(m_tag.substr(3, m_tag.size() - 5));
        return true;
    }

    bool AddElement() {
        m_hasEntities = m_tag.find('&') != View::npos;
        const auto nameEnd = std::find_if(m_tag.begin(), m_tag.end(), EndsElementName<Char>);
        const size_t place = m_pending.size();
        TreeNode& element = m_pending.emplace_back();
        element.name = Name(View(m_tag.data(), nameEnd - m_tag.begin()));
        element.firstAttribute = static_cast<uint32_t>(m_out.m_attributes.size());
        bool closed = nameEnd != m_tag.end() && *nameEnd == '/';
        if (!closed && !AddAttributes(nameEnd, closed)) return false;
        element.attributeCount =
            static_cast<uint32_t>(m_out.m_attributes.size()) - element.firstAttribute;
        if (!closed) m_open.push_back(place);
        return m_open.size() <= MaxDepth + 1;
    }

    // An element closes itself when the last name ended at a slash.
    bool AddAttributes(const Char* at, bool& closed) {
        const Char* const end = m_tag.end();
        while (at != end) {
            const Char* name = std::find_if_not(at, end, IsSpace<Char>);
            const Char* nameEnd = std::find_if(name, end, EndsAttributeName<Char>);
            closed = nameEnd != end && *nameEnd == '/';
            const Char* value = std::find(nameEnd, end, '"');
            if (value == end) return true;
            ++value;
            const Char* valueEnd = std::char_traits<Char>::find(value, end - value, '"');
            if (!valueEnd) return false;
            Attribute& attribute = m_out.m_attributes.emplace_back();
            attribute.name = Name(View(name, nameEnd - name));
            attribute.value = Add(View(value, valueEnd - value));
            at = valueEnd + 1;
        }
        return true;
    }

    bool EndElement() {
        if (m_open.size() == 1) return false;
        if (m_open.back() + 1 == m_pending.size()) {
            m_hasEntities = true;
            TreeNode& text = m_pending.emplace_back();
            text.type = NODE_TEXT;
            text.text = Add(m_textBefore);
        }
        SettleChildren();
        m_open.pop_back();
        return true;
    }

    // Moves the children of the innermost open node to their final place, side by side.
    void SettleChildren() {
        TreeNode& parent = m_pending[m_open.back()];
        const auto first = m_pending.begin() + m_open.back() + 1;
        parent.firstChild = static_cast<uint32_t>(m_out.m_nodes.size());
        parent.childCount = static_cast<uint32_t>(m_pending.end() - first);
        m_out.m_nodes.insert(m_out.m_nodes.end(), first, m_pending.end());
        m_pending.erase(first, m_pending.end());
    }

    uint32_t Add(View text) {
        wchar_t* const start = m_textEnd;
        if constexpr (sizeof(Char) == 1) {
            if (text.size() <= utf8::AsciiRun && size_t(m_end - text.data()) >= utf8::AsciiRun &&
                utf8::CopyAsciiRun(text.data(), start)) {
                m_textEnd += text.size();
            } else {
                m_textEnd +=
                    utf8::Decode(text.data(), text.size(), start, text.size(), utf8::StrictLength);
            }
        } else {
            m_textEnd = std::copy(text.begin(), text.end(), start);
        }
        if (m_hasEntities) m_textEnd = StringHelper::ResolveEntities(start, m_textEnd);
        StringPlace& string = m_out.m_strings.emplace_back();
        string.start = static_cast<uint32_t>(start - m_out.m_characters.get());
        string.size = static_cast<uint32_t>(m_textEnd - start);
        return static_cast<uint32_t>(m_out.m_strings.size() - 1);
    }

    uint32_t Name(View name) {
        size_t hash = name.size();
        for (const Char c : name) hash = hash * 31 + c;
        auto& [source, number] = m_names[hash % m_names.size()];
        if (source != name || number == NoString) {
            source = name;
            number = Add(name);
        }
        return number;
    }

    CSlimXmlReader& m_out;
    View m_rest;  // after the last tag
    const Char* const m_end;
    View m_tag;
    View m_textBefore;  // between the tag before and this one
    bool m_hasEntities = false;
    wchar_t* m_textEnd;
    std::array<std::pair<View, uint32_t>, 1024> m_names;
    std::vector<TreeNode> m_pending;  // open nodes, each followed by the children it has so far
    std::vector<size_t> m_open;       // places of the open nodes, the innermost last
};

template <class Char> bool CSlimXmlReader::Parse(std::basic_string_view<Char> document) {
    if (!Parser<Char>(*this, document).Parse()) return false;
    const TreeNode& root = m_nodes.back();
    for (uint32_t i = 0; i < root.childCount && !m_root; ++i) {
        const TreeNode& child = m_nodes[root.firstChild + i];
        if (child.type == NODE_ELEMENT) m_root = &child;
    }
    return true;
}

int CSlimXmlReader::OpenString(const std::wstring& text) {
    Clear();
    return Parse<wchar_t>(text) ? 0 : -1;
}

int CSlimXmlReader::OpenData(const PFS::CImageData& image) {
    Clear();
    if (image.GetSize() <= 2 || image.GetSize() > PFS::CDataBlock::MaxSize) return 1;
    std::string_view bytes(reinterpret_cast<const char*>(image.GetData()), image.GetSize());
    const auto skipMark = [&](std::string_view mark) {
        const bool marked = bytes.substr(0, mark.size()) == mark;
        if (marked) bytes.remove_prefix(mark.size());
        return marked;
    };
    bool parsed = false;
    if (skipMark("\xFF\xFE")) {
        parsed = Parse<wchar_t>(DecodeUtf16(bytes, 0));
    } else if (skipMark("\xFE\xFF")) {
        parsed = Parse<wchar_t>(DecodeUtf16(bytes, 1));
    } else {
        const bool marked = skipMark("\xEF\xBB\xBF");
        if (utf8::IsValid(bytes.data(), bytes.size())) {
            parsed = Parse(bytes);
        } else {
            parsed = marked && Parse<wchar_t>(DecodeUtf8(bytes));
        }
    }
    return parsed ? 0 : 1;
}

}  // namespace XMLIO::SLIM_XML
