// Lists the furniture of one zone, so that the player can find a piece or put everything away. Arrow buttons and the
// balloons above the zones select the zone. This window replaces VtUIWindowRoomBottomEdit for a while, without ending
// the edit of the room.
#pragma once

#include "ui/window/VtUIWindow.h"

class Button;
class CDFieldObject;
class Label;
class Sprite;
class VtUILayoutScrollView;
class VtUIZoneEditFieldBalloon;

// The window has two sizes, each with widgets of its own.
struct VtUIZoneEditView {
    Ref<Node> Root;
    Ref<VtUILayoutScrollView> ItemScrollView;
    Ref<Button> Button_GetAll;
    Ref<Label> Label_ZoneName, Label_Empty;
    Ref<Sprite> Icon_ZoneIcon;
    Ref<Node> Sprite_Empty;
    RECORD_TYPE(VtUIZoneEditView)
};

class VtUIWindowZoneEdit final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowZoneEdit)

public:
    using FieldObject = std::shared_ptr<CDFieldObject>;
    using FieldObjects = std::vector<FieldObject>;

    // Fills the window. Called each time before the window's mode begins.
    void InitZoneObjectList();
    void OnShowAfter() override;
    void OnHideAfter() override;
    void ClearLayoutScrollView(bool withDrawData) override;

    // Lists a zone's objects. Also selects the balloon above the zone, unless byBallonClick is true.
    void UpdateInventoryOnlyZoneItem(int32_t zoneId, bool saveScrollPos, bool byBallonClick);
    // Lists the zones' objects again, after one was moved, put away or sold.
    void Refresh();
    void OnClick_Prev() { Step(-1); }
    void OnClick_Next() { Step(1); }
    void OnClick_ExpandInven() { SetExpanded(true); }
    void OnClick_ExpandInven_Close() { SetExpanded(false); }
    void OnClick_Exit();
    // The part of the screen's height that the enlarged list covers, from 0 to 1.
    float GetCoveredPart() const;

    // Asks the player for confirmation, and then puts away all of the zone's objects that can be put away.
    void OnClick_GetAll();
    void OnEdit_EveryFieldObjectToInven(FieldObjects ItemList);
    static bool CheckCollectable(const CDFieldObject& FieldObject);

    // Deselects the balloons above the zones, and removes the tint from the objects.
    void ResetBallonMode();
    // Tints the shown zone's objects, or removes the tint.
    void SetSelectZoneItemsColor(bool isSelect);

    // Called when the player lifts an object. `zoneId` is the object's zone, or -1.
    void OnReleaseObject(int32_t zoneId);
    // Called when the player has placed an object, put it away or sold it, or cancelled moving it.
    void ResetBallonOnHideCircleUI(bool needRefresh);
    void SetNormalMode();
    void SetFocusEditMode();
    // Slide the panel in and out. It is out of the way while an object is dragged.
    void showEditUI() { SlidePanel(true); }
    void hideEditUI() { SlidePanel(false); }

    Dict<int32_t, FieldObjects> ZoneItemDic;  // by zone id; an object that overlaps two zones is listed in both
    std::vector<int32_t> ZoneIdList;          // the zones that the arrow buttons show, in ascending order
    int32_t CurrentZoneId = 1;
    bool isExpandInven = false;
    bool OnFinishZoneEdit = false;  // tells VtUIWindowRoomBottomEdit to continue its edit instead of starting over

    // Set by the layout.
    Ref<VtUISubState> Substate;
    VtUIZoneEditView NormalView, ExpandView;
    Ref<Node> EditZone_AnimPlayer;
    Color SelectObjectColor{1};

private:
    void InitItemList();
    void InitZoneIdList();
    void ShowZoneIcons();
    void SetEditFieldBallonSelect(int32_t zoneId);
    void Step(int32_t direction);
    void SetExpanded(bool isExpanded);
    void SlidePanel(bool isShown);
    FieldObjects CurrentObjects() const;

    std::string CurrentZoneName;
    std::vector<Ref<VtUIZoneEditFieldBalloon>> BallonList;
    std::vector<int64_t> tintedKeys;  // the client keys of the tinted objects
    bool isShowUI = true;
};
