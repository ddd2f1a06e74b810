/*
 * Builds, loads, changes and writes a tree of XML nodes in which each node owns its attributes and
 * children. Loading parses the text with a CSlimXmlReader and copies the reader's nodes into the
 * tree with addCopy, so the reader is not needed afterwards. Saving walks the tree with writeNode,
 * which collects the text in one string, and then converts that string to bytes. CSlimXmlWriter
 * builds a new document on the same tree and hands out CSlimXmlNode objects, which only point to
 * its nodes and so must not be used after it is gone.
 */
#include "pfs/xml/SlimXml.h"

#include <algorithm>
#include <fstream>
#include <sstream>

#include "pfs/xml/SlimXmlReader.h"
#include "pfs/xml/StringHelper.h"

namespace slim {

using StringHelper::Escaped;

namespace {

template <class Item>
Item* FindByName(const std::vector<std::unique_ptr<Item>>& items, std::wstring_view name) {
    for (const auto& item : items)
        if (item->getName() == name) return item.get();
    return nullptr;
}

// Finds the item by its address, not by its name, and destroys it. An address that is not in the
// list changes nothing.
template <class Item> void Remove(std::vector<std::unique_ptr<Item>>& items, const Item* removed) {
    const auto isRemoved = [&](const auto& item) { return item.get() == removed; };
    items.erase(std::remove_if(items.begin(), items.end(), isRemoved), items.end());
}

// Types other than element and text become comments. The result is never TYPE_DOCUMENT, so addCopy
// can rely on addChild not returning null.
NodeType TypeOf(const XMLIO::CINode& node) {
    if (node.GetType() == XMLIO::NODE_ELEMENT) return TYPE_ELEMENT;
    return node.GetType() == XMLIO::NODE_TEXT ? TYPE_TEXT : TYPE_COMMENT;
}

}  // namespace

XmlAttribute* XmlNode::findAttribute(std::wstring_view name) const {
    return FindByName(m_attributes, name);
}

// Does not look for an existing attribute of that name. If there is one, findAttribute still
// returns the older, while writeNode writes both.
XmlAttribute* XmlNode::addAttribute(std::wstring_view name, std::wstring_view value) {
    XmlAttribute& attribute = *m_attributes.emplace_back(std::make_unique<XmlAttribute>());
    attribute.setName(name);
    attribute.setString(value);
    return &attribute;
}

void XmlNode::removeAttribute(const XmlAttribute* attribute) {
    Remove(m_attributes, attribute);
}

XmlNode* XmlNode::findChild(std::wstring_view name) const {
    return FindByName(m_children, name);
}

XmlNode* XmlNode::findFirstChild(std::wstring_view name, ChildIterator& place) const {
    place = {};
    return findNextChild(name, place);
}

XmlNode* XmlNode::findNextChild(std::wstring_view name, ChildIterator& place) const {
    XmlNode* child = getNextChild(place);
    while (child && child->getName() != name) child = getNextChild(place);
    return child;
}

XmlNode* XmlNode::getNextChild(ChildIterator& place) const {
    // `passed` counts the children handed out so far, and so is the index of the next one. If a
    // caller removes the child it just got, the later ones move up by one and the next call skips
    // a child.
    return place.passed < m_children.size() ? m_children[place.passed++].get() : nullptr;
}

size_t XmlNode::getChildCount(std::wstring_view name) const {
    return std::count_if(m_children.begin(), m_children.end(),
                         [&](const auto& child) { return child->getName() == name; });
}

XmlNode* XmlNode::addChild(std::wstring_view name, NodeType type) {
    if (type == TYPE_DOCUMENT) return nullptr;
    // The list holds pointers, so the nodes stay where they are when it grows, and the returned
    // pointer remains valid.
    m_children.push_back(std::make_unique<XmlNode>(type, this));
    m_children.back()->setName(name);
    return m_children.back().get();
}

XmlNode* XmlNode::addCopy(const XMLIO::CINode& node) {
    XmlNode* copy = addChild(node.GetName(), TypeOf(node));
    copy->setString(node.GetText());
    // The reader of the binary form puts a comment's content into the node's text, the reader of
    // the text form into its name.
    if (copy->m_type == TYPE_COMMENT && !copy->getString().empty()) copy->setName(node.GetText());
    for (const auto& [name, value] : node.Attributes()) copy->addAttribute(name, value);
    for (const XMLIO::CINode& child : node.GetChildren()) copy->addCopy(child);
    return copy;
}

void XmlNode::removeChild(const XmlNode* child) {
    Remove(m_children, child);
}

void XmlNode::writeNode(std::wstring& out, size_t depth) const {
    out.append(depth, L'\t');
    if (m_type == TYPE_COMMENT) {
        // The text is not escaped, because the reader does not resolve entities in comments
        // either.
        out += L"<!--" + getName() + L"-->\r\n";
        return;
    }
    if (m_type == TYPE_TEXT) {
        out += Escaped(getString()) + L"\r\n";
        return;
    }
    const std::wstring name = Escaped(getName());
    out += L"<" + name;
    for (const auto& attribute : m_attributes)
        out +=
            L" " + Escaped(attribute->getName()) + L"=\"" + Escaped(attribute->getString()) + L"\"";

    // If the only child is a text, it is written directly between the tags, since spaces around it
    // would become part of the text.
    const bool text = m_children.size() == 1 && m_children[0]->m_type == TYPE_TEXT;
    // An element loaded with a separate closing tag and nothing inside has an empty text child, so
    // it is not empty here and keeps both tags.
    if (isEmpty()) {
        out += L"/>\r\n";
    } else if (m_children.empty() || text) {
        // The string of a text child takes precedence over the element's own, so calling setString
        // on an element with such a child does not change what is written.
        out += L">" + Escaped(text ? m_children[0]->getString() : getString()) + L"</" + name +
               L">\r\n";
    } else {
        out += L">\r\n";
        writeChildNodes(out, depth + 1);
        out.append(depth, L'\t').append(L"</" + name + L">\r\n");
    }
}

void XmlNode::writeChildNodes(std::wstring& out, size_t depth) const {
    for (const auto& child : m_children) child->writeNode(out, depth);
}

bool XmlDocument::loadFromMemory(const void* data, size_t size) {
    XMLIO::SLIM_XML::CSlimXmlReader reader;
    return load(reader, reader.OpenData(PFS::CImageData(PFS::CDataBlock(data, size))));
}

bool XmlDocument::OpenString(const std::wstring& text) {
    XMLIO::SLIM_XML::CSlimXmlReader reader;
    return load(reader, reader.OpenString(text));
}

bool XmlDocument::load(const XMLIO::SLIM_XML::CSlimXmlReader& reader, int result) {
    // The old content goes first, so that a failure leaves the document empty. The result must be
    // checked before GetDocument is called, since that takes the last node of a list that is
    // complete only after a successful parse.
    clearChild();
    if (result != 0) return false;
    for (const XMLIO::CINode& node : reader.GetDocument().GetChildren()) addCopy(node);
    return true;
}

bool XmlDocument::loadFromFile(const std::string& path) {
    // Binary mode keeps line end conversion from changing the bytes of a UTF-16 document. If the
    // file cannot be opened, no bytes arrive, and the reader refuses input of fewer than 3 bytes.
    std::ifstream file(path, std::ios::binary);
    return loadFromStream(file);
}

bool XmlDocument::loadFromStream(std::istream& stream) {
    std::ostringstream bytes;
    bytes << stream.rdbuf();
    const std::string text = bytes.str();
    return loadFromMemory(text.data(), text.size());
}

bool XmlDocument::save(PFS::CDataBlock& out, Encode encoding) const {
    if (encoding != ENCODE_UTF16_LE) return false;
    // The mark ends up in front of the saved bytes, where the reader's OpenData looks for it to
    // recognize UTF-16.
    std::wstring text = L"\uFEFF";
    writeChildNodes(text, 0);
    const std::string bytes = StringCover::WStringToOctets(text);
    out.Assign(bytes.data(), bytes.size());
    return true;
}

bool XmlDocument::save(PFS::CBaseFile& file, Encode encoding) const {
    PFS::CDataBlock data;
    // A partial write counts as a failure too, although the file has then received some of the
    // bytes.
    return save(data, encoding) && file.Write(data.GetData(), data.GetSize()) == data.GetSize();
}

}  // namespace slim

namespace XMLIO::SLIM_XML {

bool CSlimXmlNode::SetAttribute(const std::wstring& name, const std::wstring& value) {
    if (!m_node) return false;
    // Changing the attribute that exists keeps its name unique, which addAttribute alone would not
    // do.
    slim::XmlAttribute* attribute = m_node->findAttribute(name);
    if (attribute) {
        attribute->setString(value);
    } else {
        m_node->addAttribute(name, value);
    }
    return true;
}

bool CSlimXmlNode::CreateSubElement(const std::wstring& name, CSlimXmlNode& element) {
    if (!m_node) return false;
    element.m_node = m_node->addChild(name);
    return true;
}

bool CSlimXmlWriter::ConstructRootNode(const std::wstring& name, CSlimXmlNode& root) {
    // Each call adds one more element at the top level of the document.
    root = CSlimXmlNode(m_document.addChild(name));
    return true;
}

}  // namespace XMLIO::SLIM_XML
