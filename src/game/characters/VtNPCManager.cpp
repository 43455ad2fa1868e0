/*
 * Loads the AI groups and brings visitors, quest givers and the invited guest onto the field, each
 * listed until it leaves. Visitors depend on a flag: StartAutoSpwan sets CheckAbleSpawn, and
 * CheckSpawnTiming, called each frame, clears it and starts AutoSpwanNPC once the home screen is
 * shown. Quest NPCs that can't come yet wait in tempSpawnNPCList until SpawnTempNpc runs, which
 * Init calls after loading the groups. The lists hold references that can become null, so the
 * loops test each entry before using it.
 */
#include "game/characters/VtNPCManager.h"

#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/scene/Engine.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtNPCAICtrl.h"
#include "game/characters/VtNPCAIData.h"
#include "game/characters/VtNPCAIDataGroup.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtPanoramaManager.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementAnimInfo.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/tutorial/CDTutorial.h"
#include "generated/data/DBC_NPCAIDataGroup.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/net/localaccount.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtNPCManager, Component, FIELD(StopAutoSpwan))

namespace {

constexpr const char* PrefabPath = "Prefabs/NPC/NPCManager";

bool IsHomeScreen() { return VtUIMode::WindowMainMenu().IsShown() || VtUIMode::WindowFarmingBottomList().IsShown(); }

// Whether NPCs may come by themselves. They come only to the home's garden, because their paths don't fit the villa.
bool CanVillagersCome() {
    const ObjectManager* objects = ObjectManager::instance.Get();
    const std::shared_ptr<CDField> field = MyField();
    return objects && objects->IsVelmora() && !objects->isEditMode && field &&
           field->FieldGroup() == Ref_FieldGroup::Home;
}

// The vector must not be empty. The result refers into it, so it must outlive the use of the
// result.
template <class T>
const T& PickOne(const std::vector<T>& choices) {
    return choices[Random::Index(choices.size())];
}

eCommonResponse OnRes_AddGFExp_Client(Ref_CmdResult cmdResult, RES_GFInfo& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) {
        LogError("Good feeling was not added: " + std::to_string(int32_t(cmdResult)));
        return eCommonResponse::NextExecute;
    }
    // The response's value replaces the stored one. It isn't added to it, unlike in the live
    // branch of AddGFExp.
    if (CDGFInfo* feelings = VtNPCManager::GetGFInfo()) feelings->SetGFExp(data.NpcId, data.GFExp);
    return eCommonResponse::PassThrough;
}

Routine _AddGFExp(int32_t npcId, int32_t exp) {
    REQ_GFInfo req;
    req.NpcId = npcId;
    req.GFExp = exp;
    co_await VtNetwork::Request(req, OnRes_AddGFExp_Client);
}

}  // namespace

VtNPCManager* VtNPCManager::Get() {
    if (Engine::IsQuitting()) return nullptr;
    if (m_instance) return m_instance.Get();
    // The result of Copy isn't needed, because OnCreated of the new component sets m_instance. If
    // the template is missing, m_instance stays null and so does the result.
    if (const Ref<Template> source = Assets::Load<Template>(PrefabPath)) source->Copy(nullptr);
    return m_instance.Get();
}

Routine VtNPCManager::Init() {
    const Ref<VtNPCManager> self = this;  // becomes null if the scene ends during this routine
    co_await Start(LoadDBCNPCAIData());
    const CDUser* me = CDUser::Mine();
    // Loading takes at least half a second, so both the scene and the player must be checked again
    // after it.
    if (!self || !me) co_return;
    // After a login with an unfinished main room tutorial, the timer isn't started. initNpcDatas
    // runs this routine again later for that case. The waiting quest NPCs are tried either way.
    if (!VtGlobalGameStatusMgr::Get()->IsStartFromLogin || me->Tutorial->isTutorialComplete_MainRoom()) {
        GetGFInfo()->SetTimer();
        if (VtPanoramaManager::instance) VtPanoramaManager::instance->SetStartPanorama();
        co_await NextFrame();
    }
    if (self) SpawnTempNpc();
}

