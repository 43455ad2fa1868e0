// Visits to other homes: the way there and back, hearts from the host's plants, and refused requests.
#include "core/scene/VtCamera.h"
#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/AnswerLocally.h"
#include "game/characters/VtUICharOuterPosBalloon.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/HomeTest.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/setting/QueueSettingField.h"
#include "game/mail/VtOnlinePush.h"
#include "game/player/CDProfile.h"
#include "game/shop/market/CDCaptcha.h"
#include "game/shop/market/MarketSale.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/CDVisitInfo.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/social/visit/VtUILayoutFriendVisitSlot.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/field.h"
#include "generated/net/localaccount.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr char Bori[] = "2000001.standin", Kiko[] = "2000003.standin", Nell[] = "2000005.standin", Mimi[] = "npc.010",
               Yuri[] = "yuri";

// The tests move with GoTo and then compare the whole state with ExpectAt or ExpectAtHome. Field,
// open windows, visit data, characters and balloons change at different moments of a visit, so one
// of them alone wouldn't prove that the visit has ended properly.
class VisitTest : public HomeTest {
protected:
    static constexpr int32_t Bush = 2106;

    // This doesn't check the arrival, because tests of refused visits use it too. Those go on with
    // the message box that appears instead.
    void GoTo(const std::string& playerId) {
        VtRequest::UserVisit(playerId, false);
        Settle();
    }
    static VtObjectHandler& Host() { return *VtObjectHandler::UniqueRoomFriendHandler; }
    static size_t CountHearts() {
        return VtUIPanelFieldBalloon::instance->GetKeys(Ref_BalloonIconType::FRIENDHEART).size();
    }
    static std::vector<VtPlacementObject*> Bushes() { return Objects().GetFurnituresByItemId(Bush); }
    // The index counts the bushes in the home and not the hearts that are left, so bush 1 stays
    // bush 1 after the heart of bush 0 is gone. The result tells whether the game has begun to
    // take the heart. The server's answer comes later.
    static bool TakeHeart(size_t bush) { return VtRequest::Do_Visiting_Heart(*Bushes().at(bush)); }
    static void ExpectAt(const std::string& playerId) {
        EXPECT_EQ(Objects().CurFieldType(), FieldType::FriendHome);
        EXPECT_EQ(VtUIMode::Array(), std::vector{eVtUIMode::Friend_home});
        EXPECT_EQ(CDVisitInfo::Get()->UserID(), playerId);
        // The host is kept in two places, the visit info and the data of the friend's home. Both
        // have to change together.
        EXPECT_EQ(VtGlobalUserMgr::Get()->FriendData()->Profile->UserID(), playerId);
        EXPECT_TRUE(Avatar().IsObjectActive() && Host().IsObjectActive());
    }
    static void ExpectAtHome() {
        EXPECT_EQ(Objects().CurFieldType(), FieldType::Velmora);
        EXPECT_EQ(VtUIMode::Array(), std::vector{eVtUIMode::Room});
        EXPECT_TRUE(Avatar().IsObjectActive());
        EXPECT_FALSE(Host().mCharObject);
        EXPECT_EQ(CountHearts(), 0u);
        // At home, each piece of furniture has a record in the player's field. Objects left over
        // from the host's home would make the first number larger.
        EXPECT_EQ(Objects().furnitures().size(), Field().FieldObjectDic().size());
    }
};

}  // namespace

TEST_F(VisitTest, LeadsFromFriendToFriendAndHome) {
    Start();
    const size_t furnished = Objects().furnitures().size();
    GoTo(Bori);
    ExpectAt(Bori);
    // The host and the player's character must not stand on the same tile on arrival.
    EXPECT_NE(Host().mCharObject->MyCoord(), AvatarTile());
    const size_t shown = Objects().furnitures().size();
    QueueSettingField(Home().CurrentField(), nullptr, nullptr);  // a late reply about the player's own home
    Settle();
    EXPECT_EQ(Objects().furnitures().size(), shown);
    // This is read before the tap, since the next visit replaces it with the friend who comes
    // after that one.
    const Text next = CDVisitInfo::Get()->NextUserID();
    ASSERT_FALSE(next.empty());
    Play("tap Friend_home_main/Next");
    ExpectAt(next);
    EXPECT_EQ(CDVisitInfo::Get()->PrevUserID(), Bori);
    Play("back");
    ExpectAtHome();
    EXPECT_EQ(Objects().furnitures().size(), furnished);
    // The lock must be open again after the way back, or it would stand in the way of later
    // visits.
    EXPECT_FALSE(VtRequest::User_Visit_Lock);
    Play("compare");
}

