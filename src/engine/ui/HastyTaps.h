// A hasty second tap on a reused widget was meant for its old content, so the new content must ignore the tap.
#pragma once

class Node;

namespace Touch {

// Call this when nodes below the object are reused for something else. A hasty second tap on them then does nothing.
void ForgetClickBelow(const Node& object);

}  // namespace Touch
