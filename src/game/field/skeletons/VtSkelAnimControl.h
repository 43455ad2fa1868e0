// Animates the front and the back skeleton of a character, pet or field object. Either skeleton may be missing. The
// control plays the named states of the table AnimationLists with their successors and random variations. It also turns
// and dresses the figure, and plays the effects and sounds of its animation events. It is no component, so the owner
// calls OnOwnerEnabled, OnSpawned and so on.
#pragma once

#include <list>

#include "core/scene/VtSortingLayer.h"
#include "engine/skeleton/Event.h"
#include "game/field/skeletons/ePlayType.h"
#include "game/field/skeletons/ISkelAnimOwner.h"
#include "game/field/skeletons/SkeletonAnimation.h"
#include "game/field/skeletons/VtSkelEffectInfo.h"

class ICharLook;
class SoundSource;
enum class Ref_AnimationLists : int32_t;

class VtSkelAnimControl final : public Object {
public:
    ~VtSkelAnimControl() override;

    using ePlayType = ::ePlayType;
    using eSkelAnimEvent = ::eSkelAnimEvent;
    using eParts = SkeletonRenderer::eParts;
    using eEventType = VtSkel::Event::eEventType;
    enum class eHaveAniResult : int32_t { None = 0, Front = 1, Back = 2, Both = 3 };
    static constexpr float DIR_CHANGE_MIN_DISTANCE = 0.2f;

    // The owner must outlive the control. Either skeleton may be null. `front` and `back` must be Refs that the owner's
    // template has set. Other Refs become null when the owner returns to a pool.
    void InitAnimControl(ISkelAnimOwner& ownerAnim, Ref<SkeletonAnimation> front, Ref<SkeletonAnimation> back);
    // The skeleton that is shown, or null.
    SkeletonAnimation* CurrentSkeleton() const;
    SkeletonAnimation* GetSkelFront() const { return SkelFront.Get(); }

    // The owner calls these functions when it is created, enabled, spawned and so on.
    void OnOwnerCreated() {}
    void OnOwnerEnabled();
    void OnSpawned();
    void OnOwnerDisabled();
    void OnDespawned();
    void OnOwnerDestroyed();

    // Plays a state, or "stand01" if no skeleton has the state. Poses the first frame at once.
    //   initAniRoutine          calls StopAnimationRoutine, whatever `playType` is
    //   force                   restarts the state if it is the current one
    //   customPrevAniStateName  counts as the previous state when the next state is chosen
    //   allowLateUpdate         also builds the mesh at once
    void SetAniState(std::string aniStateName, ePlayType playType, bool initAniRoutine, bool force,
                     std::string customPrevAniStateName = {}, bool allowLateUpdate = true);
    void SetAniState(Ref_AnimationLists aniState, ePlayType playType, bool initAniRoutine, bool force,
                     std::optional<Ref_AnimationLists> customPrevAniState = {}, bool allowLateUpdate = true);
    // Play a state, and then nextAniStateName or the state's default successor.
    Routine SetAniStateWaitComplete(std::string aniStateName);
    Routine SetAniStateWaitComplete(std::string aniStateName, std::string nextAniStateName, bool initAniRoutine);
    // Stops the random variations and the wait for the next state.
    void StopAnimationRoutine();
    void SetLoop(bool isloop);
    void SetPause(bool pause);
    // Sets the speed of the present state; the next state has its own speed again.
    void SetSpeed(float speed);
    // Call this when the figure has been put somewhere else, or has just appeared. Animations that start in this frame
    // then don't blend with the figure's old pose.
    void DropPose();
    void SetAnimationNameForEditor(std::string_view animationName) {}

    const std::string& CurrentAniStateName() const { return m_CurrentAniStateName; }
    // Whether a state has completed since it was last set. True for a state that was never set.
    bool IsAniStateComplete(const std::string& aniStateName) const;
    // Whether the current state is `stateName` or a random variation of it.
    bool IsMatchingOrRandomAnimation(const std::string& stateName) const;
    bool IsMatchingOrRandomAnimation(Ref_AnimationLists state) const;
    eHaveAniResult HaveAniResult(std::string_view aniName) const;
    // The longer of the animation's durations on the front and the back skeleton. 0 if neither has the animation.
    float GetDuration(std::string_view aniName) const;

    // Whether the figure faces left, as its art does. If it faces right, it is mirrored.
    bool IsDirLeft() const { return m_IsDirLeft; }
    void SetIsDirLeft(bool isLeft);
    // Whether the front of the figure is shown. Always true if there is no skeleton for the back.
    bool IsDirFront() const { return m_IsDirFront; }
    void SetIsDirFront(bool isFront);
    // Turns the figure in the direction `dir`: left or right by x, front or back by y. Ignores an x or y close to 0.
    void SetDir(glm::vec2 dir);
    void SetLocalScaleByLossyScale(glm::vec3 lossyScale);
    glm::vec3 GetAnimOwnerLossyScale() const;
    // Chooses between the skins whose names end in "_left" and "_right", according to the direction.
    void ChangeSkinByDir(bool isDirLeft);
    static void ApplySkeletonDirSkin(SkeletonAnimation& skeleton, bool isDirLeft);
    static std::string GetDirSkinName(std::string_view skinName, bool isDirLeft);

