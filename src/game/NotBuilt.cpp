#include "game/NotBuilt.h"

#include <string>
#include <unordered_set>

#include "engine/base/Log.h"

void NotBuilt(std::source_location caller) {
    static std::unordered_set<const char*> logged;
    if (logged.insert(caller.function_name()).second) LogInfo(std::string("Not built yet: ") + caller.function_name());
}
