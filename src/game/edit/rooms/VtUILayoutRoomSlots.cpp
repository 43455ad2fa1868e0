/*
 * Draws the slots of the room list and carries out their buttons. The base class draws the
 * picture, VtUILayoutRoomBuy adds the offer for a room type, and VtUILayoutRoomHav adds the state
 * of an owned room. Spawning a slot leads to Redraw. Both Redraw and the click handlers read the
 * slot's draw data anew, so the slots keep no copy of a room that could become outdated. Buying
 * and visiting send requests, while the other buttons open a window.
 */
#include "game/edit/rooms/VtUILayoutRoomSlots.h"

#include "core/tasks/VtTask.h"
#include "data/indexes/VtNetGameData.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Tween.h"
#include "game/edit/CDRoomInfo.h"
#include "game/edit/rooms/RoomOffer.h"
#include "game/edit/rooms/VtRequestRoom.h"
#include "game/edit/rooms/VtUIWindowRoomList.h"
#include "game/edit/rooms/VtUIWindowRoomNameEdit.h"
#include "game/edit/rooms/VtUIWindowRoomSwap.h"
#include "game/edit/rooms/VtUIWindowRoomUpgrade.h"
#include "game/field/change/VtRequestField.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_FieldGroup.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutRoomSlot, VtUILayoutDrawItem, FIELD(RoomIconRoot), FIELD(RoomIconLocationRoot), FIELD(m_RoomIcon),
         FIELD(m_RoomLocationIcon), FIELD(m_RoomLocationBg), FIELD(m_NameLabel), FIELD(m_tweener),
         FIELD(RoomAllIconAtlas), FIELD(RoomAllIconNameArray))
DESCRIBE(VtUILayoutRoomBuy, VtUILayoutRoomSlot, FIELD(goButtonBuy), FIELD(goButtonLock), FIELD(m_LockIcon),
         FIELD(m_LockLabel), FIELD(DescRoot), FIELD(BuyConditionRoot), FIELD(m_PriceIcon), FIELD(m_PriceLabel),
         FIELD(m_DescLabel), FIELD(m_HavCountLabel), FIELD(m_BuyCondition), FIELD(m_MaxDecoLabel))
HANDLERS(VtUILayoutRoomBuy, HANDLER(OnClick_Buy))
DESCRIBE(VtUILayoutRoomHav, VtUILayoutRoomSlot, FIELD(NewTagRoot), FIELD(UpgradeRoot), FIELD(UpgradeMaxRoot),
         FIELD(m_DecoLabel), FIELD(m_LevelLabel))
HANDLERS(VtUILayoutRoomHav, HANDLER(OnClick_Visit), HANDLER(OnClick_Swap), HANDLER(OnClick_Upgrade),
         HANDLER(OnClick_SetRoomName))

static std::string DescribeConditions(const DBC_FieldList& field) {
    std::string lines;
    for (size_t i = 0; i < field.OpenTypeArray.size(); ++i) {
        // Types without a row are left out, so they add no empty line.
        const Row<DBC_OpenData> condition = DBC_OpenData::GetData(field.OpenTypeArray[i], false);
        if (!condition) continue;
        // The value belongs to the type at the same index, and a missing one counts as 0.
        const int32_t* value = field.OpenValueArray.At(int64_t(i));
        // The line break goes before each line but the first, so the text never ends with one.
        lines += (lines.empty() ? "" : "\n") + VtString::GetWithFormat(condition->GetDesc(), value ? *value : 0);
    }
    return lines;
}

eVtLayoutSpawnResult VtUILayoutRoomSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    // Comes after the base class has handled the item, since the derived versions depend on its
    // draw data.
    Redraw();
    return eVtLayoutSpawnResult::None;
}

// Does more than reset: the tween also starts to play again from the beginning.
void VtUILayoutRoomSlot::ResetTweenerToBeginning() {
    if (m_tweener) m_tweener->PlayForwardWithReset();
}

