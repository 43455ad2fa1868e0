// A window's anchors are applied when the window is first shown. To measure the window's lists earlier, call this
// function first.
#pragma once

class Node;

// Applies the anchors of a node and everything above it, from the top down.
void UpdateAnchorsDownTo(Node& node);
