// Exports the game's tables to XML sheets. The developers' table tool makes game data from these sheets. Only works for
// tables whose columns have titles in the schema.
//
//     VtNetFunction::SaveClassXml(rows, true);          // a sheet with one list
//
//     VtNetFunction::SaveClassXml_Begin("Npc");         // a sheet with several lists
//     VtNetFunction::SaveClassXml(rows, false);
//     VtNetFunction::SaveClassXml(groups, false);
//     VtNetFunction::SaveClassXml_End("Npc");
//
// The sheets are written to ../Data/Excel, and copied to ../Data/DataXml.
#pragma once

#include <span>

#include "data/store/Row.h"
#include "engine/base/Type.h"

namespace VtNetFunction {

enum class eSaveXmlResult : int32_t {
    Success = 0,
    SaveData_null = 1,
    FilePath_fail = 2,
    MakeData_fail = 3,  // the tool can't be started, or reports an error
    IsNot_Contain_Attribute = 4
};

eSaveXmlResult SaveClassXml_Begin(const std::string& name);
eSaveXmlResult SaveClassXml_End(const std::string& name);

// Called by the templates below. `titles` has the title of each column; it is empty for a table without titles.
eSaveXmlResult SaveClassXml(const Type& rowType, std::span<const char* const> titles,
                            const std::vector<const void*>* rows, bool makeDataFile);

template <class T>
eSaveXmlResult SaveClassXml(const std::vector<Row<T>>* rows, bool makeDataFile) {
    std::vector<const void*> plain;
    if (rows) plain.assign(rows->begin(), rows->end());
    std::span<const char* const> titles;
    if constexpr (requires { T::TITLES; }) titles = T::TITLES;
    return SaveClassXml(TypeOf<T>(), titles, rows ? &plain : nullptr, makeDataFile);
}
template <class T>
eSaveXmlResult SaveClassXml(const std::vector<Row<T>>& rows, bool makeDataFile) {
    return SaveClassXml(&rows, makeDataFile);
}

// Runs the developers' table tool, which makes game data from a sheet. False if the tool fails.
bool MakeDataFile(const std::string& xmlPath, const std::string& exportFolder, const std::string& className);

}  // namespace VtNetFunction
