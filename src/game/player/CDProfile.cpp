/*
 * Keeps a player's names, photos, money, decoration points and guild data, and fills them from
 * replies of the server or from a VtDBProfile record. Values are mostly written through setters,
 * which store an observed property and then update what depends on it, such as the cash total, the
 * decoration percentage and the counters of the HUD. Some derived values are computed only on
 * request or from members set earlier, so the order of calls matters. Payments and sales use the
 * same setters. ServerDecoInfo remembers the decoration points of the home while those of a room
 * are shown.
 */
#include "game/player/CDProfile.h"

#include "core/settings/VtServerConstants.h"
#include "core/time/VtUtilTime.h"
#include "engine/base/Members.h"
#include "game/edit/CDRoomInfo.h"
#include "game/hud/CDHudDisplay.h"
#include "game/items/VtUtilItem.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/server/IsLive.h"
#include "game/social/profile/CDPopupProfile.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/expedition.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "generated/net/social.h"
#include "ui/widgets/VtUtilForeignText.h"

// DESCRIBE needs the overload of SetDecoPoint that takes a number.
constexpr void (CDProfile::*SetDecoPointValue)(const int32_t&) = &CDProfile::SetDecoPoint;

// CopyTo sets the members in this order. Some setters also change other members, which must therefore come later.
DESCRIBE(CDProfile, Context, OBSERVED(UserID), OBSERVED(NickName), OBSERVED(TodayMessage), OBSERVED(Gold),
         OBSERVED(Heart), OBSERVED(IsHeartMax), OBSERVED(Cash_Free), OBSERVED(Cash_Pay), OBSERVED(Cash),
         OBSERVED(StarJewel), OBSERVED(MPoint), OBSERVED(BadgePoint), OBSERVED(DecoBonusRate), OBSERVED(DecoPenalty),
         OBSERVED(DecoPenaltyRate), OBSERVED(DecoPenaltyRateMax),
         describe::Property<Self, &Self::DecoPoint, SetDecoPointValue>("DecoPoint"), FIELD(DecoPointProperty),
         OBSERVED(PlusDecoPoint), OBSERVED(MinusDecoPoint), OBSERVED(WrongPositionPenaltyPoint),
         OBSERVED(DisplayDecoPoint), OBSERVED(DisplayMaxDecoPoint), OBSERVED(AbsCurDecoPoint),
         OBSERVED(AbsMaxDecoPoint), OBSERVED(DecoPointPercent), OBSERVED(ProfileUrl), OBSERVED(Profile2Url),
         OBSERVED(Profile3Url), OBSERVED(Profile4Url), OBSERVED(Profile5Url), OBSERVED(MainProfileUrl),
         OBSERVED(MainProfileUrlIdx), OBSERVED(Title), OBSERVED(Gender), OBSERVED(Age), OBSERVED(ShowBirthday),
         OBSERVED(HasCounts), OBSERVED(Followers), OBSERVED(Following), OBSERVED(TodayVisited),
         OBSERVED(TodayFoodCount), OBSERVED(TodayHeartCount), OBSERVED(PresentAllowType),
         OBSERVED_AS(RetentionType, RetentionProperty), OBSERVED(GuildID), OBSERVED(GuildNick), OBSERVED(GuildState),
         OBSERVED(UserGuildContribution), OBSERVED(TodayGuildContribution), OBSERVED(TotalGuildContribution),
         OBSERVED(MissedGuildContribution), OBSERVED(GuildPosition), OBSERVED(GuildType), OBSERVED(GuildLevel),
         OBSERVED(GuildMaxMemberCount), OBSERVED(IsTodayAttend), OBSERVED(IsChangeMaster), OBSERVED(IsMemberRequest),
         OBSERVED(IsGuildOfficMark), OBSERVED(MusicObjectKey), OBSERVED(MainHomeFieldUniqueKey),
         OBSERVED(ParkingObjectUniqueKey), OBSERVED(GreenHouseObjectUniqueKey), FIELD(ServerDecoInfo), FIELD(TitleID),
         FIELD(StarTreeID), FIELD(GuildLastVisit), FIELD(dailyResetTime), FIELD(Birthday), FIELD(LastPlayTime),
         FIELD(EquippedPetId), FIELD(EquippedPetEvolutionStep), FIELD(userHabExpedition), FIELD(userHabSeasonRecord),
         FIELD(userVoyExpedition), FIELD(userVoySeasonRecord))
