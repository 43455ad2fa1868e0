// The face of a friend in a list: their photo or, for an NPC without one, a picture from the icons.
#pragma once

class NimboFriendInfo;
class Sprite;
class VtUIUrlImageLoader;

void ShowFriendPhoto(const NimboFriendInfo& info, VtUIUrlImageLoader* photo, Sprite* npcImage);
