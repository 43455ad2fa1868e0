/*
 * Reads table rows from SQLite into row objects, guided by the type descriptions, and finds them
 * by key. GetAll loads a whole table and indexes it, while Ask loads the rows of a single key.
 * Both go through InitDB and Select, which hands the cells to Fill and ReadCell. The loaded rows
 * are kept in `stores`, so pointers to them outlive Clear. After a Clear, Recall can bring back
 * the last complete table without reading it again.
 */
#include "data/store/DataTable.h"

#include <charconv>
#include <unordered_map>

#include "data/store/DBC_Base.h"
#include "data/store/VtSqliteCell.h"
#include "data/store/VtSqliteDBMgr.h"
#include "engine/base/Digits.h"

constinit const Type DBC_Base_type = describe::Class<DBC_Base, void>("DBC_Base", {});

// Allocates the memory for a row. It is a part of a large block, which is never freed.
static void* TakeMemory(size_t size) {
    static constexpr size_t PIECE = 1 << 20;
    static std::byte* next = nullptr;
    static size_t left = 0;
    // The rest of the old block is given up. A single row must fit into PIECE, or `left` would
    // wrap around.
    if (left < size) {
        next = new std::byte[PIECE];
        left = PIECE;
    }
    left -= size;
    return std::exchange(next, next + size);
}

void* RowStore::Add() {
    // Rounds the size up to the strictest alignment, because TakeMemory places rows directly one
    // after another. With an alignment of 16, a row of 40 bytes takes 48.
    void* row =
        TakeMemory((type.size + alignof(std::max_align_t) - 1) / alignof(std::max_align_t) * alignof(std::max_align_t));
    type.construct(row);
    list.push_back(row);
    return row;
}

RowStore::~RowStore() {
    // Releases what the rows own, such as texts and lists, but not their memory. This also cleans
    // up the rows read so far if Select fails halfway.
    for (const void* row : list) type.destroy(const_cast<void*>(row));
}

namespace {

// Parses a text that is nothing but a number. It may have a sign, and blanks around it.
template <class T>
bool ParseNumber(std::string_view text, T& number) {
    while (!text.empty() && uint8_t(text.front()) <= ' ') text.remove_prefix(1);
    while (!text.empty() && uint8_t(text.back()) <= ' ') text.remove_suffix(1);
    // std::from_chars doesn't accept a plus sign. After removing it, "+-5" must be rejected here,
    // or it would be read as -5.
    if (text.starts_with('+')) {
        text.remove_prefix(1);
        if (text.starts_with('-')) return false;
    }
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // std::from_chars stops quietly at the first character that doesn't fit, so "12abc" is caught
    // by comparing the end.
    return error == std::errc() && end == text.data() + text.size();
}

// Numbers of 64 bits are stored as text, to which a spreadsheet may have added decimals.
[[gnu::noinline]] int64_t ParseInt64(std::string_view cell) {
    // A cell that isn't a number gives 0, whereas a bad number in a list throws a DataError.
    int64_t number = 0;
    if (cell.find(".0") == cell.npos) return ParseNumber(cell, number) ? number : 0;
    std::string text(cell);
    for (size_t at; (at = text.find(".0")) != text.npos;) text.erase(at, 2);
    return ParseNumber(text, number) ? number : 0;
}

// Removes the first number from a list's text and returns it.
template <class T>
T TakeNumber(std::string_view& list) {
    T number = 0;
    // The usual case needs no search for the separator: in "3|7", parsing stops at the "|", and
    // "7" remains. For "3 |7", it stops at the blank, and the slower way below takes over. An
    // empty element throws.
    auto [end, error] = std::from_chars(list.data(), list.data() + list.size(), number);
    size_t length = size_t(end - list.data());
    if (error != std::errc() ||
        (length < list.size() && list[length] != '|')) {  // from_chars rejects blanks and '+', ParseNumber doesn't
        length = std::min(list.find('|'), list.size());
        if (!ParseNumber(list.substr(0, length), number))
            throw DataError("'" + std::string(list.substr(0, length)) + "' in a list is no number");
    }
    // Removes the separator, too. After the last number there is none, hence the limit.
    list.remove_prefix(std::min(length + 1, list.size()));
    return number;
}

[[gnu::noinline]] void ReadList(std::string_view cell, const Type& type, void* list) {
    // "1|2|3" has two separators and so three elements. An empty cell counts as one element, not
    // as none: it gives one empty text, but an error in a list of numbers. Null cells don't get
    // here, because Fill skips them.
    const size_t count = size_t(std::count(cell.begin(), cell.end(), '|')) + 1;
    const Type& element = *type.element;
    // Lists of int32_t are filled directly, without a call through the type description for each
    // element.
    if (element.kind == Kind::Int32) {
        auto& numbers = *static_cast<List<int32_t>*>(list) = List<int32_t>(count);
        for (int32_t& number : numbers) number = TakeNumber<int32_t>(cell);
        return;
    }
    type.list->reset(list, false);
    type.list->reserve(list, count);
    for (size_t i = 0; i < count; ++i) {
        void* value = type.list->append(list);
        if (element.kind == Kind::Text) {
            const size_t end = std::min(cell.find('|'), cell.size());
            *static_cast<Text*>(value) = cell.substr(0, end);
            cell.remove_prefix(std::min(end + 1, cell.size()));
        } else if (element.kind == Kind::Float) {
            *static_cast<float*>(value) = TakeNumber<float>(cell);
        } else {
            WriteInteger(element, value, TakeNumber<int32_t>(cell));
        }
    }
}

std::string ValueText(const Type& type, const void* value) {
    switch (type.kind) {
        case Kind::Bool:
            return *static_cast<const bool*>(value) ? "True" : "False";
        case Kind::Float:
            return ToGeneralText(*static_cast<const float*>(value));
        case Kind::Text:
            return *static_cast<const Text*>(value);
        default: {
            const int64_t number = ReadInteger(type, value);
            // Enumeration values appear by name if they have one, otherwise as numbers.
            const char* name = type.NameOf(number);
            return name ? name : std::to_string(number);
        }
    }
}

std::string KeyText(const VtSqliteDB::Key& key) {
    if (auto* number = std::get_if<int32_t>(&key)) return std::to_string(*number);
    return std::string(std::get<std::string_view>(key));
}

}  // namespace

