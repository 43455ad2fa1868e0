// Decides which table rows the game uses.
#pragma once

namespace VtUtil {

// Whether the game uses rows marked as test data. The server decides this. Rebuild VtNetGameData after a change.
inline bool AllowTestData = false;

// Whether a row with these values of IsShow and IsTestData is shown.
inline bool IsDBCShow(bool isShow, bool isTestData) { return isShow && (!isTestData || AllowTestData); }

}  // namespace VtUtil
