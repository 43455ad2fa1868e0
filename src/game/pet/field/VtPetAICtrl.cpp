/*
 * Moves one pet after its owner, driven by the owner's and the pet's move events. A walk of the
 * owner starts the routine PlayPetAI, which checks the distance at intervals and sends the pet to
 * a tile near the owner or along a received path. The pet's own events keep OnPetMoving up to
 * date, and the checks in OnFrame and the choice of tiles rely on it. Placing the pet directly
 * ends the routine first, so that the two don't compete. Init must come before everything else,
 * and Reset undoes it so that the pooled object can serve another owner.
 */
#include "game/pet/field/VtPetAICtrl.h"

#include "core/text/VtEnum.h"
#include "engine/asset/Messages.h"
#include "engine/scene/Clock.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/pet/field/VtPetManager.h"
#include "generated/enums/Ref_AnimationLists.h"

DESCRIBE(VtPetAICtrl, Component, FIELD(TalkBtnPos))
HANDLERS(VtPetAICtrl, HANDLER(OnDespawned))

using enum Ref_AnimationLists;

namespace {

constexpr int32_t FollowRing = 3, MostFollowRings = 30;  // the least and the greatest distance to the owner, in tiles
constexpr int32_t MostJumpRings = 4, MostTilesToTry = 24;
constexpr glm::vec2 OwnersRoom{0.4f, 1};  // in world units; a pet closer than this would overlap its owner
constexpr double FollowDelay = 0.1, FollowInterval = 1;
constexpr double StallSeconds = 1;   // how long a pet may be stuck before it is stopped
constexpr double AngerInterval = 8;  // how often an angry pet shows its anger, in seconds
constexpr double FarewellSeconds = 1.5;

VtObjectChar* FigureOf(const Ref<VtObjectHandler>& handler) { return handler ? handler->mCharObject.Get() : nullptr; }

void Turn(VtObjectChar& figure, bool isLeft) {
    if (VtSkelAnimControl* control = figure.SkelAnimControl()) control->SetIsDirLeft(isLeft);
}

}  // namespace

// Resets first, so that a reused component doesn't keep its subscriptions to an earlier owner and
// pet. Each event added here must also be removed in Reset.
void VtPetAICtrl::Init(VtObjectHandler& owner, VtObjectHandler& pet, bool isMine, bool isAngry) {
    Reset();
    OwnerHandler = owner;
    PetHandler = pet;
    isMyPet = isMine;
    owner.OnMoveStart.Add({this, &VtPetAICtrl::OnOwnerMoveStart});
    owner.OnMoveComplete.Add({this, &VtPetAICtrl::OnOwnerMoveComplete});
    owner.OnMoveDirectly.Add({this, &VtPetAICtrl::MoveDirect});
    pet.OnMoveStart.Add({this, &VtPetAICtrl::OnPetMoveStart});
    pet.OnMoveComplete.Add({this, &VtPetAICtrl::OnPetMoveComplete});
    PlayPetAnimation(Pet_stand01, false);
    SetIsPetAngry(isAngry);
}