    // Sets a character's skins and dyes, or a pet's skins. A hidden skeleton takes them when it is next shown.
    void SetLook(const ICharLook& look);
    // Gives a character's skins and dyes to a skeleton that isn't active yet.
    static void Dress(SkeletonAnimation& skeleton, const ICharLook& look);
    void SetLookColor(const ICharLook& look);
    void SetPartsSkin(eParts partsEnum, std::string_view skinName, bool reset);
    // Calls SetPartsSkin with reset = true. Ignores eParts::attached while nothing is attached.
    void SetAnimationPartsSkin(eParts partsEnum, std::string_view skinName);
    // Chooses the skin of the attached part, such as a tool, for one animation state. An empty skin name removes the
    // choice.
    void SetAttachedSkinAtAniState(const std::string& stateName, std::string attachedSkinName);
    void SetAttachedSkinAtAniState(Ref_AnimationLists state, std::string attachedSkinName);
    void ClearAttachedSkinAtAniState() { AniStateToAttachedSkin.clear(); }

    // These functions act on both skeletons, front and back.
    void SetToSetupPose();
    void SetBonesToSetupPose();
    void ResetSkeleton();
    void SkeletonMeshRefresh();
    void SetTintColor(const Color& tintColor);
    void SetMaterialNull_Is_DrawSkip(bool isDrawSkip);
    void SetSpawnType(eVtSpawnType spawnType);
    void InitSkelMeshCashingInfo();

    // Listeners for a type of animation event. They are called before the control itself acts on the event.
    void AddEventAction(eEventType eventType, Callback<const VtSkel::Event&> listener);
    void ClearEventAction(eEventType eventType) { AniEventActionDic.erase(eventType); }
    void ClearEventAction() { AniEventActionDic.clear(); }

    // Adds an effect, unless GetEffectInfo already finds it. attachType holds flags of VtSkel::Event::eAttachType.
    void AddEffect(const std::string& templateName, const std::string& uniqueKey, int32_t attachType,
                   const std::string& attachTargetName, VtSkelEffectInfo::eKind kind);
    // Adds an effect that stays until DespawnAllEffect(buffKind). An empty attachTargetName means the bone "root".
    void AddBuffEffectInfo(const std::string& templateName, const std::string& attachTargetName, bool useFollow,
                           bool useRot, VtSkelEffectInfo::eKind buffKind = VtSkelEffectInfo::Buff);
    // Replaces the skins' effects with `skinEffectInfos`. Does nothing if the list is the same as last time.
    void ApplySkinEffectInfos(const std::vector<VtSkinEffectInfo>& skinEffectInfos);
    // Returns the record of a running effect, or null. Only effects that loop or follow the figure have a record.
    VtSkelEffectInfo* GetEffectInfo(std::string_view templateName, std::string_view uniqueKey);
    void RemoveEffectInfo(std::string_view templateName, std::string_view uniqueKey);
    void DespawnAllEffect(int32_t kinds);
    void ShowAllEffect(bool isShow);
    // Forgets the effects without despawning them.
    void DestroyEffectDatas() { EffectDatas.clear(); }
    // While effects follow the figure, the owner calls UpdateEffectTransform in every frame. When the figure has
    // flipped, the owner calls UpdateEffectMirror.
    void UpdateEffectTransform();
    bool HasFollowingEffects() const;
    void UpdateEffectMirror();

    // These functions get a position and a rotation in the world. They return false if there is no such bone or slot.
    bool GetEffectTransform(std::string_view attachTargetName, int32_t attachType, glm::vec3& pos,
                            glm::quat& rot) const;
    bool GetBoneTransform(std::string_view boneName, glm::vec3& pos, glm::quat& rot) const;
    bool GetSlotTransform(std::string_view slotName, glm::vec3& pos, glm::quat& rot) const;

    // Change the current looping effects, and those that follow the figure. The sorting order also applies to all later
    // effects.
    void SetSpriteDepth(std::string_view sortinglayerName, int32_t backDepth, int32_t frontDepth);
    void SetSpriteZPos(std::string_view sortinglayerName, int32_t sortingOrder, glm::vec3 zPos);
    void SetLayerRecursively(int layer);

    // Stop the sounds that animation events have started: one of them, or all.
    void StopSoundSource(const std::string& soundName);
    void DespawnAllSound();

