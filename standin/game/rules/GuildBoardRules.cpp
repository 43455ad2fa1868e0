// The board of a guild. Only the guild's members can read it and write on it.
#include "core/settings/VtServerConstants.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/net/guild.h"
#include "generated/net/timeline.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/Chatter.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Posts.h"
#include "standin/game/people/UnreadPosts.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

using Preference = ReadingHistory::PreferenceType;

// Every post on the wall may be read, because the choice of the wall already limits the readers:
// Board opens only the wall of the guild that the player belongs to.
constexpr PostPolicy policy{.mayRead = [](const RequestContext&, const Post&) { return true; },
                            .noPost = Ref_CmdResult::NIMBO_NOTEXISTDATA,
                            .noComment = Ref_CmdResult::GUILD_BOARD_COMMENT_NOT_EXIST,
                            .notTheWriter = Ref_CmdResult::GUILD_BOARD_INVALID_USER,
                            .mostPosts = 500,
                            .mostComments = 300};

// The guild comes from the player's own membership and not from the request. Handlers that receive
// only a post's id therefore can't reach another guild's board, and a player without a guild is
// refused here.
Wall Board(RequestContext& context) {
    return Wall(context, "board " + RequireGuildMaster(context).Own<GuildHall>().guildId, policy);
}

// Compares the guild that the game names with the player's present guild. The id in the request
// serves for this check alone, so a game that still shows a former guild gets a refusal instead of
// the new guild's posts.
void RequireMember(RequestContext& context, const Text& guildId) {
    RefuseUnless(RequireGuildMaster(context).Own<GuildHall>().guildId == guildId,
                 Ref_CmdResult::GUILD_BOARD_INVALID_USER);
}

// The result is meant for one reader: preferenceType is the mark of the player who asks, and the
// counts are made with that player's context. It can't be reused for another member. The guild's
// id is that of the reader's guild, which fits because the posts come from Board.
GuildBoard Describe(RequestContext& context, const Post& post) {
    GuildBoard board;
    Sign(context, board, post.writerId);
    board.guildBoardId = post.id;
    board.guildId = RequireGuildMaster(context).Own<GuildHall>().guildId;
    board.authorId = post.writerId;
    board.content = post.content;
    board.loveCount = CountLoves(context, post);
    board.commentCount = CountComments(context, post);
    board.regTime = post.regTime;
    board.modTime = post.modTime;
    board.preferenceType = GetMark(post, context.player.playerId);
    board.commentYn = true;
    return board;
}

GetGuildBoardsRes GetGuildBoards(RequestContext& context, const GetGuildBoardsReq& req) {
    RequireMember(context, req.guildId);
    Wall board = Board(context);
    GetGuildBoardsRes res;
    res.guildBoards = board.ReadPage("board", req.offset, req.limit, Describe);
    // Only the first page counts as reading the board. Scrolling on, for example with offset 20,
    // leaves the note of the last reading as it is.
    if (req.offset == 0) board.NoteReading();
    return res;
}

WriteGuildBoardRes WriteGuildBoard(RequestContext& context, const WriteGuildBoardReq& req) {
    RequireMember(context, req.guildId);
    RequireWords(req.content, VtServerConstants::Get().TIMELINE_BODY_TEXT_MAX());
    WriteGuildBoardRes res;
    // If the game sends the same words again, it gets the earlier post back. This returns before
    // anything is written, so a repeated request causes no second post, goal step or push.
    if (const Post* before = Board(context).FindRepeated(req.content)) {
        res.guildBoard = Describe(context, *before);
        return res;
    }
    const Post& post = Board(context).Write(req.content, "board-");
    res.guildBoard = Describe(context, post);
    Note(context, Ref_StepType::WRITE_GUILD_BOARD);
    AwaitComments(context, PostSite::Board, post, ListGuildMembers(context));
    // The writer needs no push about their own post, and members with a block between them and the
    // writer get none either. The push has no content; the post itself is read through
    // GetGuildBoards.
    for (const Text& playerId : ListGuildMembers(context))
        if (playerId != context.player.playerId && !IsBlocked(context, playerId))
            context.PushOnline(playerId, Ref_PushData::NEW_GUILDBOARD_NOTICE);
    return res;
}

PreferGuildBoardRes PreferGuildBoard(RequestContext& context, const PreferGuildBoardReq& req) {
    // Taking back a love stores NONE in place of the earlier mark. Edit is used and not EditOwn,
    // since members mark the posts of others.
    Mark(context, Board(context).Edit(req.guildBoardId), req.addOrSubtract ? Preference::LOVE : Preference::NONE);
    return {};
}

RemoveGuildBoardRes RemoveGuildBoard(RequestContext& context, const RemoveGuildBoardReq& req) {
    // EditOwn is called only for its check that the player wrote the post. It has to come before
    // Remove, which doesn't ask who the writer is: the guest book's host uses it on the entries of
    // guests.
    Board(context).EditOwn(req.guildBoardId);
    Board(context).Remove(req.guildBoardId);
    RemoveGuildBoardRes res;
    res.removedGuildBoardId = req.guildBoardId;
    return res;
}

WriteGuildBoardCommentRes WriteComment(RequestContext& context, const WriteGuildBoardCommentReq& req) {
    RequireWords(req.content, VtServerConstants::Get().TIMELINE_REPLY_TEXT_MAX());
    WriteGuildBoardCommentRes res;
    // As with posts, a repeated comment is answered with the stored one, and AwaitAnswer isn't
    // called a second time.
    if (const auto before = Board(context).FindRepeatedComment(req.guildBoardId, req.content)) {
        res.comment = *before;
        return res;
    }
    res.comment = Board(context).WriteComment(req.guildBoardId, req.content);
    AwaitAnswer(context, PostSite::Board, Board(context).Get(req.guildBoardId));
    return res;
}

GetGuildBoardCommentsRes GetComments(RequestContext& context, const GetGuildBoardCommentsReq& req) {
    GetGuildBoardCommentsRes res;
    res.comments = Board(context).ReadComments(req.guildBoardId, req.offset, req.limit);
    // The count covers the whole post and not just the page that was asked for, so the game can
    // tell whether more comments follow.
    res.commentCount = CountComments(context, Board(context).Get(req.guildBoardId));
    return res;
}

LoveGuildBoardCommentRes LoveComment(RequestContext& context, const LoveGuildBoardCommentReq& req) {
    // The comment is found by its post and its number together. As with posts, withdrawing a love
    // sets the mark to NONE.
    Mark(context, Board(context).EditComment(req.guildBoardId, req.commentNo),
         req.loveOrNot ? Preference::LOVE : Preference::NONE);
    return {};
}

DeleteGuildBoardCommentRes DeleteComment(RequestContext& context, const DeleteGuildBoardCommentReq& req) {
    Board(context).RemoveComment(req.guildBoardId, req.commentNo);
    return {};
}

// The handlers are local to this file and reach the server only through this list, so a new
// handler has to be added here.
const Rules rules{GetGuildBoards, WriteGuildBoard, PreferGuildBoard, RemoveGuildBoard,
                  WriteComment,   GetComments,     LoveComment,      DeleteComment};

}  // namespace

// Also works for players without a guild. Board refuses them, and that refusal becomes a count of
// 0 here instead of failing the caller's whole request. Other exceptions still pass through.
int32_t CountNewBoards(RequestContext& context) {
    try {
        return int32_t(Board(context).ListNewIds().size());
    } catch (const Refusal&) {
        return 0;  // no guild
    }
}