TEST_F(VisitTest, APointerToTheHostLeavesTheWayToTheNextFriendFree) {
    constexpr float room = 90;  // half the height of the button, plus half that of the marker at the screen's edge
    Start();
    GoTo(Bori);
    const VtUIFace& next = *VtUIMode::WindowFriendRoomTop()->NextFace;
    const float button = next.GetNode().GetPosition().y;
    // ToWorld turns one unit of the button's own space into a length in the world. The marker's
    // position is a world position, so the 90 units of `room` have to be multiplied by this length
    // before they can be compared.
    const float unit = next.GetNode().ToWorld({0, 1, 0}).y - button;
    for (const float height : {0.42f, 0.5f}) {
        // The screen ends at 1 in viewport coordinates, so 1.2 puts the host beyond the right edge
        // and the marker appears. The two heights are ones at which the marker would come close to
        // the button.
        const glm::vec2 away(VtCamera::FieldCamera->ViewportToWorld({1.2f, height, 0}));
        Host().GetNode().SetPosition({away, 0});
        Play("wait 0.1");
        ASSERT_TRUE(Host().OuterBallon->GetNode().IsActiveInScene());
        EXPECT_GT(std::abs(Host().OuterBallon->GetNode().GetPosition().y - button), room * unit) << height;
    }
}

TEST_F(VisitTest, AVisitCanBeginWithAnEntryInTheGuestBook) {
    Start();
    // With true, the visit opens the guest book on arrival. Leaving the book with "back" must then
    // lead to the host's home and not to the player's own.
    VtRequest::UserVisit(Bori, true);
    Settle();
    Play(R"(expect Guestbook_friend_write
            tap Guestbook_friend_write/Message
            type Hello!
            tap Guestbook_friend_write/Send
            expect Guestbook_main Hello!
            back)");
    ExpectAt(Bori);
}

TEST_F(VisitTest, APileOfObjectsHoldsNobodyUp) {
    constexpr int32_t piled = 3000, tables = 40;
    List<int64_t> plants;
    ChangePlayer([&](RequestContext& context) {
        List<UserFieldObject>& objects = RequirePlayer(context, Bori).fields->velmoraFieldObjects;
        UserFieldObject copy = *std::ranges::find(objects, Bush, &UserFieldObject::itemId);
        // The copies keep the coordinates of the first bush, so they all lie on one spot.
        for (int32_t i = 0; i < piled; ++i, ++copy.id) {
            copy.parentId = i % 2 ? -1 : 0;  // half of the bushes stand on a table that doesn't exist
            objects.push_back(copy);
        }
        // Each plant stands at (0, 0) of its own table, so they don't pile up.
        for (int32_t i = 0; i < tables; ++i) {
            // The tables stand in four rows of ten. Number 23, for example, gets the tile (16 + 3,
            // 16 + 2) = (19, 18).
            const UserFieldObject table = RecordOf(Table, {16 + i % 10, 16 + i / 10});
            objects.push_back(table);
            plants.push_back(objects.emplace_back(RecordOf(Plant, {0, 0}, table.id)).id);
        }
    });
    Start();
    GoTo(Bori);
    ExpectAt(Bori);
    // Fewer than 600 of the more than 3000 objects may appear. The game has to leave out most of
    // the pile, but the plants on their own tables must all survive, which the next check shows.
    EXPECT_LT(Objects().furnitures().size(), size_t(piled / 5));
    for (const int64_t plant : plants) EXPECT_TRUE(Shown(plant) && Shown(plant)->PutonParent());
    Play("back");
    ExpectAtHome();
}

