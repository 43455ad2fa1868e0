// For reused widgets: a hasty second or third tap is meant for what the first one hit, not for what is shown there now.
#pragma once

class Node;

namespace Touch {

// Call it when the nodes below an object are reused to show something else. They then ignore further hasty taps.
void ForgetClickBelow(const Node& object);

}  // namespace Touch
