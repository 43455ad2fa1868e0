// The event for new and returning players.
#pragma once

#include "engine/bind/Context.h"

class CDWelcomeEventPromotion final : public Context {
    CLASS_TYPE(CDWelcomeEventPromotion)
};
