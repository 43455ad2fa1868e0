#include "game/sound/VtRequestMusicBox.h"

#include "core/tasks/VtTask.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/localhome.h"
#include "generated/net/player.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"

namespace {

eCommonResponse OnRes_ChangeMusicObject_Nimbo(Ref_CmdResult cmdResult, ChangeMusicObjectRes& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    if (CDUser* me = CDUser::Mine()) me->Profile->SetMusicObjectKey(data.bgmObjectId);
    return eCommonResponse::PassThrough;
}

eCommonResponse OnRes_ChangeMusicObj_Client(Ref_CmdResult cmdResult, RES_CHANGE_MUSIC_OBJECT& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    if (CDUser* me = CDUser::Mine()) me->Profile->SetByDB(data.Profile);
    return eCommonResponse::PassThrough;
}

}  // namespace

void VtRequest::ChangeMusicBoxReq(int64_t objectUniqueKey) { VtTask::Request(_ChangeMusicBoxReq(objectUniqueKey)); }

Routine VtRequest::_ChangeMusicBoxReq(int64_t objectUniqueKey) {
    PacketWait wait(eVtLock::CheckOnce);
    if (VtNetwork::Kind == eVtNetworkKind::Nimbo) {
        ChangeMusicObjectReq req;
        req.bgmObjectId = objectUniqueKey;
        co_await VtNetwork::RequestNimbo(req, OnRes_ChangeMusicObject_Nimbo);
    } else if (VtNetwork::Kind == eVtNetworkKind::Client) {
        REQ_CHANGE_MUSIC_OBJECT req;
        req.bgmObjectId = objectUniqueKey;
        co_await VtNetwork::Request(req, OnRes_ChangeMusicObj_Client);
    }
}
