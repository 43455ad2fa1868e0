// Handles the platform's pushes to an online player, such as eaten food, new mail or a guild admission. Each is applied
// at once. The game server's own pushes go through VtGameServerMessage.
//
// A push names its kind ("pushDataId", a Ref_PushData) and carries a record ("pushData").
#pragma once

#include "engine/base/Value.h"
#include "net/VtNetFunction.h"

class VtOnlinePush {
public:
    // The listener for the platform's session. It never throws: an error is reported and the push is dropped.
    static void RecvBody(const Value& body);

    // The record that a push carries; nullopt if it carries none.
    template <class T>
    static std::optional<T> GetPushData(const Value& pushData) {
        return pushData.IsMap() ? VtNetFunction::ToObjectByDic<T>(pushData) : std::nullopt;
    }
};
