// Ends the game when the player closes the program's window, or the desktop's session ends. First it saves, without any
// questions, the layout that is being edited, and sends what the settings send when they close. The game ends when the
// server has answered, whatever the answer is, and after three seconds at the latest.
#pragma once

namespace GameEnd {

// Begins to end the game. `canStay` is true if the player closes the window. In that case, if the layout can't be saved
// (the bag is full, or points are missing), a message box says so. The game goes on until the window is closed again.
void Request(bool canStay);
// Whether the game is saving before it ends. It mustn't be paused then, or it would never end.
bool IsSaving();
// Ends the game once all is saved. Call it in every frame.
void Update();

}  // namespace GameEnd
