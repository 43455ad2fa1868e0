/*
 * Dyes an item and puts the dyed item on, from the request to the windows that follow. For dyeing,
 * the reply handler only stores the outcome, and _DyeItem applies it once the progress window has
 * closed. For wearing, the handler applies the change itself. The game server and the developer
 * mode have their own requests and handlers, which meet again in ApplyDyeColor, Wear and ShowWorn.
 * The player's data is changed before the character is refreshed, and only then is the look sent
 * to the channel.
 */
#include "game/dress/dye/VtRequestDye.h"

#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/characters/VtObjectHandler.h"
#include "game/craft/VtUIWindowCraftingLoading.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDChar.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/dress/dye/VtUIWindowDyeResult.h"
#include "game/dress/VtRequestAvatar.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

using VtRequest::Dyeing;

namespace {

using Outcome = std::shared_ptr<std::optional<Dyeing>>;

// Stores the reply for _DyeItem to apply later. The colour id comes from the reply, as the server
// picks it. The outcome is shared, so it stays valid even if the routine ends before the reply
// arrives.
void Res_DyeItem_Nimbo(CDUser&, const ItemChangeColorRes& res, Outcome outcome) {
    *outcome = {res.dyeItemId, res.dressroomItemId, res.dyeColorA, res.colorId};
    TallyPlayManager::Instance().TPStashZone_DyeItem(res);
}

void Res_DyeItem_Client(CDUser&, const Res_ItemColorChange& res, Outcome outcome) {
    *outcome = {res.dyeItemId, res.uniqItemId, res.isDyeColorA, res.colorId};
}

// Starts the request and returns its handle for the caller to wait on. The outcome stays empty
// unless a handler fills it, which is how _DyeItem notices a failure.
RoutineHandle Send(const Dyeing& dyeing, Outcome outcome) {
    if (IsLive()) {
        ItemChangeColorReq req;
        req.dyeItemId = dyeing.dyeItemId;
        req.dressroomItemId = dyeing.uniqueKey;
        req.dyeColorA = dyeing.isColorA;
        return VtNetwork::RequestNimbo(req, VtRequest::OnSuccess(Res_DyeItem_Nimbo, outcome));
    }
    Req_ItemColorChange req;
    req.dyeItemId = dyeing.dyeItemId;
    req.uniqItemId = dyeing.uniqueKey;
    req.isDyeColorA = dyeing.isColorA;
    req.colorId = dyeing.colorId;
    return VtNetwork::Request(req, VtRequest::OnSuccess(Res_DyeItem_Client, outcome));
}

// Gives the item its new colour, and uses up the dye even if the item is gone.
void ApplyDyeColor(CDUser& me, const Dyeing& done) {
    // Colours only the area that was dyed. Null is accepted, since the item may be gone from the
    // inventory or not be worn.
    const auto paint = [&done](CDInventoryUniqItem* item) {
        if (item) done.isColorA ? item->SetSkinColorIdA(done.colorId) : item->SetSkinColorIdB(done.colorId);
    };
    const CDInventory::Unique item = me.Inventory->GetUniqItemByUniqueKey(done.uniqueKey);
    paint(item.get());
    // The character's equipment is looked up separately from the inventory, so a worn item gets
    // its colour there too.
    if (item) paint(me.Char->GetEquipItem(*item).get());
    VtObjectHandler::InitObjectAll(VtObjectHandler::eDisplay::MyChar);
    VtRequest::SendLookToChannel();

    me.Inventory->UpdateUseItems({{done.dyeItemId, 1}}, {});
    if (VtUIWindowInventory* bag = VtUIMode::WindowInventory().IfShown()) bag->UpdateSlotInfo(false);
    // The window is fetched only if the item still exists, as there is no result to show
    // otherwise.
    if (VtUIWindowDyeResult* result = item ? VtUIMode::WindowDyeResult().Get() : nullptr)
        result->OpenDyeResultUI(item, done.colorId);
}

// Takes an item off the player's avatar, puts another one on, and tells the player.
void Wear(CDUser& me, const ChangingEquipmentInfo& change) {
    // The old item is released before the new one is put on, and avatar id 0 means that no avatar
    // wears it. An oldItemId of 0 stands for a place where nothing was worn.
    me.Char->RemoveEquipByUniqueKey(change.oldItemId);
    me.Inventory->SetUniqItemAvatarId(change.oldItemId, 0);
    me.Inventory->SetUniqItemAvatarId(change.newItemId, me.Avatar->AvatarId);
    const CDInventory::Unique item = me.Inventory->GetUniqItemByUniqueKey(change.newItemId);
    // Without the item or its data there is nothing to put on or to name in the message. The steps
    // above stay in effect.
    if (!item || !item->ItemData()) return;
    me.Char->ItemEquip(item.get());
    VtString::MsgBox(Ref_MessageBox::Dye_Change_Clothes, {}, item->ItemData()->GetName());
}

// Runs once after all the changes of a reply, so the look is sent to the channel once and not for
// each item.
void ShowWorn(CDUser& me) {
    me.Inventory->UpdateUniqueSlotCountInfo();
    me.UpdateRoomDeconInfo();  // in a room, replaces the home's decoration points with the room's
    VtObjectHandler::InitObjectAll(VtObjectHandler::eDisplay::MyChar);
    VtRequest::SendLookToChannel();
    me.LateUpdateEffectBuff();
    me.LateUpdateInfo();
    if (VtUIWindowDyeResult* result = VtUIMode::WindowDyeResult().IfShown()) result->OpenDyeMain();
}

void Res_CharItemEquip_Nimbo(CDUser& me, const CharChangeEquipRes& res) {
    for (const ChangingEquipmentInfo& change : res.chagedEquipments) Wear(me, change);
    // The home's points must be stored before ShowWorn. In a room, ShowWorn replaces them with the
    // room's points, and the reverse order would undo that.
    me.Profile->SetDecoPoint(res.decoInfo);
    ShowWorn(me);
}

// The reply itself isn't read. The change that was bound when the request was sent is applied
// instead.
void Res_CharItemEquip_Client(CDUser& me, const Res_CharEquipChange&, ChangingEquipmentInfo change) {
    Wear(me, change);
    ShowWorn(me);
}

// Equips the item in the developer mode, where the request must list the whole outfit.
RoutineHandle WearLocally(const CDUser& me, const ChangingEquipmentInfo& change) {
    Req_CharEquipChange req;
    // Lists what is worn without the old item, then adds the new one. If 1, 2 and 3 are worn and 9
    // replaces 2, the list is 1, 3, 9.
    for (const auto& [slot, worn] : me.Char->EquipItems())
        if (worn->Item_UniqueKey != change.oldItemId) req.charEquipChangeList.push_back(worn->Item_UniqueKey);
    if (change.newItemId != 0) req.charEquipChangeList.push_back(change.newItemId);
    return VtNetwork::Request(req, VtRequest::OnSuccess(Res_CharItemEquip_Client, change));
}

}  // namespace

