// Villagers who are invited to a dish at the player's home.
#include "data/rules/GuestTerms.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Dishes.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Belongings.h"
#include "standin/game/player/Overflow.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"

namespace {

// Trades a serving of a placed dish for a guest's reward and affection, then makes the player wait
// before the next invitation. InviteGuest checks the wait, the guest and the dish before it grants
// anything, and EndWait clears the wait early for gems. Both work on the same invitation record,
// whose releaseCoolTime is a Unix time in milliseconds, so the constants here are in milliseconds
// too.
constexpr int64_t hour = 3'600'000, waitForNextGuest = 4 * hour;

// The null checks on the table rows and the affection record come before their fields are read, so
// their order in the condition matters. The player must already have the NPC and must reach both
// the affection level and the player level of the terms.
const DBC_NpcInviteRewTable& RequireGuest(const UserInfo& info, int32_t npcId) {
    const Row<DBC_NpcData> npc = DBC_NpcData::GetData(npcId, false);
    const UserGFInfo* feeling = info.npcGoodFeelExps.Find(npcId);
    const int32_t affection = GetAffectionLevel(info, npcId);
    const Row<DBC_NpcInviteRewTable> terms = GetGuestTerms(npcId);
    RefuseUnless(npc && npc->IsInvitable && feeling && feeling->haveGotten && terms && affection >= terms->NpcGFMinLv &&
                     info.gameData->level >= terms->ReqLevel,
                 Ref_CmdResult::INVALID_INVITE_NPC_FOOD);
    return *terms;
}

InviteNpcFoodRes InviteGuest(RequestContext& context, const InviteNpcFoodReq& req) {
    UserInfo& info = InfoOf(context);
    UserInviteNpcFood& invitation = info.userInviteNpcFood.Make();
    // A wait that ends exactly now counts as over, and so does the 0 that EndWait stores.
    RefuseUnless(invitation.releaseCoolTime <= context.now.ToUnixMilliseconds(),
                 Ref_CmdResult::NOT_YET_INVITE_NPC_FOOD_COOL_TIME);
    const DBC_NpcInviteRewTable& terms = RequireGuest(info, req.npcId);
    UserFieldObject& dish = RequireHomeObject(context, req.fieldObjectId, Ref_CmdResult::INVALID_INVITE_NPC_FOOD);
    RefuseUnless(RequireItem(dish.itemId).Eatable, Ref_CmdResult::INVALID_INVITE_NPC_FOOD);
    RefuseUnless(dish.remainedCount > 0, Ref_CmdResult::NO_REMAINED_FOOD);

    Bag bag(info);
    GiveStack(context, bag, terms.RewItemId, terms.RewItemValue);
    UserGFInfo& feeling = AffectionOf(info, req.npcId);
    feeling.gfExp += terms.RewGFValue;
    invitation.npcId = req.npcId;
    invitation.releaseCoolTime = context.now.ToUnixMilliseconds() + waitForNextGuest;

    InviteNpcFoodRes res;
    res.modifiedInventoryStackItems = bag.Commit();
    res.modifiedNpcGfInfos.Set(req.npcId, feeling);
    res.npcRewId = terms.NpcRewId;
    res.money = GetMoney(*info.gameData);
    res.userInviteNpcFood = invitation;
    // The NPC row can be read without a null check because RequireGuest has already refused an
    // unknown npcId. The dish is passed by reference, so remainedCount is copied to the response
    // only after this call.
    res.newAtePiece = EatServing(context, context.player, dish, DBC_NpcData::GetData(req.npcId, false)->NpcPlayerId);
    res.remainCount = dish.remainedCount;
    Note(context, Ref_StepType::INVITE_NPC, req.npcId);
    return res;
}

// Ends the wait between two invitations. This costs one gem for each remaining hour, and nothing if the wait is already
// over.
BuyInviteNpcFoodCoolTimeRes EndWait(RequestContext& context, const BuyInviteNpcFoodCoolTimeReq&) {
    UserInfo& info = InfoOf(context);
    UserInviteNpcFood& invitation = info.userInviteNpcFood.Make();
    const int64_t left = invitation.releaseCoolTime - context.now.ToUnixMilliseconds();
    // Rounds up to whole hours: 1 ms left costs 1 gem, 3,600,000 ms still costs 1, and 3,600,001
    // ms costs 2. A full wait of 14,400,000 ms costs 4.
    if (left > 0) Charge(*info.gameData, Ref_PriceType::CASH, (left + hour - 1) / hour);
    invitation.releaseCoolTime = 0;
    BuyInviteNpcFoodCoolTimeRes res;
    res.money = GetMoney(*info.gameData);
    res.userInviteNpcFood = invitation;
    return res;
}

const Rules rules{InviteGuest, EndWait};

}  // namespace
