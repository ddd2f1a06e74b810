/*
 * Parses XML text into flat lists of characters, strings, attributes and nodes that refer to each
 * other by index. The open methods clear the reader, bring the input to valid UTF-8 and pass it to
 * Parse, which runs a Parser over it and then picks the root. The Parser cuts out one tag after
 * another. Open nodes wait in m_pending until they are closed, when their children move to m_nodes
 * as one block. So children stand before their parent, and the node of the document itself comes
 * last, where GetDocument looks for it.
 */
#include "pfs/xml/SlimXmlReader.h"

#include <algorithm>
#include <array>
#include <cstring>

#include "pfs/CNativeFile.h"
#include "pfs/xml/StringHelper.h"
#include "util/Utf8.h"

namespace XMLIO::SLIM_XML {

namespace {

bool IsSpace(char c) {
    return c == ' ' || c == '\t';
}
bool EndsElementName(char c) {
    return IsSpace(c) || c == '/';
}
bool EndsAttributeName(char c) {
    return EndsElementName(c) || c == '=';
}

// `low` is the position of the low byte in each pair: 0 for little-endian, 1 for big-endian. With
// 1, the bytes 00 41 give 0x0041. An odd byte at the end is dropped.
std::wstring DecodeUtf16(std::string_view bytes, size_t low) {
    std::wstring text(bytes.size() / 2, L'\0');
    for (size_t i = 0; i < text.size(); ++i) {
        const auto lowByte = static_cast<uint8_t>(bytes[2 * i + low]);
        const auto highByte = static_cast<uint8_t>(bytes[2 * i + 1 - low]);
        text[i] = static_cast<wchar_t>(highByte << 8 | lowByte);
    }
    return text;
}

// A string of up to 16 bytes, stored in two numbers so that it can be compared quickly.
struct ShortString {
    uint64_t first = 0;
    uint64_t last = 0;
    uint32_t size = 0;

    static constexpr size_t MaxSize = 16;

    // Reads 8 bytes even if the text is shorter. So the memory behind the text must be readable.
    explicit ShortString(std::string_view text) : size(static_cast<uint32_t>(text.size())) {
        if (size == 0) return;
        std::memcpy(&first, text.data(), sizeof first);
        if (size < sizeof first) {
            // Drops the bytes behind the text, which would make equal strings differ. On a
            // little-endian machine the text is in the low bytes, so for 3 bytes a shift by 40
            // bits keeps just those.
            first <<= 8 * (sizeof first - size);
        } else {
            // These 8 bytes may overlap the first 8: in a text of 10 bytes they are bytes 2 to 9.
            // The two numbers thus cover up to 16 bytes, and the size tells apart strings such as
            // 8 and 9 equal letters.
            std::memcpy(&last, text.data() + size - sizeof last, sizeof last);
        }
    }
    ShortString() = default;

    bool operator==(const ShortString& other) const {
        return first == other.first && last == other.last && size == other.size;
    }
    // In a product, the upper bits depend on the most bits of the input, so the top 16 are kept.
    // The largest table uses 12 of them.
    size_t Hash() const { return ((first ^ last * 31) + size) * 0x9E3779B97F4A7C15 >> 48; }
};

}  // namespace

// Parses a document in one pass. The document must be valid UTF-8. Names, values and texts are
// copied to the reader's buffer. A short string that occurs often is usually stored only once.
class CSlimXmlReader::Parser {
public:
    Parser(CSlimXmlReader& out, std::string_view document)
        : m_out(out),
          m_rest(document),
          m_end(document.data() + document.size()),
          m_known(document.size() < 0x10000 ? 256 : 4096) {
        // UTF-8 never decodes to more units than it has bytes, and each byte of the document is
        // copied at most once. So the buffer never has to grow, and pointers into it stay valid.
        m_out.m_characters.reset(new wchar_t[document.size() + utf8::AsciiRun]);
        m_charactersEnd = m_out.m_characters.get();
    }

