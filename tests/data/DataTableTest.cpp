/*
 * Checks how table rows are read from SQLite images, kept in memory, found by key and reported
 * when something is wrong. Open makes an image from SQL statements and installs it as the default
 * database; GetData and GetAll of a table then read from it, and after a full GetAll the kept rows
 * answer. Tables, database manager and language are shared by all tests, so the fixture resets
 * them and gathers the logged errors in one list. A test that changes the database must also clear
 * a table that it has read, or the old rows would still answer.
 */
#include <gmock/gmock.h>

#include "data/store/DBC_SQL_Table_List.h"
#include "data/store/VtSqliteDBMgr.h"
#include "DatabaseImage.h"
#include "engine/device/Crypto.h"
#include "engine/device/Files.h"
#include "engine/device/TempFolder.h"
#include "generated/data/DBC_AnimationLists.h"
#include "generated/data/DBC_CmdResult.h"
#include "generated/data/DBC_CraftingAnimData.h"
#include "generated/data/DBC_EventFarmData.h"
#include "generated/data/DBC_GameString.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/data/DBC_StringFormat.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_PriceType.h"

using testing::ElementsAre;

namespace {

std::vector<std::string> errors;

class DataTables : public testing::Test {
protected:
    void SetUp() override {
        // Clearing comes before the errors are emptied, so nothing from an earlier test is counted
        // in this one.
        ClearAll();
        errors.clear();
        VtSqliteDBMgr::m_LogFunc_Error = [](const std::string& text) { errors.push_back(text); };
    }
    void TearDown() override {
        ClearAll();
        VtSqliteDBMgr::m_LogFunc_Error = nullptr;
        VtLanguage::CurrentLanguage = VtLanguage::_Kor;
    }
    static void ClearAll() {
        // The tables are cleared along with the manager, because rows that were already read don't
        // depend on an open database.
        for (DataTable* table : DataTable::All()) table->Clear();
        VtSqliteDBMgr::Clear();
    }
    static void Open(const std::string& inserts) {
        // A failed ASSERT leaves only this function, so the calling test goes on without the
        // database.
        ASSERT_TRUE(VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, MakeImage(inserts)));
    }
};

template <class T>
std::vector<std::string> Names(const Rows<T>& rows) {
    std::vector<std::string> names;
    // GetName returns the text in the current language, and the order of the rows is kept so that
    // matchers can check it.
    for (Row<T> row : rows) names.push_back(row->GetName());
    return names;
}

}  // namespace

