// Tests how the player writes posts: the data of posts about game events, and failures when texts or photos are sent.
#include "engine/device/Files.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/ScreenCapture.h"
#include "engine/ui/UIInput.h"
#include "engine/ui/UIWidget.h"
#include "game/ChangedRow.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/GameTest.h"
#include "game/pictures/VtCaptureManager.h"
#include "game/shop/sets/VtUIWindowShopSetPreview.h"
#include "game/timeline/write/FeedTags.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_GameFeed.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_OpenContentType.h"
#include "generated/net/feeds.h"
#include "generated/net/market.h"
#include "generated/net/reward.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Posts.h"
#include "standin/game/player/PlayerState.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

// Drives the writing window as a player does, then compares what has arrived on the test server. A
// test opens the window through Writer() or with taps, sends with a script given to Play, and
// reads the result from Posts(), which refers to the server's own list and so needs no refreshing.
// Comparing CountMine() before and after a send shows whether exactly one post was added. Last()
// searches from the back for the player's newest post and dereferences the result unchecked, so
// the player must already have a post: assert the count first.
class WriteTest : public GameTest {
protected:
    WriteTest() { LogIn(Account::Rich); }

    static VtUIWindowTimelineWrite& Writer() { return *VtUIMode::WindowTimelineWrite(); }
    const List<Post>& Posts() { return Server().posts.At("timeline").posts; }
    long CountMine() { return std::ranges::count(Posts(), Player().playerId, &Post::writerId); }
    const Post& Last() {
        return *std::ranges::find(Posts().rbegin(), Posts().rend(), Player().playerId, &Post::writerId);
    }
};

}  // namespace

