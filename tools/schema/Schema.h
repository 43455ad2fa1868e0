// Reads schema/, which declares the game's tables, message records and enumerations. tools/generate makes C++ code from
// the declarations, and tools/tablebaker makes databases. schema/README.md describes the syntax.
#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

// The message lists all faults in a schema, one per line: "schema/messages/shop.txt:12: unknown type 'Goods'".
struct SchemaError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct SchemaType {
    enum Kind { Bool, Int, Int64, Float, Double, Text, Date, Json, Enum, Record, List, Dict, ModifiedInfo };
    Kind kind = Int;
    std::string name;               // of an enumeration or record, as the schema writes it
    std::vector<SchemaType> parts;  // a list's element, or a dictionary's key and value
};

struct SchemaMember {
    std::string name;
    SchemaType type;
    std::string comment;
    int line = 0;
    std::string of = "";     // for a column of ids: the table or enumeration that the ids come from
    std::string title = "";  // a column's heading in the sheets that developers export
    std::string start = "";  // for a record's member: the default value as written after the "=", or empty
};

// A default of the form "{member value}" sets one member of a record. Splits such a default into the member's name and
// the value. For any other text, both results are empty.
std::pair<std::string, std::string> SplitRecordStart(const std::string& start);

// A constant of a record or a value of an enumeration.
struct SchemaConstant {
    std::string name;
    int64_t value = 0;
    std::string comment;
    size_t before = 0;  // how many of a record's members are declared before this constant; 0 in an enumeration
    int line = 0;
};

// Where a declaration is: the file's path below schema/ without its extension, such as "messages/shop".
struct SchemaPlace {
    std::string file;
    int line = 0;
};

struct SchemaEnum {
    std::string name;  // "Ref_PriceType", or "ChatMessage2.MessageType" for an enumeration inside a record
    std::string comment;
    std::vector<SchemaConstant> values;
    SchemaPlace place;
};

struct SchemaRecord {
    enum Kind { Record, Request, Reply, Push, Chat, Table };
    Kind kind = Record;
    std::string name;  // a table has the same name in the database
    std::string comment;
    std::string base;   // empty for none
    std::string url;    // only for requests
    std::string reply;  // only for requests: the record that answers them
    bool unsent = false;
    bool paid = false;                  // for replies: if the reply is lost, the game loads everything again
    bool grouped = false;               // for tables: several rows may have the same key
    std::vector<SchemaMember> members;  // without the base's members; a table's first column is its key
    std::vector<SchemaConstant> constants;
    SchemaPlace place;
};

class Schema {
public:
    // Reads enums/, tables/ and messages/ below a folder. Throws a SchemaError that lists every fault.
    static Schema Read(const std::filesystem::path& folder);

    // The declarations, sorted by file name. Declarations from the same file keep their order.
    const std::vector<SchemaEnum>& Enums() const { return enums; }
    const std::vector<SchemaRecord>& Records() const { return records; }  // message records of every kind
    const std::vector<SchemaRecord>& Tables() const { return tables; }
    // The comment at the top of each file.
    const std::map<std::string, std::string>& Files() const { return files; }

    // Return null if the schema declares nothing with this name.
    const SchemaEnum* FindEnum(const std::string& name) const;
    const SchemaRecord* FindRecord(const std::string& name) const;
    const SchemaRecord* FindTable(const std::string& name) const;

private:
    friend class SchemaReader;
    std::vector<SchemaEnum> enums;
    std::vector<SchemaRecord> records, tables;
    std::map<std::string, std::string> files;
    std::map<std::string, size_t> enumsByName, recordsByName, tablesByName;
};
