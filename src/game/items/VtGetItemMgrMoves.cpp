// Functions that take the player to the places where an item is available.
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "game/channel/VtSquareMgr.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/craft/VtUIWindowCraftingMake.h"
#include "game/craft/Workbench.h"
#include "game/dress/room/VtUIWindowDressRoom.h"
#include "game/farm/lists/VtUIWindowAmpouleBottomList.h"
#include "game/farm/lists/VtUIWindowFarmingBottomList.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/VtGetItemMgr.h"
#include "game/items/VtUIWindowInventory.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/Me.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestSelect.h"
#include "game/shop/CDShop.h"
#include "game/shop/lucky/VtLuckyBoxMgr.h"
#include "game/shop/lucky/VtUIWindowLuckyBox.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "game/shop/npc/CDShopNpc.h"
#include "game/shop/npc/VtUIWindowShopNpc.h"
#include "game/shop/VtUIWindowShop.h"
#include "game/shop/VtUIWindowShopCash.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_FarmType.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/window/VtUIMode.h"

namespace {

using FieldObjects = CDField::FieldObjects;

constexpr eVtIndicatorOption UntilTouched = eVtIndicatorOption::DespawnByTouch;

// Closes a window, and returns whether it was shown.
template <class Window>
bool CloseIfShown(const VtUIWindowOf<Window>& window) {
    // A window that isn't shown is left alone, so callers can name any window that might be in the
    // way without checking it first.
    if (!window.IsShown()) return false;
    window.GetWindow()->CloseWindow();
    return true;
}

// Closes the item's window first. Otherwise the window would come back when `mode` ends, with outdated counts, or with
// another item that the player has looked at meanwhile.
void Begin(eVtUIMode mode) {
    CloseIfShown(VtUIMode::WindowItemInfo());
    VtUIMode::Begin(mode, VtUIMode::useWindowTask);
}

// Closes the shortcut window only if at least one of the two quest windows was shown. The order
// inside the condition matters: with `wasInBook` on the left of `||`, a true value would skip the
// second CloseIfShown, and that window would stay open.
void CloseQuestWindows() {
    const bool wasInBook = CloseIfShown(VtUIMode::WindowQuestMain());
    if (CloseIfShown(VtUIMode::WindowQuestRetentionMain()) || wasInBook)
        CloseIfShown(VtUIMode::WindowQuestStepShortcut());
}

// Goes to the field, puts a balloon over each object, and moves the camera to the first object.
void PointAt(const FieldObjects& objects) {
    // The mode changes before anything is looked up, so the player goes to the field even if
    // `objects` is empty. Callers that don't want this must check the list first, as
    // ShowWorkbenches does.
    Begin(eVtUIMode::Room);
    // An empty list gives a null manager, and this keeps `objects[0]` below from being read.
    ObjectManager* manager = objects.empty() ? nullptr : ObjectManager::instance.Get();
    if (manager && manager->CurrentViewMode != ViewModeType::NORMAL) manager->SetViewMode_Normal();  // unhides objects
    // The panel gets the whole list, even an empty one, while the camera uses only the first
    // entry. The order in which callers fill the list therefore decides where the camera goes.
    if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->SettingShortCutBalloon(objects);
    VtPlacementObject* first = manager ? manager->GetFurnitureByClientKey(objects[0]->FieldObject_ClientKey) : nullptr;
    if (first && CameraCtrl::instance) CameraCtrl::instance->FocusTarget(first->GetNode(), 0);
    CloseQuestWindows();
}

// Sets the tab and the slot to highlight before the mode begins, so that the shop window already
// has them when it opens. If the shop doesn't sell the item, `goods` is null, no window is
// fetched, and the player stays where they are.
void MoveShop(const DBC_ItemData& item) {
    const Row<DBC_ShopGoods> goods = CDShop::Get()->IsContainItem(item.ItemId);
    VtUIWindowShop* shop = goods ? VtUIMode::WindowShop().Get() : nullptr;
    if (!shop) return;
    shop->OpenTabType = Type_ShopTapType(goods->TabID);
    shop->FocusSlotByShopGoodsId(goods->ShopID, UntilTouched);
    Begin(eVtUIMode::Shop_Main);
}

// Leads the player to the plots or mines that yield the item. When the player taps one, a list opens in which the
// matching seeds or products are highlighted.
void MoveFarm(const DBC_ItemData& item) {
    // Without this check, PointAt would close the item's window and switch to the field with
    // nothing to show there.
    if (!VtGetItemMgr::IsContainFieldObject(item.ItemId)) return;
    PointAt(VtGetItemMgr::FindFarmFieldObjecs(item.ItemId));
    std::vector<int32_t> farmIds;
    // The second pass over the table runs only if the first found nothing. If farms 3 and 7 list
    // the item in GetItemIdArray and farm 9 lists it in RareItemIdArray, the result is 3 and 7.
    // Farm 9 is used only if no farm has the item in GetItemIdArray.
    for (const auto outputs : {&DBC_FarmData::GetItemIdArray, &DBC_FarmData::RareItemIdArray}) {
        if (!farmIds.empty()) break;
        for (const Row<DBC_FarmData> farm : DBC_FarmData::GetAll())
            if ((farm->*outputs).Contains(item.ItemId)) farmIds.push_back(farm->FarmId);
    }
    // This only tells the list what to highlight. The list itself opens later, when the player
    // taps one of the objects that PointAt has marked.
    if (VtUIWindowFarmingBottomList* seeds = VtUIMode::WindowFarmingBottomList())
        seeds->FocusIndicatorByFarmID(std::move(farmIds), UntilTouched);
}

void MoveMarket(const DBC_ItemData& item) {
    // The keyword is set before the market window is shown, and only while a tutorial manager
    // exists.
    if (VtTutorialManager::IsInstancing()) VtTutorialManager::GET()->Market_SearchKeyword = item.GetName();
    if (VtUIWindowMarket* market = VtUIMode::WindowMarketMain()) market->ShowMarketWindowByGetItem(&item);
}

// There are two outcomes. If a request can be signed up, the player is led to the window for
// choosing one. Otherwise the board itself is shown with a highlight. Each outcome has one path
// for a player who isn't at the board yet and one for a player who is already there.
void MoveRequest(const DBC_ItemData& item) {
    VtUIWindowRequest* board = VtUIMode::WindowRequestMain();
    if (!board) return;
    board->IsOpenRequestInFriendHome = ObjectManager::GetCurFieldType() == FieldType::FriendHome;
    // This hands over the address of the row and the board keeps it after the call, so pass a row
    // of the item table here, not a local copy.
    board->GetItemData = &item;
    if (CDRequest::Get()->IsPossibleRequestSignUp()) {
        board->IsOpenGetItem = true;
        // If the Request mode doesn't exist yet, beginning it is enough, because the board has
        // already been told about the item through the fields set above. Otherwise the selection
        // window is opened directly, unless the limit check on the next line stops it.
        if (!VtUtil::IsExistModeNow({eVtUIMode::Request})) return Begin(eVtUIMode::Request);
        if (VtUIGlobalWindowMgr::Get()->IsCheckLimitOption(eVtWindowType::Request_Select, true)) return;
        if (VtUIWindowRequestSelect* choice = VtUIMode::WindowRequestSelect()) choice->ShowRequestSelectWindow();
        return;
    }
    board->SetFocusIndicator(UntilTouched);
    // If the board is already the current mode, no new mode begins. The windows that may cover it
    // are then closed here, and the highlight set above is applied at once by CheckFocusIndicator.
    if (VtUIMode::Current() != eVtUIMode::Request) return Begin(eVtUIMode::Request);
    CloseIfShown(VtUIMode::WindowItemInfo());
    CloseIfShown(VtUIMode::WindowRequestInfo());
    board->CheckFocusIndicator();
}

// Prepares the workbench's recipe list and, if the recipe is already open, also the window for
// making the item. `workbench` is dereferenced without a check, so the caller must have found one,
// as MoveCrafting does.
void OpenRecipe(const DBC_CraftingData& recipe, const CDField::FieldObject& workbench) {
    VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail();
    if (!list) return;
    const auto entry = std::make_shared<CDCraftingDetailSlot>(&recipe);
    const bool isOpen = entry->IsOpenCrafting();
    list->SetCraftingDetail(recipe.CraftType, workbench->Item_ID(), workbench, isOpen, isOpen);
    list->FocusCraftId = recipe.CraftId;
    // A recipe that isn't open yet can't be made, so the player sees it only in the list, which is
    // told through IsNotOpenByGetItem why it was opened.
    if (!isOpen)
        list->IsNotOpenByGetItem = true;
    else if (VtUIWindowCraftingMake* make = VtUIMode::WindowCraftingMake())
        make->SetCraftingMakeWindow(entry, workbench, {.SetFirstTarget = true});
}

// If the item is made on the square, takes the player to the square. Otherwise opens the player's best workbench for
// the item. If the player has no such workbench, shows where to get the item's recipe.
void MoveCrafting(const DBC_ItemData& item) {
    const Row<DBC_CraftingData> recipe = VtNetGameData::Get().InContainItemInCraftingReward(item.ItemId, 0);
    if (!recipe) return;
    const int32_t group = recipe->CraftObjGroupId;
    // Group 0 stands for a recipe that needs no workbench on the player's field. ShowWorkbenches
    // leaves out the same group.
    if (group == 0) {
        if (VtSquareMgr* square = VtSquareMgr::Get()) square->_ChannelJoin(0, true);
        return;
    }
    // FindBest yields the workbench's data. GetObject then has to confirm that there is an object
    // for it before a window is opened.
    if (const CDField::FieldObject workbench = Workbench::FindBest(group); Workbench::GetObject(workbench)) {
        // The item's window is closed only in this branch. The last branch uses the same window to
        // show the recipe's item.
        CloseIfShown(VtUIMode::WindowItemInfo());
        // If ShowIfUpgrading returns true, it has already shown something for the workbench, so
        // the recipe isn't opened as well.
        if (!Workbench::ShowIfUpgrading(workbench)) OpenRecipe(*recipe, workbench);
        return;
    }
    // For a recipe made with a recipe item, the group number is itself the id of that item: with
    // group 7001, the window shows item 7001. For other recipes, IsCraftingResultItem supplies the
    // id. If that is 0, nothing opens. The state IsGetItem matters, because GetItemQuickMove
    // returns no places for any other state.
    const int32_t recipeItemId =
        VtGetItemMgr::IsMadeByRecipeItem(*recipe) ? group : VtNetGameData::IsCraftingResultItem(recipe, item.ItemId);
    if (VtUIWindowItemInfo* info = recipeItemId != 0 ? VtUIMode::WindowItemInfo().Get() : nullptr)
        info->SetShowItemInfo({.Item_ID = recipeItemId, .Item_State = eItemState::IsGetItem});
}

// Works like MoveShop, but with the goods of CDShopNpc and without a tab to choose.
void MoveShopNpc(const DBC_ItemData& item) {
    const Row<DBC_ShopGoods> goods = CDShopNpc::Get()->IsContainItem(item.ItemId);
    VtUIWindowShopNpc* shop = goods ? VtUIMode::WindowShopNpc().Get() : nullptr;
    if (!shop) return;
    shop->FocusSlotByShopGoodsId(goods->ShopID, UntilTouched);
    Begin(eVtUIMode::Shop_NPC);
}

// Doesn't call Begin, so this function itself neither changes the mode nor closes the item's
// window. The highlight is set before the bag opens.
void MoveInven(int32_t focusItemId) {
    VtUIWindowInventory* bag = VtUIMode::WindowInventory();
    if (!bag) return;
    bag->FocusIndicatorByItemID(focusItemId, UntilTouched);
    bag->OpenInventory();
}

// Gathers the objects of all items in one list, in the order of `itemIds`. With the ids 10 and 20
// and no object for 10, the camera goes to the first object of 20. If nothing is found, the player
// still goes to the field, but the camera isn't moved.
void MoveFieldObject(const List<int32_t>& itemIds) {
    FieldObjects objects;
    if (const auto field = MyField())
        for (const int32_t itemId : itemIds) field->FindFieldObjectsByItemID(itemId, objects);
    PointAt(objects);
}

void MoveDressroom(const DBC_ItemData& item) {
    // The highlight depends on the window, but the mode begins either way.
    if (VtUIWindowDressRoom* room = VtUIMode::WindowDressRoom())
        room->FocusIndicatorByItemID(item.ItemId, UntilTouched);
    Begin(eVtUIMode::Room_Dress);
}

void MoveCashShop(const DBC_ItemData& item) {
    // The row is needed for the tab and to confirm that the item is sold at all. The highlight
    // goes by the item's id, not by the id of the goods.
    const Row<DBC_ShopGoods> goods = VtGetItemMgr::GetShopIdByItem(item.ItemId);
    VtUIWindowShopCash* shop = goods ? VtUIMode::WindowShopCash().Get() : nullptr;
    if (!shop) return;
    shop->FocusIndicatorByItemID(item.ItemId, UntilTouched);
    shop->SetCashShopTab(Type_ShopTapType(goods->TabID));
    Begin(eVtUIMode::Shop_Cash);
}

void MoveLuckyBox(const DBC_ItemData& item) {
    // The id is 0 if there is no manager or if no box has the item. The screen with the boxes then
    // opens without a highlight.
    const int32_t boxId = VtLuckyBoxMgr::Get() ? VtLuckyBoxMgr::Get()->GetLuckyBoxId(item.ItemId) : 0;
    if (VtUIWindowLuckyBox* list = boxId != 0 ? VtUIMode::WindowLuckyBoxMain().Get() : nullptr)
        list->FocusIndicatorByLuckyBoxID(boxId, UntilTouched);
    // The group is chosen before the mode begins, and it doesn't depend on which box was found.
    VtLuckyBoxMgr::ShowLuckyBoxGroup = VtLuckyBoxMgr::LuckyBoxGroup_Velmora;
    Begin(eVtUIMode::LuckyBox_Main);
}

// Marks the objects on which this growth potion works.
void MoveAmpouleAbleOjbect(const DBC_ItemData& potion) {
    FieldObjects objects;
    bool hasSlots = false;
    const ObjectManager* manager = ObjectManager::instance.Get();
    // Without a manager, the loop runs over an empty list, and the player gets the message below.
    for (const VtPlacementObject* object : manager ? manager->furnitures() : ObjectManager::Objects()) {
        const Row<DBC_ItemData> item = object->dbcItemData();
        // Objects that reserve their production have their own test for potions. An object without
        // an item row counts as one that doesn't reserve.
        const bool isReserving = item && (item->FarmType == Type_FarmType::RESERVETYPE ||
                                          item->FarmType == Type_FarmType::RESERVEUSEITEMTYPE);
        if (isReserving ? !object->IsPossibleUseAmpouleWithReservedFarm(potion.ItemId)
                        : !object->IsPossibleUseAmpoule(potion.ItemId))
            continue;
        objects.push_back(object->contextData);
        hasSlots |= isReserving;
    }
    // The check comes before PointAt, so the player gets a message and isn't sent to a field where
    // nothing is marked.
    if (objects.empty()) {
        VtString::MsgBoxAddString(Ref_MessageBox::Item_Use_Failed,
                                  "\n" + VtString::Get(Ref_UIString::Dsc_Potion_Nothing_Grows));
        return;
    }
    PointAt(objects);
    // One suitable object that reserves is enough to choose the farming list, even if the others
    // don't reserve. The potion list is used if there is none, and also if the farming list's
    // window isn't available.
    if (VtUIWindowFarmingBottomList* seeds = hasSlots ? VtUIMode::WindowFarmingBottomList().Get() : nullptr)
        seeds->FocusIndicatorByFarmID(potion.ItemId, UntilTouched);
    else if (VtUIWindowAmpouleBottomList* potions = VtUIMode::WindowAmpouleBottomList())
        potions->FocusItemId = potion.ItemId;
}

}  // namespace

