// Receives the notices that the platform sends to a player who is there: somebody ate from his food, mail has come, a
// guild took him in. Each is applied at once to what the player sees. The game server's own pushes go another way
// (VtGameServerMessage).
//
// A notice names its kind ("pushDataId", a Ref_PushData) and carries a record ("pushData").
#pragma once

#include "engine/base/Value.h"
#include "net/VtNetFunction.h"

class VtOnlinePush {
public:
    // The listener of the platform's session. Never fails: what goes wrong is reported, and the notice ends there.
    static void RecvBody(const Value& body);

    // The record of a notice, or none when it carries nothing of the kind.
    template <class T>
    static std::optional<T> GetPushData(const Value& pushData) {
        return pushData.IsMap() ? VtNetFunction::ToObjectByDic<T>(pushData) : std::nullopt;
    }
};
