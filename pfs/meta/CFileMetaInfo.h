// Hashes of files and names. By default, a hash is an MD5 digest whose two halves are combined by
// xor to 64 bits.
#pragma once

#include <md5.h>

#include <cstdint>
#include <memory>
#include <string>

#include "pfs/CPFSBase.h"
#include "pfs/meta/CMetaInfo.h"

namespace PFS {

namespace helper {

class CMD5Hash {
public:
    CMD5Hash() { MD5Init(&m_context); }
    void Update(const void* bytes, size_t length) {
        MD5Update(&m_context, static_cast<const uint8_t*>(bytes), length);
    }
    void Update(const CDataBlock& block) { Update(block.GetData(), block.GetSize()); }
    void Update(uint64_t value) { Update(&value, sizeof value); }

    void Final(CDataBlock& digest);  // 16 bytes
    void Final(uint64_t& hash);

private:
    MD5_CTX m_context;
};

// Calculates one hash from several names, each with a number.
class CFileNameHash {
public:
    void Update(const std::wstring& name, uint64_t value);
    void Final(uint64_t& hash) { m_hash.Final(hash); }

private:
    CMD5Hash m_hash;
};

}  // namespace helper

// Calculates the hash of a file's content.
class CFileHashMethod {
public:
    virtual ~CFileHashMethod() = default;
    virtual std::unique_ptr<CFileHashMethod> Clone() const = 0;
    virtual bool MakeFileHash(CBaseFile& file, uint64_t& hash) const = 0;
};

namespace helper {

class CMD5FileHashMethod : public CFileHashMethod {
public:
    std::unique_ptr<CFileHashMethod> Clone() const override {
        return std::make_unique<CMD5FileHashMethod>();
    }
    bool MakeFileHash(CBaseFile& file, uint64_t& hash) const override;
    bool MakeFileHash(CBaseFile& file, CDataBlock& digest) const;
};

}  // namespace helper

// Fills a CMetaInfo from the file itself: MakeFileMetaInfo sets fileSize and fileHash,
// MakeFileMetaInfo2 sets fileSize2 and fileHash2, MakeFileMetaInfoBoth sets all four. The hash
// method may be changed only on the main thread, before any file is hashed.
class CFileMetaInfo {
public:
    static bool MakeFileMetaInfo(CBaseFile& file, CMetaInfo& info);
    static bool MakeFileMetaInfo2(CBaseFile& file, CMetaInfo& info);
    static bool MakeFileMetaInfoBoth(CBaseFile& file, CMetaInfo& info);

    static void SetFileHashMethod(const CFileHashMethod& method);
    static void SetDefautFileHashMethod();
    static const CFileHashMethod& GetFileHashMethod();

    static const std::wstring& GetMetaFileName() { return CPFSBase::GetMetaFileName(); }
};

}  // namespace PFS
