// Members donate items to their guild. The member gets badges and contribution points; the guild gets experience.
#include "core/settings/VtServerConstants.h"
#include "data/rules/ExchangeTerms.h"
#include "data/rules/GuildTerms.h"
#include "generated/data/DBC_EditorPosition.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LeaderPosition.h"
#include "generated/data/DBC_MemberPosition.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/Notices.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/trade/Surrender.h"

namespace {

// A member's position in the guild can give a bonus on donations. Returns this bonus in percent. `kind` is "DPOINT_UP"
// for badges, or "GUILDEXP_UP" for the guild's experience.
int32_t GetBonus(const GuildMember& member, std::string_view kind) {
    // The three position tables name their buff columns differently, so the columns are passed as
    // member pointers. Both columns can match: with Value1 = 5 and Value2 = 3 for the same kind,
    // the bonus is 8.
    const auto sum = [kind](const auto& row, auto first, auto second) {
        // A position without a row in its table gives no bonus.
        if (!row) return 0;
        return ((*row).*first == kind ? row->Value1 : 0) + ((*row).*second == kind ? row->Value2 : 0);
    };
    if (member.type == GuildTerms::Master)
        return sum(DBC_LeaderPosition::GetData(member.position, false), &DBC_LeaderPosition::GM_Buff1,
                   &DBC_LeaderPosition::GM_Buff2);
    if (member.type == GuildTerms::Editor)
        return sum(DBC_EditorPosition::GetData(member.position, false), &DBC_EditorPosition::GM_Buff1,
                   &DBC_EditorPosition::GM_Buff2);
    // Every type other than Master and Editor is looked up in the member table.
    return sum(DBC_MemberPosition::GetData(member.position, false), &DBC_MemberPosition::Member_Buff1,
               &DBC_MemberPosition::Member_Buff2);
}

// Adds the percentage and drops the fraction: 15 raised by 10 percent is 15 * 110 / 100 = 16. The
// product is computed in 64 bits, and only the result is narrowed.
int32_t Raise(int64_t amount, int32_t percent) { return int32_t(amount * (100 + percent) / 100); }

DonateItemRes Donate(RequestContext& context, const DonateItemReq& req) {
    PlayerState& master = RequireGuildMaster(context);
    RefuseUnless(ExchangeTerms::FindForGuild(req.itemId) != nullptr, Ref_CmdResult::GUILD_NOT_DONATE_ITEM);
    const DBC_ItemData& item = RequireItem(req.itemId);
    UserInfo& info = InfoOf(context);
    Bag bag(info);
    DonateItemRes res;
    ClothesChanges& clothes = res.dressroomItemInfo.Make();
    // The donation is taken before anything is paid out, so a refusal here leaves badges, points
    // and experience as they were.
    RequireSurrender(context, bag, clothes, req.itemId, req.dressroomItemId, req.count);
    TakeClothes(context, clothes);
    res.stackItemInfo = bag.Commit();

    const GuildMember standing = DescribeGuildMember(context, master, context.player.playerId);
    const int64_t contribution = int64_t(ExchangeTerms::GetContribution(item)) * req.count;
    // The count is multiplied in before the bonus, so the fraction is dropped only once. Three
    // items of 5 badges at 10 percent give 16, while raising each item separately would give 15.
    res.dBadges = Raise(int64_t(ExchangeTerms::GetBadges(item)) * req.count, GetBonus(standing, "DPOINT_UP"));
    // The balance stops at the maximum: with 990 badges and a maximum of 1000, a gain of 16 leaves
    // 1000. The response still reports 16.
    info.gameData->dBadge = int32_t(
        std::min<int64_t>(int64_t(info.gameData->dBadge) + res.dBadges, VtServerConstants().GUILD_DONATE_BADGE_MAX()));
    GuildMember& member = MembershipOf(context);
    // The member's three totals grow by the plain contribution. The GUILDEXP_UP bonus goes only
    // into the guild's experience below.
    for (int32_t* points : {&member.userContribution, &member.todayGuildContribution, &member.totalGuildContribution})
        *points += int32_t(contribution);

    GuildHall& guild = master.Own<GuildHall>();
    // The level is read before the experience is added, since a level-up is found by comparing the
    // two.
    const int32_t level = GetGuildLevel(guild);
    guild.exp += Raise(contribution, GetBonus(standing, "GUILDEXP_UP"));
    res.levelUp = GetGuildLevel(guild) > level;
    if (res.levelUp) {
        // Must come before the fields, zones and objects are copied, so that the response shows
        // the hall with what the new level opens.
        OpenHallZones(guild);
        res.guildFieldList = guild.fields;
        res.guildZoneList = guild.zones;
        res.guildFieldObjects = Dict<int64_t, GuildFieldObject>::Empty();
        for (const GuildFieldObject& object : guild.objects) res.guildFieldObjects.Set(object.id, object);
        // The donor gets no notice, because the response already tells them through levelUp.
        for (const Text& mateId : ListGuildMembers(context))
            if (mateId != context.player.playerId)
                AddGuildNotice(context, mateId, Ref_PushData::GUILD_LEVELUP_NOTICE, master);
    }
    // The guild hall is stored in the master's state, so it is the master who is marked as
    // changed, even when another member donates.
    context.players.MarkChanged(master);
    Note(context, Ref_StepType::DONATE_GUILD, req.itemId, req.count);
    res.guildGameData = DescribeGuildProgress(guild);
    // Described again instead of reusing `standing`, which was made before the points were added.
    res.userGuildMember = DescribeGuildMember(context, master, context.player.playerId);
    return res;
}

const Rules rules{Donate};

}  // namespace
