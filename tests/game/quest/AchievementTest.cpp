// Tests achievements in the running game: the list, the notices, the rewards and the titles.
#include "core/settings/Constants.h"
#include "core/state/VtNetworkState.h"
#include "game/ChangedRow.h"
#include "game/field/HomeTest.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/AchievementRow.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/achievements/VtUIAchieveAlarm.h"
#include "game/quest/achievements/VtUIWindowAchievement.h"
#include "game/RefusalOf.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/net/dbprogress.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "generated/net/reward.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

using testing::ElementsAre;
using State = UserAchievement;

// Achievements. The second one opens after the first, and the last is secret.
constexpr int32_t ThreeQuests = 1, TenQuests = 2, FiftyCarrots = 11, LevelTen = 16, Secret = 34;

// Checks achievements from two sides. Tell writes a state straight into the player's
// CDAchievement, and Play and Listed then show what the windows make of it. Tests of claims and
// titles instead go through the test server, with single requests made to fail. The tests of the
// notices depend on the order of their Tell calls, because waiting notices appear in that order.
class AchievementTest : public HomeTest {
protected:
    // Looks the player up on each call, so it is also right after a login or restart has made a
    // new player.
    static CDAchievement& Book() { return *CDUser::Mine()->Achievement; }
    // Reports an achievement's state to the game, as the server does.
    static void Tell(int32_t id, int32_t state, int64_t progress, bool needAlarm = false) {
        // With needAlarm the change also asks for a notice. Without it a test can prepare states
        // and no popup gets in the way of the following steps.
        Book().SetAchievementInfo({{id, {.achieveId = id, .state = state, .progressValue = progress}}}, needAlarm);
    }
    static std::vector<int32_t> Listed() {
        std::vector<int32_t> ids;
        // Reads the rows in the order of the scroll view and skips items that hold something other
        // than an achievement. The window must have been opened before.
        for (const auto& item : VtUIMode::WindowAchievementMain()->AchieveScrollView->GetLayoutItems())
            if (const auto* row = item->GetDrawData<AchievementRow>()) ids.push_back(row->info->m_AchievementId);
        return ids;
    }
};

}  // namespace

TEST_F(AchievementTest, ReadsWhatTheServerCounts) {
    Start();
    constexpr int32_t unknown = 999'999;
    struct {
        int32_t id, state;
        int64_t progress;
        bool isReached, isRewarded;
        // FiftyCarrots has a goal of 50, so 25 gives a share of 0.5 and 10 gives 0.2.
        // IsEnableComplete means that a reward is waiting: it is true only for STATE_COMPLETED and
        // false again once the reward is taken. STATE_END is neither, whatever the progress.
        float share;
    } cases[] = {{FiftyCarrots, State::STATE_PROGRESSING, 25, false, false, 0.5f},
                 {FiftyCarrots, State::STATE_COMPLETED, 50, true, false, 1},
                 {FiftyCarrots, State::STATE_REWARDED, 50, false, true, 1},
                 {FiftyCarrots, State::STATE_END, 10, false, false, 0.2f}};
    for (const auto& [id, state, progress, isReached, isRewarded, share] : cases) {
        Tell(id, state, progress);
        const auto info = Book().GetAchievementInfo(id);
        EXPECT_EQ(info->IsEnableComplete, isReached) << state;
        EXPECT_EQ(info->RewardComplete, isRewarded) << state;
        EXPECT_FLOAT_EQ(info->GetProgressValue(), share) << state;
    }
    Tell(TenQuests, State::STATE_PROGRESSING, 3);
    // Reaching the first achievement isn't enough to open the second. Its reward must have been
    // claimed too.
    for (const int32_t state : {State::STATE_COMPLETED, State::STATE_REWARDED}) {
        Tell(ThreeQuests, state, 3);
        EXPECT_EQ(VtUIWindowAchievement::CheckPrecedeAchieve(*Book().GetAchievementInfo(TenQuests)),
                  state == State::STATE_REWARDED);
    }
    // Progress beyond the goal is kept in full. The number also has more digits than a float can
    // hold: as a float it would become 123,456,792.
    Tell(FiftyCarrots, State::STATE_PROGRESSING, 123'456'789);
    EXPECT_EQ(Book().GetAchievementInfo(FiftyCarrots)->ProgressValue, 123'456'789);
    // Must come before Tell, which logs this error. An id without a row in the table is then left
    // out, even when an alarm is asked for.
    AllowError("AchieveId=999999");
    Tell(unknown, State::STATE_COMPLETED, 1, true);
    EXPECT_FALSE(Book().GetAchievementInfo(unknown));
}

