// The animation names of a placed object and of characters who use the object. The .template file sets the names.
#pragma once

#include "engine/scene/Component.h"

// The animation states of an object and, from Char_Farming_Start on, of the character who uses the object.
enum class eVtPlacementAnimState : int32_t {
    None = 0,
    UI_Inventory = 1,
    UI_Shop = 2,
    Produce_Normal_Ready = 3,
    Produce_Select_Ready = 4,
    Produce_Start = 5,
    Produce_Walk = 6,
    Produce_Normal_Doing1 = 7,
    Produce_Normal_Doing2 = 8,
    Produce_Normal_Complete = 9,
    Produce_Select_Doing1 = 10,
    Produce_Select_Doing2 = 11,
    Produce_Select_Complete = 12,
    Produce_Select_Remove = 13,
    Char_Farming_Start = 14,
    Char_Farming_Select = 15,
    Char_Farming_Complete = 16,
    Char_Eat_Food = 17
};

class VtPlacementAnimInfo final : public Component {
    CLASS_TYPE(VtPlacementAnimInfo)

public:
    // The name of the animation for a state; empty for None.
    const std::string& GetAniName(eVtPlacementAnimState state) const;

    // The animations in the previews of the inventory and the shop. If IsLoop is false, the preview stands still.
    std::string UI_Inventory;
    bool UI_InventoryIsLoop = false;
    std::string UI_Shop;
    bool UI_ShopIsLoop = false;

    // The object's own animations. The status of the object's CDFarm decides which animation is played.
    std::string Produce_Normal_Ready, Produce_Select_Ready, Produce_Start, Produce_Walk, Produce_Walk_Doing2;
    std::string Produce_Normal_Doing1, Produce_Normal_Doing2, Produce_Normal_Complete;
    std::string Produce_Select_Doing1, Produce_Select_Doing2, Produce_Select_Complete, Produce_Select_Remove;

    // The animations of a character who works or eats at the object. An AttachedSkin is what the character holds.
    std::string Char_Farming_Start;
    bool Char_Farming_Start_ForceAni = true;
    std::string Char_Farming_Start_AttachedSkin;
    std::string Char_Farming_Select;
    bool Char_Farming_Select_ForceAni = true;
    std::string Char_Farming_Select_AttachedSkin;
    std::string Char_Farming_Complete;
    bool Char_Farming_Complete_ForceAni = true;
    std::string Char_Farming_Complete_AttachedSkin;
    std::string Char_EatFood;
    bool Char_EatFood_ForceAni = true;
    std::string Char_EatFood_AttachedSkin;
};
