/*
 * Opens a database image in memory, decrypting it first if asked, and runs statements on it.
 * ReadRows doesn't fetch cells one by one: its SELECT calls the SQL function GiveCells, which
 * hands the cells straight to the callback. An exception in the callback becomes an SQL error,
 * which makes Read throw a DataError with the same text.
 */
#include "data/store/VtSqliteDB.h"

#include <sqlite3.h>

#include "data/store/VtSqliteDBMgr.h"
#include "engine/device/Crypto.h"

static_assert(SQLITE_VERSION_NUMBER >= 3036000, "opens databases in memory");

namespace {

// If SQLite can't even allocate the connection, the handle is null and there is no message to ask
// for.
[[noreturn]] void ThrowLast(sqlite3* db) { throw DataError(db ? sqlite3_errmsg(db) : "out of memory"); }

// Decrypts a database file. Returns nullopt if the key is wrong or isn't "0x" followed by 32 hexadecimal digits.
std::optional<std::string> Decrypt(std::string_view bytes, std::string_view codecKey) {
    constexpr size_t startLength = 16;
    // The length 34 is the prefix plus 32 digits. A file of 4112 bytes splits into a 16-byte IV
    // and 4096 encrypted bytes.
    if (codecKey.size() != 34 || !codecKey.starts_with("0x") || bytes.size() < startLength) return std::nullopt;
    return Crypto::DecryptAes(bytes.substr(startLength), codecKey.substr(2), bytes.substr(0, startLength));
}

// The SQL function that passes a row's cells to the callback of ReadRows. Its arguments are the callback, the number of
// the first column, and the cells.
const char* const GIVE_CELLS = "GiveCells";

void GiveCells(sqlite3_context* context, int count, sqlite3_value** arguments) {
    const auto* take = static_cast<const VtSqliteDB::TakeCells*>(sqlite3_value_pointer(arguments[0], GIVE_CELLS));
    // The pointer is null unless it was bound under the same type name, so a call with an ordinary
    // SQL value does nothing.
    if (!take) return;
    try {
        (*take)(size_t(sqlite3_value_int(arguments[1])), {arguments + 2, size_t(count - 2)});
    } catch (const std::exception& error) {
        sqlite3_result_error(context, error.what(), -1);  // makes the statement fail with this text
    }
}

}  // namespace

void VtSqliteReader::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }
void VtSqliteDB::Close::operator()(sqlite3* db) const { sqlite3_close_v2(db); }  // delayed until all readers are gone

bool VtSqliteReader::Read() {
    const int result = sqlite3_step(statement.get());
    if (result != SQLITE_ROW && result != SQLITE_DONE) ThrowLast(sqlite3_db_handle(statement.get()));
    return result == SQLITE_ROW;
}

VtSqliteDB::Connection VtSqliteDB::OpenReadOnlyDbConnection(bool encrypt, std::string_view bytes) {
    std::optional<std::string> plain;
    if (encrypt) {
        plain = Decrypt(bytes, VtSqliteDBMgr::CodecKey);
        if (!plain) throw DataError("the database can't be deciphered");
        // The view now points into `plain`, which is declared outside this block so that it lives
        // until the bytes are copied.
        bytes = *plain;
    }
    sqlite3* opened = nullptr;
    const int result =
        sqlite3_open_v2(":memory:", &opened, SQLITE_OPEN_READWRITE | SQLITE_OPEN_MEMORY | SQLITE_OPEN_NOMUTEX, nullptr);
    // Takes ownership before the check, since a failed open can still return a handle that must be
    // closed.
    Connection db(opened);
    if (result != SQLITE_OK) ThrowLast(opened);
    // A request for 0 bytes would return null and look like a lack of memory.
    auto* image = static_cast<unsigned char*>(sqlite3_malloc64(std::max<size_t>(bytes.size(), 1)));
    if (!image) ThrowLast(nullptr);
    std::memcpy(image, bytes.data(), bytes.size());
    const auto length = sqlite3_int64(bytes.size());
    // The library frees the image even if the call fails.
    if (sqlite3_deserialize(opened, "main", image, length, length,
                            SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_READONLY) != SQLITE_OK)
        ThrowLast(opened);
    if (sqlite3_create_function(opened, GIVE_CELLS, -1, SQLITE_UTF8 | SQLITE_DIRECTONLY, nullptr, GiveCells, nullptr,
                                nullptr) != SQLITE_OK)
        ThrowLast(opened);
    // sqlite3_deserialize accepts any bytes. This first query fails if they are not a database.
    if (sqlite3_exec(opened, "SELECT count(*) FROM sqlite_master", nullptr, nullptr, nullptr) != SQLITE_OK)
        ThrowLast(opened);
    return db;
}

