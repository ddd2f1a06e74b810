#include "pfs/meta/CMetaFile.h"

#include <gtest/gtest.h>

#include "pfs/CEnv.h"
#include "pfs/zip/CZipStream.h"

namespace PFS {
namespace {

CMetaInfo Info(uint64_t size, uint32_t tsid = 0, uint64_t size2 = 0) {
    CMetaInfo info;
    info.fileHash = 0x0123456789ABCDEF;
    info.fileSize = size;
    info.tsid = tsid;
    info.crc32 = 7;
    info.fileSize2 = size2;
    info.fileHash2 = size2 ? 99 : 0;
    return info;
}

const CMetaInfoMap Names = {
    {L"/a/long/name", Info(1)},
    {L"/a/long/name/of/a/file", Info(2)},
    {L"/a/long/other", Info(3)},
    {L"/a/x", Info(4)},
};

std::string Plain(const CDataBlock& data) {
    CDataBlock plain;
    ZIPFILE::helper::CZipStreamInflate().Inflate(data.GetData() + 16, data.GetSize() - 16, plain);
    return {reinterpret_cast<const char*>(plain.GetData()), plain.GetSize()};
}

TEST(MetaFile, ReadsBackEveryVersion) {
    for (const uint16_t version : {FilesMeta10, FilesMeta11}) {
        CDataBlock data;
        CMetaInfoMap written = Names;
        written[L"/coded"] = Info(100, MakeTSID("ZIP "), 60);
        written[L"/copied"] = Info(100, MakeTSID("X2O "));
        ASSERT_TRUE(CMetaDataWrite::DoWriteByVersion(data, written, version));
        CMetaInfoMap read;
        ASSERT_TRUE(CMetaDataRead::DoRead(data, read));
        ASSERT_EQ(read.size(), written.size());
        for (auto& [name, info] : written) {
            if (version == FilesMeta10) {
                info.fileSize2 = info.fileHash2 = 0;
            } else if (info.IsV10()) {
                info.fileSize2 = info.fileSize;
                info.fileHash2 = info.fileHash;
            }
            EXPECT_EQ(read[name], info);
        }
    }
    CDataBlock data;
    EXPECT_FALSE(CMetaDataWrite::DoWriteByVersion(data, Names, FilesMeta11 + 1));
    EXPECT_EQ(CEnv::GetLastError(), ERROR_META_VERSION);
}

TEST(MetaFile, BytesOfARecord) {
    CDataBlock data;
    CMetaInfo info = Info(0x80, MakeTSID("ZIP "));
    info.method = 8;
    ASSERT_TRUE(CMetaDataWrite::DoWrite(data, {{L"/a", info}}));
    EXPECT_EQ(std::string(reinterpret_cast<const char*>(data.GetData()), 16),
              std::string("MF\x00\x01\x10\0\0\1\1\0\0\0\0\0\0\0", 16));
    EXPECT_EQ(Plain(data), std::string("\x04/\0a\0\x08\xEF\xCD\xAB\x89\x67\x45\x23\x01"
                                       "ZIP \x07\0\0\0\x80\x80",
                                       24));
}

TEST(MetaFile, DamagedContentIsRefused) {
    CDataBlock good;
    ASSERT_TRUE(CMetaDataWrite::DoWrite(good, Names));
    CMetaInfoMap infos;
    constexpr uint32_t StreamEnd = 7;  // bytes after the last record
    for (uint32_t size = 0; size < good.GetSize() - StreamEnd; ++size)
        EXPECT_FALSE(CMetaDataRead::DoRead(CDataBlock(good.GetData(), size), infos)) << size;

    const std::pair<size_t, int> headerBytes[] = {
        {0, ERROR_META_INVALID}, {2, ERROR_META_VERSION},  {4, ERROR_META_INVALID},
        {7, ERROR_META_INVALID}, {11, ERROR_META_INVALID},
    };
    for (const auto& [offset, error] : headerBytes) {
        CDataBlock damaged = good;
        damaged.GetData()[offset] += 2;
        infos.clear();
        EXPECT_FALSE(CMetaDataRead::DoRead(damaged, infos)) << offset;
        EXPECT_EQ(CEnv::GetLastError(), error) << offset;
    }
}

TEST(MetaFile, SharedNameLongerThanTheLastIsRefused) {
    for (const std::string& name : {std::string("\x02*\0", 3), std::string("\x04*\0\x05\0", 5)}) {
        const std::string record = name + std::string(18, '\0');
        ZIPFILE::helper::CZipStreamDeflate deflate;
        CDataBlock packed, rest;
        deflate.Deflate(record.data(), uint32_t(record.size()), packed);
        deflate.End(rest);
        CDataBlock data("MF\x00\x01\x10\0\0\1\1\0\0\0\0\0\0\0", 16);
        data.Append(packed);
        data.Append(rest);
        CMetaInfoMap infos;
        EXPECT_FALSE(CMetaDataRead::DoRead(data, infos));
        EXPECT_EQ(CEnv::GetLastError(), ERROR_META_INVALID);
    }
}

}  // namespace
}  // namespace PFS
