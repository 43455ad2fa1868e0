// Indexes of player levels, friendship levels, and the words and actions of characters.
#pragma once

#include "data/store/RowList.h"

struct DBC_FriendScript;
struct DBC_GoogleAchieveTable;
struct DBC_LevelTable;
struct DBC_QuestInfoTable;
struct DBC_SummonNpcScript;
enum class Type_FriendScriptType : int32_t;
enum class Type_GoogleAchieveSteptype : int32_t;
enum class Type_SummonNpcActionType : int32_t;

class GameDataProgress {
public:
    // The level table, sorted by level. If it is empty, the highest level is 0.
    const Rows<DBC_LevelTable>& SortedLevelTable();
    int32_t MaxUserLevel();
    int64_t MaxUserExp();

    struct UserLevelInfo {
        int32_t resultLevel = 0;
        int64_t resultExp = 0;
    };
    // The player's level after a gain of experience, and the total reward for all new levels.
    struct LevelGain : UserLevelInfo {
        int32_t reward = 0;
        bool isLevelUp = false;

        // Adds this gain to a record shaped like ResLevelUpInfo.
        template <class Info>
        void AddTo(Info& levelUpInfo) const {
            levelUpInfo.LevelUpRewardValue += reward;
            if (!isLevelUp) return;
            levelUpInfo.Level = resultLevel;
            levelUpInfo.IsLevelUp = true;
        }
    };
    LevelGain GetUserLevelInfoByExp(int64_t prevExp, int32_t addExp);
    // The nearest level that exists, and the experience at which it begins.
    UserLevelInfo GetUserLevelInfoByLevel(int32_t level);

    // Levels of a character's affection for the player. GFTable maps each level to the points that the level requires.

    std::shared_ptr<const std::map<int32_t, int32_t>> GFTable() const { return goodFeeling; }
    int32_t GF_MAX_EXP() const { return maxGoodFeeling; }

    // A random greeting of the given type, or null if there is none.
    Row<DBC_FriendScript> GetRandomFriendScript(Type_FriendScriptType scriptType) const;
    // The row with a summoned character's text and animation for an action, or null.
    static Row<DBC_SummonNpcScript> GetSummonNPCScript(int32_t npcId, Type_SummonNpcActionType key);
    // Chooses the next animation by the previous and the current one. Returns "Max" if the table AnimChangeList has no
    // entry for these two.
    std::string GetNextAnimation(const std::string& prevAnimName, const std::string& curAnimName) const;

    // The platform achievements that an action advances, or null.
    RowList<DBC_GoogleAchieveTable> GetGoogleAchieveTable(Type_GoogleAchieveSteptype type) const;
    // The quest that becomes available after the given one, or null.
    static Row<DBC_QuestInfoTable> FindReqQuestId(int32_t questId);

protected:
    void InitGFTable();
    void InitLevelTable() { SortedLevelTable(); }
    void InitFriendScriptData();
    void InitGoogleAchievement();
    void InitAnimChangeList();

private:
    Rows<DBC_LevelTable> levels;
    std::shared_ptr<const std::map<int32_t, int32_t>> goodFeeling = std::make_shared<std::map<int32_t, int32_t>>();
    int32_t maxGoodFeeling = 0;
    RowGroups<Type_FriendScriptType, DBC_FriendScript> scripts;
    RowGroups<Type_GoogleAchieveSteptype, DBC_GoogleAchieveTable> achievements;
    std::map<std::pair<std::string, std::string>, std::string> animations;
};
