// One way to get a material: a recipe or a mini-game.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "generated/enums/Type_AtlasType.h"

struct DBC_CraftingData;
struct DBC_MinigameData;

class CDGetMaterialSlot final : public Context {
    CLASS_TYPE(CDGetMaterialSlot)

public:
    explicit CDGetMaterialSlot(Row<DBC_CraftingData> recipe = nullptr);
    explicit CDGetMaterialSlot(Row<DBC_MinigameData> minigame);

    OBSERVABLE(bool, IsOpenGetPlace, false)  // true if the place has conditions and the player meets them
    OBSERVABLE(std::string, GetPlaceName, "")
    OBSERVABLE(int32_t, GetPlaceLevel, 0)
    OBSERVABLE(std::string, GetPlaceIconName, "")
    OBSERVABLE(Type_AtlasType, IconAtlasType, Type_AtlasType{})

    Row<DBC_CraftingData> dbcCraftingData = nullptr;
    Row<DBC_MinigameData> dbcMinigameData = nullptr;
};
