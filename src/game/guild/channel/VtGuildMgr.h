// The guild hall: the field that the members of a guild share, and its channel.
#pragma once

#include "core/state/Singleton.h"
#include "engine/scene/Callback.h"
#include "game/guild/channel/VtChannelMgr.h"

struct GuildProfile;

class VtGuildMgr final : public VtSingleton<VtGuildMgr, VtChannelMgr> {
    CLASS_TYPE(VtGuildMgr)

public:
    FieldType GetFieldType() const override;
    VtUIWindowChannelChat* ChatWindow() const override;
    std::shared_ptr<CDChannelChat> Chat() const override;

    // Enters the hall, or loads its field again after the guild has grown.
    void GetGuildInfo(bool reload);

    std::shared_ptr<GuildProfile> GuildInfo;  // null until the hall has been entered
    Callback<> TransDelegate;                 // runs when the loading window has closed
};
