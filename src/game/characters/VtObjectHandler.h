// Shows a character in the field, or a character or an object in a window. The handler stores what to show and where.
// It spawns and despawns the visual as needed. An example, with the layout file on the left and C++ on the right:
//
//     object Avatar                              handler->InitCustomObject(look);
//       UIWidget                                 handler->SettingStartAnimInfo(Ref_AnimationLists::hi01);
//       VtUISortingOrderSetting ...
//       VtObjectHandler
//         DisplayType CustomCharWithID
#pragma once

#include "core/scene/VtSortingLayer.h"
#include "game/field/grid/VtFieldDepthTrigger.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/skeletons/ePlayType.h"
#include "generated/enums/eWidgetRectKind.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilItemDisplay.h"

class ICharLook;
class VtFieldObject;
class VtObjectChar;
class VtPlacementObject;
class VtUICharOuterPosBalloon;
class VtUISortingOrderSetting;
class VtUIWindowBalloonDialog;
enum class OtherUserType : int32_t;
enum class OuterSide : int32_t;
enum class Ref_AnimationLists : int32_t;
enum class Type_FriendScriptType : int32_t;

// The kind of object that a handler shows.
enum class VtObjectHandler_eDisplay : int32_t {
    MyChar = 0,
    Friend = 1,  // the player whose home is being visited
    Npc = 2,
    CloneMyChar = 3,       // a preview of the player
    CustomCharWithID = 4,  // shows CustomCharLook; so do RandomTestChar, VisitChar, SquareChar and GuildChar
    FieldObject = 5,
    FarmObject = 6,
    RandomTestChar = 7,
    VisitChar = 8,
    SquareChar = 9,
    Pet = 10,
    GuildChar = 11
};
ENUM_TYPE(VtObjectHandler_eDisplay)

enum class VtObjectHandler_eOption : int32_t {
    UsePool = 1,
    AttachToChild = 2,  // makes the visual a child of the handler's node
    ClippingByWidget = 4,
    UnDefined0 = 8,
    UnDefined1 = 16,
    AlwaysUpdateTransfromRect = 32,
    TransformByUIRect = 64,
    UseColor = 128,
    IgnoreSound = 256,
    IgnoreEffect = 512,
    IgnoreUnregisterMaterialAtDisable = 1024,
    IgnoreDialogIdea = 2048,
    ZValueAutoSetting = 4096
};
ENUM_TYPE(VtObjectHandler_eOption)

class VtObjectHandler : public Component, public VtFieldPreview, public VtUITintable {
    CLASS_TYPE(VtObjectHandler)

public:
    using eDisplay = VtObjectHandler_eDisplay;
    using eOption = VtObjectHandler_eOption;
    // The result of a move, as flags.
    enum eMoveResult : int32_t {
        NoMove = 0,
        WaitForDelay = 1,
        MoveByPath = 2,
        MoveImmediate = 4,  // no path led to the tile, so the character was put on it
        MoveFailed = 8,
        DoAction = 16
    };
    enum class eDialogKind : int32_t { Normal = 0, Visitor = 1, Idea = 2, Emotion = 3 };
    static constexpr float DialogForever = std::numeric_limits<float>::max();

    // Adds a new handler at the front of the list that GetHandlers returns.
    static void Register(VtObjectHandler& handler);
    // Removes the handler from GetHandlers, and despawns its visual.
    static void UnRegister(VtObjectHandler& handler);
    void SetDisplayType(eDisplay display);  // also despawns the visual, and resets ids such as DisplayPetID
    static std::vector<Ref<VtObjectHandler>> GetHandlers(eDisplay displayType);
    // Despite its name, counts the display types that have had a handler.
    static int32_t HandlerCount();
    // The player's and the visited friend's character in the field, or null.
    static Ref<VtObjectHandler> UniqueRoomCharHandler, UniqueRoomFriendHandler;
    static VtObjectHandler* GetUniqueRoomChar(eDisplay displayType);

    // Dresses all characters of a display type again, after the player's clothes or colours have changed.
    static void InitObjectAll(eDisplay displayType);
    static void DespawnAllObject();
    // Called in every frame. Despawns the visuals of handlers that have become inactive.
    static void DespawnProcess();
    // Stops the routines of all handlers, before a field is unloaded.
    static void StopAllRoutinesInDic();
    // Hides the characters of the field while a window covers it.
    static void SetOcclusionByUI(bool occlusion);

