// The square: the field where all players can meet, and its channel.
#pragma once

#include "core/state/Singleton.h"
#include "game/guild/channel/VtChannelMgr.h"

class CDField;

class VtSquareMgr final : public VtSingleton<VtSquareMgr, VtChannelMgr> {
    CLASS_TYPE(VtSquareMgr)

public:
    void _ChannelJoin(int64_t nChannel, bool IsEnterCheck) override;
    FieldType GetFieldType() const override;
    VtUIWindowChannelChat* ChatWindow() const override;
    std::shared_ptr<CDChannelChat> Chat() const override;

    // The square's field in the player's home, or null.
    static std::shared_ptr<CDField> GetField();
    // Whether the player may enter. If not, a message says why.
    static bool IsSquareEnterCheck();
    // Leaves for the hall of the player's guild, or says why that isn't possible.
    static void GoToGuildHall();

private:
    static Routine _Join(int64_t nChannel);
};
