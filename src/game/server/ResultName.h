// A result code in words, for the log and for reports.
#pragma once

#include "generated/enums/Ref_CmdResult.h"

// Returns the number of a code that this version doesn't know.
inline std::string NameOf(Ref_CmdResult result) {
    const char* name = TypeOf<Ref_CmdResult>().NameOf(int32_t(result));
    return name ? name : std::to_string(int32_t(result));
}
