/*
 * Presents the outcome of a dyeing and decides where the player goes next. OpenDyeResultUI keeps
 * the item and the colour for the buttons, writes the texts and flags to the shared CDDye, and
 * dresses a copy of the player's character in the item. OnClickOk then either requests to equip
 * the item or calls OpenDyeMain. The item info and share buttons work from the same kept item.
 */
#include "game/dress/dye/VtUIWindowDyeResult.h"

#include "core/tasks/VtTask.h"
#include "data/indexes/VtUtilColorList.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDPreviewChar.h"
#include "game/dress/dye/CDDye.h"
#include "game/dress/dye/VtRequestDye.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/dress/FieldAvatars.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDUser.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/net/feeds.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowDyeResult, VtUIWindow, FIELD(ResultItem), FIELD(CustomColor), FIELD(ObjectHandler),
         FIELD(ToggleEquip))
HANDLERS(VtUIWindowDyeResult, HANDLER(OnClickOk), HANDLER(OnClickItemInfo), HANDLER(OnButton_Share))

void VtUIWindowDyeResult::OpenDyeResultUI(std::shared_ptr<CDInventoryUniqItem> Item, int32_t colorid) {
    if (!Item || !Item->ItemData() || !CDUser::Mine()) return;
    // `Item` is empty after this move, so the code below uses `item`, which refers to the kept
    // record.
    mUniqItem = std::move(Item);
    ColorId = colorid;
    const CDInventoryUniqItem& item = *mUniqItem;
    // An unknown colour gives null here, and the name below becomes empty.
    const Row<DBC_ColorListData> color = DBC_ColorListData::GetData(colorid, true);
    CDDye& shown = *CDDye::Get();
    shown.SetIsBtnShare(true);
    // This flag says that the item can be put on now, not that it is being worn. OnClickOk reads
    // it again before it equips anything.
    shown.SetIsEquipItem(CheckEquipItem(item));
    shown.SetResultItemName(item.ItemData()->GetName());
    shown.SetResultColorName(color ? color->GetName() : Text(""));
    shown.SetResultColor(VtUtil::GetColorById(colorid));
    shown.SetIsCustomColor(VtUtil::IsCustomColorId(colorid));
    ShowWindow();
    ShowFieldAvatars(false);

    if (ResultItem) ResultItem->SetItemSlot(item);
    if (CustomColor) CustomColor->SetCustomColor(color);
    // Starts switched off, so that OK equips the item only if the player asks for it.
    VtUtil::SetToggle(ToggleEquip.Get(), false);
    const auto look = std::make_shared<CDPreviewChar>();
    // The handler gets the copy, and its happy animation, only if the item could be put on the
    // copy.
    if (ObjectHandler &&
        look->SetPreveiwItem(*CDUser::Mine()->Char, item.Item_ID, item.SkinColorIdA(), item.SkinColorIdB())) {
        ObjectHandler->InitCustomObject(look);
        ObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::happy01);
    }
    EventExecuteUpdateInfo();
}

bool VtUIWindowDyeResult::CheckEquipItem(const CDInventoryUniqItem& UniqItem) {
    const CDUser* me = CDUser::Mine();
    // An AvatarId of 0 or less fits whichever avatar is in use. If the current avatar is 2, items
    // with AvatarId 0 or 2 pass, and an item with 3 fails.
    return me && !me->Char->IsEquipItem(UniqItem) && me->Char->IsReqBodyType(UniqItem) &&
           (UniqItem.AvatarId <= 0 || UniqItem.AvatarId == me->Avatar->AvatarId);
}

void VtUIWindowDyeResult::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDDye::Get());
}

void VtUIWindowDyeResult::OnClickOk() {
    if (!IsShowState()) return;
    // The equip request goes out without closing the window here. The other path closes it in
    // OpenDyeMain.
    if (mUniqItem && CDDye::Get()->IsEquipItem() && ToggleEquip && ToggleEquip->GetValue())
        VtTask::Request(VtRequest::_CharItemEquip(mUniqItem->Item_UniqueKey));
    else
        OpenDyeMain();
}

void VtUIWindowDyeResult::OpenDyeMain() {
    CloseWindow();
    // The dye that was just used may have been the last one, so the supply is checked before the
    // dye screen is opened again.
    if (!VtUIWindowDyeMain::CheckDyes())
        VtUIMode::End(eVtUIMode::Dye, VtUIMode::useWindowTask);
    else if (VtUIWindowDyeMain* screen = VtUIMode::WindowDyeMain())
        screen->OpenDyeItemUI(nullptr, mUniqItem, true);
}

void VtUIWindowDyeResult::OnClickItemInfo() {
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo()) info->ShowItemInfo(mUniqItem, false);
}

void VtUIWindowDyeResult::OnButton_Share() {
    VtUIWindowTimelineWrite* post = mUniqItem ? VtUIMode::WindowTimelineWrite().Get() : nullptr;
    if (!post) return;
    GameFeed_DyeColor colors;
    // The post carries both colours of the item as they are at the moment of the tap, and
    // separately the colour that this dyeing gave.
    colors.SkinColorAId = mUniqItem->SkinColorIdA();
    colors.SkinColorBId = mUniqItem->SkinColorIdB();
    colors.ColorId = ColorId;
    post->SetGameFeedWrite_Dye(Ref_GameFeed::DYE, mUniqItem->Item_ID, colors);
}
