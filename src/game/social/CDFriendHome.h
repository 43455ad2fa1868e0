// The home that is being visited, and its owner.
#pragma once

#include "engine/bind/Context.h"

class CDChar;
class CDHome;
class CDProfile;

class CDFriendHome final : public Context {
    CLASS_TYPE(CDFriendHome)

public:
    bool IsInit = false;  // filled by a visit

    // The owner and the home. Null before the first visit.
    std::shared_ptr<CDProfile> Profile;
    std::shared_ptr<CDChar> Char;
    std::shared_ptr<CDHome> Home;
    // Whether the player follows the owner.
    bool IsFriend() const;
    // Whether the owner's market stand has something on offer.
    bool IsExistSale() const;
};
