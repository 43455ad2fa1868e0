// A spot on a field object where a character does something: a seat, a bed, a door, a crafting table, a signpost. The
// spot lies on a child node of the object. The object calls DoActionStart when a character is sent there. A spot holds
// at most one character.
#pragma once

#include "core/scene/VtSortingLayer.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"
#include "game/field/skeletons/ePlayType.h"
#include "generated/enums/Ref_CraftType.h"
#include "generated/enums/Ref_FieldGroup.h"

class CDFieldObject;
class Template;
class VtBGMPlay;
class VtFieldDepthChecker;
class VtObjectHandler;
class VtPlacementObject;
enum class eVtRayCastKind : int32_t;
enum class Ref_SquareObjectIcon : int32_t;

class VtFieldActionCtrl : public Component {
    CLASS_TYPE(VtFieldActionCtrl)

public:
    enum class eMoveType : int32_t { None = 0, Instant = 1, Walk = 2 };
    enum class eActionType : int32_t {
        TargetToAttach = 0,
        Only_Animation = 1,
        RoomOut_Host = 2,
        RoomOut_Guest = 3,
        RoomOut_Npc = 4,
        Play_Crafting = 5,
        UI_BeginMode = 6,
        UI_EndMode = 7,
        UI_ShowWindow = 8,
        UI_HideWindow = 9,
        GoHome = 10,
        ShowLuckyBox = 11,
        PetTaming = 12,
        GoAssociation = 13,
        PlayBGM = 14,
        Visit_MainField = 15
    };
    // DoAction calls this function after a Play_Crafting action, and passes the workbench's record. The record may be
    // null for a public bench.
    using DoActionResultFunc = Callback<std::shared_ptr<CDFieldObject>>;

    // The doors of the field on screen, or null.
    static Ref<VtFieldActionCtrl> msRoomOut_Host, msRoomOut_Guest, msRoomOut_Npc;

    // Brings a character to the target tile, as MoveType says, and then does the action.
    void DoActionStart(VtObjectHandler* handler, TileCoord target, bool isValidTargetCoord,
                       DoActionResultFunc resultFunc = nullptr);
    // Does the action, wherever the character stands.
    void DoAction(VtObjectHandler* handler);
    virtual void DoAnimation(VtObjectHandler* handler);
    // Puts a character on this spot if the spot is free. On a shared spot, a server has to admit the character first.
    virtual void DoAttach(VtObjectHandler* handler, ePlayType playType);
    // Puts a character on this spot at once.
    virtual void DoAttachAction(VtObjectHandler& handler, ePlayType playType);
    // Whether to attach the character at once. If the server must agree, asks the server and returns false.
    virtual bool IsAttachImmediate(VtObjectHandler& handler) { return true; }

    VtObjectHandler* AttachedHandler() const { return mWeakAttachedHandler.Get(); }
    // Links a character to this spot, and unlinks the previous character.
    void SetAttachedHandler(VtObjectHandler* handler);

    // Give the attached character its place in the drawing order. Called when the parent object is sorted.
    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth);
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos);
    const std::string& SortingLayerName() const { return mSortingLayerName; }
    VtFieldDepthChecker* RayCastOver(eVtRayCastKind, const Ray&, Physics::Hit&) const { return nullptr; }

    // Whether the spot is on a carpet. In the drawing order, characters who sit on a carpet count as standing.
    bool IsOnCarpet() const;

    // The object that contains this component. ParentPlacementObject returns null if that object isn't a
    // VtPlacementObject.
    VtFieldDepthChecker* ParentOwner() const { return mParentOwner.Get(); }
    VtPlacementObject* ParentPlacementObject() const { return mParentPlacementObject.Get(); }

    // Stops the current music, and loads this music box's tune without starting it. Null if the box has none.
    VtBGMPlay* LoadTargetBGM() const;
    // Finishes the parent object's upgrade if enough time has passed. Until then, shows an effect.
    void CheckFinishUpgrade();

    // The .template file sets these members.
    eMoveType MoveType = eMoveType::Walk;
    eActionType ActionType = eActionType::TargetToAttach;
    Ref_CraftType CraftingType = Ref_CraftType::Max;
    std::string UIMode, UIWindowType;
    int32_t CraftObjItemId = 0;  // the item id of a public bench; 0 for the player's own
    int32_t LuckyBoxGroupId = 1;
    Ref<Template> PlayTargetBGM;
    Ref_FieldGroup MoveToFieldGroupType = Ref_FieldGroup::Home;
    std::string mSortingLayerName = VtSortingLayer::Field;
    int32_t SortingOrder = 0;
    std::string animStateName;  // the character's animation during the action
    bool IsDirLeft_AtRoomOut = true;
    bool IsLookRightSide = false;
    Ref_SquareObjectIcon SquareObjectIcon{};

protected:
    void OnCreated() override;
    void OnEnabled() override;

private:
    bool DoActionByFieldType() const;
    bool IsPublicCraftObject() const;
    bool IsTakenFrom(VtObjectHandler& handler) const;
    void DoUIAction(VtObjectHandler* handler);
    void DoCrafting(VtObjectHandler* handler);
    void DoOwnCrafting(VtObjectHandler* handler, const std::shared_ptr<CDFieldObject>& record);
    void StepUpToBench(VtObjectHandler* handler) const;
    void DoMusicBox();
    void DoVisitMainField();
    void TurnToFront(VtObjectHandler& handler) const;
    Routine _WatchUpgrade();

    Ref<VtFieldDepthChecker> mParentOwner;
    Ref<VtPlacementObject> mParentPlacementObject;
    Ref<VtObjectHandler> mWeakAttachedHandler;
    DoActionResultFunc m_ResultFunc;
};
using VtFieldActionCtrl_eMoveType = VtFieldActionCtrl::eMoveType;
using VtFieldActionCtrl_eActionType = VtFieldActionCtrl::eActionType;
ENUM_TYPE(VtFieldActionCtrl_eMoveType)
ENUM_TYPE(VtFieldActionCtrl_eActionType)