TEST_F(VisitTest, ThreeHeartsAreTakenAndCounted) {
    Start();
    GoTo(Bori);
    ASSERT_GT(CountHearts(), 3u);
    const int32_t hearts = CDUser::Mine()->Profile->Heart();
    ASSERT_TRUE(TakeHeart(0));
    EXPECT_FALSE(TakeHeart(1));  // only one heart at a time
    // The shown number must rise from 30 to 31 and still be 31 half a second later, so a late
    // update can't set it back. The last wait lets the first heart finish, since the next one
    // can't be taken before.
    Play("until text:\"30\"\nuntil text:\"31\"\nwait 0.5\nexpect text:\"31\"\nwait 2");
    for (const size_t bush : {1, 2}) {
        EXPECT_GT(CountHearts(), 0u);
        // The heart of bush 0 is already taken, so a second try there fails even though others are
        // left.
        EXPECT_FALSE(TakeHeart(0));
        EXPECT_TRUE(TakeHeart(bush));
        // The message that there are no more hearts belongs to the third heart. After the second
        // one it would be too early.
        Play(bush == 1 ? "wait 2\nexpect !Toast" : "until Toast \"하트를 더 받을 수 없어요\"\nwait 3");
    }
    // More than three bushes had a heart at first. The rest vanish with the third one, because the
    // limit for this host is reached.
    EXPECT_EQ(CountHearts(), 0u);
    EXPECT_EQ(CDUser::Mine()->Profile->Heart(), hearts + 3);
    EXPECT_EQ(ServerWallet().heart, hearts + 3);
    EXPECT_FALSE(CDFriend::Get()->GetNimboFriendInfo(Bori)->IsShowHeartIcon());

    // Going to another friend and back loads the home afresh. Its balloons must not return with
    // it.
    GoTo(Kiko);
    GoTo(Bori);
    EXPECT_EQ(CountHearts(), 0u);  // the player can take no more hearts here today
    EXPECT_EQ(VtRequest::Heart_Or_Food_Req_Count, 0);
}

TEST_F(VisitTest, WhoTakesAHeartStaysInSight) {
    Start();
    GoTo(Bori);
    CameraCtrl& camera = *CameraCtrl::instance;
    // The camera looks at the middle of its view, so the edge is 0.5 of the width away. With 0.48
    // the bush is just inside, and a character who walks up to it could end up outside.
    const float toEdge = CameraCtrl::OrthographicBounds(*camera.MainCamera).width * 0.48f;
    for (const size_t bush : {0, 1}) {  // the first bush is at the right edge of the screen, the second at the left
        glm::vec3 view = camera.GetNode().GetPosition();
        view.x = Bushes().at(bush)->GetNode().GetPosition().x + (bush ? toEdge : -toEdge);
        camera.GetNode().SetPosition(view);
        ASSERT_TRUE(TakeHeart(bush));
        Settle();
        EXPECT_TRUE(camera.IsContainCameraBound(Avatar().GetNode().GetPosition())) << bush;
    }
}

TEST_F(VisitTest, TheHeartThatFillsTheWalletShowsThatItIsFull) {
    // This is one heart below the maximum. It is set before Start, so that the game begins with
    // this number.
    ServerWallet().heart = VtServerConstants::Get().USER_HEART_MAX() - 1;
    Start();
    GoTo(Bori);
    Play("expect !Friend_home_main/Full");
    ASSERT_TRUE(TakeHeart(0));
    Play("until Friend_home_main/Full");
}

TEST_F(VisitTest, AHomeWithFewHeartsLosesItsMarkWithTheLast) {
    Start();
    const auto hasMark = [] {
        return std::ranges::any_of(CDFriend::Get()->NimboNpcFriends, [](const auto& villager) {
            return villager->playerId() == Mimi && villager->IsShowHeartIcon();
        });
    };
    ASSERT_TRUE(hasMark());
    // The limit is raised above the number of hearts in this home. That way the mark has to go
    // because no heart is left, and not because the limit is reached.
    VtServerConstants::Get().SetDAILY_HEART_BALLOON_MAX_PER_FRIEND(10);
    GoTo(Mimi);
    ASSERT_LT(CountHearts(), 10u);
    while (CountHearts() > 0) {
        // The keys of the balloons are the client keys of the objects below them. The list is read
        // anew in each round, since it loses an entry with each heart.
        const int64_t crop = VtUIPanelFieldBalloon::instance->GetKeys(Ref_BalloonIconType::FRIENDHEART).front();
        ASSERT_TRUE(hasMark() && VtRequest::Do_Visiting_Heart(*Objects().GetFurnitureByClientKey(crop)));
        Settle();
    }
    EXPECT_FALSE(hasMark());
    // After a restart the game has to learn from the server that this home has no hearts left, as
    // nothing it remembered is there any more.
    Play("restart");
    EXPECT_FALSE(hasMark());
}

