// A new player makes himself up, chooses his star tree and gives himself a name. The choices are kept in
// CDAccountCreate; the name goes to the server, and with its consent and the player's the account is made.
//
// The window has two pages (VtUISubState): looks and tree first, then the name, once the tree is confirmed.
#pragma once

#include "game/startup/screens/CDAccountCreate.h"
#include "game/startup/screens/VtUILayoutCharPartSlot.h"
#include "ui/window/VtUIWindow.h"

class VtObjectHandler;
class UIInput;
class VtUILayoutScrollView;

class VtUIWindowAccountCreate final : public VtUIWindow, public ICharPartSlotOwner {
    CLASS_TYPE(VtUIWindowAccountCreate)

public:
    // ---- What the layout gives
    Ref<VtUISubState> SubState;
    Ref<VtObjectHandler> CharHandler, CharHandlerComplete;  // the avatar on each page
    Ref<VtObjectHandler> TreeHandler, TreeHandlerComplete;  // the star tree likewise
    Ref<UIInput> InputNickName;
    Ref<Node> TreeChangeEffect;       // begins anew whenever it is switched on
    float TreeChangeWaitSeconds = 1;  // from its start until the new tree stands there
    Ref<VtUILayoutScrollView> CharacterEditSlotLayout;

    // ---- Clicks
    void OnClickItemPartBodyType() { SelectPartType(Type_CharPartType::BODYTYPE, false); }
    void OnClickItemPartBodyColor() { SelectPartType(Type_CharPartType::BODYCOLOR, false); }
    void OnClickItemPartFaceSkin() { SelectPartType(Type_CharPartType::FACESKIN, false); }
    void OnClickItemPartHairColor() { SelectPartType(Type_CharPartType::HAIRCOLOR, false); }
    void OnClickItemPartClothesSkin() { SelectPartType(Type_CharPartType::CLOTHESSKIN, false); }
    void OnClickRandomSelect();  // everything but the body
    void OnClickCharRotCW() { TurnCharacter(1); }
    void OnClickCharRotCCW() { TurnCharacter(-1); }
    void OnClickTreeRed() { TreeChange(3000); }
    void OnClickTreeYellow() { TreeChange(3001); }
    void OnClickTreeBlue() { TreeChange(3002); }
    void OnClickTreeGreen() { TreeChange(3003); }
    void OnClickObjectSelect();        // the tree is touched
    void OnClickTreeSelectComplete();  // asks, and goes on to the name
    void OnClickCreateComplete();      // the name is typed

    // ---- The list of parts
    void SelectPartType(Type_CharPartType type, bool reset);
    void SelectPartItem(const DBC_CharPartData& part);
    bool IsSelectedSlot(int32_t charPartID) const override { return charPartID == nSelectCharPartId; }
    Row<DBC_CharPartData> GetCurrentPartData(Type_CharPartType partType) const override;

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
    static bool IsCheckAllowChar(char16_t character);

    int32_t nSelectCharPartId = 0;
    std::map<Type_CharPartType, std::vector<int32_t>> partLists;  // what the present body can choose from
    RoutineHandle treeChange;
    bool sendLog = false;  // the making of the character is logged once a showing
};