DESCRIBE_EMPTY(CDEditModeProfile, CDProfile)

namespace {

constexpr int32_t JoinedGuildState = 2;

// Slot numbers start at 1 and the array at 0, so slot 1 is PhotoSlots[0]. The number 0 means that
// no slot is chosen.
constexpr std::array PhotoSlots{&CDProfile::ProfileUrlProperty, &CDProfile::Profile2UrlProperty,
                                &CDProfile::Profile3UrlProperty, &CDProfile::Profile4UrlProperty,
                                &CDProfile::Profile5UrlProperty};

// Must be checked before PhotoSlots is indexed: 1 to 5 are valid, while 0, 6 and negative numbers
// are not.
bool IsPhotoSlot(int32_t idx) { return idx >= 1 && idx <= int32_t(PhotoSlots.size()); }

// The server leaves out empty texts. This function turns a missing text into an empty one.
Text OrEmpty(const Text& text) { return text.IsNone() ? Text("") : text; }

}  // namespace

CDProfile::CDProfile() = default;
CDProfile::~CDProfile() = default;

void CDProfile::SetByDB(const UserInfo& info) {
    // A reply with both the profile and the game data describes the whole player, so a part that
    // it lacks doesn't exist and is cleared. In any other reply, a missing part means that it
    // hasn't changed.
    const bool isWhole = info.profile && info.gameData;
    SetDecoPoint(info.decoInfo);
    // SetDecoPoint ignores null, so the old points have to be dropped here. Otherwise
    // SetRoomDecoPoint would bring them back later.
    if (isWhole && !info.decoInfo) ServerDecoInfo = nullptr;
    SetByDB(info.guildMember, true);
    SetByDB(info.profile);
    SetByDB(info.gameData);
    // For a whole reply, this also passes on null, which removes the old expedition here and in
    // CDAirBalloon.
    if (isWhole || info.userHabExpedition) SetByDB(info.userHabExpedition);
    if (isWhole || info.userHabSeasonRecord) SetByDB(info.userHabSeasonRecord);
    if (isWhole || info.userVoyExpedition) SetByDB(info.userVoyExpedition);
    if (isWhole || info.userVoySeasonRecord) SetByDB(info.userVoySeasonRecord);
}

void CDProfile::SetByDB(const UserProfile& profile) {
    SetUserID(OrEmpty(profile.playerId));
    SetProfileUrl(OrEmpty(profile.profile1Url));
    SetProfile2Url(OrEmpty(profile.profile2Url));
    SetProfile3Url(OrEmpty(profile.profile3Url));
    SetProfile4Url(OrEmpty(profile.profile4Url));
    SetProfile5Url(OrEmpty(profile.profile5Url));
    // Must follow the five photos, because SetMainProfileUrl compares the address with theirs to
    // find its slot.
    SetMainProfileUrl(OrEmpty(profile.profileUrl));
    SetNickName(VtUtil::TidyName(OrEmpty(profile.nickname)));
    SetTitle(VtUtil::GetTitle(profile.titleId));
    TitleID = profile.titleId;
    SetTodayMessage(VtUtil::InOneParagraph(OrEmpty(profile.todayWord)));
    StarTreeID = profile.starTree;
    SetGender(profile.gender);
    SetShowBirthday(profile.showBirthday);
    Birthday = VtUtil::UnixTimeStampToDateTime(profile.birthday);
    LastPlayTime = VtUtil::UnixTimeStampToDateTime(profile.lastLoginTime);
    // Needs both ShowBirthday and Birthday, which is why it comes after them.
    UpdateAge();
    SetPresentAllowType(profile.presentAllowType);
    EquippedPetId = profile.equippedPetId;
    EquippedPetEvolutionStep = profile.equippedPetEvolutionStep;
}

