// The registry of databases. Tables normally get their rows from the default database. A table that is needed before
// the default database is open, such as the start-up texts, can have a small database of its own.
#pragma once

#include "data/store/VtSqliteDB.h"
#include "engine/base/Format.h"

class VtSqliteDBMgr {
public:
    using Func_Log = void (*)(const std::string& text);
    // The contents of a database file.
    using Image = std::shared_ptr<const std::string>;

    // Returns the registry of databases. The first call creates an empty one.
    static VtSqliteDBMgr& Instance();
    static bool IsInstanceExist() { return instance != nullptr; }

    // Opens the bytes of a database file as the new default database. Returns false if `bytes` is empty. If the bytes
    // are no valid database, throws a DataError and keeps the previous default database.
    bool MakeDefaultDBFile(bool encryption, std::string_view bytes);
    // Registers a database for one table, to be opened on first use. False if the bytes or the file are missing.
    bool ResisterDBFile(const std::string& dbTableName, Image bytes);
    bool ResisterDBFile(const std::string& dbTableName, const std::string& dbFilePath);

    // The database for a table, or null.
    std::shared_ptr<VtSqliteDB> GetDB(const std::string& dbTableName);          // prefers the default database
    std::shared_ptr<VtSqliteDB> GetDBBySample(const std::string& dbTableName);  // the table's own DB, else the default
    // Closes a table's own database. It opens again when it is needed.
    void DisposeDB(const std::string& dbTableName);
    // Closes every database and destroys the registry, so databases must be registered again.
    static void Clear();

    // Log callbacks for the tables. Unset until the game data manager sets them.
    static Func_Log m_LogFunc_Normal, m_LogFunc_Warning, m_LogFunc_Error;
    template <class... Values>
    static void Log(std::string_view text, const Values&... values) {
        Write(m_LogFunc_Error, text, values...);
    }
    template <class... Values>
    static void LogNormal(std::string_view text, const Values&... values) {
        Write(m_LogFunc_Normal, text, values...);
    }
    template <class... Values>
    static void LogWarning(std::string_view text, const Values&... values) {
        Write(m_LogFunc_Warning, text, values...);
    }
    template <class... Values>
    static void LogError(std::string_view text, const Values&... values) {
        Write(m_LogFunc_Error, text, values...);
    }

    // The key of encrypted databases: "0x" and 32 hexadecimal digits. It comes from the settings of the build or the
    // device, never from the code.
    static std::string CodecKey;

private:
    VtSqliteDBMgr() = default;
    template <class... Values>
    static void Write(Func_Log log, std::string_view text, const Values&... values) {
        if (!log) return;
        if constexpr (sizeof...(Values) == 0)
            log(std::string(text));
        else
            log(Format(text, values...));
    }

    std::unordered_map<std::string, Image> m_TableNameToBytes;
    std::unordered_map<std::string, std::shared_ptr<VtSqliteDB>> m_dbDic;
    std::shared_ptr<VtSqliteDB> m_defaultDB;
    static std::unique_ptr<VtSqliteDBMgr> instance;
};
