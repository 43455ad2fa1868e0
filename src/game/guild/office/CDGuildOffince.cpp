/*
 * Turns server data about the guild into the values that the office displays. The profile, the
 * progress and the member list come through separate setters, and some values depend on more than
 * one of them: the editor's name is looked up again after a profile or a member list, and the
 * member limit follows the level from either source. Progress within a level is computed from
 * total experience and the level table. The player is left out of the stored member list, so
 * counts and the editor lookup add the player separately.
 */
#include "game/guild/office/CDGuildOffince.h"

#include "core/tasks/VtTask.h"
#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "game/guild/office/GuildRecords.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "generated/data/DBC_GuildLevelTable.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/player.h"

DESCRIBE(CDGuildOffince, Context, OBSERVED(GuildLevel), OBSERVED(GuildExp), OBSERVED(GuildMaxExp),
         OBSERVED(GuildExp_DisplayCur), OBSERVED(GuildExp_DisplayMax), OBSERVED(GuildRemainExp),
         OBSERVED(IsGuildLevelUp), OBSERVED(EditTime), OBSERVED_AS(GuildID, GuildID_DisplayMaxProperty),
         OBSERVED_AS(GuildName, GuildName_Display), OBSERVED_AS(MasterName, MasterName_Display),
         OBSERVED_AS(EditorName, EditorName_Display), OBSERVED(GuildDesc), OBSERVED_AS(GuildMarkURL, GuildMarkProperty),
         OBSERVED_AS(CurrentGuildCount, CurGuildCountProperty), FIELD(MaxGuildCountProperty), OBSERVED(IsAcceptMember),
         OBSERVED_AS(ProfileTitle, ProfileTitle_Display), OBSERVED_AS(GuildPositionName, GuildPositionName_Display),
         OBSERVED_AS(UserPositionMark, UserPositionMarkProperty), OBSERVED(BuffValue1), OBSERVED(BuffValue2),
         OBSERVED_AS(BuffDesc1, BuffDesc1_Display), OBSERVED_AS(BuffDesc2, BuffDesc2_Display), OBSERVED(BuffIcon1),
         OBSERVED(BuffIcon2))

namespace {

// Dropping members without a profile lets later code, such as GetEditorName, read the profile
// without a check.
List<GuildMember> WithProfiles(const List<GuildMember>& members, const Text& leftOut) {
    List<GuildMember> kept = List<GuildMember>::Empty();
    for (const GuildMember& member : members)
        if (member.profile && member.playerId != leftOut) ShortenTexts(kept.emplace_back(member));
    return kept;
}

// Returns how many entries were erased, 0 for an unknown id; UpdateKickoutGuildList subtracts this
// number.
size_t Remove(List<GuildMember>& members, const Text& playerId) {
    return std::erase_if(members, [&](const GuildMember& member) { return member.playerId == playerId; });
}

// Gives the total experience at which a level begins, or -1 if the table has no such level.
// UpdateGuildExpInfo tests for this with a comparison to 0.
int64_t ExpOfLevel(int32_t level) {
    const Row<DBC_GuildLevelTable> row = DBC_GuildLevelTable::GetData(level, false);
    return row ? row->GuildExp : -1;
}

}  // namespace

void CDGuildOffince::SetGuildOfficeInfo(const GuildProfile& guild) {
    // The parameter is const, so the texts are shortened in a copy.
    GuildProfile shown = guild;
    ShortenTexts(shown);
    SetGuildName(shown.name);
    SetGuildDesc(shown.desc);
    SetGuildMarkURL(shown.markUrl);
    SetGuildLevel(shown.level);
    SetMaxGuildCount(shown.level);
    SetMasterName(shown.masterNickName);
    SetIsAcceptMember(shown.recruitment != 0);
    SetEditorName(GetEditorName());
}

void CDGuildOffince::SetMaxGuildCount(int32_t level) {
    // An unknown level keeps the previous limit instead of showing 0.
    if (const std::optional<int32_t> limit = GetGuildMemberLimit(level)) MaxGuildCountProperty.Set(*limit);
}

void CDGuildOffince::SetGuildGameData(const GuildGameData& progress) {
    SetGuildExp(progress.exp);
    SetGuildID(progress.id);
    SetEditTime(progress.editTime);
    // Needs the experience set above, and may raise GuildLevel.
    UpdateGuildExpInfo();
    if (const CDUser* me = CDUser::Mine()) SetMemberGuildBuffData(me->Profile->GuildPosition());
    SetProfile();
}

