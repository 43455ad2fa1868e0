// Owns the NPCs on the field: visitors who come now and then, quest givers, the guest at a meal, and NPCs summoned by
// placed objects. The manager spawns and lists them. Each NPC's VtNPCAICtrl makes that NPC act. The manager ends with
// the scene.
#pragma once

#include <map>

#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"

class CDGFInfo;
class VtFieldActionCtrl;
class VtNPCAICtrl;
class VtNPCAIDataGroup;
class VtObjectHandler;
class VtPlacementObject;
enum class eSummaryLog : int32_t;
enum class Type_SummonNpcActionType : int32_t;

class VtNPCManager final : public Component {
    CLASS_TYPE(VtNPCManager)

public:
    using NPCsById = Dict<int32_t, Ref<VtNPCAICtrl>>;

    // Creates the manager on first use. Returns null if its template is missing or the application is quitting.
    static VtNPCManager* Get();
    static bool IsInstancing() { return bool(m_instance); }

    // Loads the AI groups, starts the visit timer and spawns the waiting quest NPCs.
    Routine Init();
    // After a new player's tutorial at home, runs Init again to start the visit timer.
    void initNpcDatas() { Start(Init()); }
    VtNPCAIDataGroup* GetAIDataGroup(int32_t groupId) const;

    // Lets a visitor come, now or as soon as no window covers the home.
    void StartAutoSpwan();
    // Spawns an NPC that follows the group's steps. If the NPC is on the field already, it is despawned first. Returns
    // null if the NPC can't be spawned.
    VtNPCAICtrl* SpawnNPC(int32_t npcID, VtNPCAIDataGroup* group, int32_t questId = 0);
    // Spawns the invited guest, who eats at the object and leaves after five seconds.
    VtObjectHandler* SpawnNPC(int32_t npcID, const std::string& animName, const std::string& dialogScript,
                              VtPlacementObject& placementObject, Callback<const glm::vec3&> onInviteNPCDespawn);

    // Spawns the NPC of a quest, except in edit mode. If the player isn't at home, the NPC waits for SpawnTempNpc.
    void SpwanQuestNPC(int32_t npcId, int32_t questId);
    void SpawnTempNpc();
    // Lets the quest's NPC walk away. If the NPC hasn't come yet, it never will.
    void OutQuestNPC(int32_t questId);
    // Only one quest NPC at a time runs its steps. The others wander until this function starts the next one.
    void PlayNextQuestNPCAI();

    // These three functions look for visitors and quest NPCs, but not for summoned NPCs.
    bool CheckNPCSpawned(int32_t npcId) const { return GetSpawnedNPCByNpcID(npcId); }
    bool CheckNPCSpawned(const List<int32_t>& npcIds) const;
    VtObjectHandler* GetSpawnedNPCByNpcID(int32_t npcId) const;
    // Whether the field has a visitor, a quest NPC, or an NPC that the player has summoned.
    bool HasAnyNPC() const {
        return !SpawnedNPCList.empty() || !SpawnedQuestNPCList.empty() || !SpawnedSummonNPCList.empty();
    }
    // Puts an NPC near the field's centre and lets it wander.
    void StartNPCWandering(VtNPCAICtrl& npc);
    static void StopCameraFocus();

    void DespawnEveryNPC();  // only the visitors and the invited guest
    void DespawnEveryQuestNPC();
    // Takes an NPC off all lists. True if it was listed as a quest NPC.
    bool Forget(const VtNPCAICtrl& npc);

