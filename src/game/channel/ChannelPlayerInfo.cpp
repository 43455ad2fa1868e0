/*
 * Turns what the server says about a player in a channel into an avatar on the field. The
 * constructor reads the player's look, MakeSquareChar takes an avatar from the pool and dresses
 * it, and Place, Walk and Sit put it where it belongs. `tile` is the tile the avatar stands on or
 * walks to, and FindFreeTile reads it from the other players to keep avatars apart. A `seat` of
 * zero or more means that the player sits. While there is no avatar, ObjectHandler is null and the
 * methods that change it return early.
 */
#include "game/channel/ChannelPlayerInfo.h"

#include "core/tasks/VtTask.h"
#include "core/text/ForeignJson.h"
#include "engine/base/Utf16.h"
#include "game/channel/chat/VtUIWindowChannelChat.h"
#include "game/channel/VtChannelMgr.h"
#include "game/characters/MovePathData.h"
#include "game/characters/ObjectPoolManager.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/scenery/VtFieldSharedActionCtrl.h"
#include "game/guild/office/CDGuild.h"
#include "game/items/VtUtilItem.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/player/Me.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/profile/VtRequestProfile.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/OtherUserType.h"

using eDisplay = VtObjectHandler::eDisplay;

namespace {

const Color FriendNameColor{1, 0.93333334f, 0.30588236f, 1}, GuildNameColor{0.33333334f, 0.4745098f, 0.79607844f, 1};
constexpr size_t LongestName = 40;  // in letters
constexpr size_t MostPerfumes = 20;
// If another player's walk began longer ago than this, the avatar skips the part already walked. Shorter delays are
// normal: messages take time, and timestamps are in whole seconds.
constexpr float LateSeconds = 2;
// If an avatar is farther than this from the start of its path, the avatar jumps there. Otherwise, it walks there.
constexpr float MostDetour = 3;

bool IsInGuildHall() { return ObjectManager::GetCurFieldType() == FieldType::Association; }

// The path must not be empty. Walk calls this only with a path from ReadWalk, which has at least
// two waypoints.
glm::vec2 StartOf(const VtWaypointMap& path) {
    return VtFieldTileMgr::Get()->PathFinder().GetNode(path.begin()->first)->position;
}

}  // namespace

// A walking player counts at the destination, because that is the tile that will be occupied.
// Otherwise the current tile counts.
TileCoord GoalOf(const VtObjectHandler& me) {
    return me.mCharObject->IsMoveRoutine ? me.LastMoveTargetCoord() : me.mCharObject->MyCoord();
}

ChannelPlayerInfo::ChannelPlayerInfo(const PlayerInfo2& member, const Text& playerId)
    : PlayerInfo_(member),
      bFriend(CDFriend::Get()->IsNimboFriend(playerId)),
      bGuild(CDGuild::Get()->IsNimboGuild(playerId)),
      PlayerData(ReadLook(member, playerId)) {
    bMyChar = IsMe(playerId);
    PlayerInfo_.playerId = playerId;
    SetNickname(member.nickname);
    // The look has already been read from the properties of `member`, so this copy doesn't need to
    // keep them.
    PlayerInfo_.properties.clear();
    // ReadWalk reads the location without a test, so there must always be one.
    if (!PlayerInfo_.location) PlayerInfo_.location.Make();
}

void ChannelPlayerInfo::SetNickname(const Text& nickname) { PlayerInfo_.nickname = Utf16Prefix(nickname, LongestName); }

void ChannelPlayerInfo::OnCharClick() const { VtTask::Request(VtRequest::_GetUserProfile(PlayerInfo_.playerId, "")); }

void ChannelPlayerInfo::OnBallonDialogClick() const {
    const VtChannelMgr* channel = VtChannelMgr::Current();
    VtUIWindowChannelChat* chat = channel ? channel->ChatWindow() : nullptr;
    // The message can be brought into view only while the chat window is open.
    if (chat && chat->IsShowWindow()) chat->FocusLayoutRect(lastmessageId);
}

