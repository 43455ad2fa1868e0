// Makes the databases of the game's tables: tablebaker SCHEMA_FOLDER ROWS_FOLDER GAME_DATA START_TEXTS
//
// GAME_DATA gets all tables except FreeBundleString, which goes to START_TEXTS. Equal rows always give equal files.
#include <sqlite3.h>

#include <fstream>
#include <iostream>

#include "tablebaker/Rows.h"

namespace {

// Rows of this table go to the second database; main compares each table's name with it.
const char* const START_TABLE = "FreeBundleString";

// Builds a database in memory and writes it out as one image. Each object owns its connection, so
// copying is forbidden: two owners would close the same handle twice.
class Database {
public:
    Database() { Check(sqlite3_open(":memory:", &db)); }
    ~Database() { sqlite3_close(db); }
    Database(const Database&) = delete;

    void Run(const std::string& statement) { Check(sqlite3_exec(db, statement.c_str(), nullptr, nullptr, nullptr)); }

    // Creates the table and fills it. A row's cells must stand in the order of `table.members`,
    // because they are bound by position; EndRow in Rows.cpp builds them that way.
    void Add(const SchemaRecord& table, const std::vector<TableRow>& rows) {
        std::string columns, places;
        for (const SchemaMember& column : table.members) {
            const SchemaType::Kind kind = column.type.kind;
            // An Int64 cell arrives as text such as "12", and a list as one text such as "3|5", so
            // both need a TEXT column. Bool, Enum and other whole numbers fall through to INTEGER.
            const bool isText = kind == SchemaType::Text || kind == SchemaType::Int64 || kind == SchemaType::List;
            columns += (columns.empty() ? "" : ", ") + column.name +
                       (isText                      ? " TEXT"
                        : kind == SchemaType::Float ? " REAL"
                                                    : " INTEGER");
            places += places.empty() ? "?" : ",?";
        }
        Run("CREATE TABLE " + table.name + " (" + columns + ")");
        sqlite3_stmt* insert = nullptr;
        Check(sqlite3_prepare_v2(db, ("INSERT INTO " + table.name + " VALUES (" + places + ")").c_str(), -1, &insert,
                                 nullptr));
        for (const TableRow& row : rows) {
            // SQLite counts parameters from 1, cells count from 0. Bindings outlast a reset, so
            // null cells are bound too; otherwise the previous row's value would stay.
            for (size_t i = 0; i < row.cells.size(); ++i) Bind(insert, int(i) + 1, row.cells[i]);
            sqlite3_step(insert);
            // The result of the step isn't lost: sqlite3_reset returns the error of a failed step,
            // and it readies the statement for the next row.
            Check(sqlite3_reset(insert));
        }
        sqlite3_finalize(insert);
    }

    void Write(const std::filesystem::path& path) {
        sqlite3_int64 length = 0;
        unsigned char* image = sqlite3_serialize(db, "main", &length, 0);
        if (!image) throw std::runtime_error("out of memory");
        std::filesystem::create_directories(path.parent_path());
        std::ofstream file(path, std::ios::binary);
        file.write(reinterpret_cast<const char*>(image), length);
        sqlite3_free(image);
        // A failed open or write leaves the stream in a failed state, so this one test after the
        // flush covers them all.
        if (!file.flush()) throw std::runtime_error("cannot write " + path.string());
    }

private:
    // The message belongs to the connection's latest call, so a result must be checked before the
    // next call.
    void Check(int result) {
        if (result != SQLITE_OK) throw std::runtime_error(sqlite3_errmsg(db));
    }
    // SQLITE_STATIC makes SQLite use the text in place without copying it. The cell must stay
    // unchanged until the statement has been stepped, which Add does directly after binding.
    static void Bind(sqlite3_stmt* insert, int place, const Cell& cell) {
        if (auto* number = std::get_if<int64_t>(&cell))
            sqlite3_bind_int64(insert, place, *number);
        else if (auto* real = std::get_if<double>(&cell))
            sqlite3_bind_double(insert, place, *real);
        else if (auto* text = std::get_if<std::string>(&cell))
            sqlite3_bind_text(insert, place, text->data(), int(text->size()), SQLITE_STATIC);
        else
            sqlite3_bind_null(insert, place);
    }

    sqlite3* db = nullptr;
};

}  // namespace

int main(int argc, char** argv) {
    if (argc != 5) {
        std::cerr << "usage: tablebaker SCHEMA_FOLDER ROWS_FOLDER GAME_DATA START_TEXTS\n";
        return 2;
    }
    try {
        const Schema schema = Schema::Read(argv[1]);
        auto rows = ReadRows(schema, argv[2]);
        Database gameData, startTexts;
        gameData.Run("BEGIN");
        startTexts.Run("BEGIN");
        // A table without rows is still created: `rows[table.name]` then adds an empty list. Both
        // databases are filled before either is written, so a fault in the rows leaves existing
        // output files alone.
        for (const SchemaRecord& table : schema.Tables())
            (table.name == START_TABLE ? startTexts : gameData).Add(table, rows[table.name]);
        gameData.Run("COMMIT");
        startTexts.Run("COMMIT");
        gameData.Write(argv[3]);
        startTexts.Write(argv[4]);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