Routine VtNPCManager::LoadDBCNPCAIData() {
    co_await Seconds(0.5);
    // Clearing first lets Init run more than once. Without it, LoadDBC_NPCAIData would skip the
    // ids that are already present and keep the old groups.
    ClearAllData();
    LoadDBC_NPCAIData();
    co_await NextFrame();
}

void VtNPCManager::ClearAllData() {
    // The exchange empties the member before the first node is destroyed, so nothing that happens
    // during the destruction can change the dictionary that is being looped over.
    for (const auto& [id, group] : std::exchange(NpcAIDataGroupDic, {}))
        if (group) group->GetNode().DestroyNow();
}

// Loads only the settings of the groups. Their steps follow when SpawnNPC calls LoadAIData for a
// group.
void VtNPCManager::LoadDBC_NPCAIData() {
    for (const Row<DBC_NPCAIDataGroup> row : DBC_NPCAIDataGroup::GetAll())
        if (!NpcAIDataGroupDic.Contains(row->AIGroupId)) MakeAIDataGroup(row->AIGroupId).SetByDB(*row);
}

VtNPCAIDataGroup& VtNPCManager::MakeAIDataGroup(int32_t groupId) {
    auto& group = Node::Create("AIGroup_" + std::to_string(groupId), &GetNode()).Add<VtNPCAIDataGroup>();
    // The id is set here and not only in SetByDB, because a group from AddAIDataGroup has no table
    // row to take it from.
    group.AIGroupId = groupId;
    NpcAIDataGroupDic.Add(groupId, group);
    return group;
}

VtNPCAIDataGroup* VtNPCManager::GetAIDataGroup(int32_t groupId) const {
    const Ref<VtNPCAIDataGroup>* group = NpcAIDataGroupDic.Find(groupId);
    return group ? group->Get() : nullptr;
}

void VtNPCManager::StartAutoSpwan() {
    if (StopAutoSpwan) return;
    // The flag stays set until the home screen is shown. OnFrame repeats the check, so a visitor
    // who can't come now isn't lost.
    CheckAbleSpawn = true;
    CheckSpawnTiming();
}

void VtNPCManager::CheckSpawnTiming() {
    if (!CheckAbleSpawn || !IsHomeScreen()) return;
    // Cleared before the routine starts. Otherwise the next frames would start more routines
    // during its one second wait, and several visitors would come.
    CheckAbleSpawn = false;
    Start(AutoSpwanNPC());
}

// Picks a random NPC, and then one of its scripted visits. So NPCs with several visits don't come more often.
Routine VtNPCManager::AutoSpwanNPC() {
    co_await Seconds(1);
    // If the player isn't at home, the visitor comes later.
    if (!CanVillagersCome()) {
        // Setting the flag again makes CheckSpawnTiming start a new attempt, so the conditions are
        // tested about once a second while the home screen is shown.
        CheckAbleSpawn = true;
        co_return;
    }
    std::vector<VtNPCAIDataGroup*> visits;
    List<int32_t> candidates;
    for (const auto& [id, group] : NpcAIDataGroupDic) {
        if (!group || group->AITargetType != Type_AITargetType::NPCVISIT) continue;
        visits.push_back(group.Get());
        const int32_t npcId = group->OwnerNPCId;
        const bool isPresent = SpawnedSummonNPCList.Contains(npcId) || CheckNPCSpawned(npcId);
        // The level must fit at this moment, as IsInGFRange doesn't remember earlier results. An
        // NPC enters the candidates once: if one NPC has three fitting visits and another has one,
        // the list has two entries, not four.
        if (!isPresent && group->IsInGFRange() && !candidates.Contains(npcId)) candidates.push_back(npcId);
    }
    // The flag stays false here, so there is no new attempt until StartAutoSpwan is called again.
    if (candidates.empty()) co_return;
    const int32_t npcId = PickOne(candidates);
    // At least one visit remains, because each candidate came from a group in this list. PickOne
    // therefore gets a vector that isn't empty.
    std::erase_if(visits, [&](const VtNPCAIDataGroup* group) { return group->OwnerNPCId != npcId; });
    SpawnNPC(npcId, PickOne(visits));
}

