// A spot on a field object where a character does something: a seat, a bed, a door, a crafting table.
#pragma once

#include "engine/scene/Component.h"
#include "game/field/render/ePlayType.h"
#include "generated/enums/Ref_CraftType.h"
#include "generated/enums/Ref_FieldGroup.h"

class Template;
class VtBGMPlay;
class VtObjectHandler;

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

    // Stops the music that plays and makes this music box's own, not yet playing. Null when it has none.
    VtBGMPlay* LoadTargetBGM() const;
    // Puts a character on this spot at once.
    virtual void DoAttachAction(VtObjectHandler& handler, ePlayType playType);

    // Set by the template.
    eMoveType MoveType = eMoveType::Walk;
    eActionType ActionType = eActionType::TargetToAttach;
    Ref_CraftType CraftingType = Ref_CraftType::Max;
    std::string UIMode;
    int32_t CraftObjItemId = 0;  // of a public bench; 0 for the player's own
    Ref<Template> PlayTargetBGM;
    Ref_FieldGroup MoveToFieldGroupType = Ref_FieldGroup::Home;
    std::string animStateName;  // what the character does here

    Ref<VtObjectHandler> AttachedHandler;
};
using VtFieldActionCtrl_eMoveType = VtFieldActionCtrl::eMoveType;
using VtFieldActionCtrl_eActionType = VtFieldActionCtrl::eActionType;
ENUM_TYPE(VtFieldActionCtrl_eMoveType)
ENUM_TYPE(VtFieldActionCtrl_eActionType)