    // Fires just before the animation state changes, with the names of the old and the new state.
    Event<const std::string&, const std::string&> OnAniStateChanged;
    Event<> OnAniComplete;  // whenever an animation has played to its end
    Event<> OnEffectAdded;  // fires for looping effects and for effects that follow the figure

    bool IsUseDirSkinName = false;
    bool IsIgnoreUnregisterMaterialAtDisable = false;  // a disabled figure keeps its texture pages loaded
    bool ignoreSound = false, ignoreEffect = false;    // ignore the sounds or effects of animation events
    bool hasSeat = false;                              // the figure has sat down on a chair in the tutorial
    RoutineHandle RandomAnimation_Routine, WaitComplete_Routine;

private:
    struct WaitingState {
        std::string aniStateName;
        ePlayType playType;
        bool force;
    };
    // What follows an animation state: random variations of it, or the next state.
    struct FollowUp {
        bool isRandom;
        std::string prevAniStateName, aniStateName;
    };

    // Visits the front skeleton first.
    template <class Visit>
    void ForEachSkeleton(Visit visit) const {
        if (SkelFront) visit(*SkelFront);
        if (SkelBack) visit(*SkelBack);
    }
    bool IsOwnerActive() const;
    bool IsAllowWait() const { return SkelAnimOwner && SkelAnimOwner->IsAllowWaitState(); }
    void ReleasePages();
    void ForgetEffectsAndRequests();

    void NoteTutorialSeat();
    void ApplyAttachedSkin(const std::string& aniStateName);
    void PoseFirstFrame(bool buildMesh);
    void StartRoutine(RoutineHandle& handle, Routine routine);
    void StartFollowUp();
    Routine _WaitComplete(std::string prevAniStateName, std::string aniStateName);
    Routine _RandomAnimation(std::string aniStateName);
    Routine _UntilComplete(std::string aniStateName);
    void GoOnTo(const std::string& nextAniStateName, bool initAniRoutine, std::string completedStateName);

    void ShowSkeleton(SkeletonAnimation* skeleton, bool isShown);
    void SetPetLook(const ICharLook& look);

    void OnResetBefore(SkeletonAnimation& skeleton, VtSkel::AnimationState* state);
    void OnResetAfter(SkeletonAnimation& skeleton, VtSkel::AnimationState* state);
    void OnChangeSkinEffects(SkeletonRenderer& skeleton, const std::vector<VtSkinEffectInfo>& skinEffectInfos);
    void OnAnimationStartOrEnd(VtSkel::AnimationState& state, int trackIndex);
    void OnAnimationComplete(VtSkel::AnimationState& state, int trackIndex, int loopCount);
    void ExecuteEventAction(VtSkel::AnimationState& state, int trackIndex, const VtSkel::Event& e);
    void PlayEventSound(const VtSkel::Event& e);

    VtSkelEffectInfo* FindEffectRecord(std::string_view templateName, std::string_view uniqueKey);
    bool WantsMirrorVariant(const std::string& templateName) const;
    int32_t GetEffectOrder(int32_t attachType) const;
    // Searches the shown skeleton first, then SkelFront and SkelBack.
    template <class Locate>
    bool GetTargetTransform(Locate locate, glm::vec3& pos, glm::quat& rot) const;

    ISkelAnimOwner* SkelAnimOwner = nullptr;
    Ref<SkeletonAnimation> SkelFront, SkelBack;
    bool m_IsDirLeft = true, m_IsDirFront = true;
    int64_t poseDroppedAt = -1;  // the frame of the last DropPose

    std::string m_CurrentAniStateName = "Max";
    std::unordered_map<std::string, bool> AniStateCompleteDic;
    std::unordered_map<std::string, std::string> AniStateToAttachedSkin;
    std::string CurrentAttachedSkin;
    std::shared_ptr<Operation> nextComplete;  // finishes when the next animation completes; null if no routine waits
    std::optional<FollowUp> followUp;         // what comes after the current state
    int routineDepth = 0;                     // how many StartRoutine calls are nested

    // Requests that came while the owner was inactive.
    std::optional<WaitingState> WaitAniState;
    std::optional<bool> WaitSetLoop, WaitSetPause;

    std::map<eEventType, Event<const VtSkel::Event&>> AniEventActionDic;
    std::map<std::string, Ref<SoundSource>> SoundDic;  // a source is null after its sound has ended
    std::list<VtSkelEffectInfo> EffectDatas;
    bool IsDirtyEffectDatas = false;
    // One-shot effects of a figure in a window. When the figure is disabled, those that are still running are
    // despawned.
    std::vector<Ref<VtEffectControl>> effectsInWindow;
    std::vector<int64_t> LastApplySkinEffectsUniqueKeys;
    glm::vec3 lastOwnerPosition{0};
    std::string EffectSortingLayerName = VtSortingLayer::Field;
    int32_t EffectSortingOrderFront = 5, EffectSortingOrderBack = 5;
    static inline int64_t BuffTypeUniqueKey = 17000;
};
