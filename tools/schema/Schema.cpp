/*
 * Turns the text files of a schema folder into enumerations, records and tables, and checks that
 * these fit together. SchemaReader takes a file line by line, cuts off the comment and hands the
 * remainder to Line, which picks it apart from left to right and throws a Fault where the text
 * doesn't fit. Faults are caught per line and collected, so a single run reports the problems of
 * many lines and files. Names are looked up only in Check, after the last file, so a declaration
 * may use another that comes later. Schema::Read runs both steps and throws the collected faults
 * as one SchemaError.
 */
#include "schema/Schema.h"

#include <algorithm>
#include <cctype>
#include <charconv>
#include <fstream>
#include <optional>
#include <set>
#include <string_view>

namespace {

// A type name that isn't listed here counts as a record until SchemaReader::Resolve looks it up.
const std::map<std::string_view, SchemaType::Kind> PLAIN_TYPES = {
    {"bool", SchemaType::Bool},   {"flag", SchemaType::Bool},   {"int", SchemaType::Int},
    {"int64", SchemaType::Int64}, {"float", SchemaType::Float}, {"text", SchemaType::Text},
    {"date", SchemaType::Date},   {"json", SchemaType::Json},   {"double", SchemaType::Double},
};

const std::map<std::string_view, SchemaRecord::Kind> RECORD_WORDS = {
    {"record", SchemaRecord::Record}, {"request", SchemaRecord::Request}, {"reply", SchemaRecord::Reply},
    {"push", SchemaRecord::Push},     {"chat", SchemaRecord::Chat},       {"table", SchemaRecord::Table},
};

// Carries no place, since Line doesn't know where its text stands. ReadFile catches it and adds
// file and line.
struct Fault {
    std::string text;
};

// Reads the parts of a line from left to right.
class Line {
public:
    explicit Line(std::string_view rest) : rest(rest) { SkipBlanks(); }

    bool AtEnd() const { return rest.empty(); }
    bool StartsWith(char sign) const { return rest.starts_with(sign); }
    // Compares only the beginning of the text, so Take("unsent") also accepts "unsentx" and leaves
    // "x", which ExpectEnd then reports. If the sign doesn't match, nothing is consumed, so
    // callers can try one sign after another.
    bool Take(std::string_view sign) {
        if (!rest.starts_with(sign)) return false;
        rest.remove_prefix(sign.size());
        SkipBlanks();
        return true;
    }
    void Expect(std::string_view sign) {
        if (!Take(sign)) throw Fault{"expected '" + std::string(sign) + "' " + Here()};
    }
    // Reads a name that consists of letters, digits, '_' and '.'.
    std::string Word() {
        size_t length = 0;
        // The cast matters because std::isalnum is undefined for negative values, which a char
        // outside ASCII can have.
        while (length < rest.size() &&
               (std::isalnum(uint8_t(rest[length])) || rest[length] == '_' || rest[length] == '.'))
            ++length;
        if (length == 0) throw Fault{"expected a name " + Here()};
        return TakeFirst(length);
    }
    // There is no escape sign, so the text ends at the next quote. Expect skips blanks after the
    // opening quote, so they aren't part of the result, while blanks before the closing quote are.
    std::string Quoted() {
        Expect("\"");
        size_t length = rest.find('"');
        if (length == std::string_view::npos) throw Fault{"the text in quotes has no end"};
        std::string text = TakeFirst(length);
        Expect("\"");
        return text;
    }
    int64_t Number() {
        int64_t number = 0;
        // from_chars accepts a minus but no plus, and a number beyond 64 bits is an error too. It
        // stops at the first other character: "5x" gives 5 and leaves "x" to ExpectEnd.
        auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), number);
        if (error != std::errc()) throw Fault{"expected a whole number " + Here()};
        TakeFirst(size_t(end - rest.data()));
        return number;
    }
    std::string Rest() {
        if (AtEnd()) throw Fault{"expected a value at the end of the line"};
        return TakeFirst(rest.size());
    }
    void ExpectEnd() const {
        if (!AtEnd()) throw Fault{"unexpected '" + std::string(rest) + "'"};
    }

