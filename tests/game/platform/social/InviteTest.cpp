// Invitations to friends who don't play the game, and messages to friends who have stopped playing.
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/platform/social/SocialTest.h"
#include "game/server/VtRequestEtcData.h"
#include "game/social/friends/CDFriendAdd.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/reward.h"

namespace {

class InviteTest : public SocialTest {
protected:
    void SetUp() override {
        SocialTest::SetUp();
        Login();
        for (const char* name : {"ann", "bob"}) VtOrrinFriendInfo::Get().AddRegiterFriends({AddFriend(name)});
    }
    std::shared_ptr<const PzOrrinProfile> Profile(const std::string& name) {
        return VtOrrinFriendInfo::GetOrrinProfile(*VtOrrinFriendInfo::Get().GetOrrinFriendInfo(name + ".id"));
    }
    void WakeUp(const std::string& name) { manager->OnOrrinFriendWakeUp(name + ".id", name + ".uuid", name + "!"); }
    std::string Finish() {
        Wait(1);
        Settle(Step);
        Wait(1);
        return Told();
    }
};

TEST_F(InviteTest, EachKindOfMessageIsNotedForItsFriend) {
    WakeUp("bob");
    EXPECT_EQ(Finish(), "box7240 bob! box7241 bob! ");
    manager->OrrinInviteSendMessage(Profile("ann"));
    EXPECT_EQ(Finish(), "box7131 ann ");
    services.pickedFriend = {"cat.uuid", "cat"};
    manager->OrrinInviteSendMessage(nullptr);
    EXPECT_EQ(Finish(), "box7131 cat ");
    EXPECT_EQ(Stored(), "FriendInvite ann.uuid=0 FriendInvite cat.uuid=0 FriendWakeUp bob.uuid=0 ");
    EXPECT_EQ(CDFriendAdd::Get()->TodayInviteCount, 3);
    EXPECT_FALSE(VtUtil::IsPossibleInviteFriend("ann.uuid"));

    // It is too early for another message to Bob. The game warns the player, but still sends the message.
    WakeUp("bob");
    EXPECT_EQ(Finish(), "box7240 bob! box7239 box7241 bob! ");
    EXPECT_EQ(services.GetCalls("SendNewGameMessage").size(), 2u);
}

TEST_F(InviteTest, ARefusedMessageIsExplained) {
    struct Case {
        const char* call;
        int32_t code;
        const char *invited, *woken;  // the message boxes after an invitation, and after a message to a lapsed player
        const char* stored;
    };
    const Case cases[] = {
        {"", 7101, "box7157 ann ", "box7240 ann! box7238 ann! ", ""},
        {"", 7202, "box7372 ", "box7240 ann! ", ""},
        {"", 1001, "", "box7240 ann! ", ""},
        {"", 5001, "box7184 ", "box7240 ann! box7184 ", ""},
        // Code 7001 means that the monthly limit is reached. The game then stores a message date of 30 days ago. As the
        // wait is 31 days, the player may write again tomorrow.
        {"", 7001, "box7132 31 ", "box7240 ann! box7132 31 ", "FriendWakeUp ann.uuid=30 "},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.code);
        services.ForgetAnswers();
        for (const char* call : {"SendNewInviteMessage", "SendSingleInviteMessage", "SendNewGameMessage"})
            services.Answer(call, {.code = c.code});
        manager->OrrinInviteSendMessage(Profile("ann"));
        std::string told = Finish();
        told.erase(std::unique(told.begin(), told.end(), [](char a, char b) { return a == ' ' && b == ' '; }),
                   told.end());
        EXPECT_EQ(told, c.invited);
        WakeUp("ann");
        EXPECT_EQ(Finish(), c.woken);
        EXPECT_EQ(Stored(), c.stored);
    }
    EXPECT_EQ(CDFriendAdd::Get()->TodayInviteCount, 0);
}

TEST_F(InviteTest, NoMessageIsSentBeyondTheLimitOrWithoutConsent) {
    CDFriendAdd::Get()->TodayInviteCount = 30;
    WakeUp("ann");
    EXPECT_EQ(Finish(), "box7151 ");
    playersAnswer = Type_MessageBoxResult::Cancel;
    Clock::Manual::MoveUtc(24 * 3600 * Clock::TicksPerSecond);  // the next day
    WakeUp("ann");
    EXPECT_EQ(Finish(), "box7240 ann! ");
    CDFriendAdd::Get()->TodayInviteCount = 29;
    WakeUp("ann");
    EXPECT_EQ(Finish(), "box7240 ann! ");
    playersAnswer = Type_MessageBoxResult::OkYes;
    manager->OnOrrinFriendWakeUp("ann.id", "", "ann!");
    WakeUp("nobody");
    EXPECT_EQ(Finish(), "box7227 box7240 nobody! box7227 ");
    EXPECT_THAT(services.GetCalls("SendNewGameMessage"), testing::SizeIs(0));

    // The message is sent, but the server refuses to count it. The client then doesn't store the message's date.
    server->Spoil<CheckInviteFriendPromotionReq>({.refuse = Ref_CmdResult::NIMBO_INTERNALERROR});
    WakeUp("ann");
    EXPECT_THAT(Finish(), testing::StartsWith("box7240 ann! "));
    EXPECT_EQ(Stored(), "");
    EXPECT_EQ(CDFriendAdd::Get()->TodayInviteCount, 29);
}

TEST_F(InviteTest, ARewardIsShownInsteadOfTheMessage) {
    VtUIWindow::ForceShowWindow(VtUIMode::WindowRoomTop().GetWindow());
    VtServerConstants::Get().SetORRIN_INVITE_REWARD_TYPE(3);
    VtServerConstants::Get().SetORRIN_INVITE_REWARD_VALUE(5);
    CheckInviteFriendPromotionRes reply;
    reply.reward.Make().rewardItemId = 10;
    reply.reward->rewardAmount = 2;
    reply.invitingCount = 40;
    reply.money.Make().heart = 25;
    manager->OnRes_CheckInviteFriendPromotion(Ref_CmdResult::SUCCESS, reply);
    EXPECT_EQ(Told(), "");
    EXPECT_TRUE(VtUIGlobalWindowMgr::Get()->IsShowWindow(eVtWindowType::LoginBonus_Result));
    EXPECT_EQ(VtUIPanelResultObjMgr::Get()->GetResultObjectCount(Ref_RewardType::HEART), 1);
    EXPECT_EQ(CDUser::Mine()->Profile->Heart(), 25);
    EXPECT_EQ(CDFriendAdd::Get()->CurrentInviteCount(), 40);
    EXPECT_FALSE(CDFriendAdd::Get()->IsShowPromotionUI());
    VtServerConstants::Get().SetORRIN_INVITE_REWARD_TYPE(0);
    VtServerConstants::Get().SetORRIN_INVITE_REWARD_VALUE(0);
}

}  // namespace
