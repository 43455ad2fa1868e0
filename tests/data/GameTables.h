// A fixture for tests with the game's tables. Open() fills the tables with a test's rows, and OpenWorld() fills them
// with the game's rows.
#pragma once

#include <gmock/gmock.h>

#include <fstream>

#include "data/indexes/VtNetGameData.h"
#include "data/indexes/VtUtilTestData.h"
#include "data/text/VtStringFormat.h"
#include "DatabaseImage.h"

class GameTables : public testing::Test {
protected:
    void SetUp() override { Reset(); }
    void TearDown() override { Reset(); }
    static void Reset() {
        VtNetGameData::Clear();
        VtStringFormat::Clear();
        CloseTables();
        VtUtil::AllowTestData = false;
    }
    static void Open(const std::string& inserts) {
        Reset();
        OpenTables(MakeImage(inserts));
    }
    // Opens the tables with all rows of the game.
    static void OpenWorld() {
        Reset();
        std::ifstream file(CONTENT_PACKS ".sources/Singleton_GameData/GameData.bytes", std::ios::binary);
        OpenTables({std::istreambuf_iterator<char>(file), {}});
    }
};

// Lists the values of one column, so that a test can compare them. The result is empty if `rows` is null.
template <class List, class T, class Column>
std::vector<Column> ColumnOf(const List& rows, Column T::* column) {
    std::vector<Column> values;
    if (rows)
        for (Row<T> row : *rows) values.push_back(row->*column);
    return values;
}
