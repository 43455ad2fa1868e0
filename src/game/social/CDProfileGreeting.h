// The lines with which the player greets visitors.
#pragma once

#include "engine/bind/Context.h"

struct UserInfo;

class CDProfileGreeting final : public Context {
    CLASS_TYPE(CDProfileGreeting)

public:
    void SetByDB(const UserInfo& userInfo);
};
