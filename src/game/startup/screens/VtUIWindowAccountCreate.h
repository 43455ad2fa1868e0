// The character creation window: a new player chooses an appearance, a star tree and a name. The choices are kept in
// CDAccountCreate. When the server has accepted the name and the player has confirmed it, the account is created.
//
// The window has two pages (VtUISubState). The first page is for the appearance and the tree, the second for the name.
#pragma once

#include "data/rules/KnownItems.h"
#include "game/startup/screens/CDAccountCreate.h"
#include "game/startup/screens/VtUILayoutCharPartSlot.h"
#include "ui/window/VtUIWindow.h"

class VtObjectHandler;
class UIInput;
class VtUILayoutScrollView;

class VtUIWindowAccountCreate final : public VtUIWindow, public ICharPartSlotOwner {
    CLASS_TYPE(VtUIWindowAccountCreate)

public:
    // Set by the layout.
    Ref<VtUISubState> SubState;
    Ref<VtObjectHandler> CharHandler, CharHandlerComplete;  // the avatar on each page
    Ref<VtObjectHandler> TreeHandler, TreeHandlerComplete;  // the star tree on each page
    Ref<UIInput> InputNickName;
    Ref<Node> TreeChangeEffect;       // plays when the player chooses another tree
    float TreeChangeWaitSeconds = 1;  // how long TreeChangeEffect plays before the new star tree appears
    Ref<VtUILayoutScrollView> CharacterEditSlotLayout;

    void OnClickItemPartBodyType() { SelectPartType(Type_CharPartType::BODYTYPE, false); }
    void OnClickItemPartBodyColor() { SelectPartType(Type_CharPartType::BODYCOLOR, false); }
    void OnClickItemPartFaceSkin() { SelectPartType(Type_CharPartType::FACESKIN, false); }
    void OnClickItemPartHairColor() { SelectPartType(Type_CharPartType::HAIRCOLOR, false); }
    void OnClickItemPartClothesSkin() { SelectPartType(Type_CharPartType::CLOTHESSKIN, false); }
    void OnClickRandomSelect();  // chooses the colours, the face and the clothes at random
    void OnClickCharRotCW() { TurnCharacter(1); }
    void OnClickCharRotCCW() { TurnCharacter(-1); }
    void OnClickTreeRed() { TreeChange(VtNetConstants::StarTree_Red); }
    void OnClickTreeYellow() { TreeChange(VtNetConstants::StarTree_Yellow); }
    void OnClickTreeBlue() { TreeChange(VtNetConstants::StarTree_Blue); }
    void OnClickTreeGreen() { TreeChange(VtNetConstants::StarTree_Green); }
    void OnClickObjectSelect();        // plays the animation of the tree that was touched
    void OnClickTreeSelectComplete();  // asks for confirmation, then goes to the name page
    void SelectName();                 // puts the cursor into the name's field
    void OnClickCreateComplete();      // checks the name, then sends it to the server

    void SelectPartType(Type_CharPartType type, bool reset);
    void SelectPartItem(const DBC_CharPartData& part);
    bool IsSelectedSlot(int32_t charPartID) const override { return charPartID == nSelectCharPartId; }
    Row<DBC_CharPartData> GetCurrentPartData(Type_CharPartType partType) const override;
    const CDChar& GetLook() const override { return *CDAccountCreate::Get(); }

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnShowActionFinish() override;
    void OnUpdateUI() override;
    void OnHideBefore() override;

private:
    static Type_CharPartType CurListCharPartType();
    void UpdateCharEditItemList();
    void UpdateLayoutSlotInfo();
    void OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item, VtUILayoutDrawItem* drawItem);
    void UpdateCharacter();
    void TurnCharacter(int steps);
    void TreeChange(int32_t itemId);
    Routine _TreeChange(int32_t itemId);
    void UpdateTree();

    int32_t nSelectCharPartId = 0;
    std::map<Type_CharPartType, std::vector<int32_t>> partLists;  // the choices for the current body
    RoutineHandle treeChange;
    bool sendLog = false;  // whether character creation has been logged since the window was shown
};
