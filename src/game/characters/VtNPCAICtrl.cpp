/*
 * Leads an NPC through a chain of AI steps and handles taps, talk and departure. PlayNPCAI looks
 * up a step by its id, performs it according to its kind and goes on with nextAIID, which the
 * step's own routine may have changed. Taps and answers don't resume the coroutine directly: they
 * set isTalkButtonClick or the talk window's reply state, which the coroutine polls. A departing
 * NPC goes through DeSpwanSelf and Despawn, which must reset everything, because the pool lends
 * the controller out again.
 */
#include "game/characters/VtNPCAICtrl.h"

#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/References.h"
#include "engine/base/Random.h"
#include "engine/scene/Clock.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtNPCAIData.h"
#include "game/characters/VtNPCAIDataGroup.h"
#include "game/characters/VtNPCManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUIWindowNPCTalk.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtPanoramaManager.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/quest/book/VtUIWindowQuestMain.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "ui/tween/VtUIProgressTimer.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtNPCAICtrl, Component, FIELD(TalkBtnPos))

namespace {

constexpr const char* TalkButtonName = "Panel_NPC_Talk_Btn";
constexpr float InvitedSeconds = 5;
constexpr TileCoord FallbackExit{3, 5};

// Calls `hasHappened` once a second until it returns true. Gives up after `delay` seconds.
Routine WaitFor(std::function<bool()> hasHappened, float delay) {
    if (hasHappened()) co_return;
    const double start = Clock::GameTime();
    // The limit is checked just after each one-second wait, so the end can come late. With a delay
    // of 2.5, it looks after about 1, 2 and 3 seconds and then gives up.
    do {
        co_await Seconds(1);
    } while (!hasHappened() && Clock::GameTime() - start <= delay);
    co_await NextFrame();
}

// Whether the player is taking a photo without the icons over the field. The talk button is then left out, too.
bool AreIconsOutOfPhoto() {
    const VtUIPanelFieldBalloon* icons = VtUIPanelFieldBalloon::instance.Get();
    return VtUIMode::Current() == eVtUIMode::Screenshot && icons && !icons->GetNode().IsActive();
}

}  // namespace

VtObjectHandler& VtNPCAICtrl::objHandler() const { return *Get<VtObjectHandler>(); }

std::string VtNPCAICtrl::NPCName() const {
    const Row<DBC_NpcData> row = DBC_NpcData::GetData(objHandler().DisplayNpcID, false);
    return row ? std::string(row->GetNpcName()) : std::string();
}

void VtNPCAICtrl::StartNPCAI(VtNPCAIDataGroup* group, int32_t startAIId) {
    // Ends the earlier chain first, since two coroutines would otherwise steer the same NPC and
    // share nextAIID.
    StopNPCAI();
    cAIDataGroup = group;
    AI_Coroutine = Start(PlayNPCAI(startAIId));
}

void VtNPCAICtrl::StopNPCAI() {
    // _Walk starts the movement as a routine of the handler, so it is stopped there as well as in
    // AI_Coroutine.
    if (isStart()) objHandler().StopMoveNPC();
    AI_Coroutine.Stop();
    // With no current step, OnTalkButtonClick ignores a late click, and a tap on the NPC no longer
    // follows a touch link.
    cAIData = nullptr;
    CloseTalkWindow();
    RemoveTalkButton();
}

