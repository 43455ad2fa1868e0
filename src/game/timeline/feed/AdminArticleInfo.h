// Keeps in a file when this device first received each of the operators' articles. The timeline uses that time as the
// article's date, so that news appears at the top for everybody who hasn't seen it yet.
#pragma once

#include "core/files/LocalRecords.h"

// Loads the list of received articles; empty if there is no readable file.
AdminArticleReadInfo LoadAdminArticleInfoList();
void SaveAdminArticleInfoList(const AdminArticleReadInfo& info);
// When an article was first seen. An article that `info` doesn't list yet is added with the present time.
int64_t GetFirstSeen(AdminArticleReadInfo& info, const Text& articleId);
