// The part of the dress room in which the player tries clothes on, marks them for sale and saves the outfit.
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/dress/room/EquipSlots.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/dress/VtRequestAvatar.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/items/VtUIWindowPopupItemSell.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/enums/eVtUISound.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

namespace {

using eEquip = VtDBChar_eEquip;

// An empty slot gives 0, which the requests also use for "no item".
int64_t GetWornKey(const CDChar& look, eEquip slot) {
    const std::shared_ptr<CDEquipItem> worn = look.GetSkinEquipItem(slot);
    return worn ? worn->Item_UniqueKey : 0;
}

// Finds a worn accessory for the same part of the body as `accessory`. Returns its slot, or Max if there is none.
eEquip FindSameAccessory(const CDChar& look, const DBC_ItemData& accessory) {
    for (const eEquip slot : EquipSlots::Accessories) {
        const std::shared_ptr<CDEquipItem> worn = look.GetSkinEquipItem(slot);
        const Row<DBC_ItemData> item = worn ? worn->ItemData() : nullptr;
        if (item && item->AccPartType == accessory.AccPartType) return slot;
    }
    return eEquip::Max;
}

// The result keeps the order of EquipSlots::Accessories, so its first entry is the first free
// slot.
std::vector<eEquip> GetFreeAccessorySlots(const CDChar& look) {
    std::vector<eEquip> free;
    for (const eEquip slot : EquipSlots::Accessories)
        if (!look.EquipItems().Contains(slot)) free.push_back(slot);
    return free;
}

// Chooses the slot for a new accessory. Returns Max if the player has to choose the slot. dropSlot is Max if the player
// hasn't dragged the accessory.
eEquip ChooseAccessorySlot(const CDChar& look, const DBC_ItemData& accessory, eEquip dropSlot) {
    // A worn accessory for the same part of the body is replaced where it sits, even if the player
    // dropped the new one on another slot.
    if (const eEquip same = FindSameAccessory(look, accessory); same != eEquip::Max) return same;
    const std::vector<eEquip> free = GetFreeAccessorySlots(look);
    const bool isNoneWorn = free.size() == std::size(EquipSlots::Accessories);
    // If no accessory is worn, a dragged one lands where it was dropped. If some slots are taken,
    // it goes to the first free one, wherever it was dropped. If all are taken, it replaces the
    // one in dropSlot; without a drag that is Max, and the player is asked.
    return free.empty() || (isNoneWorn && dropSlot != eEquip::Max) ? dropSlot : free.front();
}

// Gives an item of the inventory to the avatar in use.
void PutOn(CDUser& me, CDInventoryUniqItem& item) {
    // For an accessory, AccessorySlot has to be right before this call, because the slot is read
    // back from the item.
    item.AvatarId = me.Avatar->AvatarId;
    me.Char->ItemEquip(&item, EquipSlots::GetSavedSlot(item));
}

void PlaySound(eVtUISound sound) {
    if (VtUISoundManager* sounds = VtUISoundManager::Get()) sounds->PlaySound(sound);
}

void ShowNewOutfit(CDUser& me) {
    VtObjectHandler::InitObjectAll(VtObjectHandler::eDisplay::MyChar);
    VtRequest::SendLookToChannel();
    me.LateUpdateEffectBuff();
    me.LateUpdateInfo();
}

}  // namespace

