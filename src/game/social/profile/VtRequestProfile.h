// Requests around profiles, greetings, and the pictures of the player and the guild.
#pragma once

#include "engine/base/Containers.h"
#include "engine/base/Date.h"
#include "engine/scene/Routine.h"

class CDProfile;
enum class Type_FriendScriptType : int32_t;
struct SetProfileReq;

namespace VtRequest {

// Loads and shows another player's profile. For an NPC, asks whether to visit the NPC's home instead.
// NickName is only used for NPCs and in the developer mode.
// Set IsMyVisitor if the profile is opened from the list of the player's own visitors.
Routine _GetUserProfile(std::string playerId, std::string NickName, bool IsMyVisitor = false);
// Loads the player's own profile into VtUIWindowPopupProfile. Doesn't open this window.
Routine _Profile_Update();

// These functions are in VtRequestProfileEdit.cpp. They change the player's profile and greetings.

// An edit must send the whole profile, so this request contains all current values.
SetProfileReq MakeProfileRequest(const CDProfile& profile);
Routine _Edit_Info(int32_t gender, Date birthday, bool showbirthday);
Routine _Edit_TodayMessage(std::string EditTodayMessage);
// Replaces all of the player's greetings with random ones, and opens the greetings window. Call this only for a player
// who has no greetings yet.
Routine _Greeting_SetRandomMessage();
// Opens the greetings window. If the greetings aren't known yet, loads them first.
Routine _Greeting_GetMessage();
// Stores one of the greetings. The index counts from 1.
Routine _Greeting_SetMessage(Type_FriendScriptType type, int32_t index, std::string message);

// These functions are in VtRequestProfilePhoto.cpp. Idx is the slot of one of the player's five photos, from 1 to 5.

// Asks the server where to upload a picture, and stores the addresses in VtCloudUploadMgr.
Routine _GetImageUploadUrl(std::string SaveFileName, std::string SaveThumbnailFileName);
// Tells the server the file names of an uploaded picture.
Routine _SetProfileUrl(int32_t Idx, bool IsMain, std::string FileName, std::string ThumbnailFileName);
// Like _SetProfileUrl, but for a photo from the messenger. Doesn't update the photo preview.
Routine _SetOrrinProfileUrl(int32_t Idx, bool IsMain, std::string FileName, std::string ThumbnailFileName);
Routine _SetGuildProfileUrl(std::string FileName, std::string ThumbnailFileName);
Routine _SetMainProfileUrl(int32_t Idx);
Routine _DeleteProfileUrl(int32_t Idx);

}  // namespace VtRequest
