#include <gtest/gtest.h>

#include <thread>

#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "standin/game/StandInGameServer.h"
#include "standin/world/PlatformLink.h"

namespace {

const std::string hana = "1000003.standin";

struct PlatformLinkTest : testing::Test {
    PlatformLinkTest() {
        Engine::Reset();
        Clock::Manual::Begin();
    }
    ~PlatformLinkTest() override {
        Engine::Reset();
        Clock::Manual::End();
    }
    // Steps frames while real time passes for the sockets.
    template <class Done>
    static bool Until(Done done) {
        for (int i = 0; i < 3000 && !done(); ++i) {
            Engine::Frame(0.01f);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return done();
    }
};

}  // namespace

TEST_F(PlatformLinkTest, MailsAndPushesComeAgainOnceTheServerHasBeenRestarted) {
    const TempFolder folder;
    StandInServices services;
    std::optional<StandInGameServer> server(folder.path);
    const uint16_t port = uint16_t(std::stoi(server->Address().substr(server->Address().rfind(':') + 1)));
    server->players.Get(hana).mails = {{.messageId = "1"}};
    PlatformLink link(services, port);
    link.Follow(hana);
    ASSERT_TRUE(Until([&] { return services.getMessages().size() == 1; }));

    server.reset();
    int32_t result = 0;
    link.RedeemCoupon("VELMORA", [&](const PzResult& answer) { result = answer.code; });
    EXPECT_TRUE(Until([&] { return result != 0; })) << "nobody waits for a server that is gone";
    server.emplace(folder.path, port);
    server->players.Get(hana).mails = {{.messageId = "1"}, {.messageId = "2"}};
    EXPECT_TRUE(Until([&] { return services.getMessages().size() == 2; }));
}
