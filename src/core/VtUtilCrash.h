// What the game tells the crash-report service: log lines, keys, and handled errors with the way that led to them.
// Errors go out at most every three seconds; the service is used from the splash on.
#pragma once

#include <string>
#include <string_view>

#include "core/VtDebug.h"
#include "engine/base/Containers.h"

// The service itself: Hooks::crashReports.
class CrashReportService {
public:
    virtual ~CrashReportService() = default;
    virtual void Log(const std::string& text) = 0;
    virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
    virtual void RecordException(const VtCrashException& exception) = 0;
};

// What start-up can't go on without.
enum class eReLoginKind : int32_t {
    VtUITweenAnimManager_Is_Null = 6000,
    VtUISoundManager_Is_Null = 6001,
    VtPrefabPool_Is_Null = 6002,
    VtNetGameData_Is_Null = 6003,
    VtGameDataMgr_Is_Broken = 6004
};
ENUM_TYPE(eReLoginKind)

namespace VtUtil {

// The service is ready; and what may be sent, as the platform's options say.
extern bool InitCrashReport;
extern bool UseCrashLog;
extern bool UseCrashProtocol;
extern bool UseCrashException;
inline bool IsCrashLog() { return InitCrashReport && UseCrashLog; }
inline bool IsCrashProtocol() { return InitCrashReport && UseCrashProtocol; }

void Crash_Log(const std::string& text);
void Crash_KeyValue(const Text& key, const Text& value);  // none is "null" there
// Reports a handled error. So many of the innermost lines of the call stack are left out.
void Crash_Exception(const std::string& name, const std::string& reason, int removeLine);
void Crash_Exception(const std::string& name);
void Crash_Exception_AddString(const std::string& name, const std::string& reason, const std::string& addString);
void Crash_ExceptionTrace(const std::string& name, const std::string& reason, const std::string& stackTrace);
// The same at once, without the limit of three seconds.
void Crash_Exception(const std::exception& exception);
// A stack without its first lines, and a text at the end of the first that is left.
std::string RemoveCallstackLine(const std::string& stackTrace, int removeLine, const std::string& addString = {});

// The last resort: everything stops, one report goes out, and the player can only close the application. It closes by
// itself when no box can be shown.
void ShowQuitBox(eReLoginKind kind);
void ApplicationQuit();

}  // namespace VtUtil
