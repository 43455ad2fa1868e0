// The base of all row classes. The build generates a row class DBC_<Table> for each table in schema/tables. A row class
// has a member for each column, and a function for each text that exists in several languages.
//
//     Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
//     for (Row<DBC_ShopSetItem> part : DBC_ShopSetItem::GetAll(setId)) ...
#pragma once

#include "data/store/DataTable.h"
#include "data/store/Row.h"
#include "data/text/VtLanguage.h"

struct DBC_Base {};
PLAIN_TYPE(DBC_Base)

// A reformed item has no row of its own. Its id is that of the base item plus ReformGradeStep for each grade, and
// DBC_ItemData::GetData returns the base item's row.
struct DBC_ItemData;
inline constexpr int32_t ReformGradeStep = 100'000'000;

// A lookup key is a RowNumber (a number or an enumeration value) or a RowName (a text).
struct RowNumber {
    RowNumber(int32_t value) : value(value) {}
    template <class E>
        requires std::is_enum_v<E>
    RowNumber(E value) : value(int32_t(value)) {}
    int32_t value;
};
struct RowName {
    template <class T>
        requires std::is_convertible_v<const T&, std::string_view>
    RowName(const T& value) : value(value) {}
    std::string_view value;
};

template <class Self, class KeyColumn>
struct DBC_Rows : DBC_Base {
    using Key = std::conditional_t<std::is_same_v<KeyColumn, Text>, RowName, RowNumber>;

    // The first row with the key, or null. If IsOutputLog is true, a missing row is logged.
    static Row<Self> GetData(Key key, bool IsOutputLog) {
        if constexpr (std::is_same_v<Self, DBC_ItemData>)
            if (key.value > ReformGradeStep) key.value %= ReformGradeStep;
        const KeyedRows* rows = Table().GetAll(key.value);
        if (rows && rows->first) return static_cast<Row<Self>>(rows->first);
        if (IsOutputLog) Table().ReportMiss(key.value);
        return nullptr;
    }
    // All rows with the key. If there is no database, IsNone() of the result is true.
    static Rows<Self> GetAll(Key key) {
        const KeyedRows* rows = Table().GetAll(key.value);
        return rows ? Rows<Self>(rows->rows, rows->count) : Rows<Self>();
    }
    // All rows of the table in the order of the database. If there is no database, IsNone() of the result is true.
    static Rows<Self> GetAll() {
        const RowStore* all = Table().GetAll();
        return all ? Rows<Self>(all->list.data(), all->list.size()) : Rows<Self>();
    }
    // Clears the table's cache. The next lookup reads the database again if it has changed. Existing rows stay valid.
    static void Clear() { Table().Clear(); }
    static void InitDB() { Table().InitDB(); }

    // Sorts the rows that GetAll returns, for all later readers.
    template <class Less>
    static void Sort(const Less& isBefore) {
        Table().Sort([&](const void* a, const void* b) {
            return isBefore(*static_cast<const Self*>(a), *static_cast<const Self*>(b));
        });
    }

    static DataTable& Table() {
        static constinit DataTable* table = nullptr;  // faster than a guarded static reference
        if (!table) table = &DataTable::Of(TypeOf<Self>());
        return *table;
    }
    std::string ToString() const { return Table().ToString(static_cast<const Self*>(this)); }

protected:
    template <class T>
    static const T& InLanguage(const T& korean, const T& english, const T& japanese) {
        if (VtLanguage::CurrentLanguage == VtLanguage::_Jpn) return japanese;
        return InLanguage(korean, english);
    }
    template <class T>
    static const T& InLanguage(const T& korean, const T& english) {
        return VtLanguage::CurrentLanguage == VtLanguage::_Kor ? korean : english;
    }
};
