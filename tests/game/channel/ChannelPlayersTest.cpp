// Tests how the game shows the other players in the square and the guild hall.
#include "core/scene/VtCamera.h"
#include "engine/ui/Label.h"
#include "game/ChangedRow.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/chat/CDSquareChat.h"
#include "game/channel/chat/VtUIWindowSquareChat.h"
#include "game/channel/VtSquareMgr.h"
#include "game/characters/MovePathData.h"
#include "game/characters/VtUICharOuterPosBalloon.h"
#include "game/dress/CDChar.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/HomeTest.h"
#include "game/field/scenery/VtFieldSharedActionCtrl.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/GoToSquare.h"
#include "game/pet/field/VtPetAICtrl.h"
#include "game/pet/field/VtPetManager.h"
#include "game/player/CDProfile.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/FriendEdit.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/profile/VtUIWindowSquareMenuFocusChar.h"
#include "generated/data/DBC_AnimationLists.h"
#include "generated/data/DBC_EmotionChatData.h"
#include "generated/data/DBC_UserEmotion.h"
#include "generated/enums/Ref_UserEmotion.h"
#include "generated/net/player.h"
#include "standin/game/people/Neighbours.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/VtUIWindowBalloonDialog.h"

namespace {

using eStatus = VtFieldDepthTrigger::eStatus;
using enum ChatMessage2_MessageType;

// Puts a made-up roster into the list of other players, feeds it chat events as if the channel had
// sent them, and checks what the field then shows. Member, Walk, Moved, Talked and Said turn plain
// values into the JSON that the list parses; Enter hands over the roster, and Recv_ChatCsm takes
// the events. Play runs a script of waits and taps in between, so that walks, balloons and
// animations can advance. TileOf and AnimationOf dereference an avatar, so they need a player who
// has already been given one. The list, the pets, the seats and the camera are reached through
// shared objects, so the state left by one step carries over to the next within a test.
constexpr char Ann[] = "ann", Ben[] = "ben", Cho[] = "cho";
// The two ids are equal but belong to different things: Dog goes into a look's petInfo, while Seat
// names an object in the field and travels in messages as text.
constexpr int32_t Dog = 1, Seat = 1;

class ChannelPlayersTest : public HomeTest {
protected:
    // Said puts this id on its messages unless told otherwise. A message with another id, such as
    // Channel + 1, must leave the list as it is.
    static constexpr int64_t Channel = 7;

    void SetUp() override {
        LogIn(Account::Rich);
        Play(GoToSquare);
        Players().DestroyAllPlayer();  // removes the players whom the server has put into the square
        // The channel is open from here on, but no roster has come yet. A test can therefore send
        // events before Enter and see them applied to the roster afterwards.
        Players().Begin(Channel);
    }
    static ChannelPlayers& Players() { return VtSquareMgr::Get()->Players; }
    // The result can be null even for a player who is in the list, as for "odd", whose look cannot
    // be parsed.
    static VtObjectHandler* AvatarOf(const Text& playerId) { return Players().GetVtObjectHandler(playerId); }
    static TileCoord TileOf(const Text& playerId) { return AvatarOf(playerId)->mCharObject->MyCoord(); }
    // The name includes the variant's number, as in "stand01". Compare only its beginning where
    // several variants are possible.
    static std::string AnimationOf(const Text& playerId) {
        return AvatarOf(playerId)->SkelAnimControl()->CurrentAniStateName();
    }
    static Text Me() { return CDUser::Mine()->Profile->UserID(); }

    // The figure is random, so two calls usually give different looks. To change only a title or a
    // pet, keep one look and edit it; to provoke a change of figure, call this again.
    static Guild_PlayerData MakeLook() {
        Guild_PlayerData look;
        look.avatar = CDChar::MakeRandomChar()->GetGameFeedAvatar();
        look.title = "Stargazer";
        return look;
    }
    // The look is passed as raw JSON, so that a test can hand in broken text. It is stored under
    // the player's own id. With a path, `tile` is the goal of the walk and not its start; without
    // one, the player simply stands there.
    static PlayerInfo2 Member(const Text& playerId, TileCoord tile, const Text& look, const Text& path = "") {
        PlayerInfo2 member;
        member.playerId = playerId;
        member.nickname = playerId;
        member.location = Location2{tile.x, tile.y, path};
        member.properties = {{playerId, look}};
        return member;
    }
    // Each call draws a new random look, so sending a second Member for the same player also
    // changes the figure's appearance.
    static PlayerInfo2 Member(const Text& playerId, TileCoord tile) {
        return Member(playerId, tile, JsonMapper::ToJson(MakeLook()));
    }
    // The path to a tile, as another player's game reports it. The walk began `seconds` ago.
    static Text Walk(TileCoord from, TileCoord to, int seconds = 0, bool withPet = false) {
        VtFieldTileMgr& field = *VtFieldTileMgr::Get();
        VtWaypointMap path;
        EXPECT_TRUE(field.PathFinder().FindPath(eVtWalkableKind::CharObject, from, to, path));
        // The pet gets the owner's waypoints or, without `withPet`, an empty map.
        MovePathData walk = MovePathData::Make(field, to, path, withPet ? path : VtWaypointMap());
        // Moving the start into the past decides how much of the walk is over: with 1 a long walk
        // is still under way, with 600 it ended long ago.
        walk.StartDateTime = walk.StartDateTime - std::chrono::seconds(seconds);
        return walk.ToJson();
    }