DataTable& DataTable::Of(const Type& rowType) {
    // Never destroyed, like the rows.
    static auto& tables = *new std::unordered_map<const Type*, DataTable*>;
    // Creates the table at the first request. Its address then stays the same, so DBC_Rows::Table
    // can keep the pointer.
    DataTable*& table = tables[&rowType];
    if (!table) table = new DataTable(rowType);
    return *table;
}

std::vector<DataTable*> DataTable::All() {
    std::vector<std::pair<std::string, DataTable*>> byName;
    for (const Type* type : Type::AllOf(DBC_Base_type)) {
        if (type == &DBC_Base_type) continue;
        DataTable& table = Of(*type);
        std::string name = table.GetName();
        // The lower-case name is only the sort key; GetName still returns the original spelling.
        std::transform(name.begin(), name.end(), name.begin(), [](char c) { return char(std::tolower(uint8_t(c))); });
        byName.emplace_back(std::move(name), &table);
    }
    std::sort(byName.begin(), byName.end());
    std::vector<DataTable*> all;
    for (auto& [name, table] : byName) all.push_back(table);
    return all;
}

// Builds the column list from the fields of the row class. The table's name is the class name
// without "DBC_", and a list's column lacks the member's ending "Array": BuffIDArray is read from
// BuffID.
DataTable::DataTable(const Type& type) : type(type), _QuotedTableName(std::string_view(type.name).substr(4)) {
    static constexpr std::string_view LANGUAGES[] = {"_Kor", "_Eng", "_Jpn"};
    for (const Member& member : type.members) {
        if (member.kind != MemberKind::Field) continue;
        std::string_view name = member.name;
        if (member.type->kind == Kind::List) name.remove_suffix(5);  // "Array"
        // The column keeps its index in `names`, because Select later removes columns, and
        // positions shift.
        Column column{member.type, member.offset, uint32_t(columns.size()), member.type->kind, -1};
        // Select compares this index with VtLanguage::CurrentLanguage, so LANGUAGES must have the
        // same order as the language numbers. Columns without such an ending keep -1 and are read
        // in every language.
        for (int8_t language = 0; language < 3; ++language)
            if (name.ends_with(LANGUAGES[language])) column.language = language;
        columns.push_back(column);
        names.emplace_back(name);
        _ColumnNames.append(_ColumnNames.empty() ? "" : ",").append(name);
    }
    // The first field of a row class is the key, so the order of its members matters.
    _KeyName = names[0];
}

