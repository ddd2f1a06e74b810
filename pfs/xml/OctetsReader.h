#pragma once

#include "pfs/xml/CTreeReader.h"

namespace XMLIO::OCTETSIO {

// The binary form begins with these.
constexpr uint8_t FormTag[4] = {0x89, 0xAB, 0xCD, 0xEF};

// Reads the binary form: every string once, then the nodes, which name their strings by number.
// Names of attributes are listed in the order of their characters.
class COctetsReader : public CTreeReader {
public:
    int OpenData(const PFS::CImageData& image) override;  // 0 or -2999
    int OpenNativeFile(const std::wstring& path);         // or the error of the opening
    void Close() override;
    bool EncodeToBinary(PFS::CDataBlock& out) const override;  // the bytes as they were opened
    bool EncodeToXML(std::wstring& out) const override;        // indented, to be looked at

    void GetAttributeNames(Node node, std::vector<std::wstring>& out) const override;
    bool GetAttribute(Node node, std::wstring_view name, std::wstring& value) const override;

private:
    class Parser;

    PFS::CImageData m_image;
};

}  // namespace XMLIO::OCTETSIO
