// Makes a pet follow its owner. The component is on the same object as the pet's VtObjectHandler, which moves and
// animates the pet. VtPetManager creates the pets, and finds a pet's VtPetAICtrl by the owner's player id.
//
// A pet never wanders by itself. It moves when its owner walks or is put on another tile. In the square, another
// player's pet follows the path that the other player's game has sent.
#pragma once

#include "game/field/grid/VtPathfinder2D.h"

class VtObjectHandler;
class VtUIFieldBalloonInfo;
enum class Ref_AnimationLists : int32_t;

class VtPetAICtrl final : public Component {
    CLASS_TYPE(VtPetAICtrl)

public:
    enum class FollowType : int32_t { MYPET = 0, OTHERPET = 1 };  // MYPET finds a path, OTHERPET uses a received path

    void Init(VtObjectHandler& owner, VtObjectHandler& pet, bool isMyPet, bool isAngry);
    // Called by the pool. Forgets the owner and the pet.
    void OnDespawned() { Reset(); }
    void Reset();

    void OnOwnerMoveStart(VtObjectHandler& owner);
    void OnOwnerMoveComplete(VtObjectHandler& owner);
    void FollowToOnwer(FollowType followType);
    // Bring the pet near its owner. MoveDirect is called when the owner has been put on a tile.
    void MoveDirect(TileCoord baseCoord);
    void InitPostion();
    // Moves the pet if its tile is blocked or too close to the owner.
    void MakeRoom();
    // Whether the pet stands on the tile, or its owner stands there or very close by.
    bool IsEitherOn(TileCoord coord) const;
    void StopMoveByPath();
    // Owner and pet stay where they are, so that the player can care for the pet.
    void StopBoth();

    // Call this for the player's own pet when the player walks to `baseCoord`. Returns the pet's path, which the other
    // players' games need.
    VtWaypointMap MoveOnSquare(TileCoord baseCoord);
    // Call this for another player's pet. That player's game has sent the pet's path and the player's goal. A path that
    // doesn't fit this field is dropped.
    void SetSquarePaths(VtWaypointMap resultPaths, glm::vec2 targetPos);

    // Plays an animation, unless it is playing already.
    void PlayPetAnimation(Ref_AnimationLists status, bool force);
    bool IsPlayAnimation(Ref_AnimationLists status) const;
    // TouchAnimation and GiveFoodAnimation make the owner and the pet face each other.
    void TouchAnimation();
    void GiveFoodAnimation();
    void LevelUpAnimation();

    void SetActive(bool active);
    // An angry pet sulks now and then while it stands.
    bool IsPetAngry() const { return mIsPetAngry; }
    void SetIsPetAngry(bool isAngry);

    // Returns the pet to the pool.
    void DespawnImmediate();
    // Returns the pet to the pool after a moment. Start this routine on VtPetManager, which exists longer than the pet.
    static Routine Despawn(Ref<VtPetAICtrl> pet);

    bool isMyPet = false;
    Ref<VtObjectHandler> OwnerHandler, PetHandler;
    Ref<Node> TalkBtnPos;  // over the pet's head; set by Pet_Handler.template
    Ref<VtUIFieldBalloonInfo> UIBalloonInfo;

private:
    void OnFrame() override;
    void OnPetMoveStart(VtObjectHandler& pet);
    void OnPetMoveComplete(VtObjectHandler& pet);
    Routine PlayPetAI();
    void CheckStall();
    void CheckAnger();
    void WalkTo(TileCoord coord);
    void Stand();
    bool IsOwnerMoving() const;
    // Whether a pet on this tile would overlap its owner.
    bool IsTooClose(TileCoord coord) const;
    // Finds a walkable tile that is minRing to maxRing tiles away from `coord`, and as near as possible to `wanted`.
    // Without `wanted`, the tile is as near as possible to the pet. Prefers free tiles that the pet can reach.
    std::optional<TileCoord> FindTileNear(TileCoord coord, int32_t minRing, int32_t maxRing,
                                          std::optional<TileCoord> wanted = std::nullopt) const;
    void PutOn(TileCoord coord);
    void TurnToEachOther();

    bool OnOwnerMoving = false, OnPetMoving = false, mIsPetAngry = false;
    RoutineHandle m_Routine;  // follows the owner
    VtWaypointMap SquarePaths;
    glm::vec2 OwnerTargetPosition{0};
    TileCoord ownerPlace{0, 0};  // the owner's tile in the last call of MoveDirect
    // The times of the last checks in CheckStall and CheckAnger.
    double lastTime = 0, mPetAngryTime = 0;
    glm::vec3 lastPos{0};
};
