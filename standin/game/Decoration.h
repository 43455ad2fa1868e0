// The decoration result of a player's home, which the login and every reply that changes the home carry.
#pragma once

struct DecoInfo;
struct UserFieldData;
struct UserInfo;

// Objects and skins of the fields outdoors count one by one; a room adds the points that its record holds.
DecoInfo CalculateDecoInfo(const UserInfo& info, const UserFieldData& home);