private:
    std::string Here() const { return AtEnd() ? "at the end of the line" : "before '" + std::string(rest) + "'"; }
    std::string TakeFirst(size_t length) {
        std::string taken(rest.substr(0, length));
        rest.remove_prefix(length);
        SkipBlanks();
        return taken;
    }
    // If only blanks are left, find_first_not_of returns npos, and std::min turns that into the
    // whole length. '\r' counts as a blank so that files with Windows line ends read the same.
    void SkipBlanks() { rest.remove_prefix(std::min(rest.find_first_not_of(" \t\r"), rest.size())); }

    // Begins with a non-blank character or is empty: the constructor and whatever consumes text
    // skip blanks afterwards. It is a view, so the string read from the file must outlive the
    // Line.
    std::string_view rest;
};

std::string_view Trimmed(std::string_view text) {
    size_t first = text.find_first_not_of(" \t\r"), last = text.find_last_not_of(" \t\r");
    return first == std::string_view::npos ? std::string_view() : text.substr(first, last - first + 1);
}

// Cuts off the comment at the end of a line, and returns the comment. A '#' inside quotes is text.
std::string_view CutComment(std::string_view& line) {
    // Flips at each quote. After a quote without an end, a '#' stays in the line, and the parser
    // sees it as text.
    bool quoted = false;
    for (size_t i = 0; i < line.size(); ++i) {
        if (line[i] == '"') quoted = !quoted;
        if (line[i] != '#' || quoted) continue;
        std::string_view comment = Trimmed(line.substr(i + 1));
        line = line.substr(0, i);
        return comment;
    }
    return {};
}

// Calls itself for the parts of a type, then wraps the result in a List for each "[]" that
// follows. "{int: text[]}[]" becomes a List whose part is a Dict with the parts Int and List of
// Text.
SchemaType ReadType(Line& line) {
    SchemaType type;
    if (line.Take("{")) {
        type.kind = SchemaType::Dict;
        type.parts.push_back(ReadType(line));
        line.Expect(":");
        type.parts.push_back(ReadType(line));
        line.Expect("}");
    } else {
        type.name = line.Word();
        auto plain = PLAIN_TYPES.find(type.name);
        if (type.name == "ModifiedInfo") {
            type.kind = SchemaType::ModifiedInfo;
            line.Expect("<");
            type.parts.push_back(ReadType(line));
            line.Expect(",");
            type.parts.push_back(ReadType(line));
            line.Expect(">");
        } else {
            // Enumerations are stored as Record too at this point, because their files may not
            // have been read yet. Resolve corrects the kind.
            type.kind = plain == PLAIN_TYPES.end() ? SchemaType::Record : plain->second;
        }
    }
    while (line.Take("[]")) type = SchemaType{SchemaType::List, {}, {std::move(type)}};
    return type;
}

}  // namespace

// Splits a start value such as "{pos {x 5}}" at its first blank. Here the blank is at 4 and the
// size is 11, so the name is "pos" and the value is the 5 characters from position 5, "{x 5}",
// which can be split again. Text of another form gives two empty strings.
std::pair<std::string, std::string> SplitRecordStart(const std::string& start) {
    const size_t blank = start.find(' ');
    if (!start.starts_with('{') || !start.ends_with('}') || blank == std::string::npos) return {};
    return {start.substr(1, blank - 1), start.substr(blank + 1, start.size() - blank - 2)};
}

// Reads the files one by one, then checks how the declarations refer to each other.
class SchemaReader {
public:
    Schema schema;
    std::string faults;

