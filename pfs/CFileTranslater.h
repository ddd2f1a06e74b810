// Files that are kept in another form than they are used in: compressed, or XML as binary. The tsid
// of their meta information says which.
#pragma once

#include <functional>
#include <map>

#include "pfs/CBaseFile.h"
#include "pfs/meta/CMetaInfo.h"

namespace PFSX {

// Turns the source, from its position on, into the target: 0 or an error code. Only a patch has a
// base.
using CCoder =
    std::function<int(PFS::CBaseFile& source, PFS::CBaseFile& target, PFS::CBaseFile* base)>;

// The coders by their tsid. Changed on the main thread only.
class CTranslateManager {
public:
    static CTranslateManager& GetInstance();

    // One that is there already stays.
    void RegisterEncoder(uint32_t tsid, CCoder coder) { m_encoders.emplace(tsid, coder); }
    void RegisterDecoder(uint32_t tsid, CCoder coder) { m_decoders.emplace(tsid, coder); }
    const CCoder* GetEncoder(uint32_t tsid) const;
    const CCoder* GetDecoder(uint32_t tsid) const;

private:
    CTranslateManager();

    std::map<uint32_t, CCoder> m_encoders, m_decoders;
};

// All below answer false with the last error. A tsid of 0 means that the form stays.

bool TranslateFile(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t encoder,
                   uint32_t decoder);
bool DecodeFile(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t tsid);
bool EncodeFile(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t tsid);

// By package path, with the source's meta information, which the target gets too.
bool TranslateFile(const std::wstring& source, const std::wstring& target);
bool DecodeFile(const std::wstring& source, const std::wstring& target);
bool EncodeFile(const std::wstring& source, const std::wstring& target);

// Decodes, and makes sure that the content is what the meta information says.
bool DecodeFileEn(PFS::CBaseFile& source, PFS::CBaseFile& target, const PFS::CMetaInfo& info);
bool DecodeFileEn(const std::wstring& source, const std::wstring& target);

// Applies a patch to a file, or to a copy of it.
bool PatchFile(const std::wstring& path, const std::wstring& patch);
bool PatchFile(const std::wstring& path, const std::wstring& patch, const std::wstring& target);

// Whether size and hash are those of the meta information: those of the file itself, of its coded
// form, or of the form that it is kept in.
bool CheckFile(PFS::CBaseFile& file, const PFS::CMetaInfo& info);
bool CheckFile2(PFS::CBaseFile& file, const PFS::CMetaInfo& info);
bool CheckFileEx(PFS::CBaseFile& file, const PFS::CMetaInfo& info);
bool CheckFile(const std::wstring& path);
bool CheckFile2(const std::wstring& path);
bool CheckFileEx(const std::wstring& path);

// Files that are translated when they are opened, and then only read.
class CTranslatedFile : public PFS::CFile {
public:
    bool Open(const std::wstring& path, unsigned mode, PFS::FILE_ACCESS access) override;

protected:
    CTranslatedFile(bool isDecoded, bool isEncoded)
        : m_isDecoded(isDecoded), m_isEncoded(isEncoded) {}

private:
    bool m_isDecoded, m_isEncoded;
};

struct CFileEx : CTranslatedFile {
    CFileEx() : CTranslatedFile(true, true) {}
};
struct CDecodeFile : CTranslatedFile {
    CDecodeFile() : CTranslatedFile(true, false) {}
};
struct CEncodeFile : CTranslatedFile {
    CEncodeFile() : CTranslatedFile(false, true) {}
};

}  // namespace PFSX
