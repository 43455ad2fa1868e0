/*
 * Changes the start-up status, unless a hook returns true.
 */
#include "core/state/VtGameStatus.h"

#include "core/Hooks.h"

Text VtGameStatus::mDataVersion;

void VtGameStatus::Set(eVtGameStatus status) {
    if (!Hooks::changeGameStatus(status)) current = status;
}
