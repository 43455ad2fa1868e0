// Fixtures for tests of the local server, which answers requests in the developer mode. They use the game's tables, and
// their clock starts on 1 June 2026.
#pragma once

#include "core/state/VtGameReset.h"
#include "core/time/VtTimeSystem.h"
#include "data/GameTables.h"
#include "engine/base/JsonMapper.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"
#include "standin/platform/StandInDevice.h"

class LocalTables : public GameTables {
protected:
    static constexpr int32_t StarTree = 3000;

    // The clock is set first, so that whatever the engine and the world read from it during their
    // start is the same in each run.
    void SetUp() override {
        Clock::Manual::Begin(Date(2026, 6, 1, 3).Ticks());
        Engine::Reset();
        OpenWorld();
        VtNetwork::Kind = eVtNetworkKind::Client;
    }
    // The network kind and the player's state are shared by all tests in the process, so they are
    // reset here. The manual clock ends last, because the steps before it may still read the time.
    void TearDown() override {
        Engine::Reset();
        VtGameReset::Clear(VtGameReset::Player);
        VtNetwork::Kind = eVtNetworkKind::None;
        GameTables::TearDown();
        Clock::Manual::End();
    }
    static void Skip(int64_t seconds) { Clock::Manual::MoveUtc(seconds * Clock::TicksPerSecond); }

    TempFolder folder;
    StandInDevice device;
};

// Adds two players, Ari and Bora.
class LocalPlayers : public LocalTables {
protected:
    // The member ari is a copy from the moment of registration. What requests change later must be
    // read with Load().
    void SetUp() override {
        LocalTables::SetUp();
        ari = Register("Ari");
        Register("Bora");
    }
    static VtDBUser Register(const Text& id) {
        VtDBUser user = LocalDB::MakeUser(id, StarTree);
        user.Profile->LastPlayTime = VtTimeSystem::UtcNow();
        VtNetFunction::RegisterUserInfo(id, user);
        return user;
    }
    // Throws if no player with this id is stored, which ends the test with an error.
    static VtDBUser Load(const Text& id) { return VtNetFunction::GetUserInfo(id, false).value(); }

    VtDBUser ari;
};

// Sends a request to the local server, as a player.
template <class REQ>
Ref_CmdResult SendAs(const Text& userId, REQ req, typename REQ::Reply* reply = nullptr) {
    req.userId = userId;
    LocalRules::Install(*VtNetwork::Get());
    const VtCmdResult result = VtNetwork::Get()->Dispatch(TypeOf<REQ>().name, JsonMapper::ToJson(req));
    // The caller's reply stays untouched unless the request succeeds.
    if (reply && result.m_cmdResult == Ref_CmdResult::SUCCESS)
        *reply = JsonMapper::ToObject<typename REQ::Reply>(result.m_datajsonString).value();
    return result.m_cmdResult;
}
