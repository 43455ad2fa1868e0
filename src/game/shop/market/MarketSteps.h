// Steps that several of the market's windows and requests share. Include this header only in source files.
#pragma once

#include "engine/base/Containers.h"

class CDUser;
struct DBC_ItemData;
struct UserDressroomItem;
struct UserStackItem;
enum class eVtWindowType : int32_t;

namespace MarketSteps {

void CloseWindow(eVtWindowType type);
// Ends the mode Market_Select if it is on top. This closes VtUIWindowMarketSelect and VtUIWindowMarketReady.
void EndSelection();

// Returns false if the item needs a slot in the dress room and no slot is free. Then the player is offered more slots.
bool CheckDressRoom(const DBC_ItemData& item);
void OfferDressRoomSlots();

void AddItems(CDUser& player, const Box<UserStackItem>& stack, const Box<UserDressroomItem>& clothes);

}  // namespace MarketSteps
