// A result code in words, for the log and for reports.
#pragma once

#include "generated/enums/Ref_CmdResult.h"

// The name of a result code, or its number if this version doesn't know the code.
inline std::string NameOf(Ref_CmdResult result) {
    const char* name = TypeOf<Ref_CmdResult>().NameOf(int32_t(result));
    return name ? name : std::to_string(int32_t(result));
}
