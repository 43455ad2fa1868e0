/*
 * Fills one cell of the avatar list and answers its buttons. OnSpawnedDrawItem wipes what the cell
 * held and takes one of two paths: a row with an avatar goes through ShowAvatar and ShowBuffs, a
 * row without one through ShowPrice. ShowBuffs leaves its texts in BuffToolTips, where a later tap
 * on a buff icon finds them. The buttons that act on an avatar fetch it again from the row data
 * and do nothing on a locked cell. Switching avatars and taking clothes off are sent as requests.
 */
#include "game/dress/preset/VtUILayoutAvatarPresetSlot.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatarPreset.h"
#include "game/dress/CDChar.h"
#include "game/dress/preset/VtUIWindowAvatarPreset.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/dress/VtRequestAvatar.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/edit/rooms/VtUIWindowRoomNameEdit.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ValueFormatType.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIDisabledReason.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/layout/RowIndicator.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(AvataBuffInfo, void, FIELD(BuffOn), FIELD(BuffOff), FIELD(Icon_Buff), FIELD(Label_Value))
DESCRIBE(VtUILayoutAvatarPresetSlot, VtUILayoutDrawItem, FIELD(SlotPreset), FIELD(SlotLock), FIELD(CharOjbectHandler),
         FIELD(Label_Name), FIELD(Btn_UnequipAll), FIELD(Btn_Use), FIELD(Btn_InUse), FIELD(Icon_Use), FIELD(TreasureOn),
         FIELD(TreasureComplete), FIELD(Icon_Price), FIELD(Label_PriceValue), FIELD(AvataBuffInfos))
HANDLERS(VtUILayoutAvatarPresetSlot, HANDLER(OnBtn_Use), HANDLER(OnBtn_EditName), HANDLER(OnBtn_UnequipAll),
         HANDLER(OnBtn_Expand), HANDLER(OnBtn_BuffIcon_1), HANDLER(OnBtn_BuffIcon_2), HANDLER(OnBtn_BuffIcon_3),
         HANDLER(OnBtn_BuffIcon_4), HANDLER(OnBtn_BuffIcon_5))

namespace {

bool IsOnVoyage(const CDAvatar& avatar) { return CDVoyage::Get()->isUsingAvatar(avatar.AvatarId); }

// Sets the usable flag and the state together, so the two can't disagree. A missing button is
// skipped.
void SetUsable(Button* button, bool isUsable) {
    if (!button) return;
    button->SetUsable(isUsable);
    button->SetState(isUsable ? Button::State::Normal : Button::State::Disabled, true);
}

void GoToVoyage() {
    VtUIWindow::CloseWindow(VtUIMode::WindowAvatarPreset().IfShown());
    VtUIMode::Begin(eVtUIMode::Voyage_Main, VtUIMode::useWindowTask);
}

// How many free slots the dress room needs before an avatar can take off all items.
int32_t GetUnquipCount(const CDInventory& inventory, int32_t avatarId) {
    // Counts only items with UseSlot set; an item without a data row isn't counted. If an avatar
    // has three items and one of them has UseSlot off, the result is 2.
    return int32_t(std::ranges::count_if(
        inventory.GetUniqItemByAvatarID(avatarId),
        [](const CDInventory::Unique& item) { return item->ItemData() && item->ItemData()->UseSlot; }));
}

void UnequipAll(int32_t avatarId) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // The edit mode's copy of the inventory is up to date only during an edit.
    const CDEditMode& edit = *CDEditMode::Get();
    const CDInventory& slots = edit.IsEditMode() ? *edit.EditInventory : *me->Inventory;
    // Exactly enough room is accepted: 3 free slots for 3 counted items send the request, 2 free
    // slots bring up the message and change nothing.
    if (slots.RemainUniqueSlotCount < GetUnquipCount(*me->Inventory, avatarId))
        VtString::MsgBox(Ref_MessageBox::AvatarInventory_Undress_Fail);
    else
        VtTask::Request(VtRequest::_UnequipAllAvatarEquipedItem(avatarId));
}

}  // namespace

std::shared_ptr<CDAvatar> VtUILayoutAvatarPresetSlot::GetAvatar() const {
    // Gives null both for a cell without row data and for a locked slot, so callers need one check
    // for both.
    const SlotData* data = GetDrawData<SlotData>();
    return data ? data->Avatar : nullptr;
}

bool VtUILayoutAvatarPresetSlot::IsEquals(int32_t avatarId) const {
    // A locked cell matches no id, not even 0.
    return GetAvatar() && GetAvatar()->AvatarId == avatarId;
}