// A brief profile has only these three texts to give. The photos, title and birthday keep their
// values.
void CDProfile::SetByDB(const UserBriefProfile& profile) {
    SetUserID(OrEmpty(profile.playerId));
    SetNickName(VtUtil::TidyName(OrEmpty(profile.nickname)));
    SetTodayMessage(VtUtil::InOneParagraph(OrEmpty(profile.todayWord)));
}

void CDProfile::SetByDB(const UserGameData& gameData) {
    SetGold(gameData.gold);
    SetHeart(gameData.heart);
    // Sets both balances in one call, so the total changes once and not through a mix of a new and
    // an old balance.
    SetCashBalances(gameData.cashFree, gameData.cashPay);
    SetStarJewel(gameData.starJewel);
    SetMPoint(gameData.mPoint);
    SetTodayFoodCount(gameData.foodCount);
    SetTodayHeartCount(gameData.heartCount);
    dailyResetTime = gameData.dailyResetTime;
    SetRetentionType(gameData.retentionType);
    SetBadgePoint(gameData.dBadge);
    SetGuildID(OrEmpty(gameData.guildId));
    SetMusicObjectKey(gameData.bgmObjectId);
    SetMainHomeFieldUniqueKey(gameData.mainFieldId);
    SetParkingObjectUniqueKey(gameData.garageObjectId);
}

void CDProfile::SetByDB(const UserMoney& money) {
    SetGold(money.gold);
    SetHeart(money.heart);
    SetCashBalances(money.cashFree, money.cashPay);
    SetMPoint(money.mPoint);
    SetStarJewel(money.starJewel);
    SetBadgePoint(money.dBadge);
}

// With takeLastVisitTime false, GuildLastVisit keeps its earlier value while everything else is
// updated.
void CDProfile::SetByDB(const GuildMember& member, bool takeLastVisitTime) {
    SetGuildState(member.state);
    SetUserGuildContribution(member.userContribution);
    SetTodayGuildContribution(member.todayGuildContribution);
    SetTotalGuildContribution(member.totalGuildContribution);
    SetMissedGuildContribution(member.missedContribution);
    SetGuildPosition(member.position);
    SetGuildType(member.type);
    SetIsTodayAttend(member.isTodayAttend);
    SetIsChangeMaster(member.changedMaster);
    if (takeLastVisitTime) GuildLastVisit = VtUtil::UnixTimeStampToDateTime(member.lastVisitTime);
    SetGuildProfileByDB(member.profile);
}

void CDProfile::SetByDB(const GuildProfile& guild) { SetGuildID(OrEmpty(guild.id)); }

// CopyTo sets the members in the order of DESCRIBE. The age and ServerDecoInfo aren't covered by
// that copy, so they are derived afterwards from the members just set.
void CDProfile::SetByDB(const VtDBProfile& profile) {
    CopyTo(*this, profile);
    UpdateAge();
    // Saves the home's points in the form that SetDecoPoint reads. This must happen before
    // UpdateRoomDeconInfo, after which DecoPoint may hold the points of a room.
    DecoInfo& deco = ServerDecoInfo.Make();
    deco.currentDecoPoint = DecoPoint();
    deco.maxDecoPoint = PlusDecoPoint();
    deco.usedDecoPoint = MinusDecoPoint();
    deco.decoBonusRate = DecoBonusRate();
    deco.fieldComplexity = DecoPenalty();
    // `profile` has the decoration points of the home. In a room, the HUD shows the points of that room instead.
    if (CDUser* me = CDUser::Mine(); me && me->Profile.get() == this) me->UpdateRoomDeconInfo();
    CDPopupProfile::Get()->SetProfilePopup();
}

// Keeps the expedition and passes it to CDAirBalloon, so the two always change together. Null is
// passed on as well. The three overloads below work in the same way.
void CDProfile::SetByDB(const Box<UserHabExpedition>& expedition) {
    userHabExpedition = expedition;
    CDAirBalloon::Get()->SetHabExpedition(userHabExpedition);
}

void CDProfile::SetByDB(const Box<UserHabSeasonRecord>& record) {
    userHabSeasonRecord = record;
    CDAirBalloon::Get()->SetHabSeasonRecord(record);
}

void CDProfile::SetByDB(const Box<UserVoyExpedition>& expedition) {
    userVoyExpedition = expedition;
    CDVoyage::Get()->SetVoyExpedition(userVoyExpedition);
}

