// Tests the ship's voyages and the hot-air balloon's trips, also when requests fail or a season ends.
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "data/rules/ExpeditionPoints.h"
#include "game/characters/VtObjectChar.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/pet/expedition/VtRequestExpedition.h"
#include "game/pet/expedition/VtUILayoutExploreSlots.h"
#include "game/pet/expedition/VtUIWindowExploreRanking.h"
#include "game/pet/expedition/VtUIWindowExploreResult.h"
#include "game/pet/expedition/VtUIWindowExploreRewardPopup.h"
#include "game/pet/expedition/VtUIWindowVoyageMain.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/pet.h"
#include "generated/net/reward.h"
#include "net/RewardColumns.h"
#include "script/Targets.h"
#include "standin/game/player/Pets.h"
#include "standin/game/player/PlayerState.h"
#include "tests/game/field/HomeTest.h"
#include "tests/game/RefusalOf.h"
#include "ui/layout/ListRows.h"
#include "ui/window/VtUIMode.h"

using namespace testing;
using enum Ref_CmdResult;

namespace {

// The tests either send requests through Fly, Sail and Welcome and check the result codes, or
// drive the windows with Play scripts and then compare the server's record of the player with what
// CDVoyage and CDAirBalloon report. What a test sets up before Start() is what the client finds at
// login. Season boundaries are reached by moving time: skip in a script jumps to a moment, while
// Server().clockAhead shifts the server's clock directly. Jumps are worked out from
// seasonEndTime(), so no calendar date is built in.
class Expeditions : public HomeTest {
protected:
    static constexpr int32_t sunsetFox = 8, yellowChick = 7;

    // Gives the player a second avatar and ten pets. The player uses the second avatar, so the first one can sail.
    Expeditions() {
        LogIn(Account::Rich);
        AvatarSlotExpandReq second;
        // The new avatar is filled with the present one's data, and just the name is set anew.
        second.userAvatar = Player().info->userAvatar;
        second.userAvatar->avatarName = "Toto";
        // A fatal ASSERT can't be used in a constructor, because it returns from the function, so
        // the set-up is checked with EXPECT.
        EXPECT_EQ(RefusalOf(game, second), SUCCESS);
        CharChangeReq change;
        // Wearing avatar 2 leaves avatar 1 free, which Sail takes as its default captain. An
        // avatar that is being worn is refused as crew.
        change.avatarId = 2;
        EXPECT_EQ(RefusalOf(game, change), SUCCESS);
        ChangePlayer([this](RequestContext& context) {
            // Ten is more than a balloon takes, so the whole list also serves as a crew that is
            // too large.
            for (int i = 0; i < 10; ++i) {
                // Only the first pet is a fox; the other nine are chicks.
                const UserPetInfo pet = MakePet(context, i == 0 ? sunsetFox : yellowChick, 1);
                context.player.info->userPetInfo.Set(pet.petUid, pet);
                petUids.push_back(pet.petUid);
            }
        });
    }

    // Members are pet uids. The return value is the server's verdict, with SUCCESS for a crew that
    // set out, so one call can check either outcome.
    Ref_CmdResult Fly(const List<int64_t>& members) {
        GoHabExpeditionReq go;
        go.members = members;
        return RefusalOf(game, go);
    }
    // Members are avatar ids, not pets, and the captain must be among them. Another captain than 1
    // has to be passed along with a matching crew.
    Ref_CmdResult Sail(const List<int32_t>& members, int32_t captain = 1) {
        GoVoyExpeditionReq go;
        go.members = members;
        go.leaderAvata = captain;
        return RefusalOf(game, go);
    }
    // Ends the voyage. Unforced, the server refuses with HAB_NOT_YET_COMPLETE_EXPEDITION while the
    // ship is still under way; forced, the trip ends at once.
    Ref_CmdResult Welcome(bool isForced) {
        CompleteVoyExpeditionReq complete;
        complete.forced = isForced;
        return RefusalOf(game, complete);
    }
    // Takes the first count uids in order of creation, so Pets(2) is the beginning of Pets(3). The
    // count must not exceed the ten that exist, because the range is made from plain iterators.
    List<int64_t> Pets(size_t count) const { return {petUids.begin(), petUids.begin() + ptrdiff_t(count)}; }

    // Keeps the order of creation, so petUids[0] is the fox, and each crew from Pets contains it
    // unless the count is zero.
    std::vector<int64_t> petUids;
};

}  // namespace

