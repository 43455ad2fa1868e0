// Asks where to go from the square or the guild hall, and takes the player there.
#pragma once

#include "engine/scene/Callback.h"

class VtChannelMgr;
enum class Ref_MessageBox : int32_t;

// Asks whether to go home or to the villa. Returns false, without asking, if the player has no parked car or no villa.
bool AskHomeOrVilla(VtChannelMgr& channel);
// Asks whether to go home or to another place. `goToOther` takes the player to the other place.
void AskHomeOrOther(VtChannelMgr& channel, Ref_MessageBox question, Callback<> goToOther);