void CDProfile::SetByDB(const Box<UserVoySeasonRecord>& record) {
    userVoySeasonRecord = record;
    CDVoyage::Get()->SetVoySeasonRecord(record);
}

// Without a guild profile, the previous level and name stay.
void CDProfile::SetGuildProfileByDB(const Box<UserBriefProfile>& profile) {
    if (!profile) return;
    SetGuildLevel(profile->level);
    SetGuildNick(OrEmpty(profile->nickname));
}

// Friends follow each other, so they count on both sides. With followedCount 10, followCount 3 and
// friendCount 4, there are 14 followers and 7 followed. Without counts, nothing changes, not even
// TodayVisited.
void CDProfile::SetSocialInfo(int32_t todayVisitCount, const Box<NimboSocialEntity>& entity) {
    if (!entity || !entity->counts) return;
    const SocialCounts& counts = *entity->counts;
    SetFollowers(SaturatingAdd(counts.followedCount, counts.friendCount));
    SetFollowing(SaturatingAdd(counts.friendCount, counts.followCount));
    SetTodayVisited(todayVisitCount);
}

// Null leaves all decoration values as they are. Otherwise the points are shown at once and the
// box is kept, so that SetRoomDecoPoint can show them again.
void CDProfile::SetDecoPoint(const Box<DecoInfo>& decoInfo) {
    if (!decoInfo) return;
    SetDecoPoint(decoInfo->currentDecoPoint);
    SetPlusDecoPoint(decoInfo->maxDecoPoint);
    SetMinusDecoPoint(decoInfo->usedDecoPoint);
    ServerDecoInfo = decoInfo;
    SetDecoBonusRate(ServerDecoInfo->decoBonusRate);
    SetDecoPenalty(ServerDecoInfo->fieldComplexity);
}

void CDProfile::SetRoomDecoPoint(const CDRoomInfo* room) {
    if (!room) return;
    // Back in the home, the saved points replace those of the room. If none were saved, the values
    // on display stay.
    if (room->FieldType() == Type_FieldType::Field) return SetDecoPoint(ServerDecoInfo);
    // Changes only what is shown. ServerDecoInfo must keep the points of the home, so it isn't
    // touched here.
    SetDecoPoint(room->m_TotalDeco);
    SetPlusDecoPoint(room->MaxDeco());
    SetMinusDecoPoint(0);
}

// Tells whether the shown points stay at 0 or above after the change. With 30 points, -30 is
// allowed and -31 isn't. An increase is allowed even if the points are already negative. The sum
// uses 64 bits so that it can't overflow.
bool CDProfile::IsRangeDecoPoint(int32_t addDecoPoint) const {
    return addDecoPoint >= 0 || int64_t(DisplayDecoPoint()) + addDecoPoint >= 0;
}

// Returns whether the player can pay, and takes the money unless checkOnly is set. If it returns
// false, no balance has changed.
bool CDProfile::PaymentPriceForInt64(Ref_PriceType priceType, int64_t priceValue, bool checkOnly) {
    // T is the type of the balance, 32 or 64 bits. The comparison is done in 64 bits, and the cast
    // back can't lose anything, because the price is between 0 and the balance by then.
    const auto pay = [&]<class T>(T balance, void (CDProfile::*set)(const T&)) {
        if (balance < priceValue) return false;
        if (!checkOnly) (this->*set)(T(balance - priceValue));
        return true;
    };
    // Subtracting a negative price would add money.
    if (priceValue < 0) return false;
    switch (priceType) {
        case Ref_PriceType::GOLD:
            return pay(Gold(), &CDProfile::SetGold);
        case Ref_PriceType::HEART:
            return pay(Heart(), &CDProfile::SetHeart);
        case Ref_PriceType::DBADGE:
            return pay(BadgePoint(), &CDProfile::SetBadgePoint);
        case Ref_PriceType::STARJEWEL:
            return pay(StarJewel(), &CDProfile::SetStarJewel);
        case Ref_PriceType::CASH: {
            // The two balances pay together, so their sum decides. It is computed in 64 bits
            // because two large 32-bit balances could overflow.
            if (int64_t(Cash_Free()) + Cash_Pay() < priceValue) return false;
            // Paid cash is used up first and free cash covers the rest. With 100 free, 30 paid and
            // a price of 50, paid cash gives 30 and free cash 20, which leaves 80 and 0.
            const int64_t fromPaid = std::min<int64_t>(Cash_Pay(), priceValue);
            if (!checkOnly)
                SetCashBalances(int32_t(Cash_Free() - (priceValue - fromPaid)), int32_t(Cash_Pay() - fromPaid));
            return true;
        }
        default:
            return false;
    }
}

