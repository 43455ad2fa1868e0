// The request board: what NPCs and friends ask the player for.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

struct VtDBRequest;

class CDRequest final : public Context, public SharedContext<CDRequest> {
    CLASS_TYPE(CDRequest)

public:
    void SetByDB(const VtDBRequest& dbRequest);
    // Makes the board in the field show the current requests.
    void ChangeAnimObject();
};
