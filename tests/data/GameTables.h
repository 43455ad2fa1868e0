// For tests of what is made from the tables: every table of the game, with the few rows that a test needs.
#pragma once

#include <gmock/gmock.h>

#include <fstream>

#include "data/indexes/VtNetGameData.h"
#include "data/indexes/VtUtilTestData.h"
#include "data/store/VtGameDataMgr.h"
#include "data/store/VtSqliteDBMgr.h"
#include "data/text/VtStringFormat.h"
#include "DatabaseImage.h"

class GameTables : public testing::Test {
protected:
    void SetUp() override { Reset(); }
    void TearDown() override { Reset(); }
    static void Reset() {
        VtNetGameData::Clear();
        VtStringFormat::Clear();
        for (DataTable* table : DataTable::All()) table->Clear();
        VtSqliteDBMgr::Clear();
        VtGameDataMgr::m_IsDBCLoadComplete = false;
        VtUtil::AllowTestData = false;
    }
    static void Open(const std::string& inserts) {
        Reset();
        ASSERT_TRUE(VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, MakeImage(inserts)));
        VtGameDataMgr::m_IsDBCLoadComplete = true;
    }
    // All rows of the game.
    static void OpenWorld() {
        Reset();
        std::ifstream file(CONTENT_PACKS ".sources/Singleton_GameData/GameData.bytes", std::ios::binary);
        const std::string bytes(std::istreambuf_iterator<char>(file), {});
        ASSERT_TRUE(VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, bytes));
        VtGameDataMgr::m_IsDBCLoadComplete = true;
    }
};

// One column of some rows, to compare with what a test expects; empty for none.
template <class List, class T, class Column>
std::vector<Column> ColumnOf(const List& rows, Column T::* column) {
    std::vector<Column> values;
    if (rows)
        for (Row<T> row : *rows) values.push_back(row->*column);
    return values;
}
