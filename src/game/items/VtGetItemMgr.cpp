/*
 * Works out to which places the player can be led to get an item, such as the market, a shop, a
 * field, the bag or a lucky box. GetItemQuickMove collects them for one item, and
 * GetQuestItemQuickMove for the items of a quest step, where the DBC_StepType row says which
 * targets are allowed. IsQuestQuickkMove and HasShortCut reduce this to whether a step has a
 * shortcut. The answers are computed on each call from the tables, the bag and the field, so they
 * are true only for the moment of the call.
 */
#include "game/items/VtGetItemMgr.h"

#include "data/indexes/VtNetGameData.h"
#include "game/dress/CDChar.h"
#include "game/farm/CDFarm.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/shop/CDShop.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_StepType.h"
#include "generated/data/DBC_UiLinkType.h"
#include "generated/enums/eItemState.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/enums/Type_ShortcutType.h"

namespace {

// Includes the check for the user, so code that runs after it can use CDUser::Mine() without
// another test, as IsInven does.
bool IsAtHome() { return ObjectManager::GetCurFieldType() == FieldType::Velmora && CDUser::Mine(); }

// Returns null if there is no visit or the friend's home isn't there. IsPlaceByUILinkTypeObject
// accepts a null field.
std::shared_ptr<CDField> VisitedField() {
    const CDFriendHome* visited = VtGlobalUserMgr::IsInstancing() ? VtGlobalUserMgr::Get()->FriendData() : nullptr;
    return visited && visited->Home ? visited->Home->CurrentField() : nullptr;
}

bool IsPlaceItem(Row<DBC_ItemData> item, Type_ItemPlaceType type) {
    return item && item->ItemType == Ref_ItemType::PLACEITEM && item->PlaceType == type;
}

bool AlwaysYields(Row<DBC_FarmData> farm, int32_t itemId) { return farm && farm->GetItemIdArray.Contains(itemId); }

bool Yields(Row<DBC_FarmData> farm, int32_t itemId) {
    return AlwaysYields(farm, itemId) || (farm && farm->RareItemIdArray.Contains(itemId));
}

// Looks at every farm that belongs to the object's item, not just the one that is running. By
// default a rare product is enough; pass AlwaysYields to demand a regular one.
bool CanYield(const CDFieldObject& object, int32_t itemId, decltype(Yields) yields = Yields) {
    if (const RowList<DBC_FarmData> farms = VtNetGameData::Get().GetFarmDatasByItemID(object.Item_ID()))
        for (const Row<DBC_FarmData> farm : *farms)
            if (yields(farm, itemId)) return true;
    return false;
}

// The field's objects that produce something. A gathering spot is included only while there is something to gather.
CDField::FieldObjects GetProducers() {
    // This is a local list, so erasing from it leaves the field's own list as it is.
    CDField::FieldObjects objects = MyField() ? MyField()->FieldObjectList() : CDField::FieldObjects();
    std::erase_if(objects, [](const VtGetItemMgr::FieldObject& object) {
        if (!IsPlaceItem(object->ItemData(), Type_ItemPlaceType::PRODUCETYPE)) return true;
        // Only gathering spots are dropped for their state. Plots and other producers stay in the
        // list whether they are idle or busy.
        return object->FarmingKind() == CDFieldObject::eFarmingKind::CollectFarming &&
               (!object->CurrentFarm() || object->CurrentFarm()->CurrentStatus() != CDFarm::eStatus::Complete);
    });
    return objects;
}

bool IsPlotFor(const DBC_ItemData& plot, int32_t itemId) {
    // If the plot names a farm that exists, this row alone decides. The scan of all farms below is
    // for plots without one, and finds farms that name the plot as their ItemId.
    if (const Row<DBC_FarmData> farm = DBC_FarmData::GetData(plot.FarmId, false)) return Yields(farm, itemId);
    for (const Row<DBC_FarmData> farm : DBC_FarmData::GetAll())
        if (farm->ItemId == plot.ItemId && farm->GetItemIdArray.Contains(itemId)) return true;
    return false;
}

// Whether the shop sells a plot, a workbench or something else that produces the item.
bool IsProducerForSale(int32_t itemId) {
    const Row<DBC_ShopGoods> goods = IsAtHome() ? CDShop::Get()->IsContainItem(itemId) : nullptr;
    // A match with another ItemId means that the shop sells something that leads to the item.
    // Goods that are the item itself don't count here.
    return goods && goods->ItemId != itemId;
}

// Looks in the bag for a plot, a workbench or a recipe with which the player can make the item. Returns the id of the
// first one, or 0.
int32_t FindOwnedParent(const CDInventory& inventory, int32_t itemId) {
    const Row<DBC_CraftingData> recipe = VtNetGameData::Get().InContainItemInCraftingReward(itemId, 0);
    // For a recipe that is made by a recipe item, CraftObjGroupId holds the id of this item and
    // not a group. In other cases the variable is 0.
    const int32_t ownRecipeItem = recipe && VtGetItemMgr::IsMadeByRecipeItem(*recipe) ? recipe->CraftObjGroupId : 0;
    const int32_t taughtRecipeItem = recipe ? VtNetGameData::IsCraftingResultItem(recipe, itemId) : 0;
    for (const CDInventory::Stack& stack : inventory.StackItemList) {
        const Row<DBC_ItemData> owned = stack->ItemData();
        if (!owned) continue;
        const bool isPlot = IsPlaceItem(owned, Type_ItemPlaceType::PRODUCETYPE) && IsPlotFor(*owned, itemId);
        // A workbench must be of the recipe's group and have at least the id that the recipe asks
        // for. If the recipe needs 2002, then 2001 isn't enough, but 2003 is.
        const bool isWorkbench = recipe && recipe->CraftObjGroupId != 0 &&  // group 0 is for crafting on the square
                                 IsPlaceItem(owned, Type_ItemPlaceType::FUNITURETYPE) &&
                                 owned->ItemGroupId == recipe->CraftObjGroupId &&
                                 owned->ItemId >= recipe->CraftObjItemId;
        if (isPlot || isWorkbench || owned->ItemId == ownRecipeItem || owned->ItemId == taughtRecipeItem)
            return owned->ItemId;
    }
    return 0;
}

}  // namespace

