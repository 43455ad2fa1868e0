/*
 * Supplies what a craft entry cell needs for ordinary recipes: the count, the picture, the unlock
 * conditions and the ways to start crafting. A tap or a drag selects the recipe and opens the make
 * window with the workbench that the crafting list already holds. GoToWorkbench can't count on
 * such a workbench, so it leaves edit mode if needed, and OpenAtWorkbench looks one up, hands it
 * to both windows and tells the list which recipe to focus.
 */
#include "game/craft/VtUILayoutCraftingDetailSlot.h"

#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/craft/VtUIWindowCraftingMake.h"
#include "game/craft/Workbench.h"
#include "game/edit/VtUIRoomEditHandler.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtGetItemMgr.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_OpenTooltipType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(VtUILayoutCraftingDetailSlot, VtUILayoutCraftEntrySlot)

namespace {

using Recipe = std::shared_ptr<CDCraftingDetailSlot>;

// Returns the player's other house if it has a workbench of this group. Returns null if the player isn't at home,
// because players can drive to the other house only from home.
std::shared_ptr<CDField> FindOtherHouse(int32_t itemGroupId) {
    if (ObjectManager::GetCurFieldType() != FieldType::Velmora) return nullptr;
    for (const auto& [key, field] : CDUser::Mine()->Home->FieldDic())
        if (field != MyField() && !field->IsShared() && Workbench::FindBest(itemGroupId, field)) return field;
    return nullptr;
}

// Opens the recipe at a workbench in this field. If only the other house has such a workbench, asks whether to drive
// there. Otherwise, shows where to get the workbench or the recipe item.
void OpenAtWorkbench(const Recipe& slot) {
    const DBC_CraftingData& recipe = *slot->dbcCraftingData;
    const Workbench::Record workbench = Workbench::FindBest(recipe.CraftObjGroupId);
    // The code after this block dereferences `workbench`, so every path without a placed object
    // returns from inside it.
    if (!Workbench::GetObject(workbench)) {
        if (const auto house = FindOtherHouse(recipe.CraftObjGroupId))
            return VtRequest::AskToDrive(*CDUser::Mine()->Home, house->FieldGroup());
        const int32_t missing =
            VtGetItemMgr::IsMadeByRecipeItem(recipe) ? recipe.CraftObjGroupId : recipe.CraftObjItemId;
        if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo())
            info->SetShowItemInfo({.Item_ID = missing, .Item_State = eItemState::IsGetItem});
        return;
    }
    // If this returns true, the player gets no crafting windows, and the item information stays as
    // it is.
    if (Workbench::ShowIfUpgrading(workbench)) return;
    VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail();
    VtUIWindowCraftingMake* make = VtUIMode::WindowCraftingMake();
    // Both windows are checked before the item information closes, so it stays open if either of
    // them is missing.
    if (!list || !make) return;
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo().IfShown()) info->CloseItemInfoWindow();
    // The two flags are OnlyUpdate and OnlyFocus: the list is refilled and the camera moves, but
    // the list itself isn't opened. From here on its stored workbench is this one, which Open
    // later passes to the make window.
    list->SetCraftingDetail(recipe.CraftType, workbench->Item_ID(), workbench, true, true);
    // Used when the list is next shown, to select this recipe and scroll to it, unless Leave
    // clears it first.
    list->FocusCraftId = recipe.CraftId;
    make->SetCraftingMakeWindow(slot, workbench);
}

}  // namespace

// A locked recipe, or one that shows no count, gives 0, which hides the number. An unlocked one
// that can be made 3 times gives 3.
int32_t VtUILayoutCraftingDetailSlot::GetCount(const CDCraftEntry& entry) const {
    return entry.IsOpen() && entry.IsShowCount() ? entry.CraftingMakePossibleCount() : 0;
}

void VtUILayoutCraftingDetailSlot::ShowItem(VtUIBaseItemSlotInfo& slot, const CDCraftEntry& entry) const {
    slot.SetItemSlot(entry.GetItem(), 1, {.IsForceHideFree = true, .parentRect = GetListRect(*this)});
}

void VtUILayoutCraftingDetailSlot::OpenCondition(const CDCraftEntry& entry) const {
    ShowOpenConditions(GetNode(), entry.dbcCraftingData->OpenDataIdArray, entry.dbcCraftingData->OpenValueArray,
                       Ref_OpenTooltipType::OPENCONDITION);
}

void VtUILayoutCraftingDetailSlot::Open(const Entry& entry) const {
    Select(*entry);
    const VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail();
    // The workbench comes from the list, so without the list the make window isn't opened either.
    if (VtUIWindowCraftingMake* make = list ? VtUIMode::WindowCraftingMake().Get() : nullptr)
        make->SetCraftingMakeWindow(std::dynamic_pointer_cast<CDCraftingDetailSlot>(entry),
                                    list->CurrentCraftingObject());
}

void VtUILayoutCraftingDetailSlot::GoToWorkbench(const Entry& entry) const {
    const Recipe slot = std::dynamic_pointer_cast<CDCraftingDetailSlot>(entry);
    const Row<DBC_ItemData> product = entry->GetItem();
    ObjectManager* objects = ObjectManager::instance.Get();
    if (!slot || !product || !objects) return;
    if (!objects->isEditMode) return OpenAtWorkbench(slot);
    // Both lambdas hold the recipe by shared pointer, because they can run after this method has
    // returned. OpenAtWorkbench is the callback of EditModeCancel, so the workbench is looked up
    // then and not while the player is still editing.
    const auto leaveEditMode = [slot] { VtUIRoomEditHandler::EditModeCancel([slot] { OpenAtWorkbench(slot); }); };
    VtString::MsgBox(Ref_MessageBox::Room_Edit_Revert_Craft, OnOkYes(objects, leaveEditMode), product->GetName());
}
