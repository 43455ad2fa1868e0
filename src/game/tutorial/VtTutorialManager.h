// Starts the tutorials, and runs their steps. While a tutorial runs, the manager locks all input that the current step
// doesn't need, and the rest of the game reports the player's actions to the manager. After a restart of the game, the
// manager continues from the last save point.
//
// A tutorial is a list of steps (VtTutorialData), which runs as a task group. Several tutorials form a base tutorial,
// which starts when a scene or a window opens. The steps of tutorial 300 have the ids 301, 302 and so on.
//
// The template "Prefabs/TutorialManager" holds the tutorials, their start conditions and the guides' templates.
#pragma once

#include "data/store/Row.h"
#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"
#include "game/tutorial/TutorialOpenCondition.h"
#include "generated/data/fwd.h"
#include "generated/enums/TCompleteType.h"
#include "generated/enums/TDragGuideUIType.h"
#include "ui/window/VtUIWindow.h"

class Button;
class Template;
class VtNPCAICtrl;
class VtTask_Base;
class VtTask_TutorialStep;
class VtTaskGroup;
class VtTutorialData;
enum class Ref_CmdResult : int32_t;
enum class TArrowType : int32_t;
struct SaveTutorialRes;

class VtTutorialManager final : public Component {
    CLASS_TYPE(VtTutorialManager)

public:
    static constexpr int32_t MainTutorialBaseID = 1;  // played in the home after the prologue
    static constexpr std::string_view HomeScene = "MainRoom";

    // Returns the manager, and creates it on the first call. Returns null if the content isn't loaded yet, if the
    // manager's template is missing, or if the game is quitting.
    static VtTutorialManager* GET();
    static bool IsInstancing() { return bool(m_instance); }
    // The manager while a tutorial runs, otherwise null.
    static VtTutorialManager* Running();

    // Loads the tutorials, texts and conditions.
    bool Init();
    // Called when play starts. Continues from the last save point, or starts the tutorial of the current scene.
    void InitTutorial();
    // Ends the running tutorial and unlocks the input. Afterwards InitTutorial can start a tutorial again.
    void ResetByReconnect();

    // Starts the tutorial that waits for a window of this type.
    void CheckTutorial_OpenUI(const std::string& windowType);

    // Report the player's actions to the current step of the tutorial, if one is running.
    void CheckTutorial_ButtonClick(const std::string& name);
    void CheckTutorialItemBuy(int32_t itemId);
    void CheckTutorialItemSell(int32_t itemId);
    void CheckTutorialItemFarming(int32_t farmId);
    void CheckTutorialItemHarvestOne(int32_t farmId);
    void CheckTutorialItemHarvestNow(int32_t itemId);
    void SetResStatus(const Type& resType, Ref_CmdResult result);

    void StartBase(int32_t baseId);
    // Runs the tutorial PlayTutorialID from the step PlayTutorialStepID on.
    void PlayTutorialTask();
    // Starts the tutorial at this step, even if earlier steps are still running. Returns false if the step is missing.
    bool PlayNextStep(int32_t stepId);
    // Runs only the step at the first save point after `savePointId`. If there is none, runs the step at `savePointId`.
    void SaveFinishSavePoint(int32_t savePointId);
    void StartTutorial();
    void FinishTutorial();
    // Whether any steps are still running.
    bool IsRunGoingOn() const;
    void CheckMainRoomComplete(int32_t baseId);
    // Sets the action that the current step waits for, or None.
    void SetCompleteType(TCompleteType type);
    // Whether the game waits for the server's reply, or for the player's answer to a message box.
    static bool IsGameBusy();
    // Forgets the player's recorded actions.
    void ResetProgress();

    // Gives the player the tutorial reward in `res`, and shows the reward if `res.popUp` is set.
    void Onres_RewaraItem_Nimbo(const SaveTutorialRes& res);
    // These requests are only for the developer mode, in which the device itself answers them.
    Routine SaveTutorial(int32_t baseId, int32_t savePointId, bool isFinish);
    Routine RequestRewardItem(int32_t rewardId);

