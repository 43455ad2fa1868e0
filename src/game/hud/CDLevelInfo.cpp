/*
 * Stores a player's level and total experience, and derives the progress numbers from the level
 * table. The SetByDB overloads store both values first and then call SettingInfo, which calculates
 * from them. Each change of the experience also goes to the HUD, if a display is registered.
 */
#include "game/hud/CDLevelInfo.h"

#include "data/indexes/VtNetGameData.h"
#include "game/hud/CDHudDisplay.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/shop/CDShop.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/net/dbplayer.h"
#include "generated/net/player.h"

DESCRIBE(CDLevelInfo, Context, OBSERVED(UserLevel), OBSERVED(UserExp), OBSERVED(UserMaxExp),
         OBSERVED(UserExp_DisplayCur), OBSERVED(UserExp_DisplayMax), OBSERVED(UserRemainExp), OBSERVED(IsMaxLevel))

namespace {

void ReportLevel(int32_t level) {
    if (VtPlatformMgr* platform = VtPlatformMgr::Get()) platform->SetPlayerLevel(level);
}

}  // namespace

void CDLevelInfo::SetByDB(const UserGameData& gameData) {
    SetUserLevel(gameData.level);
    SetUserExp(gameData.exp);
    ReportLevel(gameData.level);
    SettingInfo();
}

void CDLevelInfo::SetByDB(int32_t level, int64_t exp) {
    // Compares before SetUserLevel, since afterwards the two levels would be equal and no change
    // would be reported.
    if (level != UserLevel()) ReportLevel(level);
    SetUserLevel(level);
    SetUserExp(exp);
    SettingInfo();
}

void CDLevelInfo::SetByDB(const VtDBLevelInfo& record) {
    SetUserLevel(record.UserLevel);
    SetUserExp(record.UserExp);
    SettingInfo();
}

bool CDLevelInfo::AddUserExp(int32_t addExp) {
    VtNetGameData& data = VtNetGameData::Get();
    // At the last level the added experience is dropped, and the total is set to the maximum.
    if (UserLevel() >= data.MaxUserLevel()) {
        SetUserLevel(data.MaxUserLevel());
        SetUserExp(data.MaxUserExp());
        return false;
    }
    const VtNetGameData::LevelGain gain = data.GetUserLevelInfoByExp(UserExp(), addExp);
    SetByDB(gain.resultLevel, gain.resultExp);
    return true;
}

void CDLevelInfo::SettingInfo() {
    const bool isBelowLast = UserLevel() < VtNetGameData::Get().MaxUserLevel();
    const Row<DBC_LevelTable> current = isBelowLast ? DBC_LevelTable::GetData(UserLevel(), true) : nullptr;
    // If a level below the last has no row in the table, the earlier progress numbers stay.
    if (current || !isBelowLast) {
        const Row<DBC_LevelTable> next = current ? DBC_LevelTable::GetData(UserLevel() + 1, false) : nullptr;
        SetUserMaxExp(next ? next->UserExp : 0);
        // With a level that starts at 100, a next level at 250 and a total of 180, the progress is
        // 80 of 150, and 70 remain.
        SetUserExp_DisplayCur(next ? UserExp() - current->UserExp : 0);
        SetUserExp_DisplayMax(next ? next->UserExp - current->UserExp : 0);
        SetIsMaxLevel(!next);
    }
    // A total beyond the start of the next level would give a negative remainder, so the lower
    // limit is 0.
    SetUserRemainExp(std::max<int64_t>(UserExp_DisplayMax() - UserExp_DisplayCur(), 0));
}

void CDLevelInfo::LateUpdateLevelInfo() { CDShop::Get()->SetShopItemInfoByLevelUp(); }

void CDLevelInfo::SetHudDisplay(CDHudDisplay* display) { mWeakHudDisplay = display; }

void CDLevelInfo::SetUserExp(const int64_t& value) {
    UserExpProperty.Set(value);
    // A frozen HUD number refuses this value. It reads the total again through GetOriginalValue
    // when it is released.
    if (mWeakHudDisplay) mWeakHudDisplay->LevelInfo->SetValue(UserExp());
}
