/*
 * Keeps the times of first receipt in an XML file in the documents folder. GetFirstSeen changes
 * only the list in memory, so the caller must pass the list to SaveAdminArticleInfoList afterwards
 * to keep a new time.
 */
#include "game/timeline/feed/AdminArticleInfo.h"

#include "core/files/VtUtilPath.h"
#include "core/files/VtXmlFiles.h"
#include "core/settings/Constants.h"
#include "engine/device/Files.h"
#include "net/VtNetwork.h"

static std::string GetPath() { return VtUtil::pathForDocumentsFile(Constants::FILE_ARTICLE_INFO); }

AdminArticleReadInfo LoadAdminArticleInfoList() {
    if (!Files::Exists(GetPath())) return {};
    return VtNetConstants::LoadXml<AdminArticleReadInfo>(GetPath()).value_or(AdminArticleReadInfo());
}

void SaveAdminArticleInfoList(const AdminArticleReadInfo& info) { VtNetConstants::SaveXmlLater(GetPath(), info); }

int64_t GetFirstSeen(AdminArticleReadInfo& info, const Text& articleId) {
    const auto known = std::ranges::find(info.Admininfolist, articleId, &AdminArticleInfo::articleid);
    if (known != info.Admininfolist.end()) return known->regTime;
    // Server time is used, so a wrong device clock doesn't affect the date.
    const int64_t now = VtNetwork::CalculateServerUtcNow().ToUnixMilliseconds();
    info.Admininfolist.push_back({articleId, now});
    return now;
}
