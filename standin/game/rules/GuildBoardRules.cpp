// The board of a guild. Its members alone read it and write on it.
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

constexpr PostPolicy policy{.mayRead = [](const Visit&, const Post&) { return true; },
                            .noPost = Ref_CmdResult::NIMBO_NOTEXISTDATA,
                            .noComment = Ref_CmdResult::GUILD_BOARD_COMMENT_NOT_EXIST,
                            .notTheWriter = Ref_CmdResult::GUILD_BOARD_INVALID_USER,
                            .mostPosts = 500,
                            .mostComments = 300};

Wall Board(Visit& visit) { return Wall(visit, "board " + RequireGuildMaster(visit).Own<GuildHall>().guildId, policy); }

void RequireMember(Visit& visit, const Text& guildId) {
    RefuseUnless(RequireGuildMaster(visit).Own<GuildHall>().guildId == guildId,
                 Ref_CmdResult::GUILD_BOARD_INVALID_USER);
}

GuildBoard Describe(Visit& visit, const Post& post) {
    GuildBoard board;
    Sign(visit, board, post.writerId);
    board.guildBoardId = post.id;
    board.guildId = RequireGuildMaster(visit).Own<GuildHall>().guildId;
    board.authorId = post.writerId;
    board.content = post.content;
    board.loveCount = CountLoves(visit, post);
    board.commentCount = CountComments(visit, post);
    board.regTime = post.regTime;
    board.modTime = post.modTime;
    board.preferenceType = GetMark(post, visit.player.playerId);
    board.commentYn = true;
    return board;
}

GetGuildBoardsRes GetGuildBoards(Visit& visit, const GetGuildBoardsReq& req) {
    RequireMember(visit, req.guildId);
    Wall board = Board(visit);
    GetGuildBoardsRes res;
    res.guildBoards = board.ReadPage("board", req.offset, req.limit, Describe);
    if (req.offset == 0) board.NoteReading();
    return res;
}

WriteGuildBoardRes WriteGuildBoard(Visit& visit, const WriteGuildBoardReq& req) {
    RequireMember(visit, req.guildId);
    RequireWords(req.content, VtServerConstants::Get().TIMELINE_BODY_TEXT_MAX());
    WriteGuildBoardRes res;
    if (const Post* before = Board(visit).FindRepeated(req.content)) {
        res.guildBoard = Describe(visit, *before);
        return res;
    }
    const Post& post = Board(visit).Write(req.content, "board-");
    res.guildBoard = Describe(visit, post);
    Note(visit, Ref_StepType::WRITE_GUILD_BOARD);
    AwaitComments(visit, PostSite::Board, post, ListGuildMembers(visit));
    for (const Text& playerId : ListGuildMembers(visit))
        if (playerId != visit.player.playerId && !IsBlocked(visit, playerId))
            visit.PushOnline(playerId, Ref_PushData::NEW_GUILDBOARD_NOTICE);
    return res;
}

PreferGuildBoardRes PreferGuildBoard(Visit& visit, const PreferGuildBoardReq& req) {
    Mark(visit, Board(visit).Edit(req.guildBoardId), req.addOrSubtract ? Preference::LOVE : Preference::NONE);
    return {};
}

RemoveGuildBoardRes RemoveGuildBoard(Visit& visit, const RemoveGuildBoardReq& req) {
    Board(visit).EditOwn(req.guildBoardId);
    Board(visit).Remove(req.guildBoardId);
    RemoveGuildBoardRes res;
    res.removedGuildBoardId = req.guildBoardId;
    return res;
}

WriteGuildBoardCommentRes WriteComment(Visit& visit, const WriteGuildBoardCommentReq& req) {
    RequireWords(req.content, VtServerConstants::Get().TIMELINE_REPLY_TEXT_MAX());
    WriteGuildBoardCommentRes res;
    if (const auto before = Board(visit).FindRepeatedComment(req.guildBoardId, req.content)) {
        res.comment = *before;
        return res;
    }
    res.comment = Board(visit).WriteComment(req.guildBoardId, req.content);
    AwaitAnswer(visit, PostSite::Board, Board(visit).Get(req.guildBoardId));
    return res;
}

GetGuildBoardCommentsRes GetComments(Visit& visit, const GetGuildBoardCommentsReq& req) {
    GetGuildBoardCommentsRes res;
    res.comments = Board(visit).ReadComments(req.guildBoardId, req.offset, req.limit);
    res.commentCount = CountComments(visit, Board(visit).Get(req.guildBoardId));
    return res;
}

LoveGuildBoardCommentRes LoveComment(Visit& visit, const LoveGuildBoardCommentReq& req) {
    Mark(visit, Board(visit).EditComment(req.guildBoardId, req.commentNo),
         req.loveOrNot ? Preference::LOVE : Preference::NONE);
    return {};
}

DeleteGuildBoardCommentRes DeleteComment(Visit& visit, const DeleteGuildBoardCommentReq& req) {
    Board(visit).RemoveComment(req.guildBoardId, req.commentNo);
    return {};
}

const Rules rules{GetGuildBoards, WriteGuildBoard, PreferGuildBoard, RemoveGuildBoard,
                  WriteComment,   GetComments,     LoveComment,      DeleteComment};

}  // namespace

int32_t CountNewBoards(Visit& visit) {
    try {
        return int32_t(Board(visit).ListNewIds().size());
    } catch (const Refusal&) {
        return 0;  // no guild
    }
}
