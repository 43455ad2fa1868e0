/*
 * Sends events to the analytics service under the operation's name, or writes them to the log as
 * one line of joined arguments.
 */
#include "game/analytics/TPStashEvent.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/device/Services.h"
#include "engine/scene/Engine.h"
#include "game/platform/MaskId.h"
#include "generated/enums/TPOperation.h"
#include "net/VtNetwork.h"

void TPStashEvent::Send(TPOperation operation, const Value::Items& arguments) {
    // A failing service must not interrupt the game action that is being reported.
    Engine::Guard("an analytics event", [&] {
        Services::Get().analytics->Stash(TypeOf<TPOperation>().NameOf(int32_t(operation)), arguments);
    });
}

int32_t TPStashEvent_Debug::Func_Debug(TPOperation operation, const Value::Items& arguments) {
    const char* name = TypeOf<TPOperation>().NameOf(int32_t(operation));
    if (!name) return -1;
    std::string joined;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string argument = arguments[i].IsNone() ? std::string() : arguments[i].ToString();
        // Masks the player's own id in the log. The test for empty text keeps a missing argument
        // from matching an id that isn't set yet.
        const bool isMe = !argument.empty() && argument == VtNetwork::m_userID;
        joined += (i > 0 ? " , " : "") + (isMe ? MaskId(argument) : argument);
    }
    // The result is 0 in other builds too, though nothing is logged there.
    if (Engine::IsDevelopmentBuild()) LogInfo(Format("[Quennet Debug] StashEvent->{0}( {1} )", name, joined));
    return 0;
}
