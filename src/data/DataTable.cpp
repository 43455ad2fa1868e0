/*
 * Reads the game's database tables into rows in memory, guided by the description of each row
 * class instead of code per table. The constructor derives the table's name and columns from the
 * class's members; GetAll then selects everything, builds a row per record and indexes the rows by
 * key. A key that the index lacks is asked for on its own by AskFor, which remembers the answer.
 * Both call InitDB first, because Select uses the database without a check. Clear forgets what was
 * read, so that the next read opens the database anew.
 */
#include "data/DataTable.h"

#include <charconv>
#include <unordered_map>

#include "data/DBC_Base.h"
#include "data/VtSqliteCell.h"
#include "data/VtSqliteDBMgr.h"
#include "engine/base/Digits.h"

constinit const Type DBC_Base_type = describe::Class<DBC_Base, void>("DBC_Base", {});

void* RowStore::Add() {
    // Blocks grow with the list: 1, 1, 2, 4 rows and so on up to 1024. A full block is not
    // enlarged but followed by another, so the addresses of rows stay valid.
    if (room == 0) {
        room = std::clamp<size_t>(list.size(), 1, 1024);
        memory.push_back(std::make_unique_for_overwrite<std::byte[]>(room * type.size));
    }
    // A block is filled from its back: with room for 4, the first row lies at 3 times the size.
    // The order of the rows is kept by the list alone.
    void* row = memory.back().get() + --room * type.size;
    type.construct(row);
    list.push_back(row);
    return row;
}

RowStore::~RowStore() {
    // The blocks are plain bytes, so freeing them wouldn't run the destructors of the rows.
    for (const void* row : list) type.destroy(const_cast<void*>(row));
}

