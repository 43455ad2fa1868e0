/*
 * Sends the player's progress and usage counts to the platform's log service. Action logs are
 * built as a set of members and go through Wirte_ActionLog, while summary logs add to a counter
 * named by an enum value. Both paths drop their data unless IsSent agrees, so callers needn't
 * check the session themselves.
 */
#include "game/platform/VtPlatformMgr.h"
#include "game/server/IsLive.h"

namespace {

Value::Members LogOf(const char* category, const std::string& action) {
    Value::Members log = Value::Members::Empty();
    log["category"] = category;
    log["action"] = action;
    return log;
}

// The null check must come first, because logs can be requested while no platform manager exists.
bool IsSent() {
    const VtPlatformMgr* platform = VtPlatformMgr::Get();
    return platform && platform->IsSessionStarted() && IsLive();
}

}  // namespace

void VtPlatformMgr::Write_ActionLog(eActionLog kind, const std::string& label, const std::string& valueStr,
                                    const std::string& customAction) {
    Value::Members log = Value::Members::Empty();
    switch (kind) {
        case eActionLog::ResourcePath:
            log = LogOf("playerStep", "completeResourcePatch");
            break;
        case eActionLog::CharacterCreation:
            log = LogOf("playerStep", "completeCharacterCreation");
            break;
        case eActionLog::NicknameSetting:
            log = LogOf("playerStep", "completeNicknameSetting");
            break;
        case eActionLog::TutorialStart:
            log = LogOf("playerStep", "startTutorial");
            break;
        // Only the two pet kinds use customAction; the others have fixed actions and ignore it.
        case eActionLog::petFail:
            log = LogOf("petFail", customAction);
            break;
        case eActionLog::petLevelUp:
            log = LogOf("petLevelUp", customAction);
            break;
        case eActionLog::opening:
            log = LogOf("opening", "skip");
            break;
    }
    // An empty text leaves its key out instead of sending an empty value.
    if (!label.empty()) log["label"] = label;
    if (!valueStr.empty()) log["valueStr"] = valueStr;
    Wirte_ActionLog(log);
}

void VtPlatformMgr::Write_ActionLog_TutorialComplete(int32_t savePointId) {
    Value::Members log = LogOf("playerStep", "completeTutorial");
    log["label"] = std::to_string(savePointId);
    Wirte_ActionLog(log);
}

void VtPlatformMgr::Wirte_ActionLog(const Value& log) {
    if (!IsSent()) return;
    Services::Get().log->WriteActionLog(log, [](const PzResult&) {});  // a log that can't be sent is lost
}

void VtPlatformMgr::Write_SummaryLog(eSummaryLog kind, const Text& label) {
    if (!IsSent()) return;
    const std::string_view name = TypeOf<eSummaryLog>().NameOf(int64_t(kind));
    // Splits at the first underscore, so clienttest_pausecount adds 1 to "pausecount" under
    // "clienttest". A name without an underscore sends nothing, so a new enum value needs one.
    const size_t joint = name.find('_');
    if (joint == std::string_view::npos) return;
    Services::Get().log->AccumulateValue(std::string(name.substr(0, joint)), std::string(name.substr(joint + 1)), label,
                                         1);
}
