// A spot on a field object where a character does something: a seat, a bed, a door, a crafting table.
#pragma once

#include "engine/scene/Component.h"
#include "game/field/render/ePlayType.h"

class VtObjectHandler;

class VtFieldActionCtrl : public Component {
    CLASS_TYPE(VtFieldActionCtrl)

public:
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

    // Puts a character on this spot at once.
    virtual void DoAttachAction(VtObjectHandler& handler, ePlayType playType);

    std::string animStateName;  // what the character does here
    Ref<VtObjectHandler> AttachedHandler;
};
