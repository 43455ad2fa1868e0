// Tests the stand-in game server's timeline, guild boards and guest books.
#include "game/hud/CDMainMenu.h"
#include "game/RefusalOf.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/timeline/feed/CDTimeline.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"
#include "tests/game/GameTest.h"

namespace {

using enum Ref_CmdResult;
using testing::ElementsAre;

class PostsTest : public GameTest {
protected:
    const Text bori = GetNeighbours()[0], juniper = GetNeighbours()[1], kiko = GetNeighbours()[2];

    void SetUp() override { LogIn(Account::Known); }
    Text Me() { return Player().playerId; }

    template <class REQ>
    typename REQ::Reply Ask(const REQ& req, Ref_CmdResult expected = SUCCESS) {
        // A wrong code marks the test as failed but doesn't stop it, so callers still get a reply,
        // whatever it holds.
        typename REQ::Reply res;
        EXPECT_EQ(RefusalOf(game, req, &res), expected) << req.GetUrl();
        return res;
    }
    // Sends a request as another player.
    template <class REQ>
    typename REQ::Reply Ask(const Text& playerId, const REQ& req, Ref_CmdResult expected = SUCCESS) {
        typename REQ::Reply res;
        Ref_CmdResult code = SUCCESS;
        ChangePlayer([&](RequestContext&) {
            // The refusal is caught inside the change, so it never passes through ChangePlayer.
            // The reply then keeps its initial, empty state.
            try {
                res = Server().Act(playerId, req);
            } catch (const Refusal& refusal) {
                code = refusal.code;
            }
        });
        EXPECT_EQ(code, expected) << req.GetUrl();
        return res;
    }

    // Inside the fixture this name hides the type of the same name, which is why the tests write
    // ::Article for the type. Article::OPEN_LEVEL_FRIEND still works, because a name before :: is
    // looked up among types and namespaces only.
    static WriteUserArticleReq Article(const Text& content, int32_t openLevel = 0) {
        WriteUserArticleReq req;
        req.content = content;
        req.openLevel = openLevel;
        return req;
    }
    static WriteCommentReq CommentOn(const Text& articleId, const Text& content) {
        WriteCommentReq req;
        req.articleId = articleId;
        req.content = content;
        return req;
    }
    static WriteGuestBookReq Entry(const Text& hostId, const Text& type, const Text& words) {
        WriteGuestBookReq req;
        req.hostId = hostId;
        req.type = type;
        // The signature is false on purpose: the server must replace it with the writer's real
        // name and looks. The words go into the JSON unescaped, so they must not contain quotes or
        // backslashes.
        req.content =
            R"({"userId":"somebody","nickName":"The King","level":99,"avatarJson":"{","content":")" + words + "\"}";
        return req;
    }
    // The request type follows from the member pointer, so About(&RemoveArticleReq::articleId, id)
    // gives a RemoveArticleReq. The member must be declared in the request itself, since a pointer
    // to an inherited one would yield the base type.
    template <class REQ>
    static REQ About(Text REQ::* member, const Text& id) {
        REQ req;
        req.*member = id;
        return req;
    }
    // Takes the request by value, so a caller can keep one prepared request and ask for several
    // pages with it.
    template <class REQ>
    static REQ Page(REQ req, int32_t offset, int32_t limit = 50) {
        req.offset = offset;
        req.limit = limit;
        return req;
    }
    std::vector<Text> ReadBook(const Text& readerId, const Text& hostId) {
        std::vector<Text> words;
        // Reads just the first 50 entries, in the server's order. What comes back depends on the
        // reader, because private entries are not shown to everybody.
        const auto req = Page(About(&GetGuestBooksReq::hostId, hostId), 0);
        for (const GuestBook& entry : (readerId == Me() ? Ask(req) : Ask(readerId, req)).guestBooks)
            words.push_back(ParseJson(entry.content)["content"].ToText());
        return words;
    }
};

}  // namespace

