// Saves the player's changes without asking, and then ends the game. Saving takes at most three seconds.
#pragma once

namespace GameEnd {

// Saves, and then ends the game. If `canStay` is true and the layout can't be saved, only a second call ends the game.
void Request(bool canStay);
// Whether the game is saving before it ends. Don't pause the game then, because a paused game doesn't call Update.
bool IsSaving();
// Call this in every frame. After a Request, it ends the game as soon as everything is saved.
void Update();

}  // namespace GameEnd
