// The options that the server keeps: who may send gifts, and which music box plays at home.
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "standin/game/Checks.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

// Sets who may send presents: -1 is nobody, 0 everybody, 1 friends.
Res_Nimbo SetPresentAllowType(RequestContext& context, const SetPresentAllowTypeReq& req) {
    // Checked before the profile is touched, so a value outside the three known ones never
    // replaces the stored setting.
    Require(req.presentAllowType >= -1 && req.presentAllowType <= 1);
    InfoOf(context).profile.Make().presentAllowType = req.presentAllowType;
    return {};
}

// The item row is looked up only for the object with the requested id; other objects give null and
// don't match. A player without field data has no placed objects, so the answer is false.
bool IsPlacedMusicBox(const PlayerState& player, int64_t objectId) {
    return player.fields && std::ranges::any_of(player.fields->velmoraFieldObjects, [=](const UserFieldObject& object) {
               const Row<DBC_ItemData> item =
                   object.id == objectId ? DBC_ItemData::GetData(object.itemId, false) : nullptr;
               return item && item->UiLinkType == Ref_UiLinkType::MUSICBOX;
           });
}

ChangeMusicObjectRes ChangeMusicObject(RequestContext& context, const ChangeMusicObjectReq& req) {
    UserGameData& data = *InfoOf(context).gameData;
    // An id of 0 skips the check, so the player can clear the choice without having a music box.
    // Other ids must belong to a music box that is placed at home.
    if (req.bgmObjectId != 0 && !IsPlacedMusicBox(context.player, req.bgmObjectId))
        throw Refusal{Ref_CmdResult::NIMBO_NOTEXISTDATA};
    ChangeMusicObjectRes res;
    // Stores the id and returns the same value in the response.
    res.bgmObjectId = data.bgmObjectId = req.bgmObjectId;
    return res;
}

const Rules rules{SetPresentAllowType, ChangeMusicObject};

}  // namespace
