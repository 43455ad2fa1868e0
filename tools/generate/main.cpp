// Writes the C++ of everything that schema/ declares: generate SCHEMA_FOLDER OUTPUT_FOLDER
//
//     enums/<Name>.h      one enumeration          enums/<file>.cpp   the names of a file's enumerations
//     net/<file>.h        the records of a file    net/<file>.cpp     their descriptions
//     data/DBC_<Table>.h  one row class            data/<file>.cpp    the descriptions of a file's row classes
//
// net/fwd.h and data/fwd.h name every record and row class. Only files whose text changed are written, so a
// change of the schema compiles no more than what it touches.
#include <algorithm>
#include <fstream>
#include <functional>
#include <iostream>
#include <iterator>
#include <set>

#include "schema/Schema.h"

namespace {

// Requests tell their own type and address, whatever they are passed as.
const std::set<std::string> REQUEST_BASES = {"Req_Nimbo", "Req_Base"};

// Names that the schema may use and C++ may not: its keywords, and macros of the standard headers.
const std::set<std::string> TAKEN_NAMES = {
    "alignas", "alignof", "and", "and_eq", "asm", "auto", "bitand", "bitor", "bool", "break", "case", "catch", "char",
    "char16_t", "char32_t", "char8_t", "class", "co_await", "co_return", "co_yield", "compl", "concept", "const",
    "const_cast", "consteval", "constexpr", "constinit", "continue", "decltype", "default", "delete", "do", "double",
    "dynamic_cast", "else", "enum", "explicit", "export", "extern", "false", "float", "for", "friend", "goto", "if",
    "inline", "int", "long", "mutable", "namespace", "new", "noexcept", "not", "not_eq", "nullptr", "operator", "or",
    "or_eq", "private", "protected", "public", "register", "reinterpret_cast", "requires", "return", "short", "signed",
    "sizeof", "static", "static_assert", "static_cast", "struct", "switch", "template", "this", "thread_local", "throw",
    "true", "try", "typedef", "typeid", "typename", "union", "unsigned", "using", "virtual", "void", "volatile",
    "wchar_t", "while", "xor", "xor_eq",
    "BUFSIZ", "EOF", "EXIT_FAILURE", "EXIT_SUCCESS", "FIELD", "HUGE_VAL", "INFINITY", "NAN", "NULL", "PROPERTY",
    "RAND_MAX", "READONLY", "assert", "errno", "linux", "stderr", "stdin", "stdout", "unix"};

std::string CppName(std::string name) {
    std::replace(name.begin(), name.end(), '.', '_');
    if (std::isdigit(uint8_t(name[0]))) name.insert(0, "_");
    return TAKEN_NAMES.contains(name) ? name + "_" : name;
}

std::string Stem(const SchemaPlace& place) { return place.file.substr(place.file.find('/') + 1); }

std::string Comment(const std::string& text) {
    std::string lines;
    for (size_t from = 0; from < text.size();) {
        size_t end = std::min(text.find('\n', from), text.size());
        lines += "// " + text.substr(from, end - from) + "\n";
        from = end + 1;
    }
    return lines;
}

std::string Remark(const std::string& text) { return (text.empty() ? "" : "  // " + text) + "\n"; }

template <class T>
std::string Joined(const T& texts, const char* before, const char* after) {
    std::string all;
    for (const std::string& text : texts) all += before + text + after;
    return all;
}

class Generator {
public:
    Generator(const Schema& schema, std::filesystem::path output) : schema(schema), output(std::move(output)) {}