eVtLayoutSpawnResult VtUILayoutAvatarPresetSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    // Must come before the new content, because ShowBuffs counts on an empty BuffToolTips.
    Clear();
    if (SlotData* data = GetDrawData<SlotData>()) {
        VtUtil::SetActive(SlotPreset.Get(), !data->IsLock());
        VtUtil::SetActive(SlotLock.Get(), data->IsLock());
        // IsLock is true exactly when Avatar is null, so the dereference is reached only with an
        // avatar.
        data->IsLock() ? ShowPrice() : ShowAvatar(*data->Avatar);
        if (Btn_Use) ShowIndicator(Btn_Use->Get<UIWidget>(), TakeIndicator(data));
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutAvatarPresetSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    Clear();
}

// Runs before a cell is filled and again when it is despawned. With BuffToolTips empty, taps on
// the buff icons are ignored until ShowBuffs has run.
void VtUILayoutAvatarPresetSlot::Clear() {
    BuffToolTips.clear();
    if (CharOjbectHandler) CharOjbectHandler->DespawnObject();
}

void VtUILayoutAvatarPresetSlot::ShowPrice() {
    const Row<DBC_AvatarInventoryExpandData> next = CDAvatarPreset::Get()->GetNextExpandData();
    if (!next) return;
    VtUtil::SetShopPriceInfo(next->BuyPriceType, 0, Label_PriceValue.Get(), Icon_Price.Get(), nullptr, nullptr, nullptr,
                             next->BuyPriceValue);
    // The result of the payment check is kept in the shared CDAvatarPreset and not in this cell.
    // It is set before the update event goes out.
    if (const CDUser* me = CDUser::Mine())
        CDAvatarPreset::Get()->SetEnoughPrice(me->Profile->PaymentPrice(next->BuyPriceType, next->BuyPriceValue, true));
    EventExecuteUpdateInfo();
}

void VtUILayoutAvatarPresetSlot::ShowAvatar(const CDAvatar& avatar) {
    // Builds a separate character from the avatar's record and the items that belong to its id.
    // This way avatars that aren't in use can be drawn too, and the player's own character stays
    // untouched.
    const auto look = std::make_shared<CDChar>();
    if (const CDUser* me = CDUser::Mine())
        look->SetByDB(&avatar, me->Inventory->GetUniqItemByAvatarID(avatar.AvatarId));
    ShowBuffs(*look);
    if (CharOjbectHandler) {
        CharOjbectHandler->SetClippingRect(GetListRect(*this));
        CharOjbectHandler->SetDisplayType(VtObjectHandler::eDisplay::CustomCharWithID);
        CharOjbectHandler->InitCustomObject(look);
    }
    VtUtil::SetLabelText(Label_Name.Get(), avatar.AvatarName());
    // isExploring isn't asked about a certain avatar, so it counts only together with isAway. An
    // avatar that is away shows TreasureOn while the exploring lasts and TreasureComplete after
    // it; one at home shows neither.
    const bool isAway = IsOnVoyage(avatar), isExploring = isAway && CDVoyage::Get()->isExploring();
    SetUsable(Btn_UnequipAll.Get(), !look->EquipItems().empty() && !isAway);
    // The voyage takes precedence: an avatar that is away and also wears nothing gets the text
    // about the voyage.
    if (VtUIDisabledReason* answer = Btn_UnequipAll ? Btn_UnequipAll->Get<VtUIDisabledReason>() : nullptr)
        answer->stringID = isAway ? Ref_UIString::Dsc_Why_Sailor : Ref_UIString::Dsc_Why_Bare;
    SetUsable(Btn_Use ? Btn_Use->Get<Button>() : nullptr, !isAway);
    VtUtil::SetActive(Btn_Use.Get(), !avatar.IsUse);
    VtUtil::SetActive(Btn_InUse.Get(), avatar.IsUse);
    VtUtil::SetActive(Icon_Use.Get(), avatar.IsUse);
    VtUtil::SetActive(TreasureOn.Get(), isExploring);
    VtUtil::SetActive(TreasureComplete.Get(), isAway && !isExploring);
}

