#pragma once

#include "pfs/xml/CTreeReader.h"

namespace XMLIO::OCTETSIO {

// The first bytes of a document in binary form.
constexpr uint8_t FormTag[4] = {0x89, 0xAB, 0xCD, 0xEF};

// Reads the binary form of a document: a list of all strings, then the nodes, which refer to
// strings by index. GetAttributeNames returns the names sorted, and each only once.
class COctetsReader : public CTreeReader {
public:
    int OpenData(const PFS::CImageData& image) override;  // returns 0, or -2999 on failure
    // Returns 0, -2999 for a malformed document, or the error of opening the file.
    int OpenNativeFile(const std::wstring& path);
    void Close() override;
    bool EncodeToBinary(PFS::CDataBlock& out) const override;  // out: the original bytes
    bool EncodeToXML(std::wstring& out) const override;        // indented, for people to read

    void GetAttributeNames(Node node, std::vector<std::wstring>& out) const override;
    bool GetAttribute(Node node, std::wstring_view name, std::wstring& value) const override;

private:
    class Parser;

    PFS::CImageData m_image;
};

}  // namespace XMLIO::OCTETSIO
