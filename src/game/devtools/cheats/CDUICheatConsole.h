// The context of the cheat console: pickers for the colours of the player's character.
#pragma once

#include "game/dress/CDEnumCharLists.h"

class CDUICheatConsole final : public Context {
    CLASS_TYPE(CDUICheatConsole)

public:
    CDUICheatConsole();

    // Updates the player's character wherever the game shows it.
    void UpdateCharColor(Type_ColorKindType colorKind, const Color32& color);

    // Instances of CDEnumCharEyeColor, CDEnumCharHairColor and CDEnumCharSkinColor.
    std::shared_ptr<CDUIPopupList> CharEyeColor, CharHairColor, CharSkinColor;
};
