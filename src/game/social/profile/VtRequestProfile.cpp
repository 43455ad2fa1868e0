#include "game/social/profile/VtRequestProfile.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

Routine VtRequest::_GetUserProfile(std::string playerId, std::string NickName) {
    NotBuilt();
    VtUIGlobalWindowMgr::Get()->ShowWindow(eVtWindowType::Profile_Friend, true);  // says "Coming soon!"
    co_return;
}

Routine VtRequest::_GetImageUploadUrl(std::string SaveFileName, std::string SaveThumbnailFileName) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_SetProfileUrl(int32_t Idx, bool IsMain, std::string FileName, std::string ThumbnailFileName) {
    NotBuilt();
    co_return;
}

Routine VtRequest::_SetGuildProfileUrl(std::string FileName, std::string ThumbnailFileName) {
    NotBuilt();
    co_return;
}
