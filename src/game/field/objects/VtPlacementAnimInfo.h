// The names of the animations that a placed object plays, and that a character plays at it. Set by the template.
#pragma once

#include "engine/scene/Component.h"

class VtPlacementAnimInfo final : public Component {
    CLASS_TYPE(VtPlacementAnimInfo)

public:
    // In the previews of the inventory and the shop. One that doesn't loop is paused.
    std::string UI_Inventory;
    bool UI_InventoryIsLoop = false;
    std::string UI_Shop;
    bool UI_ShopIsLoop = false;

    // The object's own, by the state of its farm.
    std::string Produce_Normal_Ready, Produce_Select_Ready, Produce_Start, Produce_Walk;
    std::string Produce_Normal_Doing1, Produce_Normal_Doing2, Produce_Normal_Complete;
    std::string Produce_Select_Doing1, Produce_Select_Doing2, Produce_Select_Complete, Produce_Select_Remove;

    // The character's, each with the skin that it holds meanwhile.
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
