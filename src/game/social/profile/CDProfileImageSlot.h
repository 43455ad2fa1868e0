// Another player's picture and name. Each dish has a list of these, for the players who have eaten from the dish.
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
