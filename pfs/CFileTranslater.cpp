#include "pfs/CFileTranslater.h"

#include "pfs/CEnv.h"
#include "pfs/CNativeFile.h"
#include "pfs/meta/CFileMetaInfo.h"
#include "pfs/meta/CMetaFile.h"
#include "pfs/xml/CFileReader.h"
#include "pfs/zip/CZipFile.h"

namespace PFSX {

using namespace PFS;

namespace {

constexpr uint32_t X2O = MakeTSID("X2O ");  // text XML made binary
constexpr uint32_t ZIP = MakeTSID("ZIP ");
constexpr uint32_t ZPD = MakeTSID("ZPD ");  // deflated by the package itself
constexpr uint32_t DDS = MakeTSID("DDS ");
constexpr uint32_t BZF = MakeTSID("BZF ");
constexpr uint32_t BDF = MakeTSID("BDF ");  // a patch

bool Done(int error) {
    CEnv::SetLastError(error);
    return error == 0;
}

int Copy(CBaseFile& source, CBaseFile& target, CBaseFile*) {
    return CopyFileData(source, target) ? 0 : CEnv::GetLastError();
}

CCoder Deflate(int level) {
    return [level](CBaseFile& source, CBaseFile& target, CBaseFile*) {
        const uint64_t size = source.GetSize() - source.GetPos();
        CZipWriteFile out(target, level);
        const bool isWhole = CopyFileData(source, out) && out.GetSize() == size && out.SetEnd();
        return isWhole ? 0 : int(ERROR_COPY_SIZE);
    };
}

int Inflate(CBaseFile& source, CBaseFile& target, CBaseFile*) try {
    if (source.GetPos() == source.GetSize()) return 0;
    ZIPFILE::helper::CZipStreamInflate inflate;
    CDataBlock plain;
    uint8_t packed[1024];
    while (!inflate.IsAtEnd()) {
        const uint32_t count = source.Read(packed, sizeof packed);
        if (count == 0 || count == FILE_IO_ERROR) return ERROR_INFLATE;
        inflate.Inflate(packed, count, plain);
        if (target.Write(plain.GetData(), plain.GetSize()) != plain.GetSize())
            return CEnv::GetLastError();
    }
    return 0;
} catch (const ZIPFILE::helper::CZipStreamException&) {
    return ERROR_INFLATE;
}

int MakeBinaryXml(CBaseFile& source, CBaseFile& target, CBaseFile*) {
    XMLIO::CFileReader reader;
    if (const int error = reader.OpenFile(source)) return error;
    CDataBlock binary;
    if (!reader.SaveAsOctets(binary) || binary.empty()) return ERROR_COPY_SIZE;
    const uint32_t size = binary.GetSize();
    return target.Write(binary.GetData(), size) == size ? 0 : CEnv::GetLastError();
}

const CCoder* Find(const std::map<uint32_t, CCoder>& coders, uint32_t tsid) {
    const auto found = coders.find(tsid);
    return found == coders.end() ? nullptr : &found->second;
}

int Run(const CCoder* coder, int otherwise, CBaseFile& source, CBaseFile& target,
        CBaseFile* base = nullptr) {
    if (!coder) return otherwise;
    const int error = (*coder)(source, target, base);
    return error || target.SetEnd() ? error : CEnv::GetLastError();
}

// The parts of a form that this file has in it already.
bool IsPlain(uint32_t tsid) {
    return tsid == 0 || tsid == X2O;
}

bool Open(CFile& source, const std::wstring& path) {
    return source.Open(path, FILE_OPEN_EXISTING, FILE_ACCESS_READ);
}

bool TranslatePaths(const std::wstring& source, const std::wstring& target, uint32_t encoder,
                    uint32_t decoder, const CMetaInfo& info) {
    if (encoder == 0 && decoder == 0) return CEnv::FileCopy(source, target, false);
    CFile from, to;
    return Open(from, source) && to.Open(target, FILE_CREATE_ALWAYS, FILE_ACCESS_READ_WRITE) &&
           TranslateFile(from, to, encoder, decoder) && CEnv::AddFileMetaInfo(target, info);
}

bool CheckPath(const std::wstring& path, bool (*check)(CBaseFile&, const CMetaInfo&)) {
    CFile file;
    CMetaInfo info;
    return CEnv::GetFileMetaInfo(path, info) && Open(file, path) && check(file, info);
}

}  // namespace

CTranslateManager::CTranslateManager()
    : m_encoders{{X2O, MakeBinaryXml},
                 {ZIP, Deflate(9)},
                 {ZPD, Deflate(1)},
                 {DDS, Deflate(9)},
                 {BZF, Deflate(9)}},
      m_decoders{{X2O, Copy}, {ZIP, Inflate}, {ZPD, Copy}, {DDS, Inflate}, {BZF, Inflate}} {}

CTranslateManager& CTranslateManager::GetInstance() {
    static CTranslateManager instance;
    return instance;
}

const CCoder* CTranslateManager::GetEncoder(uint32_t tsid) const {
    return Find(m_encoders, tsid);
}
const CCoder* CTranslateManager::GetDecoder(uint32_t tsid) const {
    return Find(m_decoders, tsid);
}

bool TranslateFile(CBaseFile& source, CBaseFile& target, uint32_t encoder, uint32_t decoder) {
    const CTranslateManager& coders = CTranslateManager::GetInstance();
    const auto encode = [&](CBaseFile& from) {
        return Run(coders.GetEncoder(encoder), ERROR_NO_ENCODER, from, target);
    };
    if (decoder == 0) return Done(encoder ? encode(source) : Copy(source, target, nullptr));

    CTempFile between;
    if (encoder && !between.Open()) return false;
    CBaseFile& decoded = encoder ? between : target;
    if (const int error = Run(coders.GetDecoder(decoder), ERROR_NO_DECODER, source, decoded))
        return Done(error);
    between.Seek(0, FILE_SEEK_BEGIN);
    return Done(encoder ? encode(between) : 0);
}

bool DecodeFile(CBaseFile& source, CBaseFile& target, uint32_t tsid) {
    return TranslateFile(source, target, 0, IsPlain(tsid) ? 0 : tsid);
}

bool EncodeFile(CBaseFile& source, CBaseFile& target, uint32_t tsid) {
    return TranslateFile(source, target, tsid, 0);
}

bool TranslateFile(const std::wstring& source, const std::wstring& target) {
    CMetaInfo info;
    return CEnv::GetFileMetaInfo(source, info) &&
           TranslatePaths(source, target, info.tsid, info.tsid, info);
}

bool DecodeFile(const std::wstring& source, const std::wstring& target) {
    CMetaInfo info;
    if (!CEnv::GetFileMetaInfo(source, info)) return false;
    if (info.tsid == BDF) return PatchFile(target, source);
    return TranslatePaths(source, target, 0, IsPlain(info.tsid) ? 0 : info.tsid, info);
}

bool EncodeFile(const std::wstring& source, const std::wstring& target) {
    CMetaInfo info;
    return CEnv::GetFileMetaInfo(source, info) &&
           TranslatePaths(source, target, info.tsid, 0, info);
}

bool DecodeFileEn(CBaseFile& source, CBaseFile& target, const CMetaInfo& info) {
    const bool isPlain = IsPlain(info.tsid);
    // Old meta information knows the decoded content only.
    const bool isCheckedAfter = !isPlain && info.IsV10();
    if (!isCheckedAfter && !(isPlain ? CheckFile(source, info) : CheckFile2(source, info)))
        return false;
    source.Seek(0, FILE_SEEK_BEGIN);
    if (!DecodeFile(source, target, info.tsid)) return false;
    if (!isCheckedAfter) return true;
    target.Seek(0, FILE_SEEK_BEGIN);
    if (info.tsid != ZPD) return CheckFile(target, info);
    CZipReadFile plain(target, info.fileSize);
    return CheckFile(plain, info);
}

bool DecodeFileEn(const std::wstring& source, const std::wstring& target) {
    CMetaInfo info;
    CFile from, to;
    return CEnv::GetFileMetaInfo(source, info) && Open(from, source) &&
           to.Open(target, FILE_CREATE_ALWAYS, FILE_ACCESS_READ_WRITE) &&
           DecodeFileEn(from, to, info) && CEnv::AddFileMetaInfo(target, info);
}

bool PatchFile(const std::wstring& path, const std::wstring& patch) {
    return PatchFile(path, patch, path);
}

bool PatchFile(const std::wstring& path, const std::wstring& patch, const std::wstring& target) {
    CMetaInfo info;
    if (!CEnv::GetFileMetaInfo(patch, info)) return false;
    if (info.tsid != BDF) return Done(ERROR_NO_DECODER);
    CFile base, changes, out;
    CTempFile patched;
    if (!Open(base, path) || !Open(changes, patch) || !patched.Open()) return false;
    const CCoder* const decoder = CTranslateManager::GetInstance().GetDecoder(BDF);
    if (const int error = Run(decoder, ERROR_NO_DECODER, changes, patched, &base))
        return Done(error);
    base.Close();
    patched.Seek(0, FILE_SEEK_BEGIN);
    return out.Open(target, FILE_CREATE_ALWAYS, FILE_ACCESS_WRITE) && CopyFileData(patched, out) &&
           CEnv::AddFileMetaInfo(target, info);
}

bool CheckFile(CBaseFile& file, const CMetaInfo& info) {
    CMetaInfo found;
    const bool isSame = CFileMetaInfo::MakeFileMetaInfo(file, found) &&
                        found.fileSize == info.fileSize && found.fileHash == info.fileHash;
    return isSame || Done(ERROR_COPY_SIZE);
}

bool CheckFile2(CBaseFile& file, const CMetaInfo& info) {
    CMetaInfo coded;
    coded.fileSize = info.fileSize2;
    coded.fileHash = info.fileHash2;
    return CheckFile(file, coded);
}

bool CheckFileEx(CBaseFile& file, const CMetaInfo& info) {
    return IsPlain(info.tsid) ? CheckFile(file, info) : info.IsV10() || CheckFile2(file, info);
}

bool CheckFile(const std::wstring& path) {
    return CheckPath(path, CheckFile);
}
bool CheckFile2(const std::wstring& path) {
    return CheckPath(path, CheckFile2);
}
bool CheckFileEx(const std::wstring& path) {
    return CheckPath(path, CheckFileEx);
}

bool CTranslatedFile::Open(const std::wstring& path, unsigned mode, FILE_ACCESS access) {
    CMetaInfo info;
    if (!CEnv::GetFileMetaInfo(path, info)) return false;
    const bool isKept = !m_isEncoded && (info.tsid == ZPD || info.tsid == X2O);
    if (info.tsid == 0 || isKept) return CFile::Open(path, mode, access);
    if (mode != FILE_OPEN_EXISTING || access != FILE_ACCESS_READ)
        return Done(ERROR_READ_ONLY_PACKAGE);
    CFile source;
    auto translated = std::make_unique<CTempFile>();
    if (!PFSX::Open(source, path) || !translated->Open() ||
        !TranslateFile(source, *translated, m_isEncoded ? info.tsid : 0,
                       m_isDecoded ? info.tsid : 0))
        return false;
    translated->Seek(0, FILE_SEEK_BEGIN);
    AttackBaseFile(translated.release());
    return true;
}

}  // namespace PFSX