TEST_F(PostsTest, PagesHaveNeitherGapsNorDoublesWhilePostsComeAndGo) {
    Text first;
    for (int i = 0; i < 120; ++i) {
        const Text id = Ask(juniper, Article(std::to_string(i))).article->articleId;
        if (i == 0) first = id;
    }
    std::vector<Text> read;
    // The pages bring 50, 50, 19 and 0 posts. The last one shows that reading past the end gives
    // an empty page, not a refusal.
    for (int32_t offset = 0; offset < 200; offset += 50) {
        const GetArticleIdsRes page = Ask(Page(GetArticleIdsReq(), offset));
        // The operators' notices come with the first page and must not be repeated on later ones.
        EXPECT_EQ(page.noticeIds.empty(), offset > 0);
        GetArticlesReq articles;
        articles.articleIds = page.articleIds;
        for (const ::Article& article : Ask(articles).articles) read.push_back(article.content);
        // Seven newer posts arrive after each page. They must not push posts that were already
        // read onto the next page.
        for (int i = 0; i < 7; ++i) Ask(kiko, Article("new " + std::to_string(offset + i)));
        // Removes post "0", the oldest, before its page is read. It must be missing there without
        // leaving a gap among the others.
        if (offset == 0) Ask(juniper, About(&RemoveArticleReq::articleId, first));
    }
    ASSERT_EQ(read.size(), 119u);
    // The newest comes first: read[0] is "119" and read[118] is "1".
    for (int i = 0; i < 119; ++i) EXPECT_EQ(read[size_t(i)], std::to_string(119 - i));
    EXPECT_EQ(Ask(Page(GetArticleIdsReq(), 0)).articleIds.size(), 50u);
}

TEST_F(PostsTest, AFullTimelineForgetsTheNeighboursWordsBeforeThePlayers) {
    const Text mine = Ask(Article("My first day here!")).article->articleId;
    // A reference to the server's own list, not a copy. The loop below depends on that, since it
    // ends when this size has grown to 1000.
    const List<Post>& posts = Server().posts.At("timeline").posts;
    ASSERT_EQ(posts.front().id, mine);
    // The filler goes straight into the list, without requests, so the rule against repeated words
    // doesn't apply to it.
    Post chatter;
    chatter.writerId = juniper;
    while (posts.size() < 1000) Server().posts.Edit("timeline").posts.push_back(chatter);
    // This post is one too many. The player's post is the oldest and would be the first to go by
    // age, yet a neighbour's must go instead.
    Ask(juniper, Article("Berries!"));
    EXPECT_EQ(posts.size(), 1000u);
    EXPECT_EQ(std::ranges::count(posts, mine, &Post::id), 1);
}

TEST_F(PostsTest, APlayerWhoWritesTooMuchLosesTheirOwnCommentsFirst) {
    game.World().MakeHome("yuri", Account::Known, "Yuri");
    const Text mine = Ask(juniper, Article("Berries!")).article->articleId;
    Ask(CommentOn(mine, "Yummy!"));
    Ask(kiko, CommentOn(mine, "Where?"));
    // Each comment has different words, because the same words sent again at once would be kept
    // only once.
    for (int i = 0; i < 400; ++i) Ask("yuri", CommentOn(mine, std::to_string(i)));
    const List<PostComment>& comments = Server().posts.At("timeline").posts.back().comments;
    // Of 402 comments, 300 remain. The first two survive although they are the oldest, so the 102
    // that are lost are all Yuri's.
    ASSERT_EQ(comments.size(), 300u);
    EXPECT_EQ(comments[0].content, "Yummy!");
    EXPECT_EQ(comments[1].content, "Where?");
    EXPECT_EQ(comments.back().content, "399");
}