void VtUILayoutAvatarPresetSlot::ShowBuffs(const CDChar& look) {
    const BuffValues buffs = GetWornBuffs(look);
    // Clear has emptied the vector, so every entry starts as "". Without that, resize would keep
    // the texts of the previous avatar.
    BuffToolTips.resize(AvataBuffInfos.size());
    for (size_t i = 0; i < AvataBuffInfos.size(); ++i) {
        const AvataBuffInfo& widget = AvataBuffInfos[i];
        // With five widgets and two buffs, the first two show BuffOn and the other three BuffOff.
        // Buffs beyond the number of widgets aren't shown.
        VtUtil::SetActive(widget.BuffOn.Get(), i < buffs.size());
        VtUtil::SetActive(widget.BuffOff.Get(), i >= buffs.size());
        const Row<DBC_BuffDesc> buff = i < buffs.size() ? DBC_BuffDesc::GetData(buffs[i].BuffDesc, true) : nullptr;
        // Leaving early keeps the tooltip text empty, and ShowBuffIconToolTip then ignores the
        // icon.
        if (!buff || buff->BuffIconSpriteName.empty()) continue;
        VtUtil::SetAtlasSprite(widget.Icon_Buff.Get(), buff->BuffIconAtlasType, buff->BuffIconSpriteName);
        const Row<DBC_ValueFormatType> format = DBC_ValueFormatType::GetData(buff->ValueFormat, true);
        if (!format) continue;
        const std::string value = VtUtil::GetBuffValueFormat(format, buffs[i].GetValue());
        BuffToolTips[i] =
            buff->ValueInDesc ? VtString::GetWithFormat(buff->GetToolTipDesc(), value) : buff->GetToolTipDesc();
        // The value appears in one place only: inside the tooltip if ValueInDesc is set, otherwise
        // on the label.
        VtUtil::SetLabelText(widget.Label_Value.Get(), buff->ValueInDesc ? "" : value);
    }
}

void VtUILayoutAvatarPresetSlot::ShowBuffIconToolTip(int32_t index) {
    // The cast turns a negative index into a very large number, so a single comparison rejects
    // both ends of the range. A valid index also fits AvataBuffInfos, since ShowBuffs gave both
    // lists the same size.
    if (size_t(index) >= BuffToolTips.size() || BuffToolTips[size_t(index)].empty()) return;
    Sprite* icon = AvataBuffInfos[size_t(index)].Icon_Buff.Get();
    if (VtUIWindowTooltipString* tooltip = icon ? VtUIMode::WindowTooltipString().Get() : nullptr)
        tooltip->ShowTooltip(BuffToolTips[size_t(index)], icon->GetNode(), Pivot::Top, true, false);
}

void VtUILayoutAvatarPresetSlot::OnBtn_Use() {
    const std::shared_ptr<CDAvatar> avatar = GetAvatar();
    if (!avatar) return;
    // The voyage is checked again at the tap instead of relying on the state that ShowAvatar gave
    // the button earlier.
    if (IsOnVoyage(*avatar))
        VtString::MsgBox(Ref_MessageBox::AvatarInventory_Preset_Change_Failed_Exploring, OnOkYes(GoToVoyage));
    else
        VtTask::Request(VtRequest::_CharChange(avatar->AvatarId));
}

void VtUILayoutAvatarPresetSlot::OnBtn_EditName() {
    const std::shared_ptr<CDAvatar> avatar = GetAvatar();
    if (VtUIWindowRoomNameEdit* naming = avatar ? VtUIMode::WindowRoomNameEdit().Get() : nullptr)
        naming->ShowSetAvatarName(avatar->AvatarId, avatar->AvatarName());
}

void VtUILayoutAvatarPresetSlot::OnBtn_UnequipAll() {
    const std::shared_ptr<CDAvatar> avatar = GetAvatar();
    if (!avatar) return;
    // The answer carries the avatar's id and not the row, so it still means the same avatar if the
    // cell shows another one by then.
    VtString::MsgBox(Ref_MessageBox::AvatarInventory_Undress_Ask,
                     OnOkYes(this, [avatarId = avatar->AvatarId] { UnequipAll(avatarId); }), avatar->AvatarName());
}

void VtUILayoutAvatarPresetSlot::OnBtn_Expand() {
    VtUIWindow::CloseWindow(VtUIMode::WindowAvatarPreset().IfShown());
    VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom();
    if (!room) return;
    // The scene is chosen before the window is shown. If the dress room is open already, the
    // change of scene is enough and no mode is begun.
    room->SetScene(DressRoomSceneType::AVATAR_PRESET);
    if (!room->IsShowWindow()) VtUIMode::Begin(eVtUIMode::Room_Dress, VtUIMode::useWindowTask);
}
