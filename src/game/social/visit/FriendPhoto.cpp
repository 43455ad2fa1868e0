/*
 * Shows either an NPC's icon from the data table or a player's profile image, and hides the widget
 * that isn't used.
 */
#include "game/social/visit/FriendPhoto.h"

#include "engine/ui/Sprite.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/timeline/VtUIUrlImageLoader.h"
#include "game/timeline/VtUtilPicture.h"
#include "generated/data/DBC_NpcData.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"

void ShowFriendPhoto(const NimboFriendInfo& info, VtUIUrlImageLoader* photo, Sprite* npcImage) {
    Row<DBC_NpcData> npc = nullptr;
    // For a player, info.npc is false, so no row matches and npc stays null, which selects the
    // photo below.
    for (const Row<DBC_NpcData> row : DBC_NpcData::GetAll())
        if (info.npc && row->NpcPlayerId == info.playerId()) npc = row;
    VtUtil::SetActive(npcImage, npc != nullptr);
    VtUtil::SetActive(photo, npc == nullptr);
    if (npc)
        VtUtil::SetAtlasSprite(npcImage, npc->AtlasType, npc->NpcIcon);
    else if (photo)
        VtUtil::SetProfileImage(info.profileUrl(), photo, nullptr);
}
