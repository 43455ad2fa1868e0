// Writes the C++ of everything that schema/ declares: generate SCHEMA_FOLDER OUTPUT_FOLDER
//
//     enums/<Name>.h      one enumeration          enums/descriptions.cpp   the names of all their values
//     data/DBC_<Table>.h  one row class            data/descriptions.cpp    the columns of all tables
//     net/<file>.h        the records of a file    net/<file>.cpp           their descriptions
//
// data/fwd.h declares every row class, and net/paid.h lists the replies that the schema marks as `paid`. Files whose
// text stays the same aren't written again, so that the build doesn't compile them again.
#include <algorithm>
#include <fstream>
#include <functional>
#include <iostream>
#include <iterator>
#include <regex>
#include <set>

#include "schema/Schema.h"

namespace {

// The base classes of all requests. They get virtual functions that return a request's address and type.
const std::set<std::string> REQUEST_BASES = {"Req_Nimbo", "Req_Base"};

// Names that the schema may use but the generated code may not: the keywords of C++, and macros of the standard headers
// and of engine/base/Type.h.
const std::set<std::string> TAKEN_NAMES = {
    "alignas",     "alignof",  "and",        "and_eq",       "asm",          "auto",         "bitand",
    "bitor",       "bool",     "break",      "case",         "catch",        "char",         "char16_t",
    "char32_t",    "char8_t",  "class",      "co_await",     "co_return",    "co_yield",     "compl",
    "concept",     "const",    "const_cast", "consteval",    "constexpr",    "constinit",    "continue",
    "decltype",    "default",  "delete",     "do",           "double",       "dynamic_cast", "else",
    "enum",        "explicit", "export",     "extern",       "false",        "float",        "for",
    "friend",      "goto",     "if",         "inline",       "int",          "long",         "mutable",
    "namespace",   "new",      "noexcept",   "not",          "not_eq",       "nullptr",      "operator",
    "or",          "or_eq",    "private",    "protected",    "public",       "register",     "reinterpret_cast",
    "requires",    "return",   "short",      "signed",       "sizeof",       "static",       "static_assert",
    "static_cast", "struct",   "switch",     "template",     "this",         "thread_local", "throw",
    "true",        "try",      "typedef",    "typeid",       "typename",     "union",        "unsigned",
    "using",       "virtual",  "void",       "volatile",     "wchar_t",      "while",        "xor",
    "xor_eq",      "BUFSIZ",   "EOF",        "EXIT_FAILURE", "EXIT_SUCCESS", "FIELD",        "HUGE_VAL",
    "INFINITY",    "NAN",      "NULL",       "PROPERTY",     "RAND_MAX",     "READONLY",     "assert",
    "errno",       "linux",    "stderr",     "stdin",        "stdout",       "unix"};

// Makes a name from the schema valid in C++: "Item.Type" becomes "Item_Type", "3D" becomes "_3D"
// and "delete" becomes "delete_". Generated code must use this for declarations and references
// alike, or the two won't match.
std::string CppName(std::string name) {
    std::replace(name.begin(), name.end(), '.', '_');
    // The cast is needed because isdigit is undefined for negative chars.
    if (std::isdigit(uint8_t(name[0]))) name.insert(0, "_");
    return TAKEN_NAMES.contains(name) ? name + "_" : name;
}

// These two let Fill take texts and numbers in the same call.
std::string Of(const std::string& text) { return text; }
std::string Of(int64_t number) { return std::to_string(number); }

// The pattern with each $ replaced by the next value.
template <class... T>
std::string Fill(std::string_view pattern, const T&... values) {
    // The pattern needs a $ for each value. "$$" is two places side by side, not an escaped sign.
    // Values go straight into the result, so a $ inside a value isn't replaced.
    std::string text;
    auto next = [&](const std::string& value) {
        size_t place = pattern.find('$');
        text.append(pattern.substr(0, place)).append(value);
        pattern.remove_prefix(place + 1);
    };
    (next(Of(values)), ...);
    return text.append(pattern);
}

// The pattern takes one value. An empty list gives an empty text, so callers needn't check for it.
template <class T>
std::string FillEach(std::string_view pattern, const T& values) {
    std::string text;
    for (const std::string& value : values) text += Fill(pattern, value);
    return text;
}

// Makes a comment that stands above a declaration. The function Remark makes a comment that stands behind a member.
std::string Comment(const std::string& text) {
    // "a\nb" becomes two comment lines. An empty text gives no line at all, and a line break at
    // the end doesn't add an empty one.
    std::string lines;
    for (size_t from = 0; from < text.size();) {
        size_t end = std::min(text.find('\n', from), text.size());
        lines += Fill("// $\n", text.substr(from, end - from));
        from = end + 1;
    }
    return lines;
}
// Ends the line in both cases, so patterns that close with a remark have no line break of their
// own.
std::string Remark(const std::string& text) { return text.empty() ? "\n" : Fill("  // $\n", text); }

// "messages/Login" becomes "Login". Without a slash, find returns npos, and npos + 1 is 0, so the
// whole name is kept.
std::string FileName(const SchemaPlace& place) { return place.file.substr(place.file.find('/') + 1); }
std::string MadeFrom(const std::string& source) { return Fill("// Made from schema/$.\n", source); }

// Calls a function for a type and all types in it.
void Visit(const SchemaType& type, const std::function<void(const SchemaType&)>& visit) {
    // The type itself comes before its parts. For a list of dates, `visit` gets the list and then
    // the date.
    visit(type);
    for (const SchemaType& part : type.parts) Visit(part, visit);
}
// Looks inside lists and dictionaries too, so a list of dates counts as a use of Date.
bool Uses(const SchemaRecord& record, std::initializer_list<SchemaType::Kind> kinds) {
    bool found = false;
    for (const SchemaMember& member : record.members)
        Visit(member.type, [&](const SchemaType& type) {
            found |= std::find(kinds.begin(), kinds.end(), type.kind) != kinds.end();
        });
    return found;
}

// The C++ type of a value. If a member is a record, it is held in a Box, which may be empty.
std::string CppType(const SchemaType& type, bool isMember) {
    // Parts are never members. A record inside a list is therefore written plainly: List<Item>,
    // but Box<Item> for a member of its own.
    auto part = [&](size_t index) { return CppType(type.parts[index], false); };
    switch (type.kind) {
        case SchemaType::Bool:
            return "bool";
        case SchemaType::Int:
            return "int32_t";
        case SchemaType::Int64:
            return "int64_t";
        case SchemaType::Float:
            return "float";
        case SchemaType::Double:
            return "double";
        case SchemaType::Text:
            return "Text";
        case SchemaType::Date:
            return "Date";
        case SchemaType::Json:
            return "Value";
        case SchemaType::Enum:
            return CppName(type.name);
        case SchemaType::List:
            return Fill("List<$>", part(0));
        case SchemaType::Dict:
            return Fill("Dict<$, $>", part(0), part(1));
        case SchemaType::Record:
        case SchemaType::ModifiedInfo:
            break;
    }
    bool isRecord = type.kind == SchemaType::Record;
    // Only the two kinds that left the switch by `break` get here. Both may be boxed.
    std::string record = isRecord ? CppName(type.name) : Fill("ModifiedInfo<$, $>", part(0), part(1));
    return isMember ? Fill("Box<$>", record) : record;
}

// Declares a member of a struct. A text starts as "" in the row class of a table, and as null elsewhere.
std::string MemberLine(const SchemaMember& member, bool ofRow) {
    std::string start;
    if (member.type.kind == SchemaType::Bool) start = " = false";
    // Compares positions in the enumeration Kind, so Int, Int64, Float and Double must stay next
    // to each other there.
    if (member.type.kind >= SchemaType::Int && member.type.kind <= SchemaType::Double) start = " = 0";
    if (member.type.kind == SchemaType::Text && ofRow) start = " = \"\"";
    if (member.type.kind == SchemaType::Enum) start = "{}";
    std::string comment = member.comment;
    // The starting value is only mentioned in the remark here, as in "The rank; starts as 1". The
    // assignment is made by the constructor that Life writes.
    if (!member.start.empty()) comment += Fill("$starts as $", std::string(comment.empty() ? "" : "; "), member.start);
    return Fill("    $ $$;$", CppType(member.type, true), CppName(member.name), start, Remark(comment));
}

std::string EnumText(const SchemaEnum& entry) {
    std::string name = CppName(entry.name), values;
    // The value is always written out, so reordering the constants in the schema doesn't change
    // their numbers.
    for (const SchemaConstant& value : entry.values)
        values += Fill("    $ = $,$", CppName(value.name), value.value, Remark(value.comment));
    return Comment(entry.comment) + Fill("enum class $ : int32_t {\n$};\nENUM_TYPE($)\n", name, values, name);
}

// The described name is the schema's spelling, not the C++ one. A value "default" is declared as
// `default_` but still described as "default".
std::string EnumDescription(const SchemaEnum& entry) {
    std::string values;
    for (const SchemaConstant& value : entry.values) values += Fill(",\n    {\"$\", $}", value.name, value.value);
    return Fill("\nENUM_VALUES($$)\n", CppName(entry.name), values);
}

// Describes a struct with its members and its read-only properties.
std::string Description(const std::string& name, const std::string& base, const std::vector<SchemaMember>& members,
                        const std::vector<std::string>& properties = {}) {
    std::string lines;
    // Each field is described by two names: its text is the schema's name, and offsetof takes the
    // C++ name. A member "delete" gives "delete" and `delete_`.
    for (const SchemaMember& member : members)
        lines += Fill("    describe::Field<$>(\"$\", offsetof($, $)),\n", CppType(member.type, true), member.name, name,
                      CppName(member.name));
    // A property "Url" is read through GetUrl. The nullptr takes the place of a setter.
    for (const std::string& property : properties)
        lines += Fill("    describe::Property<$, &$::Get$, nullptr>(\"$\"),\n", name, name, property, property);
    // C++ has no arrays of length zero, so a struct without members or properties passes {}
    // instead of a named array.
    std::string list = lines.empty() ? "{}" : name + "_members";
    if (!lines.empty()) lines = Fill("static constexpr Member $[] = {\n$};\n", list, lines);
    return lines +
           Fill("constinit const Type $_type = describe::Class<$, $>(\"$\", $);\n", name, name, base, name, list);
}

// Must follow the descriptions in the same source file, because it takes the address of each
// `_type`. Without names it writes nothing, again to avoid an empty array.
std::string Registration(const std::vector<std::string>& names) {
    if (names.empty()) return "";
    return Fill(
        "\nstatic constexpr const Type* TYPES[] = {\n$};\nstatic const describe::Registration registration(TYPES);\n",
        FillEach("    &$_type,\n", names));
}

// The columns that hold the same text in different languages.
struct Localized {
    std::string name;                     // "Title" if the generated function is GetTitle
    const SchemaMember* columns[3] = {};  // Korean, English, Japanese; a missing column is null
};

// The C++ member for a column has the column's name, with "Array" appended if it's a list.
std::string ColumnMember(const SchemaMember& column) {
    return column.name + (column.type.kind == SchemaType::List ? "Array" : "");
}

// Groups columns that differ only in their ending. "Title_Kor" and "Title_Eng" become one entry
// "Title" with the third column null. Entries keep the order in which their first column appears.
// They point into `table`, so it must outlive them.
std::vector<Localized> LocalizedTexts(const SchemaRecord& table) {
    std::vector<Localized> texts;
    for (const SchemaMember& column : table.members) {
        const char* const ENDINGS[] = {"_Kor", "_Eng", "_Jpn"};
        for (int language = 0; language < 3; ++language) {
            if (!column.name.ends_with(ENDINGS[language])) continue;
            // Works on a copy without the ending, so that "Array" is appended to the bare name:
            // the list "Names_Kor" gives "NamesArray".
            SchemaMember combined = column;
            // All three endings are four characters long. A new ending of another length would
            // need its own number here.
            combined.name.resize(column.name.size() - 4);
            std::string name = ColumnMember(combined);
            auto text =
                std::find_if(texts.begin(), texts.end(), [&](const Localized& other) { return other.name == name; });
            // Inserting can move the elements, so the iterator is taken from the result of insert.
            if (text == texts.end()) text = texts.insert(text, {name});
            text->columns[language] = &column;
        }
    }
    return texts;
}

// Run first sorts the schema's entries by output file, then writes the files, and deletes
// leftovers last. Write notes each path that it handles, and RemoveOthers deletes what isn't
// noted. A file written around Write would therefore be lost.
class Generator {
public:
    // Only a reference to the schema is kept, and the areas point into it. It must outlive the
    // generator and stay unchanged.
    Generator(const Schema& schema, std::filesystem::path output) : schema(schema), output(std::move(output)) {}

