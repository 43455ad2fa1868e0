/*
 * Turns rows of game data into an XML document, using the type descriptions to find each column's
 * name and value. The document is built in memory in `open`, which Begin creates, SaveClassXml
 * fills and SaveClassXml_End takes away and writes to disk. Then MakeDataFile runs the table tool
 * on the written sheet. With makeDataFile set, one SaveClassXml call does all of these steps.
 * Without it, SaveClassXml_Begin must come first and SaveClassXml_End last.
 */
#include "game/devtools/localserver/DataClassExport.h"

#include <filesystem>
#include <pugixml.hpp>
#include <sstream>

#include "engine/base/Digits.h"
#include "engine/device/Device.h"
#include "engine/device/Files.h"

namespace {

struct Sheet {
    pugi::xml_document document;
    // A handle into document that owns nothing, so it is valid as long as the document beside it
    // exists.
    pugi::xml_node root;
};
std::unique_ptr<Sheet> open;  // the sheet that is being filled; there is only one at a time

// Depends on the working directory: when started in /game/bin, the folder is /game/Data.
std::string DataFolder() { return std::filesystem::current_path().parent_path().string() + "/Data"; }
std::string ExportFolder() { return DataFolder() + "/Excel"; }

// Removes every occurrence, so "DBC_ItemData" without "DBC_" is "ItemData". The part must not be
// empty, because an empty part is found again and again and the loop would not end.
std::string Without(std::string text, std::string_view part) {
    for (size_t at; (at = text.find(part)) != std::string::npos;) text.erase(at, part.size());
    return text;
}

// Writes a value as the text of a table cell. A flag becomes 1 or 0, and a value of an enumeration becomes its name.
// The entries of a list are separated by "|".
std::string TextOf(const Type& type, const void* value) {
    switch (type.kind) {
        case Kind::Bool:
            return *static_cast<const bool*>(value) ? "1" : "0";
        case Kind::Enum: {
            const int64_t number = ReadInteger(type, value);
            const char* const name = type.NameOf(number);
            // A number that has no name in the enumeration is written as digits, so the value
            // isn't lost.
            return name ? name : std::to_string(number);
        }
        case Kind::Text:
            return *static_cast<const Text*>(value);
        case Kind::Float:
            return ToGeneralText(*static_cast<const float*>(value));
        case Kind::List: {
            std::string all;
            // The list functions take a non-const pointer. The list is just read here.
            void* list = const_cast<void*>(value);
            // A list that is none gives an empty text, like a list without entries. Otherwise each
            // entry is converted by this same function, so 1, 2 and 3 become "1|2|3".
            const size_t count = type.list->isNone(list) ? 0 : type.list->size(list);
            for (size_t i = 0; i < count; ++i)
                all += (i == 0 ? "" : "|") + TextOf(*type.element, type.list->at(list, i));
            return all;
        }
        default:
            return std::to_string(ReadInteger(type, value));
    }
}

void Begin(const std::string& name) {
    // The former sheet is deleted at the start, so an export that stops halfway doesn't leave old
    // data that looks new.
    Files::Delete(ExportFolder() + "/" + name + ".xml");
    // Replaces a sheet that is still open, and its unsaved rows are lost.
    open = std::make_unique<Sheet>();
    pugi::xml_node declaration = open->document.append_child(pugi::node_declaration);
    declaration.append_attribute("version") = "1.0";
    declaration.append_attribute("encoding") = "utf-8";
    declaration.append_attribute("standalone") = "yes";
    open->root = open->document.append_child(name.c_str());
}

}  // namespace

using eSaveXmlResult = VtNetFunction::eSaveXmlResult;

eSaveXmlResult VtNetFunction::SaveClassXml_Begin(const std::string& name) {
    if (!Files::IsFolder(ExportFolder())) return eSaveXmlResult::FilePath_fail;
    Begin(name);
    return eSaveXmlResult::Success;
}

eSaveXmlResult VtNetFunction::SaveClassXml_End(const std::string& name) {
    // Moving the sheet out closes it whatever happens next. After a failed write, the export has
    // to start again with SaveClassXml_Begin.
    const std::unique_ptr<Sheet> sheet = std::move(open);
    if (!sheet) return eSaveXmlResult::SaveData_null;
    std::ostringstream text;
    sheet->document.save(text, "  ");
    const std::string path = ExportFolder() + "/" + name + ".xml", copyFolder = DataFolder() + "/DataXml";
    Files::MakeFolder(copyFolder);
    // The copy is written after the main sheet has succeeded, and the tool runs after both.
    if (Files::Write(path, text.str()) != FileResult::Done ||
        Files::Write(copyFolder + "/" + name + ".xml", text.str()) != FileResult::Done)
        return eSaveXmlResult::FilePath_fail;
    return MakeDataFile(path, ExportFolder(), name) ? eSaveXmlResult::Success : eSaveXmlResult::MakeData_fail;
}

eSaveXmlResult VtNetFunction::SaveClassXml(const Type& rowType, std::span<const char* const> titles,
                                           const std::vector<const void*>* rows, bool makeDataFile) {
    // These checks come before Begin, so a call that they refuse neither deletes the existing
    // sheet nor disturbs an open one.
    if (!rows) return eSaveXmlResult::SaveData_null;
    if (titles.empty()) return eSaveXmlResult::IsNot_Contain_Attribute;
    if (!Files::IsFolder(ExportFolder())) return eSaveXmlResult::FilePath_fail;
    const std::string name = Without(rowType.name, "DBC_");
    if (makeDataFile) Begin(name);
    // Reached without a sheet if makeDataFile is false and SaveClassXml_Begin wasn't called or
    // failed.
    if (!open) return eSaveXmlResult::SaveData_null;

    // Adds one line with an element for each member of the row type. The caller supplies the text
    // for each index, so titles and values share the same layout. "DailyRateArray" becomes the
    // element "DailyRate".
    const auto append = [&](const auto& textOf) {
        pugi::xml_node line = open->root.append_child(name.c_str());
        for (size_t i = 0; i < rowType.members.size(); ++i)
            line.append_child(Without(rowType.members[i].name, "Array").c_str()).text().set(textOf(i).c_str());
    };
    // The first line holds the titles instead of data. A column whose title is empty or missing
    // gets "Empty", so the line still has all columns.
    append([&](size_t i) {
        const std::string title = i < titles.size() ? titles[i] : "";
        return title.empty() ? "Empty" : title;
    });
    for (const void* row : *rows)
        append([&](size_t i) { return TextOf(*rowType.members[i].type, rowType.members[i].In(row)); });
    return makeDataFile ? SaveClassXml_End(name) : eSaveXmlResult::Success;
}

bool VtNetFunction::MakeDataFile(const std::string& xmlPath, const std::string& exportFolder,
                                 const std::string& className) {
    return RunProgram({DataFolder() + "/TableTool.exe", "-c", "-p", "-x", xmlPath, "-e", exportFolder + "/" + className,
                       "-n", className}) == 0;
}
