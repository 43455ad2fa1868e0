// Sharing to the messenger, and the day's rewards for it.
#include "engine/gfx/Texture.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/platform/social/CDOrrinShare.h"
#include "game/platform/social/SocialTest.h"
#include "game/platform/social/VtUIWindowOrrinShare.h"
#include "game/platform/VtResizeTextureThread.h"
#include "game/social/profile/CDPopupProfile.h"
#include "generated/enums/eOrrinShareType.h"
#include "generated/net/reward.h"

namespace {

class ShareTest : public SocialTest {
protected:
    VtUIWindowOrrinShare& Window() { return *VtUIMode::WindowOrrinShare(); }
    // The final Told() throws away what opening the window has recorded, so a test's next Told()
    // holds just the events that came later.
    void Open(eOrrinShareType kind) {
        Window().SetOrrinShare(kind);
        Wait(1);
        Told();
    }
    void Share() {
        Tap(Window().GetNode(), "Share");
        Wait(1);
    }
    // Runs the resizing routine to its end and returns the resizer with its result. The local Ref
    // keeps the source texture alive until the routine has stopped, because Init is given what
    // photo.Get() returns.
    std::shared_ptr<VtResizeTextureThread> TakePhoto() {
        const Ref<Texture> photo = Texture::Make(8, 6);
        auto resizer = VtResizeTextureThread::Make();
        resizer->Init(photo.Get(), 4, 3);
        const RoutineHandle resizing = manager->Start(resizer->_ResizeTexture());
        EXPECT_TRUE(Until([&] { return !resizing.IsRunning(); }));
        return resizer;
    }
};

TEST_F(ShareTest, APhotoOfTheRoomCanBeSharedByPlayersOfTheMessenger) {
    Open(eOrrinShareType::Room_Feed);
    EXPECT_EQ(CDOrrinShare::Get()->ShareMainMsg(), "photo?");
    Share();
    EXPECT_EQ(Told(), "") << "only for players of the messenger";
    Login();
    // The player is logged in now but the window has no photo yet, so a box appears and nothing is
    // uploaded.
    Share();
    EXPECT_EQ(Told(), "box7219 ");

    const auto photo = TakePhoto();
    Window().ShowRoomSharePostFeed(photo);
    EXPECT_TRUE(Window().GetNode().FindDeep("Photo")->IsActiveInScene());
    EXPECT_FALSE(Window().GetNode().FindDeep("Crown")->IsActiveInScene());
    // Answers are used in order: the first press after the photo fails and the second succeeds. A
    // failure shows box7219 again and keeps the window open, while a success shows box7218 and
    // closes the window within the next second.
    services.Answer("UploadGameImage", {.code = PzResultCode::NetworkFailure});
    services.Answer("UploadGameImage", {});
    Share();
    EXPECT_EQ(Told(), "box7219 ");
    EXPECT_TRUE(Window().IsShowWindow()) << "for another try";
    Share();
    EXPECT_EQ(Told(), "box7218 ");
    // One upload for each press made with a photo. The two earlier presses, logged out and without
    // a photo, sent none.
    EXPECT_EQ(services.GetCalls("UploadGameImage").size(), 2u);
    // The title is string 1132, "by {0}", filled with the nickname Mori from the fixture, and the
    // description is string 1139.
    EXPECT_EQ(manager->RoomShare_feedTitle + "/" + manager->RoomShare_feedDsc, "by Mori/come");
    Wait(1);
    EXPECT_FALSE(Window().IsShowWindow());
    // The test still holds the resizer, so an empty texture here means that it was released
    // explicitly and not just along with its last owner.
    EXPECT_FALSE(photo->resizedTexture());
}

TEST_F(ShareTest, TheRewardClosesTheWindow) {
    // Every kind of sharing is run with both answers to the message box, six passes in all. The
    // type text merely labels a failing pass.
    Login();
    struct Case {
        eOrrinShareType kind;
        const char *type, *told;
        bool closesOnCancel;
    };
    for (const Case& c : {Case{eOrrinShareType::Room_Feed, "orrinShare", "box7218 ", false},
                          Case{eOrrinShareType::LevelUp_Feed, "orrinFeed", "box7217 ", true},
                          Case{eOrrinShareType::Title_Badge, "orrinBadge", "box7216 ", false}}) {
        for (Type_MessageBoxResult answer : {Type_MessageBoxResult::Cancel, Type_MessageBoxResult::OkYes}) {
            SCOPED_TRACE(c.type);
            playersAnswer = answer;
            // These are shared objects that each pass changes, so they are reset first. The
            // level-up flag starts true because its reward turns it off, while the two profile
            // flags start false because their rewards turn them on.
            CDLevelUpResult::Get()->SetIsShowOrrinShare(true);
            CDPopupProfile::Get()->SetIsGetDailyBadgeShareReward(false);
            CDPopupProfile::Get()->IsGetDailyRoomShareReward = false;
            Open(c.kind);
            manager->CheckOrrinSharePromotionReward(c.kind);
            Settle(Step);
            Wait(1);
            EXPECT_EQ(Told(), c.told);
            EXPECT_EQ(CDLevelUpResult::Get()->IsShowOrrinShare(), c.kind != eOrrinShareType::LevelUp_Feed);
            EXPECT_EQ(CDPopupProfile::Get()->IsGetDailyBadgeShareReward(), c.kind == eOrrinShareType::Title_Badge);
            EXPECT_EQ(CDPopupProfile::Get()->IsGetDailyRoomShareReward, c.kind == eOrrinShareType::Room_Feed);
            // Cancelling leaves the window open for a room photo or a badge but closes it for a
            // level-up. OkYes closes it for all three kinds.
            EXPECT_EQ(Window().IsShowWindow(), answer == Type_MessageBoxResult::Cancel && !c.closesOnCancel);
        }
    }
}

TEST_F(ShareTest, EachKindOfSharingHasItsRewardOnceADay) {
    CDPopupProfile& profile = *CDPopupProfile::Get();
    // Set to true beforehand, so that the false expected below shows that the reply has cleared
    // it.
    profile.SetIsGetDailyBadgeShareReward(true);
    using Type = PromotionMaster::PromotionType;
    GetTodayInGamePromotionsRes reply;
    const auto add = [&](Type type, List<PromotionReward> rewards) {
        PromotionMaster master;
        master.promotionType = type;
        master.promotionRewards = std::move(rewards);
        reply.promotionMasters.push_back(master);
    };
    PromotionReward potion;
    potion.rewardItemId = 10;
    potion.rewardAmount = 2;
    add(Type::orrinFeed, {potion});
    add(Type::orrinBadge, {});
    add(Type::daily, {potion});
    add(Type::orrinShare, {potion, potion});
    // The history lists what the player has already received. It names orrinShare but not
    // orrinBadge, so the room flag becomes true and the badge flag false.
    for (const char* type : {"orrinFeed", "orrinShare"}) {
        UserPromotionHistory history;
        history.promotionType = type;
        reply.userPromotionHistories.push_back(history);
    }
    manager->OnRes_GetTodayOrrinSharePromotions(Ref_CmdResult::SUCCESS, reply);
    // The room promotion carries two rewards of 2 potions each, and the profile shows 2, not 4:
    // one reward is taken and they are not added up.
    EXPECT_EQ(std::pair(profile.RoomShareRewardItemId, profile.RoomShareRewardItemAmount), std::pair(10, 2));
    // The badge promotion has an empty reward list, which must give an amount of zero.
    EXPECT_EQ(profile.BadgeOrrinShareRewardAmount(), 0);
    EXPECT_EQ(CDLevelUpResult::Get()->FeedOrrinShareRewardAmount(), 2);
    EXPECT_FALSE(profile.IsGetDailyBadgeShareReward());
    EXPECT_TRUE(profile.IsGetDailyRoomShareReward);

    Login();
    manager->Start(manager->GetTodayOrrinSharePromotions());
    Settle();
    // The room flag was true after the first reply. The server's reply now lists no received
    // rewards, so both flags end up false.
    EXPECT_FALSE(profile.IsGetDailyBadgeShareReward() || profile.IsGetDailyRoomShareReward);
    EXPECT_THAT(Asked(), ElementsAre("velmora_game://v1/promotion/getTodayInGamePromotions"));
}

}  // namespace