    void Run() {
        std::vector<std::string> paid, rows;
        // Enumerations from other folders don't belong to an area. WriteEnums handles those in
        // enums/.
        for (const SchemaEnum& entry : schema.Enums())
            if (entry.place.file.starts_with("messages/")) areas[FileName(entry.place)].enums.push_back(&entry);
        for (const SchemaRecord& record : schema.Records()) {
            areas[FileName(record.place)].records.push_back(&record);
            if (record.paid) paid.push_back(record.name);
        }
        // Both the forward declarations and the table sources use these names, so they are built
        // once.
        for (const SchemaRecord& table : schema.Tables()) rows.push_back("DBC_" + table.name);
        Write("net/paid.h", Fill("// The replies that cost or bring something.\n#pragma once\n\n#include <set>\n"
                                 "#include <string_view>\n\n"
                                 "inline const std::set<std::string_view> PAID_REPLIES = {\n$};\n",
                                 FillEach("    \"$\",\n", paid)));
        Write("data/fwd.h", "// Every row class by name.\n#pragma once\n\n" + FillEach("struct $;\n", rows));
        WriteEnums();
        WriteTables(rows);
        for (const auto& [file, area] : areas) WriteArea(file, area);
        // Must come last. Earlier, it would delete files that are about to be compared and kept.
        RemoveOthers();
    }

private:
    // The enumerations and records that one file in schema/messages declares.
    struct Area {
        std::vector<const SchemaEnum*> enums;
        std::vector<const SchemaRecord*> records;
    };

