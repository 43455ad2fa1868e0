// How the replies of the developer mode change the player.
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/setting/QueueSettingField.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/mail/CDPostBox.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuest.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localhome.h"
#include "generated/net/localitems.h"
#include "generated/net/localprogress.h"
#include "generated/net/packets.h"

namespace {

// A reply may come without a level record. The player's level then stays as it is.
void ApplyLevel(CDUser& user, const Box<VtDBLevelInfo>& record) {
    if (record) user.LevelInfo->SetByDB(*record);
}

void ApplyInventory(CDUser& user, const Box<VtPacketInventoryModifiedInfo>& changes) {
    // This call is made even when there are no changes, and it then receives a null pointer. Only
    // the loop over the pets below needs the object itself.
    user.Inventory->SetByModifiedInfo(changes.Get(), user.PostBox.get());
    if (!changes) return;
    // New pets arrive with the inventory changes but are kept in PetHouse, so they must be handed
    // over here.
    for (const VtDBPet& pet : changes->AddPetList) user.PetHouse->AddPet(pet);
}

// For replies that carry the player's profile. No price is charged here, because the record from
// the reply is applied instead. It works with any reply type that has members called Profile and
// InventoryModifiedInfo.
template <class Reply>
void ApplyProfileAndInventory(CDUser& user, const Reply& res) {
    user.Profile->SetByDB(res.Profile);
    ApplyInventory(user, res.InventoryModifiedInfo);
}

// For replies that list prices. Each price is charged on the client, one price type at a time,
// before the items are added.
template <class Reply>
void PayAndTakeItems(CDUser& user, const Reply& res) {
    for (const auto& [priceType, price] : res.PriceDict) user.Profile->PaymentPrice(priceType, price, false);
    ApplyInventory(user, res.InventoryModifiedInfo);
}

// Calls LateUpdateInfo itself, so the methods that use it must not call it again.
template <class Reply>
void ApplyGoodsPurchase(CDUser& user, const Reply& res) {
    PayAndTakeItems(user, res);
    // The field may be unknown to Home, or the reply may contain no field change. Then this step
    // is skipped, but the items and the profile are still applied.
    if (const auto field = user.Home->GetFieldByFieldID(res.Field_ID); field && res.FieldModifiedInfo) {
        // The field's data is changed first, and the same change is then queued through
        // QueueSettingField.
        field->SetByModifiedInfo(res.FieldModifiedInfo.Get());
        QueueSettingField(user.Home->CurrentField(), res.FieldModifiedInfo.Get(), nullptr);
    }
    // The record is applied after the prices were charged. UpdateByItemUpgradeResult does it the
    // other way round, so keep each order: the later step works on what the earlier one left.
    user.Profile->SetByDB(res.Profile);
    user.LateUpdateInfo();
}

// Each reply type has its own eResult, so the check is a template. Only the updates for zones,
// farming and ampoules use it. The others apply what they are given, so pass them only a reply
// that is meant to take effect.
template <class Reply>
bool IsSuccess(const Reply& res) {
    return res.Result == Reply::eResult::Success;
}

}  // namespace

// Like every update below, this ends with LateUpdateInfo, after all other changes are in place. A
// new update should keep that call last, so that it does not run on a half-changed player.
void CDUser::UpdateByRequestAccept(const RES_REQUEST_ACCEPT& res) {
    Profile->SetByDB(res.Profile);
    ApplyLevel(*this, res.LevelInfo);
    GFInfo->SetGFExp(res.NpcId, res.CurrentNpcGFExp);
    ApplyInventory(*this, res.InventoryModifiedInfo);
    LateUpdateInfo();
}

void CDUser::UpdateByMarketSignUp(const RES_MARKET_SIGNUP& res) {
    ApplyInventory(*this, res.InventoryModifiedInfo);
    LateUpdateInfo();
}

void CDUser::UpdateByMarketCancel(const RES_MARKET_CANCEL& res) {
    ApplyProfileAndInventory(*this, res);
    LateUpdateInfo();
}

void CDUser::UpdateByMarketPurchase(const RES_MARKET_PURCHASE& res) {
    ApplyProfileAndInventory(*this, res);
    LateUpdateInfo();
}

void CDUser::UpdateByCraftingMakeItem_Client(const RES_CRAFTING_MAKEITEM& res) {
    ApplyLevel(*this, res.LevelInfo);
    ApplyProfileAndInventory(*this, res);
    LateUpdateInfo();
}

// The profile and items are applied even if the field or the object can't be found. Only the end
// time of the upgrade is then left out.
void CDUser::UpdateByItemUpgrade(const RES_ITEM_UPGRADE& res) {
    ApplyProfileAndInventory(*this, res);
    if (const auto field = Home->GetFieldByFieldID(res.Field_ID))
        if (const auto object = field->GetFieldObjectByFieldObjectUniqueKey(res.FieldObject_Uniquekey))
            object->SetUpgradeEndTime(res.GrowthTime);
    LateUpdateInfo();
}

