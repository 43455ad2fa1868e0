// Reads the rows in content/tables. Their columns are declared in schema/tables, and their form is described in
// content/tables/README.md.
#pragma once

#include <variant>

#include "schema/Schema.h"

// An exception whose message lists all faults in the rows, one per line.
struct RowError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// A cell's value in the database. std::monostate stands for NULL, which means the default value.
using Cell = std::variant<std::monostate, int64_t, double, std::string>;

struct TableRow {
    std::vector<Cell> cells;  // one for each column
    std::string file;
    int line = 0;
};

// Returns the rows of each table, sorted by file name and line. Throws a RowError.
std::map<std::string, std::vector<TableRow>> ReadRows(const Schema& schema, const std::filesystem::path& folder);