namespace {

// A whole number as people write it: blanks around it and a sign are allowed.
template <class T>
bool ParseNumber(std::string_view text, T& number) {
    while (!text.empty() && uint8_t(text.front()) <= ' ') text.remove_prefix(1);
    while (!text.empty() && uint8_t(text.back()) <= ' ') text.remove_suffix(1);
    // from_chars knows no plus sign. What follows it must not be a minus, or "+-5" would pass as
    // -5.
    if (text.starts_with('+')) {
        text.remove_prefix(1);
        if (text.starts_with('-')) return false;
    }
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

// Numbers of 64 bits are stored as text, and sheets may have given them decimals.
int64_t ParseInt64(std::string_view cell) {
    // A cell that is no number or doesn't fit gives 0 here, whereas a bad part of a list throws.
    int64_t number = 0;
    if (cell.find(".0") == cell.npos) return ParseNumber(cell, number) ? number : 0;
    std::string text(cell);
    for (size_t at; (at = text.find(".0")) != text.npos;) text.erase(at, 2);
    return ParseNumber(text, number) ? number : 0;
}

void ReadPart(std::string_view part, const Type& type, void* value) {
    if (type.kind == Kind::Text) {
        *static_cast<Text*>(value) = part;
        return;
    }
    int32_t number = 0;
    const bool isRead = type.kind == Kind::Float ? ParseNumber(part, *static_cast<float*>(value)) : ParseNumber(part, number);
    if (!isRead) throw DataError("'" + std::string(part) + "' in a list is no number");
    if (type.kind != Kind::Float) WriteInteger(type, value, number);
}

void ReadList(std::string_view cell, const Type& type, void* list) {
    type.list->reset(list, false);
    type.list->reserve(list, size_t(std::count(cell.begin(), cell.end(), '|')) + 1);
    // The comparison with <= lets the last part be empty: "5|" has two parts, and an empty cell
    // has one. A list of numbers refuses empty parts with a DataError.
    for (size_t from = 0; from <= cell.size();) {
        const size_t end = std::min(cell.find('|', from), cell.size());
        ReadPart(cell.substr(from, end - from), *type.element, type.list->append(list));
        from = end + 1;
    }
}

std::string ValueText(const Type& type, const void* value) {
    switch (type.kind) {
        case Kind::Bool: return *static_cast<const bool*>(value) ? "True" : "False";
        case Kind::Float: return ToGeneralText(*static_cast<const float*>(value));
        case Kind::Text: return *static_cast<const Text*>(value);
        case Kind::List: {
            std::string text;
            for (size_t i = 0; i < type.list->size(value); ++i)
                text += (i ? "|" : "") + ValueText(*type.element, type.list->at(const_cast<void*>(value), i));
            return text;
        }
        default: {
            const int64_t number = ReadInteger(type, value);
            const char* name = type.NameOf(number);
            return name ? name : std::to_string(number);
        }
    }
}

std::string KeyText(const VtSqliteDB::Key& key) {
    if (auto* number = std::get_if<int32_t>(&key)) return std::to_string(*number);
    return std::string(std::get<std::string_view>(key));
}

std::unordered_map<const Type*, std::unique_ptr<DataTable>>& Tables() {
    static std::unordered_map<const Type*, std::unique_ptr<DataTable>> tables;
    return tables;
}

}  // namespace

DataTable& DataTable::Of(const Type& rowType) {
    std::unique_ptr<DataTable>& table = Tables()[&rowType];
    if (!table) table.reset(new DataTable(rowType));
    return *table;
}

std::vector<DataTable*> DataTable::All() {
    std::vector<std::pair<std::string, DataTable*>> byName;
    for (const Type* type : Type::AllOf(DBC_Base_type)) {
        // The base class has no fields, and the constructor needs at least one.
        if (type == &DBC_Base_type) continue;
        DataTable& table = Of(*type);
        std::string name = table.GetName();
        std::transform(name.begin(), name.end(), name.begin(), [](char c) { return char(std::tolower(uint8_t(c))); });
        byName.emplace_back(std::move(name), &table);
    }
    std::sort(byName.begin(), byName.end());
    std::vector<DataTable*> all;
    for (auto& [name, table] : byName) all.push_back(table);
    return all;
}

// The name loses its "DBC_": DBC_ItemData reads the table ItemData. The first field of the row
// class is taken as the key, so it has to stay in front.
DataTable::DataTable(const Type& type) : type(type), _QuotedTableName(std::string_view(type.name).substr(4)) {
    static constexpr std::string_view LANGUAGES[] = {"_Kor", "_Eng", "_Jpn"};
    for (const Member& member : type.members) {
        if (member.kind != MemberKind::Field) continue;
        std::string_view name = member.name;
        if (member.type->kind == Kind::List) name.remove_suffix(5);   // "Array"
        Column column{member.type, member.offset, member.type->kind, -1};
        // The position in LANGUAGES is the number that Create compares with
        // VtLanguage::CurrentLanguage, so the order matters.
        for (int8_t language = 0; language < 3; ++language)
            if (name.ends_with(LANGUAGES[language])) column.language = language;
        columns.push_back(column);
        names.emplace_back(name);
        _ColumnNames.append(_ColumnNames.empty() ? "" : ",").append(name);
    }
    _KeyName = names[0];
}

void DataTable::InitDB() {
    if (ms_InitDB) return;
    ms_DB = VtSqliteDBMgr::Instance().GetDB(_QuotedTableName);
    // Set even without a database, so that a failure is logged once and not tried again until
    // Clear.
    ms_InitDB = true;
    if (!ms_DB) VtSqliteDBMgr::Log(std::string(type.name) + ":InitDB Failed!!!");
}

std::optional<VtSqliteReader> DataTable::Select(const VtSqliteDB::Key& key) {
    // The first alternative of Key stands for no key, which selects the whole table.
    const bool isKeyed = key.index() != 0;
    try {
        return ms_DB->Execute(VtSqliteUtil::ToSelectStatement(_ColumnNames, _QuotedTableName, isKeyed ? _KeyName + " = ?" : ""), key);
    } catch (const DataError& error) {
        throw DataError(std::string(type.name) + ": " + error.what());
    }
}

RowStore* DataTable::GetAll() {
    if (ms_CashedList) return ms_CashedList.Get();
    InitDB();
    if (!ms_DB) {
        VtSqliteDBMgr::Log(std::string(type.name) + "::GetAll()");
        return nullptr;
    }
    // This may throw. The indexes are emptied only afterwards, so a failed read leaves earlier
    // answers in use.
    ms_CashedList = ConvertToList(Select());
    byNumber.Clear();
    byText.Clear();
    asked.clear();
    if (columns[0].kind == Kind::Text) MakeIndex(byText);
    else MakeIndex(byNumber);
    return ms_CashedList.Get();
}

// The rows of a key lie side by side, each key's in the order of the database.
template <class Key>
void DataTable::MakeIndex(KeyIndex<Key>& index) const {
    using Stored = std::conditional_t<std::is_same_v<Key, std::string>, Text, int32_t>;
    RowStore& store = *ms_CashedList.Get();
    const uint32_t keyOffset = columns[0].offset;
    index.Reserve(store.list.size());
    store.byKey.resize(store.list.size());
    // The first pass counts the rows of each key. The addresses of the entries are kept here
    // meanwhile, which is why the index reserved its full size before.
    std::vector<KeyedRows*> places;
    places.reserve(store.list.size());
    for (const void* row : store.list) {
        const auto& key = *reinterpret_cast<const Stored*>(static_cast<const char*>(row) + keyOffset);
        places.push_back(&index.Put(key, &store));
        ++places.back()->count;
    }
    // The second pass hands each key a stretch of byKey when its first row comes up, then uses
    // count as the position within it. For the keys 7, 3, 7, key 7 gets places 0 and 1 and key 3
    // gets place 2, so byKey holds the rows 0, 2, 1.
    uint32_t next = 0;
    for (size_t i = 0; i < places.size(); ++i) {
        KeyedRows& rows = *places[i];
        if (!rows.row) {
            rows.row = store.list[i];
            rows.first = next;
            next += std::exchange(rows.count, 0);
        }
        store.byKey[rows.first + rows.count++] = store.list[i];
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
    const RowStoreRef found = ConvertToList(Select(key));
    asked.push_back(found);
    // Entered even when no rows were found, so that a key the table lacks isn't asked for again.
    // The entry holds a plain pointer; asked keeps its store alive.
    KeyedRows& rows = IndexOf(key).Put(key, found.Get());
    found->byKey = found->list;
    rows.count = uint32_t(found->list.size());
    if (rows.count) rows.row = found->list[0];
    return &rows;
}

void DataTable::ReportMiss(const VtSqliteDB::Key& key) const {
    VtSqliteDBMgr::Log("{0}::GetData({1}={2})  Failed!!!", type.name, _KeyName, KeyText(key));
}

void DataTable::Clear() {
    byNumber.Clear();
    byText.Clear();
    asked.clear();
    ms_CashedList = RowStoreRef();
    ms_DB.reset();
    ms_InitDB = false;
}

RowStoreRef DataTable::ConvertToList(std::optional<VtSqliteReader> reader) const {
    RowStoreRef store(new RowStore(type));
    while (reader && reader->Read()) Create(*reader, *store.Get());
    return store;
}

void DataTable::Create(const VtSqliteReader& reader, RowStore& into) const {
    char* row = static_cast<char*>(into.Add());
    const int language = VtLanguage::CurrentLanguage;
    // Declared outside the try, as the message below names the column that failed.
    size_t i = 0;
    try {
        for (; i < columns.size(); ++i) {
            const Column& column = columns[i];
            // Skipped columns were selected all the same, so i counts them too and stays the
            // number of the cell. They keep their defaults, as null cells do.
            if (column.language >= 0 && column.language != language) continue;
            if (const VtSqliteCell cell(reader, int(i)); !cell.IsNull()) ReadCell(cell, column, row + column.offset);
        }
    } catch (const DataError& error) {
        throw DataError(std::string(type.name) + "." + names[i] + ", row " + std::to_string(into.list.size()) + " (" + _KeyName + "=" +
                        ValueText(*columns[0].type, row + columns[0].offset) + "): " + error.what());
    }
}

void DataTable::ReadCell(const VtSqliteCell& cell, const Column& column, void* value) {
    switch (column.kind) {
        case Kind::Bool: *static_cast<bool*>(value) = cell.GetInt32() != 0; break;
        case Kind::Float: *static_cast<float*>(value) = float(cell.GetDouble()); break;
        case Kind::Text: static_cast<Text*>(value)->assign(cell.GetText()); break;
        case Kind::Int64: *static_cast<int64_t*>(value) = ParseInt64(cell.GetText()); break;
        case Kind::List: ReadList(cell.GetText(), *column.type, value); break;
        // Writes four bytes, so an enumeration in a row class must be 32 bits wide.
        default: *static_cast<int32_t*>(value) = cell.GetInt32(); break;   // numbers and enumerations
    }
}

std::string DataTable::ToString(const void* row) const {
    std::string text = std::string(type.name) + "[";
    for (size_t i = 0; i < std::min<size_t>(columns.size(), 3); ++i)
        text += (i ? ", " : "") + names[i] + "=" + ValueText(*columns[i].type, static_cast<const char*>(row) + columns[i].offset);
    return text + "]";
}