    void Run() {
        std::map<std::string, std::string> enumSources, tableSources;
        std::map<std::string, std::vector<const SchemaRecord*>> areas;
        std::map<std::string, std::vector<const SchemaEnum*>> areaEnums;
        std::string records, rows;
        for (const SchemaEnum& entry : schema.Enums()) {
            if (!entry.place.file.starts_with("enums/")) {
                areaEnums[Stem(entry.place)].push_back(&entry);
                areas[Stem(entry.place)];
                continue;
            }
            std::string name = CppName(entry.name);
            Write("enums/" + name + ".h", Head(entry.place) + "#pragma once\n\n#include \"engine/base/Type.h\"\n\n" + EnumText(entry));
            std::string& source = enumSources[Stem(entry.place)];
            if (source.empty()) source = Head(entry.place);
            source += "#include \"generated/enums/" + name + ".h\"\n";
        }
        for (const SchemaEnum& entry : schema.Enums())
            if (entry.place.file.starts_with("enums/")) enumSources[Stem(entry.place)] += "\n" + EnumValues(entry);
        for (auto& [file, text] : enumSources) Write("enums/" + file + ".cpp", text);

        for (const SchemaRecord& record : schema.Records()) {
            areas[Stem(record.place)].push_back(&record);
            records += "struct " + CppName(record.name) + ";\n";
        }
        for (auto& [area, all] : areas) WriteArea(area, all, areaEnums[area]);
        Write("net/fwd.h", "// Every message record by name.\n#pragma once\n\n" + records);

        std::map<std::string, std::vector<const SchemaRecord*>> tables;
        for (const SchemaRecord& table : schema.Tables()) {
            tables[Stem(table.place)].push_back(&table);
            rows += "struct DBC_" + table.name + ";\n";
        }
        for (auto& [file, all] : tables) WriteTables(file, all);
        Write("data/fwd.h", "// Every row class by name.\n#pragma once\n\n" + rows);
        RemoveOthers();
    }

private:
    static std::string Head(const SchemaPlace& place) { return "// Made from schema/" + place.file + ".txt.\n"; }

    // The C++ type of a value; of a member when the value may also be none.
    std::string CppType(const SchemaType& type, bool isMember) const {
        switch (type.kind) {
            case SchemaType::Bool: return "bool";
            case SchemaType::Int: return "int32_t";
            case SchemaType::Int64: return "int64_t";
            case SchemaType::Float: return "float";
            case SchemaType::Double: return "double";
            case SchemaType::Text: return "Text";
            case SchemaType::Date: return "Date";
            case SchemaType::Json: return "Value";
            case SchemaType::Enum: return CppName(type.name);
            case SchemaType::Record: return isMember ? "Box<" + CppName(type.name) + ">" : CppName(type.name);
            case SchemaType::List: return "List<" + CppType(type.parts[0], false) + ">";
            case SchemaType::Dict: return "Dict<" + CppType(type.parts[0], false) + ", " + CppType(type.parts[1], false) + ">";
            case SchemaType::ModifiedInfo: break;
        }
        std::string info = "ModifiedInfo<" + CppType(type.parts[0], false) + ", " + CppType(type.parts[1], false) + ">";
        return isMember ? "Box<" + info + ">" : info;
    }

    static const char* Default(const SchemaType& type, bool ofRow) {
        switch (type.kind) {
            case SchemaType::Bool: return " = false";
            case SchemaType::Int: case SchemaType::Int64: case SchemaType::Float: case SchemaType::Double: return " = 0";
            case SchemaType::Enum: return "{}";
            case SchemaType::Text: return ofRow ? " = \"\"" : "";
            default: return "";
        }
    }

    static void Visit(const SchemaType& type, const std::function<void(const SchemaType&)>& visit) {
        visit(type);
        for (const SchemaType& part : type.parts) Visit(part, visit);
    }
    static bool Uses(const SchemaRecord& record, std::initializer_list<SchemaType::Kind> kinds) {
        bool found = false;
        for (const SchemaMember& member : record.members)
            Visit(member.type, [&](const SchemaType& type) { found |= std::find(kinds.begin(), kinds.end(), type.kind) != kinds.end(); });
        return found;
    }

    bool IsRequest(const SchemaRecord& record) const {
        return REQUEST_BASES.contains(record.name) || (!record.base.empty() && IsRequest(*schema.FindRecord(record.base)));
    }

    static std::string EnumText(const SchemaEnum& entry) {
        std::string name = CppName(entry.name), text = Comment(entry.comment) + "enum class " + name + " : int32_t {\n";
        for (const SchemaConstant& value : entry.values)
            text += "    " + CppName(value.name) + " = " + std::to_string(value.value) + "," + Remark(value.comment);
        return text + "};\nENUM_TYPE(" + name + ")\n";
    }