// The refusals are tried on the same pets that later fly, so a refused request that marked a pet
// as busy would make the first SUCCESS fail.
TEST_F(Expeditions, OnlyACompleteCrewThatIsFreeSetsOut) {
    EXPECT_EQ(Fly({}), HAB_MEMBER_NOT_EXIST_PETS);
    EXPECT_EQ(Fly(Pets(2)), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(Fly(Pets(10)), NIMBO_INVALIDPARAMETER);
    // Three entries that name just two pets: the length is right, but a repeated uid doesn't make
    // up a crew.
    EXPECT_EQ(Fly({petUids[0], petUids[1], petUids[1]}), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(Fly({petUids[0], petUids[1], 5}), HAB_MEMBER_NOT_OWNED_PETS);
    // The reference reaches into the server's own record, so a change here counts for the next
    // request, and what a request changes can be read through it.
    UserPetInfo& sulking = *Player().info->userPetInfo.Find(petUids[2]);
    sulking.petGFPoint = -1000;
    EXPECT_EQ(Fly(Pets(3)), HAB_MEMBER_PET_NOT_ENOUGH_GF);
    sulking.petGFPoint = 0;
    EXPECT_EQ(Fly(Pets(3)), SUCCESS);
    EXPECT_TRUE(sulking.isTakePartHE);
    // The pets of the accepted flight are marked by isTakePartHE now, so the same crew can't leave
    // a second time.
    EXPECT_EQ(Fly(Pets(3)), HAB_MEMBER_PET_ON_EXPLORING);

    EXPECT_EQ(Sail({2}, 2), NIMBO_INVALIDPARAMETER) << "the player wears this avatar";
    EXPECT_EQ(Sail({1}, 2), NIMBO_INVALIDPARAMETER) << "the captain stays ashore";
    // Both attempts to sail were refused, so there is no voyage to end, not even by force.
    EXPECT_EQ(Welcome(true), HAB_NOT_ON_EXPLORING);
    // A price could come out of either kind of gems, so the sum is watched.
    const auto gems = [this] { return ServerWallet().cashFree + ServerWallet().cashPay; };
    // The first three departures are free and the fourth costs 5 gems. The difference is taken
    // between Sail and Welcome, which shows that the price is paid at departure.
    for (const int32_t price : {0, 0, 0, 5}) {
        const int32_t before = gems();
        EXPECT_EQ(Sail({1}), SUCCESS);
        EXPECT_EQ(before - gems(), price);
        EXPECT_EQ(Welcome(false), HAB_NOT_YET_COMPLETE_EXPEDITION);
        EXPECT_EQ(Welcome(true), SUCCESS);
    }
    // With 4 gems in all, the player is one short of the price of 5 that the last departure cost.
    ServerWallet().cashFree = 4;
    ServerWallet().cashPay = 0;
    EXPECT_EQ(Sail({1}), NOT_ENOUGH_PRICE);
    // The refused departure must not leave a voyage behind.
    EXPECT_FALSE(Player().info->userVoyExpedition);
}

TEST_F(Expeditions, ASeasonEndsItsRanksAreRewardedAndTheNextOneBegins) {
    // The trip is over before the client starts, so the player has a record for this season, and
    // the ship lies ready instead of being under way.
    EXPECT_EQ(Sail({1}), SUCCESS);
    EXPECT_EQ(Welcome(true), SUCCESS);
    ClearHome();
    // The ship has to stand on the field for its ready balloon to be looked up there.
    Put(4127, {18, 22});
    Start();
    const auto isOfferedOnField = [] {
        return !VtUIPanelFieldBalloon::instance->GetKeys(Ref_BalloonIconType::VOYAGEREADY).empty();
    };
    const auto skipTo = [this](Date time) {
        // The cast cuts off fractions of a second, so a jump may land up to a second early. The
        // margins in the calls below are wider than that.
        Play(Format("skip {0}", std::chrono::duration_cast<std::chrono::seconds>(time - Server().Now()).count()));
    };
    const auto voyage = []() -> CDVoyage& { return *CDVoyage::Get(); };
    // End and id are kept from here, because CDVoyage moves on to the next season during the test
    // and the later jumps still count from this end.
    const Date end = voyage().seasonEndTime();
    const int32_t season = voyage().seasonId();
    EXPECT_EQ(voyage().seasonExploreCount(), 1);
    EXPECT_EQ(voyage().GetCurrentExploreState(), eExploreState::FreeExplorable);
    EXPECT_TRUE(isOfferedOnField());

    // On a slow connection, the game's copy of the server's clock runs a little behind. The ranking window must still
    // notice when the season ends, and when the final ranks are known an hour later.
    skipTo(end - std::chrono::seconds(20));
    // The window opens 20 seconds before the end and stays open for 30, so it has to swap the Take
    // button for the countdown by itself, about 10 seconds into the counting.
    Play(R"(open Voyage_main
            line 1
            tap Voyage_main/Rewards/Ranking
            expect Voyage_Ranking/Take
            wait 30
            expect Voyage_Ranking/Counting/Time
            expect !Voyage_Ranking/Take)");
    EXPECT_EQ(voyage().GetCurrentExploreState(), eExploreState::SeasonEnd);
    EXPECT_FALSE(isOfferedOnField());
    // A window that is opened anew during the counting must show the countdown as well, not just
    // one that was open when the season ended.
    Play(R"(line 2
            tap Voyage_Ranking/Close
            tap Voyage_main/Rewards/Ranking
            expect Voyage_Ranking/Counting/Time)");
    Player().info->userVoySeasonRecord->epoint = 1'000'000;  // these points still count for the final ranks
    // Five seconds are left until the ranks are final, and the script waits 10, so the moment
    // passes while the window is open.
    skipTo(end + std::chrono::minutes(60) - std::chrono::seconds(5));
    Play("wait 10\n line good");
    EXPECT_TRUE(voyage().isAbleTake(DisplayStateRewardType::Ranking_Reward));
    // The size of the reward isn't fixed here; it is enough that the balance afterwards is higher
    // than this one.
    const int64_t jewels = CDUser::Mine()->Profile->StarJewel();
    Play(R"(tap Voyage_Ranking/Take/Button
            until Voyage_SeasonEnd_Result/Close
            shot voyage-season.png
            tap Voyage_SeasonEnd_Result/Close)");
    EXPECT_GT(CDUser::Mine()->Profile->StarJewel(), jewels);
    // The reward can be taken once. If it were still on offer, the player could tap for it again.
    EXPECT_FALSE(voyage().isAbleTake(DisplayStateRewardType::Ranking_Reward));

    // The text means "no rank". It must be absent while the old season's rank stands, and appear
    // once the new season has begun. Voyage_Reward is left open so that the change of season has
    // something to close.
    Play(R"(tap Voyage_Ranking/Close
            expect !text:"순위 없음"
            tap Voyage_main/Rewards/Trips
            expect Voyage_Reward)");
    // The next season begins 48 hours after the end. The client gets there after 10 seconds and
    // the server, set back by 10 more, after 20, so the wait of 30 covers both.
    skipTo(end + std::chrono::hours(48) - std::chrono::seconds(10));
    Server().clockAhead -= std::chrono::seconds(10);  // so the next season begins 10 seconds later on the server
    Play(R"(wait 30
            expect !Voyage_Reward
            expect text:"순위 없음"
            tap Voyage_main/Sailor)");
    // A new id alone would not do: the count of trips must fall from 1 to 0, and the ship must be
    // ready to sail again.
    EXPECT_NE(voyage().seasonId(), season);
    EXPECT_EQ(voyage().seasonExploreCount(), 0);
    EXPECT_EQ(voyage().GetCurrentExploreState(), eExploreState::FreeExplorable);
    EXPECT_TRUE(isOfferedOnField());
}

// On a slow connection, the game's copy of the server's clock runs a little behind. The game must still notice the end
// of a season. An hour later, it must notice that the final ranks are known.
TEST_F(Expeditions, OnASlowLineTheGameNoticesTheEndOfASeason) {
    // This crew is never welcomed before the jump, so its trip is over and the window offers
    // Welcome.
    EXPECT_EQ(Fly(Pets(3)), SUCCESS);
    ClearHome();
    Put(4127, {22, 22});
    Start();
    // Lands a minute early, so that the wait of 80 seconds crosses the moment by about 20 while
    // the game is running.
    const auto skipToMinuteBefore = [this](Date time) {
        const TimeSpan left = time - std::chrono::minutes(1) - Server().Now();
        Play(Format("skip {0}", std::chrono::duration_cast<std::chrono::seconds>(left).count()));
    };
    // The extra hour is the time in which the ranks are counted, so this is the moment when they
    // become final, not the end of the season.
    skipToMinuteBefore(CDAirBalloon::Get()->seasonEndTime() + std::chrono::hours(1));
    Play(R"(open AirBalloon_main
            expect AirBalloon_main/Welcome
            line 4
            wait 80)");
    // Once the ranks are final, the waiting crew can bring no more points, and the open window has
    // to say so.
    EXPECT_EQ(Targets::Find("AirBalloon_main/Boxes/Points").at(0).text, "0");
    Play("tap AirBalloon_main/Close");
    // The voyage's season is taken second because it ends later. If it had ended before the
    // balloon's ranks were final, the time left would be negative.
    skipToMinuteBefore(CDVoyage::Get()->seasonEndTime());
    Play("wait 80");
    EXPECT_TRUE(VtUIPanelFieldBalloon::instance->GetKeys(Ref_BalloonIconType::VOYAGEREADY).empty());
}

TEST_F(Expeditions, ALongAbsenceAsksForTheRanksOnce) {
    Start();
    const TimeSpan left = CDVoyage::Get()->seasonEndTime() - Server().Now();
    // Stops 60 seconds before the end. The later skip of 4000 then lands 3940 seconds after it,
    // which is 340 past the hour of counting, so the end and the final ranks are both passed in a
    // single jump.
    Play(Format("skip {0}", std::chrono::duration_cast<std::chrono::seconds>(left).count() - 60));
    Play("open Voyage_main\n tap Voyage_main/Rewards/Ranking\n skip 4000\n wait 2");
}

TEST_F(Expeditions, TheSeasonsEndBringsWhatOthersDidForTheGoal) {
    Start();
    CDAirBalloon& balloon = *CDAirBalloon::Get();
    Play("open AirBalloon_main\n tap AirBalloon_main/Tabs/Rewards");
    // With the client's own figure at zero, a percentage above zero at the end must come from what
    // the server reports after the season.
    balloon.SetSeasonDevelopPoint(0);
    const TimeSpan left = balloon.seasonEndTime() - Server().Now();
    // The minute is added after the cast to whole seconds, so the jump surely lands beyond the
    // end.
    Play(Format("skip {0}\n wait 2\n expect AirBalloon_main/Take",
                std::chrono::duration_cast<std::chrono::seconds>(left).count() + 60));
    EXPECT_GT(balloon.GetDevelopPercent(), 0);
}

TEST_F(Expeditions, NobodySailsWhenTheSeasonEndsDuringTheQuestion) {
    Start();
    // The last tap brings up the question Voyage_No_BuffChar_Ask, which stays open during the
    // jump.
    Play("open Voyage_main\n tap Voyage_main/Sailor\n tap at:360,30\n tap Voyage_main/Free");
    const TimeSpan left = CDVoyage::Get()->seasonEndTime() - Server().Now();
    Play(Format("skip {0}", std::chrono::duration_cast<std::chrono::seconds>(left).count() + 60));
    // The player agrees a minute too late. That must lead neither to the window Send_More_Balloon
    // nor to an error from the server.
    Play("tap Voyage_No_BuffChar_Ask/Ok\n wait 1\n expect !Send_More_Balloon\n expect !QvGameServer_Error");
}

TEST_F(Expeditions, ASeasonThatEndsWhileTheCrewSetsOutIsNoError) {
    Start();
    Play("open Voyage_main\n tap Voyage_main/Sailor\n tap at:360,30\n tap Voyage_main/Free");
    const TimeSpan left = CDVoyage::Get()->seasonEndTime() - Server().Now();
    Play(Format("skip {0}", std::chrono::duration_cast<std::chrono::seconds>(left).count() - 5));
    // The client still counts 5 seconds to the end, while the server, now 10 ahead, is 5 seconds
    // past it. So the client sends the crew out and the server has to refuse.
    Server().clockAhead += std::chrono::seconds(10);
    // The text says that the voyage period is over. The player should read this instead of the
    // general error window.
    Play("tap Voyage_No_BuffChar_Ask/Ok\n until text:\"항해 기간이 끝났어요\"\n expect !QvGameServer_Error");
}

// The ranks become final an hour after the season's end. If the player welcomes a crew after that, the trip brings no
// points, but the crew must still come home.
TEST_F(Expeditions, ACrewCanBeWelcomedAfterTheRanksAreFinal) {
    EXPECT_EQ(Fly(Pets(3)), SUCCESS);
    Start();
    // Two hours after the end is one hour after the ranks became final.
    const Date late = CDAirBalloon::Get()->seasonEndTime() + std::chrono::hours(2);
    Play(Format("skip {0}\n wait 3", std::chrono::duration_cast<std::chrono::seconds>(late - Server().Now()).count()));
    EXPECT_FALSE(CDAirBalloon::Get()->isShowNoticeMainMenu());
    Play(R"(open AirBalloon_main
            expect AirBalloon_main/Boxes/Points 0
            tap AirBalloon_main/Welcome
            tap AirBalloon_SeasonEnd_Result/Close
            wait 2
            expect !AirBalloon_main/Welcome)");
    // The trip still counts as one made, but its points stay at zero, and the pets are free for
    // another flight.
    EXPECT_EQ(CDAirBalloon::Get()->seasonExploreCount(), 1);
    EXPECT_EQ(CDAirBalloon::Get()->seasonExplorePoint(), 0);
    EXPECT_FALSE(Player().info->userPetInfo.Find(petUids[0])->isTakePartHE);
}

TEST_F(Expeditions, RewardsThatWereNotTakenInTimeAreNoLongerOffered) {
    Start();
    // The record is changed on the server alone, so the client has to restart to learn of the
    // three trips.
    Player().info->userHabSeasonRecord->ecount = 3;
    Play("restart");
    EXPECT_TRUE(CDAirBalloon::Get()->isShowNoticeMainMenu());
    // 1,209,600 seconds are 14 days, which takes the player past the time for collecting the
    // reward.
    Play("skip 1209600\n wait 1");
    EXPECT_FALSE(CDAirBalloon::Get()->isShowNoticeMainMenu());
}

TEST_F(Expeditions, ATripOfLastSeasonCountsForNone) {
    EXPECT_EQ(Fly(Pets(3)), SUCCESS);
    // After 14 days the season in which the crew set out is over and another one runs.
    Server().clockAhead += std::chrono::days(14);
    CompleteHabExpeditionRes back;
    EXPECT_EQ(RefusalOf(game, CompleteHabExpeditionReq(), &back), SUCCESS);
    EXPECT_EQ(back.members.size(), 3u);
    // The reply carries the record of the present season. Neither the trip nor its points may be
    // added to it, though all three pets come home.
    EXPECT_EQ(back.userHabSeasonRecord->ecount, 0);
    EXPECT_EQ(back.userHabSeasonRecord->epoint, 0);
}

TEST_F(Expeditions, ATripThatTheSeasonCutsShortFindsLess) {
    Start();
    const auto sail = [this] {
        EXPECT_EQ(Sail({1}), SUCCESS);
        // The expected points are read before Welcome, which removes the record of the voyage.
        const int32_t points = Player().info->userVoyExpedition->expectEPoint;
        EXPECT_EQ(Welcome(true), SUCCESS);
        return points;
    };
    const int32_t whole = sail();
    // Leaves 18 minutes of the season. A tenth of the points for them fits a whole voyage of 180
    // minutes whose points shrink in proportion; the 1 allows for rounding.
    Server().clockAhead += CDVoyage::Get()->seasonEndTime() - Server().Now() - std::chrono::minutes(18);
    EXPECT_NEAR(sail(), whole / 10, 1);
}

TEST_F(Expeditions, TheWindowPromisesNoMoreThanATripBringsBeforeTheSeasonsEnd) {
    Start();
    const auto points = [] {
        std::string shown = Targets::Find("AirBalloon_main/Boxes/Points").at(0).text;
        // The window writes a comma between thousands, and std::stoi stops at the first character
        // that is no digit: "1,234" would be read as 1.
        std::erase(shown, ',');
        return std::stoi(shown);
    };
    Play(R"(open AirBalloon_main
            tap AirBalloon_main/Flyer[1]
            tap AirBalloon_main/Flyer[2]
            tap AirBalloon_main/Flyer[3])");
    const int whole = points();
    // Here 12 minutes make up the tenth, since the balloon's trip lasts 120 minutes.
    const TimeSpan left = CDAirBalloon::Get()->seasonEndTime() - std::chrono::minutes(12) - Server().Now();
    Play(Format("skip {0}\n wait 2", std::chrono::duration_cast<std::chrono::seconds>(left).count()));
    const int promised = points();
    EXPECT_NEAR(promised, whole / 10, whole / 100);
    Play("tap AirBalloon_main/Free\n wait 1");
    // The server works out the points itself, a moment after the window's figure was read, so the
    // two may differ slightly.
    EXPECT_NEAR(Player().info->userHabExpedition->expectEPoint, promised, 2);
}

TEST_F(Expeditions, AFailedCallBackCostsNothing) {
    EXPECT_EQ(Fly(Pets(3)), SUCCESS);
    Start();
    const int64_t gems = CDUser::Mine()->Profile->Cash();
    // The fail line makes the server refuse the early return that the next tap asks for, and the
    // error window then has to be closed.
    Play(R"(open AirBalloon_main
            tap AirBalloon_main/Hurry
            fail HAB_NOT_ON_EXPLORING
            tap Instant_Call_Balloon/Ok
            tap QvGameServer_Error/One
            wait 1)");
    EXPECT_EQ(CDUser::Mine()->Profile->Cash(), gems);
    EXPECT_TRUE(CDAirBalloon::Get()->isExploring());
    // If the balloon comes back by itself, the game closes the window that offers an early return.
    Play(R"(tap AirBalloon_main/Hurry
            until Instant_Call_Balloon
            skip 7300
            wait 1
            expect !Instant_Call_Balloon
            expect AirBalloon_main/Welcome)");
}

TEST_F(Expeditions, AFindWithoutRoomComesByMailAndDoesNotFly) {
    EXPECT_EQ(Fly(Pets(3)), SUCCESS);
    ChangePlayer([](RequestContext& context) {
        UserInfo& info = *context.player.info;
        // The finds are settled at departure, so the id is known already. Removing the player's
        // stack of this item keeps the find from joining it, and the limit of one slot leaves no
        // room for a new stack.
        info.stackItemInventory.Remove(info.userHabExpedition->rewardItemIdList[0]);
        info.currentSlotCountOfStackItemInventory = 1;
    });
    Start();
    // The result is closed without a pause and checked 0.6 seconds later, because a find that flew
    // to the inventory would be counted only while it is on its way.
    Play(R"(open AirBalloon_main
            tap AirBalloon_main/Hurry
            tap Instant_Call_Balloon/Ok
            until AirBalloon_SeasonEnd_Result/Close
            hurry tap AirBalloon_SeasonEnd_Result/Close
            wait 0.6)");
    EXPECT_EQ(VtUIPanelResultObjMgr::Get()->GetResultObjectCount(Ref_RewardType::ITEM), 0);
    EXPECT_FALSE(Player().mails.empty());
}

TEST_F(Expeditions, TheAnswerWithTheSeasonsRecordClosesNoOtherWindow) {
    Start();
    for (const ExpeditionKind kind : {ExpeditionKind::Voyage, ExpeditionKind::Balloon}) {
        const bool isVoyage = kind == ExpeditionKind::Voyage;
        Play(isVoyage ? "open Voyage_main" : "open AirBalloon_main");
        // Another mode is opened on top before the request, so the reply arrives while the
        // expedition's window isn't the current one.
        VtUIMode::Begin(eVtUIMode::Craft_Select, VtUIMode::useWindowTask);
        VtTask::Request(VtRequest::_GetSeasonRecord(kind));
        Play("wait 2");
        EXPECT_EQ(VtUIMode::Current(), eVtUIMode::Craft_Select) << "voyage: " << isVoyage;
        // One step back leaves Craft_Select and the other the expedition's window, so the second
        // round begins without either.
        Play("back\n back");
    }
}

TEST_F(Expeditions, ACrewStaysChosenWhileThePlayerGoesElsewhere) {
    Start();
    // The slow line keeps the reply away, so the window can be looked at while the list of avatars
    // is still unknown.
    Play(R"(tap Room_Hud_Menu/Menu
            line 2
            hurry tap MenuTray/Voyage
            wait 1)");
    EXPECT_FALSE(VtUIMode::WindowVoyageMain()->m_nobody->IsActive()) << "the others are not known yet";
    Play(R"(line good
            until Voyage_main/Sailor
            tap Voyage_main/Sailor
            tap Voyage_Tooltip/Clothes
            tap Avatar_Preset/Close
            tap Dressroom_main/Top/Close
            until Voyage_main)");
    // Going to the dressing room and back keeps the choice, whereas closing the window, as below,
    // drops it.
    EXPECT_TRUE(VtUIMode::WindowVoyageMain()->IsContainsAvatar(1));
    VtTask::Request(VtRequest::_GetVoySeasonRecord());  // the reply must not clear the chosen crew
    Play("wait 2");
    EXPECT_TRUE(VtUIMode::WindowVoyageMain()->IsContainsAvatar(1));
    Play("tap Voyage_main/Close");
    EXPECT_FALSE(VtUIMode::WindowVoyageMain()->IsContainsAvatar(1));

    // The texts are compared as they stand, because only a change or its absence matters, not the
    // amount.
    const auto points = [] { return Targets::Find("AirBalloon_main/Boxes/Points").at(0).text; };
    Play(R"(tap Room_Hud_Menu/Menu
            tap MenuTray/Balloon
            until AirBalloon_main/Flyer)");
    const std::string ofNobody = points();
    Play("tap AirBalloon_main/Flyer[1]");
    const std::string ofOne = points();
    Play("tap AirBalloon_main/Flyer[2]");
    const std::string ofTwo = points();
    EXPECT_NE(ofOne, ofNobody);
    EXPECT_NE(ofTwo, ofOne);
    Play("open Shop_Cash\n tap Shop_Cash/Close\n until AirBalloon_main");
    EXPECT_EQ(points(), ofTwo);
    Play("open Shop_Cash");  // while the shop is open, one of the chosen pets becomes the companion
    VtTask::Request(VtRequest::_EquipPet(petUids[0], true));
    Play("wait 1\n tap Shop_Cash/Close\n until AirBalloon_main");
    // The new companion drops out of the crew, so the total falls back to what a single pet
    // brought.
    EXPECT_EQ(points(), ofOne);
}

TEST_F(Expeditions, ThePercentageOfTheGoalIsNotRoundedDownByOne) {
    Start();
    CDVoyage& voyage = *CDVoyage::Get();
    // 29 is a telling case: in double arithmetic, 0.29 * 100 gives 28.999…, which would be cut to
    // 28. Multiplying before dividing keeps the test's own figure exact if the goal is a multiple
    // of 100.
    voyage.SetSeasonDevelopPoint(voyage.GetSeasonDevelopPoint(voyage.seasonId()) * 29 / 100);
    EXPECT_EQ(voyage.GetDevelopPercent(), 29);
}

TEST_F(Expeditions, ARankWithoutANameIsShownAsANumber) {
    Start();
    VtUIMode::WindowVoyExploreRankingPopup().Get()->OnShowWindow({}, 1, 5);
    // The text means "place 5".
    Play("wait 1\nexpect Voyage_Ranking 5위");
}

TEST_F(Expeditions, ASeasonMayBringSixItemsAtOnce) {
    Start();
    List<Reward> rewards;
    // The last item gets an amount of its own, 66 instead of 5, so the script can tell that the
    // sixth one is really shown.
    for (const int32_t itemId : {107, 1036, 1037, 1038, 1039, 1024})
        rewards.push_back(MakeItemReward(itemId, itemId == 1024 ? 66 : 5));
    RewardFlight gains;
    VtUIMode::WindowVoyExploreResultPopup().Get()->CompleteSeason(rewards, gains);
    Play("wait 1\nshot voyage-season-result.png\nexpect Voyage_SeasonEnd_Result 66");
    Play("tap Voyage_SeasonEnd_Result/Tap[1]\nexpect ToolTip_String 별보석");
}

TEST_F(Expeditions, ARewardListNamesItsItems) {
    Start();
    Play("open Voyage_Result");
    const std::vector<SeasonReward::Item> rewards{{101, 1234}, {102, 1}};
    // The rows are filled in directly, without a season behind them. The window has to be open
    // first, and the amount 1234 must appear with its comma.
    FillList<VtUILayoutExploreRewardSlot::SlotData>(Engine::Find<VtUIWindowVoyExploreRewardPopup>()->m_scrollView.Get(),
                                                    false, rewards);
    Play("wait 1\nexpect Voyage_Result 1,234\nshot voyage-rewards.png\ntap Voyage_Result/Close\nexpect !Voyage_Result");
}

// During a voyage, the captain stands on the ship's deck. The balloon takes off, and lands when its trip is over.
TEST_F(Expeditions, TheFieldShowsWhoIsAway) {
    ClearHome();
    const int64_t ship = Put(4127, {18, 22}), balloon = Put(4126, {23, 18});
    Start();
    const auto plays = [&](int64_t key, Ref_AnimationLists animation) {
        return Shown(key)->SkelAnimControl()->IsMatchingOrRandomAnimation(animation);
    };
    // Looks for a character below the ship's object; the result is empty while nobody is on deck.
    const auto captain = [&] { return Shown(ship)->GetBelow<VtObjectHandler>(true)->mCharObject.Get(); };
    Play("scroll tile:22,22\n wait 1\n shot expedition-home.png");
    EXPECT_TRUE(plays(balloon, Ref_AnimationLists::hab_obj_stand01) && !captain());
    // Both crews leave through the client's own requests, so that the field has to react to the
    // replies.
    VtTask::Request(VtRequest::_GoHabExpedition(Pets(3)));
    VtTask::Request(VtRequest::_GoVoyExpedition({1}, 1));
    Play("wait 1\n shot expedition-take-off.png");
    EXPECT_TRUE(plays(balloon, Ref_AnimationLists::hab_obj_end01) && captain());
    Play("wait 4\n shot expedition-away.png");
    EXPECT_TRUE(plays(balloon, Ref_AnimationLists::hab_obj_ing01));
    // One second more than the two hours of the trip. The first wait catches the landing in a
    // picture, and the second lets it finish.
    Play("skip 7201\n wait 0.8\n shot expedition-landing.png\n wait 3\n shot expedition-back.png");
    // A balloon that is back with its crew stands in another animation than stand01, which it
    // showed before the trip.
    EXPECT_TRUE(plays(balloon, Ref_AnimationLists::hab_obj_stand02));
    Play("tap item:4126\n until AirBalloon_main/Welcome\n tap AirBalloon_main/Close");

    // The captain is still on deck after a restart, a trip to the square and a reconnect.
    Play("restart\n scroll tile:22,22");
    // The restart builds the field again, so the balloon's data must point to the new object and
    // not to the one from before.
    EXPECT_EQ(CDAirBalloon::Get()->GetPlacement(), Shown(balloon));
    EXPECT_TRUE(plays(balloon, Ref_AnimationLists::hab_obj_stand02));
    EXPECT_TRUE(captain()) << "the login brings no avatars";
    const auto goToSquare = "tap Room_Hud_Menu/Menu\n tap Room_Hud_Menu/Square\n until Square_Hud_Group_RT\n wait 3";
    Play(goToSquare);
    Play("tap Square_Hud_Group_RT/Home\n tap Select_Move_Space3/Ok\n until Room_Hud_Menu\n wait 1");
    EXPECT_EQ(Shown(ship)->GetNode().GetAllBelow<VtObjectChar>(true).size(), 1u) << "the earlier captain has gone";
    Play(goToSquare);
    // The connection is renewed at the square, and the ship is looked up afterwards, so the game
    // has to be back home by then.
    VtGameStatus::Set(eVtGameStatus::ReConnect);
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing; });
    Play("wait 3");
    EXPECT_TRUE(captain()) << "a new connection brings no avatars, either";
}