std::optional<VtSqliteReader> VtSqliteDB::Execute(const std::string& command, const Key& key) {
    if (!db) return std::nullopt;
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v2(db.get(), command.c_str(), int(command.size()), &statement, nullptr) != SQLITE_OK)
        ThrowLast(db.get());
    if (!statement) {
        VtSqliteDBMgr::LogError("cmd is null");
        return std::nullopt;
    }
    // From here on the reader owns the statement, so a failed binding still finalizes it.
    VtSqliteReader reader(statement);
    int bound = SQLITE_OK;
    if (auto* number = std::get_if<int32_t>(&key)) bound = sqlite3_bind_int(statement, 1, *number);
    // SQLITE_TRANSIENT makes SQLite copy the text, because the returned reader may outlive the
    // key's characters.
    if (auto* text = std::get_if<std::string_view>(&key))
        bound = sqlite3_bind_text(statement, 1, text->data(), int(text->size()), SQLITE_TRANSIENT);
    if (bound != SQLITE_OK) ThrowLast(db.get());
    return reader;
}

void VtSqliteDB::ReadRows(const std::vector<std::string_view>& columns, std::string_view table,
                          std::string_view keyColumn, const Key& key, const TakeCells& take) {
    constexpr size_t PIECE = 100;  // an SQL function takes at most 127 arguments
    std::string calls;
    // With 250 columns, this builds three calls that start at columns 0, 100 and 200. Each passes
    // at most 102 arguments: the callback, the first number and up to 100 cells. The last call's
    // bracket is added below.
    for (size_t i = 0; i < columns.size(); ++i) {
        if (i % PIECE == 0) calls.append(i ? ")," : "").append(GIVE_CELLS).append("(?2," + std::to_string(i));
        calls.append(",").append(columns[i]);
    }
    // Without a key there is no condition and ?1 doesn't occur. The callback is still parameter 2,
    // because the placeholders are numbered explicitly.
    const std::string where = key.index() == 0 ? "" : std::string(keyColumn) + "=?1";
    std::optional<VtSqliteReader> reader = Execute(VtSqliteUtil::ToSelectStatement(calls + ")", table, where), key);
    if (!reader) return;
    // SQLite keeps only the address of `take`. That suffices, as the reader is gone before this
    // function returns.
    if (sqlite3_bind_pointer(reader->Get(), 2, const_cast<TakeCells*>(&take), GIVE_CELLS, nullptr) != SQLITE_OK)
        ThrowLast(db.get());
    // The body is empty because each step evaluates the GiveCells calls, which deliver the row.
    while (reader->Read()) {
    }
}

// The parts are inserted unchanged, so names must arrive already quoted where SQL needs it. For
// example, "a,b", "t" and "k=?1" give "SELECT a,b FROM t WHERE k=?1".
std::string VtSqliteUtil::ToSelectStatement(std::string_view ColumnNames, std::string_view QuotedTableName,
                                            std::string_view sqlWhere) {
    std::string statement = "SELECT ";
    statement.append(ColumnNames).append(" FROM ").append(QuotedTableName);
    if (!sqlWhere.empty()) statement.append(" WHERE ").append(sqlWhere);
    return statement;
}
