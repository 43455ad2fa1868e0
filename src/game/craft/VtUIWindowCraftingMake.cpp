/*
 * Checks a craft that the player has set up and sends it to the server. Both opening functions
 * meet in SetCraftingMakeWindow, which may set up a chain of crafts before it passes the recipe to
 * Show. The overrides supply the limits, worked out from the recipe, the player's buffs and the
 * pet. OnButton_MakeItem runs the checks and asks for the payment, and MakeItem then builds the
 * order. The methods that work out limits and orders expect m_detailInfo to be set.
 */
#include "game/craft/VtUIWindowCraftingMake.h"

#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/rules/CraftMath.h"
#include "data/rules/PetMath.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/CDCraftingMake.h"
#include "game/craft/VtCraftingStepMgr.h"
#include "game/craft/VtRequestCraft.h"
#include "game/craft/Workbench.h"
#include "game/field/model/CDFieldObject.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/items/VtUtilItem.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetBuffPresetData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowCraftingMake, VtUIWindowMakeBase, FIELD(m_OrignItemSlotInfo), FIELD(m_CurrentTargetItemSlotInfo))
HANDLERS(VtUIWindowCraftingMake, HANDLER(OnButton_MoveOrignCrafting), HANDLER(OnButton_MoveCurrentCrafting))

namespace {

bool CheckSeason(const DBC_CraftingData& recipe) {
    if (VtUtil::IsAvailableByDateTime(recipe.StartDate, recipe.EndDate)) return true;
    VtString::MsgBox(Ref_MessageBox::Craft_Timeover);
    return false;
}

// Calls `check` with the id and the total count of each product. Returns whether all checks succeed.
bool AllProducts(const DBC_CraftingData& recipe, int32_t makeCount, const auto& check) {
    // If the arrays differ in length, the shorter one decides. The total is computed in 64 bits
    // and then capped, so 3 * 1,000,000,000 becomes 2,147,483,647 instead of overflowing. A recipe
    // without products passes.
    for (size_t i = 0; i < std::min(recipe.GetItemIdArray.size(), recipe.GetItemValueArray.size()); ++i)
        if (!check(recipe.GetItemIdArray[i], SaturateToInt32(int64_t(recipe.GetItemValueArray[i]) * makeCount)))
            return false;
    return true;
}

}  // namespace

void VtUIWindowCraftingMake::SetCraftingMakeWindow(std::shared_ptr<CDCraftingDetailSlot> detailInfo,
                                                   std::shared_ptr<CDFieldObject> workbench,
                                                   MakeWindowOptions options) {
    if (!detailInfo || !detailInfo->dbcCraftingData) return;
    // The season matters here only when the window newly opens. An open window can still be
    // updated after the season has ended, and OnButton_MakeItem then refuses the craft.
    if (!options.IsUpdateOnly && !IsShowWindow() && !CheckSeason(*detailInfo->dbcCraftingData)) return;
    // Must come before Show, because detailInfo and workbench are moved away there.
    if (options.IsSetTarget && !options.UseMoveBtn)
        VtCraftingStepMgr::Get()->SettingStep(detailInfo, workbench, options.SetFirstTarget, options.IsRecipeCrafting);
    Show(std::move(detailInfo), std::move(workbench), options);
}

void VtUIWindowCraftingMake::SetRecipeCraftingMakeWindow(std::shared_ptr<CDCraftingDetailSlot> detailInfo) {
    SetCraftingMakeWindow(std::move(detailInfo), nullptr, {.IsRecipeCrafting = true});
}

eVtUIMode VtUIWindowCraftingMake::GetMode() const { return eVtUIMode::Craft_Ready; }

std::shared_ptr<CDMakeBase> VtUIWindowCraftingMake::GetData() const { return CDCraftingMake::Get(); }

