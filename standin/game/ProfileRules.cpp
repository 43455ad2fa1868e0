// Players as others see them, and the pictures of their profiles.
#include "standin/game/PlayerState.h"
#include "standin/game/Rules.h"
#include "standin/game/StandInGameServer.h"

namespace {

UserProfile& ProfileOf(Visit& visit) {
    // Checked first, because a player without an account has no info to hold a profile.
    if (!visit.player.info) throw Refusal{Ref_CmdResult::UNKNOWN_USER};
    return visit.player.info->profile.Make();
}

// The five pictures of a profile by their number, from 1.
Text& PictureOf(UserProfile& profile, int32_t index) {
    // Gives a reference into the profile, so the caller can assign to the chosen picture.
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
    // Set to an empty list at the start, so the reply has a list even when no id matches.
    res.briefProfiles = List<UserBriefProfile>::Empty();
    for (const Text& playerId : req.targetPlayerIds) {
        auto found = visit.players.All().find(playerId);
        // Ids without a stored profile are left out. The reply can be shorter than the request, so
        // its entries can't be matched by position.
        if (found != visit.players.All().end() && found->second.info && found->second.info->profile)
            res.briefProfiles.push_back(*found->second.info->profile);
    }
    return res;
}

// The game puts its picture there itself, and then tells that it has.
GetImageUploadUrlRes GetImageUploadUrl(Visit& visit, const GetImageUploadUrlReq& req) {
    Require(!req.requestedKey.empty());
    GetImageUploadUrlRes res;
    res.uploadUrl = visit.server.ImageAddress(req.requestedKey);
    res.uploadThumbUrl = visit.server.ImageAddress(req.requestedThumbKey);
    return res;
}

SetProfileImageRes SetProfileImage(Visit& visit, const SetProfileImageReq& req) {
    Require(!req.filename.empty());
    UserProfile& profile = ProfileOf(visit);
    SetProfileImageRes res;
    // Assigned from right to left: with a profileIndex of 3, the address goes into profile3Url and
    // from there into the reply. An index outside 1 to 5 is refused before anything is written.
    res.profileImageUri = PictureOf(profile, req.profileIndex) = visit.server.ImageAddress(req.filename);
    // profileUrl has its own copy of the address, so setting the same picture later without main
    // leaves it as it was.
    if (req.main) profile.profileUrl = res.profileImageUri;
    return res;
}

// A new handler has to be added to this list as well.
const Rules rules{GetBriefUserProfiles, GetImageUploadUrl, SetProfileImage};

}  // namespace