// Runs the step with this id, and then those that follow it. The NPC despawns after the last step, whose next id is 0.
Routine VtNPCAICtrl::PlayNPCAI(int32_t startAIId) {
    nextAIID = startAIId;
    // If the group is null or has no step with this id, the chain ends here and the NPC stays in
    // the field. It despawns only when a finished step leaves 0 as the next id.
    while ((cAIData = cAIDataGroup ? cAIDataGroup->GetNPCAIData(nextAIID) : nullptr)) {
        const Step step = cAIData;
        if (step->IsAttatchCamera) co_await WaitForPlayer();
        ApplyCamera(*step);
        // This is the default, so it must be set before the switch: _MoveToTarget and _Talk
        // overwrite it. If Move_NextAIID is 12 and NoTarget_NextAIID is 30, a step that finds no
        // target continues with 30.
        nextAIID = step->Move_NextAIID;
        switch (step->Kind()) {
            case eVtNPCAItype::NPCSpwan:
                co_await Seconds(step->Move_ArriveRestTime);
                break;
            case eVtNPCAItype::MoveToPoints:
                co_await _WalkAndArrive(step, step->Move_Point_TileCoord());
                break;
            case eVtNPCAItype::MoveToTarget:
                co_await _MoveToTarget(step);
                break;
            case eVtNPCAItype::Talking:
                co_await _Talk(step);
                break;
            default:
                break;
        }
        co_await Seconds(0.5);
        if (nextAIID == 0) co_return DeSpwanSelf(true);
    }
}

// Walks to a tile. If the player has put an object there, the NPC stops in front of the object. If the tile is outside
// the field, the NPC doesn't move.
Routine VtNPCAICtrl::_Walk(TileCoord coord) {
    const VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    constexpr TileCoord front = TileCoord::zero;
    constexpr int32_t farthest = 20;
    // If the search finds no walkable tile within its limit, the NPC still tries the tile that was
    // asked for.
    if (tiles)
        coord = tiles->GetNearWalkableTileCoord(eVtWalkableKind::CharObject, coord, front, 0, farthest).value_or(coord);
    co_await objHandler().Start(objHandler().MoveNPC(coord, false));
}

Routine VtNPCAICtrl::WaitForMoveToPoint(TileCoord coord) {
    while (objHandler().mCharObject && objHandler().mCharObject->MyCoord() != coord) co_await NextFrame();
}

Routine VtNPCAICtrl::_WalkAndArrive(Step step, TileCoord coord) {
    co_await _Walk(coord);
    if (step->IsAttatchCamera) FacePlayer();
    // If the step needs the camera, the NPC greets only while the camera follows this NPC.
    const bool isHeard = !step->IsAttatchCamera || cameraOwner == this;
    if (isHeard && !step->GetMove_ArriveText().empty()) {
        FacePlayer();
        if (VtUIWindowNPCTalk* window = TakeTalkWindow()) window->TalkArrive(NPCName(), step, TalkBtnPos_UI());
    }
    PlayRandomAnim(step->Move_Anim_NamesArray);
    co_await Seconds(step->Move_ArriveRestTime);
    CloseTalkWindow();
}

Routine VtNPCAICtrl::_MoveToTarget(Step step) {
    std::optional<TileCoord> target;
    // An item id of 0 means that the step names no target, which is treated like an item that
    // isn't in the field.
    if (step->ToTarget_Obj_ItemID != 0 && ObjectManager::instance) {
        const ObjectManager::Objects objects =
            ObjectManager::instance->GetFurnituresByItemId(step->ToTarget_Obj_ItemID);
        if (!objects.empty()) target = objects[Random::Index(objects.size())]->MyCoord();
    }
    if (!target) {
        // Skips the walk and the greeting. If this id is 0, PlayNPCAI despawns the NPC.
        nextAIID = step->NoTarget_NextAIID;
        co_return;
    }
    // The NPC visits each free side in turn, with the full greeting and rest at each, and doesn't
    // stop at the first. For a target at (10, 10) the tiles are (11, 10), (10, 11) and (9, 9). If
    // none of them is free, the step passes without a walk.
    static constexpr TileCoord sides[] = {{1, 0}, {0, 1}, {-1, -1}};
    for (const TileCoord side : sides)
        if (objHandler().CanStandOn(target->Add(side))) co_await _WalkAndArrive(step, target->Add(side));
}

