// The player closes the program's window, or the desktop's session ends. What is being furnished is saved first, as the
// back key does it, and so is what the settings send when they close. The game ends with the server's answer, whatever
// that says, and after three seconds at the latest.
#pragma once

namespace GameEnd {

// `canStay`: the player closes the window. If a full bag or missing points keep the layout from being saved, a box says
// so and the game stays, until the player closes it again.
void Request(bool canStay);
// A pause would keep the game from ending.
bool IsSaving();
// Once a frame.
void Update();

}  // namespace GameEnd
