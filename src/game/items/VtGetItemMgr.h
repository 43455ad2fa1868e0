// Knows where the player can get an item, and leads there. The item information and the quests' shortcuts ask for the
// places, show a button for each, and pass the chosen one to OnClickQuickMove (VtGetItemMgrMoves.cpp).
#pragma once

#include <functional>

#include "data/store/Row.h"
#include "engine/base/Containers.h"
#include "generated/enums/eQuickMove.h"

class CDFieldObject;
class CDQuestStepInfo;
enum class eItemState : int32_t;
enum class Ref_StepType : int32_t;
enum class Ref_UiLinkType : int32_t;
struct DBC_CraftingData;
struct DBC_ItemData;
struct DBC_ShopGoods;

// The places where something can be had.
struct QuickMoves {
    bool Has(eQuickMove place) const { return int32_t(places) & int32_t(place); }
    void AddIf(bool isPossible, eQuickMove place) {
        if (isPossible) places = eQuickMove(int32_t(places) | int32_t(place));
    }

    eQuickMove places = eQuickMove::None;
    int32_t InvenFocusItemId = 0;  // the item to highlight in the bag; 0 for the wanted item itself
};

class VtGetItemMgr {
public:
    using FieldObject = std::shared_ptr<CDFieldObject>;

    // Where to get an item; nowhere unless the state is exactly IsGetItem. The place Inven means that the player
    // owns something that yields the item.
    static QuickMoves GetItemQuickMove(int32_t itemId, eItemState state);
    // Where to get any of the items, among the places that this kind of quest step allows.
    static QuickMoves GetQuestItemQuickMove(const List<int32_t>& itemIds, Ref_StepType stepType);
    // The items to which a quest step's shortcut leads, such as the plot on which a crop must be sown.
    static List<int32_t> GetQuickItemIds(Ref_StepType stepType, int32_t value);
    // Whether a quest's step has a shortcut that leads somewhere now.
    static bool IsQuestQuickkMove(const CDQuestStepInfo& step);
    // Whether a mission of this kind has a shortcut: a button that takes the player to the right place.
    static bool HasShortCut(Ref_StepType stepType, int32_t value);

    // Takes the player to a place, such as the shop. Does nothing if there is nothing to show there.
    static void OnClickQuickMove(eQuickMove place, Row<DBC_ItemData> item, int32_t invenFocusItemId = 0);
    // For eQuickMove::FieldObject, marks the objects of all these items. For other places, only the first item counts.
    static void OnClickQuickMove(eQuickMove place, const List<int32_t>& itemIds, int32_t invenFocusItemId = 0);

    // Opens the shop at the first goods of a kind that can still be bought.
    static void ShowInShop(const std::function<bool(const DBC_ItemData&)>& isOfKind);
    // Marks all workbenches on the player's field, or only those that reform items. False if there are none.
    static bool ShowWorkbenches(bool onlyForReform = false);

    // Whether a link's object, such as the mailbox, stands in the player's home, or with isFriendHome in the friend's.
    static bool IsPlaceByUILinkTypeObject(Ref_UiLinkType link, bool isFriendHome = false);
    static bool IsTradeItem(int32_t itemId);
    static bool IsMarket(int32_t itemId, bool isFriendHome);
    static bool IsRequest(int32_t itemId, bool isFriendHome);
    static bool IsShopNpc(int32_t itemId, bool isFriendHome);
    static bool IsCrafting(int32_t itemId) { return IsPlaceCraftingObject(itemId); }
    static bool IsPlaceCraftingObject(int32_t itemId);
    // Whether a recipe is used as an item of the bag, without a workbench.
    static bool IsMadeByRecipeItem(const DBC_CraftingData& recipe);
    static bool IsLuckyBoxItem(int32_t itemId);
    static bool IsFriendVisit(int32_t) { return false; }
    // These five are false outside the player's home field.
    static bool IsShop(int32_t itemId);
    static bool IsFarm(int32_t itemId);
    static bool IsFieldObject(int32_t itemId);
    static bool IsDressroomItem(int32_t itemId);
    // Whether the player holds the item or, with isParent, one that yields it. focusItemId is set to what they hold.
    static bool IsInven(int32_t itemId, int32_t& focusItemId, bool isParent);

    // A placed object that can yield the item, preferably one that is growing it; or null.
    static FieldObject IsContainFieldObject(int32_t itemId);
    static std::vector<FieldObject> FindFarmFieldObjecs(int32_t itemId);
    // The item's first row in the table of shop goods, or null.
    static Row<DBC_ShopGoods> GetShopIdByItem(int32_t itemId);
};
