// The timeline's lists: pages without gaps or duplicates, posts that are left out, and posts with damaged data.
#include "core/files/VtUtilPath.h"
#include "core/settings/Constants.h"
#include "data/rules/HashTags.h"
#include "engine/base/Format.h"
#include "engine/device/Files.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/friends/CDFriend.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "game/timeline/feed/GameFeedFacts.h"
#include "game/timeline/feed/VtTimelineMgr.h"
#include "game/timeline/feed/VtUILayoutTimelineArticleSlot.h"
#include "game/timeline/feed/VtUIWindowTimelineMain.h"
#include "generated/enums/Ref_GameFeed.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Posts.h"
#include "tests/game/GameTest.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

class FeedTest : public GameTest {
protected:
    const Text bori = GetNeighbours()[0];

    // Clears the timeline and adds `count` posts by Bori, the newest last. `change` may alter each of them.
    void SetPosts(int count, const std::function<void(Post&, int)>& change = {}) {
        ChangePlayer([&](RequestContext& context) {
            PostPlace& timeline = context.server.posts.Edit("timeline");
            timeline.posts.clear();
            for (int i = 0; i < count; ++i) {
                Post& post = timeline.posts.emplace_back();
                post.id = Format("{0}-{1}", bori, 1000 + i);
                post.writerId = bori;
                post.content = Format("Number {0}", i);
                // Posts lie one minute apart and all in the past: with a count of 3 they are 3, 2
                // and 1 minutes old.
                post.regTime = context.now.ToUnixMilliseconds() - (count - i) * 60'000;
                // Runs last, so that it can replace any of the values set above, the writer and
                // the words included.
                if (change) change(post, i);
            }
        });
    }
    struct PassedOn {
        Text post;
        Text share;
    };
    // Lets `writer` post these words. Bori then shares the post and adds the text "Look".
    PassedOn WriteAndPassOn(const Text& writer, const char* words) {
        WriteUserArticleReq post;
        post.content = words;
        WriteGameFeedArticleReq share;
        share.gameFeedType = int32_t(Ref_GameFeed::SHARE);
        // The share refers to the first post by the id in the server's reply, so that post has to
        // be written first.
        share.gameFeedValue1 = Server().Act(writer, post).article->articleId;
        share.content = "Look";
        return {share.gameFeedValue1, Server().Act(bori, share).article->articleId};
    }
    // The listed posts, from the top.
    static std::vector<SharedArticle> ListArticles() {
        std::vector<SharedArticle> articles;
        // Rows of another kind yield null here and are passed over.
        for (const auto& item : VtUIMode::WindowTimelineMain()->ArticleScrollView->GetLayoutItems())
            if (const auto* row = item->GetDrawData<VtUILayoutTimelineArticleSlot::ArticleSlotData>())
                articles.push_back(row->mArticle);
        return articles;
    }
    // The words of the listed posts, without the news from the game's operators.
    static std::vector<std::string> ReadList() {
        std::vector<std::string> words;
        // Relies on the order of the enum: the types of players' posts and game feeds must stay
        // below ADMIN_TEXT.
        for (const SharedArticle& article : ListArticles())
            if (article->type < Article::Type::ADMIN_TEXT) words.push_back(article->content);
        return words;
    }
    void ScrollToEnd() {
        for (int i = 0; i < 30; ++i) Play("drag at:360,1000 at:360,250");
    }
};

