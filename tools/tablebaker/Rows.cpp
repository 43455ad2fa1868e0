/*
 * Turns text files into typed table rows and gathers the faults on the way, so that one run can
 * show many of them. ReadRows passes the sorted files to a single RowReader, which lets several
 * files add to the same table. Words splits a line into words, and the schema decides how each
 * becomes a cell. The reader keeps the current table and row between lines, because a row can go
 * on in the next line; EndRow completes it when another row, another head or the file's end
 * follows. References are checked last, when the rows of all files are known.
 */
#include "tablebaker/Rows.h"

#include <algorithm>
#include <charconv>
#include <fstream>
#include <optional>
#include <set>

namespace {

// Ends the reading of a line. ReadFile catches it and adds the file and line; TakeValue catches
// those of a single cell earlier, so that the rest of the line is still read.
struct Fault {
    std::string text;
};

// A blank-separated part of a line: a value such as "12", or a column's name and value, such as "IsShow=true".
struct Word {
    struct Part {
        std::string text;
        // Keeps "-" in quotes apart from a bare -, which means null, and lets ReadValue refuse
        // "12" in quotes where a number is expected.
        bool quoted = false;
    };
    std::string column;
    std::vector<Part> parts;  // one for each element of a list; otherwise a single part
    bool IsNothing() const { return parts.size() == 1 && parts[0].text == "-" && !parts[0].quoted; }
};

// Splits a line into words.
class Words {
public:
    // Keeps a view, not a copy, so the line must outlive this object. The words it returns own
    // their text.
    explicit Words(std::string_view rest) : rest(rest) {}

    // For example, A=1,2 "b c" gives a word for column A with the parts 1 and 2, then a word
    // without a column whose part is b c.
    std::vector<Word> ReadAll() {
        std::vector<Word> words;
        while (SkipBlanks()) {
            Word word;
            size_t name = 0;
            while (name < rest.size() && (std::isalnum(uint8_t(rest[name])) || rest[name] == '_')) ++name;
            // The name must touch the '='. A value in quotes, such as "a=b", starts with a quote
            // and so is never split here.
            if (name > 0 && name < rest.size() && rest[name] == '=') {
                word.column = rest.substr(0, name);
                rest.remove_prefix(name + 1);
            }
            // At least one part is read, so "A=" gives one empty part, and "1," gives the part 1
            // and an empty one.
            do word.parts.push_back(ReadPart());
            while (Take(','));
            // A part without quotes ends at a blank, a comma or the line's end, so other signs can
            // stand here only behind a closing quote, as in "a"b.
            if (!rest.empty() && !IsBlank(rest[0])) throw Fault{"there is no blank behind a quote"};
            words.push_back(std::move(word));
        }
        return words;
    }

private:
    // '\r' counts as a blank so that lines ending in "\r\n" read the same as others.
    static bool IsBlank(char c) { return c == ' ' || c == '\t' || c == '\r'; }
    bool Take(char sign) {
        if (!rest.starts_with(sign)) return false;
        rest.remove_prefix(1);
        return true;
    }
    // Returns false at the end of the line or at a comment.
    bool SkipBlanks() {
        while (!rest.empty() && IsBlank(rest[0])) rest.remove_prefix(1);
        // A '#' starts a comment only where a word could start, and only if a blank or the line's
        // end follows. "#5" is a value.
        return !rest.empty() && !(rest[0] == '#' && (rest.size() == 1 || IsBlank(rest[1])));
    }
    Word::Part ReadPart() {
        Word::Part part;
        part.quoted = Take('"');
        while (!rest.empty() && (part.quoted ? rest[0] != '"' : !IsBlank(rest[0]) && rest[0] != ',')) {
            // In quotes, \n becomes a line break, and any other sign behind a backslash stands for
            // itself, such as \" or \\. Without quotes a backslash is an ordinary sign.
            if (part.quoted && Take('\\')) {
                // A backslash at the line's end has nothing to escape. The missing closing quote
                // is then reported below.
                if (rest.empty()) break;
                part.text += rest[0] == 'n' ? '\n' : rest[0];
            } else {
                part.text += rest[0];
            }
            rest.remove_prefix(1);
        }
        if (part.quoted && !Take('"')) throw Fault{"a text in quotes has no end"};
        return part;
    }