int32_t VtUIWindowCraftingMake::GetAddCraftCount() const {
    const CDUser* me = CDUser::Mine();
    if (!me) return 0;
    const std::shared_ptr<CDPet> pet = me->PetHouse->GetEquipPet();
    // Max stands for no pet buff, so an angry pet adds nothing. With 5 from the player's buffs and
    // 3 from the pet's preset, the result is 8.
    const Type_PetBuffType kind = pet && !pet->IsAngry() ? pet->GetPetBuffType() : Type_PetBuffType::Max;
    const bool helps = kind == Type_PetBuffType::CRAFTCOUNTMAX || kind == Type_PetBuffType::GETITEMANDCRAFT;
    const Row<DBC_PetBuffPresetData> preset = helps ? GetPetBuff(pet->GetPetBuffPresetId(0)) : nullptr;
    return me->GetBuffValue(Ref_BuffDesc::BN_CRAFTCOUNTMAX) + (preset ? preset->AddCraftCount : 0);
}

int32_t VtUIWindowCraftingMake::GetMakePossibleCount() const {
    return std::min(m_detailInfo->CraftingMakePossibleCount(),
                    MostCraftsAtOnce(*m_detailInfo->dbcCraftingData, GetAddCraftCount()));
}

bool VtUIWindowCraftingMake::CheckLimitCount() const {
    // The class name is needed because this method hides the static one of the base class, which
    // takes an item and a count.
    return AllProducts(*m_detailInfo->dbcCraftingData, GetCurrentMakeCount(), [](int32_t itemId, int32_t count) {
        return VtUIWindowMakeBase::CheckLimitCount(itemId, count);
    });
}

bool VtUIWindowCraftingMake::CheckSpace() const {
    const DBC_CraftingData& recipe = *m_detailInfo->dbcCraftingData;
    List<int32_t> consumed = recipe.ReqItemValueArray;
    // The check for space also gets the materials that the crafts use up: five crafts with 3 of a
    // material each consume 15.
    for (int32_t& count : consumed) count = SaturateToInt32(int64_t(count) * GetCurrentMakeCount());
    return AllProducts(recipe, GetCurrentMakeCount(), [&](int32_t itemId, int32_t count) {
        return VtUtil::IsEnoghInventorySlot(itemId, count, recipe.ReqItemIdArray, consumed);
    });
}

void VtUIWindowCraftingMake::OnButton_MakeItem() {
    if (!m_detailInfo) return;
    const DBC_CraftingData& recipe = *m_detailInfo->dbcCraftingData;
    // The checks stop at the first failure, so the player is asked to pay only for a craft that
    // passes them. The season is checked again because it may have ended while the window was
    // open. MakeItem reads the recipe and the count anew when it is called.
    if (Workbench::CheckPosition(recipe.CraftType) && CheckSeason(recipe) && CheckCount() && CheckSpace())
        VtUtil::ConfirmPayment(recipe.CraftPriceType, GetData()->GetPayment(), {this, [this] { MakeItem(); }});
}

void VtUIWindowCraftingMake::MakeItem() const {
    const Row<DBC_CraftingData> recipe = m_detailInfo->dbcCraftingData;
    const CDMakeBase& data = *GetData();
    CraftOrder order{recipe, GetCurrentMakeCount(), GetMaxGradeCraftingObjectUniqueKey()};
    order.report.itemId = data.GetCurrentItemId();
    order.report.itemCount = data.CraftingSetMakeCount();
    order.report.materialItemID_CountDic = CDItemMaterialSlot::SumMaterials(data.ItemMaterialSlotList, order.count);
    // A recipe taught by an item reports its group id even if a workbench is set.
    order.report.craftObjItemId = IsTaughtByItem(*recipe) ? recipe->CraftObjGroupId
                                  : CraftingObject        ? CraftingObject->Item_ID()
                                                          : 0;
    VtTask::Request(VtRequest::_MakeItem(std::move(order)));
}

int64_t VtUIWindowCraftingMake::GetMaxGradeCraftingObjectUniqueKey() const {
    // The best workbench of the recipe's group in the shown field wins over the one that the
    // player opened. That one is the fallback, and 0 means that there is neither.
    const Workbench::Record best =
        Workbench::FindBest(m_detailInfo->dbcCraftingData->CraftObjGroupId, Workbench::GetShownField());
    return best ? best->FieldObject_UniqueKey() : CraftingObject ? CraftingObject->FieldObject_UniqueKey() : 0;
}

void VtUIWindowCraftingMake::OnButton_MoveOrignCrafting() { VtCraftingStepMgr::Get()->MoveStep(false); }

void VtUIWindowCraftingMake::OnButton_MoveCurrentCrafting() { VtCraftingStepMgr::Get()->MoveStep(true); }
