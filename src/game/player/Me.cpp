#include "game/player/Me.h"

#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"

bool IsMe(const Text& playerId) {
    const CDUser* me = CDUser::Mine();
    return me && me->Profile->UserID() == playerId;
}

Text MyId() {
    const CDUser* me = CDUser::Mine();
    return me ? me->Profile->UserID() : "";
}
