// The local server's answers about the player's name, photos, body and options.
#include "core/files/VtLocalFileDB.h"
#include "data/rules/Discount.h"
#include "engine/base/Members.h"
#include "game/devtools/localdb/LocalAvatars.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/data/DBC_CharChangeData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/enums/Ref_CharChangeData.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_CharChangeSetType.h"
#include "generated/net/localaccount.h"

using namespace LocalDB;

namespace {

using enum Ref_CmdResult;

// The search covers all stored users, the asking player included, so a request for the name one
// already has counts as taken too. Users without a profile are skipped before their name is read.
bool IsTaken(const Text& nickname) {
    const LocalUsers users;
    return std::ranges::any_of(users->GetDataAll(), [&](const auto& entry) {
        return entry.second.Profile && entry.second.Profile->NickName == nickname;
    });
}

// Payment is the last check, so an empty or taken name costs the player nothing. The name is
// written only once the price is paid.
VtCmdResult ChangeNickname(const REQ_CHANGE_NICKNAME& req) {
    return AnswerPlayer<RES_CHANGE_NICKNAME>(req, [&](VtDBUser& user, RES_CHANGE_NICKNAME& res) {
        const auto terms = DBC_CharChangeData::GetData(int32_t(Type_CharChangeSetType::CHANGENICKNAME), false);
        if (!terms || req.m_NickName.empty()) return INVALID_PARAM;
        if (IsTaken(req.m_NickName)) return DUP_USER_NICKNAME;
        // A row can hold a SaleValue while IsSale is off. In that case 0 is passed, so the value
        // doesn't touch the price.
        const int32_t price = NicknamePrice(terms->BuyPriceValue, terms->IsSale ? terms->SaleValue : 0);
        if (!PayIfNotFree(*user.Profile, terms->BuyPriceType, price)) return NOT_ENOUGH_PRICE;
        user.Profile->NickName = req.m_NickName;
        res.m_DbProfile = user.Profile;
        return SUCCESS;
    });
}

// The photo in one of the profile's five places; null for any other place.
Text* FindPhoto(VtDBProfile& profile, int32_t place) {
    Text* const photos[] = {&profile.ProfileUrl, &profile.Profile2Url, &profile.Profile3Url, &profile.Profile4Url,
                            &profile.Profile5Url};
    // Places count from 1: place 1 gives photos[0] and place 5 gives photos[4], while 0 and 6 give
    // null. The result points into the profile, so callers change the photo by writing through it.
    return place >= 1 && place <= std::ssize(photos) ? photos[place - 1] : nullptr;
}

// Changes a photo. The local server can't take uploads, so it picks a sample picture, if an image server is set.
VtCmdResult ChangePhoto(const REQ_CHANGE_PROFILE_URL& req) {
    return AnswerPlayer<RES_CHANGE_PROFILE_URL>(req, [&](VtDBUser& user, RES_CHANGE_PROFILE_URL& res) {
        Text* photo = FindPhoto(*user.Profile, req.Idx);
        if (!photo) return INVALID_PARAM;
        res.Url = VtNetFunction::GetRandomProfileUrl();
        // If there is no sample picture, the old photo stays. The request still succeeds, with an
        // empty Url in the reply.
        if (!res.Url.empty()) *photo = res.Url;
        res.Idx = req.Idx;
        return SUCCESS;
    });
}

// Empties the place and doesn't close the gap, so the other photos keep their numbers.
VtCmdResult DeletePhoto(const REQ_DELETE_PROFILE_URL& req) {
    return AnswerPlayer<RES_DELETE_PROFILE_URL>(req, [&](VtDBUser& user, RES_DELETE_PROFILE_URL& res) {
        Text* photo = FindPhoto(*user.Profile, req.Idx);
        if (!photo) return INVALID_PARAM;
        *photo = "";
        res.Idx = req.Idx;
        return SUCCESS;
    });
}

VtCmdResult ChooseMainPhoto(const REQ_SET_MAINPROFILE_IDX& req) {
    return AnswerPlayer<RES_SET_MAINPROFILE_IDX>(req, [&](VtDBUser& user, RES_SET_MAINPROFILE_IDX& res) {
        // FindPhoto serves only as the range check here. A place from 1 to 5 is accepted even if
        // it holds no photo.
        if (!FindPhoto(*user.Profile, req.Idx)) return INVALID_PARAM;
        user.Profile->MainProfileUrlIdx = res.Idx = req.Idx;
        return SUCCESS;
    });
}

// Changes parts of the body, for a price. After a change of the body type, the player wears nothing.
VtCmdResult ChangeBody(const Req_CharPartChange& req) {
    return AnswerPlayer<Res_CharPartChange>(req, [&](VtDBUser& user, Res_CharPartChange& res) {
        const Row<DBC_CharChangeData> terms = DBC_CharChangeData::GetData(Ref_CharChangeData::DRESSROOM, false);
        VtDBAvatar* avatar = user.AvatarStorage->AvatarDic.Find(user.AvatarStorage->CurAvatarId);
        if (!terms || !avatar || req.charPartChangeInfos.empty()) return INVALID_PARAM;
        for (const auto& [type, partId] : req.charPartChangeInfos) {
            const Row<DBC_CharPartData> part = DBC_CharPartData::GetData(partId, false);
            // The part must belong to the type it is sent under, or its id would be stored in
            // another part's place.
            if (!part || part->CharPartType != type) return INVALID_PARAM;
            // The part goes to both the current avatar and the character. Both need the same id,
            // or the two would show different bodies.
            SetPartId(*avatar, type, partId);
            SetCharPartID(*user.Char, type, partId);
        }
        res.priceType = terms->BuyPriceType;
        // The price is charged once for the whole request, however many parts it changes.
        // PayIfNotFree takes the figures from the reply, so the player is told exactly what was
        // asked for.
        res.priceValue = terms->BuyPriceValue - BodyDiscount(terms->BuyPriceValue, terms->SaleValue);
        if (!PayIfNotFree(*user.Profile, res.priceType, res.priceValue)) return NOT_ENOUGH_PRICE;
        // This waits until the price is paid, so a player who can't pay keeps the clothes on. The
        // inventory and the character are handled together, so that they agree on what is worn.
        if (req.charPartChangeInfos.Contains(Type_CharPartType::BODYTYPE)) {
            UnequipByAvatarId(*user.Inventory, avatar->AvatarId);
            user.Char->EquipItemDic.clear();
        }
        res.charPartChangeInfos = req.charPartChangeInfos;
        NoteDeed(user, res, Ref_StepType::CHANGE_CHAR);
        return SUCCESS;
    });
}

VtCmdResult ChangeOptions(const REQ_GAMEOPTION& req) {
    return AnswerPlayer<RES_GAMEOPTION>(req, [&](VtDBUser& user, RES_GAMEOPTION& res) {
        CopyTo(*user.GameOption, req);
        CopyTo(res, req);
        return SUCCESS;
    });
}

// The request type of each rule is deduced from the function's parameter, so a new rule needs only
// its name here. A function that isn't listed compiles, but its request goes unanswered.
const LocalRules rules{ChangeNickname, ChangePhoto, DeletePhoto, ChooseMainPhoto, ChangeBody, ChangeOptions};

}  // namespace
