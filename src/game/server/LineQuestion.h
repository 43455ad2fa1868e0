// While there is no connection to the game server, requests stay pending. A player who has waited for one of them for
// ten seconds is asked whether to keep waiting. The question closes by itself when the connection is back. The game
// never ends unless the player says so.
#pragma once

namespace LineQuestion {

// Called once a frame.
void Update();

}  // namespace LineQuestion
