// The timeline: posts of players and neighbours with their comments, the operators' news on top, and the notices about
// what others did with them.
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

struct NewsRecord {
    List<Text> hiddenIds;
    RECORD_TYPE(NewsRecord)
};

}  // namespace
DESCRIBE(NewsRecord, void, FIELD(hiddenIds))

namespace {

using Preference = ReadingHistory::PreferenceType;

constexpr size_t longestValue = 16'000, mostAsked = 200;  // bytes, articles
constexpr std::string_view newsPrefix = "news-";
constexpr int32_t postwoman = 3;

bool MayRead(const Visit& visit, const Post& post) {
    const Text& me = visit.player.playerId;
    if (post.writerId == me || post.openLevel == Article::OPEN_LEVEL_PUBLIC) return true;
    return post.openLevel == Article::OPEN_LEVEL_FOLLOWER ? Follows(visit, me, post.writerId)
                                                          : AreFriends(visit, me, post.writerId);
}

constexpr PostPolicy policy{.mayRead = MayRead,
                            .noPost = Ref_CmdResult::NIMBO_NOTEXISTDATA,
                            .noComment = Ref_CmdResult::NIMBO_NOTEXISTDATA,
                            .notTheWriter = Ref_CmdResult::NIMBO_INVALIDPARAMETER,
                            .mostPosts = 1000,
                            .mostComments = 300};

Wall Timeline(Visit& visit) { return Wall(visit, "timeline", policy); }

bool IsShare(const Post& post) { return post.feed && post.feed->type == int32_t(Ref_GameFeed::SHARE); }

Posts::Ids ListSharers(const Visit& visit, const Text& articleId) {
    Posts::Ids ids;
    for (const Post& post : std::views::reverse(visit.server.posts.At("timeline").posts))
        if (IsShare(post) && post.feed->value1 == articleId && !IsBlocked(visit, post.writerId))
            ids.push_back(post.writerId);
    return ids;
}

Article Describe(const Visit& visit, const Post& post) {
    BriefPlayer writer;
    Sign(visit, writer, post.writerId);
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
    article.loveCount = CountLoves(visit, post);
    article.commentCount = CountComments(visit, post);
    article.shareCount = int32_t(ListSharers(visit, post.id).size());
    article.openLevel = post.openLevel;
    article.canComment = article.canLove = true;
    article.imageUrl = post.imageUrl;
    article.preferenceType = GetMark(post, visit.player.playerId);
    article.gameFeed = post.feed;
    return article;
}

Text NewsId(const DBC_FriendScript& row) { return Format("{0}{1}", newsPrefix, row.FsId); }

// News with a banner, and the picture that it opens.
constexpr struct {
    int32_t newsId;
    const char *banner, *picture;
} posters[] = {{1202, "view_party.png", "view_evening.png"}};

// The operators' words are the same for everybody, and nobody answers them. The player can only hide them.
std::optional<Article> FindNews(const Visit& visit, const Text& id) {
    if (visit.player.Own<NewsRecord>().hiddenIds.Contains(id)) return std::nullopt;
    for (const Row<DBC_FriendScript> row : ListWords(Type_FriendScriptType::FSNEWS)) {
        if (NewsId(*row) != id) continue;
        Article news;
        news.articleId = id;
        news.type = Article::Type::ADMIN_TEXT;
        news.content = news.adminBody = row->GetFsDesc();
        news.npcId = postwoman;
        for (const auto& [newsId, banner, picture] : posters) {
            if (newsId != row->FsId) continue;
            news.type = Article::Type::ADMIN_IMAGE;
            news.imageUrl = banner;
            news.adminBodyImageUrl = picture;
        }
        news.regTime = news.modTime = StartOfDay(visit.now);
        return news;
    }
    return std::nullopt;
}

List<Text> ListFollowers(const Text& writerId) {
    List<Text> ids = List<Text>::Empty();
    for (const Text& neighbourId : ListBusyNeighbours())
        if (FollowsByNature(neighbourId, writerId)) ids.push_back(neighbourId);
    return ids;
}

Post& WritePost(Visit& visit, const Text& content, int32_t openLevel) {
    Require(openLevel >= Article::OPEN_LEVEL_PUBLIC && openLevel <= Article::OPEN_LEVEL_FRIEND);
    Post& post = Timeline(visit).Write(content);
    post.openLevel = openLevel;
    AwaitComments(visit, PostSite::Timeline, post, ListFollowers(post.writerId));
    for (const auto& [playerId, player] : visit.players.All())
        if (player.info && !IsMadeUp(playerId) && Follows(visit, playerId, visit.player.playerId) &&
            MayRead(visit.For(visit.players.Get(playerId)), post))
            visit.PushOnline(playerId, Ref_PushData::TIMELINE_NEW_NOTICE);
    return post;
}

WriteUserArticleRes WriteUserArticle(Visit& visit, const WriteUserArticleReq& req) {
    RequireWords(req.content, VtServerConstants::Get().TIMELINE_BODY_TEXT_MAX());
    WriteUserArticleRes res;
    const Post* before = Timeline(visit).FindRepeated(req.content);
    if (before && !before->feed && before->openLevel == req.openLevel) {
        res.article = Describe(visit, *before);
        return res;
    }
    res.article = Describe(visit, WritePost(visit, req.content, req.openLevel));
    Note(visit, Ref_StepType::WRITE_TIMELINE);
    return res;
}

// Checks a post about the game. Its picture must have been uploaded, and a post that it shares must still be readable.
void CheckFeed(Visit& visit, const WriteGameFeedArticleReq& req) {
    if (!req.content.empty()) RequireText(req.content, size_t(VtServerConstants::Get().TIMELINE_BODY_TEXT_MAX()));
    Require(req.gameFeedValue1.size() <= longestValue && req.gameFeedValue2.size() <= longestValue &&
            req.gameFeedTags.size() <= longestValue);
    Require(req.imageUrl.empty() ||
            (StandInImageServer::IsFileName(req.imageUrl) && visit.server.images.Has(req.imageUrl)));
    if (req.gameFeedType == int32_t(Ref_GameFeed::SHARE)) Require(!IsShare(Timeline(visit).Get(req.gameFeedValue1)));
}

WriteGameFeedArticleRes WriteGameFeedArticle(Visit& visit, const WriteGameFeedArticleReq& req) {
    const Row<DBC_GameFeed> row = DBC_GameFeed::GetData(req.gameFeedType, false);
    Require(row != nullptr);
    CheckFeed(visit, req);
    if (row->SharePriceValue > 0) Charge(*InfoOf(visit).gameData, row->SharePriceType, row->SharePriceValue);
    Post& post = WritePost(visit, req.content, req.openLevel);
    post.kind = int32_t(Article::Type::GAME_FEED);
    post.imageUrl = req.imageUrl;
    GameFeed& feed = post.feed.Make();
    feed.type = req.gameFeedType;
    feed.value1 = req.gameFeedValue1;
    feed.value2 = req.gameFeedValue2;
    feed.tags = req.gameFeedTags;
    if (!IsShare(post)) AwaitShare(visit, post, ListFollowers(post.writerId));
    Note(visit, Ref_StepType::WRITE_TIMELINE_GAMEFEED, req.gameFeedType);
    WriteGameFeedArticleRes res;
    res.article = Describe(visit, post);
    res.sharePriceType = int32_t(row->SharePriceType);
    res.sharePriceValue = row->SharePriceValue;
    return res;
}

GetArticleIdsRes GetArticleIds(Visit& visit, const GetArticleIdsReq& req) {
    GetArticleIdsRes res;
    res.articleIds = Timeline(visit).TurnTo("timeline", req.offset, req.limit, [](const Post&) { return true; });
    res.noticeIds = List<Text>::Empty();
    if (req.offset > 0) return res;
    Timeline(visit).NoteReading();
    for (const Row<DBC_FriendScript> row : ListWords(Type_FriendScriptType::FSNEWS))
        if (FindNews(visit, NewsId(*row))) res.noticeIds.push_back(NewsId(*row));
    return res;
}

GetArticleIdsOfAuthorRes GetArticleIdsOfAuthor(Visit& visit, const GetArticleIdsOfAuthorReq& req) {
    GetArticleIdsOfAuthorRes res;
    res.articleIds = Timeline(visit).TurnTo("by " + req.authorId, req.offset, req.limit,
                                            [&](const Post& post) { return post.writerId == req.authorId; });
    return res;
}

std::vector<std::string_view> ListTags(const Post& post) {
    std::vector<std::string_view> tags;
    if (!post.feed) return tags;
    for (const auto tag : std::views::split(std::string_view(post.feed->tags), ','))
        if (const std::string_view text(tag.begin(), tag.end()); !text.empty()) tags.push_back(text);
    return tags;
}

GetArticleIdsByHashTagRes GetArticleIdsByHashTag(Visit& visit, const GetArticleIdsByHashTagReq& req) {
    const auto hasTag = [key = HashTags::GetKey(req.hashTag)](const Post& post) {
        return std::ranges::count(ListTags(post), key, HashTags::GetKey) > 0;
    };
    GetArticleIdsByHashTagRes res;
    res.articleIds = Timeline(visit).TurnTo("tag " + req.hashTag, req.offset, req.limit, hasTag);
    return res;
}

// The most frequent tags first, each spelled as in the latest post.
GetRecommendHashTagsRes GetRecommendHashTags(Visit& visit, const GetRecommendHashTagsReq&) {
    using Tag = std::pair<std::string_view, int>;
    std::map<std::string, Tag> counted;
    const Wall timeline = Timeline(visit);
    for (const Text& id : timeline.ListIds([](const Post& post) { return !post.feed.IsNone(); }))
        for (const std::string_view tag : ListTags(*timeline.Find(id)))
            ++counted.try_emplace(HashTags::GetKey(tag), tag, 0).first->second.second;
    std::vector<Tag> tags;
    for (const auto& [key, tag] : counted) tags.push_back(tag);
    std::ranges::stable_sort(tags, std::greater(), &Tag::second);
    GetRecommendHashTagsRes res;
    res.hashTags = List<Text>::Empty();
    for (const auto& [tag, count] : tags | std::views::take(VtServerConstants::Get().TIMELINE_HOT_HASHTAG_COUNT()))
        res.hashTags.push_back(std::string(tag));
    return res;
}

// Leaves out articles that have been deleted or that the player has hidden.
GetArticlesRes GetArticles(Visit& visit, const GetArticlesReq& req) {
    Require(req.articleIds.size() <= mostAsked);
    GetArticlesRes res;
    res.articles = List<Article>::Empty();
    for (const Text& id : req.articleIds)
        if (const std::optional<Article> news = FindNews(visit, id))
            res.articles.push_back(*news);
        else if (const Post* post = Timeline(visit).Find(id))
            res.articles.push_back(Describe(visit, *post));
    return res;
}

GetArticleRes GetArticle(Visit& visit, const GetArticleReq& req) {
    GetArticleRes res;
    if (const std::optional<Article> news = FindNews(visit, req.articleId))
        res.article = *news;
    else if (const Post* post = Timeline(visit).Find(req.articleId))
        res.article = Describe(visit, *post);
    return res;
}

PreferArticleRes PreferArticle(Visit& visit, const PreferArticleReq& req) {
    Post& post = Timeline(visit).Edit(req.articleId);
    const bool isNew = req.addOrSubtract && GetMark(post, visit.player.playerId) != Preference::LOVE;
    Mark(visit, post, req.addOrSubtract ? Preference::LOVE : Preference::NONE);
    if (isNew) AddNotice(visit, post.writerId, NoticeGroup::TIMELINE, NoticeType::LOVE_ARTICLE, post.id);
    return {};
}

RemoveArticleRes RemoveArticle(Visit& visit, const RemoveArticleReq& req) {
    Timeline(visit).EditOwn(req.articleId);
    Timeline(visit).Remove(req.articleId);
    RemoveArticleRes res;
    res.removedArticleId = req.articleId;
    return res;
}

ReportArticleRes ReportArticle(Visit& visit, const ReportArticleReq& req) {
    Mark(visit, Timeline(visit).Edit(req.articleId), Preference::REPORT);
    return {};
}

DiscardArticleRes DiscardArticle(Visit& visit, const DiscardArticleReq& req) {
    if (FindNews(visit, req.articleId)) {
        visit.player.Own<NewsRecord>().hiddenIds.push_back(req.articleId);
        return {};
    }
    Mark(visit, Timeline(visit).Edit(req.articleId), Preference::DISCARD);
    return {};
}

GetLoveReaderIdsRes GetLoveReaderIds(Visit& visit, const GetLoveReaderIdsReq& req) {
    GetLoveReaderIdsRes res;
    res.playerIds = List<Text>::Empty();
    for (const auto& [playerId, mark] : Timeline(visit).Get(req.articeId).marks)
        if (mark == int32_t(Preference::LOVE)) res.playerIds.push_back(playerId);
    return res;
}

GetLoveReadersRes GetLoveReaders(Visit& visit, const GetLoveReadersReq& req) {
    const Post& post = Timeline(visit).Get(req.articeId);
    GetLoveReadersRes res;
    res.players = ListLovers(visit, post.id, post, req.offset, req.limit);
    res.loveCount = CountLoves(visit, post);
    return res;
}

GetSharingReadersRes GetSharingReaders(Visit& visit, const GetSharingReadersReq& req) {
    const Text& id = Timeline(visit).Get(req.articeId).id;
    const auto list = [&] { return ListSharers(visit, id); };
    GetSharingReadersRes res;
    res.players = List<BriefPlayer>::Empty();
    for (const Text& playerId :
         visit.server.posts.TurnTo(visit.player.playerId, "sharers " + id, req.offset, req.limit, list))
        Sign(visit, res.players.emplace_back(), playerId);
    res.sharingCount = int32_t(ListSharers(visit, id).size());
    return res;
}

WriteCommentRes WriteComment(Visit& visit, const WriteCommentReq& req) {
    RequireWords(req.content, VtServerConstants::Get().TIMELINE_REPLY_TEXT_MAX());
    WriteCommentRes res;
    if (const auto before = Timeline(visit).FindRepeatedComment(req.articleId, req.content)) {
        res.comment = *before;
        return res;
    }
    res.comment = Timeline(visit).WriteComment(req.articleId, req.content);
    const Post& post = Timeline(visit).Get(req.articleId);
    AddNotice(visit, post.writerId, NoticeGroup::TIMELINE, NoticeType::COMMENT, post.id);
    std::set<Text> others{post.writerId};
    for (const PostComment& comment : post.comments)
        if (others.insert(comment.writerId).second)
            AddNotice(visit, comment.writerId, NoticeGroup::TIMELINE, NoticeType::COMMENT_REPLY, post.id);
    AwaitAnswer(visit, PostSite::Timeline, post);
    return res;
}

GetCommentsRes GetComments(Visit& visit, const GetCommentsReq& req) {
    GetCommentsRes res;
    res.comments = List<Comment>::Empty();
    if (FindNews(visit, req.articleId)) return res;
    res.comments = Timeline(visit).ReadComments(req.articleId, req.offset, req.limit);
    res.commentCount = CountComments(visit, Timeline(visit).Get(req.articleId));
    return res;
}

LoveCommentRes LoveComment(Visit& visit, const LoveCommentReq& req) {
    PostComment& comment = Timeline(visit).EditComment(req.articleId, req.commentNo);
    const bool isNew = req.loveOrNot && GetMark(comment, visit.player.playerId) != Preference::LOVE;
    Mark(visit, comment, req.loveOrNot ? Preference::LOVE : Preference::NONE);
    if (isNew) AddNotice(visit, comment.writerId, NoticeGroup::TIMELINE, NoticeType::LOVE_COMMENT, req.articleId);
    return {};
}

GetLoveCommentReadersRes GetLoveCommentReaders(Visit& visit, const GetLoveCommentReadersReq& req) {
    const PostComment& comment = Timeline(visit).GetComment(req.articeId, req.commentNo);
    GetLoveCommentReadersRes res;
    res.players = ListLovers(visit, Format("{0} {1}", req.articeId, req.commentNo), comment, req.offset, req.limit);
    res.loveCount = CountLoves(visit, comment);
    return res;
}

DeleteCommentRes DeleteComment(Visit& visit, const DeleteCommentReq& req) {
    Timeline(visit).RemoveComment(req.articleId, req.commentNo);
    return {};
}

ReportCommentRes ReportComment(Visit& visit, const ReportCommentReq& req) {
    Mark(visit, Timeline(visit).EditComment(req.articleId, req.commentNo), Preference::REPORT);
    return {};
}

DiscardCommentReq::Reply DiscardComment(Visit& visit, const DiscardCommentReq& req) {
    Mark(visit, Timeline(visit).EditComment(req.articleId, req.commentNo), Preference::DISCARD);
    return {};
}

GetPlayerNoticeCountRes GetPlayerNoticeCount(Visit& visit, const GetPlayerNoticeCountReq&) {
    GetPlayerNoticeCountRes res;
    res.playerNoticeCount = CountNewNotices(visit, NoticeGroup::TIMELINE);
    return res;
}

GetPlayerNoticesRes GetPlayerNotices(Visit& visit, const GetPlayerNoticesReq& req) {
    GetPlayerNoticesRes res;
    res.playerNotices = ReadNotices(visit, NoticeGroup::TIMELINE, req.offset, req.limit, req.beforeDays);
    return res;
}

// Marks any notice as read, also one of the guest book.
ReadPlayerNoticeRes ReadPlayerNotice(Visit& visit, const ReadPlayerNoticeReq& req) {
    PlayerNotice& notice = RequireNotice(visit, req.noticeSeq);
    notice.noticeState = PlayerNotice::NoticeState::READ;
    notice.readTime = visit.now.ToUnixMilliseconds();
    return {};
}

DeletePlayerNoticeRes DeletePlayerNotice(Visit& visit, const DeletePlayerNoticeReq& req) {
    RequireNotice(visit, req.noticeSeq).noticeState = PlayerNotice::NoticeState::DELETED;
    return {};
}

const Rules rules{
    WriteUserArticle,     WriteGameFeedArticle, GetArticleIds,        GetArticleIdsOfAuthor, GetArticleIdsByHashTag,
    GetRecommendHashTags, GetArticles,          GetArticle,           PreferArticle,         RemoveArticle,
    ReportArticle,        DiscardArticle,       GetLoveReaderIds,     GetLoveReaders,        GetSharingReaders,
    WriteComment,         GetComments,          LoveComment,          GetLoveCommentReaders, DeleteComment,
    ReportComment,        DiscardComment,       GetPlayerNoticeCount, GetPlayerNotices,      ReadPlayerNotice,
    DeletePlayerNotice};

}  // namespace

int32_t CountNewArticles(Visit& visit) {
    const Wall timeline = Timeline(visit);
    return int32_t(std::ranges::count_if(timeline.ListNewIds(), [&](const Text& id) {
        return Follows(visit, visit.player.playerId, timeline.Get(id).writerId);
    }));
}
