// Functions about the logged-in player. If nobody is logged in, they return an empty id, level 0, no field and a count
// of 0.
#pragma once

#include <memory>

#include "engine/base/Containers.h"

class CDField;

bool IsMe(const Text& playerId);
Text MyId();
int32_t MyLevel();
// These call CDHome::CurrentField and CDUser::GetItemCurrentCount.
std::shared_ptr<CDField> MyField();
int32_t CountMine(int32_t itemId, bool onlyInventory = false, bool isCheckColor = false, bool isAddEquipItem = false);
