// Functions for all slots that offer parts of a character: skin colours, hair, faces, clothes.
#pragma once

class CDChar;
class Node;
class UIRect;
class VtObjectHandler;
class VtUILayoutDrawItem;
struct DBC_CharPartData;

// Shows the head of `chooser` with `part`, if `part` is a skin colour, a hair colour or a face. `list` clips the head.
// For other parts, removes the head and returns false. The caller then shows the part's icon.
bool ShowPartOnHead(VtObjectHandler* head, const CDChar& chooser, const DBC_CharPartData& part, UIRect* list);
// Shows the name of a part that was just chosen, above or below the frame of its slot.
void ShowPartName(const DBC_CharPartData& part, const VtUILayoutDrawItem& slot, Node& frame);