TEST_F(AchievementTest, ListsWhatCanBeClaimedFirstAndSecretsLast) {
    Play("open Achievement_main");
    // Loops over a copy, since Tell changes the book during the loop. Rewarded achievements aren't
    // listed, so only the five that get another state below remain.
    for (const auto& [id, info] : Dict(Book().AchievementInfoDict())) Tell(id, State::STATE_REWARDED, 1);
    Tell(Secret, State::STATE_PROGRESSING, 19);
    Tell(ThreeQuests, State::STATE_PROGRESSING, 0);
    Tell(FiftyCarrots, State::STATE_PROGRESSING, 10);
    Tell(TenQuests, State::STATE_PROGRESSING, 9);
    Tell(LevelTen, State::STATE_COMPLETED, 10);
    // The one that can be claimed leads. The next ones follow by their share: 9 of 10, 10 of 50,
    // then 0. Secret comes last in spite of its progress.
    EXPECT_THAT(Listed(), ElementsAre(LevelTen, TenQuests, FiftyCarrots, ThreeQuests, Secret));
    // Only LevelTen has a reward waiting, and the number in the menu counts nothing else.
    EXPECT_EQ(CDMainMenu::Get()->AchievementAlarmCount(), 1);
    // A tap on a filter switches its kind off, so both quest achievements disappear and the others
    // stay.
    Play("tap Achievement_main/Filters/Quest");
    EXPECT_THAT(Listed(), ElementsAre(LevelTen, FiftyCarrots, Secret));

    // The shortcut leads to the kind of the given achievement, even though the filter has just
    // hidden that kind.
    VtUIMode::WindowAchievementMain()->SetAchieveShortCut(TenQuests, false);
    Play("expect Achievement_main");
    EXPECT_THAT(Listed(), ElementsAre(TenQuests, ThreeQuests));
    // The next time the player opens the list, it has all achievements again.
    Play("tap Achievement_main/Close\n open Achievement_main");
    EXPECT_THAT(Listed(), ElementsAre(LevelTen, TenQuests, FiftyCarrots, ThreeQuests, Secret));
}

TEST_F(AchievementTest, ALimitedAchievementCountsDownAndLeavesTheListUnlessItIsReached) {
    Start();
    const int64_t now = VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds();
    // The times are UTC in milliseconds, so both achievements end in 30 minutes. RealRemainSeconds
    // counts in seconds.
    Book().SetLimitTimes_Nimbo({{TenQuests, now, now + 1'800'000}, {FiftyCarrots, now, now + 1'800'000}});
    Tell(FiftyCarrots, State::STATE_COMPLETED, 50);
    Tell(TenQuests, State::STATE_PROGRESSING, 9);
    EXPECT_GT(Book().RealRemainSeconds(), 1700);
    // The window cuts off to whole minutes, so it shows 29 as soon as a moment of the 30 minutes
    // has passed. After the skip the list is opened again, because the test looks at the list as
    // it is built after the end.
    Play(R"(open Achievement_main
            expect Achievement_main/Time 29분
            shot achievements-limited.png
            skip 1800
            expect Achievement_main/Time "기간 끝"
            tap Achievement_main/Close
            open Achievement_main)");
    // Both have run out, but the reached one stays so that its reward can still be claimed.
    EXPECT_THAT(Listed(), testing::AllOf(testing::Contains(FiftyCarrots), testing::Not(testing::Contains(TenQuests))));
}

