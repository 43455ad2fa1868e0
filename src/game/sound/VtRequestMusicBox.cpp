/*
 * Sends the chosen key to the server and writes the answer into the player's profile. The live
 * server and the developer mode have different packets; if neither applies, nothing is sent. Until
 * the answer arrives, CDMusicBox still reads the old key from the profile.
 */
#include "game/sound/VtRequestMusicBox.h"

#include "core/tasks/VtTask.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "generated/net/player.h"

namespace {

void OnRes_ChangeMusicObject_Nimbo(CDUser& me, const ChangeMusicObjectRes& data) {
    // Takes the key from the answer, not from the request, so the profile holds what the server
    // has returned.
    me.Profile->SetMusicObjectKey(data.bgmObjectId);
}

void OnRes_ChangeMusicObj_Client(CDUser& me, const RES_CHANGE_MUSIC_OBJECT& data) { me.Profile->SetByDB(data.Profile); }

}  // namespace

void VtRequest::ChangeMusicBoxReq(int64_t objectUniqueKey) { VtTask::Request(_ChangeMusicBoxReq(objectUniqueKey)); }

Routine VtRequest::_ChangeMusicBoxReq(int64_t objectUniqueKey) {
    PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        ChangeMusicObjectReq req;
        req.bgmObjectId = objectUniqueKey;
        co_await VtNetwork::RequestNimbo(req, OnSuccess(OnRes_ChangeMusicObject_Nimbo));
    } else if (IsDeveloperMode()) {
        REQ_CHANGE_MUSIC_OBJECT req;
        req.bgmObjectId = objectUniqueKey;
        co_await VtNetwork::Request(req, OnSuccess(OnRes_ChangeMusicObj_Client));
    }
}
