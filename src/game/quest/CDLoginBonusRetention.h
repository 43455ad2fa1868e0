// The login bonus of a returning player.
#pragma once

#include "engine/bind/Context.h"

class CDLoginBonusRetention final : public Context {
    CLASS_TYPE(CDLoginBonusRetention)
};
