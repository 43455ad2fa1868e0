// The questions at the way out of a shared field. The answer leads there.
#pragma once

#include "engine/scene/Callback.h"

class VtChannelMgr;
enum class Ref_MessageBox : int32_t;

// Home, or to the villa? False, without a question, if no car stands there to drive with.
bool AskHomeOrVilla(VtChannelMgr& channel);
// Home, or to the other shared field? The question's "no" calls `goToOther`.
void AskHomeOrOther(VtChannelMgr& channel, Ref_MessageBox question, Callback<> goToOther);
