/*
 * Turns several kinds of profile record into one Person and draws it. The overloads that take a
 * record only fill a Person and pass it to Show(Person), which stores it and sets all the widgets.
 * A tap reads the stored person, so it opens whoever was shown last.
 */
#include "game/social/profile/VtUIFace.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUIWindowPopupProfile.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/net/dbplayer.h"
#include "generated/net/player.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIFace, Component, FIELD(photo), FIELD(villager), FIELD(level))
HANDLERS(VtUIFace, HANDLER(OnClick_Face))

// The villager with this id; null for a player.
static Row<DBC_NpcData> FindVillager(const Text& playerId) {
    // The prefix test spares ordinary players a walk through the whole table. An id that has the
    // prefix but matches no row also ends in null.
    if (playerId.starts_with("npc"))
        for (const Row<DBC_NpcData> npc : DBC_NpcData::GetAll())
            if (npc->NpcPlayerId == playerId) return npc;
    return nullptr;
}

void VtUIFace::Show(Person who) {
    person = std::move(who);
    VtUtil::SetActive(level.Get(), person.level > 0);
    VtUtil::SetLabelText(level.Get(), std::to_string(person.level));
    // A stored address alone is not enough: if the loader has downloads switched off, a villager
    // still gets the icon.
    const bool hasPhoto = !person.photo.empty() && photo && photo->isDownloadProfileImageOn();
    const Row<DBC_NpcData> npc = hasPhoto ? nullptr : FindVillager(person.playerId);
    VtUtil::SetActive(villager.Get(), npc != nullptr);
    // One of the two pictures is on and the other off. A player without a photo keeps the photo
    // widget.
    VtUtil::SetActive(photo.Get(), !npc);
    if (npc) VtUtil::SetAtlasSprite(villager.Get(), npc->AtlasType, npc->NpcIcon);
    // The last argument removes the previous person's photo while the new photo is loading.
    VtUtil::SetProfileImage(person.photo, photo.Get(), nullptr, person.isFromGame, person.isFromGame, {}, true);
}

void VtUIFace::Show(const UserBriefProfile& profile) {
    Show({.playerId = profile.playerId,
          .nickname = profile.nickname,
          .photo = profile.profileUrl,
          .level = profile.level});
}

void VtUIFace::Show(const NimboFriendInfo& info) {
    Show({.playerId = info.playerId(), .nickname = info.nickname(), .photo = info.profileUrl(), .level = info.level()});
}

void VtUIFace::Show(const VtFriendInfo& info) {
    const std::array photos = {info.ProfileURL, info.Profile2URL, info.Profile3URL};
    // The stored index counts from 1. Here 0 and 1 both give photos[0], 3 gives photos[2], and 4
    // or more gives an empty address.
    const size_t main = size_t(std::max(info.MainProfileURLIdx, 1)) - 1;
    Show({.playerId = info.UserId,
          .nickname = info.NickName,
          .photo = main < photos.size() ? photos[main] : Text(""),
          .level = info.Level});
}

void VtUIFace::OnClick_Face() { ShowProfile(person.playerId, person.nickname); }

void VtUIFace::ShowProfile(const Text& playerId, const Text& nickname) {
    const CDUser* me = CDUser::Mine();
    // Clear leaves an empty id behind, so a tap on a cleared face ends here.
    if (playerId.empty() || !me) return;
    if (playerId != me->Profile->UserID())
        VtTask::Request(VtRequest::_GetUserProfile(playerId, nickname));
    else if (VtUIWindowPopupProfile* own = VtUIMode::WindowProfile())
        own->_Get_MyProfile(true);
}
