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
    // Takes over the player's record, and reports the level to the platform.
    void SetByDB(const UserGameData& gameData);
    // Takes over a level and its experience. Reports the level only if it has changed.
    void SetByDB(int32_t level, int64_t exp);
    void SetByDB(const VtDBLevelInfo& record);
    // Adds experience, and raises the level accordingly. False at the last level.
    bool AddUserExp(int32_t addExp);
    // Recomputes the derived values. The setters of level and experience don't.
    void SettingInfo();
    // Updates the shop's goods for the new level.
    void LateUpdateLevelInfo();
    // Links the HUD that mirrors the experience. The link is weak.
    void SetHudDisplay(CDHudDisplay* display);

    OBSERVABLE(int32_t, UserLevel, 0)
    OBSERVABLE_WITH_SETTER(int64_t, UserExp, 0)  // the total
    // Progress towards the next level. At the last level, all these numbers are 0.
    OBSERVABLE(int64_t, UserMaxExp, 0)          // the total at which the next level begins
    OBSERVABLE(int64_t, UserExp_DisplayCur, 0)  // gained within this level
    OBSERVABLE(int64_t, UserExp_DisplayMax, 0)  // the span of this level
    OBSERVABLE(int64_t, UserRemainExp, 0)
    OBSERVABLE(bool, IsMaxLevel, false)

private:
    Ref<CDHudDisplay> mWeakHudDisplay;
};
