// The turn buttons of the windows that show a character.
#pragma once

class VtObjectHandler;

// Turns it by a quarter for each step, with the clock for positive ones. Does nothing without a character.
void TurnCharacter(const VtObjectHandler* handler, int steps);