TEST_F(AchievementTest, InTheDeveloperModeTheTableLimitsAchievements) {
    Start();
    VtNetworkState::Kind = eVtNetworkKind::Client;
    // The table keeps its limits as text in the server's local time, so this test can't use UTC as
    // the one above does.
    const Date now = VtNetworkState::CalculateServerLocalNow();
    const ChangedRow<DBC_AchieveInfoTable> limited(TenQuests), endless(FiftyCarrots), over(ThreeQuests);
    // Three cases: one has a start and an end, one has a start only and thus no limit, and one
    // ended a minute ago.
    limited.row.LimitTimeStart = endless.row.LimitTimeStart = (now - std::chrono::hours(1)).ToString();
    limited.row.LimitTimeEnd = (now + std::chrono::minutes(30)).ToString();
    over.row.LimitTimeEnd = (now - std::chrono::minutes(1)).ToString();
    VtDBAchievement record;
    for (const int32_t id : {TenQuests, FiftyCarrots, ThreeQuests})
        record.AchieveInfoProgressDict[id].m_AchievementId = id;
    // The rows are changed before this call, because the limits come from the table here and not
    // from the record. The record holds just three achievements, and the one that is over doesn't
    // reach the list.
    Book().SetByDB(record);
    EXPECT_NEAR(Book().RealRemainSeconds(), 1800, 60);
    EXPECT_FALSE(Book().GetAchievementInfo(FiftyCarrots)->IsUseTimeLimit);
    Play("open Achievement_main\n expect Achievement_main/Time 29분");
    EXPECT_THAT(Listed(), testing::UnorderedElementsAre(TenQuests, FiftyCarrots));
}

TEST_F(AchievementTest, NewsWaitForTheirMomentAndComeOneByOne) {
    Start();
    // During the tutorial the news told here must wait. LevelTen, announced through
    // SetObtainAlarmByCollection, is the exception and appears at once.
    Constants::IsStartTutorial = true;
    Tell(ThreeQuests, State::STATE_COMPLETED, 3, true);
    Tell(FiftyCarrots, State::STATE_COMPLETED, 50, true);
    Tell(TenQuests, State::STATE_COMPLETED, 10, true);
    Tell(TenQuests, State::STATE_REWARDED, 10);  // the player claims the reward before the alarm is shown
    VtUIAchieveAlarm::instance->SetObtainAlarmByCollection({LevelTen});
    Tell(LevelTen, State::STATE_COMPLETED, 10);
    Play(R"(until Achievement_obtain
            expect Achievement_obtain "두 자릿수!"
            until !Achievement_obtain
            wait 3
            expect !Achievement_obtain)");
    // The waiting news now come in the order in which they were told. TenQuests is missing,
    // because its reward was claimed in the meantime, and the final wait shows that it doesn't
    // come late.
    Constants::IsStartTutorial = false;
    Play(R"(until Achievement_obtain "새 이웃"
            wait 0.5
            shot achievements-news.png
            until !Achievement_obtain
            until Achievement_obtain "당근 친구"
            tap Achievement_obtain/Tap
            expect Achievement_main
            wait 5
            expect !Achievement_obtain)");
}

TEST_F(AchievementTest, NewsDontLureThePlayerAwayFromAnEdit) {
    Start();
    Tell(FiftyCarrots, State::STATE_COMPLETED, 50, true);
    // The player starts to decorate while the notice is still visible. The notice must go away,
    // but it doesn't count as seen.
    Play(R"(until Achievement_obtain
            hurry tap Room_Hud_Menu/Decorate
            wait 1.5
            expect !Achievement_obtain)");
    Tell(ThreeQuests, State::STATE_COMPLETED, 3, true);
    // After Save, the interrupted notice comes first and then the one that arrived during the
    // edit.
    Play(R"(wait 2
            expect !Achievement_obtain
            tap Room_Hud_BottomEdit/Save
            until Achievement_obtain "당근 친구"
            until Achievement_obtain "새 이웃"
            until !Achievement_obtain
            tap Room_Hud_Top/Profile
            tap Profile_Main/Write
            type Hello)");
    // Writing a profile message holds back news in the same way as decorating, until the message
    // is saved.
    Tell(TenQuests, State::STATE_COMPLETED, 10, true);
    Play(R"(wait 2
            expect !Achievement_obtain
            tap Profile_Message/Save
            until Achievement_obtain)");
}