void VtUILayoutRoomSlot::StopTweener() {
    // Restarting first puts the tween back to its beginning, where disabling then holds it.
    // Disabling alone would freeze it wherever it happened to be.
    ResetTweenerToBeginning();
    if (m_tweener) m_tweener->SetEnabled(false);
}

void VtUILayoutRoomSlot::ShowPicture(const DBC_FieldList& field) const {
    const Row<DBC_FieldGroup> group = VtNetGameData::Get().GetFieldGroupByFieldID(field.FieldId);
    // The group's value is the index of the map picture. Without a group, or with an index outside
    // the array, the pointer is null and the background is hidden below.
    const std::string* map = group ? RoomAllIconNameArray.At(int64_t(group->Value)) : nullptr;
    VtUtil::SetActive(RoomIconRoot.Get(), !VtUIWindowRoomList::ON_LocationView);
    VtUtil::SetActive(RoomIconLocationRoot.Get(), VtUIWindowRoomList::ON_LocationView);
    VtUtil::SetAtlasSprite(m_RoomIcon.Get(), field.FieldAtlasType, field.FieldIcon);
    // The location view has its own sprite in the same atlas, named after the normal icon with
    // "_a" added.
    VtUtil::SetAtlasSprite(m_RoomLocationIcon.Get(), field.FieldAtlasType, std::string(field.FieldIcon) + "_a");
    VtUtil::SetActive(m_RoomLocationBg.Get(), map);
    if (map) VtUtil::SetAtlasSprite(m_RoomLocationBg.Get(), RoomAllIconAtlas, *map);
}

Row<DBC_FieldList> VtUILayoutRoomBuy::FieldData() const {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    return data && data->m_data ? DBC_FieldList::GetData(data->m_data->ItemId, true) : nullptr;
}

void VtUILayoutRoomBuy::Redraw() {
    const Row<DBC_FieldList> field = FieldData();
    if (!field) return;
    const RoomOffer offer(*field);
    // The list goes by level, so index 0 is the maximum at the first level. If the list is empty,
    // the label shows a dash.
    const int32_t* maxDeco = field->MaxDecoPointEachLevelListArray.At(0);
    ShowPicture(*field);
    VtUtil::SetLabelText(m_NameLabel.Get(), field->GetName());
    VtUtil::SetLabelText(m_DescLabel.Get(), field->GetDesc());
    VtUtil::SetLabelText(m_HavCountLabel.Get(), Format("{0}/{1}", offer.owned, field->LimitCnt));
    VtUtil::SetLabelText(m_MaxDecoLabel.Get(), maxDeco ? Format("{0:N0}", *maxDeco) : "-");

    // There are three states: for sale, locked and sold out, where both flags are false. Being
    // sold out wins over being locked. With 3 of 3 owned, the lock button appears without its icon
    // and shows the limit instead of the conditions.
    const bool isForSale = !offer.isSoldOut && offer.isOpen, isLocked = !offer.isSoldOut && !offer.isOpen;
    VtUtil::SetActive(goButtonBuy.Get(), isForSale);
    VtUtil::SetActive(goButtonLock.Get(), !isForSale);
    VtUtil::SetActive(m_LockIcon.Get(), isLocked);
    VtUtil::SetLabelText(m_LockLabel.Get(),
                         isLocked ? VtString::Get(Ref_UIString::Btn_Room_Lock)
                                  : VtString::Get(Ref_GameString::Shop_Limit_Count, offer.owned, field->LimitCnt));
    VtUtil::SetActive(BuyConditionRoot.Get(), isLocked);
    VtUtil::SetActive(DescRoot.Get(), !isLocked);
    if (isLocked) VtUtil::SetLabelText(m_BuyCondition.Get(), DescribeConditions(*field));
    // Only an offer that isn't sold out has a price, since RoomOffer otherwise leaves it at 0.
    if (isForSale) {
        VtUtil::SetSpriteName(m_PriceIcon.Get(), VtUtil::GetPriceIconName(offer.priceType, true));
        VtUtil::SetLabelText(m_PriceLabel.Get(), Format("{0:N0}", offer.price));
    }
    EventExecuteUpdateInfo();
}