// The look is JSON that comes from another player's game, so it is checked and cut to size.
// Invalid JSON or a missing avatar gives null, and MakeSquareChar then creates nothing. A list of
// 25 perfumes is cut to the first 20.
Box<Guild_PlayerData> ChannelPlayerInfo::ReadLook(const PlayerInfo2& member, const Text& playerId) {
    const Value* json = member.properties.Find(playerId);
    std::optional<Guild_PlayerData> look = ReadForeignJson<Guild_PlayerData>(json ? json->ToText() : "");
    if (!look || !look->avatar) return nullptr;
    look->title = Utf16Prefix(look->title, LongestName);
    if (look->PerfumeItems.size() > MostPerfumes) look->PerfumeItems.resize(MostPerfumes);
    return std::move(*look);
}

void ChannelPlayerInfo::MakeSquareChar() {
    ObjectPoolManager* pool = ObjectPoolManager::instance.Get();
    VtObjectHandler* avatar = PlayerData && pool ? pool->SpawnPlayerHandler() : nullptr;
    if (!avatar) return;
    avatar->SetDisplayType(IsInGuildHall() ? eDisplay::GuildChar : eDisplay::SquareChar);
    avatar->GetNode().name = PlayerInfo_.nickname;
    // Must be set before Dress, which works on ObjectHandler and returns at once if it is null.
    ObjectHandler = avatar;
    Dress();
    // Dressing can fail to produce a figure. The avatar then goes back to the pool, and
    // ObjectHandler is cleared so that no other method uses it.
    if (!avatar->mCharObject) {
        ObjectHandler = nullptr;
        return pool->DespawnPlayer(avatar);
    }
    // The avatar gets its place before the pet appears, because ShowPet spawns the pet at the
    // avatar's tile.
    Place();
    if (seat >= 0) Sit(ePlayType::ImmediateNext);
    ShowPet();
    ShowEffects();
}

void ChannelPlayerInfo::RemoveAvatar() {
    if (VtPetManager* pets = VtPetManager::Get()) pets->Despawn(PlayerInfo_.playerId, true);
    // The field is cleared before the avatar goes back to the pool, so this object doesn't hold on
    // to an avatar that the pool may give to another player.
    const Ref<VtObjectHandler> avatar = std::exchange(ObjectHandler, nullptr);
    if (avatar && ObjectPoolManager::instance) ObjectPoolManager::instance->DespawnPlayer(avatar.Get());
}

void ChannelPlayerInfo::SetShown(bool isShown) {
    if (!ObjectHandler) return;
    ObjectHandler->SetIsObjectActive(isShown);
    VtPetManager* pets = VtPetManager::Get();
    const VtPetAICtrl* pet = pets ? pets->GetPetAICtrl(PlayerInfo_.playerId) : nullptr;
    if (pet && pet->PetHandler) pet->PetHandler->SetIsObjectActive(isShown);
    // The speech balloon is hidden as well. The position needs no update until the avatar is shown
    // again.
    if (!isShown) return ObjectHandler->SetHideBallonDialog(true);
    if (seat >= 0)
        Sit(ePlayType::ImmediateNext);
    else
        Place();
    // OnMoveDirectly brings the pet to its owner, who may have walked while both were hidden.
    if (ObjectHandler->mCharObject)
        ObjectHandler->OnMoveDirectly(seat >= 0 ? ObjectHandler->mCharObject->MyCoord() : tile);
}

void ChannelPlayerInfo::Dress() {
    if (!ObjectHandler || !PlayerData) return;
    const Ref<VtObjectChar> oldFigure = ObjectHandler->mCharObject;
    // Saved before InitCustomObject, because that call can replace the figure. The Ref in
    // oldFigure then becomes empty, and a changed body type would look like a first figure.
    const bool isFirst = !oldFigure;
    const auto look = std::make_shared<CDChar>();
    look->SetByDB(PlayerData->avatar.Get());
    ObjectHandler->InitCustomObject(look);
    VtObjectChar* character = ObjectHandler->mCharObject.Get();
    // If the old figure still exists, it was only dressed again. It keeps its click handler, its
    // name and its place.
    if (!character || oldFigure) return;
    // The figure is new, because the avatar had none or has changed its body type.
    character->OnClickPlayer = {ObjectHandler.Get(), &VtObjectHandler::ObjectClick};
    ShowRelation();
    if (isFirst) return;  // MakeSquareChar itself places a new avatar
    Place();
    if (seat >= 0) Sit(ePlayType::ImmediateNext);
}