// The order matters: the walk is stopped and the events are removed while OwnerHandler and
// PetHandler are still set. Calling it twice does no harm, because the second call finds both of
// them null.
void VtPetAICtrl::Reset() {
    m_Routine.Stop();
    StopAll();
    // Another pet may already be the player's pet, so the shared reference is cleared only if it
    // points here.
    if (VtPetManager::MyPetAICtrl == this) VtPetManager::MyPetAICtrl = nullptr;
    if (VtObjectHandler* owner = OwnerHandler.Get()) {
        owner->OnMoveStart.Remove({this, &VtPetAICtrl::OnOwnerMoveStart});
        owner->OnMoveComplete.Remove({this, &VtPetAICtrl::OnOwnerMoveComplete});
        owner->OnMoveDirectly.Remove({this, &VtPetAICtrl::MoveDirect});
    }
    if (VtObjectHandler* pet = PetHandler.Get()) {
        pet->OnMoveStart.Remove({this, &VtPetAICtrl::OnPetMoveStart});
        pet->OnMoveComplete.Remove({this, &VtPetAICtrl::OnPetMoveComplete});
    }
    OwnerHandler = PetHandler = nullptr;
    const Ref<VtUIFieldBalloonInfo> balloon = std::exchange(UIBalloonInfo, nullptr);
    if (balloon && VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->RemoveBalloon(balloon->Kind, balloon->UniqueKey);
    isMyPet = OnOwnerMoving = OnPetMoving = mIsPetAngry = false;
    SquarePaths = {};
    lastTime = mPetAngryTime = 0;
}

void VtPetAICtrl::OnFrame() {
    if (!PetHandler) return;
    // The owner's object can disappear before the pet's. A pet without an owner goes back to the
    // pool.
    if (!OwnerHandler) return DespawnImmediate();
    if (UIBalloonInfo && TalkBtnPos) UIBalloonInfo->SetSrcWorldPos(TalkBtnPos->GetPosition());
    if (OnPetMoving) CheckStall();
    if (mIsPetAngry) CheckAnger();
}

// Starts following afresh for each walk. The old routine is stopped, so no more than one routine
// moves the pet.
void VtPetAICtrl::OnOwnerMoveStart(VtObjectHandler& owner) {
    OnOwnerMoving = true;
    SquarePaths = {};  // forgets the previous walk's path; the new one arrives later
    StopMoveByPath();
    m_Routine.Stop();
    m_Routine = Start(PlayPetAI());
}

void VtPetAICtrl::OnOwnerMoveComplete(VtObjectHandler& owner) { OnOwnerMoving = false; }

// Lets the pet follow the owner until pet and owner stand still. In the square, another player's pet usually walks on
// the path that the owner's game has sent.
Routine VtPetAICtrl::PlayPetAI() {
    co_await Seconds(FollowDelay);
    // The pause is in the loop's last clause, so `continue` also waits for FollowInterval before
    // the next check.
    for (bool isLast = false; !isLast && OwnerHandler && PetHandler; co_await Seconds(FollowInterval)) {
        // Decided before the pet is moved, so there is one more pass after both have come to rest.
        // In that pass, the pet can still catch up or step out of the owner's way.
        isLast = !IsOwnerMoving() && !OnPetMoving;
        const glm::vec2 owner(OwnerHandler->GetNode().GetPosition()), pet(PetHandler->GetNode().GetPosition());
        const VtObjectChar* figure = FigureOf(PetHandler);
        // Checked only in the last pass, because a pet may overlap its owner for a moment while
        // either of them walks.
        const bool isInWay = isLast && figure && IsTooClose(figure->MyCoord());
        if (glm::distance(owner, pet) <= VtPetManager::distanceFromOwner && !isInWay) continue;
        // The owner stands still, but far from the announced goal, so the walk was interrupted.
        // The received path would lead the pet to the wrong place, so the pet finds its own way
        // instead.
        const bool hasStoppedOnTheWay =
            !IsOwnerMoving() && glm::distance(owner, OwnerTargetPosition) > VtPetManager::distanceFromOwner;
        // True for another player's pet in the square that is walking already or has a path
        // waiting. Once the path is used up and the pet stands, the pet finds its own way.
        const bool isLed = !isMyPet && ObjectManager::instance && ObjectManager::instance->isSquare() &&
                           (OnPetMoving || !SquarePaths.empty()) && !hasStoppedOnTheWay;
        if (!isLed || isInWay)
            FollowToOnwer(FollowType::MYPET);
        else if (glm::distance(owner, OwnerTargetPosition) < glm::distance(pet, OwnerTargetPosition))
            FollowToOnwer(FollowType::OTHERPET);
    }
}

void VtPetAICtrl::FollowToOnwer(FollowType followType) {
    VtObjectChar *owner = FigureOf(OwnerHandler), *pet = FigureOf(PetHandler);
    if (!owner || !pet || !OwnerHandler->GetNode().IsActiveInScene()) return;
    if (followType == FollowType::MYPET) {
        if (const auto tile = FindTileNear(owner->MyCoord(), FollowRing, MostFollowRings)) WalkTo(*tile);
    } else if (const VtWaypointMap path = std::exchange(SquarePaths, {}); !path.empty()) {  // a path is used once
        const VtPathfinder2D& finder = VtFieldTileMgr::Get()->PathFinder();
        // A path can be walked only from its first tile, and the pet may have ended up elsewhere
        // on this player's screen.
        if (finder.MakeTileCoordByID(path.begin()->first) == pet->MyCoord())
            pet->MoveByPath(path, nullptr, 0);
        else  // the path starts elsewhere, so the pet finds its own way to the path's end
            WalkTo(finder.MakeTileCoordByID(std::next(path.begin(), std::ssize(path) - 1)->first));
    }
}

void VtPetAICtrl::WalkTo(TileCoord coord) {
    // If the pet can't walk to `coord`, the pet stops.
    if (PetHandler->Move(coord) != VtObjectHandler::MoveByPath) StopMoveByPath();
}

void VtPetAICtrl::OnPetMoveStart(VtObjectHandler& pet) {
    OnPetMoving = true;
    // Zero tells CheckStall to take a new starting position, so the time before this walk doesn't
    // count.
    lastTime = 0;
}

// If somebody else stands where the pet arrives, the pet goes on to a free tile nearby, if there is one.
void VtPetAICtrl::OnPetMoveComplete(VtObjectHandler& pet) {
    // Comes first, so that the pet counts as standing before WalkTo may start the next walk and
    // set OnPetMoving again.
    Stand();
    const VtPetManager* pets = VtPetManager::Get();
    const VtObjectChar* figure = FigureOf(PetHandler);
    if (!pets || !figure || !pets->IsTaken(figure->MyCoord(), this)) return;
    const auto tile = FindTileNear(figure->MyCoord(), 1, MostJumpRings);
    // FindTileNear falls back to a taken tile if it finds no free one. Without this check, the pet
    // could go from one taken tile to another.
    if (tile && !pets->IsTaken(*tile, this)) WalkTo(*tile);
}

void VtPetAICtrl::Stand() {
    OnPetMoving = false;
    if (VtSkelAnimControl* control = PetHandler ? PetHandler->SkelAnimControl() : nullptr)
        control->SetAniState(Pet_stand01, ePlayType::AutoSetting, true, true);
}

// Also sets the standing animation and clears OnPetMoving, so callers needn't wait for the pet's
// move event.
void VtPetAICtrl::StopMoveByPath() {
    if (VtObjectChar* pet = FigureOf(PetHandler)) pet->StopByPath();
    Stand();
}

// Stops a pet that is stuck. The pet then waits until its owner starts to walk again.
void VtPetAICtrl::CheckStall() {
    const double now = Clock::GameTime();
    if (lastTime == 0) {
        lastTime = now;
        lastPos = PetHandler->GetNode().GetPosition();
    }
    // Positions are compared about once a second, not in each frame. If the first one is taken at
    // 10.0, the next comparison is in the first frame after 11.0. A pet that gets stuck just after
    // a comparison is therefore stopped up to about two seconds later.
    if (now - lastTime <= StallSeconds) return;
    lastTime = now;
    const glm::vec3 position = PetHandler->GetNode().GetPosition();
    if (std::exchange(lastPos, position) != position) return;
    // Without this, the routine would send the stuck pet off again at its next check.
    m_Routine.Stop();
    StopMoveByPath();
}

// The time starts again even if the pet can't show its anger. A pet that walks when the 8 seconds
// are over gets its next chance 8 seconds later.
void VtPetAICtrl::CheckAnger() {
    const double now = Clock::GameTime();
    if (mPetAngryTime == 0) mPetAngryTime = now;
    if (now - mPetAngryTime < AngerInterval) return;
    mPetAngryTime = now;
    if (!OnPetMoving && IsPlayAnimation(Pet_stand01)) PlayPetAnimation(Pet_angry01, false);
}

void VtPetAICtrl::SetIsPetAngry(bool isAngry) {
    // Only a change restarts the time, so repeated calls with the same value don't put off the
    // next display of anger.
    if (std::exchange(mIsPetAngry, isAngry) != isAngry) mPetAngryTime = 0;
}

// Tries up to 24 tiles, nearest to `wanted` first, and returns the first that is free and
// reachable. Failing that, it returns the first free tile, and then the nearest walkable tile even
// if it is taken. So a result doesn't prove that the tile is free or that the pet can get there.
std::optional<TileCoord> VtPetAICtrl::FindTileNear(TileCoord coord, int32_t minRing, int32_t maxRing,
                                                   std::optional<TileCoord> wanted) const {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    const VtObjectChar* pet = FigureOf(PetHandler);
    const VtPetManager* pets = VtPetManager::Get();
    if (!tiles || !pet || !pets) return std::nullopt;
    const auto find = [&](int32_t rank) {
        return tiles->GetNearWalkableTileCoord(eVtWalkableKind::CharObject, coord, wanted.value_or(pet->MyCoord()),
                                               minRing, maxRing, rank);
    };
    // The search starts at the tile, not at the pet. So it ends sooner if the tile is fenced in.
    const auto isReached = [&](TileCoord tile) {
        VtWaypointMap path;
        return tiles->PathFinder().FindPath(eVtWalkableKind::CharObject, tile, pet->MyCoord(), path);
    };
    std::optional<TileCoord> free;
    for (int32_t rank = 0; rank < MostTilesToTry; ++rank) {
        const auto tile = find(rank);
        if (!tile || pets->IsTaken(*tile, this) || IsTooClose(*tile)) continue;
        // The path search comes after the cheaper checks, so it runs only for tiles that are free.
        if (isReached(*tile)) return tile;
        if (!free) free = tile;
    }
    return free ? free : find(0);
}

// Brings the pet near its owner, unless it is already there. If the owner has sat down, the pet walks. Otherwise, the
// pet is put on its new tile at once.
void VtPetAICtrl::MoveDirect(TileCoord baseCoord) {
    const VtObjectChar* pet = FigureOf(PetHandler);
    // Stored even if the pet has no figure yet, so that the next call knows where the owner came
    // from.
    const TileCoord cameFrom = std::exchange(ownerPlace, baseCoord);
    if (!pet) return;
    const TileCoord own = pet->MyCoord(), way = own.Sub(baseCoord);
    const int32_t rings = std::max(std::abs(way.x), std::abs(way.y));
    // The seated owner would overlap a pet this close, so the pet has to move even if its tile is
    // within range.
    const bool isSeat = OwnerHandler->DoAttachTargetCtrl() != nullptr, isHidden = isSeat && IsTooClose(own);
    if (!OnPetMoving && rings >= 1 && rings <= MostJumpRings && PetHandler->CanStandOn(own) && !isHidden)
        return m_Routine.Stop();
    // At a distance of 0, the owner has been put on the pet's own tile. The pet then goes to the
    // side that the owner came from. Otherwise, it stays as near as possible to its present tile.
    const auto tile = FindTileNear(baseCoord, 1, MostJumpRings, rings == 0 ? cameFrom : own);
    if (!tile) return;
    if (!isSeat) return PutOn(*tile);
    m_Routine.Stop();
    WalkTo(*tile);
}

void VtPetAICtrl::InitPostion() {
    const VtObjectChar* owner = FigureOf(OwnerHandler);
    if (!owner) return;
    if (const auto tile = FindTileNear(owner->MyCoord(), FollowRing, MostFollowRings)) PutOn(*tile);
    // PutOn has stopped the routine, and the owner's start event is already over. Without this
    // call, the pet would stay behind until the owner's next walk.
    if (owner->IsMoveRoutine) OnOwnerMoveStart(*OwnerHandler);
}

void VtPetAICtrl::MakeRoom() {
    const VtObjectChar *pet = FigureOf(PetHandler), *owner = FigureOf(OwnerHandler);
    if (!pet || !owner) return;
    const bool isInWay = !IsOwnerMoving() && !OnPetMoving && IsTooClose(pet->MyCoord());
    // A pet on a blocked tile is moved even during a walk, but the overlap counts only while both
    // stand.
    if (isInWay || !PetHandler->CanStandOn(pet->MyCoord())) InitPostion();
}

// Somebody who walks doesn't take up a tile. For a standing owner, the distance is checked instead
// of the tile, so neighbouring tiles may count as well.
bool VtPetAICtrl::IsEitherOn(TileCoord coord) const {
    const VtObjectChar *pet = FigureOf(PetHandler), *owner = FigureOf(OwnerHandler);
    return (pet && !OnPetMoving && pet->MyCoord() == coord) || (owner && !owner->IsMoveRoutine && IsTooClose(coord));
}

// Also checks IsMoveRoutine, because OnOwnerMoving stays true after an interrupted walk.
bool VtPetAICtrl::IsOwnerMoving() const {
    const VtObjectChar* owner = FigureOf(OwnerHandler);
    return OnOwnerMoving && owner && owner->IsMoveRoutine;
}

// Compares world positions, not tiles, and both distances must be small. With OwnersRoom at 0.4 by
// 1, a tile 0.3 to the side and 0.5 above is too close, but a tile 0.5 to the side isn't, whatever
// its height.
bool VtPetAICtrl::IsTooClose(TileCoord coord) const {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    if (!tiles || !OwnerHandler) return false;
    const glm::vec2 place(tiles->GetWorldPosByTileCoord(coord, eVtFieldZValue::Object));
    const glm::vec2 way = glm::abs(place - glm::vec2(OwnerHandler->GetNode().GetPosition()));
    return way.x < OwnersRoom.x && way.y < OwnersRoom.y;
}

// Needs a pet with a figure; the callers get their tile from FindTileNear, which finds none
// without a figure. The routine and the walk are stopped first, or they would carry the pet away
// from its new tile.
void VtPetAICtrl::PutOn(TileCoord coord) {
    m_Routine.Stop();
    StopMoveByPath();
    PetHandler->mCharObject->SetPositionByTileCoord(coord, false);
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::DynamicObject, "VtPetAICtrl.PutOn", true);
}

