/*
 * Fetches the player's standing with villagers into GFInfo, then redraws the book if it is open,
 * and stores a tag for each given villager.
 */
#include "game/quest/guide/VtRequestGuideBook.h"

#include "game/player/CDGFInfo.h"
#include "game/quest/guide/VtUIWindowGuideBookMain.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "net/VtNetworkEtcData.h"
#include "ui/window/VtUIMode.h"

static void OnResGetNPCGFinfo_Nimbo(CDUser& me, const GetGFInfosRes& res) {
    me.GFInfo->SetByNimbo(res.npcGoodFeelExps);
    if (VtUIWindowGuideBookMain* book = VtUIMode::WindowGuideBookMain().IfShown()) book->Refresh();
}

Routine VtRequest::_GetNPCGFinfo() {
    if (!IsLive()) co_return;
    const PacketWait wait(eVtLock::CheckOnce);
    co_await VtNetwork::RequestNimbo(GetGFInfosReq(), OnSuccess(OnResGetNPCGFinfo_Nimbo));
}

Routine VtRequest::SaveNpcBookTags(std::vector<int32_t> npcIds) {
    // The ids are taken by value, so they outlive the caller while the routine waits. Each request
    // finishes before the next starts.
    for (const int32_t npcId : npcIds)
        co_await VtNetworkEtcData::RequestSetEtcData(eEtcDataType::NPCBookTagInfo, std::to_string(npcId), "true");
}
