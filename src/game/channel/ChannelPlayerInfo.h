// A player in the channel of the square or the guild hall. This record always holds their latest known state, and its
// functions make the avatar show that state. Most of them do nothing until the avatar has been made.
#pragma once

#include "engine/scene/Object.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "generated/net/chat.h"

struct MovePathData;
class VtObjectHandler;
enum class ePlayType : int32_t;

// The tile on which the local player's avatar stands, or to which it walks.
TileCoord GoalOf(const VtObjectHandler& me);

struct ChannelPlayerInfo {
    ChannelPlayerInfo(const PlayerInfo2& member, const Text& playerId);
    // Reads what a member has published about their look; none if it can't be read.
    static Box<Guild_PlayerData> ReadLook(const PlayerInfo2& member, const Text& playerId);

    // Makes the avatar, with pet and effects, where the player is now. Does nothing if PlayerData is null.
    void MakeSquareChar();
    // Removes the avatar and the pet.
    void RemoveAvatar();
    // Shows or hides the avatar and the pet. When shown again, they are where the player is by now.
    void SetShown(bool isShown);

    // Puts the avatar where the player is, or lets it join the walk that the player is on.
    void Place();
    // Moves the avatar along the player's new path or, if there is none, to the player's new tile.
    void Walk();
    // Makes way for the local player's avatar, by moving to a free tile nearby.
    void StepAside();
    // Puts the avatar on the shared object that `seat` names, even if somebody else is still on it.
    void Sit(ePlayType playType);
    // Gives the avatar the look in PlayerData. The avatar stays where it is, or on its seat.
    void Dress();
    void ShowPet();
    // Shows the effects of clothes, perfumes and the pet.
    void ShowEffects();
    void SetNickname(const Text& nickname);
    // Shows the player's profile.
    void OnCharClick() const;
    // Scrolls an open chat to what the player has said last.
    void OnBallonDialogClick() const;
    // Shows the player's name and title. For a friend or guild member who is out of view, it also shows their photo at
    // the screen's edge, pointing to the avatar. Colours tell friends from guild members.
    void ShowRelation();

    Ref<VtObjectHandler> ObjectHandler;  // null until the avatar has been made
    PlayerInfo2 PlayerInfo_;             // with the player's last known location
    bool bMyChar = false;
    bool bFriend = false;
    bool bGuild = false;               // in the local player's guild
    int64_t lastmessageId = 0;         // of the player's last chat line
    int32_t seat = -1;                 // the index of the shared object that the player uses; -1 for none
    Box<Guild_PlayerData> PlayerData;  // what the player has published of themselves; none if that can't be read
    VtWaypointMap MovePaths;           // the last walk
    TileCoord tile;                    // where the avatar stands or walks to, at or near PlayerInfo_.location

private:
    TileCoord FindFreeTile(TileCoord wanted) const;
    // Sets `tile` to a free tile where the player is. If the player has walked there, returns the walk, and stores its
    // path in MovePaths.
    std::optional<MovePathData> ReadWalk();
    void LeadPet(VtWaypointMap paths, glm::vec2 target) const;
};