// Returns false for a type that can't be received from a sale, such as DBADGE, and then changes
// nothing.
bool CDProfile::SellPrice(Ref_PriceType sellType, int32_t sellPrice) {
    switch (sellType) {
        case Ref_PriceType::GOLD:
            AddGold(sellPrice);
            return true;
        case Ref_PriceType::CASH:
            // Cash from a sale is always free cash; the paid balance isn't touched.
            AddCashFree(sellPrice);
            return true;
        case Ref_PriceType::HEART:
            AddHeart(sellPrice);
            return true;
        case Ref_PriceType::STARJEWEL:
            AddStarJewel(sellPrice);
            return true;
        default:
            return false;
    }
}

void CDProfile::AddPrice(int64_t gold, int32_t cashFree, int32_t cashPay, int64_t starJewel, int32_t heart) {
    AddGold(gold);
    AddCashFree(cashFree);
    AddCashPay(cashPay);
    AddHeart(heart);
    AddStarJewel(starJewel);
}

// This and the next four methods use SaturatingAdd, so that a large amount stops at the type's
// limit instead of overflowing. They go through the setters to keep the HUD and the cash total up
// to date.
void CDProfile::AddGold(int64_t value) { SetGold(SaturatingAdd(Gold(), value)); }
void CDProfile::AddCashFree(int32_t value) { SetCash_Free(SaturatingAdd(Cash_Free(), value)); }
void CDProfile::AddCashPay(int32_t value) { SetCash_Pay(SaturatingAdd(Cash_Pay(), value)); }
void CDProfile::AddHeart(int32_t value) { SetHeart(SaturatingAdd(Heart(), value)); }
void CDProfile::AddStarJewel(int64_t value) { SetStarJewel(SaturatingAdd(StarJewel(), value)); }

// Subtracts the current balances from the new ones: 500 gold in the reply and 350 now give 150,
// and a loss is negative. Call it before SetByDB stores the new balances, or the differences are
// 0.
UserMoney CDProfile::GetAdjustValue(const UserMoney& money) const {
    UserMoney adjust;
    adjust.gold = money.gold - Gold();
    adjust.heart = money.heart - Heart();
    adjust.cashFree = money.cashFree - Cash_Free();
    adjust.cashPay = money.cashPay - Cash_Pay();
    adjust.starJewel = money.starJewel - StarJewel();
    adjust.mPoint = money.mPoint - MPoint();
    return adjust;
}

// Without a reply there is no difference to show, so the result is a default UserMoney.
UserMoney CDProfile::GetAdjustValue(const Box<UserMoney>& money) const {
    return money ? GetAdjustValue(*money) : UserMoney();
}

UserMoney CDProfile::GetAdjustValue(const VtDBProfile& profile) const {
    UserMoney money;
    money.gold = profile.Gold;
    money.heart = profile.Heart;
    money.cashFree = profile.Cash_Free;
    money.cashPay = profile.Cash_Pay;
    money.starJewel = profile.StarJewel;
    UserMoney adjust = GetAdjustValue(money);
    adjust.mPoint = profile.MPoint;
    return adjust;
}

UserMoney CDProfile::GetCurrentMoney() const {
    UserMoney money;
    money.gold = Gold();
    money.heart = Heart();
    money.cashFree = Cash_Free();
    money.cashPay = Cash_Pay();
    money.mPoint = MPoint();
    money.starJewel = StarJewel();
    money.dBadge = BadgePoint();
    return money;
}