TEST_F(VisitTest, ANewDayBringsNewHearts) {
    Start();
    // The total for the day is used up here, so even Bori's home shows no hearts, although the
    // player has taken none there.
    CDUser::Mine()->Profile->SetTodayHeartCount(VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_TOTAL());
    // Three hearts are the limit for one friend. This uses up Kiko's share separately, so the new
    // day has to reset both the total and the count of each friend.
    CDFriend::Get()->GetNimboFriendInfo(Kiko)->SocialContents().todayHeartCount = 3;
    GoTo(Bori);
    EXPECT_EQ(CountHearts(), 0u);
    // The day changes while the player stands in Bori's home. The hearts must come back there
    // without a new visit.
    Play("skip 86400\nwait 5");
    EXPECT_GT(CountHearts(), 0u);
    // The balloons over ripe crops are for the host only.
    EXPECT_TRUE(VtUIPanelFieldBalloon::instance->GetKeys(Ref_BalloonIconType::FARMINGRESULT).empty());
    EXPECT_TRUE(CDFriend::Get()->GetNimboFriendInfo(Kiko)->IsShowHeartIcon());
    GoTo(Kiko);
    EXPECT_GT(CountHearts(), 0u);
    EXPECT_TRUE(TakeHeart(0));
    Settle();
    EXPECT_EQ(CDUser::Mine()->Profile->TodayHeartCount(), 1);
    Play("skip 86400\nwait 5");
    EXPECT_TRUE(TakeHeart(0));
    Settle();
    // The count is 1 and not 2, because the second heart was taken a day later and the count began
    // again.
    EXPECT_EQ(CDUser::Mine()->Profile->TodayHeartCount(), 1);
}

TEST_F(VisitTest, AllVisitorsComeThoughSomeHaveLeftTheGame) {
    ChangePlayer([](RequestContext& context) {
        int32_t minutes = 0;
        // The player who no longer exists gets the most recent visit, one minute ago, before Kiko
        // with two minutes and Nell with three. With two visitors loaded at a time, a gap comes up
        // in the very first group, and the list must still go on after it.
        for (const char* id : {"gone", Kiko, Nell})
            AddVisitor(context.player, id, context.now - std::chrono::minutes(++minutes));
    });
    Start();
    VtServerConstants::Get().SetTODAY_VISITOR_LOADING_COUNT(2);
    GoTo(Bori);
    Play(R"(tap Friend_home_main/Friends
            tap Friend_home_main/Visitors
            expect Friend_home_main/FriendVisitSlot[3])");
}

// The server adds today's visit first, and then an older one. The older visit must not replace today's visit.
TEST_F(VisitTest, AnEarlierVisitDoesNotHideTodays) {
    ChangePlayer([](RequestContext& context) {
        AddVisitor(context.player, Kiko, context.now);
        AddVisitor(context.player, Kiko, context.now - std::chrono::days(7));
        const List<UserVisitHistory> today = GetVisitors(context.player, context.now);
        // With 0, today's visit would have been lost to the older one. With 2, the visit of a week
        // ago would count as one of today's.
        EXPECT_EQ(std::ranges::count(today, Text(Kiko), &UserVisitHistory::visitorId), 1);
    });
}

TEST_F(VisitTest, WhoFollowsTheHostMayTakeHearts) {
    Start();
    GoTo(Nell);
    // The player doesn't follow Nell yet, so her home opens but offers no hearts.
    EXPECT_EQ(CountHearts(), 0u);
    Play("tap Friend_home_main/Follow\nuntil !Friend_home_main/Follow");
    ExpectAt(Nell);
    EXPECT_GT(CountHearts(), 0u);
    // As a friend, the host gets a place in the row of friends, and so there is now someone before
    // her.
    EXPECT_EQ(CDVisitInfo::Get()->PrevUserID().empty(), false);
}

