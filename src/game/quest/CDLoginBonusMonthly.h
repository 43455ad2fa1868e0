// The monthly login bonus.
#pragma once

#include "engine/bind/Context.h"

class CDLoginBonusMonthly final : public Context {
    CLASS_TYPE(CDLoginBonusMonthly)
};
