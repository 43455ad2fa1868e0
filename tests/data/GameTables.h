// A fixture for tests that read the game's tables, either with a few rows of the test's own or with all of the game's.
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

// One column of some rows, to compare with what a test expects. Empty if there is no list.
template <class List, class T, class Column>
std::vector<Column> ColumnOf(const List& rows, Column T::* column) {
    std::vector<Column> values;
    if (rows)
        for (Row<T> row : *rows) values.push_back(row->*column);
    return values;
}