VtWaypointMap VtPetAICtrl::MoveOnSquare(TileCoord baseCoord) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    const auto tile = FindTileNear(baseCoord, FollowRing, MostFollowRings);
    VtWaypointMap path;
    // FindTileNear has also checked the tile manager and the pet's figure, so both can be used
    // without a check below. The result is empty if there is no tile or no path to it.
    if (!tile) return {};
    const TileCoord start = PetHandler->mCharObject->MyCoord();
    if (!tiles->PathFinder().FindPath(eVtWalkableKind::CharObject, start, *tile, path)) return {};
    SetSquarePaths(path, tiles->GetWorldPosByTileCoord(*tile, eVtFieldZValue::Object));
    return path;
}

void VtPetAICtrl::SetSquarePaths(VtWaypointMap resultPaths, glm::vec2 targetPos) {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    // An empty path makes PlayPetAI let a standing pet find its own way.
    SquarePaths = tiles && tiles->PathFinder().IsValidPath(resultPaths) ? std::move(resultPaths) : VtWaypointMap();
    OwnerTargetPosition = targetPos;
}

void VtPetAICtrl::PlayPetAnimation(Ref_AnimationLists status, bool force) {
    if (!PetHandler || IsPlayAnimation(status)) return;
    // The walk has to end first, because StopMoveByPath sets the standing animation and would
    // replace the new one.
    if (OnPetMoving) StopMoveByPath();
    if (VtSkelAnimControl* control = PetHandler->SkelAnimControl())
        control->SetAniState(status, ePlayType::AutoSetting, true, force);
}

