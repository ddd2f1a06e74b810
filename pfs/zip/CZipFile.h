// CZipWriteFile compresses what is written to it, and writes the result into another file.
// CZipReadFile decompresses the content of another file. Neither owns that file. The format is raw
// deflate. A CZipReadFile whose `raw` is false reads the zlib format, but not with ReadAll().
// Seeking is not possible, except back to the beginning when reading.
#pragma once

#include "pfs/CBaseFile.h"
#include "pfs/zip/CZipStream.h"

namespace PFSX {

class CZipWriteFile : public PFS::CBaseFile {
public:
    CZipWriteFile(PFS::CBaseFile& file, int level) : m_file(file), m_deflate(level) {}
    ~CZipWriteFile() override { Finish(); }

    uint32_t Write(const void* buffer, uint32_t length) override;
    // Ends the stream. Returns false when any write has failed.
    bool SetEnd() override { return Finish(); }
    uint64_t GetSize() override { return m_size; }  // bytes written so far, before compression
    uint64_t GetPos() override { return m_size; }

    uint64_t Seek(int64_t, PFS::FILE_SEEK_METHOD) override { return PFS::FilePositionError; }
    uint32_t Read(void* buffer, uint32_t length) override;
    PFS::CImageData GetImage() override;
    bool ReadAll(void* buffer, uint64_t bufferSize) override;

private:
    bool Finish();
    bool WriteOut(const PFS::CDataBlock& block);

    PFS::CBaseFile& m_file;
    ZIPFILE::helper::CZipStreamDeflate m_deflate;
    PFS::CDataBlock m_waiting;
    PFS::CDataBlock m_compressed;
    uint64_t m_size = 0;
    bool m_finished = false;
    bool m_good = true;
};

class CZipReadFile : public PFS::CBaseFile {
public:
    // `size` is the size of the decompressed content. For Read() and GetImage(), an upper limit is
    // enough.
    CZipReadFile(PFS::CBaseFile& file, uint64_t size, bool raw = true)
        : m_file(file), m_size(size), m_raw(raw), m_inflate(raw) {}

    uint32_t Read(void* buffer, uint32_t length) override;
    bool ReadAll(void* buffer, uint64_t bufferSize) override;
    PFS::CImageData GetImage() override { return PFS::BaseFileToImageData(*this); }
    uint64_t Seek(int64_t offset, PFS::FILE_SEEK_METHOD method) override;  // only to the beginning
    uint64_t GetSize() override { return m_size; }
    uint64_t GetPos() override { return m_position; }

    uint32_t Write(const void*, uint32_t) override { return PFS::FileIOError; }
    bool SetEnd() override { return false; }

private:
    // Decompresses the next piece. Returns false at the end of the compressed data, even if that
    // comes too early. Throws when the data cannot be read or decompressed.
    bool Refill();

    PFS::CBaseFile& m_file;
    uint64_t m_size;
    bool m_raw;
    ZIPFILE::helper::CZipStreamInflate m_inflate;
    PFS::CDataBlock m_plain;
    uint32_t m_plainPosition = 0;
    uint64_t m_position = 0;
};

}  // namespace PFSX
