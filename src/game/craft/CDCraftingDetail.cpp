/*
 * Builds the data of the crafting list: recipe slots for an ordinary workbench, or pairs of owned
 * furniture and reform recipe for the reform bench. The two-argument UpdateCraftingDetailList
 * stores the bench, sets its name and upgrade buttons, then calls the overload without arguments,
 * which clears the sources and refills one of them. m_OrignCraftList keeps the complete sorted
 * recipes, and CraftingDetailSlotList is a filtered copy, so the filter can change without
 * building slots again. The copy shares its slot objects with the complete list.
 */
#include "game/craft/CDCraftingDetail.h"

#include "data/indexes/VtNetGameData.h"
#include "data/rules/CraftMath.h"
#include "data/text/VtString.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/reform/CDReformDetailSlot.h"
#include "game/craft/reform/VtUIWindowGuildReformSelect.h"
#include "game/craft/Workbench.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/VtUtilItem.h"
#include "game/player/ContextUtills.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDCraftingDetail, Context, OBSERVED(ItemName), OBSERVED(ObjectUpgradeLevel), OBSERVED(IsShowMaxButton),
         OBSERVED(IsShowUpgradeButton), OBSERVED(IsShowUpgradeConditionButton))

namespace {

// Reacts to Cancel alone. The selection window is looked up when the answer arrives, so no window
// pointer has to stay valid while the message is open.
void CloseEmptyReformList(VtUIMessageBox*, Type_MessageBoxResult answer) {
    if (answer != Type_MessageBoxResult::Cancel) return;
    if (VtUIWindowGuildReformSelect* selection = VtUIMode::WindowGuildReformSelect().IfShown())
        selection->CloseReformSelectWindow();
    else
        VtUIMode::End(eVtUIMode::Craft_Select, VtUIMode::useWindowTask);
}

}  // namespace

void CDCraftingDetail::UpdateCraftingDetailList(Ref_CraftType craftType, int32_t craftingItemId) {
    // Must be stored before SetUpgradeInfo and the list update below, because both read
    // CraftingType.
    CraftingType = craftType;
    CraftingItemId = craftingItemId;
    const Row<DBC_ItemData> workbench = DBC_ItemData::GetData(craftingItemId, true);
    if (!workbench) return;
    SetItemName(workbench->GetName());
    SetUpgradeInfo(craftingItemId);
    UpdateCraftingDetailList();
}

void CDCraftingDetail::UpdateCraftingDetailList() {
    if (CraftingType == Ref_CraftType::Max) return;
    m_OrignCraftList.clear();
    ReformDetailSlotList.clear();
    CraftingType == Ref_CraftType::REFORM ? BuildReforms() : BuildRecipes();
    // Shows the new recipes unfiltered. At the reform bench m_OrignCraftList is empty by now, so
    // this also clears the recipes shown before.
    UpdateCraftingDetailCollection(false);
}

// GetCraftList returns the recipes sorted by SortIndex and id. Here the favourites move to the front.
void CDCraftingDetail::BuildRecipes() {
    const RowList<DBC_CraftingData> recipes = VtNetGameData::Get().GetCraftList(CraftingType, CraftingItemId);
    if (!recipes) return;
    m_OrignCraftList.reserve(recipes->size());
    for (const Row<DBC_CraftingData> recipe : *recipes)
        m_OrignCraftList.push_back(std::make_shared<CDCraftingDetailSlot>(recipe));
    // The partition must be stable to keep the SortIndex order inside both groups: A, B, C, D with
    // favourites B and D becomes B, D, A, C.
    std::ranges::stable_partition(m_OrignCraftList, &CDCraftEntry::IsFavorite);
}

void CDCraftingDetail::BuildReforms() {
    // Maps the ids of furniture to the recipes that reform this furniture.
    std::multimap<int32_t, Row<DBC_CraftingData>> recipes;
    // Several recipes may have the same product, hence the multimap. Building it first replaces a
    // scan of the whole recipe table for each stack with a lookup.
    for (const Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll())
        if (recipe->IsReform) recipes.emplace(ProductOf(*recipe), recipe);

    const int32_t guildLevel = CDReformDetailSlot::GetGuildLevel();
    for (const CDReformDetailSlot::Stack& stack : VtUtil::GetReformList()) {
        const Row<DBC_ReformItemData> reform = DBC_ReformItemData::GetData(NextReformItemId(stack->Item_ID), false);
        // Skips furniture without a row for its next reform, or whose reform needs a higher guild
        // level. An OpenValue of 3 passes at guild level 3, but not at 2.
        if (!reform || reform->OpenValue > guildLevel) continue;
        // The map's keys are product ids, so the stack's id is turned into its base id first. Two
        // matching recipes give two entries for the same stack; no match gives none.
        for (auto [found, end] = recipes.equal_range(BaseItemId(stack->Item_ID)); found != end; ++found)
            ReformDetailSlotList.push_back(std::make_shared<CDReformDetailSlot>(stack, reform, found->second));
    }
    std::ranges::stable_sort(ReformDetailSlotList, {}, [](const auto& entry) {
        // Tuples compare from left to right, and false sorts before true, so the negation puts
        // favourites first. The later fields only decide between entries that are equal so far.
        return std::tuple(!entry->IsFavorite(), entry->dbcCraftingData->SortIndex, entry->dbcCraftingData->CraftId,
                          entry->dbcReformData->ReformGrade);
    });
    if (ReformDetailSlotList.empty()) VtString::MsgBox(Ref_MessageBox::No_Furniture_Inventory, CloseEmptyReformList);
}

// Unlike a full rebuild, this keeps the remaining entry objects and their order, and shows no
// message if the list becomes empty.
bool CDCraftingDetail::RemoveLostPieces() {
    return std::erase_if(ReformDetailSlotList, [](const auto& entry) { return !entry->IsOwned(); }) > 0;
}

// Neither the reform bench nor a workbench in the guild hall can be upgraded.
void CDCraftingDetail::SetUpgradeInfo(int32_t itemId) {
    const bool isFixed =
        CraftingType == Ref_CraftType::REFORM || ObjectManager::GetCurFieldType() == FieldType::Association;
    const Row<DBC_ItemData> workbench = isFixed ? nullptr : DBC_ItemData::GetData(itemId, true);
    const int32_t nextId = Workbench::GetNextGradeId(workbench);
    const Row<DBC_ItemData> next = Workbench::GetNextGrade(workbench);
    const bool isOpen = next && ContextUtills::IsCheckOpenCondition(next->OpenDataIdArray, next->OpenValueArray);
    SetObjectUpgradeLevel(workbench ? workbench->Grade : 0);
    // The max button depends on the id, the other two on the row of the next grade. If that row
    // exists, exactly one of those two is shown.
    SetIsShowMaxButton(nextId == 0);
    SetIsShowUpgradeButton(isOpen);
    SetIsShowUpgradeConditionButton(next && !isOpen);
}

void CDCraftingDetail::UpdateCraftingDetailCollection(bool OpenCraftingOnly) {
    // Starts from the complete list on every call, so recipes hidden by an earlier filter can
    // return.
    CraftingDetailSlotList = m_OrignCraftList;
    if (OpenCraftingOnly)
        std::erase_if(CraftingDetailSlotList,
                      [](const auto& slot) { return !slot->IsOpenCrafting() || !slot->IsCraftingMakePossible(); });
}
