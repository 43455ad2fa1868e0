#include <gtest/gtest.h>

#include "engine/device/TempFolder.h"
#include "engine/scene/Engine.h"
#include "standin/platform/StandInDevice.h"
#include "standin/platform/StandInServices.h"
#include "tests/engine/scene/ManualEngine.h"

namespace {

struct ServicesTest : testing::Test {
    ManualEngine engine;
};

}  // namespace

TEST_F(ServicesTest, AnswerLateAtOnceFailingOrNever) {
    StandInServices services;
    PzSession& session = *Services::Get().session;
    std::vector<int32_t> codes;
    auto answer = [&](const PzResult& result) { codes.push_back(result.code); };

    services.Answer("Resume", {.code = PzResultCode::NetworkFailure, .atOnce = true});
    services.Answer("Resume", {.after = 1.5});
    // The last prepared answer stays in force. So the third Resume never gets an answer, and
    // neither does the fourth.
    services.Answer("Resume", {.never = true});
    session.Resume(answer);
    EXPECT_EQ(codes, (std::vector<int32_t>{1001}));
    session.Resume(answer);
    session.Resume(answer);
    session.Resume(answer);
    session.Pause(answer);
    EXPECT_EQ(codes.size(), 1u) << "not inside the call";
    Engine::Frame(1);
    // This 200 belongs to Pause, for which nothing was prepared. The second Resume needs 1.5
    // seconds, so it follows in the next frame, when 2 seconds have passed.
    EXPECT_EQ(codes, (std::vector<int32_t>{1001, 200}));
    Engine::Frame(1);
    EXPECT_EQ(codes, (std::vector<int32_t>{1001, 200, 200}));
    for (int i = 0; i < 10; i++) Engine::Frame(10);
    EXPECT_EQ(codes.size(), 3u);
    EXPECT_EQ(services.GetCalls("Resume").size(), 4u);
    {
        StandInServices others;
        Services::Get().session->Pause(answer);
    }
    Engine::Frame(1);
    EXPECT_EQ(codes.size(), 3u) << "its services are gone";
    EXPECT_EQ(Services::Get().session, &services);
}

TEST_F(ServicesTest, RememberWhoIsLoggedInAndKeepTheMail) {
    StandInServices services;
    PzSession& session = *Services::Get().session;
    // Starts as true, so that false proves that the callback has run.
    bool authorized = true;
    session.Start([&](auto&, bool isAuthorized) { authorized = isAuthorized; });
    Engine::Frame(0.1f);
    EXPECT_FALSE(authorized);
    EXPECT_EQ(session.GetAccessToken(), "");
    services.orrinProfile.serviceUserId = 77;
    session.Login(PzIdpCode::Orrin, nullptr);
    Engine::Frame(0.1f);
    auto profile = std::dynamic_pointer_cast<const PzOrrinProfile>(session.GetCurrentPlayer()->idpProfile);
    ASSERT_TRUE(profile);
    EXPECT_EQ(profile->serviceUserId, 77);
    session.Start([&](auto&, bool isAuthorized) { authorized = isAuthorized; });
    Engine::Frame(0.1f);
    EXPECT_TRUE(authorized);

    // The 50 multiples of 5 go to box "b", which leaves 200 messages in box "a": two pages of 90
    // and one of 20.
    for (int i = 0; i < 250; i++)
        services.messages.push_back({.messageId = std::to_string(i), .messageBoxId = i % 5 ? "a" : "b"});
    PzMessageBox& box = *Services::Get().messageBox;
    std::vector<size_t> pages;
    // Passes itself on as the callback for the following page, until the last page has come. It
    // must therefore outlive the frames below.
    std::function<void(const PzResult&, const PzMessagePage&)> next = [&](auto&, const PzMessagePage& page) {
        pages.push_back(page.messages.size());
        EXPECT_EQ(page.totalCount, 200);
        if (page.nextPageKey != PzMessage::PageKeyEnd) return box.LoadMessages("a", 3, page.nextPageKey, 90, next);
        box.MarkAsReadMessages(page.messages, nullptr);
        box.DeleteMessages({page.messages[0]}, nullptr);
    };
    box.LoadMessages("a", 3, PzMessage::PageKeyInit, 90, next);
    for (int i = 0; i < 6; i++) Engine::Frame(0.1f);
    EXPECT_EQ(pages, (std::vector<size_t>{90, 90, 20}));
    int32_t unread = 0;
    box.LoadUnreadMessageCount("a", [&](auto&, int32_t count) { unread = count; });
    Engine::Frame(0.1f);
    // The 20 messages of the last page are read, so 200 - 20 = 180 remain. The deleted message was
    // one of the 20 and doesn't lower the count further.
    EXPECT_EQ(unread, 180);
    EXPECT_EQ(services.messages.size(), 249u);
}

TEST_F(ServicesTest, TheDeviceRefusesLinksOfUnknownKinds) {
    StandInDevice device;
    for (auto& [url, opened] : std::vector<std::pair<std::string, bool>>{{"https://a.b/?c=d", true},
                                                                         {"HTTP://a.b", true},
                                                                         {"mailto:a@b.c?subject=x", true},
                                                                         {"file:///etc/passwd", false},
                                                                         {"--help", false},
                                                                         {"http", false},
                                                                         {"", false}}) {
        device.ForgetCalls();
        EXPECT_EQ(Device::Get().OpenLink(url), opened) << url;
        // The flag doubles as the number of calls: an opened link is recorded once, a refused one
        // not at all.
        EXPECT_EQ(device.GetCalls("OpenLink").size(), size_t(opened));
    }
}

TEST_F(ServicesTest, TheDeviceAsksForPermissions) {
    StandInDevice device;
    device.Answer("RequestPermission", {.code = PzResultCode::Failure});
    device.Answer("RequestPermission", {});
    std::string answers;
    for (int i = 0; i < 2; i++) {
        Device::Get().RequestPermission(
            "photos", [&](auto& name) { answers += "yes " + name + ";"; },
            [&](auto& name) { answers += "no " + name + ";"; });
        Engine::Frame(0.1f);
    }
    EXPECT_EQ(answers, "no photos;yes photos;");
    EXPECT_TRUE(device.IsPermissionGranted("photos"));
}

TEST(Device, KnowsTheDesktop) {
    TempFolder temp;
    MemoryFigures memory;
    EXPECT_TRUE(Device::Get().ReadMemory(memory));
    EXPECT_GT(memory.total, memory.free);
    EXPECT_GT(memory.available, 0);
    EXPECT_GT(Device::Get().GetFreeStorage(), 0);
    EXPECT_NE(Device::Get().system, "");
    std::string output;
    // The shell gets "a; b" as its argument $1. It comes back in one piece, so nothing has split
    // it at the semicolon, and the result is the program's exit code.
    EXPECT_EQ(RunProgram({"sh", "-c", "echo \"$1\"; exit 3", "sh", "a; b"}, &output), 3);
    EXPECT_EQ(output, "a; b\n");
    // A program that can't be started gives -1.
    EXPECT_EQ(RunProgram({"no-such-program"}), -1);
}
