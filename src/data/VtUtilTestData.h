// Which rows of the tables count.
#pragma once

namespace VtUtil {

// Whether rows that are marked as test data do. The login reply says so; what is derived from the tables is then made
// anew.
inline bool AllowTestData = false;

// Whether a row is shown, by its columns IsShow and IsTestData.
inline bool IsDBCShow(bool isShow, bool isTestData) { return isShow && (!isTestData || AllowTestData); }

}  // namespace VtUtil
