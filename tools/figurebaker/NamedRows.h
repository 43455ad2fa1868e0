// Lets the bakers read the game's tables: rows by the table's name, and cells by the column's name.
#pragma once

#include <algorithm>
#include <sstream>

#include "figurebaker/Lines.h"
#include "tablebaker/Rows.h"

// A row whose cells can be looked up by column name.
struct NamedRow {
    const Schema* schema;
    const SchemaRecord* table;
    const TableRow* row;

    const Cell& operator[](const std::string& column) const {
        return row->cells.at(std::ranges::find(table->members, column, &SchemaMember::name) - table->members.begin());
    }
    std::string Text(const std::string& column) const {
        const auto* text = std::get_if<std::string>(&(*this)[column]);
        return text ? *text : "";
    }
    int64_t Number(const std::string& column) const {
        const auto* number = std::get_if<int64_t>(&(*this)[column]);
        return number ? *number : 0;
    }
    std::vector<double> Numbers(const std::string& column) const {
        std::vector<double> numbers;
        std::istringstream stream(Text(column));
        for (std::string part; std::getline(stream, part, '|');) numbers.push_back(std::stod(part));
        return numbers;
    }
    bool Is(const std::string& column, const std::string& enumeration, const std::string& name) const {
        return std::ranges::find(schema->FindEnum(enumeration)->values, name, &SchemaConstant::name)->value ==
               Number(column);
    }
    // The name of the value that a cell holds.
    std::string NameOf(const std::string& column, const std::string& enumeration) const {
        return std::ranges::find(schema->FindEnum(enumeration)->values, Number(column), &SchemaConstant::value)->name;
    }
    [[noreturn]] void Fail(const std::string& column, const std::string& problem) const {
        throw SourceError(row->file + ":" + std::to_string(row->line), table->name + ", " + column + ": " + problem);
    }
};

struct NamedTables {
    std::vector<NamedRow> Rows(const std::string& table) const {
        std::vector<NamedRow> rows;
        if (const auto found = tables.find(table); found != tables.end())
            for (const TableRow& row : found->second) rows.push_back({&schema, schema.FindTable(table), &row});
        return rows;
    }

    // Returns the row of `table` to which a column of `row` refers.
    NamedRow RowOf(const NamedRow& row, const std::string& column, const std::string& table) const {
        for (const NamedRow& other : Rows(table))
            if (other.Number(other.table->members[0].name) == row.Number(column)) return other;
        row.Fail(column, table + " has no row " + std::to_string(row.Number(column)));
    }

    const Schema& schema;
    const std::map<std::string, std::vector<TableRow>>& tables;
};