    static std::string EnumValues(const SchemaEnum& entry) {
        std::string text = "ENUM_VALUES(" + CppName(entry.name);
        for (const SchemaConstant& value : entry.values) text += ",\n    {\"" + value.name + "\", " + std::to_string(value.value) + "}";
        return text + ")\n";
    }

    // The header that defines an enumeration or record.
    std::string HeaderOf(const SchemaType& type) const {
        const SchemaPlace& place = type.kind == SchemaType::Enum ? schema.FindEnum(type.name)->place : schema.FindRecord(type.name)->place;
        if (place.file.starts_with("enums/")) return "generated/enums/" + CppName(type.name) + ".h";
        return "generated/net/" + Stem(place) + ".h";
    }

    std::string RecordText(const SchemaRecord& record) const {
        std::string name = CppName(record.name);
        std::string text = Comment(record.comment);
        if (record.unsent) text += "// The protocol defines this request; the game never sends it.\n";
        text += "struct " + name + (record.base.empty() ? "" : " : " + CppName(record.base)) + " {\n";
        size_t constant = 0;
        auto constantsBefore = [&](size_t member) {
            for (; constant < record.constants.size() && record.constants[constant].before <= member; ++constant) {
                const SchemaConstant& value = record.constants[constant];
                bool isWide = value.value != int32_t(value.value);
                text += std::string("    static constexpr ") + (isWide ? "int64_t " : "int32_t ") + CppName(value.name) + " = " +
                        std::to_string(value.value) + ";" + Remark(value.comment);
            }
        };
        for (const SchemaEnum& entry : schema.Enums())
            if (entry.name.starts_with(record.name + ".")) text += "    using " + CppName(entry.name.substr(record.name.size() + 1)) + " = " + CppName(entry.name) + ";\n";
        if (!record.reply.empty()) text += "    using Reply = " + CppName(record.reply) + ";\n";
        for (size_t i = 0; i < record.members.size(); ++i) {
            constantsBefore(i);
            const SchemaMember& member = record.members[i];
            text += "    " + CppType(member.type, true) + " " + CppName(member.name) + Default(member.type, false) + ";" + Remark(member.comment);
        }
        constantsBefore(record.members.size());
        if (HoldsRecords(record)) text += "    RECORD_LIFE(" + name + ")\n";
        if (REQUEST_BASES.contains(record.name)) {
            text += "\n    virtual ~" + name + "() = default;\n    // The address that the request goes to; empty for one that is never sent.\n"
                    "    virtual Text GetUrl() const;\n    virtual const ::Type& GetType() const;\n";
        } else if (IsRequest(record)) {
            if (!record.url.empty()) text += "    Text GetUrl() const override;\n";
            text += "    const ::Type& GetType() const override;\n";
        }
        return text + "};\nPLAIN_TYPE(" + name + ")\n";
    }

    // Such a record is made, copied and destroyed in its own source file, so that users need not know what it
    // holds and do not compile it again.
    static bool HoldsRecords(const SchemaRecord& record) { return Uses(record, {SchemaType::Record, SchemaType::ModifiedInfo}); }

    std::string RecordDescription(const SchemaRecord& record) const {
        std::string name = CppName(record.name), text = "\n";
        if (HoldsRecords(record)) text += "RECORD_LIFE_HERE(" + name + ")\n";
        bool isBase = REQUEST_BASES.contains(record.name);
        if (isBase) text += "Text " + name + "::GetUrl() const { return \"\"; }\n";
        if (!record.url.empty()) text += "Text " + name + "::GetUrl() const { return \"" + record.url + "\"; }\n";
        if (IsRequest(record)) text += "const Type& " + name + "::GetType() const { return " + name + "_type; }\n";
        return text + Description(name, record.base.empty() ? "void" : CppName(record.base), record.members, isBase ? std::vector<std::string>{"Url"} : std::vector<std::string>());
    }