QuickMoves VtGetItemMgr::GetItemQuickMove(int32_t itemId, eItemState state) {
    using enum eQuickMove;
    QuickMoves moves;
    // Any other state gets an empty set, because the window then doesn't show where to get the
    // item.
    if (state != eItemState::IsGetItem) return moves;
    const bool isFriendHome = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    moves.AddIf(IsMarket(itemId, isFriendHome), Market);
    moves.AddIf(IsRequest(itemId, isFriendHome), Request);
    moves.AddIf(IsShopNpc(itemId, isFriendHome), ShopNpc);
    // At a friend's home only the three places above can be offered, and they are looked up on the
    // visited field. The checks below concern the player's own home and belongings.
    if (isFriendHome) return moves;
    moves.AddIf(IsShop(itemId), Shop);
    moves.AddIf(IsFarm(itemId), Farm);
    moves.AddIf(IsCrafting(itemId), Crafting);
    // IsInven also writes the id of the bag item to focus on. With true it looks for a plot, a
    // workbench or a recipe, not for the item itself.
    moves.AddIf(IsInven(itemId, moves.InvenFocusItemId, true), Inven);
    moves.AddIf(IsFieldObject(itemId), eQuickMove::FieldObject);
    // Reads the result of the line above, so it must stay after it.
    moves.AddIf(moves.Has(eQuickMove::FieldObject), FarmStart);
    moves.AddIf(IsDressroomItem(itemId), Dressroom);
    moves.AddIf(IsLuckyBoxItem(itemId), LuckyBox);
    return moves;
}

