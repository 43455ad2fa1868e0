// Loads the game's tables. Comes with the content package as a template that holds the database, opens it when the game
// is prepared, and is gone once VtTask_PreLoadingGameData has read everything; the rows stay.
#pragma once

#include "core/VtTask_Base.h"
#include "data/DBC_SQL_Table_List.h"
#include "engine/asset/Template.h"

// What the load needs of rooms above this one. Start-up installs it; what is missing counts as a manager that can't be
// made.
struct VtGameDataNeeds {
    // The game data manager's template in the content package, or none, and the return of that package after the load.
    static inline std::function<Ref<Template>()> FindTemplate;
    static inline std::function<void()> UnloadPackage;
    // Each makes sure that a manager is there and prepares it: false when there is none.
    static inline std::function<bool()> InitTweenAnimManager, InitSoundManager, InitNetGameData, InitPrefabPool;
};

class VtGameDataMgr final : public Component {
    CLASS_TYPE(VtGameDataMgr)

public:
    // The manager, made from its template if need be; none once the load has begun, until the next login.
    static VtGameDataMgr* Get();
    static bool IsInstancing() { return bool(m_Instance); }
    // Whether the tables can be asked: they are being read, or have been.
    static bool IsUsable() { return IsInstancing() || m_IsDBCLoadComplete; }

    // Set when the load begins, and cleared when it fails or the player goes back to the login.
    static bool m_IsDBCLoadComplete;
    // Another database for developers to try out in place of the package's; empty for none. Players' builds ignore it.
    static std::string CustomData;

    // Empties the tables and opens the database. Does nothing the second time.
    void Init();
    // Reads all tables, 30 a frame. When that fails, m_IsDBCLoadComplete is false in the end.
    Routine _LoadAll(VtProgress print);
    // Closes the databases, and empties the tables on demand.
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

// The step of start-up that reads the tables and what is derived from them. Nobody gets past it without them: it ends
// in the quit box.
class VtTask_PreLoadingGameData final : public VtTask_Base {
    CLASS_TYPE(VtTask_PreLoadingGameData)

public:
    explicit VtTask_PreLoadingGameData(int amount) { m_MyTaskAmount = amount; }
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_PreLoadingGameData()"; }
};
