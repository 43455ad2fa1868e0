// Decides which rows of the tables the game uses.
#pragma once

namespace VtUtil {

// Whether rows marked as test data count. The login reply sets it, and the tables' indexes are then rebuilt.
inline bool AllowTestData = false;

// Whether a row is shown, by its columns IsShow and IsTestData.
inline bool IsDBCShow(bool isShow, bool isTestData) { return isShow && (!isTestData || AllowTestData); }

}  // namespace VtUtil
