// Requests around profiles, greetings, and the pictures of the player and the guild.
#pragma once

#include "engine/base/Containers.h"
#include "engine/base/Date.h"
#include "engine/scene/Routine.h"

class CDProfile;
enum class Type_FriendScriptType : int32_t;
struct SetProfileReq;

namespace VtRequest {

// Loads another player's profile and shows it, or tells why it can't be seen. An NPC's home is offered for a visit
// instead; only there, and in the developer mode, the nickname is used. With IsMyVisitor the other player was chosen
// from the list of this one's visitors.
Routine _GetUserProfile(std::string playerId, std::string NickName, bool IsMyVisitor = false);
// Loads the player's own profile, and hands it to its popup.
Routine _Profile_Update();

// VtRequestProfileEdit.cpp: what the player tells of themselves.

// Makes the request for an edit, with the present profile: every edit sends all of it.
SetProfileReq MakeProfileRequest(const CDProfile& profile);
Routine _Edit_Info(int32_t gender, Date birthday, bool showbirthday);
Routine _Edit_TodayMessage(std::string EditTodayMessage);
// Chooses the first greetings, stores them and opens their window.
Routine _Greeting_SetRandomMessage();
// Opens the window, with the greetings loaded if need be.
Routine _Greeting_GetMessage();
// Stores one of the greetings. The index counts from 1.
Routine _Greeting_SetMessage(Type_FriendScriptType type, int32_t index, std::string message);

// VtRequestProfilePhoto.cpp: the five photos, by their slot from 1, and the guild's mark.

// Asks where to upload a picture, and stores the addresses in VtCloudUploadMgr.
Routine _GetImageUploadUrl(std::string SaveFileName, std::string SaveThumbnailFileName);
// Tell the server the names of an uploaded picture.
Routine _SetProfileUrl(int32_t Idx, bool IsMain, std::string FileName, std::string ThumbnailFileName);
// Like _SetProfileUrl, for a photo from the messenger: changes the profile without a message or a window.
Routine _SetOrrinProfileUrl(int32_t Idx, bool IsMain, std::string FileName, std::string ThumbnailFileName);
Routine _SetGuildProfileUrl(std::string FileName, std::string ThumbnailFileName);
Routine _SetMainProfileUrl(int32_t Idx);
Routine _DeleteProfileUrl(int32_t Idx);

}  // namespace VtRequest