TEST_F(DataTables, ReadsCellsOfEveryKind) {
    Open(R"(
        INSERT INTO LevelTable (UserLevel, UserExp, IsTestData) VALUES
            (1, ' 250.0 ', 0), (2, 'much', 2), (3, '-9000000000', NULL), (4, NULL, 1);
        INSERT INTO ItemData (ItemId, BuyPriceType, ReqItemId, BuffNameValue, BuffName_Kor, BuffName_Eng, EFBonusRewPriceTypeList, OpenValue) VALUES
            (5, 2, '1|2|-3', 'a||b', 'x|y', 'z', '1|0', NULL), (6, NULL, '7', '', NULL, NULL, NULL, NULL);)");
    // The false means that a missing row isn't logged.
    auto level = [](int number) { return DBC_LevelTable::GetData(number, false); };
    // UserExp is stored as text. Spaces around it and a decimal part are accepted, text that is no
    // number and NULL both give 0, and the value may exceed 32 bits.
    EXPECT_EQ(level(1)->UserExp, 250);
    EXPECT_EQ(level(2)->UserExp, 0);
    EXPECT_EQ(level(3)->UserExp, -9'000'000'000);
    EXPECT_EQ(level(4)->UserExp, 0);
    // Any number except 0 is true, here 2, and NULL is false.
    EXPECT_THAT((std::vector{level(1)->IsTestData, level(2)->IsTestData, level(3)->IsTestData}),
                ElementsAre(false, true, false));
    // A text column that the INSERT leaves out is empty but not none, unlike the list columns
    // below.
    EXPECT_TRUE(level(4)->OrrinLvupFeed.empty() && !level(4)->OrrinLvupFeed.IsNone());

    const Row<DBC_ItemData> item = DBC_ItemData::GetData(5, false), plain = DBC_ItemData::GetData(6, false);
    EXPECT_EQ(item->BuyPriceType, Ref_PriceType::HEART);
    EXPECT_THAT(item->ReqItemIdArray, ElementsAre(1, 2, -3));
    // Text lists keep an empty entry, whereas an empty entry in a list of numbers is an error, as
    // DamagedCellsAreFound shows.
    EXPECT_THAT(item->BuffNameValueArray, ElementsAre("a", "", "b"));
    EXPECT_THAT(item->GetBuffNameArray(), ElementsAre("x", "y"));
    // The cell holds z, but the current language is Korean, so the English column isn't read.
    EXPECT_TRUE(item->BuffName_EngArray.IsNone());
    EXPECT_THAT(item->EFBonusRewPriceTypeListArray, ElementsAre(Ref_PriceType::CASH, Ref_PriceType::GOLD));
    // NULL gives no list at all, while an empty text, as in the next check, gives a list with one
    // empty entry.
    EXPECT_TRUE(item->OpenValueArray.IsNone());
    EXPECT_THAT(plain->BuffNameValueArray, ElementsAre(""));
}

TEST_F(DataTables, OnlyTheCurrentLanguageIsRead) {
    const std::string image = MakeImage(R"(
        INSERT INTO GameString VALUES (1, '나무', 'tree', '木', 0);
        INSERT INTO StringFormat (Enum, Param0_Kor, Param0_Eng) VALUES ('_UR', '를', 'x');)");
    // In korean is what Name_Kor holds after reading. It stays empty in the other languages,
    // because a row takes over only the text of the language in force at that time. The last
    // format is empty since the INSERT gives no Japanese one.
    struct {
        VtLanguage::eDefine language;
        std::string name, korean, format;
    } cases[] = {{VtLanguage::_Kor, "나무", "나무", "를"},
                 {VtLanguage::_Eng, "tree", "", "x"},
                 {VtLanguage::_Jpn, "木", "", ""}};
    for (const auto& test : cases) {
        // Rows keep the language they were read in, so they must go before another one is chosen.
        ClearAll();
        VtLanguage::CurrentLanguage = test.language;
        ASSERT_TRUE(VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, image));
        EXPECT_EQ(DBC_GameString::GetData(1, false)->GetName(), test.name);
        EXPECT_EQ(DBC_GameString::GetData(1, false)->Name_Kor, test.korean);
        EXPECT_EQ(DBC_StringFormat::GetData("_UR", false)->GetParam0(), test.format);
    }
}

TEST_F(DataTables, LookupsAnswerFromTheDatabaseThenFromWhatWasRead) {
    // The rows with key 3 are scattered on purpose of order: lookups by key must return them as
    // they were inserted, both from the database and from the kept rows.
    Open(R"(INSERT INTO GameString (String_ID, Name_Kor) VALUES (3, 'a'), (1, 'b'), (3, 'c'), (2, 'd'), (3, 'e');
            INSERT INTO AnimationLists (AnimName) VALUES ('Walk');)");
    EXPECT_THAT(Names(DBC_GameString::GetAll(3)), ElementsAre("a", "c", "e"));
    EXPECT_FALSE(DBC_GameString::GetData(9, false));
    EXPECT_TRUE(errors.empty());

    const Rows<DBC_GameString> all = DBC_GameString::GetAll();
    EXPECT_THAT(Names(all), ElementsAre("a", "b", "c", "d", "e"));
    // Once the whole table has been read, the same rows are handed out again. For key 3 the second
    // row, c, is number 2 of the full list.
    EXPECT_EQ(DBC_GameString::GetAll()[0], all[0]);
    EXPECT_THAT(Names(DBC_GameString::GetAll(3)), ElementsAre("a", "c", "e"));
    EXPECT_EQ(DBC_GameString::GetAll(3)[1], all[2]);
    EXPECT_TRUE(DBC_AnimationLists::GetData("Walk", false));
    EXPECT_FALSE(DBC_AnimationLists::GetData("walk", false));

    // Closes the database, as the game does after loading. After that, only the rows that have already been read are
    // available.
    VtSqliteDBMgr::Clear();
    EXPECT_EQ(DBC_GameString::GetData(2, true)->GetName(), "d");
    // With the rows in memory, an unknown key gives an empty list. None is reserved for the case
    // in which there is no data to search.
    EXPECT_FALSE(DBC_GameString::GetAll(9).IsNone());
    // Passing true asks for the error that is checked below; the earlier search for 9 with false
    // left the list empty.
    EXPECT_FALSE(DBC_GameString::GetData(Ref_GameString::Time_Day, true));
    EXPECT_THAT(errors, ElementsAre("DBC_GameString::GetData(String_ID=1010)  Failed!!!"));
}

