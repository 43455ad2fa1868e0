// The player closes the program's window, or the desktop's session ends. What is being furnished is saved first, as the
// back key does it. The game ends with the server's answer, whatever that says, and after three seconds at the latest.
#pragma once

namespace GameEnd {

// The second call ends the game at once.
void Request();
// Once a frame.
void Update();

}  // namespace GameEnd
