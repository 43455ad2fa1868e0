// How well the NPCs like the player ("good feeling"), and which of them the player has met. Also counts down to the
// next visit by an NPC.
#pragma once

#include "game/player/CDTimer.h"

struct UserGFInfo;
struct VtDBGFInfo;

class CDGFInfo final : public CDTimer {
    CLASS_TYPE(CDGFInfo)

public:
    CDGFInfo();
    ~CDGFInfo() override;

    void SetByDB(const Box<VtDBGFInfo>& record);
    // Replaces the entries of these NPCs, and keeps those of the others.
    void SetByNimbo(const Dict<int32_t, UserGFInfo>& npcGoodFeelExps);

    // Sets the player's experience with an NPC. No caller uses the return value.
    int32_t SetGFExp(int32_t npcId, int32_t amount);
    // The player's experience with an NPC. Returns 1 if there is none yet, or if the NPC has no levels.
    int32_t GetGFExp(int32_t npcId) const;
    void AddGFExp(int32_t npcId, int32_t addGf);

    // The level for an amount of experience; 0 below the first level.
    static int32_t GetGFLevel(int32_t exp);
    // The player's level with an NPC; 0 if the NPC has no levels.
    int32_t GetGFLevelByNPCId(int32_t npcId) const;
    // The experience at which the next level begins. If `exp` has reached the maximum, returns the maximum.
    static int32_t GetNextEXP(int32_t exp);
    // The name of the affection level that an amount of experience gives.
    static std::string GetNickName(int32_t exp);

    // Whether the player has met the NPC.
    bool CheckHaveNPC(int32_t npcId) const;
    void SetNPCNew(int32_t npcId);
    // If a quest introduces NPCs, marks them as met. Also marks their pages in the guide book as new.
    void CheckNewQuestNPC(int32_t questId);

    // Continues the countdown to the next visit by an NPC.
    void SetTimer();
    // Stores the current time as the time of the last NPC visit, and starts the countdown to the next visit.
    void SaveTimer();

    // The keys of both dictionaries are NPC ids.
    Dict<int32_t, int32_t> GF_Dic;
    Dict<int32_t, Box<UserGFInfo>> UserGFInfoDic;
    bool IsEnableTimer = false;

private:
    void OnCompleteTimer() override;
};
