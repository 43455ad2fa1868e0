// Opens the database of the content package, and reads its tables, a few in each frame. VtFreeBundleDataManager reads
// the table FreeBundleString, which comes with the application.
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
    int32_t getAll_totalCount = 1;     // the number of tables, for getAllPercent
    int32_t getAll_currentCount = 0;

    // Opens the database. Logs and returns false if it is missing or damaged.
    bool RegisterAll(bool encryption);
    // Reads all tables at once. Throws a DataError if a table can't be read.
    void GetAll();
    // Reads `Count` tables per frame. An error ends the routine.
    Routine _GetAll(int Count);
    float getAllPercent() const { return float(getAll_currentCount) / float(std::max(getAll_totalCount, 1)); }
    // Empties every table and closes the databases.
    void Clear();

    // All tables, sorted by name, ignoring case; DataVersion comes last.
    static const std::vector<DataTable*>& Tables();
};

// Reads the tables from a folder. Each table has its own file, such as "GameData/ItemData.bytes". Only DataVersion has
// no file.
class DBC_SERVER_SQL_Table_List {
public:
    static void RegisterAll(const std::string& path);
    static void GetAll();
    static void Clear();
};
