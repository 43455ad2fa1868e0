/*
 * Supplies made-up guilds, their members and a few wanderers from fixed tables, and plans their
 * daily actions. Ids are built from positions in the tables, so a made-up player can be recognised
 * and described from the id alone. OpenMadeUpGuilds turns the tables into ordinary GuildHall
 * records, which may later change or pass to another master. PlanGuildDay derives its choices from
 * the number of the day and hands requests in the name of made-up people to the server, to be
 * carried out at a set time.
 */
#include "standin/game/people/MadeUpGuilds.h"

#include "engine/base/Format.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/timeline.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/people/GuildMembership.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

constexpr int64_t dayLength = 86'400'000;

struct MadeUpGuild {
    const char* name;
    const char* message;
    const char* mark;
    int32_t exp;
    // The position in this list becomes part of the member's id.
    std::vector<const char*> members;  // the master first
    bool isRecruiting = true;
    int32_t leastLevel = 1;  // for players who want to join
    enum Habit { None, HandsOver, Removes } habit = None;
};

// New guilds belong at the end, and new members at the end of their guild. Any other place would
// shift the ids, and saved guilds would then refer to different people. Names must be unique,
// because PlanGuildDay finds a guild's entry by its name.
const std::vector<MadeUpGuild> guilds{
    {"모닥불",
     "감자 구워 놓을게요. 늦어도 괜찮아요.",
     "mark_lamp.png",
     7400,
     {"담비", "여울", "노을", "밤송이", "Wren"}},
    {"Teapots", "Short and stout. Visitors get the good cups.", "mark_house.png", 1300, {"Hazel", "Pip", "Minato"}},
    {"달토끼",
     "보름달 뜨는 날엔 떡을 나눠요.",
     "mark_rabbit.png",
     15200,
     {"소담", "하루", "Clover", "도토리", "Haruto", "모과"}},
    {"Driftwood",
     "We keep what the sea brings, except the crabs.",
     "mark_well.png",
     300,
     {"Maren", "Finn"},
     true,
     1,
     MadeUpGuild::HandsOver},
    {"별밤지기",
     "자리가 다 찼어요. 별은 아직 많아요.",
     "mark_star.png",
     200,
     {"새벽", "이슬", "Nova", "구름", "Sora", "미리내", "Ember", "달래", "가람", "Lark"}},
    {"Slowpokes", "No hurry. Answer within a season.", "mark_pine.png", 3600, {"Moss", "Snail", "느림보", "Nono"}},
    {"고양이손",
     "猫の手も貸します。爪はしまってあります。お礼は煮干しでけっこうです。昼寝の時間だけは、どうか静かに。",
     "mark_cat.png",
     26000,
     {"Tama", "나비", "Whisker", "Mikeko", "치즈"}},
    {"PumpkinPie",
     "Growers of level 40 and up, please.",
     "mark_pumpkin.png",
     44000,
     {"Gourdon", "호박", "Patch"},
     true,
     40},
    {"사과나무", "올해 사과는 식구들끼리 먹기로 했어요.", "mark_apple.png", 9100, {"아오리", "홍옥", "Pippin"}, false},
    {"Wildflower",
     "はじめての人、大歓迎。水やりは交代で。",
     "mark_rose.png",
     1100,
     {"Sumire", "들꽃", "Daisy", "민들레"},
     true,
     1,
     MadeUpGuild::Removes},
};

const std::vector<const char*> wanderers{"Briar", "보리", "Koharu", "Tansy", "머루", "Sorrel", "Aoi"};

// `guild` and `member` are counted from 0. So "2103001.standin" is the second member of the fourth guild.
Text IdOf(size_t guild, size_t member) { return Format("21{0:00}{1:000}.standin", int(guild), int(member)); }
// Takes the place of the guild's number in the ids of wanderers, so the first wanderer is
// "2199000.standin". The table of guilds must stay shorter than this.
constexpr size_t noGuild = 99;

bool Exists(const RequestContext& context, const Text& guildId) {
    // All players are searched, because a guild keeps its id when another player becomes its
    // master.
    return std::ranges::any_of(context.players.All(), [&](const auto& each) {
        return each.second.template Own<GuildHall>().guildId == guildId;
    });
}

}  // namespace

void OpenMadeUpGuilds(RequestContext& context) {
    for (size_t i = 0; i < guilds.size(); ++i) {
        const MadeUpGuild& plan = guilds[i];
        PlayerState& master = context.players.Get(IdOf(i, 0));
        GuildHall& guild = master.Own<GuildHall>();
        const Text guildId = "guild-" + master.playerId;
        // Without the second test, a guild that was handed over would be created again under its
        // first master. The first test protects a guild that this master already leads.
        if (!guild.guildId.empty() || Exists(context, guildId)) continue;  // the guild may exist under another master
        guild.guildId = guildId;
        guild.name = plan.name;
        guild.message = plan.message;
        guild.mark = plan.mark;
        guild.exp = plan.exp;
        guild.isRecruiting = plan.isRecruiting;
        // Spreads the founding dates: the first guild is 20 days old when it is created, the
        // fourth 20 + 3 * 31 = 113 days.
        guild.foundedAt = (context.now - std::chrono::days(20 + i * 31)).ToUnixMilliseconds();
        guild.memberIds = List<Text>::Empty();
        for (size_t member = 1; member < plan.members.size(); ++member) guild.memberIds.push_back(IdOf(i, member));
    }
}

