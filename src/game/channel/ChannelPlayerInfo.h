// A player in the channel of the square or the guild hall. To update the avatar, set the data, such as PlayerData.
// Then call a function such as Dress.
#pragma once

#include "engine/scene/Object.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "generated/net/chat.h"

struct MovePathData;
class VtObjectHandler;
enum class ePlayType : int32_t;

// The tile on which the local player's avatar stands, or to which it walks. For other avatars, see `tile` below.
TileCoord GoalOf(const VtObjectHandler& me);

struct ChannelPlayerInfo {
    ChannelPlayerInfo(const PlayerInfo2& member, const Text& playerId);
    // Reads the look that a player has published for the avatar. Returns null if the data is invalid.
    static Box<Guild_PlayerData> ReadLook(const PlayerInfo2& member, const Text& playerId);

    // Creates the avatar, its pet and its effects at the player's location. Does nothing if PlayerData is null.
    void MakeSquareChar();
    // Removes the avatar and the pet.
    void RemoveAvatar();
    // Shows or hides the avatar and the pet. Showing them also moves them to the player's latest location.
    void SetShown(bool isShown);

    // Puts the avatar at the player's location. If the player is walking, the avatar walks along the same path.
    void Place();
    // Moves the avatar along the player's new path. If there is no path, the avatar walks to the player's new tile.
    void Walk();
    // Makes way for the local player's avatar, by moving to a free tile nearby.
    void StepAside();
    // Puts the avatar on the shared object `seat`. Any other avatar there gets up.
    void Sit(ePlayType playType);
    // Gives the avatar the look in PlayerData.
    void Dress();
    void ShowPet();
    // Shows the effects of clothes, perfumes and the pet.
    void ShowEffects();
    void SetNickname(const Text& nickname);
    // Shows the player's profile.
    void OnCharClick() const;
    // If the chat is open, scrolls it to the player's latest line.
    void OnBallonDialogClick() const;
    // Shows the player's name and title. While a friend or guild member is out of view, their photo at the edge of the
    // screen shows where they are.
    void ShowRelation();

    Ref<VtObjectHandler> ObjectHandler;  // null until the avatar has been made
    PlayerInfo2 PlayerInfo_;             // with the player's last known location
    bool bMyChar = false;
    bool bFriend = false;
    bool bGuild = false;               // in the local player's guild
    int64_t lastmessageId = 0;         // of the player's last chat line
    int32_t seat = -1;                 // the index of the shared object that the player uses; -1 for none
    Box<Guild_PlayerData> PlayerData;  // the avatar, level and title that the player has published; null if invalid
    VtWaypointMap MovePaths;           // the last walk
    TileCoord tile;                    // where the avatar stands or walks to; for the local player, see GoalOf

private:
    TileCoord FindFreeTile(TileCoord wanted, bool isWantedTaken = false) const;
    // Updates `tile` from the player's last known location. If the player has walked there, also updates MovePaths, and
    // returns the walk.
    std::optional<MovePathData> ReadWalk();
    void LeadPet(VtWaypointMap paths, glm::vec2 target) const;
};
