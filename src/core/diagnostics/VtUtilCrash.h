// Sends log lines, keys and handled errors with their call stacks to the crash-report service. At most one error is
// sent every three seconds. The service isn't available before the splash screen.
#pragma once

#include <string>
#include <string_view>

#include "core/diagnostics/VtDebug.h"
#include "engine/base/Containers.h"

// The interface to the crash-report service. Hooks::crashReports returns it.
class CrashReportService {
public:
    virtual ~CrashReportService() = default;
    virtual void Log(const std::string& text) = 0;
    virtual void SetCustomKey(const std::string& key, const std::string& value) = 0;
    virtual void RecordException(const VtCrashException& exception) = 0;
};

// Fatal start-up errors.
enum class eReLoginKind : int32_t {
    VtUITweenAnimManager_Is_Null = 6000,
    VtUISoundManager_Is_Null = 6001,
    VtPrefabPool_Is_Null = 6002,
    VtNetGameData_Is_Null = 6003,
    VtGameDataMgr_Is_Broken = 6004
};
ENUM_TYPE(eReLoginKind)

namespace VtUtil {

// InitCrashReport is true when the service is ready. The other flags tell which data may be sent.
extern bool InitCrashReport;
extern bool UseCrashLog;
extern bool UseCrashProtocol;
extern bool UseCrashException;
inline bool IsCrashLog() { return InitCrashReport && UseCrashLog; }
inline bool IsCrashProtocol() { return InitCrashReport && UseCrashProtocol; }

void Crash_Log(const std::string& text);
void Crash_KeyValue(const Text& key, const Text& value);  // a missing text (see Text::IsNone) is sent as "null"
// Reports a handled error, leaving out the innermost `removeLine` frames of the call stack.
void Crash_Exception(const std::string& name, const std::string& reason, int removeLine);
void Crash_Exception(const std::string& name);
void Crash_Exception_AddString(const std::string& name, const std::string& reason, const std::string& addString);
void Crash_ExceptionTrace(const std::string& name, const std::string& reason, const std::string& stackTrace);
// Reports an exception at once, even within three seconds of the last report.
void Crash_Exception(const std::exception& exception);
// Removes the first lines of a stack trace, and appends a text to the first line that remains.
std::string RemoveCallstackLine(const std::string& stackTrace, int removeLine, const std::string& addString = {});

// Handles a fatal error: stops all tasks, sends a report and shows a message. The game ends when the player closes the
// message, or at once if the message can't be shown.
void ShowQuitBox(eReLoginKind kind);
void ApplicationQuit();

}  // namespace VtUtil