TEST_F(DataTables, RowsOutliveTheirTable) {
    Open("INSERT INTO GameString (String_ID, Name_Kor) VALUES (1, 'old'), (1, 'older')");
    // This row is fetched before the table is read in full, the next one after it, so rows from
    // both paths are tried.
    const Row<DBC_GameString> asked = DBC_GameString::GetData(1, false);
    DBC_GameString::GetAll();
    const Row<DBC_GameString> row = DBC_GameString::GetData(1, false);
    const Rows<DBC_GameString> rows = DBC_GameString::GetAll(1);
    // Clear drops the table's own hold on its rows. Those held here stay valid and unchanged, even
    // after another database has replaced theirs.
    DBC_GameString::Clear();
    Open("INSERT INTO GameString (String_ID, Name_Kor) VALUES (1, 'new')");
    EXPECT_EQ(DBC_GameString::GetData(1, false)->GetName(), "new");
    EXPECT_EQ(row->GetName() + asked->GetName(), "oldold");
    EXPECT_THAT(Names(rows), ElementsAre("old", "older"));
}

TEST_F(DataTables, AClosedDatabaseIsReadWhenItOpensAgain) {
    const std::string image = MakeImage("INSERT INTO GameString (String_ID, Name_Kor) VALUES (1, 'a')");
    VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, image);
    // The table is tied to the database here, without reading any rows yet.
    DBC_GameString::InitDB();
    VtSqliteDBMgr::Clear();
    // With its database closed before any row was read, the table gives an empty list and doesn't
    // throw.
    EXPECT_TRUE(DBC_GameString::GetAll().empty());
    // The table must forget the closed database before it can read from the next one.
    DBC_GameString::Clear();
    VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, image);
    EXPECT_EQ(DBC_GameString::GetAll().size(), 1u);
}

TEST_F(DataTables, WithoutADatabaseThereIsNothing) {
    EXPECT_TRUE(DBC_GameString::GetAll().IsNone());
    EXPECT_TRUE(DBC_GameString::GetAll(1).IsNone());
    EXPECT_FALSE(DBC_AnimationLists::GetData("Walk", true));
    // A failed InitDB is logged once for each table, though GameString is asked twice. GetData by
    // a text key first logs the failed GetAll it relies on and then its own failure.
    EXPECT_THAT(errors,
                ElementsAre("DBC_GameString:InitDB Failed!!!", "DBC_GameString::GetAll()",
                            "DBC_GameString::GetAll(String_ID=1)  Failed!!!", "DBC_AnimationLists:InitDB Failed!!!",
                            "DBC_AnimationLists::GetAll(AnimName=Walk)  Failed!!!",
                            "DBC_AnimationLists::GetData(AnimName=Walk)  Failed!!!"));
}

