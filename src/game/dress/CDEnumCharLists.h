// Lists of a character's colours and accessories. Developers choose from them in the cheat windows.
#pragma once

#include "data/store/Row.h"
#include "data/text/CDUIPopupList.h"
#include "generated/enums/Type_ColorKindType.h"

struct DBC_AccPartType;
struct DBC_CharBodyColorSet;
struct DBC_CharEyeColorSet;
struct DBC_CharHairColorSet;

// A colour of eyes, hair or skin.
class CDEnumCharColorData final : public CDUIPopupListItem {
    CLASS_TYPE(CDEnumCharColorData)

public:
    OBSERVABLE(Type_ColorKindType, ColorKindType, Type_ColorKindType())
};
using CDEnumCharEyeColorData = CDEnumCharColorData;
using CDEnumCharHairColorData = CDEnumCharColorData;
using CDEnumCharSkinColorData = CDEnumCharColorData;

// A list of all colours that `Table` contains. The first colour is selected at the start.
template <class Table>
class CDEnumCharColor final : public CDUIPopupList {
public:
    CDEnumCharColor() = default;
    explicit CDEnumCharColor(Type_ColorKindType ColorKindType) { ColorSetting(ColorKindType); }
    void ColorSetting(Type_ColorKindType ColorKindType);
};
using CDEnumCharEyeColor = CDEnumCharColor<DBC_CharEyeColorSet>;
using CDEnumCharHairColor = CDEnumCharColor<DBC_CharHairColorSet>;
using CDEnumCharSkinColor = CDEnumCharColor<DBC_CharBodyColorSet>;

// A place on the body for accessories.
class CDEnumCharAccData final : public CDUIPopupListItem {
    CLASS_TYPE(CDEnumCharAccData)

public:
    Row<DBC_AccPartType> dbcAccPartType = nullptr;
};

class CDEnumCharAccList final : public CDUIPopupList {
    CLASS_TYPE(CDEnumCharAccList)

public:
    void SetAccPartTypes(Rows<DBC_AccPartType> accPartTypes);

    OBSERVABLE(Text, CurrSelectName, "")
};
