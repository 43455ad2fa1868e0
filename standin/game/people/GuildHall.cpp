/*
 * Keeps a guild in the GuildHall record of its master, and finds guilds by walking over the
 * players whose record has an id. ListGuildMasters is the base of the lookups: it opens the
 * made-up guilds, gives channel numbers to guilds without one, and the Find and Require functions
 * search its result. The Describe functions build the messages for the game from the record, the
 * players' own data and the rule tables. Membership is noted twice, in the guild's memberIds and
 * in the player's own data, so a change has to reach both.
 */
#include "standin/game/people/GuildHall.h"

#include "core/collections/VtKeyGenerator.h"
#include "data/rules/GuildTerms.h"
#include "engine/base/Format.h"
#include "engine/base/Members.h"
#include "generated/data/DBC_EditorPosition.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_GuildLevelTable.h"
#include "generated/data/DBC_GuildLevelZoneItem.h"
#include "generated/data/DBC_LeaderPosition.h"
#include "generated/data/DBC_MemberPosition.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_OpenType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/player.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/people/Channels.h"
#include "standin/game/people/MadeUpGuilds.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

// Names every field of GuildHall. A field that is added to the struct has to be added here too, or
// code that works from this description won't see it.
DESCRIBE(GuildHall, void, FIELD(guildId), FIELD(name), FIELD(message), FIELD(exp), FIELD(isRecruiting),
         FIELD(foundedAt), FIELD(memberIds), FIELD(applicantIds), FIELD(editorId), FIELD(fields), FIELD(zones),
         FIELD(objects), FIELD(stock), FIELD(editTime), FIELD(mark), FIELD(channelId), FIELD(hasChangedHands))

namespace {

using State = GuildMember::UserGuildState;

void LeadNeighbours(RequestContext& context) {
    // This has to come first, because FoundGuild replaces the whole record and would wipe out
    // fields that were set before it.
    GuildHall& guild = FoundGuild(context, "Hearthside");
    guild.message = "Soup at noon, stories at nine.";
    guild.exp = 3200;
    guild.mark = "mark_lamp.png";
    guild.stock = {{4003, 4}, {4005, 1}, {4008, 2}, {4102, 2}, {4105, 3}};  // chairs, lamps, plants and roses
    for (const Text& neighbourId : ListBusyNeighbours()) guild.memberIds.push_back(neighbourId);
    guild.applicantIds = {GetWanderer(0), GetWanderer(1), GetWanderer(2)};
    // FoundGuild leaves the contribution points alone, so they are set here. Both counts start at
    // the same 120 points.
    MembershipOf(context).userContribution = MembershipOf(context).totalGuildContribution = 120;
}
const StartsWith founded(Account::Member, LeadNeighbours);

// Returns the guild position of the last row whose condition is met. The rows are in ascending order.
template <class DBC>
int32_t FindPosition(int32_t DBC::* condition, int32_t value) {
    // Position 1 is the result if no row's condition is met. With conditions of 0, 100 and 500, a
    // value of 120 ends at the second row, because later matches overwrite earlier ones.
    int32_t position = 1;
    for (const Row<DBC> row : DBC::GetAll())
        if (*row.*condition <= value) position = row->Pos_Id;
    return position;
}

// Invents a guild member's contribution and last visit. Most members miss every third day, but some miss up to nine
// days in a row.
GuildMember InventMembership(const RequestContext& context, const Text& playerId) {
    constexpr int64_t hour = 3'600'000, day = 24 * hour;
    const int64_t today = StartOfDay(context.now), soFar = context.now.ToUnixMilliseconds() - today;
    // The number at the start of the id is scrambled into a fixed pseudo-random value, so the same
    // member behaves the same way on every call and nothing has to be saved. atoi stops at the dot
    // of an id such as "2103001.standin".
    const uint32_t character = uint32_t(std::atoi(playerId.c_str())) * 2654435761u >> 12, habit = character >> 4;
    const int64_t turn = today / day + character;
    // The turn grows by one a day, so the days away count up from 0 and then start again. For most
    // members, turn % 3 / 2 gives 0, 0, 1. For one habit value in five, the cycle is 2 to 10 days
    // long, which gives at most 9 days away.
    const int64_t daysAway = habit % 5 == 0 ? turn % (2 + habit / 5 % 9) : turn % 3 / 2;
    GuildMember member;
    member.state = int32_t(State::belong);
    member.userContribution = member.totalGuildContribution = int32_t(character % 3000 / 2);
    member.isTodayAttend = daysAway == 0;
    // Today's visit lies between one and four fifths of the way from the start of the day to now,
    // so it is never in the future. Ten hours into the day, a factor of 2 gives hour 4. An absent
    // member's last visit was 21 hours into the last day they attended.
    member.lastVisitTime =
        member.isTodayAttend ? today + soFar * (1 + character % 4) / 5 : today - daysAway * day + 21 * hour;
    return member;
}

bool IsOpenTo(int32_t guildLevel, const DBC_ZoneList& zone) {
    // A zone with the default price type is open at every guild level, whatever its conditions
    // say.
    if (zone.BuyPriceTypeArray.Contains(Ref_PriceType::DEFAULT)) return true;
    for (size_t i = 0; i < zone.OpenDataIdArray.size(); ++i) {
        const Row<DBC_OpenData> condition = DBC_OpenData::GetData(zone.OpenDataIdArray[i], false);
        const int32_t* level = zone.OpenValueArray.At(int64_t(i));
        // All conditions must hold. An unknown condition, one that isn't about the guild's level,
        // or one without a value keeps the zone closed.
        if (!condition || condition->OpenType != Ref_OpenType::ASSOCIATIONLEVEL || !level || guildLevel < *level)
            return false;
    }
    return true;
}

}  // namespace

