// The player's friends, followers and blocked players.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/net/farming.h"

struct VtDBFriend;

class CDFriend final : public Context, public SharedContext<CDFriend> {
    CLASS_TYPE(CDFriend)

public:
    void SetByDB(const VtDBFriend& record);

    Dict<Text, List<UserFoodTable>> todayEatenFoods;  // by the id of the home's owner
};
