// Functions for visits to other homes. They start a visit, load lists of visitors, and collect hearts.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/scene/Routine.h"

class ListPage;
class VtDisplayResultInfo;
class VtPlacementObject;

namespace VtRequest {

// The player can't take a heart while one of the locks is true.
inline bool User_Visit_Lock = false;         // a visit is being requested; also blocks eating a host's dishes
inline bool Harvest_Heart_Lock = false;      // a heart is being requested
inline int32_t Heart_Or_Food_Req_Count = 0;  // pending requests

// Resets User_Visit_Lock, Harvest_Heart_Lock and Heart_Or_Food_Req_Count before a login.
void InitValue();

// Visits another player's home. If the player is in the square or the guild hall, the player leaves this field first.
// If openGuestBook is true, the host's guest book opens on arrival.
void UserVisit(const std::string& visitUserId, bool openGuestBook = false);
// The routine that UserVisit queues.
Routine _User_Visit(std::string visitUserId, bool openGuestBook);
// Opens the window for writing in the guest book of the visited home.
Routine OpenGuestBookWrite();
// Waits for one frame. For use as the last task when a visited home is loaded.
Routine _Loading_UserVisit_End();

// Load a page of visitors, the newest first. _GetFriendRoomVisitHistory loads another player's visitors. The other
// functions load the player's own visitors: _GetTavrinVisitHistory for the profile, and _GetVisitHistoryReq for the HUD
// of a visit.
Routine _GetTavrinVisitHistory(ListPage page, int32_t limit);
Routine _GetFriendRoomVisitHistory(std::string playerId, ListPage page, int32_t limit);
Routine _GetVisitHistoryReq(ListPage page);

// Asks for the heart over an object in a friend's home. False when nothing is sent.
bool Do_Visiting_Heart(VtPlacementObject& placementObject);
// Called when a new day has begun: hearts and dishes are available everywhere again.
void RenewHearts();
// Counts a request for a heart or food until its reward has been shown. The next visit waits until the count is 0.
struct HeartOrFoodCount {
    HeartOrFoodCount() { ++Heart_Or_Food_Req_Count; }
    ~HeartOrFoodCount() { --Heart_Or_Food_Req_Count; }
    HeartOrFoodCount(const HeartOrFoodCount&) = delete;
};

// Records a request for an object's heart or food. Returns false if this object has already been recorded during the
// visit.
bool AddRequestUniqueKey(int64_t uniqueKey);
bool IsHaveRequestUniqueKey(int64_t uniqueKey);
// Lets the player request an object's heart or food again. If uniqueKey is 0, this applies to all objects.
void ClearRequestUniqueKey(int64_t uniqueKey);

// AddDisplayResultInfo stores the rewards that the player got from an object. PlayDisplayResultIno shows these rewards,
// and returns false if there are none. ClearDisplayResultInfo deletes the stored rewards of all objects.
void AddDisplayResultInfo(int64_t uniqueKey, std::shared_ptr<VtDisplayResultInfo> info);
bool PlayDisplayResultIno(int64_t uniqueKey, bool isFieldWorldPos, const glm::vec3& worldPos);
void ClearDisplayResultInfo();

}  // namespace VtRequest
