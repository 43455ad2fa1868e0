// The question at the way out of a shared field: home or to the villa, if a car stands there to drive with; else home
// or to the other shared field.
#pragma once

#include "engine/scene/Callback.h"

class VtChannelMgr;
class VtUIMessageBox;
enum class Ref_MessageBox : int32_t;

// `homeOrOther` is the second question. Its "no" calls `goToOther`. Whoever asks closes the box when the
// player leaves the field without an answer.
VtUIMessageBox* AskWhereToGo(VtChannelMgr& channel, Ref_MessageBox homeOrOther, Callback<> goToOther);
