/*
 * Writes small XML files, loads them as tables and checks what the tables answer: how texts become
 * values, what missing ids and broken files lead to, how one file continues in another and how
 * records are kept on disk. The tables are shared by the whole process, so the fixture unloads
 * them after each test, and a test that loads repeatedly has to unload in between. The last test
 * uses no files; it writes records to memory and reads them back.
 */
#include <gmock/gmock.h>

#include "config/attr.h"
#include "config/item.h"
#include "config/message.h"
#include "config/task.h"
#include "config/XMLCONFIG.h"
#include "pfs/CFileStream.h"
#include "tests/pfs/Sandbox.h"

using namespace dravel::gsp;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Loads tables from files that the test writes.
class Tables : public PFS::Sandbox {
protected:
    // The sandbox's folder on disk becomes /config, where Load() finds what Write() has put there.
    Tables() { Mount(L"/config", Native()); }
    ~Tables() override { XMLCONFIG::Uninitialize(); }

    // The records are inserted as they are, so the caller escapes special characters. Tests that
    // need a malformed file call WriteDisk() instead.
    void Write(const std::string& file, const std::string& records,
               const std::string& nextFile = {}) const {
        WriteDisk(file, "<table nextfile=\"" + nextFile + "\">" + records + "</table>");
    }
    // Returns 0 on success and -1 if the tables are already loaded.
    static int Load(const std::wstring& cacheDirectory = {}) {
        return XMLCONFIG::Initialize(L"/config", cacheDirectory);
    }
};

template <class Table> std::vector<int> Ids(const Table& table) {
    std::vector<int> ids{99};  // getAllID() must replace this
    table.getAllID(ids);
    return ids;
}

TEST_F(Tables, ReadEachKindOfField) {
    Write("dravel.gsp.item.cheroconfig.xml",
          "<hero id=\"9101\" name=\"Sefa &amp; sons\" army=\" -7\" atta=\"12abc\" denf=\"abc\" "
          "wise=\"\""
          " speed=\"99999999999\" armygrow=\"0.1\" attagrow=\"2.5\">"
          "<qiyuan><string>old</string></qiyuan>"
          "<qiyuan><string>one</string><x>two</x><string/><int>3</int></qiyuan></hero>");
    Write("dravel.gsp.item.citemlist.xml",
          "<list "
          "id=\"1\"><items><int>3</int><string>4</string><int>3</int><int>-7</int></items></list>");
    ASSERT_EQ(Load(), 0);

    const item::cheroconfig& hero = item::GetcheroconfigTableInstance().getRecorder(9101);
    EXPECT_EQ(hero.id, 9101);
    EXPECT_EQ(hero.name, L"Sefa & sons");
    // Number fields skip leading spaces and stop at the first character that does not fit: "12abc"
    // gives 12, while "abc" and an empty text give 0. Values too large end at the limit of the
    // type.
    EXPECT_EQ(hero.army, -7);
    EXPECT_EQ(hero.atta, 12);
    EXPECT_EQ(hero.denf, 0);
    EXPECT_EQ(hero.wise, 0);
    EXPECT_EQ(hero.speed, INT32_MAX);
    EXPECT_EQ(hero.armygrow, double{0.1F}) << "fractions have the precision of a float";
    EXPECT_EQ(hero.attagrow, 2.5);
    // The second list replaces the first, and only its string elements count. The empty element
    // still adds an empty text.
    EXPECT_THAT(hero.qiyuan, ElementsAre(L"one", L""));
    EXPECT_THAT(hero.qiyuanattr, IsEmpty());
    // Here only the int elements count, so the 4 is left out. Order and repetition are kept.
    EXPECT_THAT(item::GetCItemListTableInstance().getRecorder(1).items, ElementsAre(3, 3, -7));
}

TEST_F(Tables, AnswerForMissingIdsFilesAndTables) {
    Write("dravel.gsp.task.cpiclink.xml", "<!-- no record --><r id=\"-1\" picid=\"trap\"/>");
    WriteDisk("dravel.gsp.item.cshopconfig.xml", "<table><record id=");
    const auto& items = item::GetcitemattrTableInstance();
    EXPECT_EQ(items.getRecorder(1).id, -1) << "before anything is loaded";

    ASSERT_EQ(Load(), 0);
    // The refused second load leaves the tables of the first in place, and the checks below read
    // them.
    EXPECT_EQ(Load(), -1);
    EXPECT_THAT(Ids(item::GetcshopconfigTableInstance()), IsEmpty());
    const auto& pictures = task::GetcpiclinkTableInstance();
    EXPECT_THAT(Ids(pictures), ElementsAre(-1)) << "a broken table does not stop the next";
    // The table lists a record with the id -1, yet asking for it gives a blank one, so -1 can
    // still stand for "not found".
    EXPECT_EQ(pictures.getRecorder(-1).picid, L"");
    EXPECT_EQ(pictures.getRecorder(5).id, -1);
}

TEST_F(Tables, GoOnInFurtherFiles) {
    const std::string first = "dravel.gsp.message.cmessage.xml";
    // The ids are written out of order but come back sorted. For the repeated id 5, the record
    // read first wins over the one in more.xml.
    Write(first, "<m id=\"5\" msg=\"five\"/><m id=\"1\" msg=\"one\"/>", "more.xml");
    Write("more.xml", "<m id=\"5\" msg=\"late\"/><m id=\"3\"/>", "/last.xml");
    // This file names the first one as the next to load. Loading must end nevertheless.
    Write("last.xml", "<m id=\"4\"/>", first);
    // A next file that does not exist neither fails the load nor costs the records already read.
    Write("dravel.gsp.attr.clevelconfig.xml", "<l id=\"1\"/>", "missing.xml");
    ASSERT_EQ(Load(), 0);

    EXPECT_THAT(Ids(message::GetcmessageTableInstance()), ElementsAre(1, 3, 4, 5));
    EXPECT_EQ(message::GetcmessageTableInstance().getRecorder(5).msg, L"five");
    EXPECT_THAT(Ids(attr::GetclevelconfigTableInstance()), ElementsAre(1));
}