void VtUILayoutRoomBuy::OnClick_Buy() {
    const Row<DBC_FieldList> field = FieldData();
    if (!field) return;
    // Made anew at the click, because the slot may have been drawn before the last purchase.
    const RoomOffer offer(*field);
    if (!offer.CheckPurchase()) return;
    // The draw data can't be null here, because FieldData has just found a row through it. The
    // handler keeps its own goods and field, so the answer doesn't depend on what the slot shows
    // by then. _Room_Buy repeats the checks.
    const auto buy = [goods = GetDrawData<ItemSlotData>()->m_data, field] {
        VtTask::Request(VtRequest::_Room_Buy(goods, field));
    };
    VtString::MsgBox(Ref_MessageBox::BuyRoom_BuyConfirm, OnOkYes(this, buy), Format("{0:N0}", offer.price),
                     VtUtil::GetPriceName(offer.priceType));
}

// Null if the slot has no data or no room, so callers have to test it.
std::shared_ptr<CDRoomInfo> VtUILayoutRoomHav::Room() const {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    return data ? data->m_roominfo : nullptr;
}

void VtUILayoutRoomHav::Redraw() {
    // Without a room the old contents stay, but the update event below is still sent.
    if (const auto room = Room(); room && room->FieldData()) {
        // NextUpgrade is empty when no further level exists, so exactly one of the two upgrade
        // roots is shown.
        const bool canGrow = room->NextUpgrade().has_value();
        ShowPicture(*room->FieldData());
        VtUtil::SetActive(UpgradeRoot.Get(), canGrow);
        VtUtil::SetActive(UpgradeMaxRoot.Get(), !canGrow);
        VtUtil::SetActive(NewTagRoot.Get(), VtUIWindowRoomList::HasNewTag(room->Field_UniqueKey));
        VtUtil::SetLabelText(m_NameLabel.Get(), room->RoomName());
        // Shows the limited points, the same share that CDRoomSwap counts for rooms that stay as
        // they are.
        VtUtil::SetLabelText(m_DecoLabel.Get(), Format("+{0:N0}", room->m_LimitedDeco));
        VtUtil::SetLabelText(m_LevelLabel.Get(), std::to_string(room->m_Level));
    }
    EventExecuteUpdateInfo();
}

void VtUILayoutRoomHav::OnClick_Visit() {
    const auto room = Room();
    const CDUser* me = CDUser::Mine();
    const VtNetGameData& index = VtNetGameData::Get();
    // Compares the groups and not the field IDs, since a room and its home have different IDs but
    // belong together. If the player is in a field of another group, the click does nothing.
    if (room && me &&
        index.GetFieldGroupByFieldID(room->Field_ID) == index.GetFieldGroupByFieldID(me->Home->CurrentFieldID()))
        VtTask::Request(VtRequest::_Room_Visit(room->Field_UniqueKey));
}

void VtUILayoutRoomHav::OnClick_Swap() {
    if (VtUIWindowRoomSwap* window = VtUIMode::WindowRoomSwap()) window->ShowRoomSwap(Room());
}

void VtUILayoutRoomHav::OnClick_Upgrade() {
    const auto room = Room();
    // Tests for a further level again, as the room may have changed since the slot was drawn.
    if (VtUIWindowRoomUpgrade* window = room && room->NextUpgrade() ? VtUIMode::WindowRoomUpgrade().Get() : nullptr)
        window->ShowWindow(room);
}

void VtUILayoutRoomHav::OnClick_SetRoomName() {
    const auto room = Room();
    // Passes the unique key and not the room, so the new name is later applied to whichever room
    // has this key.
    if (VtUIWindowRoomNameEdit* window = room ? VtUIMode::WindowRoomNameEdit().Get() : nullptr)
        window->ShowSetRoomName(room->Field_UniqueKey, room->RoomName());
}