// Covers only a part of UserGameData. The M points and the keys of the music, main field and
// parking objects aren't filled in, so passing the result to SetByDB would overwrite those members
// with defaults.
UserGameData CDProfile::GetUserGameData() const {
    UserGameData gameData;
    gameData.gold = Gold();
    gameData.heart = Heart();
    gameData.cashFree = Cash_Free();
    gameData.cashPay = Cash_Pay();
    gameData.starJewel = StarJewel();
    gameData.foodCount = TodayFoodCount();
    gameData.heartCount = TodayHeartCount();
    gameData.dailyResetTime = dailyResetTime;
    gameData.retentionType = RetentionType();
    gameData.dBadge = BadgePoint();
    gameData.guildId = GuildID();
    return gameData;
}

// Ignores a number outside 1 to 5. Only the slot changes; the main photo keeps its address even if
// it came from this slot.
void CDProfile::SetProfileUrlByIdx(int32_t idx, const Text& url) {
    if (IsPhotoSlot(idx)) (this->*PhotoSlots[size_t(idx - 1)]).Set(url);
}

// Gives an empty text for a slot that doesn't exist, the same as for an empty slot.
Text CDProfile::GetProfileUrlByIdx(int32_t idx) const {
    return IsPhotoSlot(idx) ? (this->*PhotoSlots[size_t(idx - 1)]).Get() : Text("");
}

void CDProfile::ChangeMainProfileUrlByIdx(int32_t idx) {
    SetMainProfileUrlIdx(idx);
    // Sets the property directly, because SetMainProfileUrl would search for the slot again. If
    // slots 2 and 4 had the same photo, choosing 4 would end up as 2, and choosing an empty slot
    // would end up as 0.
    if (IsPhotoSlot(idx)) MainProfileUrlProperty.Set(GetProfileUrlByIdx(idx));
}

void CDProfile::SetMainProfileUrl(const Text& url) {
    MainProfileUrlProperty.Set(url);
    // Without this, an empty address would match the first empty slot and select it.
    if (url.empty()) return SetMainProfileUrlIdx(0);
    // Takes the first slot with this address. If there is none, the index keeps its previous
    // value.
    for (int32_t idx = 1; IsPhotoSlot(idx); ++idx)
        if (GetProfileUrlByIdx(idx) == url) return SetMainProfileUrlIdx(idx);
}

// The address of the main photo. In the developer mode, the player's record contains only the number of the photo's
// slot.
Text CDProfile::GetMainProfileUrl() const {
    return IsDeveloperMode() ? GetProfileUrlByIdx(MainProfileUrlIdx()) : MainProfileUrl();
}

// Looks at the five slots only, not at the address of the main photo.
bool CDProfile::IsEmptyProfileUrl() const {
    return std::ranges::all_of(PhotoSlots, [this](auto slot) { return (this->*slot).Get().empty(); });
}

bool CDProfile::isJoinedGuild() const { return GuildState() == JoinedGuildState; }

// The pointer isn't owned. Pass null before the display is destroyed, or the next change of money
// would use a dead object. The current balances aren't sent here; each one appears when its setter
// runs next.
void CDProfile::SetHudDisplay(CDHudDisplay* display) { hudDisplay = display; }

void CDProfile::SetGold(const int64_t& value) {
    GoldProperty.Set(value);
    if (hudDisplay) hudDisplay->Gold->SetValue(Gold());
}

void CDProfile::SetHeart(const int32_t& value) {
    HeartProperty.Set(value);
    // Uses >=, because gifts or sales can raise the hearts above the maximum.
    SetIsHeartMax(Heart() >= VtServerConstants::Get().USER_HEART_MAX());
    if (hudDisplay) hudDisplay->Heart->SetValue(Heart());
}

// Both single setters go through SetCashBalances with the other balance unchanged, so the total
// can't be forgotten.
void CDProfile::SetCash_Free(const int32_t& value) { SetCashBalances(value, Cash_Pay()); }
void CDProfile::SetCash_Pay(const int32_t& value) { SetCashBalances(Cash_Free(), value); }

// Sets the two balances before their total, so that no listener sees a wrong total.
void CDProfile::SetCashBalances(int32_t free, int32_t paid) {
    Cash_FreeProperty.Set(free);
    Cash_PayProperty.Set(paid);
    // Widened first, since two balances of 2,000,000,000 add up to more than 32 bits can hold.
    SetCash(int64_t(Cash_Free()) + Cash_Pay());
}