TEST_F(Tables, StayInTheirDirectory) {
    Mount(L"/config/autoconfig", Native("autoconfig"));
    Write("secret.xml", "<m id=\"2\"/>");
    // Each way leads to the file one level above the tables. Loading must succeed with the record
    // 1 alone.
    for (const char* way :
         {"../secret.xml", "..\\secret.xml", "a/../../secret.xml", "/config/secret.xml"}) {
        Write("autoconfig/dravel.gsp.message.cmessage.xml", "<m id=\"1\"/>", way);
        ASSERT_EQ(XMLCONFIG::Initialize(L"/config/autoconfig", L""), 0);
        EXPECT_THAT(Ids(message::GetcmessageTableInstance()), ElementsAre(1)) << way;
        // Without this, the next round's Initialize() would return -1.
        XMLCONFIG::Uninitialize();
    }
}

TEST_F(Tables, LoadTheTipsLate) {
    Write("dravel.gsp.message.ctishimessage.xml", "<m id=\"1\" msg=\"Rest.\"/>");
    ASSERT_EQ(Load(), 0);
    EXPECT_THAT(Ids(message::GetcTishiMessageTableInstance()), IsEmpty());
    XMLCONFIG::InitialAsync();
    // The test does not wait, so the tips must be available as soon as InitialAsync() returns.
    EXPECT_EQ(message::GetcTishiMessageTableInstance().getRecorder(1).msg, L"Rest.");
}

TEST_F(Tables, KeepTheirRecordsInFilesWhenAsked) {
    Write("dravel.gsp.item.ccollectionconfig.xml",
          "<c id=\"7\" name=\"Bows\" reward=\"3\"><collectionitem><int>1</int></collectionitem></c>"
          "<c id=\"2\"/><c id=\"7\" name=\"again\"/>");
    // Runs the same checks for each cache directory, since the place where records are kept must
    // not change any answer.
    const auto check = [](const char* where) {
        SCOPED_TRACE(where);
        const auto& table = item::GetccollectionconfigTableInstance();
        EXPECT_THAT(Ids(table), ElementsAre(2, 7));
        EXPECT_EQ(table.getRecorder(7).name, L"Bows");
        EXPECT_THAT(table.getRecorder(7).collectionitem, ElementsAre(1));
        EXPECT_THAT(table.getRecorder(2).collectionitem, IsEmpty());
        EXPECT_EQ(table.getRecorder(7).reward, 3);
        EXPECT_EQ(table.getRecorder(8).id, -1);
        EXPECT_EQ(table.getRecorder(8).reward, 0) << "nothing is left of the last look-up";
    };
    ASSERT_EQ(Load(Native("cache/new")), 0);
    check("in files");
    // Shows that files were really written; the checks above would also pass with records held in
    // memory.
    EXPECT_FALSE(std::filesystem::is_empty(root / "cache/new"));
    XMLCONFIG::Uninitialize();

    std::filesystem::create_directory(root / "full");
    // The links bear the names of cache files. On Linux, /dev/full can be opened, but writing to
    // it fails for lack of space.
    for (int i = 0; i < 1000; ++i)
        std::filesystem::create_symlink("/dev/full",
                                        root / ("full/cachefile_" + std::to_string(i) + ".bin"));
    ASSERT_EQ(Load(Native("full")), 0);
    check("on a full disk");
    XMLCONFIG::Uninitialize();

    // /dev/null is not a directory, so nothing can be created below it.
    ASSERT_EQ(Load(L"/dev/null/no"), 0);
    check("where no file can be made");
}

TEST(Records, HaveABinaryForm) {
    task::cgerenchengjiu written;
    written.id = -1;
    written.needvalue = 5;
    // The second letter does not fit into 16 bits. Its lower half, 0x0042, is the letter B, which
    // is what comes back below.
    written.desc = L"A\U00010042";
    written.itemid = 258;
    PFS::CMemFile file;
    PFS::CFileStream stream(file);
    stream << written;
    item::CItemList list;
    list.items = {5, 7};
    stream << list;

    const std::string bytes = PFS::Text(file.GetImage());
    // Numbers take four bytes, lowest first, so 258 becomes 2, 1, 0, 0. A text starts with its
    // length in bytes, a list with its count of elements. The length 38 is given because the
    // string would otherwise end at the first zero byte.
    EXPECT_EQ(bytes, std::string("\xFF\xFF\xFF\xFF"
                                 "\5\0\0\0"
                                 "\4A\0B\0"
                                 "\2\1\0\0"
                                 "\0\0\0\0"
                                 "\0"
                                 "\0\0\0\0"
                                 "\2\0\0\0"
                                 "\5\0\0\0"
                                 "\7\0\0\0",
                                 38));

    file.Seek(0, PFS::FILE_SEEK_BEGIN);
    task::cgerenchengjiu read;
    // The old values here and in the list must vanish, which shows that reading replaces them
    // rather than adding to them.
    read.chengjiuname = L"old";
    list.items = {1, 2, 3};
    stream >> read >> list;
    EXPECT_EQ(read.needvalue, 5);
    EXPECT_EQ(read.desc, L"AB") << "one 16-bit unit for each letter";
    EXPECT_EQ(read.chengjiuname, L"");
    EXPECT_THAT(list.items, ElementsAre(5, 7));
}

}  // namespace
