// The action of the turn buttons in windows that show a character.
#pragma once

class VtObjectHandler;

// Turns the character by `steps` quarter turns, clockwise if `steps` is positive. Does nothing without a character.
void TurnCharacter(const VtObjectHandler* handler, int steps);
