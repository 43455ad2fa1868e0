/*
 * Tests the script player, which drives the game with text steps such as "tap" and "expect". Most
 * tests play steps and then compare the screen, the printed text or the server's copy of the
 * player with what should have happened. Others make a step fail on purpose and check the reason
 * it gives. The last test records whole games, to show that a random walk can be repeated and
 * replayed.
 */
#include "data/TakenTiles.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Button.h"
#include "game/GameTest.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/net/field.h"
#include "generated/net/player.h"
#include "ui/common/VtUIGlobalCommon.h"

using testing::HasSubstr;
using testing::Not;

namespace {

struct ScriptPlayerTest : GameTest {
    // Plays a step. Returns why it fails, or an empty text if it succeeds.
    std::string FailureOf(std::string_view step) {
        // Catches only ScriptFailure. Another exception isn't a step's verdict, so it goes on and
        // fails the test.
        try {
            script.Step(step);
            return "";
        } catch (const ScriptFailure& failure) {
            return failure.what();
        }
    }
};

// Plays a script in a new game. Returns the text that it prints, followed by the player's file.
std::string Record(const std::string& steps) {
    // Each recording has a game of its own, so that two recordings can be compared letter by
    // letter.
    std::ostringstream out;
    ScriptedGame game;
    game.LogIn(Account::Rich);
    EXPECT_TRUE(ScriptPlayer(game, out).Play(steps, "record")) << out.str();
    const PlayerState& player = game.World().game.players.Get(game.World().services.playerId);
    // The marker separates the printed steps from the final state. The clock is included, so even
    // a replay that only takes longer counts as different.
    out << "\n---\n" << ScriptPlayer::Look() << Clock::UtcTicks() << JsonMapper::ToJson(player);
    return out.str();
}

}  // namespace

TEST_F(ScriptPlayerTest, AStepFailsWhereAPlayerWould) {
    Play("open Postbox_main");
    const std::pair<const char*, const char*> cases[] = {
        {"tap Postbox_main/Empty", "is not on the screen"},
        {"tap Postbox_main/Take[2]", "is not on the screen"},
        {"tap text:우편함", "takes no touches"},
        {"expect Postbox_main/TakeAll 안녕", "shows \"모두 받기\""},
        {"expect !Postbox_main", "is on the screen"},
        {"until Shop_Main", "after 60 seconds"},
        {"type hello", "no text field"},
        {"wait soon", "expected a number"},
        {"tap", "expected: tap TARGET"},
        {"jump", "no such step"},
    };
    // The cases share one open postbox. This works because none of these steps may change anything
    // when it fails.
    for (const auto& [step, failure] : cases) EXPECT_THAT(FailureOf(step), HasSubstr(failure)) << step;

    Button& takeAll = *Engine::FindNode("TakeAll")->Get<Button>();
    takeAll.SetUsable(false);
    EXPECT_THAT(FailureOf("tap text:\"모두 받기\""), HasSubstr("is disabled"));
    takeAll.SetUsable(true);
    // The message box lies over the button from here on. A tap must name what covers the button,
    // and Look must leave the button out.
    VtString::MsgBox(Ref_FreeBundleString::Game_Quit_Ask);
    Settle();
    EXPECT_THAT(FailureOf("tap TakeAll"), HasSubstr("is covered by Game_Quit_Ask"));
    EXPECT_THAT(ScriptPlayer::Look(), Not(HasSubstr("TakeAll")));
    // The mail is still there, so none of the failed taps reached the button.
    EXPECT_EQ(Player().mails.size(), 1u);

    // Closing the box uncovers the button. The same caption that failed above while the button was
    // disabled now works, and the mail is taken.
    Play("tap Game_Quit_Ask/Cancel\n tap text:\"모두 받기\"  # by its caption");
    EXPECT_TRUE(Player().mails.empty());
}

TEST_F(ScriptPlayerTest, AStepCanDependOnWhatIsSeen) {
    // The first step would fail if it ran, since there is no "Nothing". It is skipped because the
    // postbox isn't open yet. The second condition holds, and opens it.
    Play("if Postbox_main tap Nothing\n if !Postbox_main open Postbox_main\n expect Postbox_main");
    // The postbox is open now, so the same step runs and fails.
    EXPECT_THAT(FailureOf("if Postbox_main tap Nothing"), HasSubstr("Nothing is not on the screen"));
    Play("back\n expect item:2800,2100");
}

TEST_F(ScriptPlayerTest, ALoggedErrorFailsItsStepAndIsReported) {
    Start();
    // The error is logged before the script starts, yet the script must still fail.
    LogError("the roof leaks");
    EXPECT_FALSE(script.Play("\nwait 1\nlook", "leak"));
    EXPECT_THAT(printed.str(), HasSubstr("the roof leaks"));
    EXPECT_THAT(printed.str(), HasSubstr("status   Playing"));

    // Part of the message is enough to allow an error. The same error then no longer fails a step.
    AllowError("roof");
    LogError("the roof leaks");
    Play("wait 1");

    std::istringstream input("wait 1\ntap Nothing\nwait 1\n");
    EXPECT_FALSE(script.Converse(input));
    EXPECT_THAT(printed.str(), testing::MatchesRegex("ok\ninput:2: Nothing is not on the screen\n.*failed\nok\n"));
}

