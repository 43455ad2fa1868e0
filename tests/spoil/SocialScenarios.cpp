// Requests that no script in tests/tours sends: for guest books, dishes and the timeline.
#include "core/tasks/VtTask.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/social/food/VtRequestFood.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "game/timeline/comments/VtRequestComment.h"
#include "game/timeline/feed/VtRequestTimeline.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "spoil/ShortScenario.h"
#include "spoil/Spoiler.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/StandInGameServer.h"

namespace {

// The entry is written on the server in a neighbour's name, because the requests below concern
// what others have left for the player. It happens before the first Do, which launches the game if
// needed.
void GuestBooks(Spoiler& spoiler) {
    GuestBook entry;
    spoiler.ChangePlayer([&](RequestContext& context) {
        WriteGuestBookReq req;
        req.hostId = context.player.playerId;
        req.type = "GENERAL";
        req.content = R"({"content":"Hello"})";
        entry = *context.server.Act(GetNeighbours()[0], req).guestBook;
    });
    spoiler.Do([] { VtTask::Request(VtRequest::GetGuestBook_UnreadCount()); });
    // The lambda copies the entry, so it must be made after ChangePlayer has filled it in.
    spoiler.Do([entry] { VtTask::Request(VtRequest::DiscardGuestBook(entry)); });
}

void Dishes(Spoiler& spoiler) {
    static constexpr int32_t Bread = 4401;
    // These are static so that the lambdas can use them without capturing them.
    static constexpr int64_t Loaf = 990'001, EmptyPlate = 990'002;
    spoiler.ChangePlayer([](RequestContext& context) {
        for (const int64_t key : {Loaf, EmptyPlate}) {
            UserFieldObject& dish = context.player.fields->velmoraFieldObjects.emplace_back();
            dish.zoneSeq = 1;
            dish.id = key;
            dish.itemId = Bread;
            // The two dishes stand on different tiles, 21/21 and 18/18.
            dish.posX = dish.posY = key == Loaf ? 21 : 18;
            // The loaf gets the full number of portions from the item data, and the other dish
            // gets 0. So one dish can still be eaten and locked, and the other is only a plate to
            // put away.
            dish.remainedCount = key == Loaf ? DBC_ItemData::GetData(Bread, true)->EatableCnt : 0;
        }
    });
    spoiler.Do([] { VtRequest::Do_GetFoodInfos(0, false, 0); });
    spoiler.Do([] {
        const SetPasswordFoodObject lock{.fieldObjectId = Loaf, .passwordColor = 1, .password = {1, 2, 3, 4}};
        VtTask::Request(VtRequest::SetFoodPassword({lock}));
    });
    spoiler.Do([] {
        // The client's object is looked up inside the step, because it exists only after the game
        // has loaded the player's field. A repeated step looks it up again.
        VtRequest::Do_PutAwayPlate(CDUser::Mine()->Home->GetFieldObjectByFieldObjectUniqueKey(EmptyPlate), true);
    });
}

// Counts and deletes the notices about a post on which a neighbour has commented.
void Notices(Spoiler& spoiler) {
    Text articleId;
    spoiler.ChangePlayer([&](RequestContext& context) {
        WriteUserArticleReq post;
        post.content = "Hello";
        // The server chooses the id, so the post has to be written before the comment that refers
        // to it. The steps below copy the id for the same reason.
        articleId = context.server.Act(context.player.playerId, post).article->articleId;
        WriteCommentReq comment;
        comment.articleId = articleId;
        comment.content = "Hello";
        // A neighbour comments, not the player, so that there is a notice to count and to delete.
        context.server.Act(GetNeighbours()[0], comment);
    });
    spoiler.Do([] { VtTask::Request(VtRequest::_Timeline_GetPlayerNoticeCount()); });
    spoiler.Do([articleId] { VtTask::Request(VtRequest::_Timeline_DeletePlayerNotice(1, articleId)); });
    spoiler.Do([articleId] { VtTask::Request(VtRequest::_Timeline_GetLoveReaderIds(articleId)); });
}

// The constructor of each element registers the scenario under its test name.
const ShortScenario scenarios[] = {
    {"notices", {"GetPlayerNoticeCount", "DeletePlayerNotice", "GetLoveReaderIds"}, Notices},
    {"guest_books", {"GetUnreadCount", "DiscardGuestBook"}, GuestBooks},
    {"dishes", {"GetFoodInfos", "SetFoodPassword", "PutAwayEmptyPlate"}, Dishes},
};

}  // namespace
