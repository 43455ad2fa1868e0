// The data for a list of conditions in a window. Each line tells whether its condition is met. To show a list, create
// an empty CDUIOpenConditionRoot, and let ContextUtills::IsCheckOpenCondition or IsCheckBuyCondition fill it.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "generated/enums/Type_AtlasType.h"

struct DBC_OpenData;

class CDUIOpenConditionItem final : public Context {
    CLASS_TYPE(CDUIOpenConditionItem)

public:
    // The line's icon shows the item that `openData` requires, or else the type of the condition.
    CDUIOpenConditionItem(bool isOk, const Text& description, Row<DBC_OpenData> openData = nullptr,
                          int32_t openValue = 0);

    OBSERVABLE(bool, IsConditionOk, false)
    Observable<Text> DescriptionProperty;  // OBSERVABLE would add Description(), but CLASS_TYPE uses that name
    OBSERVABLE(Type_AtlasType, IconAtlas, Type_AtlasType())
    OBSERVABLE(Text, IconName, "")
    OBSERVABLE(bool, IsShowIconSprite, true)  // false while a preview of the item replaces the icon
    OBSERVABLE(int32_t, Item_ID, 0)
};

class CDUIOpenConditionRoot : public Context {
    CLASS_TYPE(CDUIOpenConditionRoot)

public:
    OBSERVABLE(bool, IsOpenConditionOk, false)  // all conditions are met
    // The title's icon and text.
    OBSERVABLE(Text, IconName, "")
    OBSERVABLE(Type_AtlasType, AtlasType, Type_AtlasType())
    OBSERVABLE(Text, OpenDesc, "")
    Collection<CDUIOpenConditionItem> OpenConditionItemCollection;
};
