// The requests that save an edited field. When the server accepts one, its reply changes the real home and the edit
// ends. Otherwise the edit stays open with all its changes, and the player can save again.
#pragma once

#include <memory>

#include "engine/scene/Routine.h"
#include "net/PacketWait.h"

struct FieldEditReq;
struct GuildFieldEditReq;
struct REQ_FIELD_EDIT;

// One save, from the moment its request is built until its field is back on screen. It blocks input and a second save.
// Each routine hands it to the next one, so it is released even if one of them fails.
class LayoutSave {
public:
    explicit LayoutSave(eVtLock lock);
    ~LayoutSave();
    static bool IsDoing_OnEditComplete() { return isUnderWay; }

private:
    static inline bool isUnderWay = false;
    PacketWait wait;
};

namespace VtRequest {

Routine _Room_Edit_Nimbo(FieldEditReq req, std::unique_ptr<LayoutSave> save);
Routine _Guild_Edit_Nimbo(GuildFieldEditReq req, std::unique_ptr<LayoutSave> save);
// Called when an edit of the hall begins. If others have furnished the hall since the player came, it is loaded again
// at once, since the server would refuse to save over their work.
Routine _CheckGuildHall();
// Loads the hall as others have left it, and then the guild's items. The edit starts over with both.
Routine _RefreshGuildHall();
Routine _Room_Edit_Client(REQ_FIELD_EDIT req, std::unique_ptr<LayoutSave> save);

// Set while the result of a saved layout is applied: items that go back into the inventory then aren't marked as new.
extern bool m_isAddInventoryEditMode;

}  // namespace VtRequest
