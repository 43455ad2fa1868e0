// Shows a skin colour, a hair colour or a face on the chooser's own head, in the slots that offer them.
#pragma once

class CDChar;
class UIRect;
class VtObjectHandler;
struct DBC_CharPartData;

// The list clips the head. If the part's icon shows the part better, the head is removed, and the result is false.
bool ShowPartOnHead(VtObjectHandler* head, const CDChar& chooser, const DBC_CharPartData& part, UIRect* list);
