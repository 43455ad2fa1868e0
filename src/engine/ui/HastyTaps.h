// For reused widgets: the further taps of a hasty double or triple tap are meant for what the first one hit.
#pragma once

class Node;

namespace Touch {

// Call it when the nodes below an object are reused to show something else.
void ForgetClickBelow(const Node& object);

}  // namespace Touch