// The parking sign at the host's home leads to the host's villa.
TEST_F(VisitTest, TheHostsVillaIsOpenToo) {
    constexpr int32_t VillaId = 300, ParkingSign = 8008;
    LogIn(Account::Rich);
    game.World().MakeHome(Yuri, Account::Rich, "Yuri");
    game.World().Change(Yuri, [](RequestContext& context) {
        AddField(*context.player.fields, *DBC_FieldList::GetData(VillaId, true));
    });
    Player().Own<FollowRecord>().followedIds.push_back(Yuri);
    Start();
    GoTo(Yuri);
    // The action of the sign is started directly, without walking there or tapping on it.
    Objects().GetFurnituresByItemId(ParkingSign).at(0)->ActionCtrls().at(0)->DoActionStart(&Avatar(), {}, false);
    Settle();
    Play("tap MainField_Visit_Ask/Ok\nwait 6");
    ExpectAt(Yuri);
    // ExpectAt can't tell the villa from the main home, since both count as the home of a friend.
    // The id of the field shows where the player really is.
    EXPECT_EQ(VtFieldTileMgr::Get()->FieldID, VillaId);
    // One step back leads from the villa to the player's own home, without a stop at the host's
    // main home.
    Play("back");
    ExpectAtHome();
}

TEST_F(VisitTest, TheNextVisitWaitsForAHeart) {
    Start();
    GoTo(Bori);
    // The visit to Bori is already in the list of requests. Without this, the count below would
    // not start at 0.
    Server().asked.clear();
    ASSERT_TRUE(TakeHeart(0));
    // GoTo would wait until everything is over. The check below needs the moment at which the
    // heart is still on its way and the visit has to wait.
    VtRequest::UserVisit(Kiko);
    Play("wait 0.5");
    EXPECT_EQ(CountAsked<VisitToOtherHomeReq>(), 0);
    Settle();
    ExpectAt(Kiko);
    // The heart must not be dropped in favor of the visit, so its request has to have reached the
    // server.
    EXPECT_EQ(CountAsked<HarvestHeartReq>(), 1);
}

TEST_F(VisitTest, AHeartMayHaveGoneMeanwhile) {
    Start();
    GoTo(Bori);
    for (const size_t bush : {0, 1}) {
        ASSERT_TRUE(TakeHeart(bush));
        Settle();
    }
    const int64_t gone = Bushes().at(2)->FieldObject_UniqueKey();
    // The bush is removed on the server alone. The game still shows it and its heart, so the next
    // TakeHeart begins as usual and fails only with the reply.
    std::erase_if(Server().players.Get(Bori).fields->velmoraFieldObjects,
                  [gone](const UserFieldObject& object) { return object.id == gone; });
    ASSERT_TRUE(TakeHeart(2));
    Settle();
    EXPECT_EQ(CountAsked<HarvestHeartReq>(), 3);
    Play("expect !QvGameServer_Error");
    // The failed try doesn't use up one of the three hearts. Bushes 0 and 1 gave two, so bush 3
    // gives the third, after which no balloon may be left.
    EXPECT_TRUE(TakeHeart(3)) << "the player has taken only two";
    Settle();
    EXPECT_EQ(CountHearts(), 0u);
}

TEST_F(VisitTest, HeartsThatTheServerNoLongerGivesVanishAtOnce) {
    Start();
    GoTo(Bori);
    Play("fail FRIEND_NO_MORE_HEART");
    ASSERT_TRUE(TakeHeart(0));
    Settle();
    // The bushes are all still there, but the server's refusal means that none of them will give a
    // heart. The balloons go at once, so the player doesn't have to try them one by one.
    EXPECT_EQ(CountHearts(), 0u);
}

