// For tests of failed requests, after which the game may show message boxes, try again or log in again.
#pragma once

#include "core/state/VtGameStatus.h"
#include "generated/enums/eVtGameStatus.h"
#include "net/VtNetwork.h"
#include "script/ScriptedGame.h"
#include "ui/common/VtUIMessageBox.h"

// Presses OK in every message box. Returns when the game has shown no box and sent no request for some seconds.
inline void AgreeUntilQuiet(ScriptedGame& game, int quietSeconds = 3) {
    for (int quiet = 0, rounds = 0; quiet < quietSeconds && rounds < 200; ++rounds) {
        game.Wait(1);
        VtUIMessageBox* box = ScriptedGame::GetTopBox();
        quiet = box || VtNetwork::IsRequesting() || VtGameStatus::Get() != eVtGameStatus::Playing ? 0 : quiet + 1;
        if (box) box->OnButtonOk();
    }
}