    // Spawns the visual that DisplayType selects. If the visual exists already, updates its look and restarts its
    // animation. Does nothing in an inactive handler.
    void SpawnObject();
    void DespawnObject(bool IsSaveObjectId);  // if the id is saved, SpawnObject can show the same object again
    // Despawns the visual and resets the handler's data, so that the pool can lend the handler again.
    void ResetForPool();
    // The next four functions set or update the look. Each returns false for display types that it doesn't support.
    bool InitCustomObject(std::shared_ptr<const ICharLook> look);
    // Updates the character's look. If the look has another character id, spawns a new character.
    bool InitCharObject();
    bool InitPetObject() { return DisplayIsPet() && InitCharObject(); }
    bool UpdateCharColor();
    void SpawnFieldObjectInUI(int32_t itemID, int64_t itemUniqueKey, std::optional<eWidgetRectKind> rectKind = {});
    void SpawnFarmObjectInUI(int32_t farmID, eWidgetRectKind rectKind);
    void SpawnPetObjectInUI(int32_t petID, int32_t petEvolutionLv, eWidgetRectKind rectKind);

    // These implement the interface that item slots use.
    void SpawnFieldObjectInUI(int32_t itemId) override { SpawnFieldObjectInUI(itemId, 0); }
    void DespawnObject() override { DespawnObject(false); }
    bool IsShowingObject() const override { return DepthChecker(); }
    void SetClippingRect(UIRect* rect) override { ClippingRectFirst = rect; }

    // Plays an animation. If the visual isn't spawned yet, the animation starts later, when the visual appears.
    void SettingStartAnimInfo(std::string animName, std::string attachedSkin = {},
                              ePlayType playType = ePlayType::AutoSetting, bool forceAni = false,
                              std::string prevAniName = {});
    void SettingStartAnimInfo(Ref_AnimationLists aniState, std::string attachedSkin = {},
                              ePlayType playType = ePlayType::AutoSetting, bool forceAni = false,
                              std::optional<Ref_AnimationLists> prevAniState = {});
    // Plays the start animation from its beginning.
    void initCharAnimation();

    // The character or object is shown if IsObjectActive is true and no window covers the field (IsOcclusionByUI).
    bool IsObjectActive() const { return mIsObjectActive; }
    void SetIsObjectActive(bool active);
    bool IsOcclusionByUI() const { return mIsOcclusionByUI; }
    void SetIsOcclusionByUI(bool occlusion);

    // The id of the character or object that is shown, or 0.
    int32_t ObjectID();
    // The look of the character that is shown, or null.
    std::shared_ptr<const ICharLook> ObjectLook();
    bool DisplayIsChar() const { return !DisplayIsFieldObject() && !DisplayIsFarmObject(); }
    bool DisplayIsFieldObject() const { return DisplayType == eDisplay::FieldObject; }
    bool DisplayIsFarmObject() const { return DisplayType == eDisplay::FarmObject; }
    bool DisplayIsPet() const { return DisplayType == eDisplay::Pet; }
    // Whether this is another player in the square or the guild hall.
    bool DisplayIsChannelPlayer() const {
        return DisplayType == eDisplay::SquareChar || DisplayType == eDisplay::GuildChar;
    }
    bool HasOption(eOption option) const { return int32_t(SpawnOption) & int32_t(option); }
    bool IsLayerUI() const;
    bool IsLayerUICommon() const;
    // DepthChecker returns the character or field object that is shown. Both functions may return null.
    VtFieldDepthTrigger* DepthChecker() const;
    VtSkelAnimControl* SkelAnimControl() const;

