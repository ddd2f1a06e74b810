#pragma once

#include <istream>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "pfs/xml/CFileReader.h"
#include "util/StringCover.h"

namespace XMLIO::SLIM_XML {
class CSlimXmlReader;
}

// XML documents that can be changed and written as text. For reading alone, XMLIO::CFileReader is
// faster, and it also reads the binary form.
namespace slim {

enum NodeType { TYPE_DOCUMENT = 0, TYPE_ELEMENT = 1, TYPE_COMMENT = 2, TYPE_TEXT = 3 };

enum Encode {
    ENCODE_NO_UTF8 = 0,
    ENCODE_UTF8_MARKED = 1,
    ENCODE_UTF8 = 2,
    ENCODE_UTF16_LE = 3,  // written with a byte order mark; the only encoding that save() supports
    ENCODE_UTF16_BE = 4,
};

using ::_wtof;
using ::_wtoi;

// A position among the children of a node. A new iterator stands before the first child.
struct ChildIterator {
    size_t passed = 0;
};

// The name and value of a node or an attribute. For a comment, the name holds its text.
class XmlBase {
public:
    const std::wstring& getName() const { return m_name; }
    const std::wstring& getString() const { return m_value; }
    bool getBool() const { return m_value == L"true" || m_value == L"TRUE"; }
    int getInt() const { return ScanNumber<int>(m_value); }
    unsigned getHex() const { return std::wcstoul(m_value.c_str(), nullptr, 16); }
    float getFloat() const { return ScanFloat(m_value); }

    void setName(std::wstring_view name) { m_name = name; }
    void setString(std::wstring_view value) { m_value = value; }
    void setBool(bool value) { m_value = value ? L"true" : L"false"; }
    void setInt(int value) { m_value = std::to_wstring(value); }
    void setLong(long value) { m_value = std::to_wstring(value); }
    void setUInt(unsigned value) { m_value = std::to_wstring(value); }
    void setFloat(float value) { setDouble(value); }
    void setDouble(double value) { m_value = StringCover::NumTowstring(value); }

private:
    std::wstring m_name;
    std::wstring m_value;
};

class XmlAttribute : public XmlBase {};

// A node owns its attributes and children. Pointers to them are valid until they are removed.
class XmlNode : public XmlBase {
public:
    explicit XmlNode(NodeType type, XmlNode* parent = nullptr) : m_type(type), m_parent(parent) {}
    XmlNode(const XmlNode&) = delete;
    XmlNode& operator=(const XmlNode&) = delete;

    NodeType getType() const { return m_type; }
    XmlNode* getParent() const { return m_parent; }
    bool isEmpty() const { return m_children.empty() && getString().empty(); }

    const std::vector<std::unique_ptr<XmlAttribute>>& getAttributes() const { return m_attributes; }
    XmlAttribute* findAttribute(std::wstring_view name) const;  // the first of that name, or null
    XmlAttribute* addAttribute(std::wstring_view name, std::wstring_view value);
    template <class Number, class = std::enable_if_t<std::is_arithmetic_v<Number>>>
    XmlAttribute* addAttribute(std::wstring_view name, Number value) {
        if constexpr (std::is_same_v<Number, bool>)
            return addAttribute(name, value ? L"true" : L"false");
        else
            return addAttribute(name, StringCover::NumTowstring(value));
    }
    void removeAttribute(const XmlAttribute* attribute);
    void clearAttribute() { m_attributes.clear(); }

    // clang-format off
    std::wstring readAttributeAsString(std::wstring_view name, const std::wstring& otherwise) const { return read(name, &XmlBase::getString, otherwise); }
    bool readAttributeAsBool(std::wstring_view name, bool otherwise) const { return read(name, &XmlBase::getBool, otherwise); }
    int readAttributeAsInt(std::wstring_view name, int otherwise) const { return read(name, &XmlBase::getInt, otherwise); }
    unsigned readAttributeAsHex(std::wstring_view name, unsigned otherwise) const { return read(name, &XmlBase::getHex, otherwise); }
    float readAttributeAsFloat(std::wstring_view name, float otherwise) const { return read(name, &XmlBase::getFloat, otherwise); }
    double readAttributeAsDouble(std::wstring_view name, double otherwise) const { return read(name, &XmlBase::getFloat, otherwise); }
    // clang-format on

    const std::vector<std::unique_ptr<XmlNode>>& getChildren() const { return m_children; }
    XmlNode* findChild(std::wstring_view name) const;  // the first one of that name, or null
    // findFirstChild and findNextChild iterate over the children of this name, getNextChild over
    // all children. They return null at the end.
    XmlNode* findFirstChild(std::wstring_view name, ChildIterator& place) const;
    XmlNode* findNextChild(std::wstring_view name, ChildIterator& place) const;
    XmlNode* getNextChild(ChildIterator& place) const;
    size_t getChildCount(std::wstring_view name) const;
    // Returns null for TYPE_DOCUMENT.
    XmlNode* addChild(std::wstring_view name, NodeType type = TYPE_ELEMENT);
    XmlNode* addCopy(const XMLIO::CINode& node);  // copies the node with everything below it
    void removeChild(const XmlNode* child);
    void clearChild() { m_children.clear(); }

    void writeNode(std::wstring& out, size_t depth) const;
    void writeChildNodes(std::wstring& out, size_t depth) const;

private:
    template <class Get, class Value>
    Value read(std::wstring_view name, Get get, const Value& otherwise) const {
        const XmlAttribute* attribute = findAttribute(name);
        return attribute ? (attribute->*get)() : otherwise;
    }

    const NodeType m_type;
    XmlNode* const m_parent;
    std::vector<std::unique_ptr<XmlAttribute>> m_attributes;
    std::vector<std::unique_ptr<XmlNode>> m_children;
};

class XmlDocument : public XmlNode {
public:
    XmlDocument() : XmlNode(TYPE_DOCUMENT) {}

    // These return false when the text cannot be parsed. The document is then empty.
    bool loadFromMemory(const void* data, size_t size);
    bool loadFromFile(const std::string& path);
    bool loadFromStream(std::istream& stream);
    bool OpenString(const std::wstring& text);

    // Return false when not everything could be written. Only ENCODE_UTF16_LE is supported; with
    // any other encoding nothing is written.
    bool save(PFS::CDataBlock& out, Encode encoding = ENCODE_UTF16_LE) const;
    bool save(PFS::CBaseFile& file, Encode encoding = ENCODE_UTF16_LE) const;

private:
    bool load(const XMLIO::SLIM_XML::CSlimXmlReader& reader, int result);
};

}  // namespace slim

namespace XMLIO::SLIM_XML {

// An element of a document that is being written.
class CSlimXmlNode {
public:
    explicit CSlimXmlNode(slim::XmlNode* node = nullptr) : m_node(node) {}

    // These return false when this object has no node.
    bool SetAttribute(const std::wstring& name, const std::wstring& value);
    bool CreateSubElement(const std::wstring& name, CSlimXmlNode& element);

private:
    slim::XmlNode* m_node;
};

// Writes a new document. Save and SaveTo return 0 on success.
class CSlimXmlWriter {
public:
    bool ConstructRootNode(const std::wstring& name, CSlimXmlNode& root);

    int Save(PFS::CBaseFile& file) const { return m_document.save(file) ? 0 : 1; }
    int SaveTo(PFS::CDataBlock& data) const { return m_document.save(data) ? 0 : 1; }

private:
    slim::XmlDocument m_document;
};

}  // namespace XMLIO::SLIM_XML
