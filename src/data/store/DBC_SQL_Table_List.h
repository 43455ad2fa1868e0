// Opens the database of the content package, and reads all its tables over some frames. The table FreeBundleString is
// not among them; it comes with the application (VtFreeBundleDataManager).
#pragma once

#include "data/store/DataTable.h"
#include "engine/asset/Assets.h"
#include "engine/scene/Routine.h"

// Reads all tables from one database. The file VtGameDataMgr.template says which database.
class DBC_SQL_Table_List {
public:
    RECORD_TYPE(DBC_SQL_Table_List)

    std::string m_AddAssetDataPath;
    Ref<DataAsset> m_DefaultGameData;  // the database
    int32_t getAll_totalCount = 1;     // the number of tables, for the progress
    int32_t getAll_currentCount = 0;

    // Opens the database. Logs and returns false if it is missing or damaged.
    bool RegisterAll(bool encryption);
    // Reads every table in one go. Throws a DataError at the first that can't be read.
    void GetAll();
    // Reads `Count` tables per frame. An error ends the routine.
    Routine _GetAll(int Count);
    float getAllPercent() const { return float(getAll_currentCount) / float(std::max(getAll_totalCount, 1)); }
    // Empties every table and closes the databases.
    void Clear();

    // All tables, sorted by name, ignoring case; DataVersion comes last.
    static const std::vector<DataTable*>& Tables();
};

// Reads each table from its own file in a folder, such as "GameData/ItemData.bytes". Only DataVersion has no file.
class DBC_SERVER_SQL_Table_List {
public:
    static void RegisterAll(const std::string& path);
    static void GetAll();
    static void Clear();
};
