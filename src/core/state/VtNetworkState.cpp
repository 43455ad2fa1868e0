/*
 * Names the server kinds and holds the player's ID.
 */
#include "core/state/VtNetworkState.h"

ENUM_VALUES(eVtNetworkKind, {"None", 0}, {"Client", 1}, {"Http", 2}, {"Nimbo", 3})

Text VtNetworkState::m_userID;
