// Manages the square, the place where all players can meet.
#pragma once

#include "core/state/Singleton.h"
#include "game/channel/VtChannelMgr.h"

class VtSquareMgr final : public VtSingleton<VtSquareMgr, VtChannelMgr> {
    CLASS_TYPE(VtSquareMgr)

public:
    // The highest channel number that a player can ask for. The lowest is 1.
    static constexpr int64_t LastChannel = 9'999'999;

    FieldType GetFieldType() const override;
    VtUIWindowChannelChat* ChatWindow() const override;
    std::shared_ptr<CDChannelChat> Chat() const override;

    // Leaves for the hall of the player's guild, or says why that isn't possible.
    static void GoToGuildHall();
    // Opens the guest book. The writers of its recent entries then no longer appear in the player's home.
    static void OnChatBallonDialogClick();

private:
    FieldPolicy GetFieldPolicy() const override;
    void OnArrived() override;
};
