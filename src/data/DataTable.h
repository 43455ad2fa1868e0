// One table of the game data: where its rows come from and what of it has been read. Row classes (DBC_Base.h) are its
// face; this is the one piece of code behind them all, which reads any table by the description of its row class.
//
// Tables are read whole at start. Until then, and for keys that a table lacks, each key is asked of the database once.
// What was read stays in memory for good, and is used again when the player comes back from the login to equal data.
#pragma once

#include "data/KeyIndex.h"
#include "data/VtSqliteDB.h"
#include "engine/base/Type.h"

class VtSqliteCell;

// Rows that were read together.
class RowStore {
public:
    explicit RowStore(const Type& type) : type(type) {}
    ~RowStore();
    RowStore(const RowStore&) = delete;

    // A new row with its defaults, at the end of the list.
    void* Add();

    std::vector<const void*> list;   // in the order of the database
    std::vector<const void*> byKey;  // those of one key side by side, each key's in the same order

private:
    const Type& type;
};

class DataTable {
public:
    // The table of a row class.
    static DataTable& Of(const Type& rowType);
    // The tables of all row classes, by name without regard to case.
    static std::vector<DataTable*> All();

    const std::string& GetName() const { return _QuotedTableName; }
    const std::string& GetColumnNames() const { return _ColumnNames; }

    // All rows, read on first use; null without a database. Throws a DataError that names table, row and column when
    // the database can't be read. Then nothing is kept, and the next call tries again.
    const RowStore* GetAll();
    // The rows of a key, perhaps no rows; null without a database.
    template <class Key>
    const KeyedRows* GetAll(const Key& key) {
        const KeyedRows* known = IndexOf(key).Find(key);
        return known ? known : Ask(key);
    }
    void ReportMiss(const VtSqliteDB::Key& key) const;
    // Forgets what was read and where from.
    void Clear();
    void InitDB();

    // Puts the rows that GetAll gives into another order, for all who read them from then on.
    void Sort(const std::function<bool(const void* a, const void* b)>& isBefore);
    // The row class and its first three columns that are no lists.
    std::string ToString(const void* row) const;

private:
    struct Column {
        const Type* type;
        uint32_t offset;  // of its member in a row
        uint32_t number;  // in the table, from 0
        Kind kind;
        int8_t language;  // of VtLanguage; -1 for all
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
    // Reads some of a row's cells. The number of the row stands in errors.
    void Fill(void* row, std::span<const Column> wanted, std::span<sqlite3_value* const> cells, size_t number) const;

    const Type& type;
    std::string _ColumnNames, _QuotedTableName, _KeyName;
    std::vector<Column> columns;
    std::vector<std::string> names;  // of the columns in the database

    bool ms_InitDB = false;
    std::shared_ptr<VtSqliteDB> ms_DB;
    RowStore* ms_CashedList = nullptr;
    KeyIndex<int32_t> byNumber;  // one of them is in use, by the kind of the table's key
    KeyIndex<std::string> byText;

    std::vector<std::unique_ptr<RowStore>> stores;  // all that was ever given out
    // The last time that the whole table was read: what of, and in which language.
    struct {
        RowStore* rows = nullptr;
        uint64_t image = 0;
        int language = 0;
    } last;
};
