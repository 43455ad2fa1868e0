// A list of conditions as windows show it, one line each, marked as met or not. To show one, make an empty root and let
// ContextUtills::IsCheckOpenCondition or IsCheckBuyCondition fill it.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "generated/enums/Type_AtlasType.h"

struct DBC_OpenData;

class CDUIOpenConditionItem final : public Context {
    CLASS_TYPE(CDUIOpenConditionItem)

public:
    // With openData, the line gets an icon: that of the item that is asked for, or else that of the condition's kind.
    CDUIOpenConditionItem(bool isOk, const Text& description, Row<DBC_OpenData> openData = nullptr,
                          int32_t openValue = 0);

    OBSERVABLE(bool, IsConditionOk, false)
    Observable<Text> DescriptionProperty;  // no accessor, since CLASS_TYPE declares a Description
    OBSERVABLE(Type_AtlasType, IconAtlas, Type_AtlasType())
    OBSERVABLE(Text, IconName, "")
    OBSERVABLE(bool, IsShowIconSprite, true)  // false while a preview of the item replaces the icon
    OBSERVABLE(int32_t, Item_ID, 0)
};

class CDUIOpenConditionRoot : public Context {
    CLASS_TYPE(CDUIOpenConditionRoot)

public:
    OBSERVABLE(bool, IsOpenConditionOk, false)  // all conditions are met
    // The title and its icon.
    OBSERVABLE(Text, IconName, "")
    OBSERVABLE(Type_AtlasType, AtlasType, Type_AtlasType())
    OBSERVABLE(Text, OpenDesc, "")
    Collection<CDUIOpenConditionItem> OpenConditionItemCollection;
};