    // Follows the base classes upwards until it meets a request base or a record without a base.
    bool IsRequest(const SchemaRecord& record) const {
        return REQUEST_BASES.contains(record.name) ||
               (!record.base.empty() && IsRequest(*schema.FindRecord(record.base)));
    }

    // The header that defines an enumeration or record.
    std::string HeaderOf(const SchemaPlace& place, const std::string& name) const {
        // An enumeration in enums/ has a header of its own, named after it. Everything else shares
        // the header of its source file.
        if (place.file.starts_with("enums/")) return Fill("generated/enums/$.h", CppName(name));
        return Fill("generated/net/$.h", FileName(place));
    }
    std::string HeaderOfEnum(const std::string& name) const { return HeaderOf(schema.FindEnum(name)->place, name); }
    std::string HeaderOfRecord(const std::string& name) const { return HeaderOf(schema.FindRecord(name)->place, name); }

    void WriteEnums() {
        std::string includes, descriptions;
        for (const SchemaEnum& entry : schema.Enums()) {
            // Enumerations declared beside messages are skipped here, because WriteArea puts them
            // into the header of their file.
            if (!entry.place.file.starts_with("enums/")) continue;
            std::string header =
                MadeFrom(entry.place.file + ".txt") + "#pragma once\n\n#include \"engine/base/Type.h\"\n\n";
            Write(Fill("enums/$.h", CppName(entry.name)), header + EnumText(entry));
            includes += Fill("#include \"$\"\n", HeaderOfEnum(entry.name));
            descriptions += EnumDescription(entry);
        }
        // One source file describes all these enumerations, so adding one doesn't add a file to
        // compile.
        Write("enums/descriptions.cpp", MadeFrom("enums") + includes + descriptions);
    }

