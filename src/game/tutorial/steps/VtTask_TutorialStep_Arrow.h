// Marks what the player has to touch: a tile, an object, a button, or a cell in the lists of goods, seeds and recipes.
// Also blocks everything else. The marker stays until another step removes it.
#pragma once

#include "game/field/grid/TileCoord.h"
#include "game/tutorial/steps/VtTask_TutorialStep.h"
#include "generated/enums/TArrowTargetType.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/tween/VtUITweenAnimPlayer.h"

class UIWidget;
class VtTutorialArrowCtrl;

ENUM_TYPE(eTweenSelfState)
ENUM_TYPE(eVtIndicatorOption)

class VtTask_TutorialStep_Arrow final : public VtTask_TutorialStep {
    CLASS_TYPE(VtTask_TutorialStep_Arrow)

public:
    Routine _DoTask(VtProgress print) override;

    // Enables the buttons with these names, and disables all others except those in message boxes. Returns the widget
    // of a named button in an open window, or null.
    static UIWidget* SetButtonStatus(const std::string& name1, const std::string& name2 = {},
                                     const std::string& name3 = {});

    bool ShowArrow = true;   // if false, the step removes markers instead of showing one
    bool RemoveAll = false;  // also removes the tiles' highlights and all markers over the field
    TArrowType ArrowType = TArrowType::TAP;
    TArrowTargetType ArrowTargetType = TArrowTargetType::FIELD_COORD;
    TArrowDirection Arrowdirection = TArrowDirection::LEFT;
    float ArrowAngle = 0;  // degrees
    eTweenSelfState AniState = eTweenSelfState::Loop;
    int32_t ArrowOffset_X = 0, ArrowOffset_Y = 0;
    int32_t ArrowTargetTile_X = 0, ArrowTargetTile_Y = 0;
    int32_t ArrowTargetObj = 0;  // the item id of a placed object
    std::string ArrowTargetUI;   // the name of a button's node
    int32_t ArrowTargetId = 0;   // the id of an item, seed or recipe, depending on ArrowTargetType
    std::string ArrowName, RemoveTargetName;
    bool ShowFlatTile = false;
    int32_t FlatTileSize_X = 0, FlatTileSize_Y = 0;         // how many tiles the highlight extends past the target
    int32_t SelectIndex = 0, CraftType = 12, FarmType = 8;  // only used by the tool that edits tutorials
    eVtIndicatorOption despawnOption = eVtIndicatorOption::IgnorePanelClipping;
    float arrowActiveDelay = 0.5f;  // seconds

    Ref<VtTutorialArrowCtrl> ArrowObject;  // the marker that this step has made

private:
    TIndicatorOption MakeOption() const;
    Routine Show();
    Routine PointAtObject();
    Routine PointAtButton();
    Routine PointAtIcon();
    bool PointAtBagCell() const;
    Routine PointAtCell();
    // Puts the marker over a tile. The offset is relative to the tile's middle, in world units.
    void AttachArrow(TileCoord tile, glm::vec2 offset = glm::vec2(0));
    void Hide();
};
