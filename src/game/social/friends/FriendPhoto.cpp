/*
 * Shows one of two widgets for a friend and hides the other: the icon of an NPC found by its
 * player id, or the image loader with the profile picture.
 */
#include "game/social/friends/FriendPhoto.h"

#include "engine/ui/Sprite.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/timeline/images/VtUIUrlImageLoader.h"
#include "game/timeline/images/VtUtilPicture.h"
#include "generated/data/DBC_NpcData.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"

namespace {

// Null for an unknown one.
Row<DBC_NpcData> FindNpc(const Text& playerId) {
    for (const Row<DBC_NpcData> npc : DBC_NpcData::GetAll())
        if (npc->NpcPlayerId == playerId) return npc;
    return nullptr;
}

}  // namespace

void ShowFriendPhoto(const NimboFriendInfo& info, VtUIUrlImageLoader* photo, Sprite* npcImage) {
    // The table is searched only for an NPC without a picture address. An NPC that isn't found is
    // treated like a player, with an empty address.
    const Row<DBC_NpcData> npc = info.npc && info.profileUrl().empty() ? FindNpc(info.playerId()) : nullptr;
    VtUtil::SetActive(npcImage, npc != nullptr);
    VtUtil::SetActive(photo, !npc);
    if (npc)
        VtUtil::SetAtlasSprite(npcImage, npc->AtlasType, npc->NpcIcon);
    else
        VtUtil::SetProfileImage(info.profileUrl(), photo, nullptr);
}