    // Marks a point in the game's world. ClearArrow removes the marker with this name.
    Node* ShowArrow(const glm::vec3& worldPoint, const std::string& name, TArrowType type);
    // Removes a marker if `kind` is TArrowTargetType::FIELD_COORD or FIELD_OBJECT.
    void ClearArrow(const std::string& name, int32_t kind);
    void ClearAllArrows();
    // Shows a finger that drags the item's icon along a path, again and again. findPath returns the path for the next
    // round. An empty path hides the finger.
    using FindDragPath = std::function<std::vector<glm::vec3>()>;
    void MoveDragGuide(FindDragPath findPath, float legSeconds, TDragGuideUIType type, int32_t itemId);
    void ClearDragGuide();
    void SetFlatTile(TileCoord tile, int32_t sizeX, int32_t sizeY);
    void HideFlatTile();
    // Show, hide and remove a mask over the screen. The mask blocks all touches until a step needs the player to act.
    void ShowClickMask();
    void HideClickMask();
    void RemoveClickMask();
    // Enables the buttons that the tutorial has disabled.
    void ResetButtons();

    // For a tool that edits tutorials. The manager itself also uses GetTutorialDataList and GetNextSavePoint.
    VtTutorialData* AddTutorialData();
    int32_t GetTutorialDataId() const;
    std::vector<Ref<VtTutorialData>> GetTutorialDataList() const;
    int32_t GetTutorialStepID(int32_t tutorialId) const;
    std::vector<std::string> GetArrowKeys(int32_t tutorialId) const;
    int32_t GetNextSavePoint(int32_t savePointId) const;
    void SaveTutorialCondition();
    void AddSavePoint(int32_t savePointId);
    void RemoveSavePoint(int32_t savePointId);
    bool IsContains(int32_t savePointId) const;
    void SetDisableButtons();

    // Set in the template file "Prefabs/TutorialManager".
    std::string TutorialConditions_Data;  // JSON: the start conditions by base tutorial id
    bool IsAutoStart = false;             // tutorials start even without a login
    bool SetComplete_MainRoom = false;    // the main tutorial counts as complete
    Ref<Template> Indicator_Arrow_Prefab, Indicator_Drag, Indicator_Touch, Indicator_Hold, Prefab_ClickMask;

    // The tutorials' content.
    Dict<int32_t, Ref<VtTutorialData>> TutorialDict;
    Dict<int32_t, std::string> TutorialStrings;
    std::vector<int32_t> stringKeyList;  // the keys of TutorialStrings; a talk step has an index into this list
    Dict<int32_t, std::string> RewardDics;
    Dict<std::string, Row<DBC_TutorialSavePoint>> SavePointIdDic;
    std::vector<Row<DBC_TutorialData>> TutorialDBCDatas;
    Dict<int32_t, TutorialOpenCondition> TutorialConditions;
    std::vector<TutorialOpenCondition> TutorialCondition_OpenScene;
    Dict<std::string, TutorialOpenCondition> TutorialCondition_OpenUI;  // for each window type, the tutorial it starts
    std::vector<int32_t> UsingSavePointIds;

    // The running tutorial.
    Ref<VtTaskGroup> TutorialTaskGroup;
    int32_t PlayTutorialID = 0, PlayTutorialStepID = 0;
    bool ignoreUntilNextSavePoint = false;  // whether to skip all steps before the next save point
    bool IsTutorialReady = false;           // the home can be shown: the main tutorial has begun or isn't needed
    bool IsSaveComplete = false;            // the server has stored the last save
    bool IsSaveInDoubt = false;             // the last save's outcome is unknown, so the player's data is loaded again
    bool ShowResultPopup = true;            // whether the developer mode shows rewards
    const Type* CheckResType = nullptr;     // the type of the last reply if the request succeeded, otherwise null

    // The player's action that the current step waits for, and what the step locks.
    TCompleteType CurrentCompleteType = TCompleteType::None;
    bool LockItemDrag = false;  // objects can't be dragged
    bool Lock_UI_Open = false;  // clicks on list items don't open windows
    // In a MOVE_OBJECT step, the player must move this object to this tile.
    int32_t TargetItemId = 0;
    TileCoord TargetTileCoord;

