// Attributes that tell authoring tools how to show a component's field: as an enumeration, as a table's ids, or only
// while another field has a certain value. The running game ignores them.
#pragma once

#include "engine/base/Type.h"

// The tables whose ids an authoring tool can offer in a popup.
enum class eVtEditorPopup : int32_t {
    None = 0,
    dbcItemData = 1,
    dbcFieldList = 2,
    dbcZoneList = 3,
    dbcItemData_FurnitureCarpet = 4,
    dbcItemData_FurnitureFloor = 5,
    dbcItemData_FurnitureWall = 6,
    dbcItemData_ProduceStatic = 7,
    dbcItemData_ProduceDynamic = 8,
    dbcNpcData = 9,
    dbcAnimationList = 10,
    dbcPlacementObject = 11,
    dbcFarmingObject_ItemId = 12,
    dbcFarmingObject_FarmId = 13,
    dbcCraftingObject_CraftId = 14,
    dbcColorListData = 15,
    dbcCharPartBodyColor = 16,
    dbcLuckyboxGroup = 17,
    dbcPetData = 18
};

// Tells authoring tools to show a number as a member of an enumeration.
struct VtEnumStringAttribute {
    const Type* propType = nullptr;
    bool AllowInvalidValue = true;
    int32_t ValidDefaultValue = 0;
    std::string FilterKeyName;
    std::vector<int32_t> ignoreValues;
};
struct VtSortedEnumStringAttribute : VtEnumStringAttribute {};

// With this attribute, authoring tools show a number as the flags of an enumeration.
struct VtBitMaskAttribute {
    const Type* propType = nullptr;
};

// With this attribute, authoring tools show a number as the id of a table's row.
struct VtGameDataIDAttribute {
    eVtEditorPopup popupKind = eVtEditorPopup::dbcItemData;
    bool AllowInvalidValue = true;
    bool DrawReloadButton = true;
};

enum class eValueKind : int32_t {
    Bool = 0,
    Int = 1,
    Float = 2,
    String = 3,
    ObjectRef = 4,
    Component = 5,
    Enum = 6,
    EnumOr = 7,
    EnumAnd = 8,
    UnDefined = 9
};
ENUM_TYPE(eValueKind)
enum class eOperatorKind : int32_t { Equal = 0, NotEqual = 1, Less = 2, LessEqual = 3, Greater = 4, GreaterEqual = 5 };
ENUM_TYPE(eOperatorKind)

// Tells authoring tools to show a component's data field only while another data field meets a condition. The parameter
// `field` is the name of this other data field.
struct VtDisplayAttribute {
    // The condition compares `field` with `value`. Bools and texts can only be compared with Equal or NotEqual.
    VtDisplayAttribute(std::string field, bool value, eOperatorKind comparison = eOperatorKind::Equal);
    VtDisplayAttribute(std::string field, int32_t value, eOperatorKind comparison = eOperatorKind::Equal);
    VtDisplayAttribute(std::string field, float value, eOperatorKind comparison = eOperatorKind::Equal);
    VtDisplayAttribute(std::string field, const char* value, eOperatorKind comparison = eOperatorKind::Equal);
    // The condition is that `field` holds a component of this class. If isPresent is false, the condition is inverted.
    VtDisplayAttribute(std::string field, const Type& component, bool isPresent);
    // The condition depends on `kind`. Enum: `field` equals one of the values. EnumOr: `field` has at least one of
    // these flags. EnumAnd: `field` has all of them. If isDrawn is false, the condition is inverted.
    VtDisplayAttribute(std::string field, eValueKind kind, const Type& enumeration, std::vector<int32_t> values,
                       bool isDrawn = true);

    // Also applies another attribute to the same data field.
    VtDisplayAttribute& With(const VtEnumStringAttribute& names);
    VtDisplayAttribute& With(const VtGameDataIDAttribute& ids);

    std::string CheckPropertyName;
    eValueKind CheckValueKind = eValueKind::Bool;
    eOperatorKind CheckOperatorKind = eOperatorKind::Equal;
    bool CheckBoolValue = false;
    int32_t CheckIntValue = 0;
    float CheckFloatValue = 0;
    std::string CheckStringValue;
    const Type* CheckSystemType = nullptr;
    std::vector<int32_t> CheckEnumValues;

    eVtEditorPopup MyGameDataIDPopupKind = eVtEditorPopup::None;
    bool MyGameDataIDDrawReloadButton = false;
    const Type* MyEnumToStringType = nullptr;
    int32_t MyEnumToStringDefaultValue = 0;
    std::vector<int32_t> MyEnumToStringIgnores;
    bool MyAllowInvalidValue = true;

private:
    VtDisplayAttribute(std::string field, eValueKind kind, eOperatorKind comparison);
};
