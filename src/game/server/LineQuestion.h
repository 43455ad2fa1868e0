// While there is no line to the game server, requests simply go on. A player who has waited for one of them for ten
// seconds is asked whether to wait on. The question goes by itself when the line is back, and only the player ends the
// game.
#pragma once

namespace LineQuestion {

// Once a frame.
void Update();

}  // namespace LineQuestion