Routine VtNPCAICtrl::_Talk(Step step) {
    // Set in advance, so that an ignored button and an unanswered question both lead here. Only a
    // reply replaces it.
    nextAIID = step->Talk_NoReplyAIID;
    // Forgets the click of an earlier talk step, which would otherwise end the wait at once.
    isTalkButtonClick = false;
    FacePlayer();
    // The button's timer gets the same duration as the wait below, so the player sees how long the
    // offer lasts.
    ShowTalkButton(step->Move_ArriveRestTime);
    PlayRandomAnim(step->Move_Anim_NamesArray);
    co_await CheckTalkButtonClick(step->Move_ArriveRestTime);
    RemoveTalkButton();
    if (!isTalkButtonClick) co_return;

    co_await CheckReplyTalk(step->Talk_RestTime);
    if (IsReplied()) {
        VtUIWindowNPCTalk* window = VtUIMode::WindowPopupNPCTalk();
        nextAIID = window->GetReplyAIID();
        // The reply state is kept in the shared window. If it stayed set, the next question would
        // count as answered before the player chose anything.
        window->SetReplyState(false);
    }
    CloseTalkWindow();
}

Routine VtNPCAICtrl::CheckTalkButtonClick(float delay) {
    return WaitFor([this] { return isTalkButtonClick; }, delay);
}

Routine VtNPCAICtrl::CheckReplyTalk(float delay) {
    return WaitFor([this] { return IsReplied(); }, delay);
}

bool VtNPCAICtrl::IsReplied() const {
    const VtUIWindowNPCTalk* window = isShowPopupNPCTalk() ? VtUIMode::WindowPopupNPCTalk().Get() : nullptr;
    return window && window->GetReplyState();
}

// Turns the NPC to the front, since it may have its back to the player after a walk.
void VtNPCAICtrl::FacePlayer() {
    if (VtSkelAnimControl* control = objHandler().SkelAnimControl()) control->SetIsDirFront(true);
}

void VtNPCAICtrl::PlayRandomAnim(const List<Text>& names) {
    // Random::Index needs at least one entry to choose from. A blank name in the list is allowed,
    // and drawing it leaves the current animation alone.
    if (names.empty()) return;
    const Text& name = names[Random::Index(names.size())];
    if (!name.empty()) objHandler().SettingStartAnimInfo(name);
}

glm::vec3 VtNPCAICtrl::TalkBtnPos_UI() const { return VtUtil::CalcWorldToWidget(TalkBtnPos.Get()); }

void VtNPCAICtrl::ShowTalkButton(float delayTime) {
    RemoveTalkButton();
    TalkButtonObj = AddTalkButton(TalkBtnPos_UI());
    if (!TalkButtonObj) return;
    if (VtNPCManager::IsInstancing()) VtNPCManager::Get()->SpawnedTalkBtn = TalkButtonObj;
    if (VtUIProgressTimer* timer = TalkButtonObj->GetBelow<VtUIProgressTimer>()) {
        timer->MaxTime = delayTime;
        timer->StartTimer();
    }
}

Node* VtNPCAICtrl::AddTalkButton(glm::vec3 pos) {
    const Ref<Template> source = VtUtil::ResourcesLoad<Template>(TalkButtonName, eBundleNameType::UI);
    // The button becomes a sibling of this window. Without the window there is no button, and the
    // talk step simply waits until its time is up.
    const VtUIWindow* top = VtUIMode::WindowRoomTop().GetWindow();
    if (!source || !top) return nullptr;
    Node& added = source->Copy(top->GetNode().GetParent());
    added.SetPosition(pos);
    if (VtUIButton* button = added.GetBelow<VtUIButton>()) button->onClick.Add({this, &VtNPCAICtrl::OnTalkButtonClick});
    return &added;
}

void VtNPCAICtrl::RemoveTalkButton() {
    // Clears the member before the node is destroyed, so that a repeated call, as when Despawn is
    // followed by OnDisabled, finds nothing to do.
    const Ref<Node> button = std::exchange(TalkButtonObj, nullptr);
    if (!button) return;
    button->SetActive(false);
    button->Destroy();
}

