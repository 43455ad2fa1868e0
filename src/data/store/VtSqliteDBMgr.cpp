/*
 * Keeps one shared default database and, beside it, databases that serve a single table.
 * Registering stores just the bytes; GetDBBySample() opens them on demand and keeps the handle in
 * m_dbDic until DisposeDB() or Clear() closes it. Callers receive shared pointers, so a VtSqliteDB
 * object can outlive its entry here, but it has been disposed by then.
 */
#include "data/store/VtSqliteDBMgr.h"

#include "engine/device/Files.h"

std::unique_ptr<VtSqliteDBMgr> VtSqliteDBMgr::instance;
VtSqliteDBMgr::Func_Log VtSqliteDBMgr::m_LogFunc_Normal, VtSqliteDBMgr::m_LogFunc_Warning,
    VtSqliteDBMgr::m_LogFunc_Error;
std::string VtSqliteDBMgr::CodecKey;

VtSqliteDBMgr& VtSqliteDBMgr::Instance() {
    if (!instance) instance.reset(new VtSqliteDBMgr);
    return *instance;
}

bool VtSqliteDBMgr::MakeDefaultDBFile(bool encryption, std::string_view bytes) {
    if (bytes.empty()) return false;
    LogWarning("VtSqliteDBMgr.MakeDefaultDBFile ");
    // Opening comes before disposing: if the constructor or the connection throws, m_defaultDB
    // hasn't been touched yet.
    auto db = std::make_shared<VtSqliteDB>(VtSqliteDB::OpenReadOnlyDbConnection(encryption, bytes), bytes);
    if (m_defaultDB) m_defaultDB->Dispose();
    m_defaultDB = std::move(db);
    return true;
}

bool VtSqliteDBMgr::ResisterDBFile(const std::string& dbTableName, Image bytes) {
    if (!bytes) return false;
    LogWarning("VtSqliteDBMgr.ResisterDBFile [dbTableName = {0}, bytes] ", dbTableName);
    // Replaces the bytes alone. If the table's database is already open, m_dbDic keeps serving it
    // until DisposeDB() drops it.
    m_TableNameToBytes[dbTableName] = std::move(bytes);
    return true;
}

bool VtSqliteDBMgr::ResisterDBFile(const std::string& dbTableName, const std::string& dbFilePath) {
    if (dbFilePath.empty()) return false;
    LogWarning("VtSqliteDBMgr.ResisterDBFile [dbTableName = {0}, dbFilePath = {1}] ", dbTableName, dbFilePath);
    std::string bytes;
    if (Files::Read(dbFilePath, bytes) != FileResult::Done) return false;
    return ResisterDBFile(dbTableName, std::make_shared<const std::string>(std::move(bytes)));
}

std::shared_ptr<VtSqliteDB> VtSqliteDBMgr::GetDB(const std::string& dbTableName) {
    return m_defaultDB ? m_defaultDB : GetDBBySample(dbTableName);
}

std::shared_ptr<VtSqliteDB> VtSqliteDBMgr::GetDBBySample(const std::string& dbTableName) {
    LogWarning("VtSqliteDBMgr.GetDBBySample [dbTableName = {0}] ", dbTableName);
    auto image = m_TableNameToBytes.find(dbTableName);
    if (image == m_TableNameToBytes.end()) return m_defaultDB;
    // The lookup inserts a null entry for a new name. If opening fails, the handler below erases
    // that entry again, because DisposeDB() and Clear() call Dispose() on what they find without a
    // null check.
    std::shared_ptr<VtSqliteDB>& db = m_dbDic[dbTableName];
    if (db) return db;
    try {
        db = std::make_shared<VtSqliteDB>(VtSqliteDB::OpenReadOnlyDbConnection(false, *image->second), *image->second);
    } catch (...) {
        m_dbDic.erase(dbTableName);
        throw;
    }
    return db;
}

void VtSqliteDBMgr::DisposeDB(const std::string& dbTableName) {
    LogWarning("VtSqliteDBMgr.DisposeDB [dbTableName = {0}] ", dbTableName);
    auto db = m_dbDic.find(dbTableName);
    if (db == m_dbDic.end()) return;
    db->second->Dispose();
    m_dbDic.erase(db);
}

void VtSqliteDBMgr::Clear() {
    LogWarning("VtSqliteDBMgr.Clear");
    // Doesn't go through Instance(), which would create a registry just to destroy it.
    if (!instance) return;
    for (auto& [name, db] : instance->m_dbDic) db->Dispose();
    if (instance->m_defaultDB) instance->m_defaultDB->Dispose();
    instance.reset();
}