    // Whether the source file defines the record's constructors and destructor. If so, files that use the record
    // needn't include the types of its members.
    static bool HasOwnLife(const SchemaRecord& record) {
        // A boxed or listed record is only declared in the header, so code that destroys it must
        // stand where the type is complete. Starting values need a constructor body, which also
        // goes into the source file.
        return Uses(record, {SchemaType::Record, SchemaType::ModifiedInfo}) ||
               std::ranges::any_of(record.members, [](const SchemaMember& member) { return !member.start.empty(); });
    }

    // The statement that gives a member its starting value.
    static std::string StartStatement(const SchemaMember& member) {
        const std::string name = CppName(member.name), &start = member.start;
        if (member.type.kind == SchemaType::Record) {
            // A record's start can set one member of the new record. Without that member, the
            // record is only created.
            const auto [inner, value] = SplitRecordStart(start);
            if (inner.empty()) return Fill("$.Make();", name);
            // A value that begins with a capital letter is taken for an enumeration constant. For
            // a member `item`, "Gold" for its `kind` gives `item.Make().kind =
            // decltype(item->kind)::Gold;`, while 5 is assigned as it is.
            const std::string scope = std::isupper(uint8_t(value[0])) ? Fill("decltype($->$)::", name, inner) : "";
            return Fill("$.Make().$ = $$;", name, inner, scope, value);
        }
        // "now" becomes a call of UtcNow. Every other start of a date becomes MinValue.
        if (member.type.kind == SchemaType::Date)
            return Fill("$ = VtTimeSystem::$;", name, std::string(start == "now" ? "UtcNow()" : "MinValue"));
        // Going through decltype spares the statement the name of the enumeration.
        if (member.type.kind == SchemaType::Enum) return Fill("$ = decltype($)::$;", name, name, CppName(start));
        // "empty" calls Empty() of the member's type. Other texts are pasted as C++, so the schema
        // must hold a valid expression.
        return start == "empty" ? Fill("$ = decltype($)::Empty();", name, name) : Fill("$ = $;", name, start);
    }

