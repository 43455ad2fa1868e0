// The action of the turn buttons in windows that show a character.
#pragma once

class VtObjectHandler;

// Turns the character by a quarter for each step, clockwise for positive ones. Does nothing without a character.
void TurnCharacter(const VtObjectHandler* handler, int steps);