    std::string Description(const std::string& name, const std::string& base, const std::vector<SchemaMember>& members, const std::vector<std::string>& properties) const {
        std::string text;
        if (members.empty() && properties.empty()) return "constinit const Type " + name + "_type = describe::Class<" + name + ", " + base + ">(\"" + name + "\", {});\n";
        text += "static constexpr Member " + name + "_members[] = {\n";
        for (const SchemaMember& member : members)
            text += "    describe::Field<" + CppType(member.type, true) + ">(\"" + member.name + "\", offsetof(" + name + ", " + CppName(member.name) + ")),\n";
        for (const std::string& property : properties)
            text += "    describe::Property<" + name + ", &" + name + "::Get" + property + ", nullptr>(\"" + property + "\"),\n";
        return text + "};\nconstinit const Type " + name + "_type = describe::Class<" + name + ", " + base + ">(\"" + name + "\", " + name + "_members);\n";
    }

    static std::string Registrations(const std::vector<std::string>& names) {
        return names.empty() ? "" : "\nstatic constexpr const Type* TYPES[] = {\n" + Joined(names, "    &", "_type,\n") + "};\nstatic const describe::Registration registration(TYPES);\n";
    }

    void WriteArea(const std::string& area, const std::vector<const SchemaRecord*>& records, const std::vector<const SchemaEnum*>& enums) {
        std::string own = "generated/net/" + area + ".h", comment = schema.Files().at("messages/" + area);
        std::set<std::string> bases, users, forward;
        bool usesInfo = false, usesJson = false, usesDate = false;
        for (const SchemaRecord* record : records) {
            if (!record->base.empty()) bases.insert(HeaderOf({SchemaType::Record, record->base, {}}));
            if (!record->reply.empty()) forward.insert("struct " + CppName(record->reply) + ";");
            usesInfo |= Uses(*record, {SchemaType::ModifiedInfo});
            usesJson |= Uses(*record, {SchemaType::Json});
            usesDate |= Uses(*record, {SchemaType::Date});
            for (const SchemaMember& member : record->members)
                Visit(member.type, [&](const SchemaType& type) {
                    if (type.kind != SchemaType::Record && type.kind != SchemaType::Enum) return;
                    std::string header = HeaderOf(type);
                    users.insert(header);
                    if (type.kind == SchemaType::Record) forward.insert("struct " + CppName(type.name) + ";");
                    else if (header != own) forward.insert("enum class " + CppName(type.name) + " : int32_t;");
                });
        }
        bases.erase(own);
        users.erase(own);
        if (usesInfo) bases.insert("net/ModifiedInfo.h");
        if (usesJson) bases.insert("engine/base/Value.h");
        if (usesDate) bases.insert("engine/base/Date.h");
        if (bases.empty()) bases.insert("engine/base/Type.h");

        std::string place = "// Made from schema/messages/" + area + ".txt.\n";
        std::string header = Comment(comment) + place + "#pragma once\n\n" + Joined(bases, "#include \"", "\"\n") + "\n" + Joined(forward, "", "\n");
        for (const SchemaEnum* entry : enums) header += "\n" + EnumText(*entry);
        std::set<const SchemaRecord*> written;
        std::function<void(const SchemaRecord*)> write = [&](const SchemaRecord* record) {
            if (!record || Stem(record->place) != area || !written.insert(record).second) return;
            write(schema.FindRecord(record->base));
            header += "\n" + RecordText(*record);
        };
        for (const SchemaRecord* record : records) write(record);
        Write("net/" + area + ".h", header);

        std::string source = place + "#include \"" + own + "\"\n\n" + Joined(users, "#include \"", "\"\n");
        for (const SchemaEnum* entry : enums) source += "\n" + EnumValues(*entry);
        std::vector<std::string> names;
        for (const SchemaRecord* record : records) {
            source += RecordDescription(*record);
            names.push_back(CppName(record->name));
        }
        Write("net/" + area + ".cpp", source + Registrations(names));
    }

    // The columns of one text in several languages, by the name that they share.
    struct Localized {
        std::string name;  // of the accessor without Get
        const SchemaMember* languages[3] = {};
    };
    static std::vector<Localized> LocalizedOf(const SchemaRecord& table) {
        std::vector<Localized> groups;
        for (const SchemaMember& column : table.members) {
            static const char* const ENDINGS[] = {"_Kor", "_Eng", "_Jpn"};
            for (int language = 0; language < 3; ++language) {
                if (!column.name.ends_with(ENDINGS[language])) continue;
                std::string name = column.name.substr(0, column.name.size() - 4) + (column.type.kind == SchemaType::List ? "Array" : "");
                auto group = std::find_if(groups.begin(), groups.end(), [&](const Localized& g) { return g.name == name; });
                if (group == groups.end()) group = groups.insert(groups.end(), {name});
                group->languages[language] = &column;
            }
        }
        return groups;
    }

