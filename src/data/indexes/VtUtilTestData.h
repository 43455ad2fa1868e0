// Decides which rows of the tables the game uses.
#pragma once

namespace VtUtil {

// Whether the game uses rows marked as test data. The server decides this. Rebuild VtNetGameData after a change.
inline bool AllowTestData = false;

// Whether a row is shown, by its columns IsShow and IsTestData.
inline bool IsDBCShow(bool isShow, bool isTestData) { return isShow && (!isTestData || AllowTestData); }

}  // namespace VtUtil