TEST_F(PostsTest, TheServerJudgesWhoMayDoWhat) {
    const Text hers = Ask(juniper, Article("Berries!")).article->articleId;
    const Text mine = Ask(Article("Rain again.")).article->articleId;
    const Text forFriends = Ask(kiko, Article("Only for friends.", Article::OPEN_LEVEL_FRIEND)).article->articleId;
    const Text herEntry = Ask(juniper, Entry(Me(), "GENERAL", "Hello")).guestBook->guestBookId;
    const Text inHerBook = Ask(Entry(juniper, "GENERAL", "Hello")).guestBook->guestBookId;

    const Text tooLong(std::string(141, 'a'));
    // Blank words, words of 141 characters, an unknown open level, a negative offset and a page of
    // 101 are each refused.
    Ask(Article(" \n"), NIMBO_INVALIDPARAMETER);
    Ask(Article(tooLong), NIMBO_INVALIDPARAMETER);
    Ask(Article("x", 3), NIMBO_INVALIDPARAMETER);
    Ask(CommentOn(hers, tooLong), NIMBO_INVALIDPARAMETER);
    Ask(Page(GetArticleIdsReq(), -1), NIMBO_INVALIDPARAMETER);
    Ask(Page(GetArticleIdsReq(), 0, 101), NIMBO_INVALIDPARAMETER);
    // Somebody else's post and a post that doesn't exist are refused with different codes.
    Ask(About(&RemoveArticleReq::articleId, hers), NIMBO_INVALIDPARAMETER);
    Ask(About(&RemoveArticleReq::articleId, "gone"), NIMBO_NOTEXISTDATA);
    Ask(kiko, CommentOn(mine, "Same here."));
    DeleteCommentReq comment;
    comment.articleId = mine;
    comment.commentNo = 1;
    // Comment numbers start at 1. Even the post's author can't delete Kiko's comment this way.
    // This is tried first, while the comment still exists, and then Kiko deletes it.
    Ask(comment, NIMBO_INVALIDPARAMETER);
    Ask(kiko, comment);

    // Notices belong to the owner's book, and private entries to the books of others.
    Ask(Entry(juniper, "NOTICE", "Mine now"), NIMBO_INVALIDPARAMETER);
    Ask(Entry(Me(), "PRIVATE", "Dear diary"), NIMBO_INVALIDPARAMETER);
    Ask(Entry("nobody", "GENERAL", "Hello?"), LEAVED_PLAYER);
    // Having written an entry there doesn't allow the player to clear Juniper's book. Removing
    // that single entry is allowed further down.
    Ask(About(&RemoveAllGuestBookReq::guestBookId, inHerBook), NIMBO_INVALIDPARAMETER);
    Ask(kiko, About(&RemoveGuestBookReq::guestBookId, herEntry), NIMBO_INVALIDPARAMETER);
    Ask(About(&RemoveGuestBookReq::guestBookId, inHerBook));
    Ask(About(&RemoveGuestBookReq::guestBookId, herEntry));  // the book's owner may remove the entry

    EXPECT_TRUE(Ask(juniper, About(&GetArticleReq::articleId, forFriends)).article);
    // Without anyone followed, the player no longer counts as Kiko's friend. The request still
    // succeeds, but the reply has no article.
    Player().Own<FollowRecord>().followedIds = {};
    EXPECT_FALSE(Ask(About(&GetArticleReq::articleId, forFriends)).article);
    // Juniper isn't told about the block: the post seems not to exist, and the player seems to
    // have left. It works in the other direction too, as the player no longer gets Juniper's post.
    Player().Own<FollowRecord>().blockedIds = {juniper};
    Ask(juniper, CommentOn(mine, "But why?"), NIMBO_NOTEXISTDATA);
    Ask(juniper, Entry(Me(), "GENERAL", "But why?"), LEAVED_PLAYER);
    EXPECT_FALSE(Ask(About(&GetArticleReq::articleId, hers)).article);
}

