// The timeline: the operators' news at the top, the posts of players and neighbours, and the comments on these posts.
// Also the notices that tell players how others have reacted to their posts.
#include "core/settings/VtServerConstants.h"
#include "data/rules/HashTags.h"
#include "engine/base/Format.h"
#include "generated/data/DBC_FriendScript.h"
#include "generated/data/DBC_GameFeed.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/enums/Type_FriendScriptType.h"
#include "generated/net/player.h"
#include "generated/net/timeline.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/Chatter.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Notices.h"
#include "standin/game/people/Posts.h"
#include "standin/game/people/UnreadPosts.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

// Serves the timeline from two sources. Posts are stored on the server and reached through a Wall,
// which applies the policy below. News is never stored: FindNews builds each article anew from a
// table, and only the ids that a player has hidden are kept, in this record. Handlers that open
// articles therefore try FindNews first and the Wall second. Writing a post or a comment also sets
// off reactions, such as notices to other players and the neighbours' awaited comments.
struct NewsRecord {
    List<Text> hiddenIds;
    RECORD_TYPE(NewsRecord)
};

}  // namespace
DESCRIBE(NewsRecord, void, FIELD(hiddenIds))

namespace {

using Preference = ReadingHistory::PreferenceType;

// A value in a post has at most longestValue bytes. A request asks for at most mostAsked articles.
constexpr size_t longestValue = 16'000, mostAsked = 200;
// Marks the ids of news articles, which NewsId builds and FindNews compares.
constexpr std::string_view newsPrefix = "news-";
// The npcId that FindNews gives as the sender of the news.
constexpr int32_t postwoman = 3;

// Decides from the view of the context's player, so asking for somebody else needs that player's
// context, as in WritePost. Writers can read their own posts at any level. At the follower level
// it is enough that the reader follows the writer. Any level other than public and follower
// demands friendship.
bool MayRead(const RequestContext& context, const Post& post) {
    const Text& me = context.player.playerId;
    if (post.writerId == me || post.openLevel == Article::OPEN_LEVEL_PUBLIC) return true;
    return post.openLevel == Article::OPEN_LEVEL_FOLLOWER ? Follows(context, me, post.writerId)
                                                          : AreFriends(context, me, post.writerId);
}

// Every Wall that Timeline makes gets these rules: who may read, how a refusal is reported, and
// how many posts and comments there may be. A missing post and a missing comment give the same
// result code.
constexpr PostPolicy policy{.mayRead = MayRead,
                            .noPost = Ref_CmdResult::NIMBO_NOTEXISTDATA,
                            .noComment = Ref_CmdResult::NIMBO_NOTEXISTDATA,
                            .notTheWriter = Ref_CmdResult::NIMBO_INVALIDPARAMETER,
                            .mostPosts = 1000,
                            .mostComments = 300};

// Makes a new Wall for each call. The posts themselves belong to the server, so a reference to a
// post stays usable after the temporary Wall is gone.
Wall Timeline(RequestContext& context) { return Wall(context, "timeline", policy); }

// Ordinary posts have no feed, so this must be tested before the type.
bool IsShare(const Post& post) { return post.feed && post.feed->type == int32_t(Ref_GameFeed::SHARE); }

// Goes through the stored posts from last to first. There is one entry per share, so a player who
// shared the article twice appears twice. Writers for whom IsBlocked is true are left out, but the
// open level of the sharing posts isn't checked.
Posts::Ids ListSharers(const RequestContext& context, const Text& articleId) {
    Posts::Ids ids;
    for (const Post& post : std::views::reverse(context.server.posts.At("timeline").posts))
        if (IsShare(post) && post.feed->value1 == articleId && !IsBlocked(context, post.writerId))
            ids.push_back(post.writerId);
    return ids;
}

// Builds the article as the context's player sees it. The counts and the writer's name, picture
// and level are worked out at each call, not stored in the post, and the preference is this
// player's own mark.
Article Describe(const RequestContext& context, const Post& post) {
    BriefPlayer writer;
    Sign(context, writer, post.writerId);
    Article article;
    article.articleId = post.id;
    article.authorId = post.writerId;
    article.nickname = writer.nickname;
    article.profileUrl = writer.profileUrl;
    article.level = writer.level;
    article.type = Article::Type(post.kind);
    article.content = post.content;
    article.regTime = post.regTime;
    article.modTime = post.modTime;
    article.loveCount = CountLoves(context, post);
    article.commentCount = CountComments(context, post);
    article.shareCount = int32_t(ListSharers(context, post.id).size());
    article.openLevel = post.openLevel;
    article.canComment = article.canLove = true;
    article.imageUrl = post.imageUrl;
    article.preferenceType = GetMark(post, context.player.playerId);
    article.gameFeed = post.feed;
    return article;
}

// The row with FsId 1202 gets the id "news-1202".
Text NewsId(const DBC_FriendScript& row) { return Format("{0}{1}", newsPrefix, row.FsId); }

// News with pictures. The timeline shows the banner. The opened article shows the picture.
constexpr struct {
    // Compared with the FsId of the news row. News without an entry here stays plain text.
    int32_t newsId;
    const char *banner, *picture;
} posters[] = {{1202, "view_party.png", "view_evening.png"}};

// Finds an article of the operators' news. Everybody gets the same news, and can only read or hide it.
std::optional<Article> FindNews(const RequestContext& context, const Text& id) {
    // Hidden news counts as not found, so every handler that asks here treats it as gone for this
    // player.
    if (context.player.Own<NewsRecord>().hiddenIds.Contains(id)) return std::nullopt;
    for (const Row<DBC_FriendScript> row : ListWords(Type_FriendScriptType::FSNEWS)) {
        if (NewsId(*row) != id) continue;
        Article news;
        news.articleId = id;
        news.type = Article::Type::ADMIN_TEXT;
        news.content = news.adminBody = row->GetFsDesc();
        news.npcId = postwoman;
        // News 1202 finds its entry here, so it changes from text to image, with view_party.png as
        // the banner and view_evening.png as the picture.
        for (const auto& [newsId, banner, picture] : posters) {
            if (newsId != row->FsId) continue;
            news.type = Article::Type::ADMIN_IMAGE;
            news.imageUrl = banner;
            news.adminBodyImageUrl = picture;
        }
        // The times are those of the current day's start, so the same news carries a new date each
        // day.
        news.regTime = news.modTime = StartOfDay(context.now);
        return news;
    }
    return std::nullopt;
}

// Lists only neighbours. Their ids go to AwaitComments and AwaitShare, while real players who
// follow the writer are told by the loop in WritePost.
List<Text> ListFollowers(const Text& writerId) {
    List<Text> ids = List<Text>::Empty();
    for (const Text& neighbourId : ListBusyNeighbours())
        if (FollowsByNature(neighbourId, writerId)) ids.push_back(neighbourId);
    return ids;
}

// Stores a post and starts the reactions to it, for both plain posts and game events. It returns
// the stored post itself, so that WriteGameFeedArticle can add the feed afterwards.
Post& WritePost(RequestContext& context, const Text& content, int32_t openLevel) {
    // The level is checked before anything is written. The comparison relies on public being the
    // lowest value and friend the highest.
    Require(openLevel >= Article::OPEN_LEVEL_PUBLIC && openLevel <= Article::OPEN_LEVEL_FRIEND);
    Post& post = Timeline(context).Write(content);
    post.openLevel = openLevel;
    AwaitComments(context, PostSite::Timeline, post, ListFollowers(post.writerId));
    // Tells each real player who follows the writer and may read the post. MayRead judges the
    // context's player, so each follower needs a context of their own. A follower who isn't a
    // friend therefore hears nothing of a post for friends.
    for (const auto& [playerId, player] : context.players.All())
        if (player.info && !IsMadeUp(playerId) && Follows(context, playerId, context.player.playerId) &&
            MayRead(context.For(context.players.Get(playerId)), post))
            context.PushOnline(playerId, Ref_PushData::TIMELINE_NEW_NOTICE);
    return post;
}

WriteUserArticleRes WriteUserArticle(RequestContext& context, const WriteUserArticleReq& req) {
    RequireWords(req.content, VtServerConstants::Get().TIMELINE_BODY_TEXT_MAX());
    WriteUserArticleRes res;
    // If the same text is sent again with the same open level, the reply describes the earlier
    // post. Nothing new is written, nobody is told again, and the step isn't noted a second time.
    // The same text at another level, or an earlier post with a feed, doesn't count as a repeat.
    const Post* before = Timeline(context).FindRepeated(req.content);
    if (before && !before->feed && before->openLevel == req.openLevel) {
        res.article = Describe(context, *before);
        return res;
    }
    res.article = Describe(context, WritePost(context, req.content, req.openLevel));
    Note(context, Ref_StepType::WRITE_TIMELINE);
    return res;
}

// Checks a post about a game event. If the post shares another one, the player must be allowed to read the shared post,
// which must not be a share itself.
void CheckFeed(RequestContext& context, const WriteGameFeedArticleReq& req) {
    // Unlike a plain post, a game event may come without any text.
    if (!req.content.empty()) RequireText(req.content, size_t(VtServerConstants::Get().TIMELINE_BODY_TEXT_MAX()));
    // The limit is in bytes and applies to each value separately: 16000 bytes pass, 16001 don't.
    Require(req.gameFeedValue1.size() <= longestValue && req.gameFeedValue2.size() <= longestValue &&
            req.gameFeedTags.size() <= longestValue);
    // A picture is optional. If there is one, it must be a plain file name, which is tested before
    // the server is asked for the file.
    Require(req.imageUrl.empty() ||
            (StandInImageServer::IsFileName(req.imageUrl) && context.server.images.Has(req.imageUrl)));
    // For a share, the first value is the id of the shared post.
    if (req.gameFeedType == int32_t(Ref_GameFeed::SHARE)) Require(!IsShare(Timeline(context).Get(req.gameFeedValue1)));
}

WriteGameFeedArticleRes WriteGameFeedArticle(RequestContext& context, const WriteGameFeedArticleReq& req) {
    const Row<DBC_GameFeed> row = DBC_GameFeed::GetData(req.gameFeedType, false);
    Require(row != nullptr);
    // Comes before the charge, so a request that fails these checks costs nothing.
    CheckFeed(context, req);
    if (row->SharePriceValue > 0) Charge(*InfoOf(context).gameData, row->SharePriceType, row->SharePriceValue);
    Post& post = WritePost(context, req.content, req.openLevel);
    // WritePost has stored a plain post. The kind, the picture and the feed must be filled in
    // before IsShare and Describe read them.
    post.kind = int32_t(Article::Type::GAME_FEED);
    post.imageUrl = req.imageUrl;
    GameFeed& feed = post.feed.Make();
    feed.type = req.gameFeedType;
    feed.value1 = req.gameFeedValue1;
    feed.value2 = req.gameFeedValue2;
    feed.tags = req.gameFeedTags;
    // Neighbours are asked to share only original posts, in line with CheckFeed, which refuses the
    // share of a share. The test works only now that the feed is set.
    if (!IsShare(post)) AwaitShare(context, post, ListFollowers(post.writerId));
    Note(context, Ref_StepType::WRITE_TIMELINE_GAMEFEED, req.gameFeedType);
    WriteGameFeedArticleRes res;
    res.article = Describe(context, post);
    res.sharePriceType = int32_t(row->SharePriceType);
    res.sharePriceValue = row->SharePriceValue;
    return res;
}

GetArticleIdsRes GetArticleIds(RequestContext& context, const GetArticleIdsReq& req) {
    GetArticleIdsRes res;
    res.articleIds = Timeline(context).TurnTo("timeline", req.offset, req.limit, [](const Post&) { return true; });
    res.noticeIds = List<Text>::Empty();
    // News belongs to the first page only. Later pages get an empty list of news and don't count
    // as a new reading.
    if (req.offset > 0) return res;
    Timeline(context).NoteReading();
    for (const Row<DBC_FriendScript> row : ListWords(Type_FriendScriptType::FSNEWS))
        if (FindNews(context, NewsId(*row))) res.noticeIds.push_back(NewsId(*row));
    return res;
}

GetArticleIdsOfAuthorRes GetArticleIdsOfAuthor(RequestContext& context, const GetArticleIdsOfAuthorReq& req) {
    GetArticleIdsOfAuthorRes res;
    // The key contains the author's id, so each author's list has a key of its own, different from
    // that of the whole timeline.
    res.articleIds = Timeline(context).TurnTo("by " + req.authorId, req.offset, req.limit,
                                              [&](const Post& post) { return post.writerId == req.authorId; });
    return res;
}

// Splits the tags at commas and skips empty ones: "sun,,sea" gives "sun" and "sea". The views
// point into the post's own text, so they must not be used after the post has changed or gone.
std::vector<std::string_view> ListTags(const Post& post) {
    std::vector<std::string_view> tags;
    if (!post.feed) return tags;
    for (const auto tag : std::views::split(std::string_view(post.feed->tags), ','))
        if (const std::string_view text(tag.begin(), tag.end()); !text.empty()) tags.push_back(text);
    return tags;
}

GetArticleIdsByHashTagRes GetArticleIdsByHashTag(RequestContext& context, const GetArticleIdsByHashTagReq& req) {
    // Tags are compared by their keys, not by their spelling, so two spellings with the same key
    // match. The key of the wanted tag is computed once.
    const auto hasTag = [key = HashTags::GetKey(req.hashTag)](const Post& post) {
        return std::ranges::count(ListTags(post), key, HashTags::GetKey) > 0;
    };
    GetArticleIdsByHashTagRes res;
    res.articleIds = Timeline(context).TurnTo("tag " + req.hashTag, req.offset, req.limit, hasTag);
    return res;
}

// Lists the most frequent tags first. Each tag is spelled as in the latest post that has it.
GetRecommendHashTagsRes GetRecommendHashTags(RequestContext& context, const GetRecommendHashTagsReq&) {
    using Tag = std::pair<std::string_view, int>;
    // Maps each key to a spelling and a count. try_emplace keeps the spelling it meets first and
    // later only the count grows, so the result depends on the order in which ListIds gives the
    // posts.
    std::map<std::string, Tag> counted;
    const Wall timeline = Timeline(context);
    for (const Text& id : timeline.ListIds([](const Post& post) { return !post.feed.IsNone(); }))
        for (const std::string_view tag : ListTags(*timeline.Find(id)))
            ++counted.try_emplace(HashTags::GetKey(tag), tag, 0).first->second.second;
    std::vector<Tag> tags;
    for (const auto& [key, tag] : counted) tags.push_back(tag);
    // The stable sort keeps tags with equal counts in the order of their keys. Keys a, b and c
    // with counts 2, 3 and 2 come out as b, a, c.
    std::ranges::stable_sort(tags, std::greater(), &Tag::second);
    GetRecommendHashTagsRes res;
    res.hashTags = List<Text>::Empty();
    for (const auto& [tag, count] : tags | std::views::take(VtServerConstants::Get().TIMELINE_HOT_HASHTAG_COUNT()))
        res.hashTags.push_back(std::string(tag));
    return res;
}

// Leaves out hidden news, and posts that have been deleted or that the player isn't allowed to read.
GetArticlesRes GetArticles(RequestContext& context, const GetArticlesReq& req) {
    // The articles follow the order of the request, but there can be fewer of them than ids, so
    // the position alone doesn't tell which id an article belongs to.
    Require(req.articleIds.size() <= mostAsked);
    GetArticlesRes res;
    res.articles = List<Article>::Empty();
    for (const Text& id : req.articleIds)
        if (const std::optional<Article> news = FindNews(context, id))
            res.articles.push_back(*news);
        else if (const Post* post = Timeline(context).Find(id))
            res.articles.push_back(Describe(context, *post));
    return res;
}

// If neither source has the article, the reply goes out without one instead of a refusal.
GetArticleRes GetArticle(RequestContext& context, const GetArticleReq& req) {
    GetArticleRes res;
    if (const std::optional<Article> news = FindNews(context, req.articleId))
        res.article = *news;
    else if (const Post* post = Timeline(context).Find(req.articleId))
        res.article = Describe(context, *post);
    return res;
}

PreferArticleRes PreferArticle(RequestContext& context, const PreferArticleReq& req) {
    Post& post = Timeline(context).Edit(req.articleId);
    // Must be read before Mark replaces the old mark. Loving a post that the player already loves
    // gives no second notice, and taking love back gives none.
    const bool isNew = req.addOrSubtract && GetMark(post, context.player.playerId) != Preference::LOVE;
    Mark(context, post, req.addOrSubtract ? Preference::LOVE : Preference::NONE);
    if (isNew) AddNotice(context, post.writerId, NoticeGroup::TIMELINE, NoticeType::LOVE_ARTICLE, post.id);
    return {};
}

RemoveArticleRes RemoveArticle(RequestContext& context, const RemoveArticleReq& req) {
    // The returned post isn't needed. The call comes first so that a refusal for somebody else's
    // post happens before anything is removed.
    Timeline(context).EditOwn(req.articleId);
    Timeline(context).Remove(req.articleId);
    RemoveArticleRes res;
    res.removedArticleId = req.articleId;
    return res;
}

ReportArticleRes ReportArticle(RequestContext& context, const ReportArticleReq& req) {
    Mark(context, Timeline(context).Edit(req.articleId), Preference::REPORT);
    return {};
}

DiscardArticleRes DiscardArticle(RequestContext& context, const DiscardArticleReq& req) {
    // News can't carry marks, so its id goes into the player's own list. An id can't be added
    // twice, because FindNews no longer finds hidden news.
    if (FindNews(context, req.articleId)) {
        context.player.Own<NewsRecord>().hiddenIds.push_back(req.articleId);
        return {};
    }
    Mark(context, Timeline(context).Edit(req.articleId), Preference::DISCARD);
    return {};
}

GetLoveReaderIdsRes GetLoveReaderIds(RequestContext& context, const GetLoveReaderIdsReq& req) {
    GetLoveReaderIdsRes res;
    res.playerIds = List<Text>::Empty();
    // The marks also hold other preferences, such as reports, so only those of love are picked.
    for (const auto& [playerId, mark] : Timeline(context).Get(req.articeId).marks)
        if (mark == int32_t(Preference::LOVE)) res.playerIds.push_back(playerId);
    return res;
}

GetLoveReadersRes GetLoveReaders(RequestContext& context, const GetLoveReadersReq& req) {
    const Post& post = Timeline(context).Get(req.articeId);
    GetLoveReadersRes res;
    res.players = ListLovers(context, post.id, post, req.offset, req.limit);
    res.loveCount = CountLoves(context, post);
    return res;
}

GetSharingReadersRes GetSharingReaders(RequestContext& context, const GetSharingReadersReq& req) {
    const Text& id = Timeline(context).Get(req.articeId).id;
    // TurnTo gets a function instead of a finished list of sharers. The key contains the article's
    // id, which keeps the lists of different articles apart.
    const auto list = [&] { return ListSharers(context, id); };
    GetSharingReadersRes res;
    res.players = List<BriefPlayer>::Empty();
    for (const Text& playerId :
         context.server.posts.TurnTo(context.player.playerId, "sharers " + id, req.offset, req.limit, list))
        Sign(context, res.players.emplace_back(), playerId);
    res.sharingCount = int32_t(ListSharers(context, id).size());
    return res;
}

WriteCommentRes WriteComment(RequestContext& context, const WriteCommentReq& req) {
    RequireWords(req.content, VtServerConstants::Get().TIMELINE_REPLY_TEXT_MAX());
    WriteCommentRes res;
    // A repeated comment is answered with the earlier one, before any notice is sent.
    if (const auto before = Timeline(context).FindRepeatedComment(req.articleId, req.content)) {
        res.comment = *before;
        return res;
    }
    res.comment = Timeline(context).WriteComment(req.articleId, req.content);
    // Fetched after writing, so its comments include the new one.
    const Post& post = Timeline(context).Get(req.articleId);
    AddNotice(context, post.writerId, NoticeGroup::TIMELINE, NoticeType::COMMENT, post.id);
    // The writer of the post starts in the set, having just received a notice of their own. Insert
    // succeeds once per player, so somebody who has commented three times still gets a single
    // notice.
    std::set<Text> others{post.writerId};
    for (const PostComment& comment : post.comments)
        if (others.insert(comment.writerId).second)
            AddNotice(context, comment.writerId, NoticeGroup::TIMELINE, NoticeType::COMMENT_REPLY, post.id);
    AwaitAnswer(context, PostSite::Timeline, post);
    return res;
}

GetCommentsRes GetComments(RequestContext& context, const GetCommentsReq& req) {
    GetCommentsRes res;
    res.comments = List<Comment>::Empty();
    // News has no comments, and its id isn't that of a stored post, so the reply is an empty list.
    if (FindNews(context, req.articleId)) return res;
    res.comments = Timeline(context).ReadComments(req.articleId, req.offset, req.limit);
    res.commentCount = CountComments(context, Timeline(context).Get(req.articleId));
    return res;
}

LoveCommentRes LoveComment(RequestContext& context, const LoveCommentReq& req) {
    PostComment& comment = Timeline(context).EditComment(req.articleId, req.commentNo);
    // As with posts, the old mark must be read before Mark replaces it. The notice goes to the
    // comment's writer but names the article.
    const bool isNew = req.loveOrNot && GetMark(comment, context.player.playerId) != Preference::LOVE;
    Mark(context, comment, req.loveOrNot ? Preference::LOVE : Preference::NONE);
    if (isNew) AddNotice(context, comment.writerId, NoticeGroup::TIMELINE, NoticeType::LOVE_COMMENT, req.articleId);
    return {};
}

GetLoveCommentReadersRes GetLoveCommentReaders(RequestContext& context, const GetLoveCommentReadersReq& req) {
    const PostComment& comment = Timeline(context).GetComment(req.articeId, req.commentNo);
    GetLoveCommentReadersRes res;
    // A comment is found by its article and its number together, so the key needs both.
    res.players = ListLovers(context, Format("{0} {1}", req.articeId, req.commentNo), comment, req.offset, req.limit);
    res.loveCount = CountLoves(context, comment);
    return res;
}

DeleteCommentRes DeleteComment(RequestContext& context, const DeleteCommentReq& req) {
    Timeline(context).RemoveComment(req.articleId, req.commentNo);
    return {};
}

ReportCommentRes ReportComment(RequestContext& context, const ReportCommentReq& req) {
    Mark(context, Timeline(context).EditComment(req.articleId, req.commentNo), Preference::REPORT);
    return {};
}

DiscardCommentReq::Reply DiscardComment(RequestContext& context, const DiscardCommentReq& req) {
    Mark(context, Timeline(context).EditComment(req.articleId, req.commentNo), Preference::DISCARD);
    return {};
}

GetPlayerNoticeCountRes GetPlayerNoticeCount(RequestContext& context, const GetPlayerNoticeCountReq&) {
    GetPlayerNoticeCountRes res;
    res.playerNoticeCount = CountNewNotices(context, NoticeGroup::TIMELINE);
    return res;
}

GetPlayerNoticesRes GetPlayerNotices(RequestContext& context, const GetPlayerNoticesReq& req) {
    GetPlayerNoticesRes res;
    res.playerNotices = ReadNotices(context, NoticeGroup::TIMELINE, req.offset, req.limit, req.beforeDays);
    return res;
}

// Marks a notice as read. The notice can be about the timeline or the guest book.
ReadPlayerNoticeRes ReadPlayerNotice(RequestContext& context, const ReadPlayerNoticeReq& req) {
    PlayerNotice& notice = RequireNotice(context, req.noticeSeq);
    notice.noticeState = PlayerNotice::NoticeState::READ;
    notice.readTime = context.now.ToUnixMilliseconds();
    return {};
}

DeletePlayerNoticeRes DeletePlayerNotice(RequestContext& context, const DeletePlayerNoticeReq& req) {
    // The notice is only given a new state here. This handler doesn't take the record out.
    RequireNotice(context, req.noticeSeq).noticeState = PlayerNotice::NoticeState::DELETED;
    return {};
}

// The handlers are local to this file, so this object is the only way to them from outside. A new
// handler must be added here.
const Rules rules{
    WriteUserArticle,     WriteGameFeedArticle, GetArticleIds,        GetArticleIdsOfAuthor, GetArticleIdsByHashTag,
    GetRecommendHashTags, GetArticles,          GetArticle,           PreferArticle,         RemoveArticle,
    ReportArticle,        DiscardArticle,       GetLoveReaderIds,     GetLoveReaders,        GetSharingReaders,
    WriteComment,         GetComments,          LoveComment,          GetLoveCommentReaders, DeleteComment,
    ReportComment,        DiscardComment,       GetPlayerNoticeCount, GetPlayerNotices,      ReadPlayerNotice,
    DeletePlayerNotice};

}  // namespace

// Counts the new posts whose writers the player follows. LoginExtra sends the number at login.
// Counting doesn't call NoteReading, which GetArticleIds does for the first page.
int32_t CountNewArticles(RequestContext& context) {
    const Wall timeline = Timeline(context);
    return int32_t(std::ranges::count_if(timeline.ListNewIds(), [&](const Text& id) {
        return Follows(context, context.player.playerId, timeline.Get(id).writerId);
    }));
}
