// The context of the developers' cheat console.
#pragma once

#include "engine/bind/Context.h"

class CDUICheatConsole final : public Context {
    CLASS_TYPE(CDUICheatConsole)
};