    // The player's actions since the last call of ResetProgress.
    int32_t TouchedItemId = 0, LongTouchedItemId = 0;       // the items last tapped and last long-pressed
    int32_t BuyItemId = 0, SellItemId = 0;                  // the most recently bought and sold items
    int32_t Farm_ItemId = 0, Crops_Plants_Count = 0;        // the crop last planted, and the number of plantings
    int32_t HarvestOne_ItemId = 0, Harvest_Item_Count = 0;  // the crop last harvested, and the number of harvests
    int32_t Harvest_Now_ItemId = 0;                         // the plot where the player last skipped a crop's growth
    int32_t BuyFarmCount = 0;                               // counts each plot twice: when placed, and when bought
    int32_t Drop_TargetId = 0;                              // the item that was dragged out of a list
    std::string Click_Button_Name;                          // the button that was clicked last
    bool CharSeat_Complete = false;                         // a character has sat down during the tutorial
    std::string Market_SearchKeyword;                       // the name of the item that the player wants to buy

    // The player must place farm plots on the tiles farmsCoords. Field_FarmCoords are the tiles of the placed plots.
    std::vector<TileCoord> farmsCoords, Field_FarmCoords;
    bool CheckFarms = false, SetFarmsComplete = false;

    Dict<int32_t, Ref<VtNPCAICtrl>> TutorialNPCList;  // characters spawned by tutorial steps; the key is the NPC id

    // The arrows and other hints on the screen that guide the player.
    Dict<std::string, Ref<Node>> ArrowObjectList;
    Ref<Node> mDragIndicator, ClickMask, flatTile;
    RoutineHandle dragRoutine;
    bool StartDrag = false;
    std::vector<glm::vec3> mPosList;  // the path along which mDragIndicator moves
    std::vector<Ref<Button>> disabledButtons;

protected:
    void OnCreated() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void OnWindowStateChanged(VtUIWindow& window, eVtWindowType type, VtUIWindow::UIState before,
                              VtUIWindow::UIState now);

    void InitTutorialConditions();
    void BuildConditions();

    Routine _StartAtHome();
    // Continues from the last save point. Returns false if no save point exists.
    bool CheckSavedTutorial();
    const VtTask_TutorialStep* FindMainSavePoint(int32_t savePointId) const;
    bool CheckPlayNextStepPossible(int32_t stepId);
    Routine CheckTutorial_OpenScene(std::string sceneName);
    Routine CheckStartTutorial(int32_t baseId);
    Routine CheckStartOnDevice(int32_t baseId);
    void PlaySteps(const std::vector<std::shared_ptr<VtTask_TutorialStep>>& steps);
    const VtTask_TutorialStep* FindStep(int32_t stepId) const;
    std::shared_ptr<VtTask_TutorialStep> GetNextSavePointStep(int32_t savePointId) const;
    const VtTask_TutorialStep* FindNextSave(int32_t stepId) const;
    void StopRuns();
    // Calls LeadBack if the screen shows no guide, or if the player is stuck in spite of the guide.
    void WatchGuide();
    bool IsGuideShown();
    void LeadBack();
    static bool IsGoingOn(const VtTaskGroup* run);

    bool ShowDragGuide(TDragGuideUIType type, int32_t itemId);
    Routine _MoveFinger(FindDragPath findPath, float legSeconds);
    // Closes anything that a step may have left open: the window with the villager's line, and the UI mode Tutorial.
    void ClearStage();

    static inline Ref<VtTutorialManager> m_instance;
    std::string lastWindowType;
    bool InitTutorial_Completed = false;
    bool isStarted = false;  // a tutorial has started and not finished: the input is locked
    std::vector<Ref<VtTaskGroup>> runs;
    const VtTask_Base* watchedStep = nullptr;          // never dereferenced, since the step may be gone
    float secondsWithoutGuide = 0, secondsOfStep = 0;  // only counted while the player can act
    int touchesOfStep = 0;
    int32_t ledBackTo = 0;  // the last tutorial that LeadBack restarted
};