VtNPCAICtrl* VtNPCManager::SpawnNPCHandler(int32_t npcId) {
    ObjectPoolManager* pool = ObjectPoolManager::instance.Get();
    VtObjectHandler* handler = pool && npcId != 0 ? pool->SpawnNPCHandler() : nullptr;
    if (!handler) return nullptr;
    handler->DisplayNpcID = npcId;
    handler->SpawnObject();
    VtNPCAICtrl* npc = handler->Get<VtNPCAICtrl>();
    // The callers use mCharObject without testing it, so a handler that lacks it or the controller
    // goes back to the pool and counts as a failure.
    if (!npc || !handler->mCharObject) {
        pool->DespawnNPC(handler);
        return nullptr;
    }
    handler->mCharObject->OnClickNPC = {npc, &VtNPCAICtrl::OnClickNPC};
    return npc;
}

void VtNPCManager::DespawnPresentNPC(int32_t npcId) {
    // Summoned NPCs need their own call, because GetSpawnedNPCByNpcID searches only the visitors
    // and quest NPCs. The NPCs summoned by the friend are left alone.
    DespawnSummonNPCNow(SpawnedSummonNPCList, npcId);
    const VtObjectHandler* present = GetSpawnedNPCByNpcID(npcId);
    if (!present) return;
    present->Get<VtNPCAICtrl>()->DeSpwanSelf(false);
    PlayNextQuestNPCAI();  // the other quest NPCs may have waited for this one to leave
}

VtNPCAICtrl* VtNPCManager::SpawnNPC(int32_t npcID, VtNPCAIDataGroup* group, int32_t questId) {
    if (npcID == 0 || !group) return nullptr;
    DespawnPresentNPC(npcID);
    // The steps must be there before GetStartAIData looks for the first one. For a group that was
    // used before, this adds only what is missing.
    group->LoadAIData();
    const Ref<VtNPCAICtrl> npc = SpawnNPCHandler(npcID);
    if (!npc) return nullptr;
    npc->objHandler().mCharObject->SetPositionByTileCoord(TileCoord::zero, false);
    npc->cAIDataGroup = group;
    npc->isSpwanByQuest = group->AITargetType == Type_AITargetType::NPCQUEST;
    if (npc->isSpwanByQuest) {
        npc->mQuestId = questId;
        // PlayNextQuestNPCAI starts a waiting NPC at this step. The id is the group's id plus one,
        // so group 500 would begin at step 501. An NPC that needn't wait gets the id of the
        // group's start step below instead.
        npc->StartAIID = group->AIGroupId + 1;
    }
    (npc->isSpwanByQuest ? SpawnedQuestNPCList : SpawnedNPCList).push_back(npc);

    // The new NPC is already in the list, so a size of 1 means that it is alone and may run its
    // steps at once. With 2 or more, another quest NPC came earlier and this one wanders.
    if (npc->isSpwanByQuest && SpawnedQuestNPCList.size() > 1) {
        StartNPCWandering(*npc);
    } else if (const auto start = group->GetStartAIData()) {
        npc->StartAIID = start->AIID;
        npc->StartNPCAI(group, start->AIID);
    }
    if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->UpdateSummonNPCBalloon();
    return npc.Get();
}

VtObjectHandler* VtNPCManager::SpawnNPC(int32_t npcID, const std::string& animName, const std::string& dialogScript,
                                        VtPlacementObject& placementObject,
                                        Callback<const glm::vec3&> onInviteNPCDespawn) {
    DespawnPresentNPC(npcID);
    VtNPCAICtrl* npc = SpawnNPCHandler(npcID);
    if (!npc) return nullptr;
    // Listing the guest with the visitors lets DespawnEveryNPC and CheckNPCSpawned find it. It
    // gets no AI group, so no steps are started for it.
    SpawnedNPCList.push_back(npc);
    VtObjectHandler& handler = npc->objHandler();
    // SpawnNPCHandler has just connected the click to the controller. The guest must not react to
    // clicks, so this undoes it.
    handler.mCharObject->OnClickNPC = nullptr;
    const VtPlacementAnimInfo* animations = placementObject.Get<VtPlacementAnimInfo>();
    handler.FoodAction(placementObject, animName, true, animations ? animations->Char_EatFood_AttachedSkin : "",
                       nullptr);
    handler.SetDialogText(VtObjectHandler::eDialogKind::Normal, dialogScript, VtObjectHandler::DialogForever);
    npc->StartInviteNPCDespawn(std::move(onInviteNPCDespawn));
    if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->UpdateSummonNPCBalloon();
    return &handler;
}