void VtUIWindowDressRoom::ItemEquip(Unique inventoryItem, eEquip Equip, bool bDrag) {
    const Row<DBC_ItemData> item = inventoryItem ? inventoryItem->ItemData() : nullptr;
    if (!item) return;
    // A slot given without a drag is the player's final choice, as in SelectNewEquipSlot. A slot
    // from a drag is only a wish that ChooseAccessorySlot may overrule.
    const bool isChosen = Equip != eEquip::Max && !bDrag;
    // For clothes other than accessories, the skin type alone decides the slot and Equip is
    // ignored.
    eEquip slot = VtUtil::ConvertEquipPart(item->SkinType, 0);
    if (item->SkinType == Type_ItemCharSkinType::ZACC) {
        // Dropping an accessory on a slot for other clothes is the same as dropping it on the last accessory slot.
        if (Equip != eEquip::Max && EquipSlots::GetAccessoryNumber(Equip) == 0) Equip = eEquip::Accessory4;
        slot = isChosen ? Equip : ChooseAccessorySlot(EditLook(), *item, Equip);
        if (slot == eEquip::Max) {
            // The item waits here while the player picks a slot; SelectNewEquipSlot then calls
            // this method again with it.
            m_CurrentUniqItem = inventoryItem;
            return SetAccTargetClose(true);
        }
    }
    // Putting an item on the slot where it already sits changes nothing, so the refresh and the
    // sound are skipped.
    if (slot == eEquip::Max || GetWornKey(EditLook(), slot) == inventoryItem->Item_UniqueKey) return;

    // The slot is stored in the copy, so the player's own record stays as the server has it.
    auto worn = std::make_shared<CDEquipItem>();
    inventoryItem->CopyTo(*worn);
    worn->SetByDB();
    // Set after CopyTo, so that the copied record can't overwrite it. The number is 0 for a slot
    // that isn't for accessories.
    worn->AccessorySlot = Type_AccessorySlot(EquipSlots::GetAccessoryNumber(slot));
    PreviewCharAddEquip(slot, std::move(worn), true);
    PlaySound(eVtUISound::Show_Chr_Change_02);
    if (ObjectHandler) ObjectHandler->SettingStartAnimInfo(item->AnimName, {}, ePlayType::AutoSetting, true);
    EditEquipBuffValue();
}

void VtUIWindowDressRoom::PreviewCharAddEquip(eEquip equip, std::shared_ptr<CDEquipItem> EquipItem, bool bUpdate) {
    // The slot widget and the hair colors are updated first, because EquipItem is moved into the
    // look below and is empty afterwards.
    if (const Ref<VtUIBaseItemSlotInfo>* slot = EquipSlotInfo.At(int64_t(equip)); slot && *slot)
        (*slot)->SetItemSlot(*EquipItem);
    if (equip == eEquip::Hair && HairCustomColor)
        VtUtil::SetCustomColor(HairCustomColor.Get(), EquipItem->SkinColorIdA(), EquipItem->SkinColorIdB());
    EditLook().AddEquip(equip, std::move(EquipItem));
    // Callers that put on a whole outfit pass false and refresh once at the end, not after every
    // item.
    if (!bUpdate) return;
    UpdateCharacterEquip();
    UpdateButtonState();
    RefreshDressItemList();
}

// Resets the edited look to the player's real one, with the player's own item records instead of copies.
void VtUIWindowDressRoom::RollBackCharacter() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    EditLook().Init(*me->Char);
    // The clothes are removed and added again one by one, so that each also passes through
    // PreviewCharAddEquip and reaches its slot widget.
    EditLook().ClearEquip();
    // Nothing is redrawn here. The caller has to call UpdateCharacterEquip, as SelectPartItem
    // does.
    for (const auto& [slot, worn] : me->Char->EquipItems()) PreviewCharAddEquip(slot, worn, false);
}

void VtUIWindowDressRoom::TakeUpOutfit(const UnsavedOutfit& outfit) {
    EditLook().ClearEquip();
    for (const auto& [slot, worn] : outfit.worn) PreviewCharAddEquip(slot, worn, false);
    // Adds to SellItemList without emptying it or looking for duplicates, so the list must not
    // contain these items yet.
    for (const Unique& sold : outfit.sold) AddToSale(sold);
    UpdateCharacterEquip();
    UpdateButtonState();
    RefreshDressItemList();
    EditEquipBuffValue();
}

void VtUIWindowDressRoom::UpdateButtonState() {
    // Compares with the real outfit instead of remembering that something was touched. Putting the
    // old clothes back on turns the button off again, unless an item is marked for sale.
    UpdateButtonState(!SellItemList.empty() || !MakeEquipRequest().chagedEquipments.empty());
}