TEST_F(PostsTest, WhatAPlayerHidesIsNotCounted) {
    const Text mine = Ask(Article("Rain again.")).article->articleId;
    // Asks the server anew at each call, so the counts are those that the player would see at that
    // moment.
    const auto count = [&] {
        const ::Article article = *Ask(About(&GetArticleReq::articleId, mine)).article;
        return std::pair(article.commentCount, article.loveCount);
    };
    Ask(kiko, CommentOn(mine, "Same here."));
    Ask(juniper, CommentOn(mine, "Bring a hat."));
    PreferArticleReq love;
    love.articleId = mine;
    love.addOrSubtract = true;
    Ask(juniper, love);
    EXPECT_EQ(count(), std::pair(2, 1));
    DiscardCommentReq comment;
    comment.articleId = mine;
    // Number 1 is Kiko's comment, the first one written. Hiding it lowers the comment count from 2
    // to 1 and leaves the like alone.
    comment.commentNo = 1;
    Ask(comment);
    EXPECT_EQ(count(), std::pair(1, 1));
    // The block takes away both Juniper's remaining comment and Juniper's like, so nothing is left
    // to count.
    Player().Own<FollowRecord>().blockedIds = {juniper};
    EXPECT_EQ(count(), std::pair(0, 0));
}

TEST_F(PostsTest, ANewNameIsShownInOldNewsAndADeletedAccountTakesItsWordsAlong) {
    const Text yuri = "yuri", mine = Ask(Article("Rain again.")).article->articleId;
    // Runs a change in Yuri's own account instead of the player's.
    const auto change = [&](const std::function<void(RequestContext&)>& how) { game.World().Change(yuri, how); };
    change([](RequestContext& context) { MakeAccount(context, Account::Known, "Yuri"); });
    const Text theirs = Ask(yuri, Article("Same here.")).article->articleId;
    PreferArticleReq love;
    love.articleId = mine;
    love.addOrSubtract = true;
    Ask(yuri, love);
    Ask(yuri, CommentOn(mine, "Bring a hat."));
    Ask(yuri, Entry(Me(), "GENERAL", "Hello"));
    Ask(Entry(yuri, "GENERAL", "Welcome"));
    // The notices were caused under the old name. They must show the present one, so a name stored
    // with a notice would fail here.
    change([](RequestContext& context) { context.player.info->profile->nickname = "Yuna"; });
    for (const PlayerNotice& notice : Ask(Page(GetPlayerNoticesReq(), 0)).playerNotices)
        EXPECT_EQ(notice.noticePlayerNickname, "Yuna");

    // Looks up the rule for leaving by the request's name and runs it as Yuri, since the request
    // isn't sent through Ask.
    change([](RequestContext& context) { (*Rules::Find("LeaveMustDoReq"))(context, "{}"); });
    const ::Article left = *Ask(About(&GetArticleReq::articleId, mine)).article;
    EXPECT_EQ(left.loveCount + left.commentCount, 0);
    EXPECT_FALSE(Ask(About(&GetArticleReq::articleId, theirs)).article);
    EXPECT_THAT(ReadBook(Me(), Me()), testing::Not(testing::Contains("Hello")));
    // The new account has the same id as the deleted one. The player's "Welcome" must not turn up
    // in its book.
    change([](RequestContext& context) { MakeAccount(context, Account::Known, "Yuri"); });
    EXPECT_THAT(ReadBook(Me(), yuri), ElementsAre());
}

