/*
 * Creates the single manager of the game data from a stored template, opens its database and reads
 * the tables over several frames. Init must run before _LoadAll because it sets isOpen, without
 * which the routine reads nothing and resets the flag. OnFrame passes the progress on once
 * _LoadAll has stored its receiver. The static m_IsDBCLoadComplete outlives the object and decides
 * whether Get may create another one.
 */
#include "data/store/VtGameDataMgr.h"

#include "core/diagnostics/VtDebug.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/state/VtGameReset.h"
#include "data/store/VtSqliteDBMgr.h"
#include "engine/base/Log.h"
#include "engine/scene/Engine.h"
#include "generated/enums/eBundleNameType.h"

DESCRIBE(VtGameDataMgr, Component, FIELD(UseEncryption), FIELD(m_DBC_SQL_List))

static constexpr int TABLES_A_FRAME = 30;

Ref<VtGameDataMgr> VtGameDataMgr::m_Instance;
bool VtGameDataMgr::m_IsDBCLoadComplete = false;
std::string VtGameDataMgr::CustomData;

VtGameDataMgr* VtGameDataMgr::Get() {
    // Once the flag is set, a missing instance is not replaced and the result is null.
    if (m_Instance || m_IsDBCLoadComplete || Engine::IsQuitting()) return m_Instance.Get();
    const Ref<Template> stored = VtUtil::ResourcesLoad<Template>("VtGameDataMgr", eBundleNameType::Singleton_GameData);
    if (!stored) {
        ::LogError("The content package has no template \"VtGameDataMgr\"");
        return nullptr;
    }
    m_Instance = stored->Copy().Get<VtGameDataMgr>();
    if (m_Instance) m_Instance->GetNode().KeepAcrossScenes();
    return m_Instance.Get();
}

void VtGameDataMgr::Init() {
    if (m_bInit) return;
    VtSqliteDBMgr::m_LogFunc_Normal = LogNormal;
    VtSqliteDBMgr::m_LogFunc_Warning = LogWarning;
    VtSqliteDBMgr::m_LogFunc_Error = LogError;
    m_bInit = true;
    m_DBC_SQL_List.Clear();
    isOpen = m_DBC_SQL_List.RegisterAll(UseEncryption);
    if (CustomData.empty() || !Engine::IsDevelopmentBuild()) return;
    try {
        // The `|=` keeps isOpen true if RegisterAll returned true. If this call throws, isOpen
        // stays as it was.
        isOpen |= VtSqliteDBMgr::Instance().MakeDefaultDBFile(UseEncryption, CustomData);
    } catch (const DataError& error) {
        ::LogError(std::string("The custom game data can't be opened: ") + error.what());
    }
}

Routine VtGameDataMgr::_LoadAll(VtProgress print) {
    MyPrint = std::move(print);
    m_IsDBCLoadComplete = true;
    // The object may be destroyed during the wait below, so its members are read afterwards only
    // if this reference still holds.
    const Ref<VtGameDataMgr> self(this);
    if (isOpen) co_await Start(m_DBC_SQL_List._GetAll(TABLES_A_FRAME));
    // _GetAll stops at the first table that can't be read.
    if (self && (!isOpen || m_DBC_SQL_List.getAll_currentCount != int(DBC_SQL_Table_List::Tables().size())))
        m_IsDBCLoadComplete = false;
}

void VtGameDataMgr::Clear(bool dbData) {
    if (dbData) m_DBC_SQL_List.Clear();
    VtSqliteDBMgr::Clear();
    // A manager that isn't the current instance must not unregister the one that is.
    if (m_Instance == this) m_Instance = nullptr;
    m_bInit = false;
}

void VtGameDataMgr::OnFrame() {
    if (MyPrint) MyPrint->Output(m_DBC_SQL_List.getAllPercent());
}

void VtGameDataMgr::LogNormal(const std::string& error) { VtDebug::Log(eVtDebug::GameData, error); }
void VtGameDataMgr::LogWarning(const std::string& error) { VtDebug::LogWarning(eVtDebug::GameData, error); }

static std::unordered_set<std::string> told;
static const VtGameReset reset(VtGameReset::Application, [] { told.clear(); });

// Logs each error once, since a window may ask for a missing row in every frame.
void VtGameDataMgr::LogError(const std::string& error) {
    // The insertion succeeds only for a text that isn't in the set yet.
    if (told.insert(error).second) VtDebug::LogError(eVtDebug::GameData, error);
}
