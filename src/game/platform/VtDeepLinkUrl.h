// Links into the game, as the tables and the platform's promotions hold them: "velmoralink://SHOPOPEN.103". The word
// before the first dot is the link's kind (Type_VelmoralinkType, or its number), and the rest is its value.
// "nimbolink://" means the same. Links to the web are for VtPlatformMgr::ShowWebPage.
#pragma once

#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"

enum class Type_VelmoralinkType : int32_t;

class VtDeepLinkUrl {
public:
    // Reads a link's type and value. Returns false for an invalid link, with the type Max and an empty value.
    static bool ParseDeepLinkUrl(std::string_view linkurl, Type_VelmoralinkType& type, std::string& value);
    // Follows a link. Returns whether it could.
    static bool VelmoraDeppLinkUrl(std::string_view linkurl);
    // Opens the shop that a promotion leads to, and ends when the player has left it. Other links do nothing.
    static Routine _PromotionDeepLink(std::string deepLinkUrl);

private:
    static bool OpenShop(Type_VelmoralinkType type, int32_t tab);
};