QuickMoves VtGetItemMgr::GetQuestItemQuickMove(const List<int32_t>& itemIds, Ref_StepType stepType) {
    using enum eQuickMove;
    QuickMoves moves;
    const Row<DBC_StepType> kind = DBC_StepType::GetData(stepType, true);
    if (!kind) return moves;
    // All ids share this one focus. A later id that is found in the bag replaces it, while a
    // failed search leaves it unchanged.
    int32_t& focus = moves.InvenFocusItemId;
    // For sowing, the ids are those of plots and not of crops, as GetQuickItemIds returns them.
    // The farming and bag checks below therefore look for the plot itself instead of something
    // that yields it.
    const bool isSowing = stepType == Ref_StepType::START_FARMING;
    // The moves add up over the ids, so a place is offered as soon as it serves one of them.
    for (const int32_t id : itemIds) {
        moves.AddIf(kind->ToMarket && IsMarket(id, false), Market);
        moves.AddIf(kind->ToRequestBoard && IsRequest(id, false), Request);
        moves.AddIf(kind->ToShop && IsShop(id), Shop);
        moves.AddIf(kind->ToNpcShop && IsShopNpc(id, false), ShopNpc);
        moves.AddIf(kind->ToCrafting && IsCrafting(id), Crafting);
        moves.AddIf(kind->ToDressroom && IsDressroomItem(id), Dressroom);
        moves.AddIf(kind->ToField && IsFieldObject(id), eQuickMove::FieldObject);
        moves.AddIf(kind->ToCashShop, CashShop);
        moves.AddIf(kind->ToLuckyBox && IsLuckyBoxItem(id), LuckyBox);
        // Leads to the item itself if the player holds it, and otherwise to something in the bag
        // that makes it. A held unique item adds no bag move here.
        if (kind->ToInven && IsInven(id, focus, false)) {
            const Row<DBC_ItemData> item = DBC_ItemData::GetData(id, false);
            moves.AddIf(item && !item->IsUnique, Inven);
        } else {
            moves.AddIf(kind->ToInven && IsInven(id, focus, true), InvenParent);
        }
        moves.AddIf(kind->ToFarming && (isSowing ? IsFieldObject(id) : IsFarm(id)), isSowing ? FarmStart : Farm);
        moves.AddIf(kind->ToInvenParent && IsInven(id, focus, !isSowing), InvenParent);
        // As a last resort, leads to the shop if it sells a plot or something else that produces the item.
        moves.AddIf(
            (kind->ToFarming || kind->ToCrafting) && !moves.Has(All) && (isSowing ? IsShop(id) : IsProducerForSale(id)),
            Shop);
    }
    return moves;
}

// The meaning of value depends on the step: the goal item for UPGRADE_ITEM, a farm for
// START_FARMING and otherwise the wanted item.
List<int32_t> VtGetItemMgr::GetQuickItemIds(Ref_StepType stepType, int32_t value) {
    List<int32_t> itemIds = List<int32_t>::Empty();
    if (stepType == Ref_StepType::UPGRADE_ITEM) {
        if (const Row<DBC_ItemData> goal = DBC_ItemData::GetData(value, false))
            for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
                if (item->ItemGroupId == goal->ItemGroupId && item->Grade < goal->Grade)
                    itemIds.push_back(item->ItemId);
    } else if (stepType == Ref_StepType::START_FARMING) {
        const Row<DBC_FarmData> farm = DBC_FarmData::GetData(value, true);
        // Adds the plot of the farm and not its crop. A farm without regular products leaves the
        // list empty, and so the step gets no moves.
        if (farm && !farm->GetItemIdArray.empty()) itemIds.push_back(farm->ItemId);
    } else {
        itemIds.push_back(value);
    }
    return itemIds;
}

