// The context of the level-up window, and the ways to show that window. If a reply brings several levels, only the last
// is shown. The overloads with a ResLevelUpInfo are for the developer mode.
#pragma once

#include "engine/bind/Context.h"
#include "game/hud/RewardFlight.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Type_AtlasType.h"

struct LevelUpInfo;
struct Res_Base;
struct Res_NimboSubInfo;
struct ResLevelUpInfo;
struct Reward;

class CDLevelUpResult final : public Context, public SharedContext<CDLevelUpResult> {
    CLASS_TYPE(CDLevelUpResult)

public:
    // Freezes the HUD's gems until the level-up window has closed. Call this before the reply changes the player.
    void HoldReward();
    // Lets the HUD's gem count change again. Must be called after HoldReward, even if the level-up window never opens.
    void ForgetReward() { reward = RewardFlight(); }
    // Remove the level-ups from a reply and return them. The caller must then show the level-up window.
    static List<LevelUpInfo> Take(const Res_NimboSubInfo* subInfo);
    static Box<ResLevelUpInfo> Take(const Res_Base& res);  // null if the reply has no level-up
    // Shows the window, if the reply has a level-up.
    void ShowLevelUpInfo(const List<LevelUpInfo>& infos);
    void ShowLevelUpInfo(const ResLevelUpInfo& info);
    void ShowWindowByRequestAccept_Nimbo(const List<LevelUpInfo>& infos) { ShowLevelUpInfo(infos); }
    void ShowWindowByRequestAccept_Client(const ResLevelUpInfo& info);
    // Applies the new level at once. Shows the window when the player has closed the crafting result.
    void ShowWindowByCraftingResult_Nimbo(const List<LevelUpInfo>& infos);
    void ShowWindowByCraftingResult_Client(const ResLevelUpInfo& info);

    void SetLevelUpResultRewardValue(int32_t value) { SetRewardValue(value); }
    // Sets RewardValue to the reward's amount if the reward is cash, otherwise to 0.
    void SetLevelUpResultRewardValue(const Reward* reward);
    // Sets the reward for sharing the new level in the messenger.
    void SetOrrinShareRewardInfo(int32_t itemId, int32_t amount);
    void SetCurrentLevel();
    // Keeps the old number of gems in the HUD. When the level-up window closes, the new gems fly to the HUD.
    RewardFlight reward;

    // Called when the player's data is loaded. There is nothing to prepare.
    void InitLevelUpResult() {}

    OBSERVABLE(int32_t, LevelValue, 0)
    OBSERVABLE(int32_t, RewardValue, 0)  // cash
    OBSERVABLE(bool, IsBtnShare, false)
    OBSERVABLE(bool, IsShowOrrinShare, false)
    OBSERVABLE(int32_t, FeedOrrinShareRewardAmount, 0)
    OBSERVABLE(Type_AtlasType, FeedOrrinShareIconAtlas, Type_AtlasType())
    OBSERVABLE(Text, FeedOrrinShareIconId, "")
};