    // Defines the constructors, assignments and destructor that the macro RECORD_LIFE declares in the header.
    static std::string Life(const SchemaRecord& record) {
        std::string name = CppName(record.name), body;
        for (const SchemaMember& member : record.members)
            if (!member.start.empty()) body += Fill("    $\n", StartStatement(member));
        // Without starting values nothing needs a body, and one macro line is enough.
        if (body.empty()) return Fill("RECORD_LIFE_HERE($)\n", name);
        // A default constructor with a body rules out the short macro, so the other five functions
        // are written out as defaulted. In these patterns @ stands for the class name, which
        // appears up to three times in each.
        std::string text = Fill("$::$() {\n$}\n", name, name, body);
        for (const char* function : {"@::@(const @&)", "@::@(@&&) noexcept", "@& @::operator=(const @&)",
                                     "@& @::operator=(@&&) noexcept", "@::~@()"})
            text += std::regex_replace(function, std::regex("@"), name) + " = default;\n";
        return text;
    }

    std::string RecordText(const SchemaRecord& record) const {
        std::string name = CppName(record.name), body;
        // An enumeration "Item.Type" is declared outside the record as Item_Type. The alias lets
        // code write Item::Type. The dot in the comparison keeps out names such as "ItemGroup".
        for (const SchemaEnum& entry : schema.Enums())
            if (entry.name.starts_with(record.name + "."))
                body +=
                    Fill("    using $ = $;\n", CppName(entry.name.substr(record.name.size() + 1)), CppName(entry.name));
        // A request marked `unsent` doesn't get a Reply type, so code that sends the request doesn't compile.
        if (!record.reply.empty() && !record.unsent) body += Fill("    using Reply = $;\n", CppName(record.reply));
        // Runs one step past the last member, so that constants declared after it are written too.
        // `before` is the index of the member that a constant precedes.
        for (size_t i = 0; i <= record.members.size(); ++i) {
            for (const SchemaConstant& constant : record.constants) {
                if (constant.before != i) continue;
                // A value that survives the cast fits into 32 bits. 3000000000 doesn't, and gets
                // int64_t.
                const char* type = constant.value == int32_t(constant.value) ? "int32_t" : "int64_t";
                body += Fill("    static constexpr $ $ = $;$", type, CppName(constant.name), constant.value,
                             Remark(constant.comment));
            }
            if (i < record.members.size()) body += MemberLine(record.members[i], false);
        }
        // RecordDescription makes the same check before it defines these functions. The two must
        // agree, or the program won't link.
        if (HasOwnLife(record)) body += Fill("    RECORD_LIFE($)\n", name);
        // The bases introduce the virtual functions, and derived requests override them. The
        // return type is written as ::Type, because an alias named Type inside the record would
        // hide the global one.
        if (REQUEST_BASES.contains(record.name)) {
            body += Fill("\n    virtual ~$() = default;\n", name);
            body +=
                "    // The address that the request goes to; empty for one that is never sent.\n"
                "    virtual Text GetUrl() const;\n"
                "    virtual const ::Type& GetType() const;\n";
        } else if (IsRequest(record)) {
            // A request without an address of its own inherits the function from its base.
            if (!record.url.empty()) body += "    Text GetUrl() const override;\n";
            body += "    const ::Type& GetType() const override;\n";
        }
        // A record without a body stays on one line as {}.
        if (!body.empty()) body.insert(0, "\n");
        std::string base = record.base.empty() ? "" : " : " + CppName(record.base);
        const char* unsent = record.unsent ? "// The protocol defines this request; the game never sends it.\n" : "";
        return Fill("\n$$struct $$ {$};\nPLAIN_TYPE($)\n", Comment(record.comment), unsent, name, base, body, name);
    }