TEST_F(PostsTest, AGuestBookKeepsSecretsAndKnowsItsWriters) {
    Ask(juniper, Entry(Me(), "GENERAL", "Hello"));
    Ask(juniper, Entry(Me(), "PRIVATE", "A party"));
    Ask(Entry(Me(), "NOTICE", "Wipe your feet"));
    Ask(Entry(Me(), "NOTICE", "Come in"));
    // The newest entry comes first, and notices are not part of the list. The owner and the writer
    // can read the private entry, but Kiko can't.
    EXPECT_THAT(ReadBook(Me(), Me()), ElementsAre("A party", "Hello"));
    EXPECT_THAT(ReadBook(juniper, Me()), ElementsAre("A party", "Hello"));
    EXPECT_THAT(ReadBook(kiko, Me()), ElementsAre("Hello"));
    // Of the two notices, the later one is given out.
    const GuestBook notice = *Ask(About(&GetGuestNoticeReq::hostId, Me())).guestBook;
    EXPECT_EQ(ParseJson(notice.content)["content"].ToText(), "Come in");

    // Index 1 is "Hello", the older of the two entries. "A party" stands before it.
    const GuestBook entry = Ask(Page(About(&GetGuestBooksReq::hostId, Me()), 0)).guestBooks[1];
    const Value signature = ParseJson(entry.content);
    EXPECT_EQ(signature["userId"].ToText(), juniper);
    EXPECT_EQ(signature["nickName"].ToText(), "Juniper");
    // The looks are JSON inside a JSON string and need parsing a second time. The "{" that was
    // sent along would not give a positive number here.
    EXPECT_GT(ParseJson(signature["avatarJson"].ToText())["CI"].ToInt(), 0);

    // Clearing the book removes the given entry and all older ones. A comment on a removed entry is refused.
    Ask(kiko, Entry(Me(), "GENERAL", "Am I late?"));
    Ask(About(&RemoveAllGuestBookReq::guestBookId, entry.guestBookId));
    EXPECT_THAT(ReadBook(Me(), Me()), testing::Contains("Am I late?"));
    EXPECT_THAT(ReadBook(Me(), Me()), testing::Not(testing::Contains("Hello")));
    WriteGuestBookCommentReq answer;
    answer.guestBookId = entry.guestBookId;
    answer.comment = R"({"content":"Thanks"})";
    // This refusal arrives as an error code inside a reply that is otherwise successful, so Ask
    // still expects SUCCESS.
    EXPECT_EQ(Ask(answer).errCode, int32_t(GUESTBOOK_NOT_FOUND));
}

// A player who gets no reply from the server sends the same words again.
TEST_F(PostsTest, WordsThatAreSentAgainAreKeptOnce) {
    // Counts the player's posts on the first page, the comments on the given post by whomever, and
    // the entries that the player can read in Bori's book.
    const auto countMine = [this](const Text& articleId) {
        GetCommentsReq comments;
        comments.articleId = articleId;
        const auto isMine = [this](const ::Article& article) { return article.authorId == Me(); };
        GetArticlesReq articles;
        articles.articleIds = Ask(Page(GetArticleIdsReq(), 0)).articleIds;
        return std::array{std::ranges::count_if(Ask(articles).articles, isMine),
                          std::ssize(Ask(Page(comments, 0)).comments), std::ssize(ReadBook(Me(), bori))};
    };
    const Text hers = Ask(juniper, Article("Berries!")).article->articleId;
    const auto write = [&] {
        Ask(Article("Rain again."));
        Ask(CommentOn(hers, "Yum!"));
        Ask(Entry(bori, "GENERAL", "Hello"));
    };
    write();
    write();
    EXPECT_THAT(countMine(hers), ElementsAre(1, 1, 1));
    // The same words as a private entry are not a repetition, so the book now has two entries.
    Ask(Entry(bori, "PRIVATE", "Hello"));
    Ask(kiko, CommentOn(hers, "For me?"));
    // Kiko's comment came in between, so the same words count as a new comment. That makes three.
    Ask(CommentOn(hers, "Yum!"));
    EXPECT_THAT(countMine(hers), ElementsAre(1, 3, 2));
    // Ten minutes later, the same words are no longer taken for a repetition, and one more of each
    // kind is kept.
    Server().clockAhead += std::chrono::minutes(10);
    write();
    EXPECT_THAT(countMine(hers), ElementsAre(2, 4, 3));
}

