// Functions for all slots that offer parts of a character: skin colours, hair, faces, clothes.
#pragma once

class CDChar;
class Node;
class UIRect;
class VtObjectHandler;
class VtUILayoutDrawItem;
struct DBC_CharPartData;

// Shows a skin colour, a hair colour or a face on the chooser's own head, which the list clips. If the part's icon
// shows the part better, the head is removed, and the result is false.
bool ShowPartOnHead(VtObjectHandler* head, const CDChar& chooser, const DBC_CharPartData& part, UIRect* list);
// Shows the name of a part that was just chosen, above or below the frame of its slot.
void ShowPartName(const DBC_CharPartData& part, const VtUILayoutDrawItem& slot, Node& frame);
