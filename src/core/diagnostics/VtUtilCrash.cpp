/*
 * Passes log lines, keys and errors to the service that Hooks::crashReports returns, and drops
 * them if there is none. Log lines and keys depend on IsCrashLog, reports on CanSend. Send stores
 * the time of its report in lastSendTime, so the functions that go through it share one limit.
 * ShowQuitBox reports a fatal error through the same path before the game ends.
 */
#include "core/diagnostics/VtUtilCrash.h"

#include "core/Hooks.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/VtTaskGroupManager.h"
#include "engine/base/Log.h"
#include "engine/scene/Clock.h"

ENUM_VALUES(eReLoginKind, {"VtUITweenAnimManager_Is_Null", 6000}, {"VtUISoundManager_Is_Null", 6001},
            {"VtPrefabPool_Is_Null", 6002}, {"VtNetGameData_Is_Null", 6003}, {"VtGameDataMgr_Is_Broken", 6004})

namespace VtUtil {

bool InitCrashReport = false;
bool UseCrashLog = true;
bool UseCrashProtocol = false;
bool UseCrashException = true;

namespace {

std::optional<double> lastSendTime;
const VtGameReset reset(VtGameReset::Application, [] { lastSendTime.reset(); });

// Whether a report may be sent now. At most one report is sent every three seconds. Call this function before
// CallStack, because CallStack is slow.
bool CanSend() {
    if (!InitCrashReport || !UseCrashException || !Hooks::crashReports()) return false;
    double now = Clock::RealTime();
    // A report at 10.0 s blocks one at 12.9 s, but not one at 13.0 s. If the clock is behind the
    // stored time, a report is allowed, because otherwise none could be sent until the clock
    // caught up.
    return !lastSendTime || now < *lastSendTime || now - *lastSendTime >= 3;
}

void Send(const std::string& name, const std::string& reason, const std::string& stackTrace) {
    Crash_KeyValue("CurrentRequestNames", Hooks::currentRequestNames());
    Hooks::crashReports()->RecordException({name, reason, stackTrace});
    lastSendTime = Clock::RealTime();
}

}  // namespace

void Crash_Log(const std::string& text) {
    if (IsCrashLog() && Hooks::crashReports()) Hooks::crashReports()->Log(text);
}

void Crash_KeyValue(const Text& key, const Text& value) {
    if (!IsCrashLog() || !Hooks::crashReports()) return;
    Hooks::crashReports()->SetCustomKey(key.IsNone() ? "null" : key, value.IsNone() ? "null" : value);
}

void Crash_Exception(const std::string& name, const std::string& reason, int removeLine) {
    if (CanSend()) Send(name, reason, RemoveCallstackLine(CallStack(), removeLine));
}

void Crash_Exception(const std::string& name) {
    if (CanSend()) Send(name, name, RemoveCallstackLine(CallStack(), 3));
}

void Crash_Exception_AddString(const std::string& name, const std::string& reason, const std::string& addString) {
    if (CanSend()) Send(name, reason, RemoveCallstackLine(CallStack(), 2, addString));
}

void Crash_ExceptionTrace(const std::string& name, const std::string& reason, const std::string& stackTrace) {
    if (CanSend()) Send(name, reason, stackTrace);
}

// This overload skips CanSend and leaves lastSendTime alone, so it doesn't delay the next limited
// report either.
void Crash_Exception(const std::exception& exception) {
    if (Hooks::crashReports())
        Hooks::crashReports()->RecordException({exception.what(), exception.what(), CallStack()});
}

// For the lines a, b, c, d with removeLine 2 and addString "!", the result is c!, d. A trace with
// fewer than removeLine line breaks comes back unchanged, without addString.
std::string RemoveCallstackLine(const std::string& stackTrace, int removeLine, const std::string& addString) {
    if (removeLine <= 0) return stackTrace;
    size_t start = 0;
    for (int i = 0; i < removeLine; ++i) {
        size_t end = stackTrace.find('\n', start);
        if (end == std::string::npos) return stackTrace;
        start = end + 1;
    }
    // If the remaining line is the last, find returns npos. It must become the text's size,
    // because substr throws for a start beyond the end.
    size_t firstEnd = std::min(stackTrace.find('\n', start), stackTrace.size());
    return stackTrace.substr(start, firstEnd - start) + addString + stackTrace.substr(firstEnd);
}

void ShowQuitBox(eReLoginKind kind) {
    if (VtTaskGroupManager::IsInstancing()) VtTaskGroupManager::Get()->StopAllTaskGroup();
    // The three-second limit applies here too. After a recent report this one is dropped, but the
    // message is still shown.
    Crash_Exception("VtUtil.ShowReLoginBox", std::string("kind = ") + TypeOf<eReLoginKind>().NameOf(int(kind)), 2);
    if (!Hooks::showQuitMessage(int(kind), ApplicationQuit)) ApplicationQuit();
}

void ApplicationQuit() { Engine::Quit(); }

}  // namespace VtUtil
