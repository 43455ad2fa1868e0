// The texts and colours that the dye windows show. VtUIWindowDyePreview uses CDDyePreview. The other dye windows share
// CDDye, and each window sets only the members that it shows.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Type_AtlasType.h"

struct DBC_ItemData;

class CDDye final : public Context, public SharedContext<CDDye> {
    CLASS_TYPE(CDDye)

public:
    // Shows a dye's name and icon.
    void SetDye(const DBC_ItemData& dye);

    OBSERVABLE(Text, DyeItemName, "")
    OBSERVABLE(Text, DyeItemIcon, "")
    OBSERVABLE(Text, DyeItemIconA, "")
    OBSERVABLE(Text, DyeItemIconB, "")
    OBSERVABLE(Color, DyeItemIconColor, Color(0))
    OBSERVABLE(Color, DyeItemIconColorB, Color(0))
    OBSERVABLE(bool, IsShowDyeReadyIconB, false)
    OBSERVABLE(Text, TargetItemName, "")
    OBSERVABLE(Text, MsgWarning, "")           // the problem with the player's choice, or empty
    OBSERVABLE(bool, IsTargetItemNull, false)  // no usable target is chosen
    // The colours of the target's areas A and B, as the preview shows them.
    OBSERVABLE(Color, ColorA, Color(0))
    OBSERVABLE(Color, ColorB, Color(0))
    OBSERVABLE(bool, IsColorPartIVisible, false)  // the dye can be used on the target
    OBSERVABLE(bool, IsColorSurprise, false)      // the dye has several colours, and one is picked at random
    OBSERVABLE(bool, IsColorA, false)             // the player can choose area A
    OBSERVABLE(bool, IsColorB, false)
    OBSERVABLE(bool, IsDyeItemNull, false)
    OBSERVABLE(Color, DyeablePartColor, Color(0))  // the selected area's current colour

    OBSERVABLE(Color, DyeColor, Color(0))
    OBSERVABLE(bool, IsResultColorChange, false)  // switched off and on again to signal a new DyeColor
    OBSERVABLE(Color, ReadyColorA, Color(0))
    OBSERVABLE(Color, ReadyColorB, Color(0))

    OBSERVABLE(Text, ResultItemName, "")
    OBSERVABLE(Text, ResultColorName, "")
    OBSERVABLE(Color, ResultColor, Color(0))
    OBSERVABLE(bool, IsCustomColor, false)
    OBSERVABLE(bool, IsBtnShare, false)   // whether the player can still post the result on the timeline
    OBSERVABLE(bool, IsEquipItem, false)  // shows the option to put on the dyed item
};

class CDDyePreview final : public Context, public SharedContext<CDDyePreview> {
    CLASS_TYPE(CDDyePreview)

public:
    // Shows a dye's icon.
    void SetDyeSkinItem(const DBC_ItemData& dye);

    OBSERVABLE(Text, DyeItemName, "")
    OBSERVABLE(Color, HairColor01, Color(0))
    OBSERVABLE(Color, HairColor02, Color(0))  // the same as HairColor01 if the hair has only one tone
    OBSERVABLE(Color, HairAccColor, Color(0))
    OBSERVABLE(bool, IsTwoToneHair, false)
    OBSERVABLE(Color, Cloth01Color, Color(0))
    OBSERVABLE(Color, Cloth02Color, Color(0))
    // IsDyeing: the dye can colour this area. IsSelect: the player has selected the area.
    OBSERVABLE(bool, IsDyeingHair, false)
    OBSERVABLE(bool, IsDyeingHairAcc, false)
    OBSERVABLE(bool, IsDyeingCloth_01, false)
    OBSERVABLE(bool, IsDyeingCloth_02, false)
    OBSERVABLE(bool, IsSelectHair, false)
    OBSERVABLE(bool, IsSelectHairAcc, false)
    OBSERVABLE(bool, IsSelectCloth_01, false)
    OBSERVABLE(bool, IsSelectCloth_02, false)

    OBSERVABLE(Text, ItemIconName, "")
    OBSERVABLE(Color, ItemSkinColorA, Color(0))
    OBSERVABLE(Type_AtlasType, ItemSkinA_AtlasType, Type_AtlasType())
    OBSERVABLE(Text, ItemSkinA_SpriteName, "")
    OBSERVABLE(bool, ItemSkinA_IsShow, false)
    OBSERVABLE(Color, ItemSkinColorB, Color(0))
    OBSERVABLE(Type_AtlasType, ItemSkinB_AtlasType, Type_AtlasType())
    OBSERVABLE(Text, ItemSkinB_SpriteName, "")
    OBSERVABLE(bool, ItemSkinB_IsShow, false)
};
