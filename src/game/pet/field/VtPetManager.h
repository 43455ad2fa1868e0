// The pets on the field: the player's own, the visited friend's, and those of the other players in a shared field. Each
// field's loading ends with one of the routines below. Code that changes the player's equipped pet must respawn it.
#pragma once

#include "core/state/Singleton.h"
#include "game/field/grid/TileCoord.h"

class VtObjectHandler;
class VtPetAICtrl;
enum class ePetSoundType : int32_t { Stroke = 0, Touch = 1, Feeding = 2, Taming = 3 };

class VtPetManager final : public VtSingleton<VtPetManager> {
    CLASS_TYPE(VtPetManager)

public:
    static inline Ref<VtPetAICtrl> MyPetAICtrl;    // of the player's own pet on the field, or null
    static constexpr float distanceFromOwner = 3;  // world units; a pet that is farther away follows

    // Each removes all pets and spawns the player's own. In a friend's home, the friend's pet is spawned, too.
    Routine initVelmora();
    Routine initFriendHome();
    Routine initSquare();
    Routine initGuild();
    // Moves every pet to a tile near its owner. Call it after placing the players of a shared field.
    Routine InitPosition_Pet();

    // Spawn or remove the player's equipped pet, if there is one.
    void SpawnMyPet();
    void DespawnMyPet();
    void SpawnFriendPet();
    // Replaces the player's pet on the field by a new one near a tile. If no tile is free, only removes the old pet.
    void Spawn(const std::string& playerId, int32_t PetId, int32_t EvolutionLv, VtObjectHandler& owner,
               TileCoord baseCoord, bool isMyPet, bool isAngry, bool startFollow);
    void Despawn(const std::string& playerId, bool immediate);
    void DespawnAll();
    // A player's pet on this field, or null.
    VtPetAICtrl* GetPetAICtrl(const std::string& playerId) const;
    // Whether any pet or pet owner occupies the tile, apart from `asking` and its owner.
    bool IsTaken(TileCoord tile, const VtPetAICtrl* asking) const;

    // Shows a speech balloon over a pet that has found something. Only at home, and only over the equipped pet.
    void ShowExploreBallon(int64_t petUid);

    // Plays one of a pet's sounds, if its kind has it.
    static void PlayPetSound(ePetSoundType petSoundType, int32_t petId);
    static std::string GetPetSoundPrefabName(ePetSoundType petSoundType, int32_t petId);

private:
    // A walkable tile near the given one, on the side away from a visited friend. Avoids other pets if possible.
    std::optional<TileCoord> FindTileFor(TileCoord coord) const;

    Dict<std::string, Ref<VtPetAICtrl>> StarPetDic;  // by their owners' player ids
};