TEST_F(VisitTest, AVisitThatIsImpossibleEndsAtHome) {
    game.World().MakeHome(Yuri, Account::Known, "Yuri");
    // The block is in the record before the game starts, so the game knows of it and refuses the
    // visit by itself. That is why the server isn't asked below.
    Player().Own<FollowRecord>().blockedIds.push_back(Kiko);
    Start();
    GoTo(Kiko);
    Play("tap Friend_Cannot_Visit/One");
    EXPECT_EQ(CountAsked<VisitToOtherHomeReq>(), 0);
    GoTo("nobody");
    Play("tap Friend_Cannot_Visit/One");
    // A home without any field logs this error on loading. The test causes it on purpose, so it
    // must not count as a failure.
    AllowError("currentField is null");
    Server().players.Get(Yuri).fields->fields = {};
    GoTo(Yuri);
    Play("tap Friend_Cannot_Visit/One");
    ExpectAtHome();
    GoTo(Bori);
    ExpectAt(Bori);
    GoTo(Yuri);  // the visit fails, but its reply overwrites the data of Bori's home, so the player can't stay there
    Play("tap Friend_Cannot_Visit/One");
    ExpectAtHome();
}

// The player is sent home if the host blocks them, if the host has deleted their account, or if the session is lost.
// The push with the id 19 reports that the host has blocked the player.
TEST_F(VisitTest, TroubleDuringAVisitLeadsHome) {
    Start();
    GoTo(Bori);
    VtString::MsgBox(Ref_MessageBox::Friend_Cannot_Visit);  // as if an earlier request had been refused
    VtOnlinePush::RecvBody(ParseJson(R"({"pushDataId":19,"pushData":{"byPlayerId":"2000001.standin"}})"));
    // The message about the block takes the place of the older one. After it is closed, the older
    // box must not come up again.
    Play("tap Blocked_User_Visit_Failed/One\nexpect !Friend_Cannot_Visit");
    ExpectAtHome();
    // The push has put Bori on the list of players who block this one. As long as he is on it, the
    // game would refuse the next visit by itself and the rest of the test couldn't begin.
    CDFriend::Get()->RemoveBlockerNimboFriend(Bori);
    VtRequest::UserVisit(Bori);  // before the player arrives, a push message says that the host has blocked the player
    Play("hurry wait 0.2");
    EXPECT_NE(ObjectManager::GetCurFieldType(), FieldType::FriendHome);
    VtOnlinePush::RecvBody(ParseJson(R"({"pushDataId":19,"pushData":{"byPlayerId":"2000001.standin"}})"));
    // The push and the arrival could each report the block. One box is right, so none may follow
    // after it is closed.
    Play("until Blocked_User_Visit_Failed\ntap Blocked_User_Visit_Failed/One\nexpect !Blocked_User_Visit_Failed");
    ExpectAtHome();
    CDFriend::Get()->RemoveBlockerNimboFriend(Bori);
    GoTo(Bori);
    // The host has just blocked the player, and the server refuses a request. The game only shows a message box, and
    // doesn't log in again.
    Play(R"(fail LEAVED_PLAYER
            tap Friend_home_main/GuestBook
            until Friend_Cannot_Visit
            tap Friend_Cannot_Visit/One
            wait 1
            back)");
    ExpectAt(Bori);
    Play("fail LEAVED_PLAYER");
    // Here the same error comes in reply to a heart and not to the guest book. This time it ends
    // the visit.
    TakeHeart(0);
    Play("until Blocked_User_Visit_Failed\ntap Blocked_User_Visit_Failed/One\nuntil Room_Hud_Menu");
    ExpectAtHome();
    // A dropped connection doesn't end the visit, and the player still gets the heart.
    size_t bush = 0;
    GoTo(Bori);
    Play("fail drop");
    // The number goes up with each try, so no try depends on whether an earlier bush still has its
    // heart. The three tries together stay within the limit for one host.
    ASSERT_TRUE(TakeHeart(bush++));
    Settle();
    ExpectAt(Bori);
    // A reply can be lost after the server has already counted the heart. The game must then end
    // up with the server's number, whatever it showed before.
    EXPECT_EQ(CDUser::Mine()->Profile->Heart(), ServerWallet().heart);
    for (const std::string mishap : {"silent", "DB_ERROR"}) {
        GoTo(Bori);
        ExpectAt(Bori);
        Play("fail " + mishap);
        ASSERT_TRUE(TakeHeart(bush++)) << mishap;
        Play("until QvGameServer_Error\ntap QvGameServer_Error/One\nuntil Room_Hud_Menu");
        ExpectAtHome();
        EXPECT_EQ(CDUser::Mine()->Profile->Heart(), ServerWallet().heart) << mishap;
    }
}

