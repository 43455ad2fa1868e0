// If a lost connection has kept the player from playing for ten seconds, a message box asks whether to keep waiting.
// The box closes by itself when the connection is back.
#pragma once

namespace LineQuestion {

// Called once a frame.
void Update();

}  // namespace LineQuestion