std::optional<MadeUpMember> FindMadeUpMember(const Text& playerId) {
    if (!playerId.starts_with("21") || !playerId.ends_with(".standin")) return std::nullopt;
    // `number` runs on across all guilds, which makes it unique. The second member of the second
    // guild follows 5 + 1 others, so the number is 6 and the level 10 + 42 % 31 = 21. The level is
    // never below what the guild itself asks for.
    for (size_t i = 0, number = 0; i < guilds.size(); ++i)
        for (size_t member = 0; member < guilds[i].members.size(); ++member, ++number)
            if (playerId == IdOf(i, member))
                return MadeUpMember{guilds[i].members[member],
                                    std::max(guilds[i].leastLevel, 10 + int32_t(number * 7 % 31)), number};
    // Wanderers are numbered from 100, which keeps them apart from the members as long as the
    // guilds have at most 100 members in total.
    for (size_t i = 0; i < wanderers.size(); ++i)
        if (playerId == GetWanderer(i)) return MadeUpMember{wanderers[i], 11 + int32_t(i * 5 % 17), 100 + i};
    return std::nullopt;
}

// The number wraps around, so any number, such as that of a day, gives a valid wanderer.
Text GetWanderer(size_t number) { return IdOf(noGuild, number % wanderers.size()); }
std::vector<Text> ListMadeUpMembers() {
    std::vector<Text> ids;
    for (size_t i = 0; i < guilds.size(); ++i)
        for (size_t member = 0; member < guilds[i].members.size(); ++member) ids.push_back(IdOf(i, member));
    return ids;
}

bool IsWelcome(const Text& masterId, int32_t level) {
    for (size_t i = 0; i < guilds.size(); ++i)
        if (masterId == IdOf(i, 0)) return level >= guilds[i].leastLevel;
    return true;  // this master took over a player's guild, and accepts everybody
}

// One of the guild's made-up members donates a part of their harvest.
static void PlanDonation(RequestContext& context, const GuildHall& guild, size_t today, Date time) {
    constexpr int32_t cabbage = 1004;
    // Members take turns by the day. If it is a real player's turn, nobody donates that day.
    const Text giver = guild.memberIds.empty() ? Text() : guild.memberIds[today % guild.memberIds.size()];
    if (!IsMadeUp(giver)) return;
    DonateItemReq gift;
    gift.itemId = cabbage;
    // Gives 10 to 59 pieces, depending on the day.
    gift.count = int32_t(10 + today * 13 % 50);
    UserStackItem& harvest = RequirePlayer(context, giver).info->stackItemInventory[cabbage];
    harvest.itemId = cabbage;
    // Makes sure that the giver owns enough for the donation, without reducing a larger harvest.
    harvest.count = std::max(harvest.count, gift.count);
    context.server.ActAt(time, giver, gift);
}

void PlanGuildDay(RequestContext& context) {
    const PlayerState* master = FindGuildMaster(context);
    if (!master) return;
    const Text &me = context.player.playerId, &masterId = master->playerId;
    const GuildHall& guild = master->Own<GuildHall>();
    const size_t today = size_t(StartOfDay(context.now) / dayLength);
    // The delay is 10 to 39 minutes and depends only on the day. On day 20000 it is 10 + 140000 %
    // 30 = 30 minutes.
    const Date soon = context.now + std::chrono::minutes(10 + today * 7 % 30);
    PlanDonation(context, guild, today, context.now + std::chrono::minutes(5 + today * 11 % 40));
    if (masterId == me) {
        TryJoinGuildReq apply;
        apply.guildId = guild.guildId;
        const Text wanderer = GetWanderer(today);  // may still be an applicant from last week
        if (!guild.applicantIds.Contains(wanderer)) context.server.ActAt(soon, wanderer, apply);
        // Somebody leaves only if there are at least five members besides the master, and only on
        // every seventh day, so a small guild doesn't empty.
        const Text leaver = guild.memberIds.size() > 4 ? guild.memberIds[today % guild.memberIds.size()] : Text();
        if (today % 7 == 0 && IsMadeUp(leaver)) context.server.ActAt(soon, leaver, LeaveGuildReq());
        return;
    }
    // A guild that isn't in the table has no habits, so nothing more is planned for its members.
    const auto plan = std::ranges::find(guilds, guild.name, &MadeUpGuild::name);
    if (plan == guilds.end()) return;
    TransferGuildMasterReq lead;
    KickOutGuildMemberReq remove;
    // Both requests are about the player, but a guild has only one habit, so at most one of them
    // is sent.
    lead.playerId = remove.playerId = me;
    // The master hands the guild over to the player only once. A player who hands it back doesn't want to lead it.
    if (plan->habit == MadeUpGuild::HandsOver && !guild.hasChangedHands && CountDaysInGuild(context) >= 3)
        context.server.ActAt(soon, masterId, lead);
    // If the player has been away for more than two weeks, the master removes the player. This happens at once, before
    // the player can enter the guild hall.
    if (plan->habit == MadeUpGuild::Removes &&
        context.now.ToUnixMilliseconds() - InfoOf(context).profile->lastLoginTime > 14 * dayLength)
        context.server.ActAt(context.now, masterId, remove);
}
