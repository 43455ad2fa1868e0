// The root of every character and stand-alone object that is displayed, in the field or in a window. It keeps the place
// and the identity; the visual below it is spawned and despawned as needed.
#pragma once

#include "engine/scene/Component.h"
#include "game/field/objects/VtFieldActionCtrl.h"

class VtObjectChar;
enum class Ref_AnimationLists : int32_t;

class VtObjectHandler : public Component {
    CLASS_TYPE(VtObjectHandler)

public:
    enum class eDisplay : int32_t {
        MyChar = 0,
        Friend = 1,
        Npc = 2,
        CloneMyChar = 3,
        CustomCharWithID = 4,
        FieldObject = 5,
        FarmObject = 6,
        RandomTestChar = 7,
        VisitChar = 8,
        SquareChar = 9,
        Pet = 10
    };

    // The player's and the visited friend's character in the field, or null.
    static inline Ref<VtObjectHandler> UniqueRoomCharHandler, UniqueRoomFriendHandler;
    static VtObjectHandler* GetUniqueRoomChar(eDisplay displayType);

    // Once a frame: despawns the visuals of handlers that have become inactive.
    static void DespawnProcess();
    // Stops the routines of all handlers, before a field is unloaded.
    static void StopAllRoutinesInDic();
    // Hides the characters of the field while a window covers it.
    static void SetOcclusionByUI(bool occlusion);
    static inline float ZValueAutoSettingGap = -1;

    void SpawnObject();
    void DespawnObject(bool IsSaveObjectId);
    void SetIsObjectActive(bool active);
    // The animation that the visual plays at once, and whenever it is spawned.
    void SettingStartAnimInfo(Ref_AnimationLists aniState);
    // Sends the character out of the room.
    void SetRoomOut(VtFieldActionCtrl::eActionType actionType);
    void ObjectClick();
    // Shows the effects of these items and pets on the character, and no others.
    void UpdateEffectBuff(const List<int32_t>& itemIDList, const List<int32_t>& effectPetID);

    Ref<VtObjectChar> mCharObject;  // null while no character is spawned
};
