// The guild hall: the place that the members of a guild share, and its channel.
#pragma once

#include "core/state/Singleton.h"
#include "engine/scene/Callback.h"
#include "game/channel/VtChannelMgr.h"

struct GuildMember;
struct GuildProfile;
struct GuildZone;

class VtGuildMgr final : public VtSingleton<VtGuildMgr, VtChannelMgr> {
    CLASS_TYPE(VtGuildMgr)

public:
    FieldType GetFieldType() const override;
    VtUIWindowChannelChat* ChatWindow() const override;
    std::shared_ptr<CDChannelChat> Chat() const override;

    // Enters the hall, or loads its zones again after the guild has grown.
    void GetGuildInfo(bool reload);
    void SetGuildInfo(const GuildProfile& guildInfo);
    void SetGuildMember(const GuildMember& guildmemInfo);

    // When the guild gets new zones, call SetZones and then Reloading_Guild. Outside the hall, both functions do
    // nothing.
    void SetZones(const List<GuildZone>& zones);
    void UpdateZoneVisible();
    void Reloading_Guild();

    // Takes the player from the hall to the square. If the player isn't in a channel, takes the player home instead.
    void ChannelLeaveGoSquare();

    // Called when the player has been expelled from the guild. The player leaves its hall at once.
    static void OnExpelled();
    // Whether the player has been expelled from the guild, but is still in its hall.
    static bool IsSentAway();

    // GuildInfo and GuildMemInfo are null until the player enters the hall, and again after the player has left the
    // guild.
    std::shared_ptr<GuildProfile> GuildInfo;
    std::shared_ptr<GuildMember> GuildMemInfo;  // the player's own membership
    Callback<> TransDelegate;                   // runs when the loading window has closed

private:
    static Routine _ReloadAfterEdit();
    FieldPolicy GetFieldPolicy() const override;
    int64_t DefaultChannel() const override;
    void OnArrived() override;
    void SendAway();
    bool IsNewMaster() const;
    void TransGuildMaster();
};
