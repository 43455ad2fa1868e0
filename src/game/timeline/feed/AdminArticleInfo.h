// A file with the times at which this device first received each article from the operators. The timeline shows this
// time as the article's date. So the news appears at the top for every player who hasn't seen it yet.
#pragma once

#include "core/files/LocalRecords.h"

// Loads the list of received articles; empty if there is no readable file.
AdminArticleReadInfo LoadAdminArticleInfoList();
void SaveAdminArticleInfoList(const AdminArticleReadInfo& info);
// Returns the time at which an article was first received. If `info` doesn't list the article yet, adds it with the
// present time.
int64_t GetFirstSeen(AdminArticleReadInfo& info, const Text& articleId);