bool VtGetItemMgr::IsQuestQuickkMove(const CDQuestStepInfo& step) {
    const Row<DBC_QuestStepTable> row = step.StepData();
    const Row<DBC_StepType> kind = row ? DBC_StepType::GetData(row->StepType, true) : nullptr;
    if (!kind) return false;
    // This case is handled here because HasShortCut accepts OPENUI without looking at the field. A
    // link with FieldCheck needs its object to be present.
    if (kind->ShortcutType == Type_ShortcutType::OPENUI) {
        const Row<DBC_UiLinkType> link = DBC_UiLinkType::GetData(kind->UILink, false);
        return link && (!link->FieldCheck || IsPlaceByUILinkTypeObject(kind->UILink));
    }
    // Steps with a gender check keep a second value: a character that isn't a girl uses Value6,
    // everyone else Value1.
    return HasShortCut(row->StepType, row->IsGenderCheck && !CDChar::IsGenderGirl() ? row->Value6 : row->Value1);
}

bool VtGetItemMgr::HasShortCut(Ref_StepType stepType, int32_t value) {
    const Row<DBC_StepType> kind = DBC_StepType::GetData(stepType, true);
    if (!kind) return false;
    // The listed types don't lead to an item, so they have a shortcut whatever the value is. The
    // others have one only if at least one move is found.
    switch (kind->ShortcutType) {
        case Type_ShortcutType::OPENUI:
        case Type_ShortcutType::ZONEOPENUI:
        case Type_ShortcutType::EXTERNALLINK:
        case Type_ShortcutType::GAMEFEEDUI:
        case Type_ShortcutType::MOVEFIELD:
            return true;
        default:
            return GetQuestItemQuickMove(GetQuickItemIds(stepType, value), stepType).Has(eQuickMove::All);
    }
}

bool VtGetItemMgr::IsPlaceByUILinkTypeObject(Ref_UiLinkType link, bool isFriendHome) {
    // The target can be an object of the field or one that the tile manager knows, so a missing
    // field isn't a failure yet. The tile manager is asked only about the request board, the
    // market and the NPC shop.
    const std::shared_ptr<CDField> field = isFriendHome ? VisitedField() : MyField();
    if (field && field->GetFieldObjectsByUILinkeType(link)) return true;
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    return tiles && ((link == Ref_UiLinkType::REQUESTBOARD && tiles->IsExistUIModeObject(eVtUIMode::Request)) ||
                     (link == Ref_UiLinkType::MARKET && tiles->IsExistUIModeObject(eVtUIMode::Market)) ||
                     (link == Ref_UiLinkType::NPCSHOP && tiles->IsExistUIModeObject(eVtUIMode::Shop_NPC)));
}

bool VtGetItemMgr::IsTradeItem(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    return item && item->IsTrade;
}

bool VtGetItemMgr::IsMarket(int32_t itemId, bool isFriendHome) {
    return IsTradeItem(itemId) && IsPlaceByUILinkTypeObject(Ref_UiLinkType::MARKET, isFriendHome);
}

bool VtGetItemMgr::IsRequest(int32_t itemId, bool isFriendHome) {
    return IsTradeItem(itemId) && IsPlaceByUILinkTypeObject(Ref_UiLinkType::REQUESTBOARD, isFriendHome);
}

bool VtGetItemMgr::IsShopNpc(int32_t itemId, bool isFriendHome) {
    // The place is checked first, so the goods are looked up only if the NPC shop can be reached.
    return IsPlaceByUILinkTypeObject(Ref_UiLinkType::NPCSHOP, isFriendHome) && CDShopNpc::Get()->IsContainItem(itemId);
}

bool VtGetItemMgr::IsPlaceCraftingObject(int32_t itemId) {
    if (!DBC_ItemData::GetData(itemId, false)) return false;
    const Row<DBC_CraftingData> recipe = VtNetGameData::Get().InContainItemInCraftingReward(itemId, 0);
    if (!recipe) return false;
    const int32_t group = recipe->CraftObjGroupId;
    // Items of group 0 are made on the square. The shortcut to the square works only at home.
    if (group == 0) return IsAtHome();
    // A recipe item needs no workbench. Otherwise one of the recipe's group must stand on the
    // player's field or be known to the tile manager.
    return IsMadeByRecipeItem(*recipe) || (MyField() && !MyField()->GetFieldObjectsByItemGroupId(group).empty()) ||
           (VtFieldTileMgr::Get() && VtFieldTileMgr::Get()->IsExistCraftingObject(group, 0));
}

