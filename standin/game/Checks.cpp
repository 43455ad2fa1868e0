#include "standin/game/Checks.h"

#include "generated/data/DBC_ItemData.h"
#include "standin/game/PlayerState.h"
#include "standin/game/Wallet.h"

UserInfo& InfoOf(Visit& visit) {
    RefuseUnless(visit.player.info && visit.player.info->gameData, Ref_CmdResult::UNKNOWN_USER);
    return *visit.player.info;
}

const DBC_ItemData& RequireItem(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    RefuseUnless(item != nullptr, Ref_CmdResult::UNKNOWN_ITEM);
    return *item;
}

void Charge(UserGameData& wallet, Ref_PriceType currency, int64_t price) {
    RefuseUnless(Pay(wallet, currency, price), Ref_CmdResult::NOT_ENOUGH_PRICE);
}
