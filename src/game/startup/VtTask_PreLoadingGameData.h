// The start-up task that reads the game's data tables, builds an index of the tables and prepares some managers. If
// anything fails, a message box ends the game.
#pragma once

#include "core/tasks/VtTask_Base.h"

class VtTask_PreLoadingGameData final : public VtTask_Base {
    CLASS_TYPE(VtTask_PreLoadingGameData)

public:
    explicit VtTask_PreLoadingGameData(int amount) { m_MyTaskAmount = amount; }
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_PreLoadingGameData()"; }
};
