// The requests that buy, swap, upgrade and rename rooms. During an edit, only _Room_SetName works. The requests that
// enter and leave rooms are in field/change/VtRequestField.h.
#pragma once

#include "data/store/Row.h"
#include "engine/scene/Routine.h"

class CDField;
class CDRoomInfo;
struct DBC_FieldList;
struct DBC_ShopGoods;

namespace VtRequest {

Routine _Room_Buy(Row<DBC_ShopGoods> goods, Row<DBC_FieldList> field);
// Swaps the furnishings of a room with those of the home. VtUIWindowRoomSwapLoading then builds the field anew.
Routine _Room_Swap(std::shared_ptr<CDRoomInfo> roominfo, std::shared_ptr<CDField> velmoraField);
// Raises a room's level. Shows a progress bar, and then the result.
Routine _Room_Upgrade(std::shared_ptr<CDRoomInfo> roominfo);
Routine _Room_SetName(int32_t roomFieldUniqueKey, std::string roomName);

}  // namespace VtRequest
