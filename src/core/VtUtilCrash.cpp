/*
 * Passes log lines, keys and handled errors to the crash-report service, and ends the game when it
 * can't go on. The named reports trim their call stack as needed and meet in Send, which checks
 * the switches and the time limit; the overload for a std::exception goes to the service directly.
 * The service and the quit box are hooks that may be unset, so they are tested before use.
 */
#include "core/VtUtilCrash.h"

#include "core/VtTaskGroupManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Clock.h"

// ShowQuitBox puts these names into the reason of its report.
ENUM_VALUES(eReLoginKind, {"VtUITweenAnimManager_Is_Null", 6000}, {"VtUISoundManager_Is_Null", 6001}, {"VtPrefabPool_Is_Null", 6002},
            {"VtNetGameData_Is_Null", 6003}, {"VtGameDataMgr_Is_Broken", 6004})

namespace VtUtil {

CrashReportService* crashReports = nullptr;
// Starts with a usable default because Send calls it without a test.
std::function<std::string()> currentRequestNames = [] { return std::string("request is zero"); };
std::function<bool(int, std::function<void()>)> showQuitMessage;
bool InitCrashReport = false;
bool UseCrashLog = true;
bool UseCrashProtocol = false;
bool UseCrashException = true;

namespace {

// A report and the limit of one every three seconds, by a clock that the player can't set.
void Send(const std::string& name, const std::string& reason, const std::string& stackTrace) {
    constexpr double seconds = 3;
    // Set back by the full interval, so the first report isn't held up.
    static double lastSendTime = Clock::RealTime() - seconds;
    if (!InitCrashReport || !UseCrashException || !crashReports) return;
    double now = Clock::RealTime();
    // A time before the last report means that the clock began anew; the report then goes out
    // instead of waiting for the clock to catch up.
    if (now >= lastSendTime && now - lastSendTime < seconds) return;
    // Set before the error is recorded, so that the key is in place for this report.
    Crash_KeyValue("CurrentRequestNames", currentRequestNames());
    crashReports->RecordException({name, reason, stackTrace});
    // Reports that were dropped don't reach this line and so don't prolong the wait.
    lastSendTime = now;
}

}  // namespace

void Crash_Log(const std::string& text) {
    if (IsCrashLog() && crashReports) crashReports->Log(text);
}

void Crash_KeyValue(const std::string& key, const std::string& value) {
    if (IsCrashLog() && crashReports) crashReports->SetCustomKey(key, value);
}

void Crash_Exception(const std::string& name, const std::string& reason, int removeLine) {
    Send(name, reason, RemoveCallstackLine(CallStack(), removeLine));
}

void Crash_Exception(const std::string& name) { Send(name, name, RemoveCallstackLine(CallStack(), 3)); }

void Crash_Exception_AddString(const std::string& name, const std::string& reason, const std::string& addString) {
    Send(name, reason, RemoveCallstackLine(CallStack(), 2, addString));
}

void Crash_ExceptionTrace(const std::string& name, const std::string& reason, const std::string& stackTrace) { Send(name, reason, stackTrace); }

void Crash_Exception(const std::exception& exception) {
    if (crashReports) crashReports->RecordException({exception.what(), exception.what(), CallStack()});
}

// Returns the stack whole, without addString, when nothing is to be removed or there are too few
// line breaks. Otherwise "a\nb\nc" with 1 line removed and "!" added becomes "b!\nc".
std::string RemoveCallstackLine(const std::string& stackTrace, int removeLine, const std::string& addString) {
    if (removeLine <= 0) return stackTrace;
    size_t start = 0;
    for (int i = 0; i < removeLine; ++i) {
        size_t end = stackTrace.find('\n', start);
        if (end == std::string::npos) return stackTrace;
        start = end + 1;
    }
    size_t firstEnd = std::min(stackTrace.find('\n', start), stackTrace.size());
    return stackTrace.substr(start, firstEnd - start) + addString + stackTrace.substr(firstEnd);
}

// Tasks stop first, so none runs on behind the box; IsInstancing keeps a missing manager from
// being made just for this.
void ShowQuitBox(eReLoginKind kind) {
    if (VtTaskGroupManager::IsInstancing()) VtTaskGroupManager::Get()->StopAllTaskGroup();
    Crash_Exception("VtUtil.ShowReLoginBox", std::string("kind = ") + TypeOf<eReLoginKind>().NameOf(int(kind)), 2);
    // The box gets ApplicationQuit as its callback; without a hook, or when it returns false, the
    // game quits here.
    if (!showQuitMessage || !showQuitMessage(int(kind), ApplicationQuit)) ApplicationQuit();
}

void ApplicationQuit() { Engine::Quit(); }

}  // namespace VtUtil