    bool Parse() {
        m_pending.emplace_back();  // the node for the document itself
        m_open.push_back(0);
        while (FindTag()) {
            // Tags that start with "?" are skipped. A false from one of the other cases ends the
            // parsing as a failure.
            const bool fits = m_tag[0] == '/'   ? EndElement()
                              : m_tag[0] == '?' ? true
                              : m_tag[0] == '!' ? AddComment()
                                                : AddElement();
            if (!fits) return false;
        }
        if (m_open.size() != 1) return false;
        // Only the document's node and those of the top level are left in m_pending. The latter
        // must move first, so that the document's node becomes the last in m_nodes.
        SettleChildren();
        m_out.m_nodes.push_back(m_pending.front());
        return true;
    }

private:
    // Finds the next tag, and stores it without its brackets. A comment becomes "!--text--".
    bool FindTag() {
        const size_t start = m_rest.find('<');
        if (start == std::string_view::npos) return false;
        m_textBefore = m_rest.substr(0, start);
        m_rest.remove_prefix(start + 1);
        const bool comment = m_rest.size() > 6 && m_rest.substr(0, 3) == "!--";
        size_t end = comment ? m_rest.find("-->") : m_rest.find('>');
        if (end == std::string_view::npos) return false;
        // `end` must be the position of the ">" in both cases. For "!--ab-->" the search gives 5,
        // so it becomes 7, and the tag is "!--ab--".
        if (comment) end += 2;
        m_tag = m_rest.substr(0, end);
        m_rest.remove_prefix(end + 1);
        return !m_tag.empty();
    }

    bool AddComment() {
        // The frame is cut off in the stored place: of the 7 characters of "!--ab--", 2 remain,
        // starting at the fourth. String must not be used here, since it may return an index that
        // other nodes share, and their string would be cut as well.
        const uint32_t text = Copy(m_tag, false);
        StringPlace& place = m_out.m_strings[text];
        if (place.size < 5) return false;
        place.start += 3;
        place.size -= 5;
        TreeNode& comment = m_pending.emplace_back();
        comment.type = NODE_OTHER;
        comment.name = text;
        return true;
    }

    bool AddElement() {
        m_hasEntities = m_tag.find('&') != std::string_view::npos;
        const char* const end = m_tag.data() + m_tag.size();
        const char* const nameEnd = std::find_if(m_tag.data(), end, EndsElementName);
        const size_t place = m_pending.size();
        // The reference is valid only until m_pending grows, so nothing may be added there before
        // the attributes are counted.
        TreeNode& element = m_pending.emplace_back();
        element.name = String(m_tag.data(), nameEnd);
        element.firstAttribute = static_cast<uint32_t>(m_out.m_attributes.size());
        bool closed = nameEnd != end && *nameEnd == '/';
        if (!closed && !AddAttributes(nameEnd, end, closed)) return false;
        element.attributeCount =
            static_cast<uint32_t>(m_out.m_attributes.size()) - element.firstAttribute;
        if (!closed) m_open.push_back(place);
        // The additional 1 stands for the document's own node, which is always open.
        return m_open.size() <= MaxDepth + 1;
    }

    // Sets `closed` for a tag such as <a b="c"/>.
    bool AddAttributes(const char* at, const char* end, bool& closed) {
        while (at != end) {
            const char* name = std::find_if_not(at, end, IsSpace);
            const char* nameEnd = std::find_if(name, end, EndsAttributeName);
            // Only the end of a name is checked, so a "/" inside a value does not count. For the
            // tag a b="c"/ the second round finds an empty name in front of the "/", sets
            // `closed`, and stops because no quote follows.
            closed = nameEnd != end && *nameEnd == '/';
            const char* value = std::find(nameEnd, end, '"');
            if (value == end) return true;
            ++value;
            const auto* valueEnd = static_cast<const char*>(std::memchr(value, '"', end - value));
            if (!valueEnd) return false;
            Attribute& attribute = m_out.m_attributes.emplace_back();
            attribute.name = String(name, nameEnd);
            attribute.value = String(value, valueEnd);
            at = valueEnd + 1;
        }
        return true;
    }

    bool EndElement() {
        if (m_open.size() == 1) return false;
        // Text is kept only if the element has no children when it is closed, so spaces between
        // child elements are dropped. An element with nothing between its tags still gets a text
        // node, with an empty string.
        if (m_open.back() + 1 == m_pending.size()) {
            m_hasEntities = m_textBefore.find('&') != std::string_view::npos;
            TreeNode& text = m_pending.emplace_back();
            text.type = NODE_TEXT;
            text.text = String(m_textBefore.data(), m_textBefore.data() + m_textBefore.size());
        }
        SettleChildren();
        m_open.pop_back();
        return true;
    }

    // Moves the children of the innermost open node to the final list, where siblings must be
    // adjacent.
    void SettleChildren() {
        // Suppose a contains the empty elements b and c. Then m_pending holds the document, a, b
        // and c, and the innermost open index is 1. b and c go to the end of m_nodes, a records
        // their start and the count 2, and m_pending ends with a again.
        TreeNode& parent = m_pending[m_open.back()];
        const auto first = m_pending.begin() + m_open.back() + 1;
        parent.firstChild = static_cast<uint32_t>(m_out.m_nodes.size());
        parent.childCount = static_cast<uint32_t>(m_pending.end() - first);
        m_out.m_nodes.insert(m_out.m_nodes.end(), first, m_pending.end());
        m_pending.erase(first, m_pending.end());
    }

