// The level and experience of a player, also as values for gauges. One instance belongs to the player of this device
// and feeds the HUD. Another belongs to the owner of the visited home.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/ObservableWithSetter.h"

class CDHudDisplay;
struct UserGameData;
struct VtDBLevelInfo;

class CDLevelInfo final : public Context {
    CLASS_TYPE(CDLevelInfo)

public:
    // Copies the level and experience from the player's record, and reports the level to VtPlatformMgr.
    void SetByDB(const UserGameData& gameData);
    // Set the level and the total experience.
    void SetByDB(int32_t level, int64_t exp);  // also reports a changed level to VtPlatformMgr
    void SetByDB(const VtDBLevelInfo& record);
    // Adds experience, and raises the level accordingly. Returns false if the player is at the last level already.
    bool AddUserExp(int32_t addExp);
    // Updates the progress towards the next level. Call this after SetUserLevel or SetUserExp.
    void SettingInfo();
    // Updates the shop's goods for the new level.
    void LateUpdateLevelInfo();
    // Sets the display that shows UserExp on the HUD.
    void SetHudDisplay(CDHudDisplay* display);

    OBSERVABLE(int32_t, UserLevel, 0)
    OBSERVABLE_WITH_SETTER(int64_t, UserExp, 0)  // the total
    // Progress towards the next level. At the last level, all these numbers are 0.
    OBSERVABLE(int64_t, UserMaxExp, 0)          // the total at which the next level begins
    OBSERVABLE(int64_t, UserExp_DisplayCur, 0)  // gained within this level
    OBSERVABLE(int64_t, UserExp_DisplayMax, 0)  // experience from the start of this level to the next level
    OBSERVABLE(int64_t, UserRemainExp, 0)
    OBSERVABLE(bool, IsMaxLevel, false)

private:
    Ref<CDHudDisplay> mWeakHudDisplay;
};
