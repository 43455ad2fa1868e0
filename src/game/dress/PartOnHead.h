// Shows a skin colour, a hair colour or a face on the chooser's own head, in the slots that offer them.
#pragma once

class CDChar;
class UIRect;
class VtObjectHandler;
struct DBC_CharPartData;

// False, and the head is removed, for a part that its icon shows better. The list clips the head.
bool ShowPartOnHead(VtObjectHandler* head, const CDChar& chooser, const DBC_CharPartData& part, UIRect* list);
