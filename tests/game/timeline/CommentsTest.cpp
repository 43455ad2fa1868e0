// Tests posts and their comments, on the timeline and on the guild's board: pages, writing, likes, and the menu.
#include "data/text/VtString.h"
#include "engine/ui/UIInput.h"
#include "game/GameTest.h"
#include "game/social/friends/CDFriend.h"
#include "game/timeline/comments/VtUILayoutTimelineCommentSlot.h"
#include "game/timeline/comments/VtUIWindowTimelinePost.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/guild.h"
#include "generated/net/social.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Notices.h"
#include "standin/game/player/PlayerState.h"
#include "ui/layout/VtUILayoutScrollView.h"

namespace {

using testing::ElementsAre;

// The member who is logged in acts through the screen with Play, while two neighbours act through
// By, straight on the server. CountAsked counts only what the game itself sends, so the
// neighbours' posts and comments don't disturb the counts.
class CommentsTest : public GameTest {
protected:
    const Text bori = GetNeighbours()[0], juniper = GetNeighbours()[1];

    CommentsTest() { LogIn(Account::Member); }

    // Sends a request as another player, and returns the server's reply.
    template <class REQ>
    typename REQ::Reply By(const Text& playerId, const REQ& req) {
        // The reply leaves the callback through this local, so ChangePlayer has to run the
        // callback before it returns.
        typename REQ::Reply res;
        ChangePlayer([&](RequestContext&) { res = Server().Act(playerId, req); });
        return res;
    }
    SharedArticle Post(const Text& writerId, const Text& words) {
        WriteUserArticleReq req;
        req.content = words;
        // The manager turns the server's article into the shared one that the window is opened
        // with, so a test can watch its comment count.
        return VtTimelineMgr::Get()->SetByArticle(*By(writerId, req).article);
    }
    // Writes the numbers from `from` to `to`, both included. Odd numbers are bori's and even ones
    // juniper's, so the words of a comment tell its place and its writer.
    void CommentOn(const SharedArticle& article, int from, int to) {
        WriteCommentReq req;
        req.articleId = article->articleId;
        for (int i = from; i <= to; ++i) {
            req.content = std::to_string(i);
            By(i % 2 ? bori : juniper, req);
        }
    }
    static std::vector<std::string> Listed(const ArticlePlace& place = timelinePlace) {
        std::vector<std::string> words;
        for (const VtUILayout::Item& item : place.getPost()->LayoutScrollView->GetLayoutItems())
            if (const auto* row = item->GetDrawData<VtUILayoutTimelineCommentSlot::CommentSlotData>())
                words.push_back(row->mComment.content);
        // Shorter words come first, so that numbers sort by value: "6" comes before "26", which
        // plain text order would reverse. The result therefore says nothing about the order on the
        // screen.
        std::ranges::sort(words, {}, [](const std::string& text) { return std::make_pair(text.size(), text); });
        return words;
    }
    void Open(const SharedArticle& article, const ArticlePlace& place = timelinePlace) {
        place.open(article);
        Settle();
    }
};

TEST_F(CommentsTest, EarlierCommentsComeInPagesAboveTheLater) {
    Start();
    const SharedArticle article = Post(bori, "Who has seen my other shoe?");
    CommentOn(article, 1, 45);
    Open(article);
    // A page holds 20 comments, and the last page comes first: 26 to 45. The next one begins at 6,
    // and the third brings the remaining 5.
    EXPECT_EQ(Listed().size(), 20u);
    EXPECT_EQ(Listed().front(), "26");
    EXPECT_EQ(article->commentCount, 45);
    timelinePlace.getPost()->GetNextComment();
    Settle();
    EXPECT_EQ(Listed().front(), "6");
    Play("tap TimeLine_post/MoreComments");
    EXPECT_EQ(Listed().size(), 45u);
    // With all 45 comments listed, there is nothing more to ask for, so the button has to go.
    Play("expect !TimeLine_post/MoreComments");

    // After the player has written a comment, the window again shows only the last page of comments.
    Play("tap TimeLine_post/Input\ntype \"Under the bed!\"\ntap TimeLine_post/Send");
    EXPECT_EQ(Listed().size(), 20u);
    Play("expect text:\"Under the bed!\"");
    // The shared article counts all comments, not just the 20 that are listed.
    EXPECT_EQ(article->commentCount, 46);
}

TEST_F(CommentsTest, WordsStayUntilTheServerHasTakenThem) {
    Start();
    const SharedArticle article = Post(bori, "Good morning!");
    Open(article);
    const UIInput& input = *timelinePlace.getPost()->CommentInput;
    // The failure has to be arranged before the tap on Send, because it applies to the next
    // request.
    Play("tap TimeLine_post/Input\ntype \"Good night!\"\nfail NIMBO_INVALIDPARAMETER\ntap TimeLine_post/Send");
    EXPECT_EQ(input.GetValue(), "Good night!");
    Play("tap QvGameServer_Error/One");
    EXPECT_TRUE(Listed().empty());
    // Sends the same words again without typing them, which works only because the input has kept
    // them.
    Play("tap TimeLine_post/Send");
    EXPECT_EQ(input.GetValue(), "");
    EXPECT_THAT(Listed(), ElementsAre("Good night!"));
    EXPECT_EQ(input.label->GetText(), VtString::Get(Ref_UIString::Dsc_write_reply));  // the hint is back
    timelinePlace.getPost()->OnClickCommentWrite();                                   // nothing to send
    Settle();
    // The refused attempt and the accepted one. The empty input must not cause a third request.
    EXPECT_EQ(CountAsked<WriteCommentReq>(), 2);
}

// The same steps work on the timeline and on the guild's board, but cause different requests.
TEST_F(CommentsTest, CommentsAreLovedAndRemovedInBothPlaces) {
    Start();
    WriteGuildBoardReq notice;
    notice.guildId = ServerWallet().guildId;
    notice.content = "Tea at four.";
    // canHide marks the timeline. Only there does the test add a neighbour's comment, and only
    // there does it expect the menu to offer hiding, reporting and the writer.
    const struct {
        const ArticlePlace& place;
        SharedArticle article;
        std::string window, menu;
        bool canHide;
    } places[] = {{timelinePlace, Post(juniper, "Jam!"), "TimeLine_post", "TimeLine_Setting", true},
                  {guildBoardPlace, ToArticle(*By(juniper, notice).guildBoard), "Guild_Timeline_Post",
                   "Guild_Timeline_Setting", false}};
    for (const auto& [place, article, window, menu, canHide] : places) {
        SCOPED_TRACE(window);
        Open(article, place);
        Play("tap " + window + "/Input\ntype Mine\ntap " + window + "/Send");
        // CommentOn uses the timeline's request, so it can't write on the board. The comment is
        // made behind the window's back, and the post has to be opened again to show it.
        if (canHide) CommentOn(article, 1, 1);
        Open(article, place);
        ASSERT_EQ(Listed(place).size(), canHide ? 2u : 1u);

        // Each tap is sent, and shown at once.
        Play("tap " + window + "/Comment/Love\nexpect " + window + "/Comment/Lovers 1");
        Play("tap " + window + "/Comment/Love\nexpect " + window + "/Comment/Lovers 0");

        // If the server refuses a like for the comment or the post, the window stops showing the like.
        for (const std::string& love : {window + "/Comment/Love", window + "/Like/Tap"})
            Play("fail NIMBO_FAILURE\ntap " + love + "\ntap QvGameServer_Error/One\nexpect " + window +
                 "/Comment/Lovers 0\nexpect " + window + "/Like/Count 0\nexpect !" + window + "/Like/On");

        // This is the player's own comment, which can be deleted but neither hidden nor reported.
        Play("tap " + window + "/Comment/Menu\nexpect " + menu + "/Delete\nexpect !" + menu + "/Hide\nexpect !" + menu +
             "/Report\nexpect !" + menu + "/Writer");
        Play("tap " + menu + "/Delete\ntap Timeline_Delete_Ask/Ok\nuntil !" + menu);
        EXPECT_EQ(Listed(place).size(), canHide ? 1u : 0u);
        EXPECT_EQ(article->commentCount, canHide ? 1 : 0);
        // The comment that is left is bori's, so the menu offers the opposite. Reporting it also
        // takes it off the list, and it has to stay away when the post is opened again.
        if (canHide) {
            Play("tap " + window + "/Comment/Menu\nexpect !" + menu + "/Delete\nexpect " + menu + "/Hide\nexpect " +
                 menu + "/Writer\ntap " + menu + "/Report\ntap Timeline_Report_Ask/Ok\nuntil !" + menu);
            EXPECT_TRUE(Listed(place).empty());
            Open(article, place);
            EXPECT_TRUE(Listed(place).empty());
        }
        place.getPost()->CloseWindow();
        Settle();
    }
    // In each place the comment's heart was tapped three times: on, off, and once with a refusal.
    // The like for the post is a different request and isn't counted here.
    EXPECT_EQ(CountAsked<LoveCommentReq>(), 3);
    EXPECT_EQ(CountAsked<LoveGuildBoardCommentReq>(), 3);
}

// Players who have blocked this player can't be answered, and their words disappear.
TEST_F(CommentsTest, APlayerWhoHasBlockedThisOneCannotBeAnswered) {
    Start();
    const SharedArticle article = Post(bori, "Woof!");
    // Comment 2 is juniper's and 3 is bori's, so blocking by juniper alone leaves "3".
    CommentOn(article, 2, 3);
    Open(article);
    ASSERT_EQ(Listed().size(), 2u);
    CDFriend::Get()->SetBlockerNimboPlayerIds({juniper});
    Play("tap TimeLine_post/Comment/Love\ntap Blocked_User_Timeline_Reply_Like_Failed/One\nuntil !TimeLine_post");
    Open(article);
    EXPECT_THAT(Listed(), ElementsAre("3"));
    // Now the writer of the post has blocked the player too, so even a new comment is refused.
    CDFriend::Get()->SetBlockerNimboPlayerIds({juniper, bori});
    Play("tap TimeLine_post/Input\ntype Meow\ntap TimeLine_post/Send\ntap Blocked_User_Timeline_Reply_Failed/One");
    Play("until !TimeLine_post");
    // Both refusals come from the game itself, before anything is sent.
    EXPECT_EQ(CountAsked<LoveCommentReq>() + CountAsked<WriteCommentReq>(), 0);
}

TEST_F(CommentsTest, WhatItsWriterHasDeletedDisappearsAtTheFirstTap) {
    Start();
    for (const std::string touch : {"tap TimeLine_post/Like/Tap", "tap TimeLine_post/Send",
                                    "tap TimeLine_post/Menu\ntap TimeLine_Setting/Hide\ntap Timeline_Hide_Ask/Ok"}) {
        SCOPED_TRACE(touch);
        const SharedArticle article = Post(juniper, "Oops!");
        Open(article);
        // The words are typed while the post still exists, so that the tap on Send has something
        // to send.
        Play("tap TimeLine_post/Input\ntype Meow");
        RemoveArticleReq deletion;
        deletion.articleId = article->articleId;
        // The window doesn't hear of the deletion, so it still shows the post until the tap runs
        // into the error.
        By(juniper, deletion);
        Play(touch + "\ntap MessageBox/One\nexpect !TimeLine_post");
    }

    const SharedArticle article = Post(bori, "Woof!");
    CommentOn(article, 2, 2);
    // Leaves out 3, which would be bori's, so that juniper is the writer of the first two comments
    // and may delete them.
    CommentOn(article, 4, 5);
    Open(article);
    Play("tap TimeLine_post/Comment/Love");
    DeleteCommentReq deletion;
    deletion.articleId = article->articleId;
    for (const std::string touch : {"Lovers", "Love"}) {
        // The server numbers comments from 1 in the order of writing, whatever their words.
        // Numbers 1 and 2 are thus "2" and "4", and "5" remains.
        ++deletion.commentNo;
        By(juniper, deletion);
        // Each tap meets a comment that has just been deleted, and has to remove it from the list
        // as well as report it.
        Play("tap TimeLine_post/Comment/" + touch + "\ntap MessageBox/One");
    }
    EXPECT_THAT(Listed(), ElementsAre("5"));
}

// News of a guild has no post behind it, so a tap must not report a missing post.
TEST_F(CommentsTest, ATapOnNewsOfAGuildOnlyMarksItAsRead) {
    Start();
    ChangePlayer([&](RequestContext& context) {
        // The notice is made in bori's name, while the context of the callback belongs to the
        // logged-in player, who receives it.
        RequestContext master = context.For(context.players.Get(bori));
        AddNotice(master, context.player.playerId, NoticeGroup::TIMELINE, NoticeType::GUILD_ALLOW_JOIN, "7");
    });
    Play("open TimeLine_Activity\ntap TimeLine_Activity/News\nexpect !MessageBox");
    EXPECT_EQ(CountAsked<ReadPlayerNoticeReq>(), 1);
}

}  // namespace
