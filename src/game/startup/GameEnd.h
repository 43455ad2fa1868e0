// Ends the game when the player closes the program's window, or the desktop's session ends. First it saves, without
// asking, the layout that is being edited and the settings that the server keeps. The game ends when the server has
// answered, or after three seconds.
#pragma once

namespace GameEnd {

// Saves, and then ends the game. If the layout can't be saved and `canStay` is true, the first call only shows a
// message box. The next call ends the game.
void Request(bool canStay);
// Whether the game is saving before it ends. Don't pause the game then, because a paused game doesn't call Update.
bool IsSaving();
// Ends the game as soon as everything is saved. Call this in every frame.
void Update();

}  // namespace GameEnd
