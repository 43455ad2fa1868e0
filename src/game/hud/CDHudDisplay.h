// The numbers that the HUD shows: copies of the wallet, the experience and the bag's used slots. While rewards fly to
// the HUD, a RewardFlight keeps these copies from changing.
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
    // Links the display and its three sources by weak references in both directions.
    CDHudDisplay(CDProfile& profile, CDLevelInfo& lvInfo, CDInventory& inventory);
    // The player's display, or null.
    static CDHudDisplay* Get() { return current.Get(); }
    // The number that a reward raises. Null for rewards that the HUD doesn't count, and without a display.
    static CDHudValue* FindValue(Ref_RewardType rewardType);

    // Shows the player's current values at once, except where a RewardFlight still holds the old number.
    void UpdateForce();
    // Lets all numbers count to the player's current values, even those that a RewardFlight keeps from changing.
    void SetTargetByOriginal();
    // Advances the counting values; once a frame.
    void FrameStep();

    std::shared_ptr<CDHudValue> Gold = std::make_shared<CDHudValue>(), Cash = std::make_shared<CDHudValue>(),
                                Heart = std::make_shared<CDHudValue>(), StarJewel = std::make_shared<CDHudValue>();
    std::shared_ptr<CDHudLevelInfo> LevelInfo = std::make_shared<CDHudLevelInfo>();
    std::shared_ptr<CDHudInventoryGageInfo> InventoryGageInfo = std::make_shared<CDHudInventoryGageInfo>();

    // Set by the managers of the square and the guild hall.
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
