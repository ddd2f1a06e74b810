#pragma once

#include <string>

#include "pfs/xml/SlimXml.h"

namespace slim {

// Attributes of the elements in a schema.
constexpr const wchar_t* ATTR_TYPE = L"type";            // "bool", "int", "float" or "string"
constexpr const wchar_t* ATTR_ATTRIBUTE = L"attribute";  // the element stands for an attribute
constexpr const wchar_t* ATTR_RECURSIVE = L"recursive";  // named like an element that contains it
constexpr const wchar_t* ATTR_MULTIPLE = L"multiple";    // may occur several times in its parent
constexpr const wchar_t* ATTR_DEFAULT = L"default";      // default value; not learnt from samples

// A tool for developers. It learns from a sample document which elements and attributes there are,
// and generates the source of records that read and write such documents.
class XmlSchema {
public:
    // Returns false when an element is named like an attribute that the schema already has for its
    // parent.
    bool constructFromXml(const XmlNode& sample);
    // Generates nothing; use generateCodeForNode.
    int generateCode(std::wstring&, std::wstring&) const { return 0; }
    const XmlNode& getSchema() const { return m_schema; }

    static bool parseNodeStruct(XmlNode& schema, const XmlNode& sample);
    static std::wstring guessType(const std::wstring& text);
    static bool generateCodeForNode(const XmlNode& schema, std::wstring& declarations,
                                    std::wstring& definitions);
    static size_t getNodeMemberTypeWidth(const XmlNode& schema);
    static std::wstring getSimpleTypeString(const std::wstring& type);
    static std::wstring getTypeDefaultValue(const std::wstring& type);
    static std::wstring getPluralName(const std::wstring& name);

private:
    XmlDocument m_schema;
};

}  // namespace slim
