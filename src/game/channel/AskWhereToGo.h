// Asks where to go from a shared field, and takes the player there.
#pragma once

#include "engine/scene/Callback.h"

class VtChannelMgr;
enum class Ref_MessageBox : int32_t;

// Asks: home, or to the villa? Returns false, without asking, if the player has no parked car or no villa.
bool AskHomeOrVilla(VtChannelMgr& channel);
// Asks: home, or to the other shared field? The answer "no" calls `goToOther`.
void AskHomeOrOther(VtChannelMgr& channel, Ref_MessageBox question, Callback<> goToOther);
