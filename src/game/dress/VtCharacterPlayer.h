// Plays a short scene on the field. At given times, the player's avatar, villagers and pets appear, walk, play an
// animation or say something. The camera can follow a character. At the end, the scene's villagers and pets disappear.
#pragma once

#include "engine/base/GeometryTypes.h"
#include "game/characters/VtObjectHandler.h"
#include "generated/enums/Ref_AnimationLists.h"

// What a character does: appear on a tile, walk to one, or play an animation.
enum class VtCharacterPlayer_eCharActionType : int32_t { Generate = 0, Walk = 1, Animation = 2 };
ENUM_TYPE(VtCharacterPlayer_eCharActionType)
using VtObjectHandler_eDialogKind = VtObjectHandler::eDialogKind;
ENUM_TYPE(VtObjectHandler_eDialogKind)

struct VtCharacterPlayer_CharAction {
    float time = 0;  // seconds from the start of the scene

    // The kind of character that acts: MyChar, Npc or Pet. Other values, such as the default, do nothing.
    VtObjectHandler::eDisplay DisplayType = VtObjectHandler::eDisplay::CloneMyChar;
    int32_t DisplayNpcID = 0, DisplayPetID = 0, DisplayPetEvolutionLv = 1;
    // Actions with the same id share a character. For an empty id, GetHandlerID makes an id from the members above.
    std::string handlerID;
    std::string GetHandlerID() const;

    VtCharacterPlayer_eCharActionType ActionType = VtCharacterPlayer_eCharActionType::Generate;
    glm::vec2 worldPos{0};  // a point on the target tile
    Ref_AnimationLists anim{};
    bool isDirFront = true, isDirLeft = true;

    std::string dialogText;  // empty for no speech balloon
    VtObjectHandler::eDialogKind dialogType{};
    float dialogDuration = 0;

    bool followCamera = false;  // the camera follows the character from this action on
    glm::vec2 cameraOffset{0};
    float cameraZoomFactor = 0;  // 0 keeps the zoom

    RECORD_TYPE(VtCharacterPlayer_CharAction)
};

class VtCharacterPlayer final : public Component {
    CLASS_TYPE(VtCharacterPlayer)

public:
    using eCharActionType = VtCharacterPlayer_eCharActionType;
    using CharAction = VtCharacterPlayer_CharAction;

    // Starts the scene anew.
    void Play();
    // Ends the scene at once. The player's avatar stays where it is.
    void Stop();

    // The character of an action, created on first use. Null if the action specifies no character.
    VtObjectHandler* GetObjectHandler(const CharAction& action);
    // Removes the villagers and pets that the scene has brought in.
    void DespawnCharacters();

    // Set in the scene's template file.
    List<CharAction> ActionList;
    float endWaitTime = 0;  // the scene ends this many seconds after the last action's start

private:
    Routine PlayList();
    Routine PlayAction(CharAction action);
    VtObjectHandler* SpawnCharacter(const CharAction& action);

    Dict<std::string, Ref<VtObjectHandler>> ObjectHandlerDic;
};
