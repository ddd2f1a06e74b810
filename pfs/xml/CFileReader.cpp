/*
 * Opens XML documents in text or binary form and walks their nodes through one interface. An Open
 * function picks a reader, lets it parse the input, and keeps it in m_reader only when the result
 * is 0. A CINode is a pair of that reader and one of its nodes; its methods forward to the reader,
 * or give a neutral value when the node is empty. The pair owns nothing, so nodes must not be used
 * after CloseFile or another Open call.
 */
#include "pfs/xml/CFileReader.h"

#include <algorithm>

#include "pfs/CEnv.h"
#include "pfs/xml/OctetsReader.h"
#include "pfs/xml/SlimXmlReader.h"
#include "util/StringCover.h"

namespace XMLIO {

namespace {

// Returned when the input has fewer than FormTagSize bytes, so even a text document needs at least
// four.
constexpr int NoFormTag = -2998;
constexpr int NativeFileFailed = -2995;
constexpr uint32_t FormTagSize = 4;

// Creates the reader for text or binary documents, depending on the first bytes of the document.
std::unique_ptr<CAbstractReader> ReaderFor(const uint8_t* tag) {
    // Reads four bytes, so callers must check the length first. Whatever does not begin with the
    // binary tag goes to the text reader, which then accepts or refuses it.
    if (std::equal(tag, tag + FormTagSize, OCTETSIO::FormTag))
        return std::make_unique<OCTETSIO::COctetsReader>();
    return std::make_unique<SLIM_XML::CSlimXmlReader>();
}

// Converts a text to a number. Returns `otherwise` when the text is empty.
template <class Number> Number NumberOr(std::wstring_view text, Number otherwise) {
    // A missing attribute arrives here as an empty view, so it is treated like an attribute with
    // an empty value.
    return text.empty() ? otherwise : ScanNumber<Number>(text);
}

}  // namespace

int CINode::GetType() const {
    return m_node ? m_document->GetType(m_node) : NODE_OTHER;
}
std::wstring_view CINode::Name() const {
    return m_node ? m_document->GetName(m_node) : std::wstring_view();
}
std::wstring CINode::GetText() const {
    return m_node ? std::wstring(m_document->GetText(m_node)) : std::wstring();
}

std::wstring CINode::GetSubText() const {
    for (uint32_t i = 0; i < GetChildrenCount(); ++i) {
        const CINode child = GetChildAt(i);
        // CDATA children do not count as text here, and deeper levels are not searched. With the
        // children comment, CDATA, text, the third one is returned.
        if (child.GetType() == NODE_TEXT) return child.GetText();
    }
    return {};
}

uint32_t CINode::GetChildrenCount() const {
    return m_node ? m_document->GetChildrenCount(m_node) : 0;
}
CINode CINode::GetChildAt(uint32_t index) const {
    return m_node ? CINode(m_document, m_document->GetChildAt(m_node, index)) : CINode();
}
bool CINode::GetChildAt(uint32_t index, CINode& out) const {
    if (!m_node) return false;
    // An index past the end stores an empty node in `out`, while a call on an empty node leaves
    // `out` as it was.
    out = GetChildAt(index);
    return bool(out);
}

void CINode::GetChildren(std::vector<CINode>& out) const {
    // Replaces the old content of `out`, but leaves it alone when this node is empty.
    if (m_node) out = GetChildren();
}
std::vector<CINode> CINode::GetChildren() const {
    std::vector<CINode> children(GetChildrenCount());
    for (uint32_t i = 0; i < children.size(); ++i) children[i] = GetChildAt(i);
    return children;
}
std::vector<CINode> CINode::GetElements() const {
    std::vector<CINode> elements = GetChildren();
    const auto isOther = [](const CINode& node) { return node.GetType() != NODE_ELEMENT; };
    elements.erase(std::remove_if(elements.begin(), elements.end(), isOther), elements.end());
    return elements;
}

void CINode::GetAttributeNames(std::vector<std::wstring>& out) const {
    if (m_node) m_document->GetAttributeNames(m_node, out);
}
std::vector<std::wstring> CINode::GetAttributeNames() const {
    std::vector<std::wstring> names;
    GetAttributeNames(names);
    return names;
}

bool CINode::GetAttribute(std::wstring_view name, std::wstring& value) const {
    // On an empty node the value stays unchanged, whichever form the document has.
    return m_node && m_document->GetAttribute(m_node, name, value);
}
std::wstring CINode::GetAttribute(std::wstring_view name) const {
    return std::wstring(Attribute(name));
}

int CINode::GetAttributeInteger(std::wstring_view name, int otherwise) const {
    return NumberOr(Attribute(name), otherwise);
}
int64_t CINode::GetAttributeInt64(std::wstring_view name, int64_t otherwise) const {
    return NumberOr(Attribute(name), otherwise);
}
uint32_t CINode::GetAttributeUnsignedInteger(std::wstring_view name, uint32_t otherwise) const {
    return NumberOr(Attribute(name), otherwise);
}
double CINode::GetAttributeFloat(std::wstring_view name, double otherwise) const {
    const std::wstring_view text = Attribute(name);
    return text.empty() ? otherwise : ScanFloat(text);
}

CFileReader::CFileReader() = default;
CFileReader::~CFileReader() = default;

void CFileReader::CloseFile() {
    // Destroys the document together with the strings that its nodes and views refer to.
    m_reader.reset();
}

int CFileReader::OpenFile(const std::wstring& path) {
    // Closing comes first, so the previous document is gone even when the new file cannot be
    // opened.
    CloseFile();
    PFS::CFile file;
    if (!file.Open(path, PFS::FILE_OPEN_EXISTING, PFS::FILE_ACCESS_READ))
        return PFS::CEnv::GetFailure();
    return OpenFile(file);
}

int CFileReader::OpenFile(PFS::CBaseFile& file) {
    CloseFile();
    uint8_t tag[FormTagSize];
    const uint32_t read = file.Read(tag, FormTagSize);
    if (read == PFS::FileIOError) return PFS::CEnv::GetFailure();
    if (read < FormTagSize) return NoFormTag;
    // Goes back over the tag, since the readers expect the document from its first byte; the
    // binary reader checks the tag again.
    file.Seek(0, PFS::FILE_SEEK_BEGIN);
    return Open(ReaderFor(tag), file.GetImage());
}

int CFileReader::OpenData(const PFS::CDataBlock& data) {
    CloseFile();
    if (data.GetSize() < FormTagSize) return NoFormTag;
    return Open(ReaderFor(data.GetData()), PFS::CImageData(data));
}

int CFileReader::OpenData(const void* data, size_t size) {
    return OpenData(PFS::CDataBlock(data, size));
}

int CFileReader::OpenNativeFile(const std::wstring& path) {
    auto reader = std::make_unique<SLIM_XML::CSlimXmlReader>();
    const int result = reader->OpenNativeFile(path);
    // Until this point the previous document stays open. A failure drops it too, and the reader's
    // own code is replaced by NativeFileFailed.
    m_reader = result == 0 ? std::move(reader) : nullptr;
    return result == 0 ? 0 : NativeFileFailed;
}

int CFileReader::OpenString(const std::wstring& text) {
    auto reader = std::make_unique<SLIM_XML::CSlimXmlReader>();
    const int result = reader->OpenString(text);
    m_reader.reset();
    if (result == 0) m_reader = std::move(reader);
    // Unlike OpenNativeFile, passes on the reader's own error code.
    return result;
}

int CFileReader::Open(std::unique_ptr<CAbstractReader> reader, const PFS::CImageData& image) {
    const int result = reader->OpenData(image);
    // A reader that failed is destroyed here, so m_reader is either null or holds a document that
    // opened successfully.
    m_reader = result == 0 ? std::move(reader) : nullptr;
    return result;
}

bool CFileReader::GetRootNode(CINode& out) const {
    const CINode root = GetRootNode();
    // Leaves `out` unchanged when there is no root, whereas CTreeReader::GetRootNode stores an
    // empty node.
    if (root) out = root;
    return bool(root);
}
CINode CFileReader::GetRootNode() const {
    return m_reader ? CINode(m_reader.get(), m_reader->GetRoot()) : CINode();
}

bool CFileReader::SaveAsOctets(PFS::CDataBlock& out) const {
    // Without an open document this returns false and does not touch `out`.
    return m_reader && m_reader->EncodeToBinary(out);
}
bool CFileReader::SaveAsString(std::wstring& out) const {
    return m_reader && m_reader->EncodeToXML(out);
}

}  // namespace XMLIO