void DataTable::InitDB() {
    if (ms_InitDB) return;
    ms_DB = VtSqliteDBMgr::Instance().GetDB(_QuotedTableName);
    // Set even after a failure, so that the database isn't requested again until Clear.
    ms_InitDB = true;
    if (!ms_DB) VtSqliteDBMgr::Log(std::string(type.name) + ":InitDB Failed!!!");
}

std::unique_ptr<RowStore> DataTable::Select(const VtSqliteDB::Key& key) const {
    // Leaves out the columns of other languages.
    std::vector<Column> wanted = columns;
    std::erase_if(wanted, [](const Column& column) {
        return column.language >= 0 && column.language != VtLanguage::CurrentLanguage;
    });
    std::vector<std::string_view> list;
    for (const Column& column : wanted) list.push_back(names[column.number]);

    auto store = std::make_unique<RowStore>(type);
    void* row = nullptr;
    // The cells of a row can arrive in several portions. `first` is the position of the portion's
    // first column, and 0 starts a new row. Therefore `row` lives outside the lambda, and `wanted`
    // must have the same order as `list`.
    const auto take = [&](size_t first, std::span<sqlite3_value* const> cells) {
        if (first == 0) row = store->Add();
        Fill(row, {&wanted[first], cells.size()}, cells, store->list.size());
    };
    try {
        ms_DB->ReadRows(list, _QuotedTableName, _KeyName, key, take);
    } catch (const DataError& error) {
        throw DataError(std::string(type.name) + ": " + error.what());
    }
    return store;
}

const RowStore* DataTable::GetAll() {
    if (ms_CashedList) return ms_CashedList;
    InitDB();
    if (!ms_DB) {
        VtSqliteDBMgr::Log(std::string(type.name) + "::GetAll()");
        return nullptr;
    }
    // If reading throws, nothing has been stored yet, and a later call tries again.
    if (!Recall()) {
        UseAll(*stores.emplace_back(Select()));
        // A closed database returns no rows. This wrong result must not be used again at the next login.
        if (ms_DB->IsOpen()) last = {ms_CashedList, ms_DB->ImageHash, VtLanguage::CurrentLanguage};
    }
    return ms_CashedList;
}

// Reuses the rows of the last login if the database is still the same.
bool DataTable::Recall() {
    // The language must match as well, because the stored rows lack the texts of other languages.
    if (ms_CashedList || !last.rows || last.image != ms_DB->ImageHash || last.language != VtLanguage::CurrentLanguage)
        return false;
    UseAll(*last.rows);
    return true;
}

void DataTable::UseAll(RowStore& store) {
    ms_CashedList = &store;
    // The entries that AskFor made for single keys give way to an index of the whole table. One of
    // the two indexes stays empty, depending on the type of the key column.
    byNumber.Clear();
    byText.Clear();
    if (columns[0].kind == Kind::Text)
        MakeIndex(byText);
    else
        MakeIndex(byNumber);
}

// Groups the rows by key. In byKey, all rows with the same key are side by side.
template <class Key>
void DataTable::MakeIndex(KeyIndex<Key>& index) {
    using Stored = std::conditional_t<std::is_same_v<Key, std::string>, Text, int32_t>;
    // Works in two passes: the first counts the rows of each key, the second hands out ranges in
    // byKey and fills them. For the keys 5, 7, 5, the counts are 2 and 1, and byKey holds the rows
    // 0, 2, 1. Rows with the same key keep their order in `list`.
    std::vector<const void*>& byKey = ms_CashedList->byKey;
    const std::vector<const void*>& list = ms_CashedList->list;
    // `places` holds pointers to the index's entries, so the index must not move them while keys
    // are added. Likewise, byKey gets its final size before entries point into it.
    index.Reserve(list.size());
    byKey.resize(list.size());
    std::vector<KeyedRows*> places;
    places.reserve(list.size());
    for (const void* row : list) {
        const auto& key = *reinterpret_cast<const Stored*>(static_cast<const char*>(row) + columns[0].offset);
        places.push_back(&index.Put(key, byKey.data()));
        ++places.back()->count;
    }
    size_t next = 0;
    for (size_t i = 0; i < list.size(); ++i) {
        KeyedRows& rows = *places[i];
        if (!rows.first) {  // at a key's first row, reserve space for all rows with the key
            rows.first = list[i];
            rows.rows = &byKey[next];
            // The count is set back to 0 and then grows again, as the next free position in the
            // key's range.
            next += std::exchange(rows.count, 0);
        }
        byKey[size_t(rows.rows - byKey.data()) + rows.count++] = list[i];
    }
}