bool VtUIWindowDressRoom::EquipItemClear(eEquip ClearEquip) {
    const Unique worn = EditLook().GetSkinEquipItem(ClearEquip);
    // Taking an item off by its slot always checks for room in the inventory. AddItemSell uses the
    // other overload without the check, because a sold item needs no room.
    return worn && EquipItemClear(worn, true);
}

bool VtUIWindowDressRoom::EquipItemClear(Unique ClearItem, bool bInvelCheck) {
    const Row<DBC_ItemData> item = ClearItem ? ClearItem->ItemData() : nullptr;
    // An item whose UseSlot is off takes up no room and passes even with a full inventory. An item
    // without a data row is treated as if it needed a slot.
    if (bInvelCheck && (!item || item->UseSlot) && CDEditMode::Get()->EditInventory->IsDressRoomInvenFull()) {
        VtString::MsgBox(Ref_MessageBox::SkinItem_Change_Failed_Inventory_IsFull);
        return false;
    }
    // False also means that the item wasn't worn, and then nothing has changed. AddItemSell
    // ignores the result, so items that aren't worn can be sold as well.
    if (!ClearItem || !EditLook().IsEquipItem(*ClearItem)) return false;
    EditLook().RemoveEquipByUniqueKey(ClearItem->Item_UniqueKey);
    PlaySound(eVtUISound::Show_Chr_Change_01);
    UpdateCharacterEquip();
    UpdateButtonState();
    // Follows the item to its own tab so that the player sees where it went. The tab ALL stays
    // open.
    if (item && CurListItemCharSkinType != Type_ItemCharSkinType::ALL) SelectSkinType(item->SkinType);
    RefreshDressItemList();
    EditEquipBuffValue();
    // Works only after the refresh, when the item is back in the list. ClearItem keeps the record
    // alive although the look has let go of it.
    FocusDressItem(
        [&](const CDInventoryUniqItem& listed) { return listed.Item_UniqueKey == ClearItem->Item_UniqueKey; });
    return true;
}

void VtUIWindowDressRoom::SelectEquipSlot(eEquip equip, bool bSlotEmpty) {
    if (const Unique worn = bSlotEmpty ? nullptr : EditLook().GetSkinEquipItem(equip)) {
        // Replaces the earlier state; ShowItemInfo then adds IsWear to it if the item can be worn.
        worn->ItemState = eItemState::IsEquip;
        ShowItemInfo(worn);
    }
    const Type_ItemCharSkinType skinType = EquipSlots::GetSkinType(equip);
    // In the tab ALL, FocusDressItem is evaluated before bSlotEmpty. The order matters, since a
    // slot that isn't empty would otherwise never get the focus on a matching item.
    const auto fits = [&](const CDInventoryUniqItem& listed) {
        return listed.ItemData() && listed.ItemData()->SkinType == skinType;
    };
    // Opens the slot's own tab. But the tab ALL stays open if it lists clothes for the slot, or if the slot isn't
    // empty.
    const bool needsTab = CurListItemCharSkinType == Type_ItemCharSkinType::ALL ? !FocusDressItem(fits) && bSlotEmpty
                                                                                : CurListItemCharSkinType != skinType;
    if (needsTab) SelectSkinType(skinType);
}

// True starts the choice of an accessory slot and highlights all of them; false ends it and
// removes the highlights.
void VtUIWindowDressRoom::SetAccTargetClose(bool b) {
    VtUtil::SetActive(AccTargetClose.Get(), b);
    for (const eEquip slot : EquipSlots::Accessories) EquipSlots::ShowIndicator(slot, b);
}

void VtUIWindowDressRoom::SelectNewEquipSlot(eEquip Equip) {
    // Uses the item that ItemEquip stored when it couldn't decide. The false for bDrag makes Equip
    // binding.
    ItemEquip(m_CurrentUniqItem, Equip, false);
    SetAccTargetClose(false);
}