    // Copies the handler's position, rotation and scale to the visual. A visual that is the handler's child follows the
    // handler anyway.
    void UpdateObjectTransform();
    void UpdateTransformByWidgetRect();  // fits the visual to TransformRect if the option TransformByUIRect is set
    void SetEnable_RendererClippingByWidget(bool enable);
    // Gives the visual's parts consecutive sorting orders. Stores the next free order in SortingOrder.
    void SettingSortingOrder(const std::string& sortinglayerName, int32_t sortingOrder);
    void SettingSortingOrderOnlyValue(const std::string& sortinglayerName, int32_t sortingOrder);
    void ReSettingSortingOrder(bool isUpdateRenderer);
    Node* GetUpdateRendererTarget() const;
    bool IsUseColor() const override { return HasOption(eOption::UseColor); }
    void SettingVisibleColor(const Color& newVisibleColor) override;
    // The distance in z between handlers that have the option ZValueAutoSetting. If the distance is negative, these
    // handlers get different sorting orders instead.
    static inline float ZValueAutoSettingGap = -1;

    // Walks to a tile, and then does the action `actionCtrl`, if there is one. A call with waitSeconds starts the walk
    // later, and cancels earlier calls that are still waiting.
    eMoveResult Move(TileCoord targetCoord, VtFieldActionCtrl* actionCtrl = nullptr, float waitSeconds = 0);
    // Walks to a tile where a pet can be tamed. Calls `action` when the taming begins.
    eMoveResult MoveAndComplete(TileCoord targetCoord, Callback<> action, VtFieldActionCtrl* actionCtrl,
                                float waitSeconds = 0);
    // Walks the last path again from its start.
    void LastMovePlay();
    // Goes to the nearest free tile beside an object.
    void MoveToFieldObject(VtPlacementObject* placementObject, bool instant);
    // Lets an NPC walk or jump to a tile. Run this with the handler's Start, so that StopMoveNPC can stop the routine.
    Routine MoveNPC(TileCoord targetCoord, bool isDirectMove);
    void StopMoveNPC();
    // Stops a walking character where it is.
    void StopMove();
    // Call this before you put the player's character on a tile. Other players then see the character walk to the tile.
    void ShowWalkToOthers(TileCoord target) const;
    // Whether this character can walk on a tile.
    bool CanStandOn(TileCoord coord) const;
    // Finds the walkable tiles beside an object, and returns the one nearest to this character.
    std::optional<TileCoord> FindTileBeside(VtPlacementObject& object) const;
    TileCoord LastMoveTargetCoord() const { return mLastMoveTargetCoord; }
    void SetLastMoveTargetCoord(TileCoord coord);

    // Put the character at an object and start an animation. Return false if there is no field or no character. If
    // mirrorActionHandler isn't null, it is the visited friend, who does the same beside the player.
    bool MoveToActionPos(const Node& NpcObject, const std::string& aniStateName, std::optional<glm::vec3> actionPos,
                         const std::string& sortinglayerName, int32_t sortingorder, bool forceAni,
                         const std::string& attachedSkin);
    bool FarmingAction(VtPlacementObject& placementObject, const std::string& aniStateName, bool useActionPos,
                       glm::vec3 actionPos, bool forceAni, const std::string& attachedSkin,
                       VtObjectHandler* mirrorActionHandler);
    bool FoodAction(VtPlacementObject& placementObject, const std::string& aniStateName, bool forceAni,
                    const std::string& attachedSkin, VtObjectHandler* mirrorActionHandler);

    // The seat, bed or door that the character uses, or null. The setter also updates the seat's AttachedHandler.
    VtFieldActionCtrl* DoAttachTargetCtrl() const { return mWeakActionCtrl.Get(); }
    void SetDoAttachTargetCtrl(VtFieldActionCtrl* actionCtrl);
    void Attach(VtFieldActionCtrl* actionCtrl);
    // Leaves the seat or bed for a tile beside it.
    void GetUp();
    // Puts an arriving character at one of the field's three exits: for hosts, for guests or for NPCs.
    void SetRoomOut(VtFieldActionCtrl::eActionType actionType);
    // Handles a tap: opens the menu of another player, or the care window of the player's own pet.
    void ObjectClick();

    // The name and the title over the character's head.
    bool IsDrawTitle() const;
    void ShowTitle();
    void HideTitle(bool instant);
    void SetActiveTitle(bool activeTitle) { activeTitle ? ShowTitle() : HideTitle(false); }
    // Shows or hides the names of the player, the visited friend and the visitors.
    static void SetActiveTitleAll(bool activeTitle);
    void SetTitle(const Text& charName, const Text& title, const Color& NameColor = Color(1));
    Color GetNickNameColor() const;