TEST_F(AchievementTest, NewsFollowThePlayerWhoHadJustSetOutForTheSquare) {
    Start();
    // The menu is opened before the news arrives, so the tap on Square can follow while the notice
    // is on the screen. The change of scene interrupts the notice, and the square must show it
    // again.
    Play("tap Room_Hud_Menu/Menu");
    Tell(FiftyCarrots, State::STATE_COMPLETED, 50, true);
    Play(R"(until Achievement_obtain
            tap MenuTray/Square
            until Square_Hud_Group_RT
            until Achievement_obtain "당근 친구")");
}

TEST_F(AchievementTest, NewsDontCoverTheLevelThatBroughtThem) {
    Start();
    LevelUpInfo info;
    info.level = 10;
    CDLevelUpResult::Get()->ShowLevelUpInfo({info});
    // The notice belongs to the same level 10 that the popup is showing. The wait of 3 seconds
    // gives it time to come too early, and it may appear only after Close.
    Tell(LevelTen, State::STATE_COMPLETED, 10, true);
    Play(R"(wait 3
            expect CHR_LevelUP_Result/Level 10
            expect !Achievement_obtain
            tap CHR_LevelUP_Result/Close
            until Achievement_obtain "두 자릿수!")");
}

TEST_F(AchievementTest, AClaimPaysOnceWhateverBecomesOfIt) {
    LogIn(Account::Rich);
    Play(R"(open Achievement_main
            fail NOT_FOUND_ACHIEVE
            tap Achievement_main/Claim)");
    // Read after the refused claim, so the comparison below measures the second claim alone.
    const int64_t cash = CDUser::Mine()->Profile->Cash_Free();
    Play(R"(tap QvGameServer_Error/One
            expect !Achievement_result
            tap Achievement_main/Claim
            until Achievement_result)");
    EXPECT_GT(CDUser::Mine()->Profile->Cash_Free(), cash) << "at the reply, not when the popup closes";
    EXPECT_EQ(CDUser::Mine()->Profile->Cash_Free(), ServerWallet().cashFree);
    // This time the reply is lost, so the client can't know whether the server paid. After the
    // error the game returns to the room, and its cash must match the server's again.
    Play(R"(tap Achievement_result/Close
            fail silent
            tap Achievement_main/Claim
            until QvGameServer_Error
            tap QvGameServer_Error/One
            until Room_Hud_Menu)");
    EXPECT_EQ(CDUser::Mine()->Profile->Cash_Free(), ServerWallet().cashFree);
}

TEST_F(AchievementTest, ATitleIsWornWhereOthersSeeIt) {
    LogIn(Account::Rich);
    Start();
    SetProfileReq req;
    req.todayWords = "";
    req.titleId = ThreeQuests;
    // Sends the request without the window, which shows that the server itself refuses a title
    // whose achievement isn't earned.
    EXPECT_EQ(RefusalOf(game, req), Ref_CmdResult::NOT_FOUND_ACHIEVE) << "not earned";
    // The claim comes first, because it is what earns the title. Then the request to wear it fails
    // once, and TitleID must still be 0: the client waits for the server's consent.
    Play(R"(open Achievement_main
            tap Achievement_main/Claim
            until Achievement_result
            tap Achievement_result/Close
            tap Achievement_main/Tabs/Titles
            fail NIMBO_INTERNALERROR
            tap Achievement_main/Wear)");
    EXPECT_EQ(CDUser::Mine()->Profile->TitleID, 0);
    Play(R"(tap QvGameServer_Error/One
            expect Achievement_main/Wear
            tap Achievement_main/Wear
            expect Achievement_main/TakeOff
            tap Achievement_main/Close)");
    // The test reads which title it got and doesn't assume one, since that depends on the
    // achievement claimed above.
    const int32_t worn = CDUser::Mine()->Profile->TitleID;
    const Text title = CDUser::Mine()->Profile->Title();
    EXPECT_GT(worn, 0);
    Play(Format("expect text:\"{0}\"", title));
    EXPECT_EQ(Player().info->profile->titleId, worn);
    // After a restart the client has to get the title from the server's record, so this shows that
    // it was stored.
    Play("restart");
    EXPECT_EQ(CDUser::Mine()->Profile->Title(), title);
}