TEST_F(ScriptPlayerTest, AnUnansweredRequestHasBeenAppliedAndARefusedOneHasNot) {
    // Status 406 refuses the request. After the restart, the server still has the mail.
    Play("open Postbox_main\n fail 406\n tap TakeAll\n tap MessageBox/One\n restart");
    EXPECT_EQ(Player().mails.size(), 1u);
    // Here the server takes the mail but its reply never comes. The server's copy is empty, while
    // the window still shows the mail's button.
    Play("open Postbox_main\n fail silent\n tap TakeAll");
    EXPECT_TRUE(Player().mails.empty());
    Play("expect Postbox_main/Take  # the client has not heard of it");
}

TEST_F(ScriptPlayerTest, SkipMovesTheClocksOfBothSides) {
    Play("open Postbox_main\n expect Postbox_main/Time 29일\n back");
    const Date before = Server().Now();
    // 864000 seconds are 10 days of 86400 seconds. The time left on the client's screen falls from
    // 29 to 19 days, and the server's clock must move by the same 10 days.
    Play("skip 864000\n open Postbox_main\n expect Postbox_main/Time 19일");
    EXPECT_EQ(std::chrono::duration_cast<std::chrono::days>(Server().Now() - before).count(), 10);
}

TEST_F(ScriptPlayerTest, TheWindowCanBeResizedAndTheLanguageChanged) {
    // The tap after the resize shows that targets are found where they are now, not where they
    // were in the old window.
    Play(
        "open Postbox_main\n expect TakeAll \"모두 받기\"\n screen 1280x800\n tap Postbox_main/Close\n expect "
        "!Postbox_main");
    Play("language en\n restart\n open Postbox_main\n expect TakeAll \"Take all\"\n expect !Postbox_main/Time 일");
}

TEST_F(ScriptPlayerTest, WanderNoticesADeadScreen) {
    Start();
    // The lock lasts until the end of the test, so wander never gets a chance to act.
    const VtUIInputLock stuck(eVtLock::_RoomSwap);
    EXPECT_THAT(FailureOf("wander 1 5"), HasSubstr("no input for 60 seconds"));
}

TEST_F(ScriptPlayerTest, WanderNoticesWhatTheServerDoesNotHave) {
    // The first walk must succeed. This shows that both sides agree before the lines below make
    // them differ.
    Play("wander 1 0");
    // Gold and items are changed only in the client, and the position only on the server. One
    // failure must report all three.
    CDUser::Mine()->Profile->SetGold(7);
    CDUser::Mine()->Inventory->AddStackItem(1041, 77);
    Player().fields->velmoraFieldObjects[0].posX = 19;
    EXPECT_THAT(FailureOf("wander 1 0"), testing::AllOf(HasSubstr("wallet before: gold 7,"), HasSubstr("of item 1041"),
                                                        HasSubstr("item 3000 at 19,")));
}

TEST_F(ScriptPlayerTest, TheRichAccountHasItsFurnitureOnFreeTilesOfItsZones) {
    LogIn(Account::Rich);
    game.language = VtLanguage::_Eng;
    Play("open Postbox_main\n expect Postbox_main/Take[1]\n expect !text:받기\n expect !Postbox_main/Time 시간");
    EXPECT_THAT(ScriptPlayer::Look(), testing::ContainsRegex("gold 1000000.*mileage 500"));

    const UserFieldData& home = *Player().fields;
    TakenTiles tiles;
    for (const UserFieldObject& object : home.velmoraFieldObjects) {
        // Only objects that stand directly on the floor take tiles. Putting a vase's tiles as well
        // as its table's would count the same tiles twice.
        if (object.parentId) continue;  // it stands on a table, whose tiles are taken already
        // Leave out the gathering spots, because the game chooses their tiles.
        if (DBC_ItemData::GetData(object.itemId, true)->FarmType == Type_FarmType::COLLECTTYPE) continue;
        // An object knows its zone only by zoneSeq, so the zoneId is looked up in the player's
        // zones.
        const int32_t zoneId = std::ranges::find(home.zones, object.zoneSeq, &UserZone::zoneSeq)->zoneId;
        tiles.Put(object.itemId, zoneId, object.posX, object.posY, object.isFlip);
    }
}

// If state from one game leaked into the next, the second recording would differ.
TEST(ScriptPlayer, AWanderGoesTheSameWayTwiceAndItsStepsReplayIt) {
    const std::string start = "open Postbox_main\n", first = Record(start + "wander 3 40");
    EXPECT_EQ(Record(start + "wander 3 40"), first);
    // Everything before the marker is what wander printed, and it is itself a script.
    const size_t end = first.find("\n---\n");
    // The opening step is put in front again, since wander didn't print it. The replayed steps
    // print nothing, so the new recording must consist of just the marker and the same final
    // state.
    EXPECT_EQ(Record(start + first.substr(0, end)), first.substr(end));
}
