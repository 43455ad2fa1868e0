// How far players and friendships can grow, and small lists of what characters say and do.
#pragma once

#include "data/RowList.h"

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
    // ---- Levels. An empty table has level 0 as its highest.

    // The rows of the table by level.
    const Rows<DBC_LevelTable>& SortedLevelTable();
    int32_t MaxUserLevel();
    int64_t MaxUserExp();

    struct UserLevelInfo {
        int32_t resultLevel = 0;
        int64_t resultExp = 0;
    };
    // Where a gain of experience leads, and what the levels on the way give.
    struct LevelGain : UserLevelInfo {
        int32_t reward = 0;
        bool isLevelUp = false;

        // Adds it to a record of the kind of ResLevelUpInfo.
        template <class Info>
        void AddTo(Info& levelUpInfo) const {
            levelUpInfo.LevelUpRewardValue += reward;
            if (!isLevelUp) return;
            levelUpInfo.Level = resultLevel;
            levelUpInfo.IsLevelUp = true;
        }
    };
    LevelGain GetUserLevelInfoByExp(int64_t prevExp, int32_t addExp);
    // The nearest level that exists, and where it begins.
    UserLevelInfo GetUserLevelInfoByLevel(int32_t level);

    // ---- Good feeling: where each level begins, and the highest of these.

    std::shared_ptr<const std::map<int32_t, int32_t>> GFTable() const { return goodFeeling; }
    int32_t GF_MAX_EXP() const { return maxGoodFeeling; }

    // ---- Characters

    // One of the greetings of a kind, by chance; or none.
    Row<DBC_FriendScript> GetRandomFriendScript(Type_FriendScriptType scriptType) const;
    // What a summoned character does and says; or none.
    static Row<DBC_SummonNpcScript> GetSummonNPCScript(int32_t npcId, Type_SummonNpcActionType key);
    // What follows two animations; "Max" when there is no rule.
    std::string GetNextAnimation(const std::string& prevAnimName, const std::string& curAnimName) const;

    // ---- Achievements and quests

    // What an action of the game advances on the platform; or none.
    RowList<DBC_GoogleAchieveTable> GetGoogleAchieveTable(Type_GoogleAchieveSteptype type) const {
        return achievements.Find(type);
    }
    // The quest that this one unlocks; or none.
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