void ChannelPlayerInfo::ShowEffects() {
    if (!ObjectHandler || !PlayerData) return;
    List<int32_t> itemIds, petIds;
    // The cast relies on the look being a CDChar, which is the type that Dress hands over.
    if (ObjectHandler->CustomCharLook)
        static_cast<const CDChar&>(*ObjectHandler->CustomCharLook).GetEffectBuffItemIDList(itemIds);
    // The ids come from the other player's data, so only those that the item table knows as effect
    // items are used.
    for (const int32_t itemId : PlayerData->PerfumeItems)
        if (VtUtil::IsEffectBuffItem(DBC_ItemData::GetData(itemId, false))) itemIds.push_back(itemId);
    if (PlayerData->petInfo && PlayerData->petInfo->isEquip) petIds.push_back(PlayerData->petInfo->PetId);
    ObjectHandler->UpdateEffectBuff(itemIds, petIds);
}

void ChannelPlayerInfo::ShowPet() {
    VtPetManager* pets = VtPetManager::Get();
    if (!ObjectHandler || !ObjectHandler->mCharObject || !PlayerData || !pets) return;
    const Text& playerId = PlayerInfo_.playerId;
    const UserSimplePetInfo pet = PlayerData->petInfo ? *PlayerData->petInfo : UserSimplePetInfo();
    // A pet that isn't equipped or isn't in the table is removed, including one that is still on
    // the field from before.
    if (!pet.isEquip || !DBC_PetData::GetData(pet.PetId, false)) return pets->Despawn(playerId, false);
    const VtPetAICtrl* present = pets->GetPetAICtrl(playerId);
    const VtObjectHandler* figure = present ? present->PetHandler.Get() : nullptr;
    // If the same pet at the same evolution level is already there, it stays as it is. A change of
    // either one spawns it again.
    if (figure && figure->DisplayPetID == pet.PetId && figure->DisplayPetEvolutionLv == pet.EvolutionLv) return;
    pets->Spawn(playerId, pet.PetId, pet.EvolutionLv, *ObjectHandler, ObjectHandler->mCharObject->MyCoord(), false,
                false, false);
}

void ChannelPlayerInfo::ShowRelation() {
    if (!ObjectHandler || !PlayerData) return;
    ObjectHandler->CustomChar_NickName = PlayerInfo_.nickname;
    ObjectHandler->CustomChar_Title = PlayerData->title;
    const Color stranger = IsInGuildHall() ? GuildNameColor : Color(1);
    // Friendship comes before the guild: a friend has the friend colour in the guild hall, too.
    ObjectHandler->CustomChar_NameColor = bFriend ? FriendNameColor : stranger;
    ObjectHandler->ShowTitle();
    // Everybody in the guild hall counts as a guild mate. A friend there gets the balloon for
    // Both. In the square, a guild mate who isn't a friend gets the Guild balloon but keeps the
    // plain name colour, and a stranger gets no balloon.
    const bool isMate = bGuild || IsInGuildHall();
    if (bFriend || isMate)
        ObjectHandler->SpawnOuterBallon(PlayerData->ProfileUrl, bFriend && isMate ? OtherUserType::Both
                                                                : bFriend         ? OtherUserType::Friends
                                                                                  : OtherUserType::Guild);
    else
        ObjectHandler->DestroyOuterBallon();
}

