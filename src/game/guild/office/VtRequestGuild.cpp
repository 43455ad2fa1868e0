#include "game/guild/office/VtRequestGuild.h"

#include "game/NotBuilt.h"

Routine VtRequest::_ConfirmRejectJoinGuild() {
    NotBuilt();
    co_return;
}

Routine VtRequest::_RequestRecoverContribution(bool isRecover) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_RequestGuildGameData(bool reload) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_CheckExistingGreenHouse() {
    NotBuilt();
    co_return;
}
