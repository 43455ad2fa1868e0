// The data that the guild's office shows: the guild's profile, level and experience, the player's own position, the
// other members and the applicants.
#pragma once

#include "engine/bind/Context.h"
#include "game/guild/office/GuildContext.h"
#include "generated/net/guild.h"

class CDGuildOffince final : public Context, public GuildContext<CDGuildOffince> {
    CLASS_TYPE(CDGuildOffince)

public:
    // The id of the set of greenhouses in the guild's shop. A guild can own each greenhouse only once.
    static constexpr int32_t GreenHouseID = 93;

    // Functions that store data from the server

    void SetGuildOfficeInfo(const GuildProfile& guild);
    void SetMaxGuildCount(int32_t level);
    void SetGuildGameData(const GuildGameData& progress);
    // Stores the guild's members, except the player and members without a profile.
    void SetGuildMemberList(const List<GuildMember>& members);
    void SetGuildRequestJoinList(const List<GuildMember>& applicants);
    void UpdateRequestJoinList(const Text& playerId);
    void UpdateKickoutGuildList(const Text& playerId);
    void SetGuildMarkUrl(const Text& url) { SetGuildMarkURL(url); }

    // Whether nobody else is in the guild. False until the members are known.
    bool IsPlayerAlone() const { return otherCount == 0; }
    // The name of the guild's decorator; empty if there is none.
    Text GetEditorName() const;
    // Sorts the members by contribution, and then by level. The highest values come first.
    void ResortingByContribution();

    // Sets whether the guild accepts applications.
    void RequestSetMemberAcceptOption(bool isOn);
    void ResponseSetMemberAcceptOption(bool isOn);
    // Appoints a member as the guild's decorator, or dismisses them.
    void RequestEditorSetting(bool isSet, const Text& playerId);

    List<GuildMember> RequestJoinGuildMeberList, GuildMeberList;

    OBSERVABLE(int32_t, GuildLevel, 0)
    OBSERVABLE(int64_t, GuildExp, 0)             // in total
    OBSERVABLE(int64_t, GuildMaxExp, 0)          // the total at which the next level begins
    OBSERVABLE(int64_t, GuildExp_DisplayCur, 0)  // gained since the last level-up
    OBSERVABLE(int64_t, GuildExp_DisplayMax, 0)
    OBSERVABLE(int64_t, GuildRemainExp, 0)
    OBSERVABLE(bool, IsGuildLevelUp, false)  // whether the guild is at the highest level
    OBSERVABLE(int64_t, EditTime, 0)         // when the guild hall's objects were last saved
    OBSERVABLE_AS(Text, GuildID, GuildID_DisplayMaxProperty, "")
    OBSERVABLE_AS(Text, GuildName, GuildName_Display, "")
    OBSERVABLE_AS(Text, MasterName, MasterName_Display, "")
    OBSERVABLE_AS(Text, EditorName, EditorName_Display, "")
    OBSERVABLE(Text, GuildDesc, "")
    OBSERVABLE_AS(Text, GuildMarkURL, GuildMarkProperty, "")             // the URL of the guild's picture
    OBSERVABLE_AS(int32_t, CurrentGuildCount, CurGuildCountProperty, 0)  // members, including the player
    Observable<int64_t> MaxGuildCountProperty{0};
    int64_t MaxGuildCount() const { return MaxGuildCountProperty.Get(); }
    OBSERVABLE(bool, IsAcceptMember, false)
    // The player's own title, position and bonuses
    OBSERVABLE_AS(Text, ProfileTitle, ProfileTitle_Display, "")
    OBSERVABLE_AS(Text, GuildPositionName, GuildPositionName_Display, "")
    OBSERVABLE(Text, UserPositionMark, "")
    OBSERVABLE(int64_t, BuffValue1, 0)  // percent
    OBSERVABLE(int64_t, BuffValue2, 0)
    OBSERVABLE_AS(Text, BuffDesc1, BuffDesc1_Display, "")
    OBSERVABLE_AS(Text, BuffDesc2, BuffDesc2_Display, "")
    OBSERVABLE(Text, BuffIcon1, "")
    OBSERVABLE(Text, BuffIcon2, "")

private:
    void UpdateGuildExpInfo();
    void SetMemberGuildBuffData(int32_t position);
    void SetProfile();

    std::optional<size_t> otherCount;  // the number of other members, including those without a profile
};