    // Resolves the entities in a string, stores it, and returns its index.
    uint32_t String(const char* begin, const char* end) {
        const std::string_view text(begin, end - begin);
        // A ShortString may read past the end of its text, so strings that start close to the end
        // of the document are copied without a lookup.
        if (text.size() > ShortString::MaxSize || size_t(m_end - begin) < ShortString::MaxSize)
            return Copy(text, m_hasEntities);
        const ShortString key(text);
        // The mask works because the table size, 256 or 4096, is a power of two.
        KnownString& known = m_known[key.Hash() & (m_known.size() - 1)];
        // An empty text has the same key as an unused slot, so the number must be checked too.
        // Another string with the same hash takes over the slot; if the earlier one occurs again,
        // it is merely stored a second time.
        if (known.number == NoString || !(known.text == key)) {
            known.text = key;
            known.number = Copy(text, m_hasEntities);
        }
        return known.number;
    }

    uint32_t Copy(std::string_view text, bool hasEntities) {
        wchar_t* const start = m_charactersEnd;
        // CopyAsciiRun is not told how long the text is, so a whole run of bytes must be readable
        // from its start. If it fails, Decode writes to the same place. Whatever lies behind the
        // text is overwritten by the next string.
        const bool isShort = text.size() <= utf8::AsciiRun &&
                             size_t(m_end - text.data()) >= utf8::AsciiRun &&
                             utf8::CopyAsciiRun(text.data(), start);
        m_charactersEnd += isShort ? text.size()
                                   : utf8::Decode(text.data(), text.size(), start, text.size(),
                                                  utf8::StrictLength);
        // Entities are resolved in place, and the new end becomes the start of the next string.
        if (hasEntities) m_charactersEnd = StringHelper::ResolveEntities(start, m_charactersEnd);
        StringPlace& place = m_out.m_strings.emplace_back();
        place.start = static_cast<uint32_t>(start - m_out.m_characters.get());
        place.size = static_cast<uint32_t>(m_charactersEnd - start);
        return static_cast<uint32_t>(m_out.m_strings.size() - 1);
    }

    struct KnownString {
        ShortString text;
        uint32_t number = NoString;
    };

    CSlimXmlReader& m_out;
    std::string_view m_rest;  // the document after the current tag
    const char* const m_end;
    std::string_view m_tag;
    std::string_view m_textBefore;  // the text between the previous tag and the current one
    bool m_hasEntities = false;     // whether the current tag or text contains a "&"
    wchar_t* m_charactersEnd;
    std::vector<KnownString> m_known;  // for each hash, the last string that had it
    std::vector<TreeNode> m_pending;   // open nodes, each followed by its children so far
    std::vector<size_t> m_open;        // indexes of the open nodes in m_pending, the innermost last
};

bool CSlimXmlReader::Parse(std::string_view document) {
    if (!Parser(*this, document).Parse()) return false;
    // Pointers into m_nodes may be taken only now that the list has stopped growing. Comments in
    // front of the root are passed over.
    const TreeNode& root = m_nodes.back();
    for (uint32_t i = 0; i < root.childCount && !m_root; ++i) {
        const TreeNode& child = m_nodes[root.firstChild + i];
        if (child.type == NODE_ELEMENT) m_root = &child;
    }
    return true;
}

int CSlimXmlReader::OpenNativeFile(const std::wstring& path) {
    PFSX::CNativeFile file;
    return file.Open(path, PFS::FILE_OPEN_EXISTING, PFS::FILE_ACCESS_READ) ? OpenFile(file) : 1;
}

int CSlimXmlReader::OpenString(const std::wstring& text) {
    Clear();
    // The encoded text is a temporary. It has to last only for this call, since the parser copies
    // each string it keeps.
    return Parse(utf8::Encoded(text)) ? 0 : -1;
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
        parsed = Parse(utf8::Encoded(DecodeUtf16(bytes, 0)));
    } else if (skipMark("\xFE\xFF")) {
        parsed = Parse(utf8::Encoded(DecodeUtf16(bytes, 1)));
    } else {
        const bool marked = skipMark("\xEF\xBB\xBF");
        // The parser needs valid UTF-8. Other bytes are accepted only behind a UTF-8 mark, and are
        // then decoded and encoded again before parsing. Without the mark, opening fails.
        if (utf8::IsValid(bytes)) {
            parsed = Parse(bytes);
        } else {
            parsed = marked && Parse(utf8::Encoded(utf8::Decoded(bytes, utf8::StrictLength)));
        }
    }
    return parsed ? 0 : 1;
}

}  // namespace XMLIO::SLIM_XML
