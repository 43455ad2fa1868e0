// Makes databases for tests, with every table of the game, all of its columns, and the rows that a test inserts.
#pragma once

#include <sqlite3.h>

#include "data/store/DataTable.h"
#include "data/store/VtGameDataMgr.h"
#include "data/store/VtSqliteDBMgr.h"

inline std::string MakeImage(const std::string& inserts) {
    sqlite3* db = nullptr;
    sqlite3_open(":memory:", &db);
    std::string statements = "BEGIN;";
    for (const DataTable* table : DataTable::All())
        statements += "CREATE TABLE " + table->GetName() + " (" + table->GetColumnNames() + ");";
    char* error = nullptr;
    if (sqlite3_exec(db, (statements + inserts + ";COMMIT").c_str(), nullptr, nullptr, &error) != SQLITE_OK)
        throw std::runtime_error(error);
    sqlite3_int64 length = 0;
    unsigned char* image = sqlite3_serialize(db, "main", &length, 0);
    std::string bytes(reinterpret_cast<char*>(image), size_t(length));
    sqlite3_free(image);
    sqlite3_close(db);
    return bytes;
}

inline void CloseTables() {
    for (DataTable* table : DataTable::All()) table->Clear();
    VtSqliteDBMgr::Clear();
    VtGameDataMgr::m_IsDBCLoadComplete = false;
}

// Loads a database as the game's tables.
inline void OpenTables(const std::string& image) {
    CloseTables();
    if (!VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, image))
        throw std::runtime_error("The tables can't be read");
    VtGameDataMgr::m_IsDBCLoadComplete = true;
}
