#include "pfs/CFileTranslater.h"

#include <utility>
#include <vector>

#include "pfs/CEnv.h"
#include "pfs/CNativeFile.h"
#include "pfs/meta/CFileMetaInfo.h"
#include "pfs/meta/CMetaFile.h"
#include "pfs/xml/CFileReader.h"
#include "pfs/zip/CZipFile.h"

namespace PFSX {

using namespace PFS;

namespace {

constexpr uint32_t TsidX2O = MakeTSID("X2O ");  // binary XML
constexpr uint32_t TsidZip = MakeTSID("ZIP ");
constexpr uint32_t TsidZpd = MakeTSID("ZPD ");  // deflated; the decoder copies it unchanged
constexpr uint32_t TsidDds = MakeTSID("DDS ");
constexpr uint32_t TsidBzf = MakeTSID("BZF ");
constexpr uint32_t TsidBdf = MakeTSID("BDF ");  // a patch

bool Done(int error) {
    CEnv::SetLastError(error);
    return error == 0;
}

int Copy(CBaseFile& source, CBaseFile& target, CBaseFile*) {
    return CopyFileData(source, target) ? 0 : CEnv::GetFailure();
}

int Put(CBaseFile& target, const CDataBlock& bytes) {
    return target.Write(bytes.GetData(), bytes.GetSize()) == bytes.GetSize() ? 0
                                                                             : CEnv::GetFailure();
}

CCoder Deflate(int level) {
    return [level](CBaseFile& source, CBaseFile& target, CBaseFile*) {
        const uint64_t size = source.GetSize() - source.GetPos();
        const uint8_t emptyStream[] = {0x03, 0x00};  // the deflate stream of an empty file
        if (size == 0) return Put(target, CDataBlock(emptyStream, sizeof emptyStream));
        CZipWriteFile out(target, level);
        // The size of the pieces affects the packed bytes, because each piece is flushed. It must
        // stay as it is: stored meta information contains a hash of these bytes.
        constexpr uint32_t Piece = 4096;
        const bool isWhole =
            CopyFileData(source, out, Piece) && out.GetSize() == size && out.SetEnd();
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
        if (count == 0 || count == FileIOError) return ERROR_INFLATE;
        inflate.Inflate(packed, count, plain);
        if (const int error = Put(target, plain)) return error;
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
    return Put(target, binary);
}

struct Family {
    std::vector<CCoderItem> encoders, decoders;

    void Register(CTranslateManager& manager) const {
        for (const auto& [tsid, coder] : encoders) manager.RegisterEncoder(tsid, coder);
        for (const auto& [tsid, coder] : decoders) manager.RegisterDecoder(tsid, coder);
    }
};

const Family& XmlCoders() {
    static const Family Coders{{{TsidX2O, MakeBinaryXml}}, {{TsidX2O, Copy}}};
    return Coders;
}

const Family& ZipCoders() {
    static const Family Coders{
        {{TsidZip, Deflate(9)},
         {TsidZpd, Deflate(1)},
         {TsidDds, Deflate(9)},
         {TsidBzf, Deflate(9)}},
        {{TsidZip, Inflate}, {TsidZpd, Copy}, {TsidDds, Inflate}, {TsidBzf, Inflate}}};
    return Coders;
}

const CCoderItem* ItemAt(const std::vector<CCoderItem>& items, size_t index) {
    return index < items.size() ? &items[index] : nullptr;
}

const CCoder* Find(const std::map<uint32_t, CCoder>& coders, uint32_t tsid) {
    const auto found = coders.find(tsid);
    return found == coders.end() ? nullptr : &found->second;
}

int Run(const CCoder& coder, CBaseFile& source, CBaseFile& target, CBaseFile* base) {
    const int error = coder(source, target, base);
    return error || target.SetEnd() ? error : CEnv::GetFailure();
}

// Whether files from this coder can be read without decoding. `tsid` is the coder's name as a
// number, 0 for none. Binary XML counts too, since the XML reader understands it.
bool IsPlain(uint32_t tsid) {
    return tsid == 0 || tsid == TsidX2O;
}

bool Open(CFile& source, const std::wstring& path) {
    return source.Open(path, FILE_OPEN_EXISTING, FILE_ACCESS_READ);
}

bool TranslatePaths(const std::wstring& source, const std::wstring& target, uint32_t encoder,
                    uint32_t decoder, const CMetaInfo& info) {
    if (encoder == 0 && decoder == 0) return CEnv::FileCopy(source, target, false);
    return Done(CFileTranslater(source, target, encoder, decoder).DoTranslate()) &&
           CEnv::AddFileMetaInfo(target, info);
}

bool CheckPath(const std::wstring& path, bool (*check)(CBaseFile&, const CMetaInfo&)) {
    CFile file;
    CMetaInfo info;
    return CEnv::GetFileMetaInfo(path, info) && Open(file, path) && check(file, info);
}

}  // namespace

void X2O::Initialize() {
    XmlCoders().Register(CTranslateManager::GetInstance());
}
size_t X2O::GetEncoderCount() {
    return XmlCoders().encoders.size();
}
size_t X2O::GetDecoderCount() {
    return XmlCoders().decoders.size();
}
const CCoderItem* X2O::GetEncoderItem(size_t index) {
    return ItemAt(XmlCoders().encoders, index);
}
const CCoderItem* X2O::GetDecoderItem(size_t index) {
    return ItemAt(XmlCoders().decoders, index);
}

void ZIP::Initialize() {
    ZipCoders().Register(CTranslateManager::GetInstance());
}
size_t ZIP::GetEncoderCount() {
    return ZipCoders().encoders.size();
}
size_t ZIP::GetDecoderCount() {
    return ZipCoders().decoders.size();
}
const CCoderItem* ZIP::GetEncoderItem(size_t index) {
    return ItemAt(ZipCoders().encoders, index);
}
const CCoderItem* ZIP::GetDecoderItem(size_t index) {
    return ItemAt(ZipCoders().decoders, index);
}

CTranslateManager::CTranslateManager() {
    XmlCoders().Register(*this);
    ZipCoders().Register(*this);
}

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

int CFileTranslater::DoTranslate() {
    m_hasResult = false;
    if (m_encoder == 0 && m_decoder == 0) return ERROR_NO_DECODER;
    if (m_target) {
        m_targetStart = m_target->GetPos();
        if (const int error = Translate(*m_source, *m_target, nullptr)) return error;
    } else {
        auto result = std::make_unique<CTempFile>();
        if (!result->OpenNameless()) return CEnv::GetFailure();
        if (const int error = TranslatePaths(*result)) return error;
        if (m_targetPath.empty())
            m_temporary = std::move(result);
        else if (!CEnv::ReplaceFile(m_targetPath, *result))
            return CEnv::GetFailure();
    }
    m_hasResult = true;
    return 0;
}

int CFileTranslater::TranslatePaths(CBaseFile& target) const {
    const bool hasBase = !m_basePath.empty();
    CFile source, base;
    if (!Open(source, m_sourcePath) || (hasBase && !Open(base, m_basePath)))
        return CEnv::GetFailure();
    return Translate(source, target, hasBase ? &base : nullptr);
}

int CFileTranslater::Translate(CBaseFile& source, CBaseFile& target, CBaseFile* base) const {
    const CCoder* const decoder = CTranslateManager::GetInstance().GetDecoder(m_decoder);
    const CCoder* const encoder = CTranslateManager::GetInstance().GetEncoder(m_encoder);
    if (m_decoder && !decoder) return ERROR_NO_DECODER;
    if (m_encoder && !encoder) return ERROR_NO_ENCODER;
    if (!decoder || !encoder) return Run(decoder ? *decoder : *encoder, source, target, base);

    CTempFile between;
    if (!between.OpenNameless()) return CEnv::GetFailure();
    const auto sourceStart = static_cast<int64_t>(source.GetPos());
    if (const int error = Run(*decoder, source, between, base)) return error;
    between.Seek(0, FILE_SEEK_BEGIN);
    if (base) source.Seek(sourceStart, FILE_SEEK_BEGIN);
    return Run(*encoder, between, target, base ? &source : nullptr);
}

CBaseFile* CFileTranslater::DetachResultFile() {
    if (!std::exchange(m_hasResult, false)) return nullptr;
    if (!m_targetPath.empty())
        return CEnv::OpenFile(m_targetPath, FILE_OPEN_EXISTING, FILE_ACCESS_READ_WRITE);
    CBaseFile* const result = m_target ? m_target : m_temporary.release();
    result->Seek(static_cast<int64_t>(m_targetStart), FILE_SEEK_BEGIN);
    return result;
}

bool TranslateFile(CBaseFile& source, CBaseFile& target, uint32_t encoder, uint32_t decoder) {
    if (encoder == 0 && decoder == 0) return Done(Copy(source, target, nullptr));
    return Done(CFileTranslater(source, target, encoder, decoder).DoTranslate());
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
    if (info.tsid == TsidBdf) return PatchFile(target, source);
    return TranslatePaths(source, target, 0, IsPlain(info.tsid) ? 0 : info.tsid, info);
}

bool EncodeFile(const std::wstring& source, const std::wstring& target) {
    CMetaInfo info;
    if (!CEnv::GetFileMetaInfo(source, info)) return false;
    if (info.tsid == TsidBdf) return Done(ERROR_NO_ENCODER);
    return TranslatePaths(source, target, info.tsid, 0, info);
}

bool DecodeFileEn(CBaseFile& source, CBaseFile& target, const CMetaInfo& info) {
    const bool isPlain = IsPlain(info.tsid);
    // Meta information of version 1.0 has the size and hash of the decoded content only, so that is
    // checked after decoding.
    const bool isCheckedAfter = !isPlain && info.IsV10();
    if (!isCheckedAfter && !(isPlain ? CheckFile(source, info) : CheckFile2(source, info)))
        return false;
    source.Seek(0, FILE_SEEK_BEGIN);
    if (!DecodeFile(source, target, info.tsid)) return false;
    if (!isCheckedAfter) return true;
    target.Seek(0, FILE_SEEK_BEGIN);
    if (info.tsid != TsidZpd) return CheckFile(target, info);
    CZipReadFile plain(target, info.fileSize);
    return CheckFile(plain, info);
}

bool DecodeFileEn(const std::wstring& source, const std::wstring& target) {
    CMetaInfo info;
    CFile from;
    CTempFile decoded;
    return CEnv::GetFileMetaInfo(source, info) && Open(from, source) && decoded.OpenNameless() &&
           DecodeFileEn(from, decoded, info) && from.Close() &&
           CEnv::ReplaceFile(target, decoded) && CEnv::AddFileMetaInfo(target, info);
}

bool PatchFile(const std::wstring& path, const std::wstring& patch) {
    return PatchFile(path, patch, path);
}

bool PatchFile(const std::wstring& path, const std::wstring& patch, const std::wstring& target) {
    CMetaInfo info;
    if (!CEnv::GetFileMetaInfo(patch, info)) return false;
    if (info.tsid != TsidBdf) return Done(ERROR_NO_DECODER);
    return Done(CFileTranslater(patch, path, target, 0, TsidBdf).DoTranslate()) &&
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
    const bool isKept = !m_isEncoded && (info.tsid == TsidZpd || info.tsid == TsidX2O);
    if (info.tsid == 0 || isKept) return CFile::Open(path, mode, access);
    if (mode != FILE_OPEN_EXISTING || access != FILE_ACCESS_READ)
        return Done(ERROR_READ_ONLY_PACKAGE);
    CFileTranslater translater(path, m_isEncoded ? info.tsid : 0, m_isDecoded ? info.tsid : 0);
    if (!Done(translater.DoTranslate())) return false;
    AttackBaseFile(translater.DetachResultFile());
    return true;
}

}  // namespace PFSX
