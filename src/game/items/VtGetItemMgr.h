// Finds the places where the player can get an item, and takes the player there. The item information window and the
// shortcuts of quests show a button for each place. A tap on a button calls OnClickQuickMove (VtGetItemMgrMoves.cpp).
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

// The places where the player can get an item.
struct QuickMoves {
    bool Has(eQuickMove place) const { return int32_t(places) & int32_t(place); }
    void AddIf(bool isPossible, eQuickMove place) {
        if (isPossible) places = eQuickMove(int32_t(places) | int32_t(place));
    }

    eQuickMove places = eQuickMove::None;
    int32_t InvenFocusItemId = 0;  // the plot or other item to highlight in the bag; if 0, the wanted item itself
};

class VtGetItemMgr {
public:
    using FieldObject = std::shared_ptr<CDFieldObject>;

    // The places where the player can get an item. The result is empty if `state` isn't IsGetItem.
    // If the result contains eQuickMove::Inven, the bag has something that produces the item, such as a plot.
    static QuickMoves GetItemQuickMove(int32_t itemId, eItemState state);
    // The places where the player can get one of the items. Leaves out places that DBC_StepType rules out for the step.
    static QuickMoves GetQuestItemQuickMove(const List<int32_t>& itemIds, Ref_StepType stepType);
    // The items to which a quest step's shortcut leads, such as the plot on which a crop must be sown.
    static List<int32_t> GetQuickItemIds(Ref_StepType stepType, int32_t value);
    // Whether a quest's step has a shortcut button that works at the moment.
    static bool IsQuestQuickkMove(const CDQuestStepInfo& step);
    // Whether a mission of this kind has a shortcut: a button that takes the player to the right place.
    static bool HasShortCut(Ref_StepType stepType, int32_t value);

    // Takes the player to a place, such as the shop. Does nothing if the shop or the farm doesn't have the item.
    static void OnClickQuickMove(eQuickMove place, Row<DBC_ItemData> item, int32_t invenFocusItemId = 0);
    // Takes the player to the first of the items. With eQuickMove::FieldObject, marks all of them on the field.
    static void OnClickQuickMove(eQuickMove place, const List<int32_t>& itemIds, int32_t invenFocusItemId = 0);

    // Opens the shop at the first item that isOfKind accepts and that the player can buy.
    static void ShowInShop(const std::function<bool(const DBC_ItemData&)>& isOfKind);
    // Marks all workbenches on the player's field, or only those that reform items. False if there are none.
    static bool ShowWorkbenches(bool onlyForReform = false);

    // Whether a home has the object that a link needs, such as the mailbox. Checks the player's own home or, if
    // isFriendHome is true, the visited friend's home.
    static bool IsPlaceByUILinkTypeObject(Ref_UiLinkType link, bool isFriendHome = false);
    static bool IsTradeItem(int32_t itemId);
    static bool IsMarket(int32_t itemId, bool isFriendHome);
    static bool IsRequest(int32_t itemId, bool isFriendHome);
    static bool IsShopNpc(int32_t itemId, bool isFriendHome);
    static bool IsCrafting(int32_t itemId) { return IsPlaceCraftingObject(itemId); }
    static bool IsPlaceCraftingObject(int32_t itemId);
    // Whether the recipe's product is made with a recipe item from the bag, not at a workbench.
    static bool IsMadeByRecipeItem(const DBC_CraftingData& recipe);
    static bool IsLuckyBoxItem(int32_t itemId);
    static bool IsFriendVisit(int32_t) { return false; }
    // IsShop and the next four functions return false while the player isn't at home.
    static bool IsShop(int32_t itemId);
    static bool IsFarm(int32_t itemId);
    static bool IsFieldObject(int32_t itemId);
    static bool IsDressroomItem(int32_t itemId);
    // Whether the player's inventory contains the item. If isParent is true, looks instead for a plot, a workbench or a
    // recipe that makes the item. If something is found, sets focusItemId to its id.
    static bool IsInven(int32_t itemId, int32_t& focusItemId, bool isParent);

    // Finds a placed object that can produce the item, preferably one that is producing it now. May return null.
    static FieldObject IsContainFieldObject(int32_t itemId);
    static std::vector<FieldObject> FindFarmFieldObjecs(int32_t itemId);
    // The item's first row in the table of shop goods, or null.
    static Row<DBC_ShopGoods> GetShopIdByItem(int32_t itemId);
};
