// Players as others see them, and the pictures of their profiles.
#include "core/settings/VtServerConstants.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "generated/net/quest.h"
#include "generated/net/session.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"
#include "standin/game/StandInGameServer.h"

namespace {

// Must match the cases in PictureOf. DeleteProfileImage counts down from it, so with 6 each
// deletion would reach the default case and be refused.
constexpr int32_t pictureCount = 5;

UserProfile& ProfileOf(RequestContext& context) { return InfoOf(context).profile.Make(); }

// Returns one of the profile's five pictures. `index` starts at 1.
Text& PictureOf(UserProfile& profile, int32_t index) {
    // Returns a reference to the field, so assigning to the result changes the profile.
    switch (index) {
        case 1:
            return profile.profile1Url;
        case 2:
            return profile.profile2Url;
        case 3:
            return profile.profile3Url;
        case 4:
            return profile.profile4Url;
        case 5:
            return profile.profile5Url;
        default:
            throw Refusal{Ref_CmdResult::NIMBO_INVALIDPARAMETER};
    }
}

GetBriefUserProfilesRes GetBriefUserProfiles(RequestContext& context, const GetBriefUserProfilesReq& req) {
    // Refuses only a missing list. An empty one passes.
    Require(!req.targetPlayerIds.IsNone());
    GetBriefUserProfilesRes res;
    res.briefProfiles = ListBriefProfiles(context, req.targetPlayerIds);
    return res;
}

GetProfileRes GetProfile(RequestContext& context, const GetProfileReq& req) {
    const std::optional<UserProfile> profile = FindProfile(context, req.targetPlayerId);
    if (!profile) throw Refusal{Ref_CmdResult::LEAVED_PLAYER};
    GetProfileRes res;
    res.profile = *profile;
    res.equipedDressroomItems = List<UserDressroomItem>::Empty();
    // Sends the clothes as a list, without their dictionary keys.
    for (const auto& [id, clothes] : RequirePlayer(context, req.targetPlayerId).info->equipedDressroomItems)
        res.equipedDressroomItems.push_back(clothes);
    return res;
}

// Stores the player's edited profile. Ignores the nickname, because another request changes the nickname for a price.
// Refuses a title that the player hasn't earned.
SetProfileRes SetProfile(RequestContext& context, const SetProfileReq& req) {
    // All checks come before the first assignment, so a refused request leaves the profile as it
    // was.
    constexpr int32_t oldest = 150;  // in years; the game offers no earlier birth year
    static const VtServerConstants constants;
    UserProfile& profile = ProfileOf(context);
    Require(req.gender >= 0 && req.gender <= 2);
    const Date birthday = Date::FromUnixMilliseconds(req.birthday);
    // Compares only years. In 2024, birth years from 1874 to 2024 are accepted.
    Require(birthday.Year() <= context.now.Year() && birthday.Year() >= context.now.Year() - oldest);
    RequireText(req.todayWords, size_t(constants.USER_GREETING_TEXT_MAX()));
    const Box<UserAchievementInfo>& achievements = context.player.achievements;
    // Title 0 means no title and needs no achievement. A player without achievement data can
    // choose only that, and the data is tested before its map is read.
    RefuseUnless(req.titleId == 0 || (achievements && achievements->rewardedUserAchievementMap.Contains(req.titleId)),
                 Ref_CmdResult::NOT_FOUND_ACHIEVE);
    profile.titleId = req.titleId;
    profile.gender = req.gender;
    profile.todayWord = req.todayWords;
    profile.birthday = req.birthday;
    profile.showBirthday = req.showBirthDay;
    SetProfileRes res;
    res.profile = profile;
    return res;
}

// Tells the game where to upload a picture. After the upload, the game sends the picture's file name in
// SetProfileImageReq, SetMarkImageReq or WriteGameFeedArticleReq.
GetImageUploadUrlRes GetImageUploadUrl(RequestContext& context, const GetImageUploadUrlReq& req) {
    // Both names are checked before an address is made from either. Nothing is stored in the
    // profile until SetProfileImage.
    Require(StandInImageServer::IsFileName(req.requestedKey) && StandInImageServer::IsFileName(req.requestedThumbKey));
    GetImageUploadUrlRes res;
    res.uploadUrl = context.server.images.UploadAddressOf(req.requestedKey);
    res.uploadThumbUrl = context.server.images.UploadAddressOf(req.requestedThumbKey);
    return res;
}

// Tells two failures apart: a malformed name fails the general check, and a well-formed name that
// was never uploaded gets NIMBO_NOTEXISTDATA.
void RequireUploaded(const RequestContext& context, const Text& fileName) {
    Require(StandInImageServer::IsFileName(fileName));
    RefuseUnless(context.server.images.Has(fileName), Ref_CmdResult::NIMBO_NOTEXISTDATA);
}

// Stores the name of a picture in the profile. The game adds the image server's address.
SetProfileImageRes SetProfileImage(RequestContext& context, const SetProfileImageReq& req) {
    UserProfile& profile = ProfileOf(context);
    Text& picture = PictureOf(profile, req.profileIndex);
    RequireUploaded(context, req.filename);
    SetProfileImageRes res;
    // Must be worked out before the picture is overwritten. If a.png is the main picture and b.png
    // replaces it in the same place, b.png becomes the main one. Compared afterwards, the names
    // would differ, and the profile would still point to a.png. The first picture of a profile
    // also becomes the main one.
    const bool isMain = req.main || profile.profileUrl.empty() || profile.profileUrl == picture;
    res.profileImageUri = picture = req.filename;
    if (isMain) profile.profileUrl = res.profileImageUri;
    Note(context, Ref_StepType::CHANGE_PHOTO);
    return res;
}

ChangeMainProfileImageRes ChangeMainProfileImage(RequestContext& context, const ChangeMainProfileImageReq& req) {
    UserProfile& profile = ProfileOf(context);
    const Text& picture = PictureOf(profile, req.profileIndex);
    // An empty place can't be chosen, so this request never clears the main picture.
    RefuseUnless(!picture.empty(), Ref_CmdResult::NIMBO_NOTEXISTDATA);
    ChangeMainProfileImageRes res;
    res.mainProfileImageUri = profile.profileUrl = picture;
    return res;
}

// Deletes a picture. If the main picture is deleted, the first of the other pictures becomes the main one.
DeleteProfileImageRes DeleteProfileImage(RequestContext& context, const DeleteProfileImageReq& req) {
    UserProfile& profile = ProfileOf(context);
    Text& picture = PictureOf(profile, req.profileIndex);
    RefuseUnless(!picture.empty(), Ref_CmdResult::NIMBO_NOTEXISTDATA);
    // The main picture is known only by its file name, so the comparison must happen before the
    // name is cleared.
    if (profile.profileUrl == picture) profile.profileUrl = "";
    picture = "";
    // Stays 0 if no picture is left.
    int32_t main = 0;
    // Counts down so that the lowest matching index is stored last. If pictures 3 and 5 remain
    // after the main one is deleted, `main` becomes 5 and then 3. If another picture was deleted,
    // only the place that holds the main picture matches, and the answer gives its index.
    for (int32_t index = pictureCount; index >= 1; --index) {
        const Text& other = PictureOf(profile, index);
        if (!other.empty() && (profile.profileUrl.empty() || profile.profileUrl == other)) main = index;
    }
    if (main != 0) profile.profileUrl = PictureOf(profile, main);
    DeleteProfileImageRes res;
    res.mainProfileIndex = main;
    return res;
}

SetMarkImageRes SetMarkImage(RequestContext& context, const SetMarkImageReq& req) {
    // The picture is uploaded in the same way as a profile picture, but its name is stored with
    // the guild, and only for the guild's master.
    RequireUploaded(context, req.filename);
    SetMarkImageRes res;
    res.imageUri = RequireGuildOfMaster(context).Own<GuildHall>().mark = req.filename;
    return res;
}

const Rules rules{GetBriefUserProfiles,   GetProfile,         SetProfile,  GetImageUploadUrl, SetProfileImage,
                  ChangeMainProfileImage, DeleteProfileImage, SetMarkImage};

void GivePhoto(RequestContext& context) {
    UserProfile& profile = ProfileOf(context);
    // Both fields need the same name, because the main picture's place is found by comparing
    // names.
    profile.profileUrl = profile.profile1Url = "photo_cat.png";
}

void GiveMorePhotos(RequestContext& context) {
    UserProfile& profile = ProfileOf(context);
    // The main picture is in place 2 here, so the main picture isn't simply the first place.
    profile.profileUrl = profile.profile2Url = "photo_rabbit.png";
    profile.profile3Url = "photo_dog.png";
}

const StartsWith photo(Account::Known, GivePhoto), morePhotos(Account::Rich, GiveMorePhotos);

}  // namespace