bool VtPetAICtrl::IsPlayAnimation(Ref_AnimationLists status) const {
    const VtSkelAnimControl* control = PetHandler ? PetHandler->SkelAnimControl() : nullptr;
    return control && control->CurrentAniStateName() == VtEnum::Ref_AnimationLists_GetName(status);
}

void VtPetAICtrl::TurnToEachOther() {
    VtObjectChar *owner = FigureOf(OwnerHandler), *pet = FigureOf(PetHandler);
    if (!owner || !pet) return;
    // With the pet at x = 2 and the owner at x = 5, the pet is on the left. So the pet looks right
    // and the owner looks left.
    const bool isPetLeft = pet->GetPosition().x < owner->GetPosition().x;
    Turn(*pet, !isPetLeft);
    VtSkelAnimControl* control = owner->SkelAnimControl();
    const VtFieldActionCtrl* spot = OwnerHandler->DoAttachTargetCtrl();
    if (!control || (spot && spot->animStateName != owner->StandAnimation())) return;  // the owner isn't standing
    control->SetIsDirFront(true);
    control->SetIsDirLeft(isPetLeft);
    // Forced only if the owner isn't already in this animation, so that repeated calls don't start
    // it again.
    control->SetAniState(search_down, ePlayType::AutoSetting, true, !control->IsMatchingOrRandomAnimation(search_down));
}