PlayerState* FindGuildMaster(RequestContext& context) {
    // The search goes through the guilds' own lists and not through the guild id in the player's
    // data. The master needs a separate test, because memberIds leaves the master out.
    const Text& me = context.player.playerId;
    for (PlayerState* master : ListGuildMasters(context))
        if (master->playerId == me || master->Own<GuildHall>().memberIds.Contains(me)) return master;
    return nullptr;
}

PlayerState* FindGuildMaster(RequestContext& context, const Text& guildId) {
    // An empty id finds nobody, because ListGuildMasters skips players whose guild id is empty.
    for (PlayerState* master : ListGuildMasters(context))
        if (master->Own<GuildHall>().guildId == guildId) return master;
    return nullptr;
}

PlayerState& RequireGuildMaster(RequestContext& context) {
    PlayerState* master = FindGuildMaster(context);
    // The next line relies on RefuseUnless not returning when the condition is false.
    RefuseUnless(master != nullptr, Ref_CmdResult::GUILD_MEMBER_NOT_JOINED);
    return *master;
}

PlayerState& RequireGuildOfMaster(RequestContext& context) {
    // A player without a guild is already refused inside RequireGuildMaster, with a different
    // result code than a member who isn't the master.
    RefuseUnless(RequireGuildMaster(context).playerId == context.player.playerId,
                 Ref_CmdResult::GUILD_MEMBER_INVALID_AUTHORITY);
    return context.player;
}

std::vector<PlayerState*> ListGuildMasters(RequestContext& context) {
    // The made-up guilds must exist before the loop, so that they are listed and get channel
    // numbers like the others.
    OpenMadeUpGuilds(context);
    std::vector<PlayerState*> masters;
    // A new guild never gets the channel number of a disbanded guild, because that channel still has the old chat.
    int64_t lastChannel = context.server.channels.GetLast();
    for (const auto& [playerId, player] : context.players.All()) {
        if (player.Own<GuildHall>().guildId.empty()) continue;
        masters.push_back(&context.players.Get(playerId));
        lastChannel = std::max(lastChannel, player.Own<GuildHall>().channelId);
    }
    // Numbers are given out only after the first loop has seen the highest one in use. If the last
    // channel is 7 and the guilds have 5, 9, 0 and 0, the last two get 10 and 11.
    for (PlayerState* master : masters) {
        GuildHall& guild = master->Own<GuildHall>();
        if (guild.channelId == 0) guild.channelId = ++lastChannel;
    }
    return masters;
}

List<Text> ListGuildMembers(RequestContext& context) {
    const PlayerState& master = RequireGuildMaster(context);
    List<Text> ids = master.Own<GuildHall>().memberIds;
    // Here the master comes last, while DescribeGuildMembers puts the master first.
    ids.push_back(master.playerId);
    return ids;
}

