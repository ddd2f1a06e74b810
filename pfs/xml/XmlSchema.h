#pragma once

#include <string>

#include "pfs/xml/SlimXml.h"

namespace slim {

// Attributes of a schema's elements.
constexpr const wchar_t* ATTR_TYPE = L"type";            // "bool", "int", "float" or "string"
constexpr const wchar_t* ATTR_ATTRIBUTE = L"attribute";  // it stands for an attribute
constexpr const wchar_t* ATTR_RECURSIVE = L"recursive";  // it is named like one that holds it
constexpr const wchar_t* ATTR_MULTIPLE = L"multiple";    // there may be several side by side
constexpr const wchar_t* ATTR_DEFAULT = L"default";      // set by hand only

// For developers: learns from a sample which elements and attributes a kind of document has, and
// writes the source of records that read and write such documents.
class XmlSchema {
public:
    // False when an element is named like an attribute beside it.
    bool constructFromXml(const XmlNode& sample);
    // Writes nothing: generateCodeForNode does.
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
