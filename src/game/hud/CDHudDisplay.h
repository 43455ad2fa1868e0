// The numbers that the HUD shows: copies of the wallet, the experience and the bag's used slots. A RewardFlight
// freezes these copies until its reward icons fly to the HUD.
#pragma once

#include "game/hud/CDHudInventoryGageInfo.h"
#include "game/hud/CDHudLevelInfo.h"

class CDInventory;
class CDLevelInfo;
class CDProfile;
enum class Ref_RewardType : int32_t;

class CDHudDisplay final : public Context {
    CLASS_TYPE(CDHudDisplay)

public:
    // Shows the numbers from these three objects, and makes the objects report their changes to this display. The
    // display and the objects don't keep each other alive.
    CDHudDisplay(CDProfile& profile, CDLevelInfo& lvInfo, CDInventory& inventory);
    // The player's display, or null.
    static CDHudDisplay* Get() { return current.Get(); }
    // Finds the HUD's number for rewards of this type. Returns null if the HUD has no such number.
    static CDHudValue* FindValue(Ref_RewardType rewardType);

    // Shows the player's current values at once. Numbers that a RewardFlight has frozen don't change.
    void UpdateForce();
    // Lets every number in the HUD change step by step to the player's current value. This includes numbers that a
    // RewardFlight has frozen.
    void SetTargetByOriginal();
    // Moves each changing number one step towards its target value. Call this once a frame.
    void FrameStep();

    std::shared_ptr<CDHudValue> Gold = std::make_shared<CDHudValue>(), Cash = std::make_shared<CDHudValue>(),
                                Heart = std::make_shared<CDHudValue>(), StarJewel = std::make_shared<CDHudValue>();
    std::shared_ptr<CDHudLevelInfo> LevelInfo = std::make_shared<CDHudLevelInfo>();
    std::shared_ptr<CDHudInventoryGageInfo> InventoryGageInfo = std::make_shared<CDHudInventoryGageInfo>();

    // VtChannelMgr sets these values in squares and guild halls.
    OBSERVABLE(bool, IsSquare, false)
    OBSERVABLE(Text, ChannelID, "")
    OBSERVABLE(Text, SquareFieldName, "")
    OBSERVABLE(bool, IsGuild, false)

private:
    struct Entry {
        Ref_RewardType rewardType;
        std::shared_ptr<CDHudValue> value;
    };

    void OnStatusChangeHeart();

    static inline Ref<CDHudDisplay> current;
    std::array<Entry, 6> values;
    Ref<CDProfile> OriginalProfile;
};
