// Owns the tutorials: decides when one starts, runs its steps, and limits the player's input meanwhile. The rest of the
// game reports the player's actions to it.
#pragma once

#include "core/Singleton.h"
#include "game/field/grid/TileCoord.h"

enum class Ref_CmdResult : int32_t;

// What completes a step.
enum class TCompleteType : int32_t {
    TOUCH_OBJECT,
    LONG_TOUCH,
    MOVE_CHAR,
    MOVE_OBJECT,
    BUY_ITEM,
    SELL_ITEM,
    PLANT_CROPS,
    HARVEST,
    HARVEST_NOW,
    CRAFTING_SLIDER_AMOUNT,
    UI_OPEN,
    UI_CLOSE,
    BUY_FARM,
    CHAR_SEAT,
    BUTTON_CLICK,
    TOUCH_FIELD_COORD,
    DROP_ITEM,
    DROP_CLOTH,
    INVEN_SELL_SLIDER_AMOUNT,
    None
};

class VtTutorialManager final : public VtSingleton<VtTutorialManager> {
    CLASS_TYPE(VtTutorialManager)

public:
    // Null once the application quits.
    static VtTutorialManager* GET() { return Get(); }

    // Loads the tutorials. False when there are none to run.
    bool Init();
    void InitTutorial();
    // Removes arrows and masks after a reconnect.
    void ResetByReconnect();

    TCompleteType CurrentCompleteType = TCompleteType::None;  // what the running step waits for

    // Reports to the running step.
    void CheckTutorial_ButtonClick(const std::string& name);
    void CheckTutorialItemSell(int32_t itemId) { SellItemId = itemId; }
    void SetResStatus(const Type& resType, Ref_CmdResult result);

    int32_t SellItemId = 0;          // the item that was sold last
    bool CharSeat_Complete = false;  // the avatar has sat down once during the tutorial
    bool Lock_UI_Open = false;       // the running step lets no window open
    int32_t Drop_TargetId = 0;       // the item that the player has dragged out of a list

    int32_t BuyFarmCount = 0;   // the plots that were placed during the present step
    bool LockItemDrag = false;  // the held object can't be dragged
    TileCoord TargetTileCoord;
};
