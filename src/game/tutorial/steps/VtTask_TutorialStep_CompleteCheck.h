// Waits until the player has done what the tutorial asks for, then saves the progress if NeedSave is set. During the
// wait, the mask that blocks touches is hidden, and the input that the action needs is unlocked.
#pragma once

#include "game/field/grid/TileCoord.h"
#include "game/tutorial/steps/VtTask_TutorialStep.h"
#include "generated/enums/TChechResType.h"
#include "generated/enums/TCompleteType.h"
#include "generated/enums/TUIType.h"

class VtTutorialManager;

class VtTask_TutorialStep_CompleteCheck final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_CompleteCheck)

public:
    Routine _DoTask(VtProgress print) override;
    bool IsNeedSave() const { return NeedSave; }
    // Whether a tile lies in the target's rectangle.
    bool CheckTileCoord(TileCoord coord) const;
    static void SetButtonsEnable();

    TCompleteType completeType = TCompleteType::TOUCH_OBJECT;
    int32_t Target_ObjectId = 0;  // the item, object or crop
    int32_t Target_TileCoord_X = 0, Target_TileCoord_Y = 0;
    int32_t Target_TileCoordEnd_X = 0, Target_TileCoordEnd_Y = 0;
    int32_t Target_Amount = 0;
    TUIType Target_UI_Type = TUIType::None;
    std::string Target_UI_Mode_Str, Target_UI_Window_Str;
    std::string TargetButtonName, TargetSubStateName;
    int32_t Target_ClothId_Male = 0, Target_ClothId_Female = 0;
    bool NeedCheck_Network_Sucess = false;  // also waits for the server's reply
    TChechResType CheckResType = TChechResType::None;
    float HideClickMask_Delay = 0.3f;

private:
    void Unlock(VtTutorialManager& manager);
    Routine WaitForAction();
    Routine WaitForReply();
    bool IsConfirmed(const VtTutorialManager& manager) const;
    bool IsDone(VtTutorialManager& manager) const;
    void WatchDrag();
    bool IsHeldInPlace(TileCoord wanted) const;
    bool IsScreenAsAsked() const;
    void OnDone(VtTutorialManager& manager) const;

    // Whether the object that is to be moved has been dragged, and from where.
    bool wasDragged = false;
    TileCoord draggedFrom;
};