void CDProfile::SetCash(const int64_t& value) {
    CashProperty.Set(value);
    if (hudDisplay) hudDisplay->Cash->SetValue(Cash());
}

void CDProfile::SetStarJewel(const int64_t& value) {
    StarJewelProperty.Set(value);
    if (hudDisplay) hudDisplay->StarJewel->SetValue(StarJewel());
}

void CDProfile::SetDecoPenalty(const float& value) {
    DecoPenaltyProperty.Set(value);
    const float limit = VtServerConstants::Get().DECO_PENALTY_LIMIT();
    // The penalty as a percentage of the limit: 30 with a limit of 120 gives 25. A limit of 0 or
    // less counts as 100 and avoids a division by zero.
    SetDecoPenaltyRate(limit > 0 ? DecoPenalty() * 100 / limit : 100);
}

// The displayed value may be negative, while the one used for the percentage stops at 0. With 40
// points and a penalty of 50, DisplayDecoPoint is -10 and AbsCurDecoPoint is 0.
void CDProfile::SetDecoPoint(const int32_t& value) {
    DecoPointProperty.Set(value);
    const int32_t shown = DecoPoint() - WrongPositionPenaltyPoint();
    SetAbsCurDecoPoint(std::max(shown, 0));
    SetDisplayDecoPoint(shown);
}

void CDProfile::SetPlusDecoPoint(const int32_t& value) {
    PlusDecoPointProperty.Set(value);
    const int32_t shown = PlusDecoPoint() - WrongPositionPenaltyPoint();
    // The lowest value is 1 and not 0, because the percentage is divided by it.
    SetAbsMaxDecoPoint(std::max(shown, 1));
    SetDisplayMaxDecoPoint(shown);
}

// Doesn't update DecoPointPercent, unlike SetDecoPoint and SetPlusDecoPoint.
void CDProfile::SetWrongPositionPenaltyPoint(const int32_t& value) {
    WrongPositionPenaltyPointProperty.Set(value);
    SetDisplayDecoPoint(DecoPoint() - WrongPositionPenaltyPoint());
    SetDisplayMaxDecoPoint(PlusDecoPoint() - WrongPositionPenaltyPoint());
}

// Either half of the fraction updates the percentage. When SetDecoPoint and SetPlusDecoPoint run
// one after the other, a listener can briefly see new points measured against the old maximum.
void CDProfile::SetAbsCurDecoPoint(const int32_t& value) {
    AbsCurDecoPointProperty.Set(value);
    UpdateDecoPointPercent();
}

void CDProfile::SetAbsMaxDecoPoint(const int32_t& value) {
    AbsMaxDecoPointProperty.Set(value);
    UpdateDecoPointPercent();
}

// Setting the title of any CDProfile also turns off the share badge in the profile popup, even if
// the title is the same.
void CDProfile::SetTitle(const Text& value) {
    TitleProperty.Set(value);
    CDPopupProfile::Get()->SetIsShowOrrinShareBadge(false);
}

// A hidden birthday is shown as "?". Nothing calls this when ShowBirthday or Birthday changes by
// itself, so code that sets them must call it afterwards.
void CDProfile::UpdateAge() { SetAge(ShowBirthday() ? VtUtil::GetAgeText(Birthday) : "?"); }

void CDProfile::UpdateDecoPointPercent() {
    // Multiplies in 64 bits before dividing, and rounds down: 45 of 60 gives 75, and 46 of 60
    // gives 76. More points than the maximum are cut to 100 below.
    const int64_t percent = AbsMaxDecoPoint() >= 1 ? int64_t(AbsCurDecoPoint()) * 100 / AbsMaxDecoPoint() : 0;
    SetDecoPointPercent(int32_t(std::clamp<int64_t>(percent, 0, 100)));
}

// Copies the members that DESCRIBE lists for CDProfile. The HUD display isn't among them, so
// changes to this copy don't reach the display of the original.
void CDEditModeProfile::Init(const CDProfile& profile) { CopyTo<CDProfile>(*this, profile); }
