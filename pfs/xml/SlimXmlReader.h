#pragma once

#include "pfs/xml/CTreeReader.h"

namespace XMLIO::SLIM_XML {

// Reads documents in text form, a subset of XML: elements, attributes in double quotes, comments,
// the five entities of XML itself, and text in elements that contain nothing else. A tag ends at
// the next ">", even inside a value. A closing tag closes the innermost open element, whatever its
// name. Attributes are separated by tabs and spaces only. The encoding is UTF-8, or UTF-16 with a
// byte order mark.
class CSlimXmlReader : public CTreeReader {
public:
    int OpenData(const PFS::CImageData& image) override;  // returns 0, or 1 on failure
    int OpenNativeFile(const std::wstring& path);         // returns 0, or 1 on failure
    int OpenString(const std::wstring& text);             // returns 0, or -1 on failure
    // The node above the root. Its children are the elements and comments at the top level. The
    // root is the first of these elements.
    CINode GetDocument() const { return CINode(this, &m_nodes.back()); }
    bool EncodeToBinary(PFS::CDataBlock&) const override { return false; }
    bool EncodeToXML(std::wstring&) const override { return false; }

private:
    class Parser;
    bool Parse(std::string_view document);
};

}  // namespace XMLIO::SLIM_XML