void CDUser::UpdateByItemUpgradeResult(const RES_ITEM_UPGRADE_RESULT& res) {
    Profile->SetByDB(res.Profile);
    // The price is charged only when IsPass is set, and only after the profile record is applied,
    // so that the record can't replace the result of the payment.
    if (res.IsPass) Profile->PaymentPrice(res.PriceType, res.PriceValue, false);
    // The field is found by its unique key here, whereas UpdateByItemUpgrade looks it up by field
    // id. The two keys are not interchangeable.
    if (const auto field = Home->GetFieldByUniqueKey(res.Field_UniqueKey)) {
        field->SetByModifiedInfo(res.FieldModifiedInfo.Get());
        QueueSettingField(field, res.FieldModifiedInfo.Get(), nullptr);
    }
    LateUpdateInfo();
}

// This reply and the next are separate types with the same member names, which is why the shared
// work is a template.
void CDUser::UpdateByGoodsBuy(const RES_GOODS_BUY& res) { ApplyGoodsPurchase(*this, res); }

void CDUser::UpdateByContinuorusGoodsBuy(const RES_CONTINUORUS_GOODS_BUY& res) { ApplyGoodsPurchase(*this, res); }

// No profile record is applied here, so the prices charged in PayAndTakeItems are the only change
// to the profile.
void CDUser::UpdateBySetGoodsBuy(const RES_SETGOODS_BUY& res) {
    PayAndTakeItems(*this, res);
    LateUpdateInfo();
}

void CDUser::UpdateBySeasonGoodsBuy(const RES_SEASONGOODS_BUY& res) {
    PayAndTakeItems(*this, res);
    LateUpdateInfo();
}

void CDUser::UpdateByFieldEdit(const RES_FIELD_EDIT& res) {
    Profile->SetByDB(res.Profile);
    Home->UpdateByFieldEdit(res);
    ApplyInventory(*this, res.InventoryModifiedInfo);
    // UpdateParkingObject takes a reference, so it can run only when the reply contains a field
    // change.
    if (res.FieldModifiedInfo) UpdateParkingObject(*res.FieldModifiedInfo);
    LateUpdateInfo();
}

void CDUser::UpdateByOpenZone(const RES_OPEN_ZONE& res) {
    // A failed reply leaves the player untouched, and LateUpdateInfo does not run either. The
    // farming and ampoule updates below follow the same rule.
    if (!IsSuccess(res)) return;
    ApplyInventory(*this, res.InventoryModifiedInfo);
    Home->UpdateByOpenZone(res);
    Profile->SetByDB(res.Profile);
    LateUpdateInfo();
}

void CDUser::UpdateByFarmingHarvest(const RES_FARMING_HARVEST& res) {
    if (!IsSuccess(res)) return;
    Home->UpdateByFarmingHarvest(res);
    ApplyInventory(*this, res.InventoryModifiedInfo);
    Profile->SetByDB(res.Profile);
    ApplyLevel(*this, res.LevelInfo);
    LateUpdateInfo();
}

void CDUser::UpdateByFarmingSelect(const RES_FARMING_SELECT& res) {
    if (!IsSuccess(res)) return;
    Home->UpdateByFarmingSelect(res);
    ApplyProfileAndInventory(*this, res);
    LateUpdateInfo();
}

// Unlike harvesting, this step applies no items and no level, only the home and the profile.
void CDUser::UpdateByFarmingComplete(const RES_FARMING_COMPLETE& res) {
    if (!IsSuccess(res)) return;
    Home->UpdateByFarmingComplete(res);
    Profile->SetByDB(res.Profile);
    LateUpdateInfo();
}

void CDUser::UpdateUseAmpoule(const RES_USE_AMPOULE& res) {
    if (!IsSuccess(res)) return;
    Home->UpdateUseAmpoule(res);
    ApplyInventory(*this, res.InventoryModifiedInfo);
    Profile->SetByDB(res.Profile);
    LateUpdateInfo();
}

void CDUser::UpdateRoomBuy(const RES_ROOM_ADD& res) {
    Profile->SetByDB(res.m_Profile);
    // The room is optional in the reply. The profile is applied either way, and UpdateFieldBuy
    // treats its field in the same way.
    if (res.m_dbRoomInfo) Home->AddRoomInfo(*res.m_dbRoomInfo);
    LateUpdateInfo();
}

void CDUser::UpdateFieldBuy(const RES_FIELD_ADD& res) {
    Profile->SetByDB(res.m_Profile);
    if (res.m_dbField) Home->AddField(*res.m_dbField);
    LateUpdateInfo();
}

void CDUser::UpdateRoomUpgrade(const RES_ROOM_UPGRADE& res) {
    ApplyProfileAndInventory(*this, res);
    Home->UpdateByRoomUpgrade(res);
    LateUpdateInfo();
}

void CDUser::UpdateRoomSwap(const RES_ROOM_SWAP& res) {
    Home->UpdateByRoomSwap(res);
    Profile->SetByDB(res.Profile);
    LateUpdateInfo();
}
