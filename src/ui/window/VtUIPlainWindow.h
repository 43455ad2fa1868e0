// Windows without a layout of their own: a plain frame with a part for each member of the window's class that refers to
// one, and a button for each operation that a layout could name. So every window can be opened from the day its class
// exists. The frame is the layout "PlainWindow".
#pragma once

#include "generated/enums/eVtWindowType.h"

class Node;
struct Type;

class VtUIPlainWindow {
public:
    // A window of the class that belongs to a type, or of the wanted one. While there is no such class, developers get
    // an empty window, and players none: null.
    static Node* Make(eVtWindowType windowType, const Type& wanted);
};