// Takes `dyeing` by value, because the coroutine goes on after the caller's own copy may be gone.
Routine VtRequest::_DyeItem(Dyeing dyeing) {
    co_await PhysicsStep();
    if (VtUIWindowDyeMain* screen = VtUIMode::WindowDyeMain().IfShown()) screen->EndTrying();
    if (VtUIWindowCraftingLoading* progress = VtUIMode::WindowCraftingLoading())
        progress->ShowDyeItemLoadingWindow(DBC_ItemData::GetData(dyeing.dyeItemId, true));
    const Outcome outcome = std::make_shared<std::optional<Dyeing>>();
    co_await Send(dyeing, outcome);
    co_await VtUIWindowCraftingLoading::_Finish();
    // Reached after a failed request too, so the progress window doesn't stay open. The loop below
    // then waits until it is really gone, so that the result window doesn't open while it is still
    // shown.
    VtUIWindowCraftingLoading::Close();
    while (VtUIMode::WindowCraftingLoading().IsShown()) co_await NextFrame();
    // The player is looked up again, since several waits have passed.
    if (*outcome && CDUser::Mine()) ApplyDyeColor(*CDUser::Mine(), **outcome);
}

Routine VtRequest::_CharItemEquip(int64_t uniqueKey) {
    const CDInventory::Unique item =
        CDUser::Mine() ? CDUser::Mine()->Inventory->GetUniqItemByUniqueKey(uniqueKey) : nullptr;
    if (!item) co_return;
    PacketWait wait(eVtLock::CheckOnce);
    ChangingEquipmentInfo change;
    // If the item is already worn, both ids stay 0 and no change is asked for. The request is sent
    // all the same, because its reply leads to ShowWorn, which returns the player to the dye
    // screen.
    if (const auto worn = CDUser::Mine()->Char->GetEquipItemType(*item); !worn || worn->Item_UniqueKey != uniqueKey) {
        change.oldItemId = worn ? worn->Item_UniqueKey : 0;
        change.newItemId = uniqueKey;
    }
    if (!IsLive()) co_return co_await WearLocally(*CDUser::Mine(), change);
    CharChangeEquipReq req;
    req.chagedEquipments = List<ChangingEquipmentInfo>::Empty();
    if (change.newItemId != 0) req.chagedEquipments.push_back(change);
    co_await VtNetwork::RequestNimbo(req, OnSuccess(Res_CharItemEquip_Nimbo));
}