TEST_F(FeedTest, PagesFollowEachOtherWhateverHappensMeanwhile) {
    Start();
    // The player has reported posts 20 to 79. The first page holds 129 to 80, so these sixty come
    // right after it and outnumber a page of 50. The list must get past them to reach 19 to 0.
    SetPosts(130, [this](Post& post, int i) {
        if (i >= 20 && i < 80) post.marks.Set(Player().playerId, int32_t(ReadingHistory::PreferenceType::REPORT));
    });
    Play("open TimeLine_main\nuntil TimeLine_main/Post[3]");
    EXPECT_EQ(ReadList().size(), 50u);
    // The request for the next page fails. Meanwhile, one post is added, and another disappears from the list.
    Play("fail NIMBO_NOTEXISTDATA");
    ScrollToEnd();
    WriteUserArticleReq fresh;
    fresh.content = "Fresh";
    // One more post at the top moves every older one down a place. If the next page were counted
    // from the new top, a post would come twice.
    ChangePlayer([&](RequestContext&) { Server().Act(bori, fresh); });
    // Id 1129 is post 129, the newest. It leaves the window but not the server, so the number of
    // rows no longer tells how far the server's list has been read.
    VtUIMode::WindowTimelineMain()->RemoveLayoutItem(Format("{0}-{1}", bori, 1129));
    Play("drag at:360,300 at:360,1000");
    ScrollToEnd();
    // Post 129 was removed, and "Fresh" came after the list was opened, so neither is expected.
    // What remains is 128 to 80 and 19 to 0, which makes 69 posts.
    std::vector<std::string> expected;
    for (int i = 128; i >= 0; --i)
        if (i < 20 || i >= 80) expected.push_back(Format("Number {0}", i));
    EXPECT_EQ(ReadList(), expected);
}

TEST_F(FeedTest, TheListScrollsToANewPost) {
    Start();
    SetPosts(30);
    // The two drags take the list away from its top. Without them, the new post could be in view
    // with no scrolling at all, and the test would prove nothing.
    Play(R"(open TimeLine_main
            until TimeLine_main/Post[3]
            drag at:360,1000 at:360,250
            drag at:360,1000 at:360,250
            tap TimeLine_main/Write
            type "Here I am"
            tap TimeLine_Write/Send
            until !TimeLine_Write
            wait 1
            expect text:"Here I am")");
}

TEST_F(FeedTest, EverySpellingOfATagFindsTheSamePosts) {
    Start();
    const std::string tag = HashTags::FromName("Sturdy carpenter's bench");
    // Spaces and the apostrophe disappear, and each word gets a capital letter.
    EXPECT_EQ(tag, "SturdyCarpentersBench");
    const char* const spellings[] = {"Sturdycarpenter'sbench", "sturdycarpentersbench", tag.c_str()};
    SetPosts(3, [&](Post& post, int i) {
        GameFeed& feed = post.feed.Make();
        feed.type = int32_t(Ref_GameFeed::CRAFT);
        feed.tags = spellings[i];
    });
    // Three spellings count as a single tag, which is recommended in the spelling that FromName
    // gives.
    EXPECT_THAT(Server().Act(bori, GetRecommendHashTagsReq()).hashTags, testing::ElementsAre(tag));
    for (const char* spelling : spellings) {
        GetArticleIdsByHashTagReq search;
        search.hashTag = spelling;
        search.limit = 10;
        EXPECT_EQ(Server().Act(bori, search).articleIds.size(), 3) << spelling;
    }
}

TEST_F(FeedTest, PostsOfADamagedGameLeaveOutWhatCantBeRead) {
    // Numbers out of range, JSON that is cut short or of the wrong kind, and well-formed objects
    // with impossible ids.
    const char* const values[] = {"",
                                  "-1",
                                  "99999999999999999999",
                                  "{",
                                  "[]",
                                  "{\"ItemID\":-5}",
                                  R"({"GivenRewards":[{"rewardType":99},{"rewardType":5,"itemId":-1},{}]})",
                                  R"({"LBGoodsIDs":[0,-1,5]})",
                                  R"({"ContentInfoList":[{"ID":0,"Type":77}]})",
                                  R"({"CI":-3,"Equips":{"44":{"ID":1}}})"};
    Start();
    SetPosts(19 * int(std::size(values)), [&](Post& post, int i) {
        GameFeed& feed = post.feed.Make();
        post.kind = int32_t(Article::Type::GAME_FEED);
        // Pairs each feed type from 0 to 18 with each of the ten values. Post 45, for example,
        // gets type 7 (45 % 19) and values[2] (45 / 19).
        feed.type = i % 19;
        feed.value1 = feed.value2 = values[i / 19];
        feed.tags = "[c][ff0000]red[-],,#,two words";
        post.content = std::string(130, '\n');
    });
    Play("open TimeLine_main\nuntil TimeLine_main/Event");
    // The 190 posts fill four pages of 50, and each new page moves the end further down, so one
    // pass may not reach it.
    for (int i = 0; i < 4; ++i) ScrollToEnd();
    // A post whose data can't be read still keeps its row.
    EXPECT_EQ(ReadList().size(), 19 * std::size(values));
    EXPECT_LT(std::ranges::count(ReadList().front(), '\n'), 10);  // the stored post has 130 line breaks
}

