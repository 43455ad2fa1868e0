/*
 * Runs over the list of all tables to load or clear them, either from one packaged database or
 * from a folder with a file per table. The rows themselves stay in the DataTable objects, which
 * both classes share. A database must be registered before the tables are read, because a table
 * remembers a failed attempt to get its database until it is cleared.
 */
#include "data/store/DBC_SQL_Table_List.h"

#include "data/store/VtSqliteDBMgr.h"
#include "engine/asset/Fields.h"
#include "engine/base/Log.h"

DESCRIBE(DBC_SQL_Table_List, void, FIELD(m_AddAssetDataPath), FIELD(m_DefaultGameData), FIELD(getAll_totalCount))

static const char* const VERSION_TABLE = "DataVersion";

const std::vector<DataTable*>& DBC_SQL_Table_List::Tables() {
    static const std::vector<DataTable*> tables = [] {
        std::vector<DataTable*> all = DataTable::All();
        std::erase_if(all, [](const DataTable* table) { return table->GetName() == "FreeBundleString"; });
        // The partition must be stable to keep the order by name that DataTable::All returns.
        std::stable_partition(all.begin(), all.end(),
                              [](const DataTable* table) { return table->GetName() != VERSION_TABLE; });
        return all;
    }();
    return tables;
}

bool DBC_SQL_Table_List::RegisterAll(bool encryption) {
    std::string reason;
    try {
        if (m_DefaultGameData && VtSqliteDBMgr::Instance().MakeDefaultDBFile(encryption, m_DefaultGameData->content))
            return true;
    } catch (const DataError& error) {
        reason = std::string(" ") + error.what();
    }
    LogError("DBC_SQL_Table_List Default DB Connection Failed!!!" + reason);
    return false;
}

void DBC_SQL_Table_List::GetAll() {
    for (DataTable* table : Tables()) table->GetAll();
}

Routine DBC_SQL_Table_List::_GetAll(int Count) {
    getAll_currentCount = 0;
    for (DataTable* table : Tables()) {
        table->GetAll();
        // With a Count of 5, the routine waits after the 5th table, the 10th and so on. A Count
        // below 1 is treated as 1, which also prevents a division by zero.
        if (++getAll_currentCount % std::max(Count, 1) == 0) co_await NextFrame();
    }
}

void DBC_SQL_Table_List::Clear() {
    // The tables let go of their databases before the manager is cleared.
    for (DataTable* table : Tables()) table->Clear();
    VtSqliteDBMgr::Clear();
}

void DBC_SERVER_SQL_Table_List::RegisterAll(const std::string& path) {
    for (const DataTable* table : DBC_SQL_Table_List::Tables())
        if (table->GetName() != VERSION_TABLE)
            VtSqliteDBMgr::Instance().ResisterDBFile(table->GetName(),
                                                     path + "/GameData/" + table->GetName() + ".bytes");
    // Reads the tables at once, so a DataError for unreadable data leaves this function.
    GetAll();
}

void DBC_SERVER_SQL_Table_List::GetAll() {
    for (DataTable* table : DBC_SQL_Table_List::Tables()) table->GetAll();
}

void DBC_SERVER_SQL_Table_List::Clear() {
    for (DataTable* table : DBC_SQL_Table_List::Tables()) table->Clear();
}
