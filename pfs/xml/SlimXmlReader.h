#pragma once

#include "pfs/xml/CTreeReader.h"

namespace XMLIO::SLIM_XML {

// Reads the text form, which is less than XML: elements, double-quoted attributes, the five
// entities of XML itself, comments, and text in elements that hold nothing else. A tag ends at its
// next ">", even inside a value; a closing tag closes whatever is open; only tabs and spaces part
// attributes. UTF-8 with or without a mark, and UTF-16 with one.
class CSlimXmlReader : public CTreeReader {
public:
    int OpenData(const PFS::CImageData& image) override;  // 0 or 1
    int OpenNativeFile(const std::wstring& path);         // 0 or 1
    int OpenString(const std::wstring& text);             // 0 or -1
    // The node above the root, whose children are everything outermost, comments too.
    CINode GetDocument() const { return CINode(this, &m_nodes.back()); }
    bool EncodeToBinary(PFS::CDataBlock&) const override { return false; }
    bool EncodeToXML(std::wstring&) const override { return false; }

private:
    class Parser;
    bool Parse(std::string_view document);
};

}  // namespace XMLIO::SLIM_XML