TEST_F(FeedTest, AHiddenPostStaysHiddenWhereItIsPassedOn) {
    Start();
    ChangePlayer([&](RequestContext& context) {
        DiscardArticleReq hide;
        // Hides the original, not Bori's share. The share stays in the list and shows Gone in
        // place of the hidden words.
        hide.articleId = WriteAndPassOn(GetNeighbours()[2], "Boo").post;
        Server().Act(context.player.playerId, hide);
    });
    Play("open TimeLine_main\nuntil text:Look\nexpect !text:Boo\nexpect TimeLine_main/Gone");
}

// The player deletes a post that Bori has shared. Bori's post must no longer show the deleted text.
TEST_F(FeedTest, ADeletedPostIsGoneWhereItWasPassedOn) {
    Start();
    ChangePlayer([&](RequestContext& context) { WriteAndPassOn(context.player.playerId, "Mine"); });
    // The share is already on screen when the original is deleted, so the window holds a copy of
    // the words. The script refreshes and waits for Gone before it checks that they have
    // disappeared.
    Play(R"(open TimeLine_main
            until text:Look
            tap TimeLine_main/Mine
            tap text:Mine
            tap TimeLine_post/Head/Menu
            tap TimeLine_Setting/Delete
            tap Timeline_Delete_Ask/Ok
            until !TimeLine_post
            tap TimeLine_main/All
            tap TimeLine_main/Refresh
            until TimeLine_main/Gone
            expect !text:Mine)");
}

TEST_F(FeedTest, ANewNameStandsOnOldPostsAndWhereTheyArePassedOn) {
    Start();
    ChangePlayer([&](RequestContext& context) { WriteAndPassOn(context.player.playerId, "Mine"); });
    const CDProfile& me = *CDUser::Mine()->Profile;
    Play("open TimeLine_main\nuntil text:Look");
    // The name changes while the window is open, and no refresh follows, so the rows already shown
    // must take it over. The picture's address stays the same.
    VtTimelineMgr::Get()->UpdateAuthor(me.UserID(), "Hanna", me.GetMainProfileUrl());
    Play("expect TimeLine_main/Event Hanna\nexpect TimeLine_main/Post[2] Hanna");
}

