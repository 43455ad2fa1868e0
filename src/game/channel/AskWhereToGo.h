// Asks where to go from a shared field, and takes the player there.
#pragma once

#include "engine/scene/Callback.h"

class VtChannelMgr;
enum class Ref_MessageBox : int32_t;

// Home, or to the villa? False, without a question, if the player has no parked car or no villa.
bool AskHomeOrVilla(VtChannelMgr& channel);
// Home, or to the other shared field? The question's "no" calls `goToOther`.
void AskHomeOrOther(VtChannelMgr& channel, Ref_MessageBox question, Callback<> goToOther);
