#include "game/social/visit/VtRequestVisit.h"

#include "game/NotBuilt.h"
#include "game/server/VtDisplayResultInfo.h"

namespace {

std::vector<int64_t> RequestHeartNFoodUniqueKeyList;
std::map<int64_t, std::shared_ptr<VtDisplayResultInfo>> DisplayResultInfoDic;

}  // namespace

void VtRequest::InitValue() {
    Heart_Or_Food_Req_Count = 0;
    User_Visit_Lock = Harvest_Heart_Lock = false;
}

void VtRequest::UserVisit(const std::string& visitUserId, bool openGuestBook) { NotBuilt(); }

void VtRequest::QueueUserVisit(const std::string& visitUserId) { NotBuilt(); }

Routine VtRequest::_GetTavrinVisitHistory(int32_t offset, int32_t limit) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_GetFriendRoomVisitHistory(std::string playerId, int32_t offset, int32_t limit) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_GetVisitHistoryReq(int32_t offest) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_User_Visit(std::string visitUserId, bool openGuestBook) {
    NotBuilt();
    co_return;
}

bool VtRequest::IsHaveRequestUniqueKey(int64_t uniqueKey) {
    return std::find(RequestHeartNFoodUniqueKeyList.begin(), RequestHeartNFoodUniqueKeyList.end(), uniqueKey) !=
           RequestHeartNFoodUniqueKeyList.end();
}

bool VtRequest::AddRequestUniqueKey(int64_t uniqueKey) {
    if (IsHaveRequestUniqueKey(uniqueKey)) return false;
    RequestHeartNFoodUniqueKeyList.push_back(uniqueKey);
    return true;
}

void VtRequest::ClearRequestUniqueKey(int64_t uniqueKey) {
    if (uniqueKey == 0)
        RequestHeartNFoodUniqueKeyList.clear();
    else
        std::erase(RequestHeartNFoodUniqueKeyList, uniqueKey);
}

void VtRequest::AddDisplayResultInfo(int64_t uniqueKey, std::shared_ptr<VtDisplayResultInfo> info) {
    DisplayResultInfoDic[uniqueKey] = std::move(info);
}

bool VtRequest::PlayDisplayResultIno(int64_t uniqueKey, bool isFieldWorldPos, const glm::vec3& worldPos) {
    auto found = DisplayResultInfoDic.find(uniqueKey);
    if (found == DisplayResultInfoDic.end()) return false;
    if (found->second) found->second->Play(isFieldWorldPos, worldPos);
    return true;
}

void VtRequest::ClearDisplayResultInfo() { DisplayResultInfoDic.clear(); }

bool VtRequest::Do_Visiting_Heart(VtPlacementObject& placementObject) { return NotBuilt(false); }
