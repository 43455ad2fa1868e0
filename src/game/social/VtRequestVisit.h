// What the heart and food requests of visits share: which objects one is on its way for, and what is to fly up from an
// object once it is answered. Both go by the object's unique key.
#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/scene/Routine.h"

class VtDisplayResultInfo;

namespace VtRequest {

// While one of these is set, no heart can be taken: a visit is loading, a harvest is going on.
inline bool User_Visit_Lock = false;
inline bool Harvest_Heart_Lock = false;
inline int32_t Heart_Or_Food_Req_Count = 0;  // on their way

// Forgets these three before a login.
void InitValue();

// Visits another player's home.
Routine _User_Visit(std::string visitUserId, bool openGuestBook);

// Notes an object whose request begins. False when one is on its way already: then nothing is to be sent.
bool AddRequestUniqueKey(int64_t uniqueKey);
bool IsHaveRequestUniqueKey(int64_t uniqueKey);
// 0 forgets them all.
void ClearRequestUniqueKey(int64_t uniqueKey);

// Keeps what an object will show, in place of what it had. It can be played more than once, until a new visit begins.
void AddDisplayResultInfo(int64_t uniqueKey, std::shared_ptr<VtDisplayResultInfo> info);
bool PlayDisplayResultIno(int64_t uniqueKey, bool isFieldWorldPos, const glm::vec3& worldPos);
void ClearDisplayResultInfo();

}  // namespace VtRequest