// Calculates the progress within the guild's level. Also raises the level if the guild has enough experience, because
// the server may send the new level later than the experience.
void CDGuildOffince::UpdateGuildExpInfo() {
    // Each pass computes the values for one level and moves up while the experience reaches the
    // next. Say levels 1, 2 and 3 begin at 0, 100 and 250, and a guild at level 1 has 120. The
    // first pass gives 120 of 100, so the level becomes 2; the second gives 20 of 150 and stops,
    // as 120 is below 250. The remaining experience is then 130.
    for (;; SetGuildLevel(GuildLevel() + 1)) {
        const int64_t start = ExpOfLevel(GuildLevel()), next = ExpOfLevel(GuildLevel() + 1);
        // Assumes that levels are numbered from 1 without gaps, so the row count is the highest
        // level.
        const bool isHighest = GuildLevel() >= int64_t(DBC_GuildLevelTable::GetAll().size());
        if (!isHighest && start < 0) break;  // an unknown level changes nothing
        // Set before the lines below, which read it to show zeros at the highest level. A missing
        // next row also counts as the top.
        SetIsGuildLevelUp(isHighest || next < 0);
        SetGuildMaxExp(IsGuildLevelUp() ? 0 : next);
        SetGuildExp_DisplayCur(IsGuildLevelUp() ? 0 : GuildExp() - start);
        SetGuildExp_DisplayMax(IsGuildLevelUp() ? 0 : next - start);
        if (IsGuildLevelUp() || GuildExp() < next) break;
    }
    SetMaxGuildCount(GuildLevel());
    // Uses the display values from the last completed pass. The lower bound of 0 keeps a negative
    // remainder from being shown.
    SetGuildRemainExp(std::max<int64_t>(GuildExp_DisplayMax() - GuildExp_DisplayCur(), 0));
}

// Requires CDUser::Mine() to be non-null, which the caller checks. An unknown position leaves the
// previous name and bonuses in place.
void CDGuildOffince::SetMemberGuildBuffData(int32_t position) {
    const std::optional<GuildPosition> found = FindGuildPosition(CDUser::Mine()->Profile->GuildType(), position);
    if (!found) return;
    SetGuildPositionName(found->Position_Name);
    SetBuffValue1(found->Value1);
    SetBuffValue2(found->Value2);
    SetBuffDesc1(found->Desc1);
    SetBuffDesc2(found->Desc2);
    const char* const icons[] = {"icon_exp", "icon_medal_gold"};
    // The flag is used as an index: true picks icon_medal_gold first and icon_exp second, false
    // the reverse. The icons must stay in the same order as BuffValue1 and BuffValue2.
    SetBuffIcon1(icons[found->IsBadgesFirst]);
    SetBuffIcon2(icons[!found->IsBadgesFirst]);
    SetUserPositionMark(found->Icon);
}

void CDGuildOffince::SetProfile() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    const Text& title = me->Profile->Title();
    SetProfileTitle(title.empty() ? VtString::Get(Ref_GameString::Profile_No_Title) : title);
}

void CDGuildOffince::SetGuildMemberList(const List<GuildMember>& members) {
    const Text myId = MyId();
    GuildMeberList = WithProfiles(members, myId);
    // Counted from the full list, so members without a profile still keep IsPlayerAlone false.
    // With 5 members, one being the player and one lacking a profile, the stored list has 3
    // entries, otherCount is 4 and the displayed count is 3 + 1 = 4.
    otherCount = members.size() - size_t(std::ranges::count(members, myId, &GuildMember::playerId));
    SetEditorName(GetEditorName());
    SetCurrentGuildCount(int32_t(GuildMeberList.size()) + 1);
}

void CDGuildOffince::SetGuildRequestJoinList(const List<GuildMember>& applicants) {
    // The list is stored even if there is no user yet; only the marks need one.
    RequestJoinGuildMeberList = WithProfiles(applicants, Text());
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    me->Profile->SetIsGuildOfficMark(!RequestJoinGuildMeberList.empty());
    me->Profile->SetIsMemberRequest(!RequestJoinGuildMeberList.empty());
}

void CDGuildOffince::UpdateRequestJoinList(const Text& playerId) { Remove(RequestJoinGuildMeberList, playerId); }

void CDGuildOffince::UpdateKickoutGuildList(const Text& playerId) {
    // An empty optional compares as less than 0, so nothing is removed until the members are
    // known. The subtraction can't wrap, because otherCount covers at least every entry in the
    // list.
    if (otherCount > 0) otherCount = *otherCount - Remove(GuildMeberList, playerId);
    SetEditorName(GetEditorName());
    SetCurrentGuildCount(int32_t(GuildMeberList.size()) + 1);
}

// The stored list leaves out the player, so the player's own profile is checked if no other member
// is the editor.
Text CDGuildOffince::GetEditorName() const {
    const auto found = std::ranges::find(GuildMeberList, GuildTerms::Editor, &GuildMember::type);
    if (found != GuildMeberList.end()) return found->profile->nickname;
    const CDUser* me = CDUser::Mine();
    return me && me->Profile->GuildType() == GuildTerms::Editor ? me->Profile->NickName() : Text("");
}

void CDGuildOffince::ResortingByContribution() {
    // Pairs compare contribution first and level only on a tie: (50, 3) comes before (50, 2), and
    // both before (40, 9). Full ties keep their order.
    std::ranges::stable_sort(GuildMeberList, std::greater(), [](const GuildMember& member) {
        return std::pair(member.userContribution, member.profile ? member.profile->level : 0);
    });
}

void CDGuildOffince::RequestSetMemberAcceptOption(bool isOn) {
    VtTask::Request(VtRequest::_ChangeRecruitmentInfo(isOn));
}

void CDGuildOffince::ResponseSetMemberAcceptOption(bool isOn) {
    SetIsAcceptMember(isOn);
    VtString::Notice(VtString::Get(isOn ? Ref_MessageBox::Toggle_Recruit_On : Ref_MessageBox::Toggle_Recruit_Off));
}

void CDGuildOffince::RequestEditorSetting(bool isSet, const Text& playerId) {
    VtTask::Request(VtRequest::_SetEditor(isSet, playerId));
}
