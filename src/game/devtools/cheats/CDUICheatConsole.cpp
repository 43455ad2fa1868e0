/*
 * Builds the colour pickers of the cheat console, one each for eyes, hair and body, and redraws
 * the character after a colour change.
 */
#include "game/devtools/cheats/CDUICheatConsole.h"

#include "game/characters/VtObjectHandler.h"
#include "game/devtools/VtRequestDeveloper.h"

DESCRIBE(CDUICheatConsole, Context, FIELD(CharEyeColor), FIELD(CharHairColor), FIELD(CharSkinColor))

CDUICheatConsole::CDUICheatConsole()
    : CharEyeColor(std::make_shared<CDEnumCharEyeColor>(Type_ColorKindType::EYE)),
      CharHairColor(std::make_shared<CDEnumCharHairColor>(Type_ColorKindType::HAIR)),
      CharSkinColor(std::make_shared<CDEnumCharSkinColor>(Type_ColorKindType::BODY)) {}

// The arguments are ignored: whichever colour changed, all displays of the player's character are
// set up again.
void CDUICheatConsole::UpdateCharColor(Type_ColorKindType, const Color32&) {
    VtObjectHandler::InitObjectAll(VtObjectHandler::eDisplay::MyChar);
}

std::shared_ptr<CDUICheatConsole> MakeCheatConsole() { return std::make_shared<CDUICheatConsole>(); }
