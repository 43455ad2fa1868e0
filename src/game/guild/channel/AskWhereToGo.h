// The question at the way out of a shared field: home or to the villa, if a car stands there to drive with; else home
// or to the other shared field.
#pragma once

#include "engine/scene/Callback.h"

class VtChannelMgr;
enum class Ref_MessageBox : int32_t;

// `homeOrOther` is the second question. Its "no" calls `goToOther`.
void AskWhereToGo(VtChannelMgr& channel, Ref_MessageBox homeOrOther, Callback<> goToOther);