    void ReadFile(const std::filesystem::path& path, const std::string& file) {
        std::ifstream stream(path);
        if (!stream) return Report({file, 0}, "cannot be read");
        current = Nothing;
        SchemaPlace place{file, 0};
        std::string text, comment;
        std::string& opening = schema.files[file];
        bool atTop = true;
        // Unindented comment lines gather in `comment` and go to the declaration directly below
        // them. An empty line ends that: until the first declaration the gathered text joins the
        // opening of the file, later it is dropped. An empty line or an unindented comment also
        // closes the current declaration, while an indented comment inside one is skipped.
        while (std::getline(stream, text)) {
            ++place.line;
            std::string_view line = text;
            // `remark` points into `text`, which the next getline overwrites, so whatever keeps it
            // has to copy it.
            std::string_view remark = CutComment(line);
            // Has to be found before Trimmed removes the blanks, because indentation alone tells a
            // member from a new declaration.
            bool indented = line.starts_with(' ') || line.starts_with('\t');
            line = Trimmed(line);
            try {
                if (!line.empty() && !indented) {
                    ReadHead(Line(line), std::move(comment), remark, place);
                    // A string that was moved from has unspecified contents, so it is emptied
                    // before the next comment is gathered.
                    comment.clear();
                    atTop = false;
                } else if (!line.empty()) {
                    ReadInside(Line(line), remark, place);
                } else if (!remark.empty() && (current == Nothing || !indented)) {
                    current = Nothing;
                    comment.append(comment.empty() ? "" : "\n").append(remark);
                } else if (remark.empty()) {
                    if (atTop) opening.append(opening.empty() || comment.empty() ? "" : "\n").append(comment);
                    comment.clear();
                    current = Nothing;
                }
            } catch (const Fault& fault) {
                // Drops the remainder of this line only, and reading goes on with the next.
                Report(place, fault.text);
            }
        }
    }

    // The order matters: the steps below look names up in the indexes, and CheckRecord follows
    // bases that FindBase must have filled in for all records first.
    void Check() {
        Index(schema.enums, schema.enumsByName);
        Index(schema.records, schema.recordsByName);
        Index(schema.tables, schema.tablesByName);
        for (const SchemaEnum& entry : schema.enums) {
            if (schema.recordsByName.contains(entry.name)) Report(entry.place, "'" + entry.name + "' is also a record");
            // An enumeration with a dot belongs to the record before the first dot: "Hero.Rank"
            // needs a record "Hero".
            size_t dot = entry.name.find('.');
            if (dot != std::string::npos && !schema.recordsByName.contains(entry.name.substr(0, dot)))
                Report(entry.place, "there is no record '" + entry.name.substr(0, dot) + "'");
            std::set<std::string> names;
            for (const SchemaConstant& value : entry.values)
                if (!names.insert(value.name).second)
                    Report({entry.place.file, value.line}, "'" + value.name + "' stands twice in " + entry.name);
        }
        for (SchemaRecord& record : schema.records) FindBase(record);
        for (SchemaRecord& record : schema.records) CheckRecord(record);
        for (SchemaRecord& table : schema.tables) CheckTable(table);
    }

private:
    // Which declaration an indented line belongs to. InEnum, InRecord and InTable are set only
    // after an entry was added, so ReadInside can rely on back().
    enum { Nothing, InEnum, InRecord, InTable, InFaulty } current = Nothing;

    void Report(const SchemaPlace& place, const std::string& text) {
        if (!faults.empty()) faults += '\n';
        faults += "schema/" + place.file + ".txt:" + std::to_string(place.line) + ": " + text;
    }

    void ReadHead(Line line, std::string comment, std::string_view remark, const SchemaPlace& place) {
        current = InFaulty;  // ReadInside skips the lines below a faulty declaration
        std::string word = line.Word();
        // The folder decides which words fit: "enums/" takes only "enum" and "tables/" only
        // "table". Elsewhere everything but "table" passes, so an "enum" in "messages/" is fine:
        // both sides of the comparison are false.
        bool fits =
            place.file.starts_with("enums/") ? word == "enum" : (word == "table") == place.file.starts_with("tables/");
        if (!fits && (word == "enum" || RECORD_WORDS.contains(word)))
            throw Fault{"'" + word + "' does not belong into " + place.file.substr(0, place.file.find('/')) + "/"};
        if (!remark.empty()) comment.append(comment.empty() ? "" : "\n").append(remark);
        if (word == "enum") {
            // Added before ExpectEnd can throw, so surplus text at the end of the line doesn't
            // cause further faults in the lines below or wherever the name is used.
            schema.enums.push_back({line.Word(), std::move(comment), {}, place});
            current = InEnum;
            return line.ExpectEnd();
        }
        auto kind = RECORD_WORDS.find(word);
        if (kind == RECORD_WORDS.end()) throw Fault{"unknown word '" + word + "'"};
        SchemaRecord record;
        record.kind = kind->second;
        record.name = line.Word();
        record.comment = std::move(comment);
        record.place = place;
        if (line.Take(":")) record.base = line.Word();
        // Accepts a name alone, or one followed by an optional address in quotes, "->" and the
        // reply, with "unsent" after or instead of the reply.
        if (record.kind == SchemaRecord::Request) {
            if (!line.AtEnd() && !line.Take("->")) {
                record.url = line.Quoted();
                line.Expect("->");
            }
            if (!line.AtEnd()) record.reply = line.Word();
            // Word can't tell a reply's name from the keyword, so "-> unsent" first lands in
            // `reply` and is moved to the flag here.
            if (record.reply == "unsent") record.reply.clear(), record.unsent = true;
            if (line.Take("unsent")) record.unsent = true;
        }
        record.paid = record.kind == SchemaRecord::Reply && line.Take("paid");
        bool isTable = record.kind == SchemaRecord::Table;
        record.grouped = isTable && line.Take("grouped");
        current = isTable ? InTable : InRecord;
        (isTable ? schema.tables : schema.records).push_back(std::move(record));
        line.ExpectEnd();
    }