// Shows where a dragged item can go, by the same rules as ChooseAccessorySlot: the fixed slot for
// normal clothes, or the slot of an accessory for the same part of the body.
void VtUIWindowDressRoom::SetIndicator(const CDInventoryUniqItem& DragItem) {
    const Row<DBC_ItemData> item = DragItem.ItemData();
    if (!item) return;
    if (item->SkinType != Type_ItemCharSkinType::ZACC)
        return EquipSlots::ShowIndicator(VtUtil::ConvertEquipPart(item->SkinType, 0), true);
    if (const eEquip same = FindSameAccessory(EditLook(), *item); same != eEquip::Max)
        return EquipSlots::ShowIndicator(same, true);
    // Otherwise the free slots light up. If none is free they all do, since the new accessory may
    // then replace any of them.
    const std::vector<eEquip> free = GetFreeAccessorySlots(EditLook());
    for (const eEquip slot : EquipSlots::Accessories)
        if (free.empty() || std::ranges::count(free, slot) > 0) EquipSlots::ShowIndicator(slot, true);
}

void VtUIWindowDressRoom::ShowItemInfo(Unique ItemInfo) {
    if (!ItemInfo) return;
    // Adds the IsWear bit and keeps the others, such as the IsEquip set by SelectEquipSlot.
    if (VtUtil::IsCanWearItem(ItemInfo->ItemData()))
        ItemInfo->ItemState = eItemState(int32_t(ItemInfo->ItemState) | int32_t(eItemState::IsWear));
    // AddItemSell sells whatever is stored here, so it must be the item that the info window
    // shows.
    m_CurrentUniqItem = ItemInfo;
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo())
        info->ShowItemInfo(ItemInfo, {this, [this](int64_t key) { Click_InfoItem_Sell(key); }}, {});
}

// Only opens the question and sells nothing yet. The item is looked up again in the player's
// inventory, and one that is gone, or whose price type has no row, gives false. On a yes,
// AddItemSell takes the item from m_CurrentUniqItem and not from this key.
bool VtUIWindowDressRoom::Click_InfoItem_Sell(int64_t item_UniqueKey) {
    const CDUser* me = CDUser::Mine();
    const Unique owned = me ? me->Inventory->GetUniqItemByUniqueKey(item_UniqueKey) : nullptr;
    const Row<DBC_ItemData> item = owned ? owned->ItemData() : nullptr;
    VtUIWindowPopupItemSell* popup = VtUIMode::WindowItemSell();
    if (!item || !DBC_PriceType::GetData(item->SellPriceType, false) || !popup) return false;
    popup->ShowItemSellWindow({this, [this] { AddItemSell(); }}, owned->Item_ID, 1);
    return true;
}

bool VtUIWindowDressRoom::IsMarkedForSale(int64_t uniqueKey) const {
    return std::ranges::count(SellItemList, uniqueKey, &CDInventoryUniqItem::Item_UniqueKey) > 0;
}

void VtUIWindowDressRoom::AddToSale(Unique item) {
    // Read before the move below, which leaves item empty. The item must exist and have a data
    // row; AddItemSell checks both.
    const Row<DBC_ItemData> row = item->ItemData();
    SellItemList.push_back(std::move(item));
    // Only the edit mode's profile gets the money for now. ShowSavedOutfit later resets it to the
    // real profile.
    CDEditMode::Get()->EditProfile->SellPrice(row->SellPriceType, row->SellPriceValue);
}

bool VtUIWindowDressRoom::AddItemSell() {
    const Unique sold = m_CurrentUniqItem;
    if (!sold || !sold->ItemData() || IsMarkedForSale(sold->Item_UniqueKey)) return false;
    // Takes the item off first, so that the outfit can't contain something that is also being
    // sold. An item that isn't worn passes through unchanged.
    EquipItemClear(sold, false);
    AddToSale(sold);
    RefreshDressItemList();
    // A marked item is always a change to save, so there is no need to compare the outfits.
    UpdateButtonState(true);
    CloseWindow(VtUIMode::WindowItemInfo().IfShown());
    CloseWindow(VtUIMode::WindowItemSell().IfShown());
    return true;
}

