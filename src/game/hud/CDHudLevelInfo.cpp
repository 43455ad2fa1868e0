/*
 * Derives the level, and the gauge within that level, from the total experience that the HUD shows
 * at the moment. SettingInfo looks up the level for that total, then measures the gauge from the
 * start of this level to the start of the next.
 */
#include "game/hud/CDHudLevelInfo.h"

#include "data/indexes/VtNetGameData.h"
#include "data/store/VtGameDataMgr.h"
#include "engine/base/Format.h"
#include "generated/data/DBC_LevelTable.h"

DESCRIBE(CDHudLevelInfo, CDHudValue, OBSERVED(DisplayLevel), OBSERVED(DisplayCurExp), OBSERVED(DisplayMaxExp),
         OBSERVED(IsMaxLevel))

void CDHudLevelInfo::SettingInfo() {
    if (!VtGameDataMgr::IsUsable()) return;  // the level table isn't loaded yet
    VtNetGameData& data = VtNetGameData::Get();
    const VtNetGameData::LevelGain reached = data.GetUserLevelInfoByExp(DisplayValue(), 0);
    SetDisplayLevel(std::min(reached.resultLevel, data.MaxUserLevel()));
    Row<DBC_LevelTable> current = nullptr, next = nullptr;
    if (reached.resultLevel < data.MaxUserLevel()) {
        current = DBC_LevelTable::GetData(reached.resultLevel, false);
        if (!current) return;
        next = DBC_LevelTable::GetData(reached.resultLevel + 1, false);
    }
    // If this level starts at 100, the next at 250, and the shown total is 180, the gauge reads 80
    // of 150. Without a row for the next level, the level counts as the last.
    SetDisplayCurExp(next ? reached.resultExp - current->UserExp : 0);
    SetDisplayMaxExp(next ? next->UserExp - current->UserExp : 0);
    SetIsMaxLevel(!next);
}

std::string CDHudLevelInfo::ToString() const {
    return Format(
        "Status = {0}, Level = {1}, Current = {2}, Start = {3}, Target = {4}, Display_Cur = {5}, Display_Max = {6}, "
        "ElapsedSeconds = {7}",
        StatusName(), DisplayLevel(), DisplayValue(), StartValue, TargetValue, DisplayCurExp(), DisplayMaxExp(),
        Target_ElapsedSeconds);
}
