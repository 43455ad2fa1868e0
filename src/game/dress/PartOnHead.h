// The slots in which a skin colour, a hair colour or a face is chosen show it on the chooser's own head.
#pragma once

class CDChar;
class UIRect;
class VtObjectHandler;
struct DBC_CharPartData;

// False, and the head is gone, for a part that its icon shows better. The list cuts off what lies outside.
bool ShowPartOnHead(VtObjectHandler* head, const CDChar& chooser, const DBC_CharPartData& part, UIRect* list);
