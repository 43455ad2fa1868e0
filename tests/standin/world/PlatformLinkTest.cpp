/*
 * Connects a PlatformLink to a StandInGameServer and checks that the mails in a player's server
 * state turn up as messages in StandInServices. The first test stops the server and starts another
 * one with the same folder and port, while the link stays the same. The second also sends a
 * request through VtGameServer and compares the moment of its reply with the removal of the mail.
 */
#include <gtest/gtest.h>

#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Until.h"
#include "generated/net/player.h"
#include "net/VtGameServer.h"
#include "standin/game/StandInGameServer.h"
#include "standin/world/PlatformLink.h"
#include "tests/engine/scene/ManualEngine.h"

namespace {

const std::string hana = "1000003.standin";

struct PlatformLinkTest : testing::Test {
    ManualEngine engine;
    // std::stoi stops at the first character that is no digit, so a path after the port does no
    // harm.
    static uint16_t PortOf(const StandInGameServer& server) {
        const std::string address = server.Address();
        return uint16_t(std::stoi(address.substr(address.rfind(':') + 1)));
    }
};

}  // namespace

TEST_F(PlatformLinkTest, MailsAndPushesComeAgainOnceTheServerHasBeenRestarted) {
    const TempFolder folder;
    StandInServices services;
    std::optional<StandInGameServer> server(folder.path);
    const uint16_t port = PortOf(*server);
    server->players.Get(hana).mails = {{.messageId = "1"}};
    PlatformLink link(services, port);
    link.Follow(hana);
    ASSERT_TRUE(Until([&] { return services.getMessages().size() == 1; }, 0.01f));

    server.reset();
    // Zero stands for "no answer yet", so the callback must bring another code.
    int32_t result = 0;
    link.RedeemCoupon("VELMORA", [&](const PzResult& answer) { result = answer.code; });
    EXPECT_TRUE(Until([&] { return result != 0; }, 0.01f)) << "nobody waits for a server that is gone";
    result = 0;
    link.RedeemCoupon("VELMORA", [&](const PzResult& answer) { result = answer.code; });
    // No frame runs between the call and this line, so the link must answer before RedeemCoupon()
    // returns.
    EXPECT_NE(result, 0);
    server.emplace(folder.path, port);
    // Message 1 was delivered before the restart, so the expected count is 2 and not 3.
    server->players.Get(hana).mails = {{.messageId = "1"}, {.messageId = "2"}};
    EXPECT_TRUE(Until([&] { return services.getMessages().size() == 2; }, 0.01f));
}

TEST_F(PlatformLinkTest, AMailIsGoneWhenTheReplyBringsItsItems) {
    const TempFolder folder;
    StandInServices services;
    StandInGameServer server(folder.path);
    PlayerState& player = server.players.Get(hana);
    player.info.Make().gameData.Make().dailyResetTime = INT64_MAX;
    player.info->profile.Make();
    player.mails = {{.messageId = "1", .items = {{.itemCode = "4406", .quantity = 1}}, .expiryTime = INT64_MAX}};
    PlatformLink link(services, PortOf(server));
    link.Follow(hana);
    ASSERT_TRUE(Until([&] { return services.getMessages().size() == 1; }, 0.01f));

    VtGameServer::Reset();
    VtGameServer::settings.gameServerAddress = [&] { return server.Address(); };
    VtGameServer::settings.identity = [] { return VtSessionRequest::Identity{"velmora", "", hana, "phone", ""}; };
    std::optional<size_t> left;
    // The callback counts the messages at the very moment of the reply. If the mail went only a
    // frame later, left would be 1 and the test would fail.
    VtGameServer::Request("velmora_game://v1/messageBox/getAttachedBenefit", Value::EmptyMap(),
                          ParseJson(R"({"messageId":"1","itemId":4406,"amount":1})"),
                          [&](const PzResult&, const Text&) { left = services.getMessages().size(); });
    EXPECT_TRUE(Until([&] { return left.has_value(); }, 0.01f));
    EXPECT_EQ(left, 0u);
    VtGameServer::Reset();
}
