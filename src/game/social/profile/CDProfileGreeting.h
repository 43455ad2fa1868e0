// The lines with which the player greets visitors.
#pragma once

#include "engine/bind/Context.h"

enum class Type_FriendScriptType : int32_t;
struct UserInfo;

class CDProfileGreeting final : public Context {
    CLASS_TYPE(CDProfileGreeting)

public:
    void SetByDB(const UserInfo& userInfo);
    // One of the visited host's lines for an occasion; empty when there is none.
    std::string GetVisitMessage(Type_FriendScriptType kind) const;
};