    void ReadInside(Line line, std::string_view remark, const SchemaPlace& place) {
        if (current == InFaulty) return;
        if (current == Nothing) throw Fault{"an indented line without a declaration above it"};
        if (current == InEnum) {
            std::vector<SchemaConstant>& values = schema.enums.back().values;
            // A value without a number is one more than the value before it, and the first is 0:
            // the lines "A", "B 5", "C" give 0, 5 and 6.
            SchemaConstant value{line.Word(), values.empty() ? 0 : values.back().value + 1, std::string(remark), 0,
                                 place.line};
            if (!line.AtEnd()) value.value = line.Number();
            // Also catches counting on: the value after 2147483647 would be 2147483648, which the
            // cast changes.
            if (value.value != int32_t(value.value)) throw Fault{"the value has more than 32 bits"};
            line.ExpectEnd();
            values.push_back(std::move(value));
            return;
        }
        SchemaRecord& record = current == InTable ? schema.tables.back() : schema.records.back();
        std::string name = line.Word();
        if (name == "const" && current == InRecord) {
            // Braces evaluate from left to right, so the name is read before the number. The count
            // of members so far records where the constant stands among them.
            SchemaConstant constant{line.Word(), line.Number(), std::string(remark), record.members.size(), place.line};
            line.ExpectEnd();
            record.constants.push_back(std::move(constant));
            return;
        }
        SchemaMember member{name, ReadType(line), std::string(remark), place.line};
        // The blank in "of " keeps a longer word that begins with "of" from being taken for the
        // keyword.
        if (current == InTable && line.Take("of ")) member.of = line.Word();
        if (current == InTable && line.StartsWith('"')) member.title = line.Quoted();
        // Takes everything to the end of the line, since a start value such as "{x 5}" contains
        // blanks.
        if (current == InRecord && line.Take("=")) member.start = line.Rest();
        record.members.push_back(std::move(member));
        line.ExpectEnd();
    }

    // Maps names to positions in the vector, so entries must not be added, removed or reordered
    // afterwards. For a name declared twice the first entry stays, and the later one is reported.
    template <class T>
    void Index(std::vector<T>& all, std::map<std::string, size_t>& byName) {
        for (size_t i = 0; i < all.size(); ++i) {
            auto [old, added] = byName.emplace(all[i].name, i);
            if (added) continue;
            const SchemaPlace& first = all[old->second].place;
            Report(all[i].place, "'" + all[i].name + "' is declared already, in schema/" + first.file +
                                     ".txt:" + std::to_string(first.line));
        }
    }

