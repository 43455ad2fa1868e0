// A player's profile and wallet: name, photos, balances, decoration points and guild membership. CDUser::Profile is
// the profile of the local player. There is also one for the owner of a visited home, and a copy for the edit mode.
#pragma once

#include "engine/base/Date.h"
#include "engine/bind/Context.h"
#include "game/player/ObservableWithSetter.h"

class CDHudDisplay;
class CDRoomInfo;
enum class Ref_PriceType : int32_t;
struct DecoInfo;
struct GuildMember;
struct GuildProfile;
struct NimboSocialEntity;
struct UserBriefProfile;
struct UserGameData;
struct UserHabExpedition;
struct UserHabSeasonRecord;
struct UserInfo;
struct UserMoney;
struct UserProfile;
struct UserVoyExpedition;
struct UserVoySeasonRecord;
struct VtDBProfile;

class CDProfile : public Context {
    CLASS_TYPE(CDProfile)

public:
    CDProfile();
    ~CDProfile() override;

    // Applying the server's records

    // Applies `info`. If `info` has both profile and gameData, also removes the expeditions that `info` lacks.
    void SetByDB(const UserInfo& info);
    void SetByDB(const UserProfile& profile);
    void SetByDB(const UserBriefProfile& profile);
    void SetByDB(const UserGameData& gameData);
    void SetByDB(const UserMoney& money);
    void SetByDB(const GuildMember& member, bool takeLastVisitTime);
    void SetByDB(const GuildProfile& guild);
    void SetByDB(const VtDBProfile& profile);
    // If a reply contains the record, calls the matching function above. Otherwise, does nothing.
    template <class Record, class... Flag>
    void SetByDB(const Box<Record>& record, Flag... flag) {
        if (record) SetByDB(*record, flag...);
    }
    // Store an expedition's record, and pass it on to CDAirBalloon or CDVoyage. A null record clears the old one.
    void SetByDB(const Box<UserHabExpedition>& expedition);
    void SetByDB(const Box<UserHabSeasonRecord>& record);
    void SetByDB(const Box<UserVoyExpedition>& expedition);
    void SetByDB(const Box<UserVoySeasonRecord>& record);

    void SetGuildProfileByDB(const Box<UserBriefProfile>& profile);
    // Sets the numbers of followers and visits. If `entity` has no counts, nothing changes.
    void SetSocialInfo(int32_t todayVisitCount, const Box<NimboSocialEntity>& entity);
    void SetDecoPoint(const Box<DecoInfo>& decoInfo);
    // Shows the decoration points of a room. If `room` describes an outdoor field, shows the points of the home.
    void SetRoomDecoPoint(const CDRoomInfo* room);
    // Returns false if `addDecoPoint` would lower the shown points below 0.
    bool IsRangeDecoPoint(int32_t addDecoPoint) const;

    // The wallet

    // Pays a price, or returns false if the balance is too low. Spends bought cash before free cash. With checkOnly,
    // only checks the balance.
    bool PaymentPrice(Ref_PriceType priceType, int32_t priceValue, bool checkOnly) {
        return PaymentPriceForInt64(priceType, priceValue, checkOnly);
    }
    bool PaymentPriceForInt64(Ref_PriceType priceType, int64_t priceValue, bool checkOnly);
    // Credits a sale in gold, free cash, hearts or star jewels. False for any other currency.
    bool SellPrice(Ref_PriceType sellType, int32_t sellPrice);
    // Add to the balances. Negative values subtract. Instead of overflowing, a balance stops at the limit of its
    // integer type.
    void AddPrice(int64_t gold, int32_t cashFree, int32_t cashPay, int64_t starJewel, int32_t heart);
    void AddGold(int64_t value);
    void AddCashFree(int32_t value);
    void AddCashPay(int32_t value);
    void AddHeart(int32_t value);
    void AddStarJewel(int64_t value);
    // Returns how much a reply changes each balance, except the badges. Call this function before SetByDB, which
    // overwrites the old balances.
    UserMoney GetAdjustValue(const UserMoney& money) const;
    UserMoney GetAdjustValue(const Box<UserMoney>& money) const;  // all 0 for a missing record
    UserMoney GetAdjustValue(const VtDBProfile& profile) const;   // mPoint is the new balance, not the change
    UserMoney GetCurrentMoney() const;
    UserGameData GetUserGameData() const;

    // Photos, in slots 1 to 5. Any other slot is empty and can't be changed.

    void SetProfileUrlByIdx(int32_t idx, const Text& url);
    Text GetProfileUrlByIdx(int32_t idx) const;
    void ChangeMainProfileUrlByIdx(int32_t idx);
    // Sets the main photo. If one of the slots has the same photo, also sets MainProfileUrlIdx to that slot.
    void SetMainProfileUrl(const Text& url);
    Text GetMainProfileUrl() const;
    bool IsEmptyProfileUrl() const;

    bool isJoinedGuild() const;
    // Sets the HUD that shows the balances. From now on, each change of a balance is passed on to the HUD.
    void SetHudDisplay(CDHudDisplay* display);

    OBSERVABLE(Text, UserID, "")
    OBSERVABLE(Text, NickName, "")
    OBSERVABLE(Text, TodayMessage, "")

    OBSERVABLE_WITH_SETTER(int64_t, Gold, 0)
    OBSERVABLE_WITH_SETTER(int32_t, Heart, 0)
    OBSERVABLE(bool, IsHeartMax, false)
    OBSERVABLE_WITH_SETTER(int32_t, Cash_Free, 0)
    OBSERVABLE_WITH_SETTER(int32_t, Cash_Pay, 0)
    OBSERVABLE_WITH_SETTER(int64_t, Cash, 0)  // Cash_Free plus Cash_Pay
    OBSERVABLE_WITH_SETTER(int64_t, StarJewel, 0)
    OBSERVABLE(int64_t, MPoint, 0)
    OBSERVABLE(int32_t, BadgePoint, 0)

