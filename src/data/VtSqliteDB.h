// A read-only database whose image lies in memory, and its statements. Row classes read their tables through it.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;
struct sqlite3_value;

// What the database library says, and cells that don't hold what their column promises.
class DataError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

// The rows that a statement finds, one after another.
class VtSqliteReader {
public:
    explicit VtSqliteReader(sqlite3_stmt* statement) : statement(statement) {}

    // Goes to the next row; false after the last.
    bool Read();
    sqlite3_stmt* Get() const { return statement.get(); }

private:
    struct Close {
        void operator()(sqlite3_stmt* statement) const;
    };
    std::unique_ptr<sqlite3_stmt, Close> statement;
};

class VtSqliteDB {
public:
    struct Close {
        void operator()(sqlite3* db) const;
    };
    using Connection = std::unique_ptr<sqlite3, Close>;
    // The value behind a statement's one placeholder.
    using Key = std::variant<std::monostate, int32_t, std::string_view>;

    // Opens an image, of which the connection keeps a copy. Throws a DataError when it is no database. An encrypted
    // image is a start vector of 16 bytes and what AES-256 makes of the database with the 32 digits of the codec key as
    // its key.
    static Connection OpenReadOnlyDbConnection(bool encrypt, std::string_view bytes);

    // With the image it was opened from, by which equal databases are known.
    VtSqliteDB(Connection db, std::string_view image)
        : ImageHash(std::hash<std::string_view>()(image)), db(std::move(db)) {}

    // Runs a statement. None once the database is closed; a DataError when the statement names what isn't there.
    std::optional<VtSqliteReader> Execute(const std::string& command, const Key& key = {});
    // Cells of a row, to be read through VtSqliteCell: those of the columns from the first on. A long row comes in
    // several pieces, the one with column 0 before the others.
    using TakeCells = std::function<void(size_t first, std::span<sqlite3_value* const> cells)>;
    // Reads the rows of a table, or those with a key, and gives their cells away. That takes half the time of asking a
    // reader for one cell after another. Throws a DataError, also for what the taker throws. A closed database has no
    // rows.
    void ReadRows(const std::vector<std::string_view>& columns, std::string_view table, std::string_view keyColumn,
                  const Key& key, const TakeCells& take);
    // Closes the database. Those who still hold it find it empty.
    void Dispose() { db.reset(); }
    bool IsOpen() const { return db != nullptr; }

    const uint64_t ImageHash;

private:
    Connection db;
};

namespace VtSqliteUtil {

std::string ToSelectStatement(std::string_view ColumnNames, std::string_view QuotedTableName,
                              std::string_view sqlWhere = {});

}  // namespace VtSqliteUtil
