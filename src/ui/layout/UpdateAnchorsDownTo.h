// For a window that measures its lists before it is first shown: until then, nothing in it has followed its anchors.
#pragma once

class Node;

// Applies the anchors of a node and everything above it, from the top down.
void UpdateAnchorsDownTo(Node& node);
