/*
 * Lets a data block serve as the body of an image; the adapter holds its own CDataBlock object, so
 * the image does not depend on the caller's variable.
 */
#include "pfs/CImageData.h"

namespace PFS {

namespace {

class COctetsImageData : public CAbstactImageImplement {
public:
    explicit COctetsImageData(const CDataBlock& block) : m_block(block) {}
    const uint8_t* GetData() const override { return m_block.GetData(); }
    uint64_t GetSize() const override { return m_block.GetSize(); }

private:
    const CDataBlock m_block;
};

}  // namespace

CImageData::CImageData(const CDataBlock& block)
    : m_body(std::make_shared<COctetsImageData>(block)) {}

}  // namespace PFS
