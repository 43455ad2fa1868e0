#pragma once

#include <cstdint>

// Lets a test change a table row, and puts the row back afterwards.
template <class DBC>
struct ChangedRow {
    explicit ChangedRow(int32_t id) : row(const_cast<DBC&>(*DBC::GetData(id, true))), original(row) {}
    ~ChangedRow() { row = original; }
    DBC& row;
    const DBC original;
};
