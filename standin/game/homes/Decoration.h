// The decoration result of a player's home, which the login and every reply that changes the home carry.
#pragma once

struct DecoInfo;
struct UserField;
struct UserFieldData;
struct UserInfo;

// How crowded a home may be: the game's own limit, plus a little, since the game rounds in another order.
constexpr float mostCrowding = 80.01f;

// Works out a home's decoration. Objects and skins outdoors count one by one; a room adds the points of its record.
DecoInfo CalculateDecoInfo(const UserInfo& info, const UserFieldData& home);
// Makes a room's record hold the points and tiles of what is in it. Its level caps the points that count for the home.
void UpdateRoomDecoPoints(UserField& room, const UserFieldData& home);
// Refuses a change that crowds the home beyond the limit, or that leaves fewer than 0 points because it spends some or
// takes away what brought them.
void CheckDecoration(const DecoInfo& before, const DecoInfo& after, bool spendsPoints);