    // Says a line for some seconds. Text that a player wrote must first be escaped with VtUtil::AsWritten.
    void SetDialogText(eDialogKind kind, const std::string& dialogText, float dialogDuration, Callback<> onClick = {});
    // Shows an icon until the character's animation changes.
    void SetDialogEmotion(eDialogKind kind, const std::string& IconName);
    void SetHideDialogEmotion();
    // Closes the whole speech balloon, including the name.
    void SetHideBallonDialog(bool instant);
    // Says one of the visited friend's lines.
    void ShowFriendScript(Type_FriendScriptType scriptType);

    // The marker at the screen's edge that points to a character outside the view.
    bool IsDrawOuterBalloon() const;
    void SpawnOuterBallon(const Text& ProfileUrl, OtherUserType otherUserType);
    void HideOuterBallon();
    void DestroyOuterBallon();
    OuterSide CheckOutOfCamera() const;

    // Replaces the character's buff effects with the effects of these items. If there are no items, the pets' effects
    // are used.
    void UpdateEffectBuff(const List<int32_t>& itemIDList, const List<int32_t>& effectPetID);
    void StartEffectBuff(int32_t itemId);
    bool AddEffectBuffFromPet(int32_t petID, const std::string& buffEffName);

    // Called by the character or object that the handler shows.
    void OnAniStateChanged(const std::string& prevStateName, const std::string& newStateName);
    void OnSkelAnimEvent(eSkelAnimEvent animEvent, const std::string& prevStateName, const std::string& nextStateName);
    void OnFieldDepthTriggerStatusChanged(VtFieldDepthTrigger::eStatus prevStatus,
                                          VtFieldDepthTrigger::eStatus newStatus);

    // Set in the layout or the template file that contains the handler.
    eDisplay DisplayType = eDisplay::CloneMyChar;  // change it only through SetDisplayType
    int32_t DisplayNpcID = 0, DisplayFieldObjectID = 0, DisplayFarmObjectID = 0;
    int32_t DisplayPetID = 0, DisplayPetEvolutionLv = 0;
    eOption SpawnOption = eOption(int32_t(eOption::UsePool) | int32_t(eOption::AttachToChild));
    Ref<UIRect> ClippingRectFirst, ClippingRectSecond;
    glm::vec2 ClippingFirstSoftness{0}, ClippingSecondSoftness{0};
    Ref<UIRect> TransformRect;  // the widget into which the shown object is fitted
    eWidgetRectKind TargetWidgetRectKind = eWidgetRectKind::Small;
    Color VisibleColor{1};
    bool SpawnAtActive = true, DespawnAtInActive = true;
    bool IsUniqueRoomChar = false;  // true for two avatars on the field: the player's and the visited friend's
    bool StartDirIsLeft = true, StartDirIsFront = true;
    std::string StartAniState = "stand01", StartAttachedSkin;
    std::string SortingLayerName = VtSortingLayer::Default;
    int32_t SortingOrder = 0;
    bool ApplyMyLossyScale = false;  // makes the figure look left if the node's x scale is positive, otherwise right

    Ref<Node> TitleTransform;  // if the skeleton has no balloon anchor, the speech balloon is 4 units above this node

    // For a character with a custom look.
    Text CustomChar_NickName, CustomChar_ProfileUrl, CustomChar_Title;
    Color CustomChar_NameColor{1};  // the name's colour in the square and the guild hall
    std::shared_ptr<const ICharLook> CustomCharLook;

    Event<VtObjectHandler&> OnMoveStart, OnMoveComplete;  // the start and the end of a walk along a path
    Event<TileCoord> OnMoveDirectly;                      // the character was put on a tile
    Event<TileCoord> OnLastMoveTargetCoordChanged;
    Callback<> m_onActionArrivedTargetCoord;  // see MoveAndComplete
    TileCoord LastMoveStartCoord;

    // The open speech balloon, and the marker at the screen's edge, which is hidden while the character is in view.
    // Both can be null.
    Ref<VtUIWindowBalloonDialog> BalloonDialog;
    Ref<VtUICharOuterPosBalloon> OuterBallon;