TEST_F(PostsTest, AGuildsBoardIsForItsMembers) {
    // The guild is set up directly in the player's record. The player may post without being
    // listed in memberIds, and Kiko, who is in neither place, is refused.
    GuildHall& hall = Player().Own<GuildHall>();
    hall.guildId = "g1";
    hall.memberIds = {juniper};
    WriteGuildBoardReq post;
    post.guildId = "g1";
    post.content = "Meeting at noon.";
    const Text id = Ask(post).guildBoard->guildBoardId;
    Ask(kiko, post, GUILD_MEMBER_NOT_JOINED);
    PreferGuildBoardReq love;
    love.guildBoardId = id;
    love.addOrSubtract = true;
    Ask(juniper, love);
    // A second like by the same member must not raise the count.
    Ask(juniper, love);
    WriteGuildBoardCommentReq comment;
    comment.guildBoardId = id;
    comment.content = "I'll bring cake.";
    Ask(juniper, comment);
    // Juniper belongs to the guild but didn't write the post, so the code differs from the one
    // Kiko got.
    Ask(juniper, About(&RemoveGuildBoardReq::guildBoardId, id), GUILD_BOARD_INVALID_USER);
    const GuildBoard board = Ask(Page(About(&GetGuildBoardsReq::guildId, "g1"), 0)).guildBoards[0];
    EXPECT_EQ(board.loveCount, 1);
    EXPECT_EQ(board.commentCount, 1);
}

TEST_F(PostsTest, ANeighboursCommentReachesThePlayer) {
    Start();
    const Text id = Ask(Article("Hello!")).article->articleId;
    CDTimeline::Get()->SetNoticeCount(0);
    Play("neighbour Nell WriteCommentReq {\"articleId\": \"" + id + "\", \"content\": \"What a day!\"}");
    Until([] { return CDTimeline::Get()->NoticeCount() == 1; });
    Play("neighbour Kiko WriteCommentReq {\"articleId\": \"" + id + "\", \"content\": \"Yawn.\"}");
    // The count is supposed to stay as it is, so there is no change to wait for. The script waits
    // two seconds to let a wrong one arrive.
    Play("neighbour Nell WriteCommentReq {\"articleId\": \"" + id + "\", \"content\": \"Good night!\"}\nwait 2");
    EXPECT_EQ(CDTimeline::Get()->NoticeCount(), 1);

    GetPlayerNoticesReq list;
    list.beforeDays = 10;
    const List<PlayerNotice> notices = Ask(Page(list, 0)).playerNotices;
    ASSERT_EQ(notices.size(), 1u);  // shown as "Nell and 1 more"
    EXPECT_EQ(notices[0].noticePlayerNickname, "Nell");
    // Counts the people besides the one named. Nell commented twice and Kiko once, so one other
    // person remains.
    EXPECT_EQ(notices[0].combinedCount, 1);
    // Asking for the list above has marked the notices as read.
    EXPECT_EQ(Ask(GetPlayerNoticeCountReq()).playerNoticeCount, 0);

    // A refused request makes the script step fail, and so does a neighbour that doesn't exist.
    EXPECT_THROW(script.Step("neighbour Nell RemoveArticleReq {\"articleId\": \"" + id + "\"}"), ScriptFailure);
    EXPECT_THROW(script.Step("neighbour Nobody GetArticleIdsReq"), ScriptFailure);
}

