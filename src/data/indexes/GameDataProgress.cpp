/*
 * Answers questions about levels, affection, character scripts, animations, achievements and
 * follow-up quests from the game tables. The Init methods build the lookups that the matching
 * getters read, so they must run first. The level table is the exception: it is sorted on first
 * use, and every level query reaches it through SortedLevelTable. Summon scripts and quests have
 * no index and are found by scanning their tables.
 */
#include "data/indexes/GameDataProgress.h"

#include "core/scene/VtUtilObject.h"
#include "engine/base/Random.h"
#include "generated/data/DBC_AnimChangeList.h"
#include "generated/data/DBC_FriendScript.h"
#include "generated/data/DBC_GFTable.h"
#include "generated/data/DBC_GoogleAchieveTable.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_SummonNpcScript.h"

const Rows<DBC_LevelTable>& GameDataProgress::SortedLevelTable() {
    // Sorts the table itself, once, and keeps the result. While the table is empty, each call
    // tries again.
    if (levels.empty()) {
        DBC_LevelTable::Sort(
            [](const DBC_LevelTable& a, const DBC_LevelTable& b) { return a.UserLevel < b.UserLevel; });
        levels = DBC_LevelTable::GetAll();
    }
    return levels;
}

int32_t GameDataProgress::MaxUserLevel() {
    // The call in the condition fills `levels`, so it has to come before `levels` is read.
    return SortedLevelTable().empty() ? 0 : levels[levels.size() - 1]->UserLevel;
}

int64_t GameDataProgress::MaxUserExp() { return SortedLevelTable().empty() ? 0 : levels[levels.size() - 1]->UserExp; }

GameDataProgress::LevelGain GameDataProgress::GetUserLevelInfoByExp(int64_t prevExp, int32_t addExp) {
    const int64_t exp = prevExp + addExp;
    LevelGain gain;
    // Experience stays between 0 and the start of the highest level. MaxUserExp also makes sure
    // that `levels` is filled and sorted for the loop below.
    gain.resultExp = std::min(std::max<int64_t>(exp, 0), MaxUserExp());
    int32_t prevLevel = 0;
    for (Row<DBC_LevelTable> row : levels) {
        // Must come before the reward check, so that levels the player already had pay nothing.
        // Example: levels 1, 2 and 3 begin at 0, 100 and 250. Going from 50 by 250 to 300 leaves
        // prevLevel at 1, sets resultLevel to 3 and adds the rewards of levels 2 and 3.
        if (prevExp >= row->UserExp) prevLevel = row->UserLevel;
        if (exp < row->UserExp) continue;
        gain.resultLevel = row->UserLevel;
        if (prevLevel && prevLevel < row->UserLevel) gain.reward += row->RewCashValue;
    }
    gain.isLevelUp = prevLevel && prevLevel < gain.resultLevel;
    return gain;
}

GameDataProgress::UserLevelInfo GameDataProgress::GetUserLevelInfoByLevel(int32_t level) {
    // The inner max keeps the upper bound from falling below 0, as std::clamp requires. With a
    // highest level of 60, 75 becomes 60 and -3 becomes 0.
    const int32_t nearest = std::clamp(level, 0, std::max(MaxUserLevel(), 0));
    const Row<DBC_LevelTable> row = DBC_LevelTable::GetData(nearest, true);
    return {nearest, row ? row->UserExp : 0};
}

void GameDataProgress::InitGFTable() {
    std::map<int32_t, int32_t> table;
    maxGoodFeeling = 0;
    for (Row<DBC_GFTable> row : DBC_GFTable::GetAll()) {
        // If a level occurs twice, its first row stays in the map, but the maximum takes in every
        // row.
        table.emplace(row->GFLv, row->GFExp);
        maxGoodFeeling = std::max(maxGoodFeeling, row->GFExp);
    }
    goodFeeling = std::make_shared<std::map<int32_t, int32_t>>(std::move(table));
}

void GameDataProgress::InitFriendScriptData() {
    scripts.Clear();
    for (Row<DBC_FriendScript> row : DBC_FriendScript::GetAll()) scripts[row->FsType].push_back(row);
}

Row<DBC_FriendScript> GameDataProgress::GetRandomFriendScript(Type_FriendScriptType scriptType) const {
    const RowList<DBC_FriendScript> rows = scripts.Find(scriptType);
    // A stored group has at least one row, because groups are created only when a row is added.
    // The index is thus drawn from a size above 0.
    return rows ? (*rows)[Random::Index(rows->size())] : nullptr;
}

Row<DBC_SummonNpcScript> GameDataProgress::GetSummonNPCScript(int32_t npcId, Type_SummonNpcActionType key) {
    for (Row<DBC_SummonNpcScript> row : DBC_SummonNpcScript::GetAll())
        if (row->NpcId == npcId && row->ActionType == key) return row;
    return nullptr;
}

void GameDataProgress::InitGoogleAchievement() {
    achievements.Clear();
    for (Row<DBC_GoogleAchieveTable> row : DBC_GoogleAchieveTable::GetAll()) achievements[row->steptype].push_back(row);
}

RowList<DBC_GoogleAchieveTable> GameDataProgress::GetGoogleAchieveTable(Type_GoogleAchieveSteptype type) const {
    return achievements.Find(type);
}

void GameDataProgress::InitAnimChangeList() {
    animations.clear();
    // GetNextAnimation returns Max for "no entry", so a row that uses Max or an empty name can't
    // be a real transition and is skipped.
    const auto isName = [](const std::string& name) { return !name.empty() && name != VtUtil::Max; };
    for (Row<DBC_AnimChangeList> row : DBC_AnimChangeList::GetAll())
        if (isName(row->BeforeAnimName) && isName(row->CurrentAnimName) && isName(row->NextAnimName))
            animations.emplace(std::pair(row->BeforeAnimName, row->CurrentAnimName), row->NextAnimName);
}

std::string GameDataProgress::GetNextAnimation(const std::string& prevAnimName, const std::string& curAnimName) const {
    const auto next = animations.find({prevAnimName, curAnimName});
    return next == animations.end() ? VtUtil::Max : next->second;
}

// Searches backwards: compares questId with the quest that each row requires, not with the row's
// own id. The first match in table order wins.
Row<DBC_QuestInfoTable> GameDataProgress::FindReqQuestId(int32_t questId) {
    for (Row<DBC_QuestInfoTable> row : DBC_QuestInfoTable::GetAll())
        if (row->ReqQuestId == questId) return row;
    return nullptr;
}