    // The visual is a character or an object: at most one of these two is set.
    Ref<VtObjectChar> mCharObject;
    Ref<VtFieldObject> mFieldObject;
    int64_t FieldObjectUniqueKey = 0;
    int32_t ItemId_IndicatorCheck = 0;  // the id of the item or recipe that the handler's slot shows; never read

private:
    enum class eAnimSettingState { None, WaitSpawn, SettingComplete };
    // An item whose effects repeat.
    struct EffectBuff {
        int32_t ItemId;
        float Interval;
        double StartTime;
    };

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnLateFrame() override { UpdateBalloonDialog(); }
    void OnDisabled() override;
    void OnDestroyed() override;

    bool DisplayIsCustom() const;
    bool IsCharObjectOf(const ICharLook& look) const;
    // These two functions return whether they have replaced the visual.
    bool SpawnCharObject(const ICharLook& look);
    bool SpawnFieldObject();
    void StartCharObject(const ICharLook& look);
    void StartFieldObject();
    void PresentObject(bool isUpdateRenderer);
    void ApplyStartAnimInfo();
    void ApplyObjectActive();
    void ForgetGesture();
    void ApplyClipping();
    static void UpdateZValueAutoSetting();

    eMoveResult Invoke_Move_Param(TileCoord targetCoord, VtFieldActionCtrl* actionCtrl);
    bool LeaveAttachTarget();
    bool StartPathMove(TileCoord targetCoord, VtFieldActionCtrl* actionCtrl);
    eMoveResult MoveWithoutPath(TileCoord targetCoord, bool isWalkable, VtFieldActionCtrl* actionCtrl);
    void StartFarming(VtPlacementObject& object, glm::vec3 position);
    // Whether the current field is the square or the guild hall, which several players share.
    static bool IsInSharedField();
    bool IsMyRoomChar() const { return UniqueRoomCharHandler == this; }

    // Creates a BalloonDialog if there is none, or if the current one doesn't fit this kind of dialog. Returns false if
    // this fails.
    bool PrepareBalloonDialog(eDialogKind kind);
    void UpdateBalloonDialog();
    void OnDialogEmotionHide(const std::string& prevStateName, const std::string& newStateName);
    void CheckOuterBallon();

    // Attaches an item's effects, and returns the seconds after which they repeat, or 0 if they don't. Null on failure.
    std::optional<float> AddEffectBuff(int32_t itemId, bool isRepeat);
    void OnSpawnEffectBuff();
    void UpdateIntervalEffectBuff();

    bool IsRegistered = false;
    std::shared_ptr<const ICharLook> NpcLook;
    bool mIsObjectActive = true, mIsOcclusionByUI = false;
    Ref<VtUISortingOrderSetting> MySortingOrderSetting;

    std::string templateAniState;
    int32_t givenSortingOrder = 0, runningSortingOrder = 0;  // the figure's first sorting order, and the next free one

    TileCoord mLastMoveTargetCoord;
    Ref<VtFieldActionCtrl> mWeakActionCtrl;
    Text LastSettingName, LastSettingTitle;  // shown again if the speech balloon is replaced

    std::vector<int32_t> m_EffectBuffItemIDList, m_PetEffectBuffList;  // items and pets whose effects are shown
    std::vector<EffectBuff> m_IntervalEffectBuffList;
    List<int32_t> m_SpawnEffectBuffItemIDList, m_SpawnEffectPetIDList;  // effects to start when the character appears

    // Set by the latest call of SettingStartAnimInfo.
    eAnimSettingState Setting_State = eAnimSettingState::None;
    std::string Setting_AniName, Setting_AttachedSkinName, Setting_PrevAniName;
    ePlayType Setting_PlayType = ePlayType::AutoSetting;
    bool Setting_ForceAni = false;

    // The handlers of each kind. Entries can be null, because a handler that was never active isn't removed when it is
    // destroyed.
    static std::map<eDisplay, std::vector<Ref<VtObjectHandler>>> HandlerDic;
    static inline bool IsDirtyDespawnProcess = false;  // whether a handler was disabled after the last DespawnProcess
    static std::vector<Ref<VtObjectHandler>> ZValueAutoSettingList;
    static inline bool IsModified_ZValueAutoSettingList = false;
    static std::vector<Ref<VtObjectHandler>> GetAllHandlers();
};
