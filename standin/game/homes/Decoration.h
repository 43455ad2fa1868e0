// Calculates the decoration points of a player's home. The server reports them at login and after each change.
#pragma once

struct DecoInfo;
struct UserField;
struct UserFieldData;
struct UserInfo;

// The highest crowding penalty that a home may have: the game's limit, plus a little for rounding errors.
constexpr float mostCrowding = 80.01f;

// Adds up the points of all outdoor objects and skins, and the points that are stored in each room's record.
DecoInfo CalculateDecoInfo(const UserInfo& info, const UserFieldData& home);
// Updates the decoration points and the filled tiles in `room`. `decoPoint` is limited by the room's level.
void UpdateRoomDecoPoints(UserField& room, const UserFieldData& home);
// Refuses a change that crowds the home too much. Also refuses a change that spends or loses decoration points if the
// home would then have fewer than 0 points.
void CheckDecoration(const DecoInfo& before, const DecoInfo& after, bool spendsPoints);
