// Requests around profiles and the pictures of the player and the guild.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Routine.h"

namespace VtRequest {

// Loads another player's profile and shows it, or tells why it can't be seen. An NPC's home is offered for a visit
// instead; only there, and in the developer mode, the nickname is used. With IsMyVisitor the player was chosen among
// the own visitors.
Routine _GetUserProfile(std::string playerId, std::string NickName, bool IsMyVisitor = false);

// Asks where to upload a picture, and stores the addresses in VtCloudUploadMgr.
Routine _GetImageUploadUrl(std::string SaveFileName, std::string SaveThumbnailFileName);
// Tell the server the names of an uploaded picture.
Routine _SetProfileUrl(int32_t Idx, bool IsMain, std::string FileName, std::string ThumbnailFileName);
Routine _SetGuildProfileUrl(std::string FileName, std::string ThumbnailFileName);

}  // namespace VtRequest