int32_t GetGuildLevel(const GuildHall& guild) {
    // The level isn't stored but follows from exp. Taking the maximum makes the order of the rows
    // irrelevant, and a guild that reaches no row has level 1.
    int32_t level = 1;
    for (const Row<DBC_GuildLevelTable> row : DBC_GuildLevelTable::GetAll())
        if (row->GuildExp <= guild.exp) level = std::max(level, row->GuildLevel);
    return level;
}

bool IsGuildFull(const GuildHall& guild) {
    const Row<DBC_GuildLevelTable> row = DBC_GuildLevelTable::GetData(GetGuildLevel(guild), false);
    // The 1 stands for the master, who counts towards the limit. With a limit of 10, nine entries
    // in memberIds make the guild full. A level without a row counts as full, so nobody can enter.
    return !row || int32_t(guild.memberIds.size()) + 1 >= row->Member;
}

GuildProfile DescribeGuild(const RequestContext& context, const PlayerState& master) {
    const GuildHall& guild = master.Own<GuildHall>();
    GuildProfile profile;
    profile.id = guild.guildId;
    profile.name = guild.name;
    profile.desc = guild.message;
    profile.level = GetGuildLevel(guild);
    profile.memberCount = int32_t(guild.memberIds.size()) + 1;
    profile.markUrl = guild.mark;
    // Without a profile for the master, the nickname keeps its default value.
    if (const std::optional<UserProfile> who = FindProfile(context, master.playerId))
        profile.masterNickName = who->nickname;
    profile.ccId = guild.channelId;
    profile.regTime = profile.modTime = guild.foundedAt;
    profile.recruitment = guild.isRecruiting;
    return profile;
}

GuildGameData DescribeGuildProgress(const GuildHall& guild) {
    GuildGameData data;
    data.id = guild.guildId;
    data.exp = guild.exp;
    data.regTime = data.modTime = guild.foundedAt;
    data.editTime = guild.editTime;
    return data;
}

GuildMember DescribeGuildMember(const RequestContext& context, const PlayerState& master, const Text& playerId) {
    const GuildHall& guild = master.Own<GuildHall>();
    // The context is const here, so the player is looked up with find. A player who isn't loaded
    // or has no info is described from an empty entry.
    const auto player = context.players.All().find(playerId);
    const GuildMember* record =
        player != context.players.All().end() && player->second.info ? player->second.info->guildMember.Get() : nullptr;
    GuildMember member = record ? *record : GuildMember();
    // If the member hasn't played today, the record still contains the values of an earlier day.
    if (record && player->second.info->gameData->dailyResetTime <= context.now.ToUnixMilliseconds()) {
        member.isTodayAttend = false;
        member.todayGuildContribution = 0;
    }
    if (IsMadeUp(playerId)) {
        // After the exchange, `given` holds the saved values and `member` the invented ones. The
        // saved points are then added, so that real donations show: 600 invented and 25 saved
        // points give 625. Today's contribution comes from the saved values alone.
        const GuildMember given = std::exchange(member, InventMembership(context, playerId));
        member.userContribution += given.userContribution;
        member.totalGuildContribution += given.totalGuildContribution;
        member.todayGuildContribution = given.todayGuildContribution;
    }
    // A member who is in the guild's channel right now counts as visiting at this moment. For
    // others, the later of the recorded visit and the last visit to the hall wins.
    if (context.server.channels.FindMember(guild.channelId, playerId))
        member.lastVisitTime = context.now.ToUnixMilliseconds();
    else if (player != context.players.All().end())
        member.lastVisitTime = std::max(member.lastVisitTime, player->second.Own<HallVisit>().time);
    member.playerId = playerId;
    member.type = playerId == master.playerId  ? GuildTerms::Master
                  : playerId == guild.editorId ? GuildTerms::Editor
                                               : GuildTerms::PlainMember;
    // This must follow the steps above, because it needs the type and the final contribution.
    // Masters and editors rise with the guild's level, plain members with their own points.
    member.position =
        member.type == GuildTerms::Master   ? FindPosition(&DBC_LeaderPosition::GuildLevel, GetGuildLevel(guild))
        : member.type == GuildTerms::Editor ? FindPosition(&DBC_EditorPosition::GuildLevel, GetGuildLevel(guild))
                                            : FindPosition(&DBC_MemberPosition::Req_DPoint, member.userContribution);
    if (const std::optional<UserProfile> profile = FindProfile(context, playerId))
        CopyTo(member.profile.Make(), *profile);
    return member;
}