TEST_F(WriteTest, EachEventHasItsPayloadAndTags) {
    using enum Ref_GameFeed;
    Start();
    UserMarketSale sale;
    sale.itemId = 4003;
    // This is more than an int32_t can hold. The expected ItemPrictValue is 2147483647, the
    // largest int32_t, so the price must be capped. A plain conversion would wrap it to
    // -1294967296.
    sale.itemPrice = 3'000'000'000;
    sale.itemCount = 3;
    // For a sale, this id becomes value1 ("77"), while itemId goes into the JSON of value2.
    sale.dressroomItemId = 77;
    Reward potion;
    potion.itemId = 6031;
    List<Reward> potions;
    potions.assign(60, potion);  // a post must also work with many rewards
    GameFeed_DyeColor dye;
    dye.ColorId = 2;
    struct Case {
        Ref_GameFeed kind;
        std::function<void()> open;
        // Null means that the field isn't compared, while "" means that it must be empty. The
        // achievement, for example, must leave value2 empty, but nothing is said about the value2
        // of the box.
        const char *value1, *value2, *tags;
    };
    // The lambdas that capture by reference read sale, dye and potions when the loop calls them,
    // so these must outlive the table. The channel number 5'000'000'000 doesn't fit into 32 bits,
    // and must come out whole in value1 and in the tag Ch5000000000. Without any opened content,
    // value2 is still an object with an empty ContentInfoList, not an empty text.
    const Case cases[] = {
        {ZONEOPEN, [] { Writer().SetGameFeedWrite_ZoneOpen(ZONEOPEN, 3); }, "3", R"({"ContentInfoList":[]})",
         "NewLand,텃밭언덕"},
        {UPGRADE, [] { Writer().SetGameFeedWrite_Upgrade(UPGRADE, 4003, {{4003, Ref_OpenContentType::UPGRADE}}); },
         "4003", R"({"ContentInfoList":[{"ID":4003,"Type":4}]})", nullptr},
        {CRAFT,
         [] {
             // The same content is given twice, and both entries must reach ContentInfoList:
             // duplicates aren't merged.
             Writer().SetGameFeedWrite_Craft(
                 CRAFT, 4003, {{1031, Ref_OpenContentType::CRAFTING}, {1031, Ref_OpenContentType::CRAFTING}});
         },
         "4003", R"({"ContentInfoList":[{"ID":1031,"Type":2},{"ID":1031,"Type":2}]})", nullptr},
        {DYE, [&] { Writer().SetGameFeedWrite_Dye(DYE, 4003, dye); }, "4003",
         R"({"SkinColorAId":0,"SkinColorBId":0,"ColorId":2})", nullptr},
        {MARKET, [&] { Writer().SetGameFeedWrite_Market_Nimbo(MARKET, sale); }, "77",
         R"({"ItemID":4003,"ItemPrictValue":2147483647,"ItemCount":3,"SkinColorAId":0,"SkinColorBId":0})", nullptr},
        {ACHIEVEMENT, [] { Writer().SetGameFeedWrite_Achieve(ACHIEVEMENT, 1); }, "1", "", "풋풋한이웃"},
        {FOOD, [] { Writer().SetGameFeedWrite_Food(FOOD, 4003, 5); }, "4003", "", nullptr},
        {LUCKYBOX, [] { Writer().SetGameFeedWrite_LuckBox_Nimbo(LUCKYBOX, 1, {1, 4, 999'999}); }, "1",
         R"({"LBGoodsIDs":[1,4,999999]})", nullptr},
        {CHATCHANNEL, [] { Writer().SetGameFeedWrite_Square_Nimbo(CHATCHANNEL, 5'000'000'000); }, "5000000000", "",
         "LetsPlay,Ch5000000000,Square,Velmora"},
        {AVATAR, [] { Writer().SetGameFeedWrite_Avatar(AVATAR); }, "", nullptr, nullptr},
        {BOX, [&] { Writer().SetGameFeedWrite_Box(BOX, potions); }, nullptr, nullptr, nullptr},
        {LEVELUP, [] { Writer().SetGameFeedWrite_Levelup(LEVELUP, 2); }, "2", R"({"ContentInfoList":[]})", "Lv2"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(int(c.kind));
        // Counted anew for each case, since the posts of the earlier cases stay on the server.
        const long before = CountMine();
        c.open();
        Play("tap TimeLine_Write/Send\nexpect !TimeLine_Write");
        // This must be an ASSERT. Without a new post, Last() would return the post of the case
        // before, or dereference the end of the list in the first case.
        ASSERT_EQ(CountMine(), before + 1);
        const GameFeed& feed = *Last().feed;
        EXPECT_EQ(feed.type, int32_t(c.kind));
        if (c.value1) EXPECT_EQ(feed.value1, c.value1);
        if (c.value2) EXPECT_EQ(feed.value2, c.value2);
        if (c.tags) EXPECT_EQ(feed.tags, c.tags);
        // Also covers the kinds whose tags are null in the table, where the exact text isn't
        // compared.
        EXPECT_TRUE(!feed.tags.empty()) << "every kind can be found by a tag";
    }
}

TEST_F(WriteTest, AnInvitationHasFourTagsOrNone) {
    Start();
    GameFeed feed;
    // The type has to be set first, because it also chooses the row that is changed below.
    feed.type = int32_t(Ref_GameFeed::CHATCHANNEL);
    ChangedRow<DBC_GameFeed> row(feed.type);
    // The channel case above gets four tags from the unchanged row. With one more in TagArray, the
    // result must be empty, not a list of five or one cut to four.
    row.row.TagArray.push_back("Tonight");
    EXPECT_EQ(GetArticleTags(feed, 0), "");
}

// If the server refuses a post, the window keeps the text. After a successful post, the window opens without text.
TEST_F(WriteTest, WordsStayUntilTheyAreTaken) {
    Start();
    Writer().SetWriteUserArticle();
    Play(R"(expect TimeLine_Write/Words
            tap TimeLine_Write/Words
            type "Good morning,\neverybody")");
    // The line break that was typed has become a space, so the text stays on one line.
    EXPECT_EQ(Writer().InputContent->GetValue(), "Good morning, everybody");
    const long before = CountMine();
    // The fail line comes before the tap because it applies to a request that is still to be sent.
    // It is used up by this one: the next Send goes through without being reset.
    Play(R"(fail NIMBO_INVALIDPARAMETER
            tap TimeLine_Write/Send
            tap QvGameServer_Error/One)");
    EXPECT_EQ(CountMine(), before);
    EXPECT_EQ(Writer().InputContent->GetValue(), "Good morning, everybody");
    // The text isn't typed again, so the content checked below can only be what the window kept.
    // Friends is tapped before Send, since the open level travels with the post.
    Play(R"(tap TimeLine_Write/Friends
            tap TimeLine_Write/Send
            expect !TimeLine_Write)");
    ASSERT_EQ(CountMine(), before + 1);
    EXPECT_EQ(Last().content, "Good morning, everybody");
    EXPECT_EQ(Last().openLevel, Article::OPEN_LEVEL_FRIEND);

    Writer().SetWriteUserArticle();
    EXPECT_EQ(Writer().InputContent->GetValue(), "");
    // Words shows a hint although GetValue() has just returned an empty text, so the hint must
    // never count as input.
    Play(R"(tap TimeLine_Write/Friends
            expect TimeLine_Write/Words "오늘은 어떤 하루였나요?"
            tap TimeLine_Write/Close
            expect !TimeLine_Write)");  // the window closes at once, since there is no text to lose
}

TEST_F(WriteTest, APostThatWasDeletedMeanwhileCannotBePassedOn) {
    Start();
    WriteGameFeedArticleReq boast;
    boast.gameFeedType = int32_t(Ref_GameFeed::ACHIEVEMENT);
    boast.gameFeedValue1 = "11";
    boast.content = "Oops!";
    // The post belongs to a neighbour, so that it can be deleted without the player's doing and
    // doesn't add to CountMine().
    const Text writer = GetNeighbours()[1];
    RemoveArticleReq deletion;
    // The id is taken from the server's reply, because the deletion below must name exactly this
    // post.
    ChangePlayer([&](RequestContext&) { deletion.articleId = Server().Act(writer, boast).article->articleId; });
    // The post must exist before the timeline is opened, and the writing window must be open
    // before the post is deleted. Only in this order does the player hold a post that is gone.
    Play("open TimeLine_main\nuntil TimeLine_main/Event\ndrag at:360,900 at:360,500\ntap TimeLine_main/Share/Tap");
    ChangePlayer([&](RequestContext&) { Server().Act(writer, deletion); });
    // After the message box is answered, the window closes by itself, unlike after other refusals,
    // since sending again can't help. The post must also vanish from the timeline behind it.
    Play("tap TimeLine_Write/Send\ntap MessageBox/One\nexpect !TimeLine_Write\nexpect !text:Oops!");
    EXPECT_EQ(CountMine(), 0);
}

TEST_F(WriteTest, APhotoIsPostedOnlyWhenItHasBeenUploaded) {
    Start();
    Play(R"(open Screenshot_main
            tap Screenshot_main/Whole
            until Screenshot_main/Tray/Share
            tap Screenshot_main/Tray/Share
            until TimeLine_Write/Zoom)");
    const long before = CountMine();
    // The refused request must leave neither a post without its photo nor a closed window, so that
    // the player can simply tap Send again.
    Play(R"(fail NIMBO_INVALIDPARAMETER
            tap TimeLine_Write/Send
            tap QvGameServer_Error/One
            expect TimeLine_Write)");
    EXPECT_EQ(CountMine(), before);
    Play("tap TimeLine_Write/Send\nexpect !TimeLine_Write");
    ASSERT_EQ(CountMine(), before + 1);
    // The post's imageUrl must name an image that the server really holds. A post that arrived
    // with a dead address would pass the count above.
    EXPECT_TRUE(Server().images.Has(Last().imageUrl));
    EXPECT_EQ(Last().feed->type, int32_t(Ref_GameFeed::FIELD_));
    // While sharing the post, a player can look at the whole photo.
    Play(R"(tap Screenshot_main/Close
            open TimeLine_main
            wait 1
            drag at:360,1000 at:360,400
            tap TimeLine_main/Share/Tap
            tap TimeLine_Write/Zoom
            wait 1)");
    const UIWidget& picture = *VtUIMode::WindowTimelineCapturePreview()->Widget;
    // The photo of the whole screen must keep its shape: 720 / 1280 is 0.5625, so ratios from
    // about 0.5525 to 0.5725 pass.
    EXPECT_NEAR(float(picture.GetWidth()) / float(picture.GetHeight()), 720.0f / 1280, 0.01f);
}

// Even if taking a photo fails, the controls and the view are restored.
TEST_F(WriteTest, ACameraThatNeverAnswersIsGivenUp) {
    Start();
    Play("open Screenshot_main");
    VtCaptureManager& window = *VtCaptureManager::GET();
    CameraCtrl& camera = *CameraCtrl::instance;
    // Zoom and place are copied before the shot, so that the comparisons at the end use the old
    // values and not the camera's current ones.
    const float zoom = camera.GetZoomFactor();
    const glm::vec3 place = camera.GetNode().GetPosition();
    ScreenCapture* capture = window.GetNode().GetBelow<ScreenCapture>(true);
    // With its node inactive, the capture never reports a picture. The pointer is kept to switch
    // the same node on again later.
    capture->GetNode().SetActive(false);
    window.SetFullShot();
    EXPECT_FALSE(window.SceenshotGroup->IsActive());
    const Camera& messages = *VtUIGlobalCommon::Get()->MyCamera();  // draws the message boxes
    Play("wait 1");
    // One second into the shot, the manager is still waiting, and the camera of the message boxes
    // must be off.
    EXPECT_FALSE(messages.IsRunning());
    // About six seconds after the shot began, the manager must have given up: the shutter button
    // is back, and there is no photo to share.
    Play("wait 5\nexpect Screenshot_main/Shoot\nexpect !Screenshot_main/Tray/Share");
    EXPECT_TRUE(messages.IsRunning());
    // Compared without a tolerance, so the old values must be put back as they were, not
    // approached by a movement.
    EXPECT_EQ(camera.GetZoomFactor(), zoom);
    EXPECT_EQ(camera.GetNode().GetPosition(), place);
    // Giving up must not leave the manager stuck: once the capture works again, the next shot has
    // to reach the tray.
    capture->GetNode().SetActive(true);
    Play(R"(tap item:4501
            wait 1
            expect !Craft_Select
            tap Screenshot_main/Shoot
            until Screenshot_main/Tray/Share)");  // while photos are taken, a workbench doesn't open
}