// Finds a tile for the avatar, at or near `wanted`. If possible, the tile is walkable and no other avatar stands on it.
// If `isWantedTaken` is true, somebody is about to stand on `wanted`.
TileCoord ChannelPlayerInfo::FindFreeTile(TileCoord wanted, bool isWantedTaken) const {
    constexpr int32_t Room = 2, MostRings = 10;  // the preferred distance to other avatars, and the search radius
    const VtFieldTileMgr& tiles = *VtFieldTileMgr::Get();
    const VtChannelMgr* channel = VtChannelMgr::Current();
    if (!channel) return wanted;
    std::vector<TileCoord> taken;
    if (isWantedTaken) taken.push_back(wanted);
    for (const auto& [playerId, other] : channel->Players.ChannelPlayerInfos()) {
        const VtObjectChar* character = other->ObjectHandler ? other->ObjectHandler->mCharObject.Get() : nullptr;
        // Seated avatars take no tile. The local player's tile is read from the avatar itself, the
        // others' from `tile`, which already holds the goal of their walk.
        if (other.get() != this && character && other->seat < 0)
            taken.push_back(other->bMyChar ? GoalOf(*other->ObjectHandler) : other->tile);
    }
    // With room 1 only the same tile is taken. With room 2 its eight neighbours are, too: next to
    // an avatar on (5, 5), the tile (6, 6) isn't free but (7, 5) is.
    const auto isFree = [&](TileCoord coord, int32_t room) {
        return std::ranges::none_of(taken, [&](TileCoord other) {
            return std::abs(other.x - coord.x) < room && std::abs(other.y - coord.y) < room;
        });
    };
    // RealEndCoord lies just outside the field, so the last valid tile is one less in both
    // directions.
    const TileCoord last = tiles.RealEndCoord.Sub({1, 1});
    wanted = {std::clamp(wanted.x, tiles.RealStartCoord.x, last.x),
              std::clamp(wanted.y, tiles.RealStartCoord.y, last.y)};
    // If no walkable tile is near, the clamped tile is kept.
    wanted = tiles.GetNearWalkableTileCoord(wanted, MostRings).value_or(wanted);
    if (isFree(wanted, 1)) return wanted;
    // Searches square rings from the inside out. Somebody stands on `wanted` itself, so rings
    // smaller than `room` can't have a free tile. The step of x visits each tile of the top and
    // bottom rows but only the two ends of the other rows: in ring 2 at y = 0, x is -2 and then 2.
    for (int32_t room = Room; room > 0; --room)  // prefers a tile that isn't next to another avatar
        for (int32_t ring = room; ring <= MostRings; ++ring)
            for (int32_t y = -ring; y <= ring; ++y)
                for (int32_t x = -ring; x <= ring; x += std::abs(y) == ring ? 1 : 2 * ring) {
                    const TileCoord beside = wanted.Add({x, y});
                    if (tiles.IsWalkableTile(beside) && isFree(beside, room)) return beside;
                }
    // Everything nearby is occupied, so avatars may share a tile.
    return wanted;
}

// Updates `tile` from the player's location and fits the received path to it. Returns nullopt if
// there is nothing to walk. `tile` is valid even then, but MovePaths keeps its old content.
std::optional<MovePathData> ChannelPlayerInfo::ReadWalk() {
    VtFieldTileMgr& field = *VtFieldTileMgr::Get();
    tile = FindFreeTile({PlayerInfo_.location->locationX, PlayerInfo_.location->locationY});
    std::optional<MovePathData> walk = MovePathData::Read(PlayerInfo_.location->path, field);
    if (!walk || walk->MovePaths.size() < 2) return std::nullopt;
    // The goal is the last waypoint in the order of the map, so the changes below depend on a new
    // entry going to the end.
    const auto goal = [&] { return std::next(walk->MovePaths.begin(), std::ssize(walk->MovePaths) - 1)->first; };
    const int32_t end = field.PathFinder().MakeIDByTileCoord(tile);
    // The free tile may differ from the end of the path. If it isn't on the path, it replaces the
    // last waypoint: A, B, C with the end D becomes A, B, D. If it is on the path, the path is cut
    // there: A, B, C with the end B becomes A, B.
    if (!walk->MovePaths.Contains(end)) {
        walk->MovePaths.Remove(goal());
        walk->MovePaths.Set(end, {});
    }
    while (goal() != end) walk->MovePaths.Remove(goal());  // the tiles after `end` may be occupied
    // If the free tile is the start of the path, only one waypoint is left and there is no walk.
    if (walk->MovePaths.size() < 2) return std::nullopt;
    MovePaths = walk->MovePaths;
    return walk;
}

