// When a lost connection has kept the player from playing for ten seconds, asks whether to keep waiting. The question
// closes by itself when the connection is back.
#pragma once

namespace LineQuestion {

// Called once a frame.
void Update();

}  // namespace LineQuestion