    std::string RecordDescription(const SchemaRecord& record) const {
        std::string name = CppName(record.name), text = "\n";
        bool isBase = REQUEST_BASES.contains(record.name);
        if (HasOwnLife(record)) text += Life(record);
        if (isBase || !record.url.empty()) text += Fill("Text $::GetUrl() const { return \"$\"; }\n", name, record.url);
        // The return type stands before the class name, so it is looked up outside the class. It
        // needs no leading :: here, unlike in the header.
        if (IsRequest(record)) text += Fill("const Type& $::GetType() const { return $_type; }\n", name, name);
        std::vector<std::string> properties;
        // The address exists only as a function, so it is described as a property. Derived records
        // don't repeat it.
        if (isBase) properties.push_back("Url");
        return text +
               Description(name, record.base.empty() ? "void" : CppName(record.base), record.members, properties);
    }

    void WriteArea(const std::string& file, const Area& area) {
        // The header includes the base classes of its records, but only declares the types of their members. The source
        // file includes these types.
        std::set<std::string> headerIncludes, sourceIncludes, names;
        // The path of this file's own header, in the same form that HeaderOf returns. The
        // comparisons and erasures below depend on that.
        std::string own = Fill("generated/net/$.h", file);
        for (const SchemaRecord* record : area.records) {
            // A base class must be complete where a struct derives from it, so a declaration isn't
            // enough.
            if (!record->base.empty()) headerIncludes.insert(HeaderOfRecord(record->base));
            // The reply is only named in an alias, so declaring it is enough.
            if (!record->reply.empty()) names.insert(Fill("struct $;\n", CppName(record->reply)));
            if (Uses(*record, {SchemaType::ModifiedInfo})) headerIncludes.insert("net/ModifiedInfo.h");
            if (Uses(*record, {SchemaType::Json})) headerIncludes.insert("engine/base/Value.h");
            if (Uses(*record, {SchemaType::Date})) headerIncludes.insert("engine/base/Date.h");
            if (Uses(*record, {SchemaType::Date})) sourceIncludes.insert("core/time/VtTimeSystem.h");
            for (const SchemaMember& member : record->members)
                Visit(member.type, [&](const SchemaType& type) {
                    if (type.kind == SchemaType::Record) {
                        sourceIncludes.insert(HeaderOfRecord(type.name));
                        // Records of this file are declared as well, because a member may use one
                        // that is defined further down.
                        names.insert(Fill("struct $;\n", CppName(type.name)));
                    } else if (type.kind == SchemaType::Enum) {
                        sourceIncludes.insert(HeaderOfEnum(type.name));
                        // Enumerations of this file need no declaration, because they are written
                        // above all its records.
                        if (HeaderOfEnum(type.name) != own)
                            names.insert(Fill("enum class $ : int32_t;\n", CppName(type.name)));
                    }
                });
        }
        // A record may use types from its own file, which would make the header include itself.
        // The source file names its own header separately.
        headerIncludes.erase(own);
        sourceIncludes.erase(own);
        // ENUM_TYPE and the like must be known even in a header that needs nothing else.
        if (headerIncludes.empty()) headerIncludes.insert("engine/base/Type.h");

        std::string made = MadeFrom("messages/" + file + ".txt");
        std::string header = Comment(schema.Files().at("messages/" + file)) + made + "#pragma once\n\n";
        // The declarations are complete lines in a set, so they come out sorted and without
        // repeats.
        header += FillEach("#include \"$\"\n", headerIncludes) + "\n" + FillEach("$", names);
        std::string source = made + Fill("#include \"$\"\n\n", own) + FillEach("#include \"$\"\n", sourceIncludes);
        for (const SchemaEnum* entry : area.enums) {
            header += "\n" + EnumText(*entry);
            source += EnumDescription(*entry);
        }
        std::set<const SchemaRecord*> written;
        // Writes a base before the records that derive from it, whatever their order in the
        // schema. If B derives from A and stands above it, the call for B writes A first, and the
        // later call for A does nothing. Bases from other files are skipped, since their headers
        // are included.
        std::function<void(const SchemaRecord*)> write = [&](const SchemaRecord* record) {
            if (!record || FileName(record->place) != file || !written.insert(record).second) return;
            write(schema.FindRecord(record->base));
            header += RecordText(*record);
        };
        std::vector<std::string> types;
        for (const SchemaRecord* record : area.records) {
            write(record);
            // The source file can keep the schema's order, because its header has defined all
            // these structs by then.
            source += RecordDescription(*record);
            types.push_back(CppName(record->name));
        }
        Write(Fill("net/$.h", file), header);
        Write(Fill("net/$.cpp", file), source + Registration(types));
    }

