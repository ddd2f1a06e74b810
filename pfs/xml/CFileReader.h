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

// An opened document of one of the two forms, text or binary. It answers for its nodes, which only
// it understands; the handles below are what everybody else uses.
class CAbstractReader {
public:
    using Node = const void*;

    virtual ~CAbstractReader() = default;

    // 0 on success.
    virtual int OpenData(const PFS::CImageData& image) = 0;
    virtual bool EncodeToBinary(PFS::CDataBlock& out) const = 0;
    virtual bool EncodeToXML(std::wstring& out) const = 0;

    virtual Node GetRoot() const = 0;  // null when there is none
    virtual int GetType(Node node) const = 0;
    virtual uint32_t GetChildrenCount(Node node) const = 0;
    virtual Node GetChildAt(Node node, uint32_t index) const = 0;
    virtual std::wstring_view GetName(Node node) const = 0;
    virtual std::wstring_view GetText(Node node) const = 0;
    // The two forms differ: text adds the names in document order, binary replaces the list by the
    // sorted names; and of a missing attribute only binary empties the value.
    virtual void GetAttributeNames(Node node, std::vector<std::wstring>& out) const = 0;
    virtual bool GetAttribute(Node node, std::wstring_view name, std::wstring& value) const = 0;
    virtual std::vector<CAttribute> GetAttributes(Node node) const = 0;
    // The value's characters, or a view without data when the node has no such attribute.
    virtual std::wstring_view FindAttribute(Node node, std::wstring_view name) const = 0;
};

// One node of an open document: a small value that copies freely and owns nothing. It is good as
// long as its reader keeps the document. An empty handle answers like a node without anything.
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

    // Children of every type, in document order: comments count too.
    uint32_t GetChildrenCount() const;
    bool GetChildAt(uint32_t index, CINode& out) const;
    CINode GetChildAt(uint32_t index) const;
    void GetChildren(std::vector<CINode>& out) const;
    std::vector<CINode> GetChildren() const;
    std::vector<CINode> GetElements() const;  // of the children

    void GetAttributeNames(std::vector<std::wstring>& out) const;
    std::vector<std::wstring> GetAttributeNames() const;
    bool GetAttribute(std::wstring_view name, std::wstring& value) const;
    std::wstring GetAttribute(std::wstring_view name) const;

    // The default stands for a missing or empty attribute; a text that is no number gives 0.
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

    // The same without a copy, for loaders that read thousands of nodes.
    std::wstring_view Name() const;
    // All as they were written, also those that share a name.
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

// Opens an XML document, in text or binary form, and gives its root. Holds one document at a time,
// on one thread. Openings answer 0 or an error code.
class CFileReader {
public:
    CFileReader();
    ~CFileReader();
    CFileReader(const CFileReader&) = delete;
    CFileReader& operator=(const CFileReader&) = delete;

    int OpenFile(const std::wstring& path);  // a package path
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