void VtNPCAICtrl::OnTalkButtonClick() {
    if (VtPanoramaManager::instance && VtPanoramaManager::instance->onPanorama) return;
    if (VtUIMode::Current() == eVtUIMode::Screenshot) return;
    // The step may have changed since the button appeared, and TalkAsk needs one of the kind
    // Talking.
    if (!cAIData || cAIData->Kind() != eVtNPCAItype::Talking) return;
    if (VtUIWindowNPCTalk* window = TakeTalkWindow()) window->TalkAsk(NPCName(), cAIData, TalkBtnPos_UI());
    MakeRoomForQuestion();
    RemoveTalkButton();
    // CheckTalkButtonClick notices this at its next look, up to about a second later. The question
    // is already open by then.
    isTalkButtonClick = true;
}

// Moves the camera if the villager is so near the upper edge of the screen that the question would cover their head.
void VtNPCAICtrl::MakeRoomForQuestion() {
    // A share of the screen's height, measured from the bottom. A button position at 0.7 moves the
    // camera, and one at 0.5 doesn't.
    constexpr float highest = 0.6f;
    CameraCtrl* camera = CameraCtrl::instance.Get();
    if (camera && TalkBtnPos && camera->MainCamera->WorldToViewport(TalkBtnPos->GetPosition()).y > highest)
        camera->MoveTweenToTarget(objHandler().GetNode(), 0.4f);
}

VtUIWindowNPCTalk* VtNPCAICtrl::TakeTalkWindow() {
    // The window is shared between NPCs, so its user is recorded before it is filled.
    // CloseTalkWindow clears the record.
    talkWindowOwner = this;
    return VtUIMode::WindowPopupNPCTalk();
}

// Whether the NPC's question is open, or has just been answered. A tap on the NPC then doesn't restart its AI, since
// that would discard the question or the answer.
bool VtNPCAICtrl::IsAsking() const {
    if (!cAIData || cAIData->Kind() != eVtNPCAItype::Talking || !isShowPopupNPCTalk()) return false;
    return IsReplied() || VtUIMode::WindowPopupNPCTalk().IsShown();
}

void VtNPCAICtrl::CloseTalkWindow() {
    if (!isShowPopupNPCTalk()) return;
    talkWindowOwner = nullptr;
    if (VtUIWindowNPCTalk* window = VtUIMode::WindowPopupNPCTalk().IfShown()) window->Close();
}

// The talk window and the button are part of the UI and not children of the NPC, so they must be
// moved each frame to stay with it.
void VtNPCAICtrl::OnLateFrame() {
    if (VtUIWindowNPCTalk* window = isShowPopupNPCTalk() ? VtUIMode::WindowPopupNPCTalk().IfShown() : nullptr)
        window->SetPosition(TalkBtnPos_UI());
    constexpr glm::vec3 outOfSight{1e4f, 0, 0};  // hides the talk button; deactivating it would stop its timer
    if (TalkButtonObj) TalkButtonObj->SetPosition(AreIconsOutOfPhoto() ? outOfSight : TalkBtnPos_UI());
}

void VtNPCAICtrl::OnClickNPC() {
    // The order decides what a tap means: a quest NPC opens its quest and a summoned one reacts to
    // the touch. Any other NPC may jump to a linked AI step.
    if (isSpwanByQuest) {
        if (VtUIWindowQuestMain* quests = mQuestId != 0 ? VtUIMode::WindowQuestMain().Get() : nullptr)
            quests->SetQuestInfo(mQuestId);
    } else if (isSpwanBySummon) {
        StartSummonNPCAction(Type_SummonNpcActionType::TOUCH, 0);
    } else if (cAIData && !IsAsking()) {
        // The link is read from a different field for a MoveToPoints step than for all other
        // kinds. A link of 0 means that the tap changes nothing.
        const bool isWalk = cAIData->Kind() == eVtNPCAItype::MoveToPoints;
        const int32_t link = isWalk ? cAIData->Move_TouchLinkAIID : cAIData->Totarget_TouchLinkAIID;
        if (link != 0) StartNPCAI(cAIDataGroup.Get(), link);
    }
}

void VtNPCAICtrl::PlayQuestNPCOutAI(Step outAI) {
    // Makes a second call harmless while the NPC is already on its way out. Despawn resets the
    // flag for the controller's next use.
    if (std::exchange(isLeaving, true)) return;
    StopNPCWandering();
    StopNPCAI();
    Start(StartQuestNPCOutAI(std::move(outAI)));
}

