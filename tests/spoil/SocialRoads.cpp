// Requests about guest books that no tour sends.
#include "core/tasks/VtTask.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "script/ScriptedGame.h"
#include "spoil/ShortRoad.h"
#include "spoil/Spoiler.h"
#include "standin/game/Neighbours.h"
#include "standin/game/StandInGameServer.h"

namespace {

// A neighbour writes the entry directly on the server, so the player has something unread to count
// and to discard. This must come first, because the last step needs the entry that the server
// returned.
void GuestBooks(Spoiler& road) {
    GuestBook entry;
    road.ChangePlayer([&](Visit& visit) {
        WriteGuestBookReq req;
        req.hostId = visit.player.playerId;
        req.type = "GENERAL";
        req.content = R"({"content":"Hello"})";
        entry = *visit.server.Act(GetNeighbours()[0], req).guestBook;
    });
    road.Do([] { VtTask::Request(VtRequest::GetGuestBook_UnreadCount()); });
    // The entry is copied into the step, which a trial may run twice.
    road.Do([entry] { VtTask::Request(VtRequest::DiscardGuestBook(entry)); });
}

const ShortRoad road{"guest_books", {"GetUnreadCount", "DiscardGuestBook"}, GuestBooks};

}  // namespace
