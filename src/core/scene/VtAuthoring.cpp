/*
 * Fills in the display conditions that authoring tools read. Each public constructor first
 * delegates to the private one, which stores the field name, value kind and comparison and warns
 * about a pair that doesn't go together. It then sets only the Check fields that its kind needs.
 * The With functions add the settings of a second attribute. Nothing is evaluated here.
 */
#include "core/scene/VtAuthoring.h"

#include "engine/base/Format.h"
#include "engine/base/Log.h"

// These names and numbers must match the enums in the header, since the warnings below look names
// up by number.
ENUM_VALUES(eValueKind, {"Bool", 0}, {"Int", 1}, {"Float", 2}, {"String", 3}, {"ObjectRef", 4}, {"Component", 5},
            {"Enum", 6}, {"EnumOr", 7}, {"EnumAnd", 8}, {"UnDefined", 9})
ENUM_VALUES(eOperatorKind, {"Equal", 0}, {"NotEqual", 1}, {"Less", 2}, {"LessEqual", 3}, {"Greater", 4},
            {"GreaterEqual", 5})

VtDisplayAttribute::VtDisplayAttribute(std::string field, eValueKind kind, eOperatorKind comparison)
    : CheckPropertyName(std::move(field)), CheckValueKind(kind), CheckOperatorKind(comparison) {
    // Only bools and texts are restricted. Less with a Bool logs a warning, but the attribute
    // still keeps both values.
    bool isOrdered = kind != eValueKind::Bool && kind != eValueKind::String;
    if (isOrdered || comparison == eOperatorKind::Equal || comparison == eOperatorKind::NotEqual) return;
    LogWarning(Format("VtDisplayAttribute Error! < {0} does not allow {1} >", TypeOf<eValueKind>().NameOf(int(kind)),
                      TypeOf<eOperatorKind>().NameOf(int(comparison))));
}

VtDisplayAttribute::VtDisplayAttribute(std::string field, bool value, eOperatorKind comparison)
    : VtDisplayAttribute(std::move(field), eValueKind::Bool, comparison) {
    CheckBoolValue = value;
}
VtDisplayAttribute::VtDisplayAttribute(std::string field, int32_t value, eOperatorKind comparison)
    : VtDisplayAttribute(std::move(field), eValueKind::Int, comparison) {
    CheckIntValue = value;
}
VtDisplayAttribute::VtDisplayAttribute(std::string field, float value, eOperatorKind comparison)
    : VtDisplayAttribute(std::move(field), eValueKind::Float, comparison) {
    CheckFloatValue = value;
}
// Taking const char* keeps a string literal from converting to bool and choosing that overload.
// The pointer must not be null, because a std::string is assigned from it.
VtDisplayAttribute::VtDisplayAttribute(std::string field, const char* value, eOperatorKind comparison)
    : VtDisplayAttribute(std::move(field), eValueKind::String, comparison) {
    CheckStringValue = value;
}

VtDisplayAttribute::VtDisplayAttribute(std::string field, const Type& component, bool isPresent)
    : VtDisplayAttribute(std::move(field), eValueKind::Component, eOperatorKind::Equal) {
    // Only the address is kept, so the Type must outlive the attribute.
    CheckSystemType = &component;
    // For this kind, the bool holds the wanted presence, not a field's value.
    CheckBoolValue = isPresent;
}

VtDisplayAttribute::VtDisplayAttribute(std::string field, eValueKind kind, const Type& enumeration,
                                       std::vector<int32_t> values, bool isDrawn)
    : VtDisplayAttribute(std::move(field), kind, eOperatorKind::Equal) {
    CheckSystemType = &enumeration;
    CheckEnumValues = std::move(values);
    // Here the bool holds the result that shows the field: false inverts the condition.
    CheckBoolValue = isDrawn;
    if (kind == eValueKind::Enum || kind == eValueKind::EnumOr || kind == eValueKind::EnumAnd) return;
    LogWarning(std::string("VtDisplayAttribute: ") + TypeOf<eValueKind>().NameOf(int(kind)) +
               " is no kind of enumeration");
    // Another kind, such as Int, is replaced after the warning has named it. The type and values
    // stay stored.
    CheckValueKind = eValueKind::UnDefined;
}

// Returns the attribute itself, so calls can be chained. Both overloads set MyAllowInvalidValue,
// so the last call decides it.
VtDisplayAttribute& VtDisplayAttribute::With(const VtEnumStringAttribute& names) {
    MyEnumToStringType = names.propType;
    MyEnumToStringDefaultValue = names.ValidDefaultValue;
    MyEnumToStringIgnores = names.ignoreValues;
    MyAllowInvalidValue = names.AllowInvalidValue;
    return *this;
}

VtDisplayAttribute& VtDisplayAttribute::With(const VtGameDataIDAttribute& ids) {
    MyGameDataIDPopupKind = ids.popupKind;
    MyGameDataIDDrawReloadButton = ids.DrawReloadButton;
    MyAllowInvalidValue = ids.AllowInvalidValue;
    return *this;
}
