// A read-only database held in memory. Row classes read their tables through it.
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

// An error from the database library, or a cell whose type doesn't match its column.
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
    // The value bound to a statement's single placeholder.
    using Key = std::variant<std::monostate, int32_t, std::string_view>;

    // Opens a copy of a database image. Throws a DataError if it is not a database. An encrypted image is a 16-byte IV
    // followed by the database in AES-256. The key is the 32 digits of VtSqliteDBMgr::CodecKey.
    static Connection OpenReadOnlyDbConnection(bool encrypt, std::string_view bytes);

    // After a new login, each DataTable reuses its rows if ImageHash is still the same.
    VtSqliteDB(Connection db, std::string_view image)
        : ImageHash(std::hash<std::string_view>()(image)), db(std::move(db)) {}

    // Runs a statement. Returns nullopt if the database is closed. Throws a DataError if a table or column is missing.
    std::optional<VtSqliteReader> Execute(const std::string& command, const Key& key = {});
    // Receives the cells of one row. A row with more than 100 columns takes several calls, in which `first` is 0, 100,
    // 200 and so on. VtSqliteCell reads the cells.
    using TakeCells = std::function<void(size_t first, std::span<sqlite3_value* const> cells)>;
    // Reads all rows of a table, or only those that have `key` in `keyColumn`, and passes them to a callback. This is
    // twice as fast as VtSqliteReader. Throws a DataError if reading or the callback fails. Does nothing if the
    // database is closed.
    void ReadRows(const std::vector<std::string_view>& columns, std::string_view table, std::string_view keyColumn,
                  const Key& key, const TakeCells& take);
    // Closes the database. Later reads find no rows.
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
