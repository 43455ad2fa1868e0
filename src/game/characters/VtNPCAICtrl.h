// Makes an NPC act. A visitor or a quest giver follows the steps of its VtNPCAIDataGroup. A summoned NPC wanders, chats
// and reacts. The server takes no part in this.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"
#include "generated/enums/eVtNPCAItype.h"
#include "generated/enums/Type_SummonNpcActionType.h"

class CameraCtrl;
class VtNPCAIDataGroup;
class VtObjectHandler;
class VtSkelAnimWanderInfo;
class VtUIWindowNPCTalk;
struct VtNPCAIData;

class VtNPCAICtrl final : public Component {
    CLASS_TYPE(VtNPCAICtrl)

public:
    using Step = std::shared_ptr<const VtNPCAIData>;

    VtObjectHandler& objHandler() const;  // on the same node
    // The NPC's name in the player's language. Empty for an unknown NPC.
    std::string NPCName() const;

    // Stops what the NPC is doing, and runs the group's steps, beginning with startAIId. The NPC despawns after the
    // last step.
    void StartNPCAI(VtNPCAIDataGroup* group, int32_t startAIId);
    // Stops the NPC where it is, and removes its talk window and talk button.
    void StopNPCAI();
    bool isStart() const { return AI_Coroutine.IsRunning(); }
    void OnClickNPC();
    void OnTalkButtonClick();
    // Call this at each touch, so that the camera stops following an NPC.
    // Returns true if the game must ignore the touch, because the camera is still moving.
    static bool EndLook(bool isOnField);
    // Waits until the figure stands on the tile or is gone.
    Routine WaitForMoveToPoint(TileCoord coord);
    // Waits until the quest window has closed, walks to the step's tile, and despawns.
    void PlayQuestNPCOutAI(Step outAI);
    bool IsLeaving() const { return isLeaving; }
    // Despawns the NPC after five seconds. The callback gets the NPC's last position.
    void StartInviteNPCDespawn(Callback<const glm::vec3&> onDespawn);

    // Makes a summoned NPC say something and play an animation. For some actions, the NPC comes to the avatar first.
    // The routine ends when the NPC begins to speak. An NPC that is saying goodbye ignores new actions.
    RoutineHandle StartSummonNPCAction(Type_SummonNpcActionType actionType, float delay);
    // Walks to a tile near the given one, and wanders on from there.
    void Follow(TileCoord coord);
    // Ends the action: the NPC wanders again, or despawns after its goodbye.
    void OnAnimationComplete();
    // Makes the NPC say something after 10 to 20 seconds. Each call cancels the previous one.
    void StartRandomAction();
    // Shows or hides a summoned NPC. When hidden, it drops its action; when shown again, it wanders.
    void SetSummonNPCActive(bool active);
    void StopSummonNPCAI();
    void StartNPCWandering();
    void StopNPCWandering();
    bool IsDismissed() const { return currentActionType == Type_SummonNpcActionType::BYE; }

    // Removes the NPC from VtNPCManager's lists and despawns it. If this was a quest NPC and doNext is set, the next
    // quest NPC starts to act.
    void DeSpwanSelf(bool doNext);
    // Returns the NPC to the pool.
    void Despawn();
    void DeSpwanSelf_Tutorial() { Despawn(); }

    // Set in the NPC's template file.
    Ref<Node> TalkBtnPos;  // over the head, for the talk button and the talk window

    // Set by the manager.
    bool isSpwanByQuest = false;
    int32_t mQuestId = 0, StartAIID = 0;
    // If true, the camera doesn't turn to this NPC, because the player is busy or has just come home.
    bool comesQuietly = false;
    Ref<VtNPCAIDataGroup> cAIDataGroup;
    bool isSpwanBySummon = false, isOwnFriend = false;
    int64_t SummonBaseObjectKey = 0;  // the client key of the placed object that summoned the NPC

    Type_SummonNpcActionType currentActionType = Type_SummonNpcActionType::Max;
    Ref<VtSkelAnimWanderInfo> WanderInfo;  // null until the NPC first wanders

private:
    void OnLateFrame() override;
    void OnDisabled() override;

    Routine PlayNPCAI(int32_t startAIId);
    Routine _MoveToTarget(Step step);
    Routine _Talk(Step step);
    // Waits until the player taps the talk button, but at most `delay` seconds.
    Routine CheckTalkButtonClick(float delay);
    // Waits until the player answers the question, but at most `delay` seconds.
    Routine CheckReplyTalk(float delay);
    bool IsReplied() const;
    Routine _WalkAndArrive(Step step, TileCoord coord);
    Routine _Walk(TileCoord coord);
    Routine StartQuestNPCOutAI(Step outAI);
    Routine WaitForPlayer();
    void ApplyCamera(const VtNPCAIData& step);
    void LookBack(CameraCtrl& camera);
    static void LetGoOfCamera();
    void FacePlayer();
    void PlayRandomAnim(const List<Text>& names);

    glm::vec3 TalkBtnPos_UI() const;
    void ShowTalkButton(float delayTime);
    Node* AddTalkButton(glm::vec3 pos);
    void RemoveTalkButton();
    void MakeRoomForQuestion();
    // The talk window belongs to the NPC that opened it last.
    VtUIWindowNPCTalk* TakeTalkWindow();
    bool isShowPopupNPCTalk() const { return talkWindowOwner == this; }
    bool IsAsking() const;
    void CloseTalkWindow();

    Routine SetSummonNPCAction(Type_SummonNpcActionType actionType, float delay);
    Routine PlayRandomAction();
    void OnAniStateChanged(const std::string& prevStateName, const std::string& newStateName);
    void OnAniComplete();
    Routine _FinishAction();
    Routine _Follow(TileCoord coord);
    void ReleaseCamera();
    void StopListening();
    // Finds a walkable tile near `around`, or near the NPC if `around` is empty. The distance is between minFindSide
    // and maxFindSide tiles.
    std::optional<TileCoord> FindWalkableTile(std::optional<TileCoord> around, int32_t minFindSide,
                                              int32_t maxFindSide) const;

    static inline Ref<VtNPCAICtrl> talkWindowOwner, cameraOwner;
    static inline glm::vec2 viewBefore{0};  // where the camera was before it turned to cameraOwner

    Step cAIData;  // the step that runs
    int32_t nextAIID = 0;
    RoutineHandle AI_Coroutine, chatter;
    bool isLeaving = false;  // a quest NPC on its way out
    Ref<Node> TalkButtonObj;
    bool isTalkButtonClick = false;
    Callback<const glm::vec3&> m_onInviteNPCDespwan;
};