    OBSERVABLE(int32_t, DecoBonusRate, 0)
    OBSERVABLE_WITH_SETTER(float, DecoPenalty, 0)  // how crowded the home is, in percent
    OBSERVABLE(float, DecoPenaltyRate, 0)          // DecoPenalty in percent of the server's limit
    OBSERVABLE(float, DecoPenaltyRateMax, 100)
    OBSERVABLE_WITH_SETTER(int32_t, DecoPoint, 0)
    OBSERVABLE_WITH_SETTER(int32_t, PlusDecoPoint, 0)  // the points that objects add
    OBSERVABLE(int32_t, MinusDecoPoint, 0)             // the points that objects take away, 0 or below
    OBSERVABLE_WITH_SETTER(int32_t, WrongPositionPenaltyPoint, 0)
    OBSERVABLE(int32_t, DisplayDecoPoint, 0)             // DecoPoint minus WrongPositionPenaltyPoint
    OBSERVABLE(int32_t, DisplayMaxDecoPoint, 0)          // PlusDecoPoint minus WrongPositionPenaltyPoint
    OBSERVABLE_WITH_SETTER(int32_t, AbsCurDecoPoint, 0)  // the value of the gauge for decoration points
    OBSERVABLE_WITH_SETTER(int32_t, AbsMaxDecoPoint, 0)  // the value at which the gauge is full
    OBSERVABLE(int32_t, DecoPointPercent, 0)

    OBSERVABLE(int32_t, MainProfileUrlIdx, 0)  // 0 for none
    Observable<Text> MainProfileUrlProperty{""};
    const Text& MainProfileUrl() const { return MainProfileUrlProperty.Get(); }
    OBSERVABLE(Text, ProfileUrl, "")
    OBSERVABLE(Text, Profile2Url, "")
    OBSERVABLE(Text, Profile3Url, "")
    OBSERVABLE(Text, Profile4Url, "")
    OBSERVABLE(Text, Profile5Url, "")

    OBSERVABLE_WITH_SETTER(Text, Title, "")
    OBSERVABLE(int32_t, Gender, 0)  // 1 male, 2 female
    OBSERVABLE(Text, Age, "")       // "?" while the birthday is hidden
    OBSERVABLE(bool, ShowBirthday, false)
    OBSERVABLE(bool, HasCounts, false)  // whether Followers, Following and TodayVisited are known
    OBSERVABLE(int32_t, Followers, 0)
    OBSERVABLE(int32_t, Following, 0)
    OBSERVABLE(int32_t, TodayVisited, 0)
    OBSERVABLE(int32_t, TodayFoodCount, 0)   // eaten in friends' homes
    OBSERVABLE(int32_t, TodayHeartCount, 0)  // harvested in friends' homes
    OBSERVABLE(int32_t, PresentAllowType, 0)
    OBSERVABLE_AS(int32_t, RetentionType, RetentionProperty, 0)  // 1: new player, 2: returning player, 0: neither

    OBSERVABLE(Text, GuildID, "")
    OBSERVABLE(Text, GuildNick, "")
    OBSERVABLE(int32_t, GuildState, 0)
    OBSERVABLE(int32_t, UserGuildContribution, 0)
    OBSERVABLE(int32_t, TodayGuildContribution, 0)
    OBSERVABLE(int32_t, TotalGuildContribution, 0)
    OBSERVABLE(int32_t, MissedGuildContribution, 0)
    OBSERVABLE(int32_t, GuildPosition, 0)
    OBSERVABLE(int32_t, GuildType, 0)  // 0 member, 1 master, 2 editor
    OBSERVABLE(int32_t, GuildLevel, 0)
    OBSERVABLE(int32_t, GuildMaxMemberCount, 0)
    OBSERVABLE(bool, IsTodayAttend, false)
    OBSERVABLE(bool, IsChangeMaster, false)
    OBSERVABLE(bool, IsMemberRequest, false)  // someone has applied to join the guild
    OBSERVABLE(bool, IsGuildOfficMark, false)

    // Unique keys of the home's objects and main field; 0 for no object.
    OBSERVABLE(int64_t, MusicObjectKey, 0)
    OBSERVABLE(int32_t, MainHomeFieldUniqueKey, 1)
    OBSERVABLE(int64_t, ParkingObjectUniqueKey, 0)
    OBSERVABLE(int64_t, GreenHouseObjectUniqueKey, 0)

    Box<DecoInfo> ServerDecoInfo;  // the home's decoration points, as the server last sent them
    int32_t TitleID = 0;           // the id of an achievement
    int32_t StarTreeID = 0;        // the id of an item
    Date GuildLastVisit;
    int64_t dailyResetTime = 0;  // Unix milliseconds
    Date Birthday;
    Date LastPlayTime;
    int32_t EquippedPetId = 0;
    int32_t EquippedPetEvolutionStep = 0;
    Box<UserHabExpedition> userHabExpedition;
    Box<UserHabSeasonRecord> userHabSeasonRecord;
    Box<UserVoyExpedition> userVoyExpedition;
    Box<UserVoySeasonRecord> userVoySeasonRecord;

private:
    void SetCashBalances(int32_t free, int32_t paid);
    void UpdateAge();
    void UpdateDecoPointPercent();

    Ref<CDHudDisplay> hudDisplay;
};

// The edit mode's working copy of the player's profile. The HUD doesn't show the copy's money.
class CDEditModeProfile final : public CDProfile {
    CLASS_TYPE(CDEditModeProfile)

public:
    // Copies all values of the player's profile.
    void Init(const CDProfile& profile);
};