const KeyedRows* DataTable::Ask(int32_t key) { return AskFor(key); }
const KeyedRows* DataTable::Ask(std::string_view key) { return AskFor(key); }

template <class Key>
const KeyedRows* DataTable::AskFor(const Key& key) {
    InitDB();
    if (!ms_DB) {
        VtSqliteDBMgr::Log("{0}::GetAll({1}={2})  Failed!!!", type.name, _KeyName, KeyText(key));
        return nullptr;
    }
    // If the complete table could be brought back, its index answers, and no query is needed.
    if (Recall()) return GetAll(key);
    static const void* const NOTHING = nullptr;
    std::unique_ptr<RowStore> found = Select(key);
    // A key without rows gets an entry, too, so the miss is remembered. Its `first` stays null,
    // which GetData takes as a missing row. A null result, by contrast, means that there is no
    // database.
    KeyedRows& rows = IndexOf(key).Put(key, found->list.empty() ? &NOTHING : found->list.data());
    if (found->list.empty()) return &rows;
    rows.first = found->list[0];
    rows.count = uint32_t(found->list.size());
    // Moving the pointer leaves the RowStore in place, so the entry's pointer into its list stays
    // valid.
    stores.push_back(std::move(found));
    return &rows;
}

void DataTable::ReportMiss(const VtSqliteDB::Key& key) const {
    VtSqliteDBMgr::Log("{0}::GetData({1}={2})  Failed!!!", type.name, _KeyName, KeyText(key));
}

// Keeps `stores` and `last`: callers may still hold rows, and Recall needs them if the same
// database is opened again.
void DataTable::Clear() {
    byNumber.Clear();
    byText.Clear();
    ms_CashedList = nullptr;
    ms_DB.reset();
    ms_InitDB = false;
}

void DataTable::Sort(const std::function<bool(const void* a, const void* b)>& isBefore) {
    // Sorts `list` but not byKey, so lookups by key keep their order until UseAll builds the index
    // again. Rows that compare equal don't change places.
    if (GetAll()) std::stable_sort(ms_CashedList->list.begin(), ms_CashedList->list.end(), isBefore);
}

inline void DataTable::ReadCell(const VtSqliteCell& cell, const Column& column, void* value) {
    switch (column.kind) {
        case Kind::Bool:
            *static_cast<bool*>(value) = cell.GetInt32() != 0;
            break;
        case Kind::Float:
            *static_cast<float*>(value) = float(cell.GetDouble());
            break;
        case Kind::Text:
            if (const std::string_view text = cell.GetText(); !text.empty()) static_cast<Text*>(value)->assign(text);
            break;
        case Kind::Int64:
            *static_cast<int64_t*>(value) = ParseInt64(cell.GetText());
            break;
        case Kind::List:
            ReadList(cell.GetText(), *column.type, value);
            break;
        default:
            *static_cast<int32_t*>(value) = cell.GetInt32();
            break;  // the remaining kinds: int32_t and enumerations
    }
}

void DataTable::Fill(void* row, std::span<const Column> wanted, std::span<sqlite3_value* const> cells,
                     size_t number) const {
    // Declared outside the try block, so that the error message can name the column that failed. A
    // null cell is skipped, and its member keeps the value from the row's construction.
    size_t i = 0;
    try {
        for (; i < cells.size(); ++i)
            if (const VtSqliteCell cell(cells[i]); !cell.IsNull())
                ReadCell(cell, wanted[i], static_cast<char*>(row) + wanted[i].offset);
    } catch (const DataError& error) {
        throw DataError(names[wanted[i].number] + ", row " + std::to_string(number) + " (" + _KeyName + "=" +
                        ValueText(*columns[0].type, static_cast<const char*>(row) + columns[0].offset) +
                        "): " + error.what());
    }
}

std::string DataTable::ToString(const void* row) const {
    std::string text;
    // Shows the first three columns that aren't lists. Lists don't use up the limit, because
    // `shown` is not increased for them.
    int shown = 0;
    for (const Column& column : columns)
        if (column.kind != Kind::List && shown++ < 3)
            text += (text.empty() ? "" : ", ") + names[column.number] + "=" +
                    ValueText(*column.type, static_cast<const char*>(row) + column.offset);
    return std::string(type.name) + "[" + text + "]";
}