    void WriteTables(const std::vector<std::string>& rows) {
        std::set<std::string> includes;
        std::string descriptions;
        for (const SchemaRecord& table : schema.Tables()) {
            std::string name = "DBC_" + table.name, body;
            std::set<std::string> enums;
            // A copy, because the columns are renamed below. LocalizedTexts and the titles need
            // the names and columns as the schema has them.
            std::vector<SchemaMember> members = table.members;
            for (SchemaMember& column : members) {
                // MemberLine and Description both read the changed name, so the member and its
                // description stay the same.
                column.name = ColumnMember(column);
                body += MemberLine(column, true);
                Visit(column.type, [&](const SchemaType& type) {
                    if (type.kind == SchemaType::Enum) enums.insert(type.name);
                });
            }
            std::vector<std::string> properties;
            for (const Localized& text : LocalizedTexts(table)) {
                std::string languages, type;
                for (const SchemaMember* column : text.columns) {
                    if (!column) continue;
                    // The arguments keep the order Korean, English, Japanese, and a missing
                    // language is left out: `InLanguage(Title_Kor, Title_Eng)`.
                    languages += (languages.empty() ? "" : ", ") + CppName(ColumnMember(*column));
                    type = CppType(column->type, true);
                }
                // `properties` is still empty at the first text, so the comment is written once
                // above the whole group.
                if (properties.empty()) body += "\n    // In the player's language.\n";
                body += Fill("    const $& Get$() const { return InLanguage($); }\n", type, text.name, languages);
                properties.push_back(text.name);
            }
            // The title of the first column decides for the whole table. This line and the key
            // below require at least one column.
            if (!table.members[0].title.empty()) {
                body += "\n    // What the columns are called in the sheets that developers export, in their order.\n";
                body += "    static constexpr const char* TITLES[] = {\n";
                for (const SchemaMember& column : table.members) body += Fill("        \"$\",\n", column.title);
                body += "    };\n";
            }

            std::string header =
                MadeFrom(table.place.file + ".txt") + "#pragma once\n\n#include \"data/store/DBC_Base.h\"\n\n";
            for (const std::string& entry : enums) {
                // The fixed underlying type makes the enumeration usable for members without its
                // values. Only the source file includes the full headers.
                header += Fill("enum class $ : int32_t;\n", CppName(entry));
                includes.insert(HeaderOfEnum(entry));
            }
            if (!enums.empty()) header += "\n";
            // The first column is the key of the table, and its type becomes the second argument
            // of DBC_Rows.
            std::string key = CppType(table.members[0].type, false);
            header += Comment(table.comment);
            header += Fill("struct $ : DBC_Rows<$, $> {\n$};\nPLAIN_TYPE($)\n", name, name, key, body, name);
            Write(Fill("data/$.h", name), header);
            // Takes the renamed `members`, because offsetof needs the names that the struct really
            // has.
            descriptions += "\n" + Description(name, "DBC_Base", members, properties);
        }
        Write("data/descriptions.cpp", MadeFrom("tables") + FillEach("#include \"generated/data/$.h\"\n", rows) +
                                           FillEach("#include \"$\"\n", includes) + descriptions + Registration(rows));
    }

