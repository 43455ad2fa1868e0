// The numbers that the HUD shows: copies of the wallet, the experience and the used slots. A feature shows a reward in
// four steps:
//
//     CDHudDisplay::SettingBegin(profile.GetAdjustValue(res.money), false);  // the copies keep their old numbers
//     profile.SetByDB(res.money);
//     icons->AddPrice(Ref_PriceType::GOLD, gain, profile.Gold(), index, false, place);
//     CDHudDisplay::SettingEnd();                                            // frees those for which nothing flies
#pragma once

#include "game/hud/CDHudInventoryGageInfo.h"
#include "game/hud/CDHudLevelInfo.h"

class CDInventory;
class CDLevelInfo;
class CDProfile;
enum class Ref_RewardType : int32_t;
struct Reward;
struct UserMoney;

class CDHudDisplay final : public Context {
    CLASS_TYPE(CDHudDisplay)

public:
    // A value that is held for so long without an icon is freed: its icons are not coming any more.
    static constexpr float MaxWaitSeconds = 5;

    // Links itself to the three sources, weakly in both directions.
    CDHudDisplay(CDProfile& profile, CDLevelInfo& lvInfo, CDInventory& inventory);
    // The player's display, or null. Without one the static operations do nothing.
    static CDHudDisplay* Get() { return current.Get(); }

    // Holds the chosen values.
    static void SettingBegin(bool exp, bool gold, bool cash, bool heart, bool starjewel, bool item);
    // Of the wallet, those that gain.
    static void SettingBegin(bool exp, const UserMoney& adjustMoney, bool item);
    static void SettingBegin(const UserMoney& adjustMoney, bool item) { SettingBegin(false, adjustMoney, item); }
    // The value that a reward raises, if the HUD shows it.
    static void SettingBegin(Ref_RewardType rewardType);
    static void SettingBegin(int32_t rewardType) { SettingBegin(Ref_RewardType(rewardType)); }
    static void SettingBegin(const Reward* reward);
    // Frees the held values for which no icon was announced.
    static void SettingEnd();
    // Also frees those whose icons were announced and don't fly.
    static void ReleaseIdleValues();
    // The value that a reward raises. Null for other rewards, and without a display.
    static CDHudValue* FindValue(Ref_RewardType rewardType);

    // Makes the values that are not held show the player's at once.
    void UpdateForce();
    // Makes the held values count to the player's.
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
        float waitedSeconds = 0;
    };

    void OnStatusChangeHeart();

    static inline Ref<CDHudDisplay> current;
    std::array<Entry, 6> values;
    Ref<CDProfile> OriginalProfile;
};
