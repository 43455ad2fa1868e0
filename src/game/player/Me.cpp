/*
 * Answers short questions about the logged-in player through CDUser::Mine, which is null when
 * nobody is logged in. Each function therefore checks it before it reads the profile, level or
 * home.
 */
#include "game/player/Me.h"

#include "game/hud/CDLevelInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"

bool IsMe(const Text& playerId) {
    const CDUser* me = CDUser::Mine();
    // With nobody logged in, even an empty id isn't "me", although MyId then returns one.
    return me && me->Profile->UserID() == playerId;
}

Text MyId() {
    const CDUser* me = CDUser::Mine();
    return me ? me->Profile->UserID() : "";
}

int32_t MyLevel() {
    const CDUser* me = CDUser::Mine();
    return me ? me->LevelInfo->UserLevel() : 0;
}

std::shared_ptr<CDField> MyField() {
    const CDUser* me = CDUser::Mine();
    return me ? me->Home->CurrentField() : nullptr;
}

int32_t CountMine(int32_t itemId, bool onlyInventory, bool isCheckColor, bool isAddEquipItem) {
    const CDUser* me = CDUser::Mine();
    return me ? me->GetItemCurrentCount(itemId, onlyInventory, isCheckColor, isAddEquipItem) : 0;
}
