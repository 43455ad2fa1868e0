// Owns the NPCs on the field: visitors who come now and then, quest givers, the guest at a meal, and NPCs summoned by
// placed objects. It spawns and lists them; each NPC's VtNPCAICtrl makes it act. The manager ends with the scene.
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

    // The manager, made on first use. Null if its template is missing, and once the application quits.
    static VtNPCManager* Get();
    static bool IsInstancing() { return bool(m_instance); }

    // At the start of play: loads the AI groups, starts the visit timer and spawns the quest NPCs that wait.
    Routine Init();
    // Runs Init for new players, once they have finished the tutorial at home: until then no visitor comes.
    void initNpcDatas() { Start(Init()); }
    VtNPCAIDataGroup* GetAIDataGroup(int32_t groupId) const;

    // Lets a visitor come, now or as soon as no window covers the home.
    void StartAutoSpwan();
    // Spawns an NPC that follows the group's steps, and replaces any with the same id. Null when that fails.
    VtNPCAICtrl* SpawnNPC(int32_t npcID, VtNPCAIDataGroup* group, int32_t questId = 0);
    // Spawns the invited guest, who eats at the object and leaves after five seconds.
    VtObjectHandler* SpawnNPC(int32_t npcID, const std::string& animName, const std::string& dialogScript,
                              VtPlacementObject& placementObject, Callback<const glm::vec3&> onInviteNPCDespawn);

    // Spawns a quest's NPC, or remembers it for SpawnTempNpc while the player isn't at home. Of several quest NPCs, one
    // at a time runs its steps, and the others wander. Does nothing while the field is being edited.
    void SpwanQuestNPC(int32_t npcId, int32_t questId);
    void SpawnTempNpc();
    // Lets the quest's NPC walk away. If the NPC hasn't come yet, it never will.
    void OutQuestNPC(int32_t questId);
    void PlayNextQuestNPCAI();

    // These three look among the visitors and the quest NPCs, not among the summoned ones.
    bool CheckNPCSpawned(int32_t npcId) const { return GetSpawnedNPCByNpcID(npcId); }
    bool CheckNPCSpawned(const List<int32_t>& npcIds) const;
    VtObjectHandler* GetSpawnedNPCByNpcID(int32_t npcId) const;
    // Whether a visitor, a quest NPC or one that the player has summoned is on the field.
    bool HasAnyNPC() const {
        return !SpawnedNPCList.empty() || !SpawnedQuestNPCList.empty() || !SpawnedSummonNPCList.empty();
    }
    // Puts an NPC near the field's centre and lets it wander.
    void StartNPCWandering(VtNPCAICtrl& npc);
    static void StopCameraFocus();

    void DespawnEveryNPC();
    void DespawnEveryQuestNPC();
    // Takes an NPC off all lists. True if it was listed as a quest NPC.
    bool Forget(const VtNPCAICtrl& npc);

    // Summons an NPC for an object of the player's. With isOwnFriend, the NPC is one that the visited friend summoned.
    void SpawnSummonNPC(int32_t npcId, TileCoord spawnCoord, int64_t objectKey, bool isOwnFriend);
    // Sends an NPC away. Unless `immediately` is set, it first comes to the avatar to say goodbye.
    void DespawnSummonNPC(int32_t npcId, bool immediately);
    void DespawnSummonNPC(const List<int32_t>& npcIds);
    void DespawnSummonNPC_All();
    void DespawnSummonNPC_Friend_All();
    // Shows or hides the player's summoned NPCs. Returns false on a field that shows no summoned NPCs.
    bool SetSummonNPCActive(bool flag, bool needUpdateBallon);
    // Whether the player has summoned any of these NPCs, and whether the object with this client key has summoned one.
    bool CheckSummonNPCSpawned(const List<int32_t>& npcIds) const;
    bool HasSummonNPCOf(int64_t objectKey) const;

    // Lets one of the player's summoned NPCs react to what the player did.
    void SetRandomSummonNPCAction(Type_SummonNpcActionType actionType, float delay);
    // Sends summoned NPCs to the free seats of an object.
    void SetSummonNPCActionWithActionCtrl(Type_SummonNpcActionType actionType, VtPlacementObject& object,
                                          const std::vector<VtFieldActionCtrl*>& actionCtrls);
    // Makes seated NPCs get up, and one NPC follow the avatar to this tile.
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

    bool StopAutoSpwan = false;     // set in the manager's template file: no visitors come
    bool hasCraftComplete = false;  // something was made: an NPC reacts once crafting has ended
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
    Dict<int32_t, int32_t> tempSpawnNPCList;            // the NPCs that wait for the player to come home, by quest
    bool CheckAbleSpawn = false;                        // a villager will visit once the player is at home
};