TEST_F(FeedTest, ABlockedPlayerIsGoneFromAllThatIsShown) {
    Start();
    // Must be somebody other than Bori, whose share has to stay in the list. As Bori is the first
    // neighbour, this picks the second.
    const Text blocked = GetNeighbours()[0] == Text(bori) ? GetNeighbours()[1] : GetNeighbours()[0];
    ChangePlayer([&](RequestContext& context) {
        // The same request serves twice: the like on Bori's share puts the blocked player into its
        // list of likes, and the one on the player's own post causes the news entry.
        PreferArticleReq like;
        like.addOrSubtract = true;
        like.articleId = WriteAndPassOn(blocked, "Theirs").share;
        Server().Act(blocked, like);
        WriteUserArticleReq post;
        post.content = "Mine";
        like.articleId = Server().Act(context.player.playerId, post).article->articleId;
        Server().Act(blocked, like);
    });
    Play(R"(open TimeLine_main
            until text:Look
            expect text:Theirs
            tap TimeLine_main/News
            until TimeLine_Activity/News)");
    // Called while the news window is open, so the entry must vanish from there, and the quoted
    // words from the timeline beneath it.
    timelinePlace.ForgetAuthor(blocked);
    Play(R"(expect !TimeLine_Activity/News
            back
            expect !text:Theirs
            tap TimeLine_main/Event/Like/Who
            until TimeLine_SympathyList/Lover)");
    // The list of likes was opened after the first call and still named the blocked player, as the
    // wait for Lover shows. The second call therefore tests this window as well.
    timelinePlace.ForgetAuthor(blocked);
    Play(R"(expect !TimeLine_SympathyList/Lover
            back
            tap text:Look
            until TimeLine_post/Gone)");
}

TEST_F(FeedTest, NewsIsSortedByWhenThePlayerFirstSawIt) {
    const auto firstPost = [this] {
        Play("open TimeLine_main\nuntil TimeLine_main/Post[2]");
        return ListArticles().at(0)->type;
    };
    Start();
    EXPECT_EQ(firstPost(), Article::Type::ADMIN_TEXT);
    // The news was first seen an hour before Bori's post. If a restart renewed that time, the news
    // would be on top again.
    Play("back\nskip 3600\nneighbour Bori WriteUserArticleReq {\"content\":\"Later\"}\nrestart");
    EXPECT_EQ(firstPost(), Article::Type::USER);
    // A file records when the player first saw the news. If the file is damaged, the news counts as new again.
    Play("back");
    Files::Write(VtUtil::pathForDocumentsFile(Constants::FILE_ARTICLE_INFO), "<Admin");
    AllowError("Xml Load Error");
    EXPECT_EQ(firstPost(), Article::Type::ADMIN_TEXT);
}

// Players can never share the operators' news, even if it has a Like button.
TEST_F(FeedTest, NewsIsNotPassedOn) {
    Start();
    Article news;
    news.articleId = "news";
    news.type = Article::Type::ADMIN_IMAGE;
    news.adminBodyImageUrl = "view_evening.png";
    // Makes the Like button appear. Waiting for it ensures that the buttons are there before the
    // script checks that Share is missing.
    news.canLove = true;
    timelinePlace.open(VtTimelineMgr::Get()->SetByArticle(news));
    Play("until TimeLine_post/Like\nexpect !TimeLine_post/Share");
}

TEST_F(FeedTest, PostsByAPlayerWhoHasBlockedThisOneDisappearAtTheFirstTap) {
    Start();
    // Posts 0 and 2 come from the second neighbour, and only post 1 comes from Bori.
    SetPosts(3, [](Post& post, int i) { post.writerId = GetNeighbours()[i == 1 ? 0 : 1]; });
    Play("open TimeLine_main\nuntil TimeLine_main/Post[3]");
    // The block becomes known after the posts are listed. The tap must then be refused in the game
    // itself, without a PreferArticleReq, and take both of the blocker's posts away.
    CDFriend::Get()->AddBlockerNimboFriend(GetNeighbours()[1]);
    Play("tap TimeLine_main/Like/Tap\nexpect Blocked_User_Timeline_Reply_Like_Failed\nback");
    EXPECT_THAT(ReadList(), testing::ElementsAre("Number 1"));
    EXPECT_EQ(CountAsked<PreferArticleReq>(), 0);
}

TEST(GameFeedFactsTest, TagsAreCleaned) {
    GameFeed feed;
    // Commas separate the tags, and the leading # and the colour codes are removed. An empty tag
    // is dropped, but one that consists of a space is kept.
    feed.tags = "#one,[c][ff00aa]two[-],, ,three";
    EXPECT_THAT(GetTags(feed), testing::ElementsAre("one", "two", " ", "three"));
}

}  // namespace