void VtPetAICtrl::StopBoth() {
    if (OwnerHandler) OwnerHandler->StopMove();
    // An interrupted walk leaves this flag set, so it is cleared by hand.
    OnOwnerMoving = false;
    m_Routine.Stop();
    if (OnPetMoving) StopMoveByPath();
}

void VtPetAICtrl::TouchAnimation() {
    if (!PetHandler) return;
    // Comes first, so that the routine can't walk the pet away during the animation and the two
    // stand still when they are turned.
    StopBoth();
    TurnToEachOther();
    PlayPetAnimation(Pet_happy01, true);
    VtPetManager::PlayPetSound(ePetSoundType::Touch, PetHandler->DisplayPetID);
}

void VtPetAICtrl::GiveFoodAnimation() { TurnToEachOther(); }

void VtPetAICtrl::LevelUpAnimation() {
    if (VtObjectChar* pet = FigureOf(PetHandler)) Turn(*pet, true);
    PlayPetAnimation(Pet_levelup01, false);
}

void VtPetAICtrl::SetActive(bool active) {
    if (!PetHandler) return;
    // Showing the pet again doesn't restart the routine. The pet follows again when its owner next
    // starts to walk.
    if (!active) m_Routine.Stop();
    PetHandler->SetIsObjectActive(active);
}

void VtPetAICtrl::DespawnImmediate() {
    // Reset clears PetHandler, so the reference is kept for the pool.
    const Ref<VtObjectHandler> pet = PetHandler;
    Reset();
    if (pet && ObjectPoolManager::instance) ObjectPoolManager::instance->DespawnPet(pet.Get());
}

Routine VtPetAICtrl::Despawn(Ref<VtPetAICtrl> pet) {
    if (!pet) co_return;
    const Ref<VtObjectHandler> owner = pet->OwnerHandler;
    // The pet stops following at once, but stays visible until the wait is over.
    pet->m_Routine.Stop();
    co_await Seconds(FarewellSeconds);
    // During the wait, the pool may have reused the object for another player's pet.
    if (pet && pet->OwnerHandler == owner) pet->DespawnImmediate();
}