// Lists only the slots that differ from the real outfit. Replacing item 11 by 12 gives one change
// from 11 to 12, and taking 11 off gives 11 to 0. Moving 11 from accessory slot 1 to 3 gives two
// changes: 11 to 0 for slot 1 and 0 to 11 for slot 3.
CharChangeEquipReq VtUIWindowDressRoom::MakeEquipRequest() const {
    CharChangeEquipReq req;
    req.chagedEquipments = List<ChangingEquipmentInfo>::Empty();
    const CDUser* me = CDUser::Mine();
    if (!me) return req;
    for (const eEquip slot : EquipSlots::All) {
        ChangingEquipmentInfo change;
        change.oldItemId = GetWornKey(*me->Char, slot);
        change.newItemId = GetWornKey(EditLook(), slot);
        change.newSlot = EquipSlots::GetAccessoryNumber(slot);
        if (change.oldItemId != change.newItemId) req.chagedEquipments.push_back(change);
    }
    for (const Unique& sold : SellItemList) req.sellDressroomItemIds.push_back(sold->Item_UniqueKey);
    return req;
}

// Sends the complete outfit and not the differences. charEquipChangeList and places belong
// together by index, so both must grow in the same step.
Req_CharEquipChange VtUIWindowDressRoom::MakeLocalEquipRequest() const {
    Req_CharEquipChange req;
    for (const auto& [slot, worn] : EditLook().EquipItems()) {
        req.charEquipChangeList.push_back(worn->Item_UniqueKey);
        req.places.push_back(slot);
    }
    for (const Unique& sold : SellItemList) req.sellUniqItems.Set(sold->Item_UniqueKey, sold->Item_ID);
    return req;
}

// Queues a request with the current outfit. The window may close before the game sends the request.
void VtUIWindowDressRoom::SaveOutfit(AfterSave next) {
    if (IsLive())
        VtTask::Request(_CharPreviewItemEquip(MakeEquipRequest(), next));
    else
        VtTask::Request(_CharPreviewItemEquip(MakeLocalEquipRequest(), EditLook().EquipItems(), next));
}

Routine VtUIWindowDressRoom::_CharPreviewItemEquip(CharChangeEquipReq req, AfterSave next) {
    PacketWait wait(eVtLock::CheckOnce);
    co_await VtNetwork::RequestNimbo(
        req, VtRequest::KeepIfUnsent(VtRequest::OnSuccess(Res_CharPreviewItemEquip_Nimbo, next)));
}

// The outfit travels by value with the coroutine, since the edited look may change or the window
// close before the reply arrives.
Routine VtUIWindowDressRoom::_CharPreviewItemEquip(Req_CharEquipChange req, Outfit outfit, AfterSave next) {
    PacketWait wait(eVtLock::CheckOnce);
    co_await VtNetwork::Request(req, VtRequest::OnSuccess(Res_CharPreviewItemEquip_Client, outfit, next));
}