    // A list column is held under its name with Array behind it.
    static std::string ColumnMember(const SchemaMember& column) { return column.name + (column.type.kind == SchemaType::List ? "Array" : ""); }

    void WriteTables(const std::string& file, const std::vector<const SchemaRecord*>& tables) {
        std::string place = "// Made from schema/tables/" + file + ".txt.\n", source = place, descriptions;
        std::set<std::string> enums;
        std::vector<std::string> names;
        for (const SchemaRecord* table : tables) {
            std::string name = "DBC_" + table->name, key = CppType(table->members[0].type, false), body;
            std::set<std::string> forward;
            std::vector<SchemaMember> members = table->members;
            for (SchemaMember& column : members) {
                Visit(column.type, [&](const SchemaType& type) {
                    if (type.kind != SchemaType::Enum) return;
                    forward.insert("enum class " + CppName(type.name) + " : int32_t;");
                    enums.insert(HeaderOf(type));
                });
                column.name = ColumnMember(column);
                body += "    " + CppType(column.type, true) + " " + CppName(column.name) + Default(column.type, true) + ";" + Remark(column.comment);
            }
            std::vector<std::string> properties;
            for (const Localized& group : LocalizedOf(*table)) {
                std::string languages;
                for (const SchemaMember* column : group.languages)
                    if (column) languages += (languages.empty() ? "" : ", ") + CppName(ColumnMember(*column));
                const SchemaMember* first = *std::find_if(std::begin(group.languages), std::end(group.languages), [](auto* column) { return column; });
                body += (properties.empty() ? "\n    // In the player's language.\n    const " : "    const ") + CppType(first->type, true) + "& Get" + group.name +
                        "() const { return InLanguage(" + languages + "); }\n";
                properties.push_back(group.name);
            }
            Write("data/" + name + ".h", place + "#pragma once\n\n#include \"data/DBC_Base.h\"\n\n" + Joined(forward, "", "\n") + (forward.empty() ? "" : "\n") +
                  Comment(table->comment) + "struct " + name + " : DBC_Rows<" + name + ", " + key + "> {\n" + body + "};\nPLAIN_TYPE(" + name + ")\n");
            source += "#include \"generated/data/" + name + ".h\"\n";
            descriptions += "\n" + Description(name, "DBC_Base", members, properties);
            names.push_back(name);
        }
        Write("data/" + file + ".cpp", source + Joined(enums, "#include \"", "\"\n") + descriptions + Registrations(names));
    }

    void Write(const std::string& file, const std::string& text) {
        std::filesystem::path path = output / file;
        written.insert(path);
        std::ifstream old(path, std::ios::binary);
        if (old && std::string(std::istreambuf_iterator<char>(old), {}) == text) return;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream stream(path, std::ios::binary);
        stream << text;
        if (!stream.flush()) throw std::runtime_error("cannot write " + path.string());
    }

    // What an earlier schema declared and this one does not.
    void RemoveOthers() const {
        for (const char* folder : {"enums", "net", "data"}) {
            if (!std::filesystem::is_directory(output / folder)) continue;
            std::vector<std::filesystem::path> others;
            for (const auto& entry : std::filesystem::directory_iterator(output / folder))
                if (!written.contains(entry.path())) others.push_back(entry.path());
            for (const auto& path : others) std::filesystem::remove(path);
        }
    }

    const Schema& schema;
    std::filesystem::path output;
    std::set<std::filesystem::path> written;
};

}  // namespace

int main(int argc, char** argv) {
    if (argc != 3) {
        std::cerr << "usage: generate SCHEMA_FOLDER OUTPUT_FOLDER\n";
        return 2;
    }
    try {
        Schema schema = Schema::Read(argv[1]);
        Generator(schema, argv[2]).Run();
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
