#include "game/field/objects/VtPlacementAnimInfo.h"

DESCRIBE(VtPlacementAnimInfo, Component, FIELD(UI_Inventory), FIELD(UI_InventoryIsLoop), FIELD(UI_Shop),
         FIELD(UI_ShopIsLoop), FIELD(Produce_Normal_Ready), FIELD(Produce_Select_Ready), FIELD(Produce_Start),
         FIELD(Produce_Walk), FIELD(Produce_Normal_Doing1), FIELD(Produce_Normal_Doing2),
         FIELD(Produce_Normal_Complete), FIELD(Produce_Select_Doing1), FIELD(Produce_Select_Doing2),
         FIELD(Produce_Select_Complete), FIELD(Produce_Select_Remove), FIELD(Char_Farming_Start),
         FIELD(Char_Farming_Start_ForceAni), FIELD(Char_Farming_Start_AttachedSkin), FIELD(Char_Farming_Select),
         FIELD(Char_Farming_Select_ForceAni), FIELD(Char_Farming_Select_AttachedSkin), FIELD(Char_Farming_Complete),
         FIELD(Char_Farming_Complete_ForceAni), FIELD(Char_Farming_Complete_AttachedSkin), FIELD(Char_EatFood),
         FIELD(Char_EatFood_ForceAni), FIELD(Char_EatFood_AttachedSkin))
