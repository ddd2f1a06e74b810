// Files that are kept in another form than they are used in: compressed, or XML as binary. The tsid
// of their meta information says which.
#pragma once

#include <functional>
#include <map>
#include <memory>

#include "pfs/CBaseFile.h"
#include "pfs/meta/CMetaInfo.h"

namespace PFSX {

// Turns the source, from its position on, into the target: 0 or an error code. Only a patch has a
// base.
using CCoder =
    std::function<int(PFS::CBaseFile& source, PFS::CBaseFile& target, PFS::CBaseFile* base)>;

// The coders of one tsid that come with the package file system.
struct CCoderItem {
    uint32_t tsid;
    CCoder coder;
};

// Their two families: binary XML, and the four kinds of deflate. Items are null beyond the count.
// Initialize registers them, as the making of the CTranslateManager does.
namespace X2O {
void Initialize();
size_t GetEncoderCount();
size_t GetDecoderCount();
const CCoderItem* GetEncoderItem(size_t index);
const CCoderItem* GetDecoderItem(size_t index);
}  // namespace X2O

namespace ZIP {
void Initialize();
size_t GetEncoderCount();
size_t GetDecoderCount();
const CCoderItem* GetEncoderItem(size_t index);
const CCoderItem* GetDecoderItem(size_t index);
}  // namespace ZIP

// The coders by their tsid. Changed on the main thread only.
class CTranslateManager {
public:
    static CTranslateManager& GetInstance();

    // A coder that is there already stays.
    void RegisterEncoder(uint32_t tsid, CCoder coder) { m_encoders.emplace(tsid, coder); }
    void RegisterDecoder(uint32_t tsid, CCoder coder) { m_decoders.emplace(tsid, coder); }
    const CCoder* GetEncoder(uint32_t tsid) const;
    const CCoder* GetDecoder(uint32_t tsid) const;

private:
    CTranslateManager();

    std::map<uint32_t, CCoder> m_encoders, m_decoders;
};

// One translation: a decoder, an encoder, or the one and then the other; a tsid of 0 is none.
// Paths are package paths, and a target among them is replaced whole, when all has succeeded.
// Without a target the result is a temporary file.
class CFileTranslater : public PFS::CUncopyableObject {
public:
    CFileTranslater(const std::wstring& source, uint32_t encoder, uint32_t decoder)
        : CFileTranslater(source, {}, {}, encoder, decoder) {}
    CFileTranslater(const std::wstring& source, const std::wstring& target, uint32_t encoder,
                    uint32_t decoder)
        : CFileTranslater(source, {}, target, encoder, decoder) {}
    CFileTranslater(const std::wstring& source, const std::wstring& base,
                    const std::wstring& target, uint32_t encoder, uint32_t decoder)
        : m_sourcePath(source),
          m_basePath(base),
          m_targetPath(target),
          m_encoder(encoder),
          m_decoder(decoder) {}
    // The files stay the caller's, and are used from their positions on.
    CFileTranslater(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t encoder,
                    uint32_t decoder)
        : m_encoder(encoder), m_decoder(decoder), m_source(&source), m_target(&target) {}

    int DoTranslate();  // 0 or an error code
    // The result of a translation that succeeded, positioned at its start; otherwise null. The
    // caller closes it.
    PFS::CBaseFile* DetachResultFile();

private:
    int TranslatePaths(PFS::CBaseFile& target) const;
    int Translate(PFS::CBaseFile& source, PFS::CBaseFile& target, PFS::CBaseFile* base) const;

    const std::wstring m_sourcePath, m_basePath, m_targetPath;
    const uint32_t m_encoder, m_decoder;
    PFS::CBaseFile* const m_source = nullptr;
    PFS::CBaseFile* const m_target = nullptr;
    std::unique_ptr<PFS::CBaseFile> m_temporary;
    uint64_t m_targetStart = 0;
    bool m_hasResult = false;
};

// All below answer false with the last error. A tsid of 0 means that the form stays.

bool TranslateFile(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t encoder,
                   uint32_t decoder);
bool DecodeFile(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t tsid);
bool EncodeFile(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t tsid);

// Copies by package path. The target gets the source's meta information too. Here and below a
// target by path is replaced whole, or stays as it was.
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
