// The handler of a reply about a post or a comment. Its writer may have deleted it while it was on the player's screen:
// then it leaves that, too, and a message says why. For source files only.
#pragma once

#include "data/text/VtString.h"
#include "game/server/OnSuccess.h"
#include "game/timeline/feed/ArticlePlace.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/timeline.h"

// `subject` is the post's id, or the comment.
template <class Subject, class RES, class... Params, class... Extra>
VtNimboEvent<RES> OnSuccessOrGone(const ArticlePlace& place, Subject subject,
                                  void (*apply)(CDUser&, const RES&, Params...), Extra... extra) {
    return [&place, subject, handler = VtRequest::OnSuccess(apply, extra...)](Ref_CmdResult cmdResult, RES& res) {
        if (cmdResult != Ref_CmdResult::NIMBO_NOTEXISTDATA && cmdResult != Ref_CmdResult::GUILD_BOARD_COMMENT_NOT_EXIST)
            return handler.call(cmdResult, &res, nullptr);
        if constexpr (std::is_same_v<Subject, Comment>)
            place.ForgetComment(subject);
        else
            place.ForgetArticle(subject);
        VtString::MsgBox(cmdResult);
        return eCommonResponse::PassThrough;
    };
}
