// Characters as start-up handles them: it makes and returns their objects, and puts the player and a visiting friend
// into the field. The rooms of characters and of the field derive from these classes.
#pragma once

#include "data/Neighbour.h"
#include "engine/scene/Component.h"
#include "game/dress/ICharLook.h"

// The character itself, on the topmost object of its template: VtObjectChar.
class SpawnedCharacter : public Component {
    CLASS_TYPE(SpawnedCharacter)

public:
    enum class eCreateType : int32_t { Instantiate = 0, UsePool = 1 };
    eCreateType CreateType = eCreateType::Instantiate;
    bool m_AllowStartAniState = true;

    // Keeps the meshes of a kind's figures for the next one.
    virtual void SetMeshCashingInfo(bool useCashing, bool isCashingClearAtReset, eVtCharKind kind, int32_t instID) = 0;
    virtual void OnSpawned() = 0;  // pools say so by themselves
};

// A character who has a place in the field, whether it can be seen or not: VtObjectHandler. Tiles are packed
// coordinates.
class PlacedCharacter {
public:
    virtual ~PlacedCharacter() = default;
    virtual bool HasObject() const = 0;
    virtual void SpawnObject() = 0;
    virtual void DespawnObject() = 0;
    virtual void SetObjectActive(bool active) = 0;
    virtual void SetClickable(bool clickable) = 0;
    virtual void SetPositionByTileCoord(int32_t coord) = 0;
    virtual void SetRoomOutAsHost() = 0;   // leaves the room, whose door can't be found
    virtual void SetStartAnimation() = 0;  // stands there from the beginning
};

// The people of the field.
class FieldPeople : public Neighbour<FieldPeople> {
public:
    virtual PlacedCharacter* UniqueRoomCharHandler() = 0;    // the player; null while he isn't made
    virtual PlacedCharacter* UniqueRoomFriendHandler() = 0;  // whose home is visited
    virtual void DespawnVisitors() = 0;                      // at once
    virtual void DespawnNPCs() = 0;                          // all, also those of quests; the summoned ones hide
};

// The tiles of the loaded field; nobody answers while there is none.
class FieldTiles : public Neighbour<FieldTiles> {
public:
    virtual bool IsWalkable(int32_t coord) const = 0;
    // The nearest one at most so many tiles away.
    virtual std::optional<int32_t> GetNearWalkableTileCoord(int32_t coord, int32_t most) const = 0;
    // Of the first door, hidden ones included.
    virtual std::vector<int32_t> GetDoorTiles() const = 0;
};