// The switch compares whole values, so pass a single place, not the combined `places` of a
// QuickMoves. A place without a case does nothing.
void VtGetItemMgr::OnClickQuickMove(eQuickMove place, Row<DBC_ItemData> item, int32_t invenFocusItemId) {
    if (!item) return;
    switch (place) {
        case eQuickMove::Shop:
            return MoveShop(*item);
        case eQuickMove::Farm:
            return MoveFarm(*item);
        case eQuickMove::Market:
            return MoveMarket(*item);
        case eQuickMove::Request:
            return MoveRequest(*item);
        case eQuickMove::Crafting:
            return MoveCrafting(*item);
        case eQuickMove::ShopNpc:
            return MoveShopNpc(*item);
        case eQuickMove::Inven:
        case eQuickMove::InvenParent:
            // With item 120 and a focus id of 0, the bag highlights 120. With a focus id of 45,
            // such as the plot that grows the item, it highlights 45.
            return MoveInven(invenFocusItemId != 0 ? invenFocusItemId : item->ItemId);
        case eQuickMove::FarmStart:
        case eQuickMove::FieldObject:
            return MoveFieldObject({item->ItemId});
        case eQuickMove::Dressroom:
            return MoveDressroom(*item);
        case eQuickMove::CashShop:
            return MoveCashShop(*item);
        case eQuickMove::LuckyBox:
            return MoveLuckyBox(*item);
        case eQuickMove::FarmAmpoule:
            return MoveAmpouleAbleOjbect(*item);
        default:
            return;
    }
}

