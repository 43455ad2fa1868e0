#pragma once

#include <cstdint>

// Lets a test change a table row, and restores the row afterwards.
template <class DBC>
struct ChangedRow {
    explicit ChangedRow(int32_t id) : row(Find(id)), original(row) {}
    ~ChangedRow() { row = original; }
    DBC& row;
    const DBC original;

private:
    // Finds a row. Loads the whole table first, because a later GetAll would otherwise read the row again, without the
    // test's change.
    static DBC& Find(int32_t id) {
        DBC::GetAll();
        return const_cast<DBC&>(*DBC::GetData(id, true));
    }
};
