// DataTable reads one table of the game data and caches its rows. The row classes (DBC_Base.h) use it for look-ups. The
// description of the row class says which columns the table has.
//
// The game reads whole tables at start-up. Before that, a look-up reads only the rows with its key. Rows are never
// freed. If the data is unchanged at the next login, the same rows are used again.
#pragma once

#include "data/store/KeyIndex.h"
#include "data/store/VtSqliteDB.h"
#include "engine/base/Type.h"

class VtSqliteCell;

// The rows that one query has read.
class RowStore {
public:
    explicit RowStore(const Type& type) : type(type) {}
    ~RowStore();
    RowStore(const RowStore&) = delete;

    // Appends a default-constructed row.
    void* Add();

    std::vector<const void*> list;   // in the order of the database
    std::vector<const void*> byKey;  // grouped by key; each group is in database order

private:
    const Type& type;
};

class DataTable {
public:
    // The table of a row class.
    static DataTable& Of(const Type& rowType);
    // The tables of all row classes, sorted by name, ignoring case.
    static std::vector<DataTable*> All();

    const std::string& GetName() const { return _QuotedTableName; }
    const std::string& GetColumnNames() const { return _ColumnNames; }

    // All rows. The first call reads them. Returns null if there is no database. If a row can't be read, throws a
    // DataError that names the table, row and column. The next call then tries again.
    const RowStore* GetAll();
    // The rows that have this key, possibly none. Returns null if there is no database.
    template <class Key>
    const KeyedRows* GetAll(const Key& key) {
        const KeyedRows* known = IndexOf(key).Find(key);
        return known ? known : Ask(key);
    }
    void ReportMiss(const VtSqliteDB::Key& key) const;
    // Clears the cache and the link to the database.
    void Clear();
    void InitDB();

    // Sorts the rows that GetAll returns, for all later readers.
    void Sort(const std::function<bool(const void* a, const void* b)>& isBefore);
    // Describes a row for the log: its class and its first three columns. Columns with lists are skipped.
    std::string ToString(const void* row) const;

private:
    struct Column {
        const Type* type;
        uint32_t offset;  // the distance from a row's start to the column's member, in bytes
        uint32_t number;  // the column's number in the table, from 0
        Kind kind;
        int8_t language;  // one of VtLanguage; -1 for all languages
    };

    explicit DataTable(const Type& type);
    ~DataTable() = delete;
    KeyIndex<int32_t>& IndexOf(int32_t) { return byNumber; }
    KeyIndex<std::string>& IndexOf(std::string_view) { return byText; }
    const KeyedRows* Ask(int32_t key);
    const KeyedRows* Ask(std::string_view key);
    static void ReadCell(const VtSqliteCell& cell, const Column& column, void* value);
    template <class Key>
    const KeyedRows* AskFor(const Key& key);
    template <class Key>
    void MakeIndex(KeyIndex<Key>& index);
    void UseAll(RowStore& store);
    bool Recall();
    std::unique_ptr<RowStore> Select(const VtSqliteDB::Key& key = {}) const;
    // Reads some of a row's cells. `number` identifies the row in error messages.
    void Fill(void* row, std::span<const Column> wanted, std::span<sqlite3_value* const> cells, size_t number) const;

    const Type& type;
    std::string _ColumnNames, _QuotedTableName, _KeyName;
    std::vector<Column> columns;
    std::vector<std::string> names;  // the columns' names in the database

    bool ms_InitDB = false;
    std::shared_ptr<VtSqliteDB> ms_DB;
    RowStore* ms_CashedList = nullptr;
    KeyIndex<int32_t> byNumber;  // only one of the two is used: a table's key is a number or a text
    KeyIndex<std::string> byText;

    std::vector<std::unique_ptr<RowStore>> stores;  // every store ever handed out
    // All rows of the table, as last read. After a new login, Recall uses them again if `image` and `language` match.
    struct {
        RowStore* rows = nullptr;
        uint64_t image = 0;  // VtSqliteDB::ImageHash
        int language = 0;
    } last;
};
