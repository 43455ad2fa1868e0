// Players as others see them, and the pictures of their profiles.
#include "standin/game/Accounts.h"
#include "standin/game/Checks.h"
#include "standin/game/Goals.h"
#include "standin/game/Neighbours.h"
#include "standin/game/PlayerState.h"
#include "standin/game/Rules.h"
#include "standin/game/StandInGameServer.h"

namespace {

UserProfile& ProfileOf(Visit& visit) { return InfoOf(visit).profile.Make(); }

// The five pictures of a profile by their number, from 1.
Text& PictureOf(UserProfile& profile, int32_t index) {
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

GetBriefUserProfilesRes GetBriefUserProfiles(Visit& visit, const GetBriefUserProfilesReq& req) {
    Require(!req.targetPlayerIds.IsNone());
    GetBriefUserProfilesRes res;
    res.briefProfiles = List<UserBriefProfile>::Empty();
    for (const Text& playerId : req.targetPlayerIds)
        if (const std::optional<UserProfile> profile = FindProfile(visit, playerId))
            res.briefProfiles.push_back(*profile);
    return res;
}

GetProfileRes GetProfile(Visit& visit, const GetProfileReq& req) {
    const std::optional<UserProfile> profile = FindProfile(visit, req.targetPlayerId);
    if (!profile) throw Refusal{Ref_CmdResult::LEAVED_PLAYER};
    GetProfileRes res;
    res.profile = *profile;
    return res;
}

// The game sends all of it, whatever has changed. The nickname has a price, so it stays. A title must have been earned.
SetProfileRes SetProfile(Visit& visit, const SetProfileReq& req) {
    UserProfile& profile = ProfileOf(visit);
    Require(!req.todayWords.IsNone() && req.gender >= 0 && req.gender <= 2);
    const Box<UserAchievementInfo>& achievements = visit.player.achievements;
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

// The game puts its picture there itself, and then tells that it has.
GetImageUploadUrlRes GetImageUploadUrl(Visit& visit, const GetImageUploadUrlReq& req) {
    Require(!req.requestedKey.empty());
    GetImageUploadUrlRes res;
    res.uploadUrl = visit.server.images.AddressOf(req.requestedKey);
    res.uploadThumbUrl = visit.server.images.AddressOf(req.requestedThumbKey);
    return res;
}

// A profile keeps the name only: the game puts the image server's address before it.
SetProfileImageRes SetProfileImage(Visit& visit, const SetProfileImageReq& req) {
    Require(!req.filename.empty());
    UserProfile& profile = ProfileOf(visit);
    SetProfileImageRes res;
    res.profileImageUri = PictureOf(profile, req.profileIndex) = req.filename;
    if (req.main) profile.profileUrl = res.profileImageUri;
    Note(visit, Ref_StepType::CHANGE_PHOTO);
    return res;
}

const Rules rules{GetBriefUserProfiles, GetProfile, SetProfile, GetImageUploadUrl, SetProfileImage};

void GivePhoto(Visit& visit) {
    UserProfile& profile = ProfileOf(visit);
    profile.profileUrl = profile.profile1Url = "photo_cat.png";
}

void GiveMorePhotos(Visit& visit) {
    UserProfile& profile = ProfileOf(visit);
    profile.profileUrl = profile.profile2Url = "photo_rabbit.png";
    profile.profile3Url = "photo_dog.png";
}

const StartsWith photo(Account::Known, GivePhoto), morePhotos(Account::Rich, GiveMorePhotos);

}  // namespace