TEST_F(PostsTest, TheNeighboursLiveOnWhileThePlayerIsAway) {
    Start();
    const size_t before = Ask(Page(GetArticleIdsReq(), 0)).articleIds.size();
    EXPECT_GE(before, 6u);
    const Text id = Ask(Article("Anybody there?")).article->articleId;
    Server().clockAhead += std::chrono::hours(2);
    Play("restart");
    const ::Article mine = *Ask(About(&GetArticleReq::articleId, id)).article;
    EXPECT_GE(mine.loveCount, 1);
    EXPECT_EQ(mine.commentCount, 1);
    EXPECT_GT(CDTimeline::Get()->NoticeCount(), 0);  // the login has brought the count
    GetCommentsReq comments;
    comments.articleId = id;
    const Comment comment = Ask(Page(comments, 0)).comments[0];
    // The comment must be dated more than an hour back, within the two hours of absence, and not
    // at the moment of the login.
    EXPECT_LT(comment.regTime, Server().Now().ToUnixMilliseconds() - 3'600'000);
    EXPECT_FALSE(comment.content.empty());

    // The player answers the neighbour's comment. The neighbour likes the answer, and comments again.
    Ask(CommentOn(id, "You, too?"));
    Server().clockAhead += std::chrono::hours(2);
    Play("restart");
    const List<Comment> talk = Ask(Page(comments, 0)).comments;
    // The neighbour's comment, the player's answer and the neighbour's second comment, with the
    // oldest first.
    ASSERT_EQ(talk.size(), 3u);
    EXPECT_EQ(talk[0].commenterId, comment.commenterId);
    EXPECT_EQ(talk[1].loveCount, 1);

    // The player returns after 30 days. The list contains all new notices, even those that are older than 10 days.
    Server().clockAhead += std::chrono::days(30);
    Play("restart");
    GetPlayerNoticesReq list;
    list.beforeDays = 10;
    const size_t news = size_t(CDTimeline::Get()->NoticeCount());
    EXPECT_GT(news, 0u);
    // Holds as long as the new notices fit on one page of 50.
    EXPECT_EQ(Ask(Page(list, 0)).playerNotices.size(), news);
}

// Runs the same helpers with an account that already belongs to a guild. SetUp replaces the one in
// PostsTest and doesn't call it, so there is a single login.
class GuildPostsTest : public PostsTest {
    void SetUp() override { LogIn(Account::Member); }
};

TEST_F(GuildPostsTest, TheBoardIsReadAndAnswered) {
    Start();
    const auto readBoard = [this] {
        return Ask(Page(About(&GetGuildBoardsReq::guildId, Player().info->gameData->guildId), 0)).guildBoards;
    };
    EXPECT_GE(readBoard().size(), 2u);
    WriteGuildBoardReq post;
    post.guildId = Player().info->gameData->guildId;
    post.content = "Who wants tea?";
    Ask(post);
    Server().clockAhead += std::chrono::hours(2);
    Play("restart");
    // The newest post comes first. After two hours the player's own is still at the top, and the
    // members have answered it.
    const GuildBoard mine = readBoard()[0];
    EXPECT_EQ(mine.content, post.content);
    EXPECT_GE(mine.loveCount, 1);
    EXPECT_EQ(mine.commentCount, 1);

    // The members kept writing posts while the player was away.
    Server().clockAhead += std::chrono::days(30);
    Play("restart");
    EXPECT_NE(readBoard()[0].content, post.content);
}

TEST_F(GuildPostsTest, TheBoardLeavesTheTimelinesNewsToBeRead) {
    Start();
    CDMainMenu& menu = *CDMainMenu::Get();
    const int32_t news = menu.TimelineAlarmCount();
    // The alarm must include more than the notices. If it didn't, opening the timeline would have
    // nothing to clear, and the test would show no difference between the two windows.
    ASSERT_GT(news, CDTimeline::Get()->NoticeCount());
    Play("open Guild_Timeline_Main\nuntil Guild_Timeline_Main/Post\nback");
    EXPECT_EQ(menu.TimelineAlarmCount(), news);
    Play("open TimeLine_main\nuntil TimeLine_main/Post");
    // Opening the timeline itself clears the unread posts from the alarm, and only the notices
    // still count.
    EXPECT_EQ(menu.TimelineAlarmCount(), CDTimeline::Get()->NoticeCount());
}
