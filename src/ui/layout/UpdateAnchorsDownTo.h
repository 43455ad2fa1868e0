// For a window that measures its lists before it is first shown: until then, its anchors haven't been applied.
#pragma once

class Node;

// Applies the anchors of a node and everything above it, from the top down.
void UpdateAnchorsDownTo(Node& node);
