// Converts files between their plain form and the coded form in which they are stored: compressed
// or as binary XML. The tsid of a file's meta information names its coder.
#pragma once

#include <functional>
#include <map>
#include <memory>

#include "pfs/CBaseFile.h"
#include "pfs/meta/CMetaInfo.h"

namespace PFSX {

// Converts the source and writes the result to the target. When a patch is decoded, `base` is the
// file that the patch applies to; usually `base` is null. Returns 0 or an error code.
using CCoder =
    std::function<int(PFS::CBaseFile& source, PFS::CBaseFile& target, PFS::CBaseFile* base)>;

// A built-in coder and its tsid.
struct CCoderItem {
    uint32_t tsid;
    CCoder coder;
};

// The built-in coders: X2O has those of binary XML, ZIP those of the four compressed formats.
// GetEncoderItem and GetDecoderItem return null for an index that is too high. The
// CTranslateManager registers all of them itself, so Initialize need not be called.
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

// All registered coders by their tsid. Not synchronised: coders must be registered before other
// threads use this class.
class CTranslateManager {
public:
    static CTranslateManager& GetInstance();

    // The first encoder and the first decoder of a tsid stay; later ones are ignored.
    void RegisterEncoder(uint32_t tsid, CCoder coder) { m_encoders.emplace(tsid, coder); }
    void RegisterDecoder(uint32_t tsid, CCoder coder) { m_decoders.emplace(tsid, coder); }
    const CCoder* GetEncoder(uint32_t tsid) const;
    const CCoder* GetDecoder(uint32_t tsid) const;

private:
    CTranslateManager();

    std::map<uint32_t, CCoder> m_encoders, m_decoders;
};

// Converts one file: decodes it, encodes it, or decodes it and then encodes the result. `encoder`
// and `decoder` are the tsids of the coders to use, such as MakeTSID("ZIP "); 0 skips the step.
// Paths are package paths. A target given by its path is replaced only after all has succeeded.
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
    // The conversion begins at the current positions of the files, but the encoder for binary XML
    // always reads the whole file. The caller keeps the ownership of both files.
    CFileTranslater(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t encoder,
                    uint32_t decoder)
        : m_encoder(encoder), m_decoder(decoder), m_source(&source), m_target(&target) {}

    int DoTranslate();  // returns 0 or an error code
    // Returns the result, positioned at its start. Returns null when the translation has failed or
    // the result was returned already. The result is the target that was passed in as a file, or
    // else a new object that the caller deletes.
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

// The functions below return false on failure, and set the last error. An `encoder` or `decoder` of
// 0 skips that step; a `tsid` of 0 only copies the content.

bool TranslateFile(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t encoder,
                   uint32_t decoder);
bool DecodeFile(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t tsid);
bool EncodeFile(PFS::CBaseFile& source, PFS::CBaseFile& target, uint32_t tsid);

// Convert a file by its package path, and give the target the source's meta information. The old
// target is replaced only when the conversion has succeeded.
bool TranslateFile(const std::wstring& source, const std::wstring& target);
bool DecodeFile(const std::wstring& source, const std::wstring& target);
bool EncodeFile(const std::wstring& source, const std::wstring& target);

// Decodes the file, and fails unless size and hash match the meta information.
bool DecodeFileEn(PFS::CBaseFile& source, PFS::CBaseFile& target, const PFS::CMetaInfo& info);
bool DecodeFileEn(const std::wstring& source, const std::wstring& target);

// Applies a patch to the file at `path`. With a target, the result is written there instead. No
// decoder for patches is built in: one must be registered first.
bool PatchFile(const std::wstring& path, const std::wstring& patch);
bool PatchFile(const std::wstring& path, const std::wstring& patch, const std::wstring& target);

// Compare size and hash of a file with its meta information. CheckFile expects the plain form, or
// binary XML as it is stored. CheckFile2 expects the compressed form, and CheckFileEx the form in
// which the file is stored. Meta information of version 1.0 does not describe the compressed form,
// so CheckFileEx then accepts any content of a compressed file.
bool CheckFile(PFS::CBaseFile& file, const PFS::CMetaInfo& info);
bool CheckFile2(PFS::CBaseFile& file, const PFS::CMetaInfo& info);
bool CheckFileEx(PFS::CBaseFile& file, const PFS::CMetaInfo& info);
bool CheckFile(const std::wstring& path);
bool CheckFile2(const std::wstring& path);
bool CheckFileEx(const std::wstring& path);

// A file that is converted when it is opened, unless its tsid is 0. CDecodeFile opens binary XML
// and "ZPD " files as they are. A converted file can only be opened for reading.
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
