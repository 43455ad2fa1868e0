// Follows links to places in the game, such as "velmoralink://SHOPOPEN.103" or "nimbolink://SHOPOPEN.103". Game tables
// and the platform's promotions contain such links. SHOPOPEN is the link's type: a name or number of
// Type_VelmoralinkType. 103 is the link's value. For web pages, use VtPlatformMgr::ShowWebPage.
#pragma once

#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"

enum class Type_VelmoralinkType : int32_t;

class VtDeepLinkUrl {
public:
    // Reads a link's type and value. If the link is invalid, returns false, sets `type` to Max and empties `value`.
    static bool ParseDeepLinkUrl(std::string_view linkurl, Type_VelmoralinkType& type, std::string& value);
    // Follows a link. Returns whether it could. Links of an unknown type do nothing, but return true.
    static bool VelmoraDeppLinkUrl(std::string_view linkurl);
    // Opens the shop to which a promotion's link leads, and ends when the player has left the shop. Does nothing if the
    // link leads elsewhere.
    static Routine _PromotionDeepLink(std::string deepLinkUrl);

private:
    static bool OpenShop(Type_VelmoralinkType type, int32_t tab);
};
