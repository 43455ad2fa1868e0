/*
 * Translates an animation state into the animation name that is set for it. GetAniName returns a
 * reference to the component's own field, so the result mustn't be kept longer than the component.
 * A new state needs an enumerator, a field, an entry in DESCRIBE and a case in the switch; without
 * the case it gives an empty name.
 */
#include "game/field/objects/VtPlacementAnimInfo.h"

// Produce_Walk_Doing2, the flags and the AttachedSkin names have no state of their own, so
// GetAniName never returns them. They can be read from the fields.
DESCRIBE(VtPlacementAnimInfo, Component, FIELD(UI_Inventory), FIELD(UI_InventoryIsLoop), FIELD(UI_Shop),
         FIELD(UI_ShopIsLoop), FIELD(Produce_Normal_Ready), FIELD(Produce_Select_Ready), FIELD(Produce_Start),
         FIELD(Produce_Walk), FIELD(Produce_Walk_Doing2), FIELD(Produce_Normal_Doing1), FIELD(Produce_Normal_Doing2),
         FIELD(Produce_Normal_Complete), FIELD(Produce_Select_Doing1), FIELD(Produce_Select_Doing2),
         FIELD(Produce_Select_Complete), FIELD(Produce_Select_Remove), FIELD(Char_Farming_Start),
         FIELD(Char_Farming_Start_ForceAni), FIELD(Char_Farming_Start_AttachedSkin), FIELD(Char_Farming_Select),
         FIELD(Char_Farming_Select_ForceAni), FIELD(Char_Farming_Select_AttachedSkin), FIELD(Char_Farming_Complete),
         FIELD(Char_Farming_Complete_ForceAni), FIELD(Char_Farming_Complete_AttachedSkin), FIELD(Char_EatFood),
         FIELD(Char_EatFood_ForceAni), FIELD(Char_EatFood_AttachedSkin))

const std::string& VtPlacementAnimInfo::GetAniName(eVtPlacementAnimState state) const {
    // Static, because the caller gets a reference that has to outlive the call.
    static const std::string none;
    switch (state) {
        using State = eVtPlacementAnimState;
        case State::UI_Inventory:
            return UI_Inventory;
        case State::UI_Shop:
            return UI_Shop;
        case State::Produce_Normal_Ready:
            return Produce_Normal_Ready;
        case State::Produce_Select_Ready:
            return Produce_Select_Ready;
        case State::Produce_Start:
            return Produce_Start;
        case State::Produce_Walk:
            return Produce_Walk;
        case State::Produce_Normal_Doing1:
            return Produce_Normal_Doing1;
        case State::Produce_Normal_Doing2:
            return Produce_Normal_Doing2;
        case State::Produce_Normal_Complete:
            return Produce_Normal_Complete;
        case State::Produce_Select_Doing1:
            return Produce_Select_Doing1;
        case State::Produce_Select_Doing2:
            return Produce_Select_Doing2;
        case State::Produce_Select_Complete:
            return Produce_Select_Complete;
        case State::Produce_Select_Remove:
            return Produce_Select_Remove;
        case State::Char_Farming_Start:
            return Char_Farming_Start;
        case State::Char_Farming_Select:
            return Char_Farming_Select;
        case State::Char_Farming_Complete:
            return Char_Farming_Complete;
        case State::Char_Eat_Food:
            return Char_EatFood;
        // Catches None and numbers outside the enumeration. A state whose field was left empty
        // gives the same result, so an empty name doesn't prove that the state was None.
        default:
            return none;
    }
}