TEST_F(DataTables, DamagedCellsAreFound) {
    // Errors in a cell name the table, the column, the row counted from 1 and its key. In the
    // first case row 1 is fine, so the message has to point to row 2. The third number,
    // 5000000000, is above 4294967295, the most that 32 bits can hold.
    struct {
        const char* inserts;
        const char* error;
    } cases[] = {
        {"INSERT INTO LevelTable (UserLevel, RewCashValue) VALUES (1, 5), (2, 'many')",
         "DBC_LevelTable: RewCashValue, row 2 (UserLevel=2): expected INTEGER, found TEXT"},
        {"INSERT INTO LevelTable (UserLevel, UserExp) VALUES (1, 5)",
         "DBC_LevelTable: UserExp, row 1 (UserLevel=1): expected TEXT, found INTEGER"},
        {"INSERT INTO LevelTable (UserLevel, RoomMax) VALUES (1, 5000000000)",
         "DBC_LevelTable: RoomMax, row 1 (UserLevel=1): the number has more than 32 bits"},
        {"DROP TABLE LevelTable", "DBC_LevelTable: no such table: LevelTable"},
    };
    for (const auto& test : cases) {
        ClearAll();
        Open(test.inserts);
        // The text of the error matters, so it is caught by hand; the line after GetAll is reached
        // only if nothing was thrown.
        try {
            DBC_LevelTable::GetAll();
            ADD_FAILURE() << "expected: " << test.error;
        } catch (const DataError& error) {
            EXPECT_STREQ(error.what(), test.error);
        }
    }
    ClearAll();
    // The empty entry between the separators is no number, so the whole table is refused rather
    // than the entry read as 0.
    Open("INSERT INTO ItemData (ItemId, ReqItemId) VALUES (1, '1||2')");
    EXPECT_THROW(DBC_ItemData::GetAll(), DataError);
    EXPECT_THROW(DBC_ItemData::GetAll(), DataError);  // throws again, because the first call has stored no rows
    Open("INSERT INTO ItemData (ItemId) VALUES (1)");
    DBC_ItemData::Clear();
    EXPECT_EQ(DBC_ItemData::GetAll().size(), 1u);
}

TEST_F(DataTables, RowsTellWhatTheyAre) {
    Open(
        "INSERT INTO CmdResult (Result_ID, Name_Kor, ResultAction) VALUES (100, 'x', 4); INSERT INTO StringFormat "
        "(Enum, String_ID, IsJongCheck) VALUES ('_UR', 1000, 1); INSERT INTO EventFarmData VALUES (7, 2, '5', '1', "
        "'10', 100, '', '')");
    // Cells without a value are left out, and numbers of enums appear as names: 4 becomes ReLogin.
    EXPECT_EQ(DBC_CmdResult::GetData(100, false)->ToString(),
              "DBC_CmdResult[Result_ID=100, Name_Kor=x, ResultAction=ReLogin]");
    EXPECT_EQ(DBC_StringFormat::GetData("_UR", false)->ToString(),
              "DBC_StringFormat[Enum=_UR, String_ID=_UR, IsJongCheck=True]");
    // The texts 5, 1 and 10 were stored but aren't printed, so a column missing from this output
    // isn't necessarily empty.
    EXPECT_EQ(DBC_EventFarmData::GetData(7, false)->ToString(),
              "DBC_EventFarmData[FarmId=7, RareItemCnt=2, RareItemRateMax=100]");
}