    // Spawns an NPC that the player has summoned with a placed object. If isOwnFriend is true, the NPC was summoned by
    // the friend whose home the player visits.
    void SpawnSummonNPC(int32_t npcId, TileCoord spawnCoord, int64_t objectKey, bool isOwnFriend);
    // Sends an NPC away. If `immediately` is false, the NPC first comes to the avatar and says goodbye.
    void DespawnSummonNPC(int32_t npcId, bool immediately);
    void DespawnSummonNPC(const List<int32_t>& npcIds);
    void DespawnSummonNPC_All();
    void DespawnSummonNPC_Friend_All();
    // Shows or hides the player's summoned NPCs. Returns false if the field can't show summoned NPCs.
    bool SetSummonNPCActive(bool flag, bool needUpdateBallon);
    // Whether the player has summoned any of these NPCs.
    bool CheckSummonNPCSpawned(const List<int32_t>& npcIds) const;
    // Whether one of the player's summoned NPCs came from the object with this client key.
    bool HasSummonNPCOf(int64_t objectKey) const;

    // Lets one of the player's summoned NPCs react to what the player did.
    void SetRandomSummonNPCAction(Type_SummonNpcActionType actionType, float delay);
    // Sends summoned NPCs to the free seats of an object.
    void SetSummonNPCActionWithActionCtrl(Type_SummonNpcActionType actionType, VtPlacementObject& object,
                                          const std::vector<VtFieldActionCtrl*>& actionCtrls);
    // Makes all seated NPCs get up, and lets one NPC follow the avatar to this tile.
    void SetFollowSummonNPC(TileCoord coord);

    // How well the NPCs like the player.
    static CDGFInfo* GetGFInfo();
    void SetGFExp(int32_t npcId, int32_t exp);
    void AddGFExp(int32_t npcId, int32_t exp);

    // For editing AI groups.
    void SetNPCAIDataGroup(int32_t groupId);
    VtNPCAIDataGroup& AddAIDataGroup(int32_t npcId);
    void RemoveAIDataGroup(int32_t groupId) { NpcAIDataGroupDic.Remove(groupId); }
    int32_t GetNewAIGroupId() const;
    int32_t GetNewAIID(int32_t groupId) const;

    bool StopAutoSpwan = false;     // if set in the template file, no visitors come
    bool hasCraftComplete = false;  // the player has crafted something, and an NPC will react to it
    Ref<Node> SpawnedTalkBtn;       // the talk button that was shown last

    // The NPCs that the player and the visited friend have summoned, by NPC id. Only the manager changes these lists.
    NPCsById SpawnedSummonNPCList, SpawnedSummonNPCList_Friend;

private:
    void OnCreated() override { m_instance = this; }
    void OnFrame() override { CheckSpawnTiming(); }

    Routine LoadDBCNPCAIData();
    void ClearAllData();
    void LoadDBC_NPCAIData();
    VtNPCAIDataGroup& MakeAIDataGroup(int32_t groupId);

    void CheckSpawnTiming();
    Routine AutoSpwanNPC();
    // Spawns the NPC from the object pool. Null if that fails.
    VtNPCAICtrl* SpawnNPCHandler(int32_t npcId);
    // Despawns the NPC if it is on the field already, so that it isn't there twice.
    void DespawnPresentNPC(int32_t npcId);

    Routine DespawnSummonNPC_Routine(int32_t npcId);
    void DespawnSummonNPCNow(NPCsById& npcs, int32_t npcId);
    // The player's summoned NPCs that are shown and not saying goodbye.
    std::vector<Ref<VtNPCAICtrl>> GetAvailableSummonNPCs() const;
    static void SendSummaryLog(eSummaryLog kind, int32_t npcId);

    static inline Ref<VtNPCManager> m_instance;

    Dict<int32_t, Ref<VtNPCAIDataGroup>> NpcAIDataGroupDic;
    Ref<VtNPCAIDataGroup> SelectNPCAIDataGroup;
    std::vector<Ref<VtNPCAICtrl>> SpawnedNPCList;       // visitors and the invited guest
    std::vector<Ref<VtNPCAICtrl>> SpawnedQuestNPCList;  // in the order of their arrival
    Dict<int32_t, int32_t> tempSpawnNPCList;            // the NPCs waiting for the player to come home, by quest id
    bool CheckAbleSpawn = false;                        // a villager will come as soon as the player is at home
};