// The NPC first steps aside, to a walkable tile or else to FallbackExit. It waits there until the
// quest window is closed, and then walks to the tile of `outAI` and leaves, which lets the next
// quest NPC start.
Routine VtNPCAICtrl::StartQuestNPCOutAI(Step outAI) {
    co_await _Walk(FindWalkableTile(std::nullopt, 0, 20).value_or(FallbackExit));
    co_await Seconds(0.5);
    while (VtUIMode::WindowQuestMain().IsShown()) co_await NextFrame();
    co_await _Walk(outAI->Move_Point_TileCoord());
    DeSpwanSelf(true);
}

// Without `around`, the search begins at the NPC's own tile. Returns null if there is no field or
// the NPC has no figure yet, so callers need a fallback.
std::optional<TileCoord> VtNPCAICtrl::FindWalkableTile(std::optional<TileCoord> around, int32_t minFindSide,
                                                       int32_t maxFindSide) const {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    const VtObjectChar* character = objHandler().mCharObject.Get();
    if (!tiles || !character) return std::nullopt;
    const TileCoord own = character->MyCoord();
    return tiles->GetNearWalkableTileCoord(eVtWalkableKind::CharObject, around.value_or(own), own, minFindSide,
                                           maxFindSide, 0);
}

void VtNPCAICtrl::StartInviteNPCDespawn(Callback<const glm::vec3&> onDespawn) {
    m_onInviteNPCDespwan = std::move(onDespawn);
    // Despawn and OnDisabled cancel this call. Otherwise, if the NPC left sooner, the timer would
    // remove whichever NPC uses the controller next.
    CallLater(InvitedSeconds, [this] { DeSpwanSelf(false); });
}

void VtNPCAICtrl::DeSpwanSelf(bool doNext) {
    const Ref<VtNPCManager> npcs = VtNPCManager::IsInstancing() ? VtNPCManager::Get() : nullptr;
    // Forget must come before Despawn, which wipes the quest data. The result is kept because the
    // next quest NPC starts only after this one is back in the pool.
    const bool wasQuestNPC = npcs && npcs->Forget(*this);
    Despawn();
    if (npcs && wasQuestNPC && doNext) npcs->PlayNextQuestNPCAI();
    if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->UpdateSummonNPCBalloon();
}

// Returns the NPC to the pool. Another NPC will use this controller, so all data of this NPC must be reset.
void VtNPCAICtrl::Despawn() {
    // Moved into a local variable, because OnDisabled clears the member, and the callback is still
    // needed after the NPC has gone back to the pool.
    const Callback<const glm::vec3&> onDespawn = std::exchange(m_onInviteNPCDespwan, nullptr);
    const VtObjectChar* figure = objHandler().mCharObject.Get();
    // Must be read before the handler is reset and pooled. Without a figure, the controller's own
    // node gives the position.
    const glm::vec3 place = (figure ? figure->GetNode() : GetNode()).GetPosition();
    CancelCalls();
    StopNPCAI();
    StopSummonNPCAI();
    isSpwanByQuest = isLeaving = isSpwanBySummon = isOwnFriend = comesQuietly = false;
    mQuestId = StartAIID = 0;
    SummonBaseObjectKey = 0;
    currentActionType = Type_SummonNpcActionType::Max;
    cAIDataGroup = nullptr;
    WanderInfo = nullptr;
    if (ObjectPoolManager::instance) ObjectPoolManager::instance->DespawnNPC(&objHandler());
    // Comes last, when the reset is complete. If the callback spawns an NPC that gets this same
    // controller, nothing here wipes its new data.
    onDespawn(place);
}

void VtNPCAICtrl::OnDisabled() {
    CancelCalls();
    if (cameraOwner == this) LetGoOfCamera();
    // An NPC that is disabled in any way other than Despawn leaves without telling the one who
    // invited it.
    m_onInviteNPCDespwan = nullptr;
    RemoveTalkButton();
}