TEST_F(DataTables, OneDatabaseServesAllTablesOrEachHasItsOwn) {
    VtSqliteDBMgr& databases = VtSqliteDBMgr::Instance();
    const auto own = std::make_shared<const std::string>(
        MakeImage("INSERT INTO GameString (String_ID, Name_Kor) VALUES (1, 'own')"));
    EXPECT_TRUE(databases.ResisterDBFile("GameString", own));
    // A missing image or file is refused with false and leaves no entry for the table.
    EXPECT_FALSE(databases.ResisterDBFile("UIString", VtSqliteDBMgr::Image()));
    EXPECT_FALSE(databases.ResisterDBFile("UIString", std::string("/nowhere")));
    EXPECT_EQ(DBC_GameString::GetData(1, false)->GetName(), "own");
    EXPECT_EQ(databases.GetDB("GameString"), databases.GetDB("GameString"));
    // There is no default database yet, so a table without its own gets nothing.
    EXPECT_FALSE(databases.GetDB("ItemData"));

    Open("INSERT INTO GameString (String_ID, Name_Kor) VALUES (1, 'all')");
    const std::shared_ptr<VtSqliteDB> first = databases.GetDB("ItemData");
    // Installing a default replaces the database that GameString had of its own; all tables share
    // one connection from now on.
    EXPECT_EQ(databases.GetDB("GameString"), first);
    // Empty data gives false, other data that is no database throws. Both leave the current
    // database in place.
    EXPECT_FALSE(databases.MakeDefaultDBFile(false, ""));
    EXPECT_THROW(databases.MakeDefaultDBFile(false, "This is no database, however long one looks at it."), DataError);
    EXPECT_EQ(databases.GetDB("GameString"), first);
    Open("");
    EXPECT_NE(databases.GetDB("GameString"), first);
    // Replacing the default closes the old database even though first still holds it, so
    // statements on it fail instead of reading old data.
    EXPECT_FALSE(first->Execute("SELECT 1"));

    VtSqliteDBMgr::Clear();
    EXPECT_FALSE(VtSqliteDBMgr::IsInstanceExist());
    // Instance makes a new manager after Clear, and this one knows no databases.
    EXPECT_FALSE(VtSqliteDBMgr::Instance().GetDB("GameString"));
}

TEST_F(DataTables, AFolderCanHoldAFileForEachTable) {
    const TempFolder folder;
    // The file's name must be that of the table, inside GameData. A table without a file has no
    // database and gives none.
    Files::Write(folder.path + "/GameData/GameString.bytes",
                 MakeImage("INSERT INTO GameString (String_ID, Name_Kor) VALUES (1, 'file')"));
    DBC_SERVER_SQL_Table_List::RegisterAll(folder.path);
    EXPECT_EQ(DBC_GameString::GetAll().size(), 1u);
    EXPECT_TRUE(DBC_ItemData::GetAll().IsNone());
    // GameString was read in full above, so its row can still be found after this.
    DBC_SERVER_SQL_Table_List::Clear();
    EXPECT_EQ(DBC_GameString::GetData(1, false)->GetName(), "file");
}

TEST_F(DataTables, KeysNeverBecomePartOfAStatement) {
    Open("INSERT INTO AnimationLists (AnimName) VALUES ('Walk')");
    // The key must reach the database as a value. Pasted into the statement, it would make the
    // condition true for each row and return Walk.
    EXPECT_TRUE(DBC_AnimationLists::GetAll("x' OR '1'='1").empty());
}

TEST_F(DataTables, EncryptedImagesNeedTheirKey) {
    const std::string image = MakeImage("INSERT INTO GameString (String_ID, Name_Kor) VALUES (1, 'secret')");
    const std::string key = "0x00112233445566778899aabbccddeeff", other = "0x10112233445566778899aabbccddeeff";
    // The 16 bytes of start, one AES block, serve as the initialization vector and stand
    // unencrypted in front of the data. EncryptAes takes the hexadecimal digits alone, so the
    // prefix is cut off here, while CodecKey is set with it.
    const std::string start(16, 's'), encrypted = start + *Crypto::EncryptAes(image, key.substr(2), start);
    VtSqliteDBMgr& databases = VtSqliteDBMgr::Instance();
    // Among these are a key with one different digit and one with a digit too many. Each has to
    // throw, so that wrongly decrypted bytes are never opened as a database.
    for (const std::string& wrong : {std::string(), other, key + "0"}) {
        VtSqliteDBMgr::CodecKey = wrong;
        EXPECT_THROW(databases.MakeDefaultDBFile(true, encrypted), DataError);
    }
    VtSqliteDBMgr::CodecKey = key;
    EXPECT_TRUE(databases.MakeDefaultDBFile(true, encrypted));
    EXPECT_EQ(DBC_GameString::GetData(1, false)->GetName(), "secret");
    // TearDown doesn't reset the key, so it is removed here before other tests run.
    VtSqliteDBMgr::CodecKey.clear();
}
