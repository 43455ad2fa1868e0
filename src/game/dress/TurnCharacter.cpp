#include "game/dress/TurnCharacter.h"

#include "game/characters/VtObjectHandler.h"
#include "game/field/skeletons/VtSkelAnimControl.h"

void TurnCharacter(const VtObjectHandler* handler, int steps) {
    VtSkelAnimControl* control = handler && handler->mCharObject ? handler->SkelAnimControl() : nullptr;
    if (!control) return;
    // The four directions in clockwise order. Each has two flags: whether the character faces left, and whether it
    // faces the front.
    static constexpr std::pair<bool, bool> Round[] = {{true, true}, {true, false}, {false, false}, {false, true}};
    const auto now = std::ranges::find(Round, std::pair(control->IsDirLeft(), control->IsDirFront())) - Round;
    const auto [isLeft, isFront] = Round[(now + steps) & 3];
    control->SetIsDirLeft(isLeft);
    control->SetIsDirFront(isFront);
}
