// Requests around profiles and the pictures of the player and the guild.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

// Loads another player's profile and shows it.
Routine _GetUserProfile(std::string playerId, std::string NickName);

// Asks where to upload a picture, and stores the addresses in VtCloudUploadMgr.
Routine _GetImageUploadUrl(std::string SaveFileName, std::string SaveThumbnailFileName);
// Tell the server the names of an uploaded picture.
Routine _SetProfileUrl(int32_t Idx, bool IsMain, std::string FileName, std::string ThumbnailFileName);
Routine _SetGuildProfileUrl(std::string FileName, std::string ThumbnailFileName);

}  // namespace VtRequest