    // The player is appended to the roster at (20, 9), so a list of n members yields n + 1
    // entries, with the player last. `seats` maps an object's id, as text, to the id of the player
    // who sits there.
    void Enter(List<PlayerInfo2> members, Dict<Text, Text> seats = Dict<Text, Text>::Empty()) {
        ChannelJoin2Res res;
        res.playerInfos = std::move(members);
        res.playerInfos.push_back(Member(Me(), {20, 9}));
        res.channelObject = std::move(seats);
        VtSquareMgr::Get()->Start(Players().Make(res));
        Play("wait 0.3");
    }
    // The entry is taken by value because the sender and the channel are written into it. One
    // `wave` can thus be sent for several players in a row. The entry's type must fit `type`,
    // since only its JSON is passed on.
    template <class Entry>
    static ChatMessage2 Said(const Text& playerId, ChatMessage2_MessageType type, Entry entry,
                             int64_t channelId = Channel) {
        entry.senderId = playerId;
        entry.channelId = channelId;
        return {type, JsonMapper::ToJson(entry)};
    }
    // The sender is the player who joins, so both ids in the message agree.
    static ChatMessage2 Joined(PlayerInfo2 member, int64_t channelId = Channel) {
        Join2Csm entry;
        entry.player = member;
        return Said(member.playerId, Join, entry, channelId);
    }
    // `tile` is where the move ends, whether or not there is a path. With an empty path there is
    // no walk to play, which is also how a walk is broken off.
    static ChatMessage2 Moved(const Text& playerId, TileCoord tile, const Text& path = "") {
        Move2Csm entry;
        entry.location = Location2{tile.x, tile.y, path};
        return Said(playerId, Move, entry);
    }
    static ChatMessage2 Talked(const Text& playerId, const Text& words) {
        Message2Csm entry;
        entry.message = words;
        return Said(playerId, Message, entry);
    }
};

TEST_F(ChannelPlayersTest, OnArrivalWalkersAreShownWhereTheyAreByNow) {
    // The block has to be in place before Enter, because the roster is filtered when it is taken
    // over.
    CDFriend::Get()->SetBlockNimboPlayerIds({"rude"});
    Enter({Member(Ann, {12, 12}), Member("rude", {12, 14}), Member("odd", {12, 15}, "{\"avatar\": 7"),
           Member(Ben, {28, 11}, JsonMapper::ToJson(MakeLook()), Walk({12, 11}, {28, 11}, 1)),
           Member(Cho, {28, 9}, JsonMapper::ToJson(MakeLook()), Walk({12, 11}, {28, 9}, 600)),
           Member("lost", {-2'000'000'000, 14})});
    EXPECT_EQ(TileOf(Ann), (TileCoord{12, 12}));
    // Ben has 16 tiles to go and set out a second ago, so he must be well on his way but not there
    // yet. A start from the first tile would leave him near 12, and a jump to the goal would put
    // him at 28.
    EXPECT_GT(TileOf(Ben).x, 20);
    EXPECT_LT(TileOf(Ben).x, 28);
    EXPECT_EQ(TileOf(Cho), (TileCoord{28, 9}));
    EXPECT_EQ(AvatarTile(), (TileCoord{20, 9}));
    EXPECT_FALSE(Players().GetChannelPlayer("rude"));
    // Ill-formed JSON costs a player the avatar but not the place in the list.
    EXPECT_TRUE(Players().GetChannelPlayer("odd") && !AvatarOf("odd"));
    // A tile far outside the field must be replaced by one on which a figure can stand.
    EXPECT_TRUE(AvatarOf("lost")->CanStandOn(TileOf("lost")));
    // Six members and the player make seven, less the blocked one. The player without an avatar
    // still counts.
    EXPECT_EQ(CDSquareChat::Get()->UserCount(), 6);
    Play("wait 2");
    EXPECT_EQ(TileOf(Ben), (TileCoord{28, 11}));
}

// While the players are hidden, Ann leaves. Then Ben gets her figure from the object pool.
TEST_F(ChannelPlayersTest, AReusedFigureIsVisible) {
    Enter({Member(Ann, {12, 12})});
    // The figure goes back to the pool while it is switched off, and nothing calls SetShown(true)
    // before Ben takes it. Being entered must be enough to make it visible.
    Players().SetShown(false);
    Players().DestroyAllPlayer();
    Enter({Member(Ben, {12, 12})});
    EXPECT_TRUE(AvatarOf(Ben)->IsObjectActive());
}

// Covers three moments: Ann's walk begins before the window opens, Ben's while it is open, and Cho
// joins behind it when already walking.
TEST_F(ChannelPlayersTest, WalksGoOnBehindAWindow) {
    Enter({Member(Ann, {12, 11}), Member(Ben, {12, 14})});
    Players().Recv_ChatCsm({Moved(Ann, {28, 11}, Walk({12, 11}, {28, 11}))});
    Play("open Dressroom_main");
    Players().Recv_ChatCsm({Moved(Ben, {28, 9}, Walk({12, 14}, {28, 9})),
                            Joined(Member(Cho, {26, 9}, JsonMapper::ToJson(MakeLook()), Walk({12, 9}, {26, 9})))});
    // The half second after the return is too short for walks of 14 to 16 tiles, so the figures
    // can only be at their goals if the time behind the window has counted.
    Play("wait 10\n back\n wait 0.5");
    EXPECT_EQ(TileOf(Ann), (TileCoord{28, 11}));
    EXPECT_EQ(TileOf(Ben), (TileCoord{28, 9}));
    EXPECT_EQ(TileOf(Cho), (TileCoord{26, 9}));
}

TEST_F(ChannelPlayersTest, ANewPetIsHiddenAndShownWithItsOwner) {
    Enter({Member(Ann, {12, 12})});
    // Hiding comes before the pet exists, so the pet cannot be hidden along with the others. It
    // has to take over its owner's state when it is made.
    Players().SetShown(false);
    Guild_PlayerData look = MakeLook();
    look.petInfo = UserSimplePetInfo{true, Dog, 1};
    ModifyPlayer2Csm change;
    change.player = Member(Ann, {12, 12}, JsonMapper::ToJson(look));
    Players().Recv_ChatCsm({Said(Ann, ModifyPlayer, change)});
    Play("wait 1");
    const Ref<VtObjectHandler> pet = VtPetManager::Get()->GetPetAICtrl(Ann)->PetHandler;
    EXPECT_FALSE(pet->IsObjectActive());
    // The walk arrives while both are hidden and must still be carried out once they are shown.
    Players().Recv_ChatCsm({Moved(Ann, {28, 11}, Walk({12, 12}, {28, 11}, 0, true))});
    Players().SetShown(true);
    EXPECT_TRUE(pet->IsObjectActive());
    Play("wait 9");
    EXPECT_EQ(TileOf(Ann), (TileCoord{28, 11}));
    // A pet follows its owner and need not end on the same tile, so only its having come most of
    // the way is required.
    EXPECT_GT(pet->mCharObject->MyCoord().x, 22);
}

TEST_F(ChannelPlayersTest, ANewNameAndTitleAreShownAtOnce) {
    Enter({Member(Ann, {12, 12})});
    Guild_PlayerData look = MakeLook();
    look.title = "Gardener";
    ModifyPlayer2Csm change;
    // The player's own entry must be updated by the same message. For the player only the name in
    // the list is checked, for Ann also what her avatar shows.
    for (const Text& playerId : {Text(Ann), Me()}) {
        change.player = Member(playerId, {12, 12}, JsonMapper::ToJson(look));
        change.player->nickname = "Hazel";
        Players().Recv_ChatCsm({Said(playerId, ModifyPlayer, change)});
        // There is no Play between the message and the checks, so the change has to be complete
        // when Recv_ChatCsm returns.
        EXPECT_EQ(Players().GetChannelPlayer(playerId)->PlayerInfo_.nickname, "Hazel");
    }
    EXPECT_EQ(AvatarOf(Ann)->CustomChar_NickName, "Hazel");
    EXPECT_EQ(AvatarOf(Ann)->CustomChar_Title, "Gardener");
}

TEST_F(ChannelPlayersTest, EventsThatComeWhileTheFieldLoadsAreAppliedInOrder) {
    Leave2Csm leave;
    // None of these can take effect until Enter supplies the roster of Ann, Ben and the player.
    // Ann then moves and Ben leaves, while Cho joins, leaves and joins again. The event of the
    // other channel, the broken JSON and the unknown type are skipped without stopping those that
    // follow.
    Players().Recv_ChatCsm({Joined(Member(Cho, {12, 12})),
                            Moved(Ann, {14, 12}),
                            Said(Ben, Leave, leave),
                            Joined(Member("elsewhere", {12, 12}), Channel + 1),
                            Said(Cho, Leave, leave),
                            {Join, "{\"player\": \"none\""},
                            {ChatMessage2_MessageType(9), "{}"},
                            Joined(Member(Cho, {14, 14}))});
    Enter({Member(Ann, {12, 12}), Member(Ben, {12, 13})});
    Play("wait 2");
    // Cho comes last because she joined after the roster was taken over, and her tile is the one
    // from her second arrival.
    EXPECT_THAT(VtSquareMgr::Get()->GetChannelPlayerIds(), testing::ElementsAre(Ann, Me(), Cho));
    EXPECT_EQ(TileOf(Ann), (TileCoord{14, 12}));
    EXPECT_EQ(TileOf(Cho), (TileCoord{14, 14}));
}

TEST_F(ChannelPlayersTest, WordsDecideTheGestureAndHowLongTheBalloonStays) {
    Enter({Member(Ann, {12, 12})});
    // The first four rows lie on either side of a limit: 20 and 21 bytes differ by a second, and
    // 61 letters are cut to 57 plus three dots, which makes 60 again. In the next two, the word
    // that comes last decides the gesture. In the last, an invisible word joiner after each
    // bracket keeps typed text from being taken for colour codes.
    const struct {
        std::string words, shown;  // `shown` is the speech balloon's text, or empty if the balloon shows `words`
        float seconds;
        std::string gesture;  // the beginning of the animation's name, such as "talk" for "talk01" and "talk02"
    } lines[] = {{"12345678901234567890", "", 3, "talk"},
                 {"123456789012345678901", "", 4, "talk"},
                 {std::string(60, 'a'), "", 5, "talk"},
                 {std::string(61, 'a'), std::string(57, 'a') + "...", 5, "talk"},
                 {"haha, hello", "", 3, "hi01"},
                 {"hello, haha", "", 3, "happy01"},
                 {"[FFEE4E]Admin:[-]", "[\u2060FFEE4E]Admin:[\u2060-]", 3, "talk"}};
    for (const auto& line : lines) {
        SCOPED_TRACE(line.words);
        Players().Recv_ChatCsm({Talked(Ann, line.words)});
        const VtUIWindowBalloonDialog& balloon = *AvatarOf(Ann)->BalloonDialog;
        EXPECT_EQ(balloon.Label_Dialog->GetText(), line.shown.empty() ? line.words : line.shown);
        EXPECT_TRUE(AnimationOf(Ann).starts_with(line.gesture)) << AnimationOf(Ann);
        // The balloon is checked 0.2 seconds before its time is up and 0.8 seconds after it. For 3
        // seconds that is at 2.8 and 3.8, so a balloon that stayed for 4 would fail.
        Play("wait " + std::to_string(line.seconds - 0.2f));
        EXPECT_EQ(balloon.CurrentDialogStatus(), VtUIWindowBalloonDialog::eDialogStatus::Show);
        Play("wait 1");
        EXPECT_EQ(balloon.CurrentDialogStatus(), VtUIWindowBalloonDialog::eDialogStatus::Hide);
        // The next line can only bring its own gesture once the avatar stands again.
        Until([] { return AnimationOf(Ann).starts_with("stand"); });
    }
    // This comes after the table, since its lines would match the changed row too.
    ChangedRow<DBC_EmotionChatData> shock(12);
    shock.row.ChatWord = "";  // matches every line
    Players().Recv_ChatCsm({Talked(Ann, "good evening")});
    EXPECT_TRUE(AnimationOf(Ann).starts_with("shock01")) << AnimationOf(Ann);
}

TEST_F(ChannelPlayersTest, ATapOnAPlayerOpensTheProfileAndOneOnTheBalloonTheGuestBook) {
    const Text kiko = FindNeighbourId("Kiko");
    Enter({Member(kiko, {12, 12})});
    Players().GetChannelPlayer(kiko)->OnCharClick();
    Play("until Profile_Friend\n back");
    // One entry is put in so that the list's being empty at the end proves that opening the guest
    // book has cleared it.
    CDGuestBook::Get()->recentGuestBooks = {GuestBook()};
    VtSquareMgr::OnChatBallonDialogClick();
    Play("until Guestbook_main");
    EXPECT_TRUE(CDGuestBook::Get()->recentGuestBooks.empty());
}

TEST_F(ChannelPlayersTest, FiftyWhoArriveAtOneDoorFindRoom) {
    List<PlayerInfo2> members;
    for (int i = 0; i < 50; ++i) members.push_back(Member(std::to_string(i), {20, 7}));
    Enter(members);
    Play("wait 2");
    // The set starts with the player's own tile. Fifty arrivals on tiles of their own bring it to
    // 51, and any shared tile makes it smaller.
    std::set<TileCoord> tiles{AvatarTile()};
    for (const PlayerInfo2& member : members) tiles.insert(TileOf(member.playerId));
    EXPECT_EQ(tiles.size(), 51);
}

TEST_F(ChannelPlayersTest, APlayerWhoseGoalIsTakenStopsBesideIt) {
    constexpr TileCoord start{12, 11}, goal{26, 11};
    Enter({Member(Ann, goal), Member(Ben, start)});
    Players().Recv_ChatCsm({Moved(Ben, goal, Walk(start, goal))});
    // The first message is sent to learn where Ben will be made to stop: the list already holds
    // that tile although he has hardly set out.
    const TileCoord beside = Players().GetChannelPlayer(Ben)->tile;
    VtFieldTileMgr& field = *VtFieldTileMgr::Get();
    VtWaypointMap path;
    ASSERT_TRUE(field.PathFinder().FindPath(eVtWalkableKind::CharObject, start, beside, path));
    // The taken goal is added to a path that ends on the tile beside it. The reported path thus
    // leads over the very tile where Ben has to stop, and he must end his walk there early.
    path.Set(field.PathFinder().MakeIDByTileCoord(goal), {});
    Players().Recv_ChatCsm({Moved(Ben, goal, MovePathData::Make(field, goal, path, {}).ToJson())});
    Play("wait 8");
    // Without this the test would also pass if Ben were allowed onto Ann's tile.
    EXPECT_NE(beside, goal);
    EXPECT_EQ(TileOf(Ben), beside);
}

TEST_F(ChannelPlayersTest, OthersWhoGoToThePlayersGoalStopBesideIt) {
    constexpr TileCoord goal{26, 11};
    Enter({Member(Ann, {12, 11}), Member(Ben, {12, 14})});
    Players().Recv_ChatCsm({Moved(Ann, goal, Walk({12, 11}, goal))});
    // The player claims the goal between the two messages, so both orders are covered: Ann is
    // already heading for it, and Ben is sent there afterwards. Both have to give way.
    Avatar().Move(goal);
    Players().Recv_ChatCsm({Moved(Ben, goal, Walk({12, 14}, goal))});
    Play("wait 10");
    EXPECT_EQ(AvatarTile(), goal);
    for (const char* other : {Ann, Ben}) {
        EXPECT_NE(TileOf(other), goal) << other;
        // Giving way must not send them far off; up to three tiles sideways is accepted.
        EXPECT_LE(std::abs(TileOf(other).x - goal.x), 3) << other;
    }
}

TEST_F(ChannelPlayersTest, SomebodyInWhomThePlayerStopsStepsAside) {
    constexpr TileCoord there{23, 9};
    Enter({Member(Ann, there)});
    // The button is held down before the walk begins, so that only the release is left to do at
    // the moment when the player is on Ann's tile.
    Play("press Square_Hud_Group_RT/Home");
    Avatar().Move({28, 9});
    // Ann's tile lies on the way from (20, 9) to (28, 9), so the player is caught in passing and
    // not at the goal.
    Until([&] { return AvatarTile() == there; });
    Play("release\nwait 2");
    EXPECT_EQ(AvatarTile(), there);
    EXPECT_NE(TileOf(Ann), there);
}

TEST_F(ChannelPlayersTest, InACrowdPlayersStandApartAndTheirNamesDoNotOverlap) {
    const Text somebody = "somebody with a rather long name", another = "another with a name";
    // Two of them are reported on (20, 9), where Enter also puts the player, and the third is
    // right next to it. The player keeps the tile and the others are moved.
    Enter({Member(somebody, {21, 8}), Member(another, {20, 9}), Member(Ann, {20, 9})});
    EXPECT_NE(TileOf(another), AvatarTile());
    EXPECT_NE(TileOf(Ann), AvatarTile());
    EXPECT_NE(TileOf(Ann), TileOf(another));

    // Names are faded and not switched off, so an alpha of 1 means that the name is fully shown.
    const auto showsName = [](const Text& playerId) {
        return AvatarOf(playerId)->BalloonDialog->Label_Name->GetAlpha() == 1;
    };
    Play("scroll tile:20,9\nwait 0.5");
    EXPECT_TRUE(showsName(Me()));
    // Where names would overlap, the player's own wins, and the other's title has to vanish
    // together with the name.
    EXPECT_FALSE(showsName(somebody));
    EXPECT_EQ(AvatarOf(somebody)->BalloonDialog->Label_Title->GetAlpha(), 0) << "it would seem to be the other's title";
    // Once the avatar is out of the crowd, its name must come back by itself.
    Players().Recv_ChatCsm({Moved(somebody, {28, 11})});
    Play("wait 2");
    EXPECT_TRUE(showsName(somebody));
}

TEST_F(ChannelPlayersTest, SeatsAreTakenAndLeft) {
    const VtFieldActionCtrl& seat = *VtFieldSharedActionCtrl::GetActionCtrl(Seat);
    Enter({Member(Ann, {12, 12}), Member(Ben, {12, 14})}, {{std::to_string(Seat), Ann}});
    // The seat counts for more than the tile in the roster: Ann is attached to it on arrival,
    // without any CheckIn message.
    EXPECT_EQ(seat.AttachedHandler(), AvatarOf(Ann));
    CheckIn2Csm in;
    CheckOut2Csm out;
    in.objectId = out.objectId = std::to_string(Seat);
    Players().Recv_ChatCsm({Said(Ann, CheckOut, out)});
    EXPECT_EQ(seat.AttachedHandler(), nullptr);
    EXPECT_EQ(AnimationOf(Ann), "stand01");
    // Both messages name the same seat. The second is about the player, so it must not push Ben
    // out.
    Players().Recv_ChatCsm({Said(Ben, CheckIn, in), Said(Me(), CheckIn, in)});
    EXPECT_EQ(seat.AttachedHandler(), AvatarOf(Ben)) << "the player has not asked for it";

    // Ben stays seated when his look changes, even if the new look needs a new figure.
    const Ref<VtObjectChar> figure = AvatarOf(Ben)->mCharObject;
    // Member draws a random look, which may happen to fit the present figure. The loop tries up to
    // 20 looks until one needs a new figure, and the check after it fails if none did.
    for (int changes = 0; changes < 20 && AvatarOf(Ben)->mCharObject == figure; ++changes) {
        ModifyPlayer2Csm change;
        change.player = Member(Ben, {12, 14});
        Players().Recv_ChatCsm({Said(Ben, ModifyPlayer, change)});
        EXPECT_EQ(seat.AttachedHandler(), AvatarOf(Ben));
        EXPECT_TRUE(AnimationOf(Ben).starts_with("sitchair")) << AnimationOf(Ben);
    }
    EXPECT_NE(AvatarOf(Ben)->mCharObject, figure);
    // The path starts at the tile where Ben is now, because sitting down has moved him from (12,
    // 14). The move alone has to free the seat, with no CheckOut before it.
    Players().Recv_ChatCsm({Moved(Ben, {14, 14}, Walk(TileOf(Ben), {14, 14}))});
    EXPECT_EQ(seat.AttachedHandler(), nullptr);
    Play("wait 3");
    EXPECT_EQ(TileOf(Ben), (TileCoord{14, 14}));

    // Ben's avatar is removed. The channel's next list says that Ben is on the seat, so his new avatar must sit there.
    Players().DestroyPlayer(Ben);
    // Here the state comes as a full list and not as events, so the seat must be filled from the
    // map for an avatar that is only now being made.
    Players().UpdateChannelPlayers_New({Member(Me(), {20, 9}), Member(Ann, {12, 12}), Member(Ben, {12, 14})},
                                       {{std::to_string(Seat), Ben}});
    Play("wait 0.3");
    EXPECT_EQ(seat.AttachedHandler(), AvatarOf(Ben));
}

TEST_F(ChannelPlayersTest, GesturesPlayOnce) {
    Enter({Member(Ann, {12, 12})});
    Emotion2Csm wave;
    wave.emotionId = std::to_string(int32_t(Ref_UserEmotion::HI));
    const auto isShown = [](const VtObjectHandler& avatar) {
        // An avatar may have no balloon yet, and that counts as not shown.
        return avatar.BalloonDialog && avatar.BalloonDialog->EmotionBalloon->IsActive();
    };
    Players().Recv_ChatCsm({Said(Ann, Emotion, wave), Said(Me(), Emotion, wave)});
    EXPECT_EQ(AnimationOf(Ann), "hi01");
    EXPECT_TRUE(isShown(*AvatarOf(Ann)));
    EXPECT_NE(AnimationOf(Me()), "hi01") << "the player's own game has played it";
    EXPECT_FALSE(isShown(Avatar()));
    Until([] { return AnimationOf(Ann) != "hi01"; });
    // The emotion's balloon must go when the animation ends, not at a time of its own.
    EXPECT_FALSE(isShown(*AvatarOf(Ann)));
    Players().Recv_ChatCsm({Said(Ann, Emotion, wave)});
    Players().SetShown(false);  // the game does this while the guild hall is being furnished
    // The first of the two gestures has its balloon up when the avatars are hidden; the second
    // arrives afterwards and must not bring one up.
    Players().Recv_ChatCsm({Said(Ann, Emotion, wave)});
    EXPECT_FALSE(isShown(*AvatarOf(Ann)));
}

// On a slow connection, the news of a gesture can arrive while the avatar is still walking.
TEST_F(ChannelPlayersTest, AGestureOnTheWayPutsTheAvatarAtItsGoal) {
    constexpr TileCoord start{12, 11}, goal{26, 11};
    Enter({Member(Ann, start)});
    Players().Recv_ChatCsm({Moved(Ann, goal, Walk(start, goal))});
    Play("wait 1");
    // Ann must still be on her way here, or the rest would prove nothing.
    ASSERT_NE(TileOf(Ann), goal);
    Emotion2Csm wave;
    wave.emotionId = std::to_string(int32_t(Ref_UserEmotion::HI));
    Players().Recv_ChatCsm({Said(Ann, Emotion, wave)});
    // Half a second is not enough to walk the remaining tiles, so she can only be at the goal if
    // the gesture put her there.
    Play("wait 0.5");
    EXPECT_EQ(AnimationOf(Ann), "hi01");
    EXPECT_EQ(TileOf(Ann), goal);
}

TEST_F(ChannelPlayersTest, ThePlayerMenuClosesWhenItsPlayerWalksOutOfView) {
    Enter({Member(Ann, {12, 12})});
    Play("tap player:ann\n expect Square_Menu_Focus_Char/Emotion");
    // A short walk within the view must leave the menu open. Only the second walk, which takes her
    // off the screen, may close it.
    Players().Recv_ChatCsm({Moved(Ann, {14, 12}, Walk({12, 12}, {14, 12}))});
    Play("wait 2\n expect Square_Menu_Focus_Char/Emotion");
    Players().Recv_ChatCsm({Moved(Ann, {8, 22}, Walk({14, 12}, {8, 22}))});
    Play("wait 8\n expect !Square_Menu_Focus_Char");
}

TEST_F(ChannelPlayersTest, PointersStandAboveTheChat) {
    Enter({});
    // The viewport runs from 0 to 1, so -0.2 is beyond the left edge and 0.15 is low on the
    // screen. There the pointer to the avatar would lie over the chat.
    Avatar().GetNode().SetPosition({glm::vec2(VtCamera::FieldCamera->ViewportToWorld({-0.2f, 0.15f, 0})), 0});
    Play("wait 0.1");
    const VtUICharOuterPosBalloon& pointer = *Avatar().OuterBallon;
    const UIWidget& chat = *VtUIMode::WindowSquareChatlist()->chatWidget;
    ASSERT_TRUE(pointer.GetNode().IsActiveInScene());
    // Half the height above the widget's centre is its upper edge, and the pointer must be higher
    // than that.
    EXPECT_GT(pointer.GetNode().GetPosition().y, chat.GetNode().ToWorld({0, chat.GetHeight() / 2, 0}).y);
}

TEST_F(ChannelPlayersTest, ThePlayerMenuClosesWhenTheCameraLeavesItsPlayer) {
    Enter({Member(Ann, {12, 12}), Member(Ben, {28, 11})});
    Play("tap player:ann\n expect Square_Menu_Focus_Char/Emotion");
    // Ann does not move here; the camera goes to Ben, 16 tiles away, and that alone must close the
    // menu.
    CameraCtrl::instance->FocusTarget(AvatarOf(Ben)->GetNode(), 0);
    Play("wait 1\n expect !Square_Menu_Focus_Char");
}

TEST_F(ChannelPlayersTest, TheViewMakesRoomForTheMenuOfAPlayerAtTheTopOfTheScreen) {
    Enter({Member(Ann, {12, 12})});
    Play("screen 1280x800");
    Node& camera = CameraCtrl::instance->GetNode();
    for (const int above : {160, 30}) {  // at the second height, only Ann's legs are on the screen
        const glm::vec2 ann = AvatarOf(Ann)->GetNode().GetPosition();
        const glm::vec2 top = VtCamera::FieldCamera->ViewportToWorld({0.25f, 1 - above / 800.0f, 0});
        // Shifting the camera by this difference brings Ann's feet to the chosen point, wherever
        // the camera was left by the round before. With 160 the point is at 0.25 and 0.8 of the
        // view, that is 320 pixels from the left and 160 from the top, and the tap lands 10 pixels
        // higher, on her legs.
        camera.SetPosition(camera.GetPosition() + glm::vec3(ann - top, 0));
        Play(Format("wait 0.1\n tap at:320,{0}\n wait 1\n expect Square_Menu_Focus_Char/Emotion", above - 10));
        const glm::vec3 menu = VtUIMode::WindowSquareMenuFocusChar()->Menu->GetPosition();
        const glm::vec3 head = VtCamera::FieldPos_To_UIPos(AvatarOf(Ann)->DepthChecker()->BalloonPosition(), true);
        // The menu must be level with her head and not pushed down to fit the screen, so the view
        // has to move instead.
        EXPECT_NEAR(menu.y, head.y, 0.001f);
        Play("back");
    }
}

TEST_F(ChannelPlayersTest, TheMenuOffersTheObjectBehindAPlayerIfItDoesSomething) {
    Enter({Member(Ann, {18, 19}), Member(Ben, {17, 13})});
    Play("tap player:ann\n expect Square_Menu_Focus_Char/Emotion");  // the fountain behind her has no action
    // This shows that an object was found behind Ann, so the plain menu is due to the fountain's
    // lacking an action and not to a missed object.
    EXPECT_TRUE(VtInputManager::instance->SquareObjectDepthChecker);
    Play("back\n tap player:ben\n expect Square_Menu_Focus_Char_4B/Object");  // the machine behind him has an action
}

TEST_F(ChannelPlayersTest, ASeatedPlayerStaysSeatedAfterAGesture) {
    Enter({Member(Ann, {12, 12})}, {{std::to_string(Seat), Ann}});
    Emotion2Csm wave;
    wave.emotionId = std::to_string(int32_t(Ref_UserEmotion::HI));
    // The second gesture arrives while the first is playing. After both, the avatar must return to
    // sitting and not to the standing animation.
    Players().Recv_ChatCsm({Said(Ann, Emotion, wave), Said(Ann, Emotion, wave)});
    Play("wait 6");
    EXPECT_TRUE(AnimationOf(Ann).starts_with("sitchair")) << AnimationOf(Ann);
}

// A standing player can only gesture while "stand01" plays. So each gesture must lead back to this animation.
TEST_F(ChannelPlayersTest, AfterAnyGestureAPlayerStandsAsBefore) {
    // This checks the data alone, so no avatar is needed. Rows without IsShow are passed over.
    for (const Row<DBC_UserEmotion> emotion : DBC_UserEmotion::GetAll())
        if (emotion->IsShow)
            EXPECT_EQ(DBC_AnimationLists::GetData(emotion->AnimName, true)->DefaultNextAnim, "stand01")
                << emotion->AnimName;
}

TEST_F(ChannelPlayersTest, PetsComeAlong) {
    Guild_PlayerData look = MakeLook();
    look.petInfo = UserSimplePetInfo{true, Dog, 1};
    Enter({Member(Ann, {12, 12}, JsonMapper::ToJson(look))});
    // The pet is looked up anew at each call, because it is removed and made again during the
    // test.
    const auto pet = [] { return VtPetManager::Get()->GetPetAICtrl(Ann); };
    ASSERT_TRUE(pet());
    EXPECT_EQ(pet()->PetHandler->DisplayPetID, Dog);
    // The reference is held across the following messages, which relies on ModifyPlayer changing
    // the entry in place. It must not be used after Ann is blocked at the end.
    const ChannelPlayerInfo& ann = *Players().GetChannelPlayer(Ann);
    ModifyPlayer2Csm change;
    look.petInfo->isEquip = false;
    change.player = Member(Ann, {12, 12}, JsonMapper::ToJson(look));
    Players().Recv_ChatCsm({Said(Ann, ModifyPlayer, change)});
    Play("wait 2");
    EXPECT_FALSE(pet());
    // Taking off the pet must not take the owner's avatar with it.
    EXPECT_TRUE(ann.ObjectHandler);
    look.petInfo->isEquip = true;
    change.player = Member(Ann, {12, 12}, JsonMapper::ToJson(look));
    Players().Recv_ChatCsm({Said(Ann, ModifyPlayer, change)});
    EXPECT_TRUE(pet());
    // Blocking works on players who are already present, too: the entry and the pet are gone at
    // once, without a wait.
    CDFriend::Get()->UpdateByEditNimboFriend(Ann, eEditState::AddBlock, nullptr);
    EXPECT_FALSE(Players().GetChannelPlayer(Ann) || pet());
}

}  // namespace

TEST_F(ChannelPlayersTest, ATapOnSomebodyElsesPetIsMeantForTheGroundUnderIt) {
    Guild_PlayerData look = MakeLook();
    look.petInfo = UserSimplePetInfo{true, Dog, 1};
    Enter({Member(Ann, {22, 13}, JsonMapper::ToJson(look))});
    Play("wait 2");
    VtObjectChar& pet = *VtPetManager::Get()->GetPetAICtrl(Ann)->PetHandler->mCharObject;
    // The point is in viewport units with y pointing up, while a tap takes pixels counted from the
    // top. On the 720 by 1280 screen, (0.5, 0.75) becomes a tap at 360, 320.
    const glm::vec3 point = VtCamera::FieldCamera->WorldToViewport(pet.MyColliders()[0]->GetBounds().Center());
    const TileCoord before = TileOf(Me());
    Play(Format("tap at:{0},{1}\n wait 3", int(point.x * 720), int((1 - point.y) * 1280)));
    // The player has walked off, so the pet's collider did not swallow the tap.
    EXPECT_NE(TileOf(Me()), before);
}

TEST_F(ChannelPlayersTest, APetWalksItsWayWithoutJumpingBack) {
    Guild_PlayerData look = MakeLook();
    look.petInfo = UserSimplePetInfo{true, Dog, 1};
    Enter({Member(Ann, {7, 9}, JsonMapper::ToJson(look))});
    Players().Recv_ChatCsm({Moved(Ann, {32, 9}, Walk({7, 9}, {32, 9}, 0, true))});
    const Ref<VtObjectHandler> pet = VtPetManager::Get()->GetPetAICtrl(Ann)->PetHandler;
    float longestStep = 0;
    // Sixty steps of 0.1 seconds follow the pet for six seconds. A jump in either direction would
    // appear as one step much longer than the rest.
    for (int i = 0; i < 60; ++i) {
        const glm::vec2 before(pet->GetNode().GetPosition());
        game.Wait(0.1f);
        longestStep = std::max(longestStep, glm::distance(before, glm::vec2(pet->GetNode().GetPosition())));
    }
    // A pet that stood still would also have short steps, so it must have come most of the way.
    EXPECT_GT(pet->mCharObject->MyCoord().x, 28);
    EXPECT_LT(longestStep, 1);
}

TEST_F(ChannelPlayersTest, AWalkReportedAfterItsEndReplacesTheLastOneForOwnerAndPet) {
    Guild_PlayerData look = MakeLook();
    look.petInfo = UserSimplePetInfo{true, Dog, 1};
    Enter({Member(Ann, {7, 9}, JsonMapper::ToJson(look))});
    Players().Recv_ChatCsm({Moved(Ann, {32, 9}, Walk({7, 9}, {32, 9}, 0, true))});
    Play("wait 1");
    // This walk ended long ago but is reported while the first is still being played, so the first
    // must be dropped for both of them.
    Players().Recv_ChatCsm({Moved(Ann, {24, 14}, Walk({12, 9}, {24, 14}, 600, true))});
    Play("wait 8");
    EXPECT_EQ(TileOf(Ann), (TileCoord{24, 14}));
    const TileCoord pet = VtPetManager::Get()->GetPetAICtrl(Ann)->PetHandler->mCharObject->MyCoord();
    // Had the pet kept to the first walk, it would be near 32, about 8 tiles away, and would fail
    // the limit of 5.
    EXPECT_LT(std::abs(pet.x - 24), 5);
}

TEST_F(ChannelPlayersTest, PetsThatAreSentToOneTileStandBesideEachOther) {
    Guild_PlayerData look = MakeLook();
    look.petInfo = UserSimplePetInfo{true, Dog, 1};
    const Text json = JsonMapper::ToJson(look);
    Enter({Member(Ann, {7, 9}, json), Member(Ben, {7, 9}, json)});
    // Both pets have the same start, the same path and the same goal, so only a rule for taken
    // tiles can part them.
    for (const char* playerId : {Ann, Ben})
        Players().Recv_ChatCsm({Moved(playerId, {32, 9}, Walk({7, 9}, {32, 9}, 0, true))});
    Play("wait 9");
    const auto petOf = [](const Text& playerId) {
        return VtPetManager::Get()->GetPetAICtrl(playerId)->PetHandler->mCharObject->MyCoord();
    };
    // Using the smaller x makes sure that both have arrived, and that they did not merely part on
    // the way.
    EXPECT_GT(std::min(petOf(Ann).x, petOf(Ben).x), 28);
    EXPECT_NE(petOf(Ann), petOf(Ben));
}

TEST_F(ChannelPlayersTest, APetStaysWithAnOwnerWhoStopsOnTheWay) {
    Guild_PlayerData look = MakeLook();
    look.petInfo = UserSimplePetInfo{true, Dog, 1};
    Enter({Member(Ann, {7, 9}, JsonMapper::ToJson(look))});
    Players().Recv_ChatCsm({Moved(Ann, {32, 9}, Walk({7, 9}, {32, 9}, 0, true))});
    Play("wait 1");
    const TileCoord here = TileOf(Ann);
    // A move without a path to the tile where Ann is now makes her stop. The message says nothing
    // about the pet, whose own path still leads to 32, so it has to be called off as well.
    Players().Recv_ChatCsm({Moved(Ann, here)});
    Play("wait 5");
    const TileCoord pet = VtPetManager::Get()->GetPetAICtrl(Ann)->PetHandler->mCharObject->MyCoord();
    EXPECT_LT(std::abs(pet.x - here.x), 5);
}
