/*
 * Logs a caller's signature the first time and raises an event with its short name at every call.
 */
#include "game/NotBuilt.h"

#include <string>
#include <unordered_set>

#include "engine/base/Log.h"
#include "engine/scene/Callback.h"

// "CDQuest::Find" of "const Quest *CDQuest::Find(int) const".
static std::string_view NameOf(std::string_view signature) {
    signature = signature.substr(0, signature.find('('));
    // If no separator is found, npos + 1 wraps to 0 and the whole text is kept.
    return signature.substr(signature.find_last_of(" *&") + 1);
}

Event<std::string_view>& OnNotBuilt() {
    static Event<std::string_view> event;
    return event;
}

void NotBuilt(std::source_location caller) {
    static std::unordered_set<const char*> logged;
    if (logged.insert(caller.function_name()).second) LogInfo(std::string("Not built yet: ") + caller.function_name());
    OnNotBuilt()(NameOf(caller.function_name()));
}