void VtUIWindowDressRoom::Res_CharPreviewItemEquip_Nimbo(CDUser& me, const CharChangeEquipRes& res, AfterSave next) {
    // While the player is in a room, the new points are only noted as ServerDecoInfo, and a reply
    // without them leaves the old value.
    if (!ObjectManager::instance || !ObjectManager::instance->InRoom())
        me.Profile->SetDecoPoint(res.decoInfo);
    else if (res.decoInfo)
        me.Profile->ServerDecoInfo = res.decoInfo;
    me.Profile->SetByDB(res.money);
    TPEquipItemModifiedInfo changedItems;
    changedItems.SetByDB(res);
    // Must be read before the clothes change, because the buffs are compared with the new ones
    // further down.
    const BuffValues buffsBefore = GetPlayerBuffs(*me.Char);

    // Takes off all old items first, because an accessory that moves to another slot is listed both as an old item and
    // as a new item.
    for (const ChangingEquipmentInfo& change : res.chagedEquipments) {
        me.Char->RemoveEquipByUniqueKey(change.oldItemId);
        me.Inventory->SetUniqItemAvatarId(change.oldItemId, 0);
    }
    // Moving accessory 11 from slot 3 to slot 1 arrives as 0 to 11, then 11 to 0. In a single loop
    // the second change would take off what the first had just put on.
    for (const ChangingEquipmentInfo& change : res.chagedEquipments) {
        const Unique item = me.Inventory->GetUniqItemByUniqueKey(change.newItemId);
        // A slot that was only emptied has newItemId 0, so there is nothing to put on.
        if (!item) continue;
        item->AccessorySlot = Type_AccessorySlot(change.newSlot);
        PutOn(me, *item);
    }
    me.Inventory->UpateRemoveUniqueItems(res.sellDressroomItemIds);
    // The edit mode has its own copy of the inventory, and sold items have to leave both.
    CDEditMode::Get()->EditInventory->UpateRemoveUniqueItems(res.sellDressroomItemIds);
    ShowNewOutfit(me);
    // An open dye window draws its own character and needs the new outfit too.
    if (VtUIWindowDyeMain* dye = VtUIMode::WindowDyeMain().IfShown(); dye && dye->ObjectHandler)
        dye->ObjectHandler->InitCustomObject(me.Char);

    TPBuffModifiedInfo changedBuffs;
    changedBuffs.SetModifiedInfo(buffsBefore, GetPlayerBuffs(*me.Char));
    TallyPlayManager::Instance().TPStashZone_EquipItemChanged(changedItems, &changedBuffs);
    // The window is looked up now because it may have closed since the request. In that case the
    // step in next is dropped as well.
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom().IfShown()) room->ShowSavedOutfit(next);
}

// Handles the reply in the developer mode. The reply contains no slots, so `outfit` tells the slot of each accessory.
void VtUIWindowDressRoom::Res_CharPreviewItemEquip_Client(CDUser& me, const Res_CharEquipChange& res, Outfit outfit,
                                                          AfterSave next) {
    // This reply lists the whole outfit, so everything comes off before it is put on again. The
    // items are released while the character still lists them.
    for (const auto& [slot, worn] : me.Char->EquipItems()) me.Inventory->SetUniqItemAvatarId(worn->Item_UniqueKey, 0);
    me.Char->ClearEquip();
    for (const int64_t key : res.charEquipChangeList) {
        const Unique item = me.Inventory->GetUniqItemByUniqueKey(key);
        if (!item) continue;
        // Finds the item by its key and must run before PutOn, which takes the slot from the item.
        // A key that isn't in the outfit keeps its earlier slot.
        for (const auto& [slot, worn] : outfit)
            if (worn->Item_UniqueKey == key) item->AccessorySlot = worn->AccessorySlot;
        PutOn(me, *item);
    }
    // This reply gives amounts to add, whereas the live one brings the new balance.
    me.Profile->AddPrice(res.addGold, res.addCashFree, res.addCashPay, 0, res.addHeart);
    me.Inventory->UpdateRemoveItems({}, res.sellUniqItems);
    CDEditMode::Get()->EditInventory->UpdateRemoveItems({}, res.sellUniqItems);
    ShowNewOutfit(me);
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom().IfShown()) room->ShowSavedOutfit(next);
}

void VtUIWindowDressRoom::ShowSavedOutfit(AfterSave next) {
    // Has to be emptied before UpdateButtonState, which would otherwise still see a sale to save.
    SellItemList.clear();
    // Replaces the money that AddToSale had credited in advance with the real balance.
    CDEditMode::Get()->EditProfile->Init(*CDUser::Mine()->Profile);
    UpdateDressItemList();
    UpdateButtonState();
    EditEquipBuffValue();
    // The next step starts last, when the lists, the button and the buffs already show the saved
    // outfit.
    if (next == AfterSave::OpenDye) OpenDyeUI();
    if (next == AfterSave::EditCharacter) EnterCharacterEdit();
}