    // Finds out which names in a type are enumerations and which are records.
    void Resolve(SchemaType& type, const SchemaPlace& place) {
        // The parts come first, because the checks below need their final kinds, for example
        // whether a key is an enumeration.
        for (SchemaType& part : type.parts) Resolve(part, place);
        if (type.kind == SchemaType::Record) {
            if (schema.enumsByName.contains(type.name))
                type.kind = SchemaType::Enum;
            else if (!schema.recordsByName.contains(type.name))
                Report(place, "unknown type '" + type.name + "'");
        }
        if (type.kind == SchemaType::List && type.parts[0].kind == SchemaType::Bool)
            Report(place, "a list of flags is written as int[]");
        if (type.kind != SchemaType::Dict && type.kind != SchemaType::ModifiedInfo) return;
        SchemaType::Kind key = type.parts[0].kind;
        // An unknown key type was reported while its part was resolved. This keeps it from being
        // reported again as an unsuitable key.
        bool isUnknown = key == SchemaType::Record && !schema.recordsByName.contains(type.parts[0].name);
        if (key != SchemaType::Int && key != SchemaType::Int64 && key != SchemaType::Text && key != SchemaType::Enum &&
            !isUnknown)
            Report(place, "a key is an int, an int64, a text or an enumeration");
    }

    // Fills in a message's base if the schema doesn't name one.
    void FindBase(SchemaRecord& record) {
        // These default bases must exist as records. Req_Nimbo itself has to be declared with
        // "record" or with a base of its own: as a plain "request" it would become its own base,
        // which CheckRecord reports as a ring.
        if (record.base.empty() && record.kind == SchemaRecord::Request) record.base = "Req_Nimbo";
        if (record.base.empty() && record.kind == SchemaRecord::Reply) record.base = "Res_Nimbo";
        if (record.base.empty() && record.kind == SchemaRecord::Push) record.base = "Gsm_Nimbo";
        if (record.base.empty() && record.kind == SchemaRecord::Chat)
            record.base = record.name.ends_with("2Csm") ? "Common2Csm" : "CommonCsm";
        if (record.base.empty() || schema.recordsByName.contains(record.base)) return;
        Report(record.place, "the base '" + record.base + "' does not exist");
        record.base.clear();
    }

    void CheckRecord(SchemaRecord& record) {
        if (!record.reply.empty() && !schema.recordsByName.contains(record.reply))
            Report(record.place, "the reply '" + record.reply + "' does not exist");
        std::set<std::string> names, above;
        for (const SchemaRecord* base = schema.FindRecord(record.base); base; base = schema.FindRecord(base->base)) {
            // Finds rings through this record and rings further up. Clearing the base breaks the
            // ring: if A and B are each other's base, checking A reports it and clears A's base,
            // so the walk from B ends at A.
            if (base == &record || !above.insert(base->name).second) {
                Report(record.place, "the bases of '" + record.name + "' form a ring");
                record.base.clear();
                break;
            }
            for (const SchemaMember& member : base->members) names.insert(member.name);
        }
        // The members' names from all bases go along, so a member or constant that repeats an
        // inherited name is reported as well.
        CheckMembers(record, std::move(names));
    }

    void CheckTable(SchemaRecord& table) {
        CheckMembers(table, {});
        if (table.members.empty()) return Report(table.place, "the table has no columns");
        SchemaType::Kind key = table.members[0].type.kind;
        if (key != SchemaType::Int && key != SchemaType::Text && key != SchemaType::Enum)
            Report({table.place.file, table.members[0].line}, "the key column is an int or a text");
        for (const SchemaMember& column : table.members) {
            if (column.title.empty() != table.members[0].title.empty())
                Report({table.place.file, column.line}, "either all columns have titles or none");
            // A list column is judged by what it holds, so "int[]" passes like "int", and 'of'
            // works for both.
            const SchemaType& type = column.type.kind == SchemaType::List ? column.type.parts[0] : column.type;
            // Depends on the order of SchemaType::Kind: kinds declared after Enum are refused as a
            // group, the others by name. Take care when adding or moving a kind.
            if (type.kind > SchemaType::Enum || type.kind == SchemaType::Double || type.kind == SchemaType::Date ||
                type.kind == SchemaType::Json)
                Report({table.place.file, column.line}, "no column holds such values");
            if (column.of.empty()) continue;
            if (type.kind != SchemaType::Int)
                Report({table.place.file, column.line}, "only numbers are 'of' something");
            if (!schema.enumsByName.contains(column.of) && !schema.tablesByName.contains(column.of))
                Report({table.place.file, column.line}, "there is no enumeration or table '" + column.of + "'");
        }
    }

