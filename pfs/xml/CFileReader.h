#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "pfs/CBaseFile.h"

namespace XMLIO {

enum NODE_TYPE { NODE_ELEMENT = 0, NODE_TEXT = 1, NODE_CDATA = 2, NODE_OTHER = -1 };

struct CAttribute {
    std::wstring_view name;
    std::wstring_view value;
};

// An open document in text or binary form. Only subclasses can interpret a Node; other code uses
// the CINode class below.
class CAbstractReader {
public:
    using Node = const void*;

    virtual ~CAbstractReader() = default;

    virtual int OpenData(const PFS::CImageData& image) = 0;  // returns 0 on success
    virtual bool EncodeToBinary(PFS::CDataBlock& out) const = 0;
    virtual bool EncodeToXML(std::wstring& out) const = 0;

    virtual Node GetRoot() const = 0;  // null: there is no root
    virtual int GetType(Node node) const = 0;
    virtual uint32_t GetChildrenCount(Node node) const = 0;
    virtual Node GetChildAt(Node node, uint32_t index) const = 0;
    virtual std::wstring_view GetName(Node node) const = 0;
    virtual std::wstring_view GetText(Node node) const = 0;
    // The text and the binary form behave differently here. GetAttributeNames: the text form
    // appends the names in document order; the binary form replaces the list by the sorted names.
    // GetAttribute: if the attribute is missing, the binary form clears the value, and the text
    // form leaves it.
    virtual void GetAttributeNames(Node node, std::vector<std::wstring>& out) const = 0;
    virtual bool GetAttribute(Node node, std::wstring_view name, std::wstring& value) const = 0;
    virtual std::vector<CAttribute> GetAttributes(Node node) const = 0;
    // Returns the value, or a view whose data() is null when the node has no such attribute.
    virtual std::wstring_view FindAttribute(Node node, std::wstring_view name) const = 0;
};

// Refers to a node of an open document, and is cheap to copy. It is valid as long as its reader
// keeps the document open. An empty CINode behaves like a node without name, attributes or
// children.
class CINode {
public:
    CINode() = default;
    CINode(const CAbstractReader* document, CAbstractReader::Node node)
        : m_document(node ? document : nullptr), m_node(node) {}
    explicit operator bool() const { return m_node != nullptr; }

    int GetType() const;
    std::wstring GetName() const { return std::wstring(Name()); }
    std::wstring GetText() const;
    std::wstring GetSubText() const;  // the text of the first text child

    // Except for GetElements(), these count and return children of every type, comments too, in
    // document order.
    uint32_t GetChildrenCount() const;
    bool GetChildAt(uint32_t index, CINode& out) const;
    CINode GetChildAt(uint32_t index) const;
    void GetChildren(std::vector<CINode>& out) const;
    std::vector<CINode> GetChildren() const;
    std::vector<CINode> GetElements() const;  // returns only the children that are elements

    void GetAttributeNames(std::vector<std::wstring>& out) const;
    std::vector<std::wstring> GetAttributeNames() const;
    bool GetAttribute(std::wstring_view name, std::wstring& value) const;
    std::wstring GetAttribute(std::wstring_view name) const;

    // Return `otherwise` when the attribute is missing or empty, and 0 when its text does not begin
    // with a number.
    int GetAttributeInteger(std::wstring_view name, int otherwise = 0) const;
    int64_t GetAttributeInt64(std::wstring_view name, int64_t otherwise = 0) const;
    uint32_t GetAttributeUnsignedInteger(std::wstring_view name, uint32_t otherwise = 0) const;
    double GetAttributeFloat(std::wstring_view name, double otherwise = 0) const;
    int GetIntAttribute(std::wstring_view name, int otherwise = 0) const {
        return GetAttributeInteger(name, otherwise);
    }
    int64_t GetInt64Attribute(std::wstring_view name, int64_t otherwise = 0) const {
        return GetAttributeInt64(name, otherwise);
    }
    uint32_t GetUIntAttribute(std::wstring_view name, uint32_t otherwise = 0) const {
        return GetAttributeUnsignedInteger(name, otherwise);
    }
    double GetFloatAttribute(std::wstring_view name, double otherwise = 0) const {
        return GetAttributeFloat(name, otherwise);
    }

    // Like GetName, but without a copy, for loaders that read thousands of nodes.
    std::wstring_view Name() const;
    // All attributes in document order. Repeated names are included.
    std::vector<CAttribute> Attributes() const {
        return m_node ? m_document->GetAttributes(m_node) : std::vector<CAttribute>();
    }
    std::wstring_view Attribute(std::wstring_view name) const {
        return m_node ? m_document->FindAttribute(m_node, name) : std::wstring_view();
    }

private:
    const CAbstractReader* m_document = nullptr;
    CAbstractReader::Node m_node = nullptr;
};

// Opens an XML document in text or binary form, and returns its root. A reader has one document at
// a time. The Open functions return 0 or an error code.
class CFileReader {
public:
    CFileReader();
    ~CFileReader();
    CFileReader(const CFileReader&) = delete;
    CFileReader& operator=(const CFileReader&) = delete;

    int OpenFile(const std::wstring& path);  // takes a package path
    int OpenSyncFile(const std::wstring& path) { return OpenFile(path); }
    int OpenFile(PFS::CBaseFile& file);
    int OpenData(const PFS::CDataBlock& data);
    int OpenData(const void* data, size_t size);   // the bytes are copied
    int OpenNativeFile(const std::wstring& path);  // text form only
    int OpenString(const std::wstring& text);      // text form only
    void CloseFile();

    bool GetRootNode(CINode& out) const;
    CINode GetRootNode() const;

    bool SaveAsOctets(PFS::CDataBlock& out) const;
    bool SaveAsString(std::wstring& out) const;

private:
    int Open(std::unique_ptr<CAbstractReader> reader, const PFS::CImageData& image);

    std::unique_ptr<CAbstractReader> m_reader;
};

}  // namespace XMLIO
