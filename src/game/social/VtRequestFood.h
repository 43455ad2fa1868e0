// Requests about the food that is served in a home.
#pragma once

namespace VtRequest {

// Fetches who has eaten from a plate, or from all for key 0.
void Do_GetFoodInfos(int64_t fieldObject_UniqueKey, bool checkServerTimeGap, double backupPacketRecvTimeGap);
// Fetches the same for one plate, and shows it.
void Do_GetFoodInfoOne(int64_t fieldObject_UniqueKey);

}  // namespace VtRequest
