// When the player has been unable to play for ten seconds because the connection is lost, asks whether to keep waiting.
// The question closes by itself when the connection is back.
#pragma once

namespace LineQuestion {

// Called once a frame.
void Update();

}  // namespace LineQuestion
