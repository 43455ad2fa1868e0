// The base of shared contexts about the player's guild. They are dropped at each login, and whenever the player leaves
// a guild or is expelled:
//
//     class CDGuild final : public Context, public GuildContext<CDGuild> { ... };
//     ForgetGuild();
#pragma once

#include <map>
#include <typeindex>

#include "game/player/SharedContext.h"

class GuildContexts final : public SharedContext<GuildContexts> {
public:
    std::map<std::type_index, std::shared_ptr<void>> contexts;
};

template <class Self>
class GuildContext {
public:
    // The context; never null.
    static std::shared_ptr<Self> Get() {
        std::shared_ptr<void>& context = GuildContexts::Get()->contexts[typeid(Self)];
        if (!context) context = std::make_shared<Self>();
        return std::static_pointer_cast<Self>(context);
    }
};

// Drops all data about the guild: every GuildContext, the hall manager's data, and the marks for unread news.
void ForgetGuild();
// Called when the guild has expelled the player.
void OnExpelledFromGuild();

// Called when a guild has answered the player's application. Closes the window in which the player has applied.
void OnGuildAnswer(bool isAccepted);
