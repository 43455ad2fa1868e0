// Owns the tutorials: decides when one starts, runs its steps, and limits the player's input meanwhile. The rest of the
// game reports the player's actions to it.
#pragma once

#include "core/state/Singleton.h"
#include "game/field/grid/TileCoord.h"
#include "generated/enums/TCompleteType.h"

enum class Ref_CmdResult : int32_t;

class VtTutorialManager final : public VtSingleton<VtTutorialManager> {
    CLASS_TYPE(VtTutorialManager)

public:
    // Null once the application quits.
    static VtTutorialManager* GET() { return Get(); }
    // Null unless a tutorial runs.
    static VtTutorialManager* Running();

    // Loads the tutorials. False when there are none to run.
    bool Init();
    void InitTutorial();
    // Removes arrows and masks after a reconnect.
    void ResetByReconnect();

    // Starts the tutorial that waits for this window, named by its type.
    void CheckTutorial_OpenUI(const std::string& windowType);

    // Reports to the running step.
    void CheckTutorial_ButtonClick(const std::string& name);
    void CheckTutorialItemBuy(int32_t itemId) { BuyItemId = itemId; }
    void CheckTutorialItemSell(int32_t itemId) { SellItemId = itemId; }
    void CheckTutorialItemFarming(int32_t farmId) {
        Farm_ItemId = farmId;
        ++Crops_Plants_Count;
    }
    void CheckTutorialItemHarvestOne(int32_t farmId) {
        HarvestOne_ItemId = farmId;
        ++Harvest_Item_Count;
    }
    void CheckTutorialItemHarvestNow(int32_t itemId) { Harvest_Now_ItemId = itemId; }
    void SetResStatus(const Type& resType, Ref_CmdResult result);

    TCompleteType CurrentCompleteType = TCompleteType::None;  // what the running step waits for
    int32_t TouchedItemId = 0, LongTouchedItemId = 0;         // of the placed object that was tapped, or held, last
    int32_t SellItemId = 0;                                   // the item that was sold last
    bool CharSeat_Complete = false;                           // the avatar has sat down once during the tutorial
    bool Lock_UI_Open = false;                                // the running step lets no window open
    int32_t Drop_TargetId = 0;                                // the item that the player has dragged out of a list

    int32_t BuyItemId = 0;                    // the item that was bought last
    std::vector<TileCoord> Field_FarmCoords;  // of the plots that were bought
    int32_t BuyFarmCount = 0;                 // the plots that were placed during the present step
    bool LockItemDrag = false;                // the held object can't be dragged
    // The crops that were planted and harvested last, and how many; the object that was finished at once.
    int32_t Farm_ItemId = 0, Crops_Plants_Count = 0;
    int32_t HarvestOne_ItemId = 0, Harvest_Item_Count = 0;
    int32_t Harvest_Now_ItemId = 0;
    // The object that the present step wants moved, and where to.
    int32_t TargetItemId = 0;
    TileCoord TargetTileCoord;
    std::string Market_SearchKeyword;  // what the player was led to look for
};
