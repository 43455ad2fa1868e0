/*
 * Resolves guild positions and levels through the generated tables, and applies a member list to
 * the player's own profile. The type of member decides which position table is searched, and the
 * row found is converted to one common GuildPosition, so callers needn't know the tables. Lookups
 * report a missing row as nullopt and leave the fallback to the caller.
 */
#include "game/guild/office/GuildRecords.h"

#include "data/rules/GuildTerms.h"
#include "data/text/VtString.h"
#include "game/channel/VtChannelMgr.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_EditorPosition.h"
#include "generated/data/DBC_GuildLevelTable.h"
#include "generated/data/DBC_LeaderPosition.h"
#include "generated/data/DBC_MemberPosition.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "ui/widgets/VtUtilForeignText.h"

namespace {

constexpr size_t longestName = 40, longestMessage = 200;

template <class DBC>
const Text& FirstBonusOf(const DBC& row) {
    // The column has a different name depending on the table. The test runs at compile time and
    // the branch not taken is discarded, so a table needs only one of the two columns.
    if constexpr (requires { row.GM_Buff1; })
        return row.GM_Buff1;
    else
        return row.Member_Buff1;
}

template <class DBC>
std::optional<GuildPosition> Find(int32_t position) {
    const Row<DBC> row = DBC::GetData(position, false);
    if (!row) return std::nullopt;
    // The values are matched by position, and swapping neighbours of the same type would still
    // compile. The last one tells whether the first bonus is the one for badges.
    return GuildPosition{TranslateGuildText(row->Position_Name),
                         row->Value1,
                         row->Value2,
                         TranslateGuildText(row->Desc1),
                         TranslateGuildText(row->Desc2),
                         row->Icon,
                         FirstBonusOf(*row) == "DPOINT_UP"};
}

}  // namespace

Text TranslateGuildText(const Text& cell) {
    const std::optional<int64_t> id = TypeOf<Ref_UIString>().ValueOf(cell);
    // A cell that isn't the name of an interface text is returned unchanged.
    return id ? VtString::Get(Ref_UIString(*id)) : cell;
}

std::optional<GuildPosition> FindGuildPosition(int32_t memberType, int32_t position) {
    if (memberType == GuildTerms::PlainMember) return Find<DBC_MemberPosition>(position);
    // Any type other than PlainMember and Editor ends up in the leader table. The same position
    // number can thus mean a different row for each type.
    return memberType == GuildTerms::Editor ? Find<DBC_EditorPosition>(position) : Find<DBC_LeaderPosition>(position);
}

void TakeMyPosition(const List<GuildMember>& members) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    const auto mine = std::ranges::find(members, me->Profile->UserID(), &GuildMember::playerId);
    // If the player isn't in the list, the profile keeps its earlier type and position.
    if (mine == members.end()) return;
    // Must be read before SetGuildType overwrites it, or no change would be noticed below.
    const int32_t before = me->Profile->GuildType();
    me->Profile->SetGuildType(mine->type);
    me->Profile->SetGuildPosition(mine->position);
    // A new position within the same type is stored, but goes no further. From Master to Editor,
    // others are told and the marks are cleared; from Editor to Master, others are told and the
    // marks stay.
    if (mine->type == before) return;
    VtChannelMgr::ShowChangesToOthers();
    if (before != GuildTerms::Master) return;
    me->Profile->SetIsMemberRequest(false);  // only the master handles applications
    me->Profile->SetIsGuildOfficMark(false);
}

std::optional<int32_t> GetGuildMemberLimit(int32_t level) {
    const Row<DBC_GuildLevelTable> row = DBC_GuildLevelTable::GetData(level, false);
    return row ? std::optional(row->Member) : std::nullopt;
}

void ShortenTexts(GuildProfile& guild) {
    VtUtil::Shorten(guild.name, longestName);
    VtUtil::Shorten(guild.masterNickName, longestName);
    VtUtil::Shorten(guild.desc, longestMessage);
}

void ShortenTexts(GuildMember& member) {
    // Works on the member in place; one without a profile has no nickname to shorten.
    if (member.profile) VtUtil::Shorten(member.profile->nickname, longestName);
}
