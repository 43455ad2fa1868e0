// Reads the rows in content/tables, whose columns schema/tables declares. content/tables/README.md gives their form.
#pragma once

#include <variant>

#include "schema/Schema.h"

// Everything that is wrong with the rows, one line each.
struct RowError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A cell as the database stores it. A value that is left at its default is NULL there.
using Cell = std::variant<std::monostate, int64_t, double, std::string>;

struct TableRow {
    std::vector<Cell> cells;  // one for each column
    std::string file;
    int line = 0;
};

// The rows by table name, in the order of the files' names and of the lines in each file. Throws a RowError.
std::map<std::string, std::vector<TableRow>> ReadRows(const Schema& schema, const std::filesystem::path& folder);