    // Whether a text can be the default value of a type.
    bool CanStartAs(const SchemaType& type, const std::string& start) const {
        switch (type.kind) {
            case SchemaType::Bool:
                return start == "true";
            case SchemaType::Int:
            case SchemaType::Int64:
                // The bool serves as the position to search from: 1 skips the minus of "-12", and
                // 0 checks all of "12".
                return start.find_first_not_of("0123456789", start.starts_with('-')) == std::string::npos;
            case SchemaType::Text:
                return start.size() >= 2 && start.front() == '"' && start.back() == '"';
            case SchemaType::Date:
                return start == "now" || start == "epoch";
            case SchemaType::Enum:
                // FindEnum can't return null here, because a type becomes an Enum only once its
                // name was found among the enumerations.
                return std::ranges::count(schema.FindEnum(type.name)->values, start, &SchemaConstant::name) > 0;
            case SchemaType::List:
            case SchemaType::Dict:
                return start == "empty";
            case SchemaType::Record: {
                const auto [name, value] = SplitRecordStart(start);
                const SchemaRecord* record = schema.FindRecord(type.name);
                // A record starts as "empty" or with one of its own members set, as in "{x 5}".
                // The value is checked against that member's type, and as it is shorter than the
                // whole, the recursion ends.
                return start == "empty" || (record && std::ranges::any_of(record->members, [&](SchemaMember member) {
                                                // This record may come later in CheckRecord's round,
                                                // with enumerations still marked as Record. The kind
                                                // is therefore corrected here, on a copy of the
                                                // member.
                                                if (schema.FindEnum(member.type.name))
                                                    member.type.kind = SchemaType::Enum;
                                                return member.name == name && CanStartAs(member.type, value);
                                            }));
            }
            // Float, Double, Json and ModifiedInfo end up here, so members of these types can't
            // have a start value.
            default:
                return false;
        }
    }

    // `names` holds the names already taken. Members and constants share it, so a constant can't
    // be called like a member either. Resolve must run before CanStartAs, which goes by the final
    // kind.
    void CheckMembers(SchemaRecord& record, std::set<std::string> names) {
        for (SchemaMember& member : record.members) {
            SchemaPlace place{record.place.file, member.line};
            Resolve(member.type, place);
            if (!member.start.empty() && !CanStartAs(member.type, member.start))
                Report(place, "'" + member.name + "' can't start as " + member.start);
            if (!names.insert(member.name).second)
                Report(place, "'" + member.name + "' stands twice in " + record.name);
        }
        for (const SchemaConstant& constant : record.constants)
            if (!names.insert(constant.name).second)
                Report({record.place.file, constant.line}, "'" + constant.name + "' stands twice in " + record.name);
    }
};

Schema Schema::Read(const std::filesystem::path& folder) {
    SchemaReader reader;
    for (const char* part : {"enums", "messages", "tables"}) {
        std::vector<std::filesystem::path> files;
        if (std::filesystem::is_directory(folder / part))
            for (const auto& entry : std::filesystem::directory_iterator(folder / part))
                if (entry.path().extension() == ".txt") files.push_back(entry.path());
        // A directory_iterator has no fixed order. Sorting keeps the order of declarations and
        // faults the same on every machine.
        std::sort(files.begin(), files.end());
        for (const auto& file : files) reader.ReadFile(file, std::string(part) + "/" + file.stem().string());
    }
    reader.Check();
    if (!reader.faults.empty()) throw SchemaError(reader.faults);
    // The move avoids a copy, as a member of a local object isn't moved on return by itself. The
    // indexes stay valid because they hold positions, not pointers.
    return std::move(reader.schema);
}

// Returns null for an unknown name, including the empty one, which is how CheckRecord's walk ends
// at a record without a base. The pointer leads into the vector and holds only while that stays
// unchanged.
template <class T>
static const T* Find(const std::vector<T>& all, const std::map<std::string, size_t>& byName, const std::string& name) {
    auto found = byName.find(name);
    return found == byName.end() ? nullptr : &all[found->second];
}

const SchemaEnum* Schema::FindEnum(const std::string& name) const { return Find(enums, enumsByName, name); }
const SchemaRecord* Schema::FindRecord(const std::string& name) const { return Find(records, recordsByName, name); }
const SchemaRecord* Schema::FindTable(const std::string& name) const { return Find(tables, tablesByName, name); }