    void Write(const std::string& file, const std::string& text) {
        std::filesystem::path path = output / file;
        // Noted before the comparison. Otherwise an unchanged file would count as a leftover and
        // be deleted.
        written.insert(path);
        std::ifstream old(path, std::ios::binary);
        // Both sides are read and written in binary mode, so line endings can't make equal texts
        // differ. A file that can't be opened is written anew.
        if (old && std::string(std::istreambuf_iterator<char>(old), {}) == text) return;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream stream(path, std::ios::binary);
        stream << text;
        // The destructor of the stream would swallow an error, such as a full disk. Flushing here
        // reports it, and also catches a file that couldn't be opened.
        if (!stream.flush()) throw std::runtime_error("cannot write " + path.string());
    }

    // Removes files that were generated from an earlier schema.
    void RemoveOthers() const {
        // Only the direct contents of these three folders are looked at. Files placed there by
        // hand are deleted too.
        for (const char* folder : {"enums", "net", "data"}) {
            if (!std::filesystem::is_directory(output / folder)) continue;
            // Collected first, because it is unspecified how a directory iterator behaves when
            // entries vanish during the walk.
            std::vector<std::filesystem::path> others;
            for (const auto& entry : std::filesystem::directory_iterator(output / folder))
                if (!written.contains(entry.path())) others.push_back(entry.path());
            for (const auto& path : others) std::filesystem::remove(path);
        }
    }

    const Schema& schema;
    std::filesystem::path output;
    // The key is the file name without its folder. Being a map, it gives the files a fixed order.
    std::map<std::string, Area> areas;
    std::set<std::filesystem::path> written;
};

}  // namespace

// Returns 0 on success, 1 if the schema or the writing fails, and 2 for a wrong number of
// arguments.
int main(int argc, char** argv) {
    if (argc != 2 && argc != 3) {
        std::cerr
            << "usage: generate SCHEMA_FOLDER [OUTPUT_FOLDER]   without an output folder it only checks the schema\n";
        return 2;
    }
    try {
        // Runs even without an output folder, so mistakes in the schema are reported before
        // anything is written.
        Schema schema = Schema::Read(argv[1]);
        if (argc == 3) Generator(schema, argv[2]).Run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