List<GuildMember> DescribeGuildMembers(const RequestContext& context, const PlayerState& master) {
    List<GuildMember> members{DescribeGuildMember(context, master, master.playerId)};
    for (const Text& playerId : master.Own<GuildHall>().memberIds)
        members.push_back(DescribeGuildMember(context, master, playerId));
    return members;
}

// Can be called again after the guild's level has risen: zones that are already open are skipped,
// so their objects aren't placed twice. Without a field of the guild type in the table, nothing
// happens.
void OpenHallZones(GuildHall& guild) {
    const Rows<DBC_FieldList> fields = DBC_FieldList::GetAll();
    const auto hall = std::find_if(fields.begin(), fields.end(), [](const Row<DBC_FieldList>& row) {
        return row->FieldType == Type_FieldType::Association;
    });
    if (hall == fields.end()) return;
    const int32_t fieldId = (*hall)->FieldId, fieldSeq = fieldId;  // in guilds, the game uses the field's id for both
    if (guild.fields.empty()) guild.fields.push_back({guild.guildId, fieldSeq, fieldId, (*hall)->GetName()});
    for (const Row<DBC_ZoneList> row : DBC_ZoneList::GetAll()) {
        if (row->FieldId != fieldId || std::ranges::count(guild.zones, row->ZoneId, &GuildZone::zoneId) > 0) continue;
        if (!IsOpenTo(GetGuildLevel(guild), *row)) continue;
        UserZone zone;
        // Zones are numbered from 1 in the order in which they open, so the third zone gets 3. The
        // number is taken before the zone joins the list.
        zone.zoneSeq = int32_t(guild.zones.size()) + 1;
        zone.zoneId = row->ZoneId;
        // AddPresetObjects fills a player's field data, so the presets go into a temporary object
        // first and are then turned into guild objects. Each id is kept together with its
        // parentId, so that objects still point to their parents.
        UserFieldData presets;
        AddPresetObjects(presets, zone, fieldId);
        guild.zones.push_back(
            {.zoneSeq = zone.zoneSeq, .fieldSeq = fieldSeq, .zoneId = row->ZoneId, .zoneGroupId = row->ZoneGroupId});
        for (const UserFieldObject& object : presets.velmoraFieldObjects)
            guild.objects.push_back({object.id, object.parentId, guild.guildId, object.zoneSeq, object.itemId,
                                     object.isFlip, object.posX, object.posY});
        for (const Row<DBC_GuildLevelZoneItem> gift : DBC_GuildLevelZoneItem::GetAll())
            if (gift->ZoneId == row->ZoneId && gift->GuildLevel <= GetGuildLevel(guild))
                guild.objects.push_back({VtKeyGenerator::Instance().NewKey(), 0, guild.guildId, zone.zoneSeq,
                                         gift->ItemId, gift->IsFlip != 0, gift->x, gift->y});
    }
}

GuildMember& MembershipOf(RequestContext& context) {
    Box<GuildMember>& member = InfoOf(context).guildMember;
    // The membership is created on first use, so callers always get an entry that they can change.
    if (!member) member.Make().playerId = context.player.playerId;
    return *member;
}

GuildHall& FoundGuild(RequestContext& context, const Text& name) {
    GuildHall& guild = context.player.Own<GuildHall>();
    // Clears everything that an earlier guild left in the record, including its stock, zones and
    // channel number. The channel number of 0 makes ListGuildMasters assign a new one.
    guild = GuildHall();
    // The id contains the time, because a player can create a second guild after handing over the first.
    guild.guildId = Format("guild-{0}-{1}", context.player.playerId, context.now.ToUnixMilliseconds());
    guild.name = name;
    guild.foundedAt = context.now.ToUnixMilliseconds();
    guild.memberIds = List<Text>::Empty();
    // The player's own data must carry the same id as the record, because WithdrawApplication
    // looks up the guild by it.
    InfoOf(context).gameData->guildId = guild.guildId;
    GuildMember& master = MembershipOf(context);
    master.state = int32_t(State::belong);
    master.type = GuildTerms::Master;
    master.position = 1;
    return guild;
}
