// The entries of a popup list (VtUIPopupList). One entry is selected. Each kind of popup list has a derived class that
// adds its entries.
#pragma once

#include "core/state/Properties.h"
#include "engine/base/GeometryTypes.h"
#include "engine/bind/Context.h"
#include "generated/enums/Ref_ItemType.h"

class CDUIPopupListItem : public Context {
    CLASS_TYPE(CDUIPopupListItem)

public:
    OBSERVABLE(int32_t, Value, 0)
    OBSERVABLE(Text, IconName, Text())  // the name of the icon's sprite
    OBSERVABLE(Text, Name, Text())
    OBSERVABLE(bool, IsSelected, false)  // maintained by the list
    OBSERVABLE(Color32, ItemColor, Color32())
};

class CDUIPopupList : public Context {
    CLASS_TYPE(CDUIPopupList)

public:
    Collection<CDUIPopupListItem> ItemCollection;
};

// An entry of CDEnumItemType, which lists all item types in the order of their table and selects the first.
class CDEnumItemTypeData final : public CDUIPopupListItem {
    CLASS_TYPE(CDEnumItemTypeData)

public:
    OBSERVABLE(Ref_ItemType, ItemType, Ref_ItemType())
};

class CDEnumItemType final : public CDUIPopupList {
    CLASS_TYPE(CDEnumItemType)

public:
    CDEnumItemType();
};
