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
    // Puts every pet near its owner again, once all players of a shared field are there.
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
    // Whether the tile is taken by a pet other than the asking one, or by that other pet's owner.
    bool IsTaken(TileCoord tile, const VtPetAICtrl* asking) const;

    // Shows a speech balloon over a pet that has found something. Only at home, and only over the equipped pet.
    void ShowExploreBallon(int64_t petUid);

    // Plays one of a pet's sounds, if its kind has it.
    static void PlayPetSound(ePetSoundType petSoundType, int32_t petId);
    static std::string GetPetSoundPrefabName(ePetSoundType petSoundType, int32_t petId);

private:
    // A free tile near the given one, if possible without a pet on it, and away from a visited friend.
    std::optional<TileCoord> FindTileFor(TileCoord coord) const;

    Dict<std::string, Ref<VtPetAICtrl>> StarPetDic;  // by their owners' player ids
};
