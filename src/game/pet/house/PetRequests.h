// Helper functions for requests about pets. Most are templates, because the live service and the developer mode have
// different reply types with similar members. Include this file only in VtRequestPet.cpp and VtRequestPetHouse.cpp.
#pragma once

#include "game/channel/VtChannelMgr.h"
#include "game/pet/field/VtPetManager.h"
#include "game/player/CDProfile.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "generated/net/dbprogress.h"
#include "generated/net/player.h"
#include "net/VtNetFunction.h"

// Whether a reply comes from the live service. Only replies of the developer mode have a Result.
template <class Reply>
constexpr bool IsLiveReply = !requires(const std::remove_cvref_t<Reply>& reply) { reply.Result; };

int64_t PetUidOf(const auto& record) {
    if constexpr (requires { record.petUid; })
        return record.petUid;
    else
        return record.PetUid;
}

// Stores a reply's balances, and returns by how much they have changed.
UserMoney TakeBalances(const CDUser& me, const auto& res) {
    const auto take = [&me](const auto& balances) {
        UserMoney change;
        if (balances) change = me.Profile->GetAdjustValue(*balances);
        me.Profile->SetByDB(balances);
        return change;
    };
    if constexpr (IsLiveReply<decltype(res)>)
        return take(res.userMoney);
    else
        return take(res.Profile);
}

// Call this after a pet has been equipped or unequipped, or after the equipped pet has evolved. Updates the pet on the
// field, and shows the change to the other players in a shared field.
inline void RespawnMyPet() {
    VtChannelMgr::ShowChangesToOthers();
    VtPetManager* pets = VtPetManager::Get();
    if (!pets) return;
    pets->DespawnMyPet();
    pets->SpawnMyPet();
}

// Sends a request to the live service. In the developer mode, sends a LOCAL request with the same members instead.
template <class LOCAL, class REQ>
VtRequestHandle Send(const REQ& req, VtNimboEvent<typename REQ::Reply> onRes,
                     VtNimboEvent<typename LOCAL::Reply> onLocalRes) {
    if (IsLive()) return VtNetwork::RequestNimbo(req, std::move(onRes));
    LOCAL local;
    VtNetFunction::CopyTo(local, req);
    return VtNetwork::Request(local, std::move(onLocalRes));
}

// Locks the screen, and half a second later does the same as Send.
template <class LOCAL, class REQ>
Routine _AskInAMoment(REQ req, VtNimboEvent<typename REQ::Reply> onRes,
                      VtNimboEvent<typename LOCAL::Reply> onLocalRes) {
    const PacketWait wait(eVtLock::CheckOnce);
    co_await Seconds(0.5);
    co_await Send<LOCAL>(req, onRes, onLocalRes);
}