    std::string_view rest;
};

// Reads a number only if it fills the whole text and fits T: "12a", an empty text, and 3000000000
// as an int32_t all give nullopt.
template <class T>
std::optional<T> ReadNumber(const std::string& text) {
    T number{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return number;
}

// Reads files one after another with ReadFile, then compares their rows with Check. The fields
// about the current table and row carry over from line to line, but not from file to file.
class RowReader {
public:
    explicit RowReader(const Schema& schema) : schema(schema) {}

    std::map<std::string, std::vector<TableRow>> rows;
    std::string faults;

    void ReadFile(const std::filesystem::path& path) {
        file = "content/tables/" + path.filename().string();
        line = 0;
        hasHead = false;
        table = nullptr;
        row = nullptr;
        std::ifstream stream(path);
        if (!stream) return Report("the file can't be read");
        for (std::string text; std::getline(stream, text);) {
            ++line;
            // An empty line has no first sign, so the search gives npos and the minimum makes it
            // 0. Only spaces count: a line that starts with a tab has indent 0 and is taken for a
            // head.
            const size_t indent = std::min(text.find_first_not_of(' '), text.size());
            try {
                const std::vector<Word> words = Words(text).ReadAll();
                // Blank lines and comments are skipped before the indent is looked at, so they may
                // stand anywhere.
                if (words.empty()) continue;
                if (indent == 0)
                    ReadHead(words);
                else if (!table && !hasHead)
                    throw Fault{"expected a line 'table' above"};
                else if (indent == 2)
                    ReadRow(words);
                else if (indent == 4)
                    row ? ReadCells(words) : ReadHeadCells(words, 0);
                else
                    throw Fault{"rows stand two blanks in, and what is added to them four"};
            } catch (const Fault& fault) {
                Report(fault.text);
            }
        }
        // The last row has no line behind it that would complete it.
        EndRow();
    }

    // Reports rows that have the same key, and references to rows that don't exist.
    void Check() {
        // For each table, its keys and the first row that has each. The pointers stay valid
        // because no rows are added any more.
        std::map<std::string, std::map<Cell, const TableRow*>> keys;
        for (const auto& [name, all] : rows) {
            const SchemaRecord& of = *schema.FindTable(name);
            for (const TableRow& entry : all) {
                // emplace keeps an entry that exists already. If two rows have the key 7, the
                // second gets the first one's address here and is reported; a grouped table may
                // repeat its keys.
                const TableRow& first = *keys[name].emplace(entry.cells[0], &entry).first->second;
                if (&first == &entry || of.grouped) continue;
                ReportAt(entry, name, of.members[0].name,
                         "there is such a row already, at " + first.file + ":" + std::to_string(first.line));
            }
        }
        for (const auto& [name, all] : rows) {
            const SchemaRecord& of = *schema.FindTable(name);
            for (size_t i = 0; i < of.members.size(); ++i) {
                const std::string& target = of.members[i].of;
                // `of` can also name an enum, as in ReadValue, so a name that isn't a table's is
                // no reference to check.
                if (!schema.FindTable(target)) continue;
                for (const TableRow& entry : all)
                    for (int64_t number : NumbersOf(entry.cells[i]))
                        if (number > 0 && !keys[target].contains(number))
                            ReportAt(entry, name, of.members[i].name,
                                     "there is no " + target + " " + std::to_string(number));
            }
        }
    }

private:
    using Columns = std::vector<int>;  // column indices; a translated text has several, such as Name_Kor and Name_Eng

    // Doesn't throw, so reading goes on after it. ReadRows takes an empty `faults` as success.
    void Report(const std::string& text) {
        faults += (faults.empty() ? "" : "\n") + file + ":" + std::to_string(line) + ": " + text;
    }
    void ReportAt(const TableRow& entry, const std::string& name, const std::string& column, const std::string& text) {
        file = entry.file;
        line = entry.line;
        Report(name + " " + KeyOf(entry) + ", " + column + ": " + text);
    }
    static std::string KeyOf(const TableRow& entry) {
        if (auto* number = std::get_if<int64_t>(&entry.cells[0])) return std::to_string(*number);
        auto* text = std::get_if<std::string>(&entry.cells[0]);
        return text ? *text : "without a key";
    }
    // Returns the numbers to look up as keys: one for a number, several for a list, none for a
    // null cell.
    static std::vector<int64_t> NumbersOf(const Cell& cell) {
        if (auto* number = std::get_if<int64_t>(&cell)) return {*number};
        std::vector<int64_t> numbers;
        if (auto* list = std::get_if<std::string>(&cell))
            for (size_t from = 0; from <= list->size();) {
                // For "3|5" the ends are 1 and 3: find gives npos for the last number, and the
                // minimum turns that into the length. `from` then becomes 4 and ends the loop.
                const size_t end = std::min(list->find('|', from), list->size());
                numbers.push_back(*ReadNumber<int64_t>(list->substr(from, end - from)));
                from = end + 1;
            }
        return numbers;
    }

    // Reads the head of a table, such as "table ShopGoods  ShopItemId ItemId  IsShow=true".
    void ReadHead(const std::vector<Word>& words) {
        // Must come before `table` and `common` change, because the previous row is completed with
        // them.
        EndRow();
        // Set before the head is checked. After a faulty head, `table` stays null and its rows are
        // skipped quietly, instead of each being reported for a missing head.
        hasHead = true;
        table = nullptr;
        if (words[0].parts[0].text != "table" || words.size() < 2)
            throw Fault{"expected 'table' and its name, or a row two blanks in"};
        const std::string& name = words[1].parts[0].text;
        table = schema.FindTable(name);
        if (!table) throw Fault{"there is no table '" + name + "'"};
        following.clear();
        common.assign(table->members.size(), std::nullopt);
        ReadHeadCells(words, 2);
    }

    // Reads words of a table's head. A word such as "IsShow=true" sets a default for all rows. Any other word names a
    // column.
    void ReadHeadCells(const std::vector<Word>& words, size_t at) {
        // In the head "table ShopGoods  ShopItemId ItemId  IsShow=true", the first two columns go
        // to `following` and the last sets a value in `common`.
        if (!table) return;  // the fault in the table's head has been reported
        while (at < words.size()) {
            if (words[at].column.empty())
                following.push_back(Find(words[at++].parts[0].text));
            else
                TakeValue(Find(words[at].column), words, at, common);
        }
    }

    void ReadRow(const std::vector<Word>& words) {
        EndRow();
        if (!table) return;  // the fault in the table's head has been reported
        given.assign(table->members.size(), std::nullopt);
        // The pointer stays valid until the table gets another row, which happens only here, after
        // EndRow has let go of it.
        row = &rows[table->name].emplace_back();
        row->file = file;
        row->line = line;
        next = 0;
        ReadCells(words);
    }

    // Reads a row's cells. A cell such as "IsShow=true" names its column. The cells without a name belong to the
    // columns that the table's head lists, in the same order.
    void ReadCells(const std::vector<Word>& words) {
        for (size_t at = 0; at < words.size();) {
            const bool isNamed = !words[at].column.empty();
            if (!isNamed && next == following.size())
                throw Fault{"'" + words[at].parts[0].text + "' is one cell too many"};
            TakeValue(isNamed ? Find(words[at].column) : following[next++], words, at, given);
        }
    }

    // Completes the current row. Missing cells get the values from the table's head.
    void EndRow() {
        if (!row) return;
        const std::vector<SchemaMember>& columns = table->members;
        for (size_t i = 0; i < columns.size(); ++i) {
            // A cell written as - counts as given, though it holds null, and so overrides the
            // head's value. Each column gets one cell, which makes the positions in `cells` match
            // the schema's members.
            const std::optional<Cell>& cell = given[i] ? given[i] : common[i];
            row->cells.push_back(cell ? *cell : Cell());
        }
        // The key must stand in the row itself. A value from the head would give the same key to
        // all rows, and index 0 is the null that - gives.
        if (!given[0] || given[0]->index() == 0) ReportAt(*row, table->name, columns[0].name, "the row needs a key");
        row = nullptr;
    }

    // A column with exactly this name wins. Otherwise the language columns are returned in the
    // order Kor, Eng, Jpn, whatever their order in the schema; languages that the table lacks are
    // left out.
    Columns Find(const std::string& name) const {
        Columns found;
        for (const char* ending : {"", "_Kor", "_Eng", "_Jpn"}) {
            for (size_t i = 0; i < table->members.size(); ++i)
                if (table->members[i].name == name + ending) found.push_back(int(i));
            if (*ending == 0 && !found.empty()) return found;
        }
        if (found.empty()) throw Fault{table->name + " has no column '" + name + "'"};
        return found;
    }

    // Reads one value from a line. For a translated text, `columns` holds the column of each language.
    void TakeValue(const Columns& columns, const std::vector<Word>& words, size_t& at,
                   std::vector<std::optional<Cell>>& to) {
        const bool isNothing = words[at].IsNothing();
        for (size_t i = 0; i < columns.size(); ++i) {
            const SchemaMember& column = table->members[size_t(columns[i])];
            std::optional<Cell>& cell = to[size_t(columns[i])];
            if (cell) throw Fault{column.name + " stands twice in the row"};
            if (isNothing) {
                cell = Cell();
                continue;
            }
            // The further languages must follow as words without a name; a named word starts
            // another cell.
            if (at == words.size() || (i > 0 && !words[at].column.empty()))
                throw Fault{"the text for " + column.name + " is missing"};
            try {
                // `at` moves on before ReadCell can throw, so the handler finds the faulty word at
                // `at - 1`.
                cell = ReadCell(column, words[at++]);
            } catch (const Fault& fault) {
                // The key is named only for a row, not for a head's values, and only once its cell
                // has been read.
                const std::string key = to[0] && &to == &given ? " " + KeyOf({{*to[0]}, {}, 0}) : "";
                Report(table->name + key + ", " + column.name + ": " + fault.text);
                // Keeps the faulty text. If it is the row's key, later messages use it to name the row.
                cell = words[at - 1].parts[0].text;
            }
        }
        if (isNothing) ++at;
    }

    // A list becomes one text with '|' between its elements, so 3,5 is stored as "3|5".
    Cell ReadCell(const SchemaMember& column, const Word& word) const {
        if (column.type.kind != SchemaType::List) {
            if (word.parts.size() > 1)
                throw Fault{"expected one value, found a list; a text with commas stands in quotes"};
            return ReadValue(column.type, column.of, word.parts[0]);
        }
        std::string list;
        for (const Word::Part& part : word.parts) {
            const Cell value = ReadValue(column.type.parts[0], column.of, part);
            if (&part != &word.parts[0]) list += '|';
            // Truth values and enum names go into the list as their numbers: true,false becomes
            // "1|0". Other elements keep the text as written, so a decimal number isn't formatted
            // anew.
            if (auto* number = std::get_if<int64_t>(&value))
                list += std::to_string(*number);
            else
                list += part.text;
            if (part.text.find('|') != part.text.npos) throw Fault{"texts in lists can't hold '|'"};
        }
        return list;
    }

    // Checks a value against its type. Text may stand with or without quotes, other types only
    // without.
    Cell ReadValue(const SchemaType& type, const std::string& of, const Word::Part& part) const {
        const std::string& text = part.text;
        if (type.kind == SchemaType::Text) return text;
        if (part.quoted) throw Fault{"expected no text, found \"" + text + "\""};
        switch (type.kind) {
            case SchemaType::Bool:
                if (text == "true" || text == "false") return int64_t(text == "true");
                throw Fault{"expected true or false, found '" + text + "'"};
            case SchemaType::Float:
                if (auto number = ReadNumber<double>(text)) return *number;
                throw Fault{"expected a number, found '" + text + "'"};
            case SchemaType::Int64:
                // The number is only checked; the cell keeps the text, to fit the TEXT column that
                // Main.cpp makes for Int64.
                if (ReadNumber<int64_t>(text)) return text;
                throw Fault{"expected a whole number, found '" + text + "'"};
            case SchemaType::Enum:
                return FindValue(*schema.FindEnum(type.name), text);
            default:
                break;
        }
        // The value must fit 32 bits, though cells hold 64. A number is tried first, so a column
        // whose `of` names an enum takes both numbers and names, and a number needn't belong to
        // the enum.
        if (auto number = ReadNumber<int32_t>(text)) return int64_t(*number);
        if (const SchemaEnum* names = schema.FindEnum(of)) return FindValue(*names, text);
        throw Fault{"expected a whole number, found '" + text + "'"};
    }

    static int64_t FindValue(const SchemaEnum& names, const std::string& text) {
        for (const SchemaConstant& value : names.values)
            if (value.name == text) return value.value;
        throw Fault{names.name + " has no '" + text + "'; its names stand in schema/" + names.place.file + ".txt"};
    }

    const Schema& schema;
    std::string file;
    int line = 0;
    bool hasHead = false;
    const SchemaRecord* table = nullptr;
    std::vector<Columns> following;           // the columns that each row gives, in this order
    size_t next = 0;                          // the next column to read, as an index in `following`
    // Here and in `given`, an empty optional means that nothing was written, while a null cell
    // inside means that - was.
    std::vector<std::optional<Cell>> common;  // the values that all rows share
    std::vector<std::optional<Cell>> given;   // the values read so far from the current row
    TableRow* row = nullptr;
};

}  // namespace

std::map<std::string, std::vector<TableRow>> ReadRows(const Schema& schema, const std::filesystem::path& folder) {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    // The order in which a directory lists its files isn't fixed. Sorting makes the order of the
    // rows, and so the output, repeatable.
    std::sort(files.begin(), files.end());
    RowReader reader(schema);
    for (const auto& path : files) reader.ReadFile(path);
    // Check relies on cells that fit their columns. After a fault a cell may hold the faulty text
    // instead, and rows under a faulty head are missing, which would cause misleading reports.
    if (reader.faults.empty()) reader.Check();
    if (!reader.faults.empty()) throw RowError(reader.faults);
    // A member isn't moved on return by itself; without std::move all rows would be copied.
    return std::move(reader.rows);
}