// The connection is lost at various moments: while the visit is requested, while the friend's home is loading, or on
// the way back.
TEST_F(VisitTest, AReconnectionOnTheWayLeadsHome) {
    Start();
    // Even rounds break the connection on the way to Bori, after 0 to 1.4 seconds. Odd rounds let
    // the player arrive first and break it on the way back, after 0.1 to 1.5 seconds.
    for (int i = 0; i < 16; ++i) {
        VtRequest::UserVisit(Bori, false);
        if (i % 2) {
            Settle();
            VtUIMode::WindowFriendRoomTop()->OnTavrin();
        }
        game.Wait(0.1 * i);
        VtGameStatus::Set(eVtGameStatus::ReConnect);
        Play("wait 1\nuntil Room_Hud_Menu");
        ExpectAtHome();
        // A journey that is cut off must still open the lock, or the next round couldn't set out.
        EXPECT_FALSE(VtRequest::User_Visit_Lock);
    }
}

TEST_F(VisitTest, TheHostsStallSells) {
    constexpr int32_t Wheat = 1002;
    LogIn(Account::Rich);
    game.World().MakeHome(Yuri, Account::Rich, "Yuri");
    Server().players.Get(Yuri).sales = {
        {.saleId = "offer", .sellerId = Yuri, .state = SaleOnOffer, .itemId = Wheat, .itemPrice = 7, .itemCount = 3}};
    Start();
    GoTo(Yuri);
    CDCaptcha::Get()->ResetPassed();
    const int64_t gold = ServerWallet().gold;
    Play(R"(tap item:4123
            tap Market_Friend/FriendSlot
            expect popup_Market_Sale_Info/Nickname Yuri
            tap popup_Market_Sale_Info/Buy
            expect Market_Friend/SoldOut
            back)");
    ExpectAt(Yuri);
    // The stall offers 3 pieces at 7 gold each, and the player buys all of them at once, so 21
    // gold are gone.
    EXPECT_EQ(ServerWallet().gold, gold - 21);
}

TEST_F(VisitTest, TheGiftButtonIsThereIfTheHostTakesGifts) {
    using enum NimboSocialEntity::RelationType;
    Start();
    const CDFriend::Friend mutual = CDFriend::Get()->GetNimboFriendInfo(Bori);
    ASSERT_TRUE(mutual && mutual->IsBothFollow());
    struct Row {
        const char* playerId;
        bool isNpc;
        NimboSocialEntity::RelationType relation;
        int32_t allowed;
        bool isGift;
    };
    // With PRESENT_FRIENDS_ALLOW the relation has to be FRIEND. PRESENT_ALL_ALLOW accepts FOLLOW
    // as well, but not FOLLOWED. PRESENT_DENY refuses even a friend, and a villager gets no gifts
    // although the other two values would allow it.
    for (const Row& row : {Row{Bori, false, FRIEND, UserBriefProfile::PRESENT_FRIENDS_ALLOW, true},
                           Row{Kiko, false, FOLLOW, UserBriefProfile::PRESENT_FRIENDS_ALLOW, false},
                           Row{Kiko, false, FOLLOW, UserBriefProfile::PRESENT_ALL_ALLOW, true},
                           Row{Kiko, false, FOLLOWED, UserBriefProfile::PRESENT_ALL_ALLOW, false},
                           Row{Kiko, false, FRIEND, UserBriefProfile::PRESENT_DENY, false},
                           Row{"npc.003", true, FRIEND, UserBriefProfile::PRESENT_ALL_ALLOW, false}}) {
        FriendInfo info;
        info.npc = row.isNpc;
        info.briefProfile.Make().playerId = row.playerId;
        info.briefProfile->presentAllowType = row.allowed;
        info.socialInfo.Make().relationType = row.relation;
        // The host is set directly, without a visit, so the rows can't be affected by what a
        // server would reply.
        CDVisitInfo::Get()->SetHost(info);
        EXPECT_EQ(CDVisitInfo::Get()->IsGift(), row.isGift) << row.playerId << row.allowed;
    }
}

