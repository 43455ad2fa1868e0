// The face of a friend: a player's photo, or an NPC's picture.
#pragma once

class NimboFriendInfo;
class Sprite;
class VtUIUrlImageLoader;

void ShowFriendPhoto(const NimboFriendInfo& info, VtUIUrlImageLoader* photo, Sprite* npcImage);
