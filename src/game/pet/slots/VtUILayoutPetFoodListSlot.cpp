/*
 * Decides which items count as pet food for a given use, and draws one such food as a slot that
 * can be tapped or dragged. IsPetFood is the shared test: the bag list, the shop filter and the
 * level search all go through it, so a change there affects all three. A slot reads its food, drag
 * callback and highlight from its ItemSlotData. Dragging passes each movement to that callback,
 * and releasing closes the info window.
 */
#include "game/pet/slots/VtUILayoutPetFoodListSlot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/farm/VtUIWindowFarmingInfo.h"
#include "game/items/CDInventory.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtGetItemMgr.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/shop/CDShop.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/data/DBC_PetFoodType.h"
#include "generated/enums/Ref_OpenType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "ui/layout/RowIndicator.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutPetFoodListSlot, VtUILayoutDrawItem, FIELD(m_foodSprite), FIELD(m_countLabel),
         FIELD(DragDropInvisibleList), FIELD(m_ItemSlotInfo))

bool IsPetFood(const DBC_ItemData& item, ePetFoodUse use) {
    if (item.UseAloneType != Type_ItemUseAloneType::PETFOOD) return false;
    const Row<DBC_PetFoodType> food = DBC_PetFoodType::GetData(item.UseAloneValue, true);
    // A food without a table row gets -1, which matches no use, so it is rejected. For OnlyCatch,
    // rows with 0 or 1 pass and a row with 2 fails.
    const auto foodUse = food ? ePetFoodUse(food->PetFoodUseType) : ePetFoodUse(-1);
    return foodUse == ePetFoodUse::Default || foodUse == use;
}

std::vector<Row<DBC_ItemData>> GetPetFoods(ePetFoodUse use) {
    const CDUser* me = CDUser::Mine();
    std::vector<Row<DBC_ItemData>> foods;
    if (me) foods = me->Inventory->GetItemIDInventoryByItemUseAloneType(Type_ItemUseAloneType::PETFOOD);
    // Without a player the list is empty, so the lambda never runs and `me` isn't dereferenced.
    std::erase_if(foods, [&](const Row<DBC_ItemData> item) {
        return !IsPetFood(*item, use) || me->GetItemCurrentCount(item->ItemId, true) < 1;
    });
    // Foods with the same SortIndex stay in the order in which the inventory returned them.
    std::ranges::stable_sort(foods, {}, [](const Row<DBC_ItemData> item) { return item->SortIndex; });
    return foods;
}

void ShowPetFoodsInShop(ePetFoodUse use) {
    VtGetItemMgr::ShowInShop([use](const DBC_ItemData& item) { return IsPetFood(item, use); });
}

int32_t GetPetFoodsLevel(ePetFoodUse use) {
    // INT32_MAX marks that no food has been found yet. It can't win against a real level in
    // std::min.
    int32_t least = INT32_MAX;
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll()) {
        if (!IsPetFood(*item, use) || !CDShop::Get()->IsContainItem(item->ItemId)) continue;
        // A food without a level condition counts as level 0. If the shop sells foods for levels
        // 12 and 5, the result is 5; one more food without a condition makes it 0.
        int32_t level = 0;
        // The two arrays are read in pairs, a condition and its value, so the loop ends with the
        // shorter one. If several conditions concern the user's level, the last one counts.
        for (size_t i = 0; i < std::min(item->OpenDataIdArray.size(), item->OpenValueArray.size()); ++i)
            if (const Row<DBC_OpenData> condition = DBC_OpenData::GetData(item->OpenDataIdArray[i], true);
                condition && condition->OpenType == Ref_OpenType::USERLEVEL)
                level = item->OpenValueArray[i];
        least = std::min(least, level);
    }
    // The result is also 0 if the shop sells no food for this use, so 0 alone doesn't prove that
    // one is available.
    return least == INT32_MAX ? 0 : least;
}

int32_t VtUILayoutPetFoodListSlot::FoodItemId() const {
    const ItemSlotData* row = Data();
    return row && row->itemData ? row->itemData->ItemId : 0;
}

eVtLayoutSpawnResult VtUILayoutPetFoodListSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const ItemSlotData* row = Data(); row && row->itemData) {
        VtUtil::SetAtlasSprite(m_foodSprite.Get(), row->itemData->AtlasType, row->itemData->IconId);
        SetItemCount(CountMine(FoodItemId(), true));
        UpdateIndicator();
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutPetFoodListSlot::OnDespawnedDrawItem() {
    // The highlight is spawned separately from the slot's own parts, so it must be removed here or
    // it could appear on the next food drawn in this slot.
    if (m_ItemSlotInfo) m_ItemSlotInfo->DespawnIndicator();
    VtUILayoutDrawItem::OnDespawnedDrawItem();
}

void VtUILayoutPetFoodListSlot::SetItemCount(int32_t count) {
    VtUtil::SetLabelText(m_countLabel.Get(), std::to_string(count));
    // The text is written even while the label is hidden, so a later change of visibility never
    // reveals an old number.
    VtUtil::SetActive(m_countLabel.Get(), count > 1);
}

void VtUILayoutPetFoodListSlot::UpdateIndicator() {
    if (!m_ItemSlotInfo) return;
    const eVtIndicatorOption option = TakeIndicator(Data());
    option == eVtIndicatorOption::None ? m_ItemSlotInfo->DespawnIndicator() : m_ItemSlotInfo->SpawnIndicator(option);
}

void VtUILayoutPetFoodListSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    ShowInfo(eVtUITooltipOption::TouchHider);
}

void VtUILayoutPetFoodListSlot::ShowInfo(eVtUITooltipOption option) {
    const ItemSlotData* row = Data();
    VtUIWindowFarmingInfo* info = row && row->itemData ? VtUIMode::WindowFarmingInfo().Get() : nullptr;
    if (info)
        info->ShowPetFoodInfo(row->itemData, GetNode(),
                              option | eVtUITooltipOption::Pivot | eVtUITooltipOption::RestrictInCamera, Pivot::Top);
}

// The row decides this: it can be dragged exactly when it was built with a callback.
// OnDragDropMove relies on that when it calls the callback without checking it.
bool VtUILayoutPetFoodListSlot::IsCanDragDrop() { return Data() && Data()->isCanDragDrop(); }

void VtUILayoutPetFoodListSlot::OnDragDropClone(Node& source) {
    VtUILayoutDrawItem::OnDragDropClone(source);
    for (const Ref<Node>& part : DragDropInvisibleList) VtUtil::SetActive(part.Get(), false);
}

void VtUILayoutPetFoodListSlot::OnDragDropMove(glm::vec2 delta) {
    VtUILayoutDrawItem::OnDragDropMove(delta);
    if (!Data()) return;
    const ItemSlotData row = *Data();  // a copy, since the callback may rebuild the list
    row.OnSlotDragging(*this, row);
}

void VtUILayoutPetFoodListSlot::OnDragDropEvent(eDragDropEvent evt) {
    // Once the drag leaves the clipping area, the info is shown with the Follow option in place of
    // the TouchHider option that a tap uses.
    if (evt == eDragDropEvent::ClipRectOut) ShowInfo(eVtUITooltipOption::Follow);
}

void VtUILayoutPetFoodListSlot::OnDragDropRelease(Node* surface, bool cloneOnDrag) {
    VtUILayoutDrawItem::OnDragDropRelease(surface, cloneOnDrag);
    // Closes the info that the drag may have opened.
    VtUIWindow::CloseWindow(VtUIMode::WindowFarmingInfo().IfShown());
}
