// For widgets that are used again: the other taps of a hasty double or triple tap are for what the first one was on.
#pragma once

class Node;

namespace Touch {

// What is below this object shows something else from now on, though its nodes are the same.
void ForgetClickBelow(const Node& object);

}  // namespace Touch
