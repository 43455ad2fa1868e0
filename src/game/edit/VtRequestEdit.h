// The requests that save an edited field. When the server accepts such a request, the reply changes the real home, and
// the edit ends. Otherwise the edit stays open with all its changes, and the player can save again. But if the player
// may no longer furnish the guild's hall, the edit ends unsaved.
#pragma once

#include <memory>

#include "engine/scene/Routine.h"
#include "net/PacketWait.h"

struct FieldEditReq;
struct GuildFieldEditReq;
struct REQ_FIELD_EDIT;

// Blocks input and other saves as long as it exists. The routines of a save keep it until the saved field is shown, or
// the save has failed.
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
// Called when an edit of the hall begins. Loads the hall again if other members have changed it since the player came.
// The server refuses to save an edit of an outdated hall.
Routine _CheckGuildHall();
// Loads the current hall and the guild's items from the server. Then the edit starts over.
Routine _RefreshGuildHall();
Routine _Room_Edit_Client(REQ_FIELD_EDIT req, std::unique_ptr<LayoutSave> save);

// True while the reply to a save is applied. During that time, items that are added to the inventory aren't marked as
// new.
extern bool m_isAddInventoryEditMode;

}  // namespace VtRequest