void VtGetItemMgr::OnClickQuickMove(eQuickMove place, const List<int32_t>& itemIds, int32_t invenFocusItemId) {
    if (itemIds.empty()) return;
    // Only this place uses the whole list. For the others, the first id decides, and if it has no
    // row in the item table, the other overload returns at once.
    if (place == eQuickMove::FieldObject)
        MoveFieldObject(itemIds);
    else
        OnClickQuickMove(place, DBC_ItemData::GetData(itemIds[0], true), invenFocusItemId);
}

// Goes through the items in table order and stops at the first match, so one shop opens at most.
// If nothing matches, nothing happens. `isOfKind` must hold a function, since calling an empty
// std::function throws.
void VtGetItemMgr::ShowInShop(const std::function<bool(const DBC_ItemData&)>& isOfKind) {
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (isOfKind(*item) && CDShop::Get()->IsContainItem(item->ItemId)) return MoveShop(*item);
}

bool VtGetItemMgr::ShowWorkbenches(bool onlyForReform) {
    // Many recipes can share a workbench group. The set keeps each group once, so that a workbench
    // isn't added again for each of its recipes. Recipes with the groups 5, 5, 8 and 0 give 5 and
    // 8.
    std::set<int32_t> groups;
    for (const Row<DBC_CraftingData> recipe : DBC_CraftingData::GetAll())
        if (recipe->CraftObjGroupId != 0 && (recipe->IsReform || !onlyForReform))
            groups.insert(recipe->CraftObjGroupId);
    FieldObjects workbenches;
    if (const auto field = MyField())
        for (const int32_t group : groups)
            for (const FieldObject& workbench : field->GetFieldObjectsByItemGroupId(group))
                workbenches.push_back(workbench);
    // Returns before PointAt, so the player's screen doesn't change and the caller can react to
    // the result.
    if (workbenches.empty()) return false;
    PointAt(workbenches);
    return true;
}