void VtNPCManager::SpwanQuestNPC(int32_t npcId, int32_t questId) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    // In edit mode the request is dropped and not put on the waiting list.
    if (objects && objects->isEditMode) return;
    if (!NpcAIDataGroupDic.empty() && CanVillagersCome())
        SpawnNPC(npcId, GetAIDataGroup(Constants::NPC_QUEST_AIGRPID), questId);
    else
        tempSpawnNPCList.Add(questId, npcId);
}

void VtNPCManager::SpawnTempNpc() {
    // If the groups aren't loaded yet, Init loads them and then calls SpawnTempNpc again.
    if (NpcAIDataGroupDic.empty() || !CanVillagersCome()) return;
    // The list is emptied before the loop, so an NPC whose spawning fails isn't tried again. If
    // two are waiting and no quest NPC is present, the first runs its steps and the second
    // wanders.
    for (const auto& [questId, npcId] : std::exchange(tempSpawnNPCList, {}))
        if (VtNPCAICtrl* giver = SpawnNPC(npcId, GetAIDataGroup(Constants::NPC_QUEST_AIGRPID), questId))
            giver->comesQuietly = true;
}

void VtNPCManager::OutQuestNPC(int32_t questId) {
    tempSpawnNPCList.Remove(questId);
    for (const Ref<VtNPCAICtrl>& npc : SpawnedQuestNPCList) {
        if (!npc || npc->mQuestId != questId) continue;
        // The NPC leaves by the step without a successor. If its group is gone or has no such
        // step, the NPC stays as it is.
        if (const auto last = npc->cAIDataGroup ? npc->cAIDataGroup->GetLastAIData() : nullptr)
            npc->PlayQuestNPCOutAI(last);
        return;
    }
}

void VtNPCManager::PlayNextQuestNPCAI() {
    // Entries of vanished NPCs must go first, or a null at the front would keep the NPCs behind it
    // waiting.
    std::erase(SpawnedQuestNPCList, nullptr);
    VtNPCAICtrl* next = SpawnedQuestNPCList.empty() ? nullptr : SpawnedQuestNPCList.front().Get();
    // The front NPC keeps its turn until it is off the list. If it is still leaving, the second
    // one goes on wandering and a later call starts it.
    if (!next || next->isStart() || next->IsLeaving()) return;
    next->StopNPCWandering();
    next->StartNPCAI(GetAIDataGroup(Constants::NPC_QUEST_AIGRPID), next->StartAIID);
}

bool VtNPCManager::CheckNPCSpawned(const List<int32_t>& npcIds) const {
    return std::ranges::any_of(npcIds, [this](int32_t npcId) { return CheckNPCSpawned(npcId); });
}

VtObjectHandler* VtNPCManager::GetSpawnedNPCByNpcID(int32_t npcId) const {
    for (const auto* npcs : {&SpawnedNPCList, &SpawnedQuestNPCList})
        for (const Ref<VtNPCAICtrl>& npc : *npcs)
            if (npc && npc->objHandler().DisplayNpcID == npcId) return &npc->objHandler();
    return nullptr;
}

void VtNPCManager::StartNPCWandering(VtNPCAICtrl& npc) {
    VtObjectChar* character = npc.objHandler().mCharObject.Get();
    if (!character) return npc.DeSpwanSelf(false);
    if (VtFieldTileMgr* tiles = VtFieldTileMgr::Get()) {
        const TileCoord centre = tiles->RealCenterCoord();
        // If the search finds no walkable tile, the NPC is put on the centre itself. Without a
        // tile manager it wanders from where it stands.
        const std::optional<TileCoord> place =
            tiles->GetNearWalkableTileCoord(character->MyWalkableKind(), centre, centre, 0, 100, Random::Range(0, 20));
        character->SetPositionByTileCoord(place.value_or(centre), false);
    }
    npc.StartNPCWandering();
}