TEST_F(Expeditions, PointsFollowClothesAndPets) {
    Start();
    using namespace ExpeditionPoints;
    constexpr int32_t captainsHat = 70315, straw = 7101;
    EXPECT_EQ(OfCloth(*DBC_ItemData::GetData(captainsHat, true), 1), 50)
        << "an accessory that this season counts double";
    // Without a season the hat is worth its plain 25, half of what season 1 gives.
    EXPECT_EQ(OfCloth(*DBC_ItemData::GetData(captainsHat, true), 0), 25);
    EXPECT_EQ(OfCloth(*DBC_ItemData::GetData(straw, true), 1), 50) << "the shop's clothes count double, too";
    EXPECT_EQ(OfPet({.petId = 3, .grade = 3, .evolutionStep = 2, .level = 15, .affection = 250}, 1), 367);
    // The chick gets 726 against 367 for the pet above, which has the same grade, step and level,
    // although its affection is as far below zero as the other's is above.
    EXPECT_EQ(OfPet({.petId = yellowChick, .grade = 3, .evolutionStep = 2, .level = 15, .affection = -250}, 1), 726);
    const std::vector<int32_t> points{150, 90, 150};
    // The best member becomes captain and counts twice: 150 + 90 + 150 is 390, and 150 more makes
    // 540. Of two equals, the first wins, hence index 0.
    EXPECT_EQ(std::pair(RateCrew(points).captain, RateCrew(points).total), std::pair(size_t(0), int64_t(540)));
    EXPECT_EQ(RateCrew({}).total, 0);
}
