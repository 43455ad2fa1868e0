// Another player as a picture with a name. A dish keeps one for each visitor who has eaten from it.
#pragma once

#include "engine/bind/Context.h"

class CDProfileImageSlot final : public Context {
    CLASS_TYPE(CDProfileImageSlot)

public:
    std::shared_ptr<CDProfileImageSlot> Clone() const { return std::make_shared<CDProfileImageSlot>(*this); }
    void CopyTo(CDProfileImageSlot& destination) const { destination = *this; }

    OBSERVABLE(Text, PlayerID, "")
    OBSERVABLE(Text, ProfileUrl, "")
    OBSERVABLE(bool, IsInvalidUser, false)  // the server sent no nickname
    OBSERVABLE(bool, IsNpc, false)
    OBSERVABLE(Text, PlayerNickName, "")
};
