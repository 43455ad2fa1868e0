// The home that is being visited, and its owner.
#pragma once

#include "engine/bind/Context.h"

class CDFriendHome final : public Context {
    CLASS_TYPE(CDFriendHome)

public:
    bool IsInit = false;  // filled by a visit
};
