// The requests about the player's rooms, except for entering and leaving them (field/change/VtRequestField.h). In
// the edit mode, all of them but _Room_SetName do nothing.
#pragma once

#include "data/store/Row.h"
#include "engine/scene/Routine.h"

class CDField;
class CDRoomInfo;
struct DBC_FieldList;
struct DBC_ShopGoods;

namespace VtRequest {

Routine _Room_Buy(Row<DBC_ShopGoods> goods, Row<DBC_FieldList> field);
// Swaps the furnishing of a room and the home. VtUIWindowRoomSwapLoading then builds the field anew.
Routine _Room_Swap(std::shared_ptr<CDRoomInfo> roominfo, std::shared_ptr<CDField> velmoraField);
// Raises a room's level. A progress bar is shown until the server has answered.
Routine _Room_Upgrade(std::shared_ptr<CDRoomInfo> roominfo);
Routine _Room_SetName(int32_t roomFieldUniqueKey, std::string roomName);

}  // namespace VtRequest