void ChannelPlayerInfo::Place() {
    VtObjectChar* character = ObjectHandler ? ObjectHandler->mCharObject.Get() : nullptr;
    if (!VtFieldTileMgr::Get() || !character) return;
    const std::optional<MovePathData> walk = ReadWalk();
    // The avatar is first put on its final tile, where it stays if there is no walk. Another
    // player's walk is then resumed at the point it should have reached by now. The local player's
    // avatar doesn't replay its path.
    character->SetPositionByTileCoord(tile, false);
    if (walk && !bMyChar) character->MoveByPath(MovePaths, walk->PassSecond());
}

void ChannelPlayerInfo::Walk() {
    VtObjectChar* character = ObjectHandler ? ObjectHandler->mCharObject.Get() : nullptr;
    if (!VtFieldTileMgr::Get() || !character) return;
    std::optional<MovePathData> walk = ReadWalk();
    // Without a usable path, the avatar is simply sent to its new tile.
    if (!walk) {
        ObjectHandler->StopMove();
        ObjectHandler->Move(tile);
        return;
    }
    const float seconds = walk->PassSecond();
    // After 3.5 seconds the avatar starts 3.5 seconds into the path. After 1.5 seconds it walks
    // the whole path, and only its distance from the start decides between jumping there and
    // walking there.
    if (seconds > LateSeconds) {
        ObjectHandler->StopMove();
        character->MoveByPath(MovePaths, seconds);
        // No movement was started, so the walk is already over and the avatar goes straight to the
        // goal. The pet needs no path then.
        if (!character->IsMoveRoutine) return ObjectHandler->OnMoveDirectly(tile);  // brings the pet, too
    } else if (glm::distance(glm::vec2(character->GetPosition()), StartOf(MovePaths)) > MostDetour) {
        character->MoveByPath(MovePaths, 0.0f);
    } else {
        character->MoveByPath(MovePaths, nullptr, 0);
    }
    LeadPet(std::move(walk->MovePetPaths), {walk->targetPostion.x, walk->targetPostion.y});
}

void ChannelPlayerInfo::StepAside() {
    if (!VtFieldTileMgr::Get() || !ObjectHandler || !ObjectHandler->mCharObject) return;
    // The argument `true` treats `tile` as taken, because the local player is about to walk there.
    tile = FindFreeTile(tile, true);
    // `tile` already holds the new place, so other avatars that look for a tile avoid it while
    // this one is still walking.
    ObjectHandler->StopMove();
    ObjectHandler->Move(tile);
}

void ChannelPlayerInfo::LeadPet(VtWaypointMap paths, glm::vec2 target) const {
    VtPetAICtrl* pet = VtPetManager::Get() ? VtPetManager::Get()->GetPetAICtrl(PlayerInfo_.playerId) : nullptr;
    // Without paths for the pet, its current movement isn't interrupted.
    if (!pet || paths.empty()) return;
    pet->StopMoveByPath();
    pet->SetSquarePaths(std::move(paths), target);
}

void ChannelPlayerInfo::Sit(ePlayType playType) {
    // There is no spot if the seat doesn't exist on this field, and the avatar then stays where it
    // is.
    VtFieldActionCtrl* spot = VtFieldSharedActionCtrl::GetActionCtrl(seat);
    if (!spot || !ObjectHandler || !ObjectHandler->mCharObject) return;
    // The server has given this player the seat, so anybody else on it gets up.
    if (VtObjectHandler* other = spot->AttachedHandler(); other && other != ObjectHandler.Get()) other->GetUp();
    // A walk still in progress has to end first, or it would go on moving the figure after it has
    // been attached to the seat.
    ObjectHandler->mCharObject->StopByPath();
    spot->DoAttachAction(*ObjectHandler, playType);
}