bool VtGetItemMgr::IsMadeByRecipeItem(const DBC_CraftingData& recipe) {
    // Reads CraftObjGroupId as an item id, since recipes made by a recipe item store this id
    // there.
    return VtUtil::IsRecipeItem(DBC_ItemData::GetData(recipe.CraftObjGroupId, false));
}

bool VtGetItemMgr::IsLuckyBoxItem(int32_t itemId) {
    return VtLuckyBoxMgr::Get() && VtLuckyBoxMgr::Get()->GetLuckyBoxId(itemId) != 0;
}

bool VtGetItemMgr::IsShop(int32_t itemId) { return IsAtHome() && CDShop::Get()->IsContainItem(itemId); }

// The check returns an object, and a null pointer means that nothing on the field yields the item.
bool VtGetItemMgr::IsFarm(int32_t itemId) { return IsAtHome() && IsContainFieldObject(itemId); }

bool VtGetItemMgr::IsFieldObject(int32_t itemId) {
    return IsAtHome() && MyField() && !MyField()->GetFieldObjectsByItemId(itemId).empty();
}

bool VtGetItemMgr::IsDressroomItem(int32_t itemId) {
    return IsAtHome() && CDUser::Mine()->Inventory->IsHaveUniqItem(itemId);
}

bool VtGetItemMgr::IsInven(int32_t itemId, int32_t& focusItemId, bool isParent) {
    if (!IsAtHome()) return false;
    const CDInventory& inventory = *CDUser::Mine()->Inventory;
    const bool isHeld = inventory.GetStackItemCount(itemId) > 0 || inventory.IsHaveUniqItem(itemId);
    // With isParent the result is the id of something that makes the item, and without it the
    // item's own id if the player holds it. In both cases 0 means not found.
    const int32_t found = isParent ? FindOwnedParent(inventory, itemId) : isHeld ? itemId : 0;
    if (found != 0) focusItemId = found;
    return found != 0;
}

// An object whose current farm yields the item wins at once; otherwise the last one that could
// yield it is returned. If A and B could and C is growing it now, the result is C, and without C
// it is B.
VtGetItemMgr::FieldObject VtGetItemMgr::IsContainFieldObject(int32_t itemId) {
    FieldObject last;
    for (const FieldObject& object : GetProducers()) {
        if (object->CurrentFarm() && Yields(object->CurrentFarm()->FarmData(), itemId)) return object;
        if (CanYield(*object, itemId)) last = object;
    }
    return last;
}

// Unlike IsContainFieldObject, this ignores what is growing now and returns all candidates. If A
// and C yield the item only as a rare product and B regularly, the order is B, A, C.
std::vector<VtGetItemMgr::FieldObject> VtGetItemMgr::FindFarmFieldObjecs(int32_t itemId) {
    std::vector<FieldObject> objects = GetProducers();
    std::erase_if(objects, [itemId](const FieldObject& object) { return !CanYield(*object, itemId); });
    // The player is led to the first object, so objects that don't always yield the item come last.
    std::ranges::stable_partition(
        objects, [itemId](const FieldObject& object) { return CanYield(*object, itemId, AlwaysYields); });
    return objects;
}

// Scans the whole table and returns the first match, so if several goods sell the item, the
// table's order decides. Returns null if there are none.
Row<DBC_ShopGoods> VtGetItemMgr::GetShopIdByItem(int32_t itemId) {
    for (const Row<DBC_ShopGoods> goods : DBC_ShopGoods::GetAll())
        if (goods->ItemId == itemId) return goods;
    return nullptr;
}