TEST_F(VisitTest, EditsOfOtherRelationsLeaveTheHostAndChangeTheStrip) {
    Start();
    GoTo(Bori);
    ASSERT_TRUE(CDVisitInfo::Get()->IsGift());
    Play("tap Friend_home_main/Friends\nwait 1");
    const auto listed = [] {
        std::vector<std::string> ids;
        // The list can hold items with other data, for which GetDrawData gives no pointer. They
        // are left out of the ids.
        for (const auto& row : VtUIMode::WindowFriendRoomTop()->FriendLayoutScrollView->GetLayoutItems())
            if (const auto* data = row->GetDrawData<VtUILayoutFriendVisitSlot::FriendSlotData>())
                ids.push_back(data->playerId());
        return ids;
    };
    const auto edit = [&](const std::string& playerId, eEditState state) {
        VtTask::Request(VtRequest::_Edit_Friend(playerId, state, ""));
        Settle();
    };
    // Kiko must be in the list and Nell must not be, or the changes checked below could pass
    // without any edit having worked.
    ASSERT_THAT(listed(), testing::AllOf(testing::Contains(Kiko), testing::Not(testing::Contains(Nell))));
    edit(Nell, eEditState::AddFriend);
    // The edit concerns Nell, so the visit must still belong to Bori. An edit that took over the
    // wrong player would show here.
    EXPECT_EQ(CDVisitInfo::Get()->UserID(), Bori);
    EXPECT_THAT(listed(), testing::Contains(Nell));
    edit(Kiko, eEditState::RemoveFriend);
    edit(Nell, eEditState::AddBlock);
    EXPECT_THAT(listed(), testing::AllOf(testing::Not(testing::Contains(Kiko)), testing::Not(testing::Contains(Nell))));
    edit(Bori, eEditState::AddBlock);
    // This edit does concern the host. The gift button has to react to it while the player is
    // still in the home.
    EXPECT_FALSE(CDVisitInfo::Get()->IsGift());
}

TEST_F(VisitTest, TheDeveloperModeKeepsItsOwnRecords) {
    Start();
    GoTo(Bori);  // Bori's home stays on the screen, since the reply below contains no home
    VtNetwork::Kind = eVtNetworkKind::Client;
    AnswerLocally<REQ_VISIT_USER>([](RES_VISIT_USER& res) {
        for (const char* id : {"ann", "bo"}) {
            VtFriendInfo& info = res.FriendInfos.emplace_back();
            info.UserId = info.NickName = id;
            info.IsFriend = info.IsCanGetHeart = true;
        }
        res.VisitFriendInfo = res.FriendInfos[0];
        res.FriendRequests[7].ItemId = 1002;
    });
    GoTo("ann");
    // The visited player is the first in the list of friends, so the next one is the second, and
    // the two ids together read "annbo".
    EXPECT_EQ(CDVisitInfo::Get()->UserID() + CDVisitInfo::Get()->NextUserID(), "annbo");
    CDFriendHome& host = *VtGlobalUserMgr::Get()->FriendData();
    EXPECT_EQ(host.Friend_UserId(), "ann");
    EXPECT_TRUE(host.RemoveRequestItem(7));
    // The first call has taken the request out, so the same key finds nothing the second time.
    EXPECT_FALSE(host.RemoveRequestItem(7));
    Play("tap Friend_home_main/Friends\nuntil text:bo\nback");

    const int32_t hearts = CDUser::Mine()->Profile->Heart();
    AnswerLocally<REQ_VISIT_HEART_ACQUIRE>([&](RES_VISIT_HEART_ACQUIRE& res) {
        res.bAcquireSuccess = true;
        // The reply can name more objects than the one that was tapped. The visit counts all the
        // keys it gets, hence 3 below, although the player has only one heart more.
        res.AcquireObjectUniqueKeyList = {1, 2, res.FieldObject_UniqueKey};
        // The new number of hearts comes from the profile in the reply. It is one more and not
        // three more, so the game must take it over and not add up the keys.
        res.Profile.Make().Heart = hearts + 1;
    });
    ASSERT_TRUE(TakeHeart(0));
    Settle();
    EXPECT_EQ(CDVisitInfo::Get()->GetAcquireObjectCount(), 3);
    EXPECT_EQ(CDUser::Mine()->Profile->Heart(), hearts + 1);
    StopAnsweringLocally();
}
