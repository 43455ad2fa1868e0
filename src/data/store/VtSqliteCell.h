// A cell from VtSqliteDB::ReadRows. Each getter throws a DataError if the cell has a different type. All functions are
// inline, since start-up reads a million cells.
#pragma once

#include <sqlite3.h>

#include "data/store/VtSqliteDB.h"

class VtSqliteCell {
public:
    explicit VtSqliteCell(sqlite3_value* value) : value(value), storage(sqlite3_value_type(value)) {}

    bool IsNull() const { return storage == SQLITE_NULL; }
    int32_t GetInt32() const {
        Expect(SQLITE_INTEGER);
        const int64_t number = sqlite3_value_int64(value);
        if (number != int32_t(number)) throw DataError("the number has more than 32 bits");
        return int32_t(number);
    }
    double GetDouble() const {
        Expect(SQLITE_FLOAT);
        return sqlite3_value_double(value);
    }
    // The cell's text, which stays valid until the next row.
    std::string_view GetText() const {
        Expect(SQLITE_TEXT);
        const int length = sqlite3_value_bytes(value);
        if (length == 0) return {};
        return {reinterpret_cast<const char*>(sqlite3_value_text(value)), size_t(length)};
    }

private:
    void Expect(int expected) const {
        if (storage != expected) Refuse(expected);
    }
    [[noreturn, gnu::cold, gnu::noinline]] void Refuse(int expected) const {
        static constexpr const char* NAMES[] = {"", "INTEGER", "REAL", "TEXT", "BLOB", "NULL"};
        throw DataError(std::string("expected ") + NAMES[expected] + ", found " + NAMES[storage]);
    }

    sqlite3_value* value;
    int storage;
};
