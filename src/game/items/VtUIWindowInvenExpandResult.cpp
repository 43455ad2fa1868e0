/*
 * Fills the shared CDInvenExpandResult and shows it in a window that closes itself. Each opening
 * method writes the values of its own form and then calls Announce, which sets the form flags,
 * starts the timer and shows the window. OnShowAfter binds the context to the window, and
 * OnUpdateUI compares the clock with the closing time.
 */
#include "game/items/VtUIWindowInvenExpandResult.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDChar.h"
#include "game/items/CDInventory.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_PetHouseExpend.h"
#include "generated/enums/Ref_MessageBox.h"

DESCRIBE(CDInvenExpandResult, Context, OBSERVED(IsInventory), OBSERVED(ExpandValue), OBSERVED(IsRoom),
         OBSERVED(RoomName), OBSERVED(RoomIconAtlas), OBSERVED(RoomIconName), OBSERVED(AvatarNews),
         OBSERVED(AvatarName), OBSERVED(IsDefault), OBSERVED(IsPetHouse), OBSERVED(IsAvatarStorage))
DESCRIBE(VtUIWindowInvenExpandResult, VtUIWindow, FIELD(ObtainDelay), FIELD(NewAvatar))

namespace {

template <class Steps>
int32_t GetAddedSlots(int32_t step) {
    // A step without a row counts as 0 added slots.
    const Row<Steps> row = Steps::GetData(step, true);
    return row ? row->AddCnt : 0;
}

}  // namespace

void VtUIWindowInvenExpandResult::Open(bool isInventory, int32_t newStep) {
    CDInvenExpandResult& result = *CDInvenExpandResult::Get();
    result.SetIsInventory(isInventory);
    result.SetExpandValue(isInventory ? GetAddedSlots<DBC_InventoryExpandData>(newStep)
                                      : GetAddedSlots<DBC_DressroomExpandData>(newStep));
    Announce(Form::Default);
}

void VtUIWindowInvenExpandResult::OpenRoom(int32_t fieldId) {
    if (const Row<DBC_FieldList> room = DBC_FieldList::GetData(fieldId, true)) {
        CDInvenExpandResult& result = *CDInvenExpandResult::Get();
        result.SetRoomName(room->GetName());
        result.SetRoomIconAtlas(room->FieldAtlasType);
        result.SetRoomIconName(room->FieldIcon);
    }
    Announce(Form::Room);
}

void VtUIWindowInvenExpandResult::OpenPetHouse(int32_t petHouseIdBefore, int32_t petHouseIdAfter) {
    const Row<DBC_PetHouseExpend> before = DBC_PetHouseExpend::GetData(petHouseIdBefore, true),
                                  after = DBC_PetHouseExpend::GetData(petHouseIdAfter, true);
    // The rows hold slot totals, so the gain is their difference: 10 before and 15 after give 5. A
    // smaller total afterwards gives 0, not a negative number.
    if (before && after)
        CDInvenExpandResult::Get()->SetExpandValue(std::max(0, after->PetHouseSlotNum - before->PetHouseSlotNum));
    Announce(Form::PetHouse);
}

void VtUIWindowInvenExpandResult::OpenAvatarStorage(const CDAvatar* added) {
    CDInvenExpandResult::Get()->SetAvatarNews(VtString::Get(Ref_MessageBox::AvatarInventory_Expand_Success));
    CDInvenExpandResult::Get()->SetAvatarName(added ? added->AvatarName() : "");
    Announce(Form::AvatarStorage);
    const CDUser* me = CDUser::Mine();
    // The text announced above needs none of these. They matter only for the view of the avatar,
    // which is built from the avatar and its item in the player's inventory.
    if (!me || !added || !NewAvatar) return;
    const auto look = std::make_shared<CDChar>();
    look->SetByDB(added, me->Inventory->GetUniqItemByAvatarID(added->AvatarId));
    NewAvatar->InitCustomObject(look);
}

void VtUIWindowInvenExpandResult::Announce(Form form) {
    CDInvenExpandResult& result = *CDInvenExpandResult::Get();
    // Comparing all four flags with one form leaves exactly one of them true and clears the flag
    // of the previous announcement.
    result.SetIsDefault(form == Form::Default);
    result.SetIsRoom(form == Form::Room);
    result.SetIsPetHouse(form == Form::PetHouse);
    result.SetIsAvatarStorage(form == Form::AvatarStorage);
    // Must be set before the window shows, or an update could compare the clock with an old time
    // and close the window at once. With a delay of 2.8, a window announced at 100 closes at the
    // first update from 102.8 on. A new announcement starts the wait again.
    closeTime = Clock::GameTime() + ObtainDelay;
    ShowWindow();
}

void VtUIWindowInvenExpandResult::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDInvenExpandResult::Get());
}

void VtUIWindowInvenExpandResult::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    // The closing time stays in the past after the window has closed, so the state check keeps
    // later updates from closing it again.
    if (IsShowState() && Clock::GameTime() >= closeTime) CloseWindow();
}
