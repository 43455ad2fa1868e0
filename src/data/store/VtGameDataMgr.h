// Loads the game's tables from the database in the content package. VtTask_PreLoadingGameData destroys this object
// once everything is read; the rows stay.
#pragma once

#include "core/tasks/VtTask_Base.h"
#include "data/store/DBC_SQL_Table_List.h"
#include "engine/asset/Template.h"

class VtGameDataMgr final : public Component {
    CLASS_TYPE(VtGameDataMgr)

public:
    // Creates the manager if the tables have yet to be loaded. Returns null once they are loaded.
    static VtGameDataMgr* Get();
    static bool IsInstancing() { return bool(m_Instance); }
    // Whether the tables can be queried. This is already possible while they are being loaded.
    static bool IsUsable() { return IsInstancing() || m_IsDBCLoadComplete; }

    // Despite its name, this is already true when loading begins. A failed load or a return to the login resets it.
    static bool m_IsDBCLoadComplete;
    // A developer's database, as bytes. It replaces the one in the content package. Release builds ignore it.
    static std::string CustomData;

    // Empties the tables and opens the database. Does nothing the second time.
    void Init();
    // Reads all tables, 30 a frame. If that fails, m_IsDBCLoadComplete is false afterwards.
    Routine _LoadAll(VtProgress print);
    // Closes the databases. If dbData is true, also clears the tables.
    void Clear(bool dbData);
    void ClearData() { m_DBC_SQL_List.Clear(); }

    bool UseEncryption = false;
    DBC_SQL_Table_List m_DBC_SQL_List;

private:
    static void LogNormal(const std::string& error);
    static void LogWarning(const std::string& error);
    static void LogError(const std::string& error);
    void OnFrame() override;
    void OnDestroyed() override { Clear(false); }
    void OnQuit() override { Clear(true); }

    static Ref<VtGameDataMgr> m_Instance;
    bool m_bInit = false;
    bool isOpen = false;  // there is a database to read
    VtProgress MyPrint;
};