void VtNPCManager::StopCameraFocus() {
    if (!CameraCtrl::instance) return;
    CameraCtrl::instance->followTarget = nullptr;
    CameraCtrl::instance->startFollowTarget = true;
}

void VtNPCManager::DespawnEveryNPC() {
    // Drops the steps of the group selected for editing, including unsaved changes. LoadAIData can
    // build them again from the table.
    if (SelectNPCAIDataGroup) SelectNPCAIDataGroup->ResetAIGroup();
    if (SpawnedTalkBtn) SpawnedTalkBtn->DestroyNow();
    // The loop runs over a list that the manager no longer holds, so a call of Forget during a
    // despawn can't disturb it.
    for (const Ref<VtNPCAICtrl>& npc : std::exchange(SpawnedNPCList, {}))
        if (npc) npc->DeSpwanSelf(true);
}

void VtNPCManager::DespawnEveryQuestNPC() {
    for (const Ref<VtNPCAICtrl>& npc : std::exchange(SpawnedQuestNPCList, {}))
        if (npc) npc->DeSpwanSelf(false);
}

bool VtNPCManager::Forget(const VtNPCAICtrl& npc) {
    const auto isThat = [&](const Ref<VtNPCAICtrl>& other) { return other.Get() == &npc; };
    const int32_t npcId = npc.objHandler().DisplayNpcID;
    // The id only finds the entry, and isThat then compares the object itself. So another NPC that
    // was listed under the same id in the meantime stays listed.
    for (NPCsById* summoned : {&SpawnedSummonNPCList, &SpawnedSummonNPCList_Friend})
        if (const Ref<VtNPCAICtrl>* listed = summoned->Find(npcId); listed && isThat(*listed)) summoned->Remove(npcId);
    std::erase_if(SpawnedNPCList, isThat);
    return std::erase_if(SpawnedQuestNPCList, isThat) > 0;
}

CDGFInfo* VtNPCManager::GetGFInfo() {
    const CDUser* me = CDUser::Mine();
    return me ? me->GFInfo.get() : nullptr;
}

void VtNPCManager::SetGFExp(int32_t npcId, int32_t exp) {
    if (CDGFInfo* feelings = GetGFInfo()) feelings->SetGFExp(npcId, exp);
}

void VtNPCManager::AddGFExp(int32_t npcId, int32_t exp) {
    // In the developer mode, a network request adds the points. In live play, the server has already added them, so
    // only the client's copy must be updated.
    if (!IsLive())
        VtTask::Request(_AddGFExp(npcId, exp), VtTask::ALLOW_SAME_NAME);
    else if (CDGFInfo* feelings = GetGFInfo())
        feelings->AddGFExp(npcId, exp);
}

// An unknown id clears the selection, because GetAIDataGroup then returns null.
void VtNPCManager::SetNPCAIDataGroup(int32_t groupId) { SelectNPCAIDataGroup = GetAIDataGroup(groupId); }

VtNPCAIDataGroup& VtNPCManager::AddAIDataGroup(int32_t npcId) {
    VtNPCAIDataGroup& group = MakeAIDataGroup(GetNewAIGroupId());
    group.OwnerNPCId = npcId;
    return group;
}

// Takes the first free id in steps of 100: if 1000 and 1100 are taken, the result is 1200. The ids
// in between are left for steps, which GetNewAIID numbers from the group's id plus one.
int32_t VtNPCManager::GetNewAIGroupId() const {
    int32_t id = 1000;
    while (NpcAIDataGroupDic.Contains(id)) id += 100;
    return id;
}

// Only loaded steps are seen, so LoadAIData should run first for a group from the table. Gaps are
// filled: if group 1000 has steps 1001 and 1003, the result is 1002.
int32_t VtNPCManager::GetNewAIID(int32_t groupId) const {
    const VtNPCAIDataGroup* group = GetAIDataGroup(groupId);
    int32_t id = groupId + 1;
    while (group && group->NpcAIDataDic.Contains(id)) ++id;
    return id;
}
