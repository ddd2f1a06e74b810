#include "pfs/meta/CFileMetaInfo.h"

#include <cstring>

#include "pfs/CEnv.h"

namespace PFS {

namespace helper {

void CMD5Hash::Final(CDataBlock& digest) {
    digest.Resize(MD5_DIGEST_LENGTH);
    MD5Final(digest.GetData(), &m_context);
}

void CMD5Hash::Final(uint64_t& hash) {
    uint64_t halves[2];
    static_assert(sizeof halves == MD5_DIGEST_LENGTH);
    uint8_t digest[MD5_DIGEST_LENGTH];
    MD5Final(digest, &m_context);
    std::memcpy(halves, digest, sizeof halves);
    hash = halves[0] ^ halves[1];
}

void CFileNameHash::Update(const std::wstring& name, uint64_t value) {
    m_hash.Update(name.data(), name.size() * sizeof(wchar_t));
    m_hash.Update(value);
}

namespace {

bool HashFile(CBaseFile& file, CMD5Hash& hash) {
    const CImageData image = file.GetImage();
    if (image.GetSize() > 0) {
        hash.Update(image.GetData(), image.GetSize());
        return true;
    }
    uint8_t chunk[4096];
    for (;;) {
        const uint32_t count = file.Read(chunk, sizeof chunk);
        if (count == FileIOError) return false;
        if (count == 0) return true;
        hash.Update(chunk, count);
    }
}

template <class Result> bool MakeHash(CBaseFile& file, Result& result) {
    CMD5Hash hash;
    if (!HashFile(file, hash)) return false;
    hash.Final(result);
    return true;
}

}  // namespace

bool CMD5FileHashMethod::MakeFileHash(CBaseFile& file, uint64_t& hash) const {
    return MakeHash(file, hash);
}

bool CMD5FileHashMethod::MakeFileHash(CBaseFile& file, CDataBlock& digest) const {
    return MakeHash(file, digest);
}

}  // namespace helper

namespace {

std::unique_ptr<CFileHashMethod>& CurrentMethod() {
    static std::unique_ptr<CFileHashMethod> method = std::make_unique<helper::CMD5FileHashMethod>();
    return method;
}

}  // namespace

bool CFileMetaInfo::MakeFileMetaInfo(CBaseFile& file, CMetaInfo& info) {
    info.fileSize = file.GetSize();
    return GetFileHashMethod().MakeFileHash(file, info.fileHash);
}

bool CFileMetaInfo::MakeFileMetaInfo2(CBaseFile& file, CMetaInfo& info) {
    info.fileSize2 = file.GetSize();
    return GetFileHashMethod().MakeFileHash(file, info.fileHash2);
}

bool CFileMetaInfo::MakeFileMetaInfoBoth(CBaseFile& file, CMetaInfo& info) {
    const bool made = MakeFileMetaInfo(file, info);
    info.fileSize2 = info.fileSize;
    info.fileHash2 = info.fileHash;
    return made;
}

void CFileMetaInfo::SetFileHashMethod(const CFileHashMethod& method) {
    CurrentMethod() = method.Clone();
}

void CFileMetaInfo::SetDefautFileHashMethod() {
    SetFileHashMethod(helper::CMD5FileHashMethod());
}

const CFileHashMethod& CFileMetaInfo::GetFileHashMethod() {
    return *CurrentMethod();
}

uint64_t CEnv::MakeStringHash(const std::wstring& text) {
    helper::CMD5Hash md5;
    md5.Update(text.data(), text.size() * sizeof(wchar_t));
    uint64_t hash = 0;
    md5.Final(hash);
    return hash;
}

}  // namespace PFS
