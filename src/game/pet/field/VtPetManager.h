// The pets on the field: the player's pet, a visited friend's pet, and the pets of other players in a shared field.
// When the player has equipped another pet, call RespawnMyPet (PetRequests.h) to show that pet on the field.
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
    static constexpr float distanceFromOwner = 3;  // in world units; if the pet is farther away, it follows

    // These remove all pets from the field and spawn the player's pet. initFriendHome also spawns the friend's pet.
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
    // Removes a player's pet from the field, and puts a new one near a tile. If no tile is walkable, only removes the
    // old pet.
    void Spawn(const std::string& playerId, int32_t PetId, int32_t EvolutionLv, VtObjectHandler& owner,
               TileCoord baseCoord, bool isMyPet, bool isAngry, bool startFollow);
    void Despawn(const std::string& playerId, bool immediate);
    void DespawnAll();
    // A player's pet on this field, or null.
    VtPetAICtrl* GetPetAICtrl(const std::string& playerId) const;
    // Whether the tile is occupied by any pet or pet owner other than `asking` and its owner.
    bool IsTaken(TileCoord tile, const VtPetAICtrl* asking) const;

    // Call this when a pet has found items. If it is the equipped pet and the player is at home, a balloon with an icon
    // appears above the pet.
    void ShowExploreBallon(int64_t petUid);

    // Plays a sound of the pet's species. Does nothing if the species has no such sound.
    static void PlayPetSound(ePetSoundType petSoundType, int32_t petId);
    static std::string GetPetSoundPrefabName(ePetSoundType petSoundType, int32_t petId);

private:
    // Finds a walkable tile near `coord`, if possible a free one.
    std::optional<TileCoord> FindTileFor(TileCoord coord) const;

    Dict<std::string, Ref<VtPetAICtrl>> StarPetDic;  // by their owners' player ids
};
