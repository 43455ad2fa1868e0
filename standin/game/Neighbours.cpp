/*
 * Invents players from a fixed table, describes the villagers from DBC_NpcData, and builds homes
 * for both on demand. FindProfile asks the made-up ones first and the stored accounts second, and
 * builds nothing. RequirePlayer starts from that profile and has MakeHome fill the player's state
 * if it has no info yet or its dailyResetTime has come. The states of real players are handed out
 * as they are.
 */
#include "standin/game/Neighbours.h"

#include "core/collections/VtKeyGenerator.h"
#include "generated/data/DBC_NpcData.h"
#include "standin/game/Accounts.h"
#include "standin/game/Checks.h"
#include "standin/game/Crops.h"
#include "standin/game/Day.h"
#include "standin/game/Friends.h"
#include "standin/game/PlayerState.h"

namespace {

constexpr int64_t hour = 3'600'000, day = 24 * hour;

// Holds constants only. What depends on the time, such as the last login, is worked out whenever a
// profile is asked for.
struct Neighbour {
    const char* playerId;
    const char* nickname;
    const char* photo;
    const char* todayWord;
    int32_t level;
    int32_t body, hair, hairColor, clothes, skin, face;
    int32_t presentAllowType;
    bool followsEverybody;
    // In milliseconds before the present, so the last login seems equally long ago at every
    // request.
    int64_t sinceLogin;
};

using Profile = UserBriefProfile;
constexpr Neighbour neighbours[] = {
    {"2000001.standin", "Bori", "photo_dog.png", "산책 나가요. 금방 올게요!", 13, 200, 2203, 3201, 4201, 5201, 6202,
     Profile::PRESENT_ALL_ALLOW, true, hour},
    {"2000002.standin", "Juniper", "photo_fox.png", "Berries are ripe. Help yourself to a heart.", 16, 100, 2103, 3102,
     4103, 5102, 6106, Profile::PRESENT_ALL_ALLOW, true, 3 * hour},
    {"2000003.standin", "Kiko", "photo_cat.png", "お昼寝中。起こさないでね。", 19, 100, 2101, 3105, 4102, 5101, 6103,
     Profile::PRESENT_FRIENDS_ALLOW, false, 20 * hour},
    {"2000004.standin", "Maru", "", "", 22, 200, 2202, 3205, 4202, 5203, 6205, Profile::PRESENT_ALL_ALLOW, false,
     23 * day},
    {"2000005.standin", "Nell", "photo_rabbit.png", "New paint in the hall. Mind your sleeves!", 25, 100, 2102, 3103,
     4101, 5104, 6104, Profile::PRESENT_ALL_ALLOW, false, 5 * hour},
    {"2000006.standin", "Tobi", "", "Please, no presents. My shelves are full.", 28, 200, 2201, 3204, 4203, 5202, 6201,
     Profile::PRESENT_DENY, true, 2 * day}};

const Neighbour* FindNeighbour(const Text& playerId) {
    const auto* found = std::ranges::find(neighbours, playerId, &Neighbour::playerId);
    return found != std::end(neighbours) ? found : nullptr;
}

CreateUserReq LooksOf(const Neighbour& who) {
    CreateUserReq looks;
    looks.nickname = who.nickname;
    looks.characterId = who.body;
    // The body alone decides gender and eye colour: 100 gives true and 1101, and 200 gives false
    // and 1201.
    looks.gender = who.body == 100;
    looks.eyeColorId = who.body == 100 ? 1101 : 1201;
    looks.hairSkinId = who.hair;
    looks.hairColorId = who.hairColor;
    looks.clothSkinId = who.clothes;
    looks.bodyColorId = who.skin;
    looks.faceSkinId = who.face;
    // Spreads the neighbours over 3000 to 3003 by level: 13 gives 3001, 16 gives 3000 and 19 gives
    // 3003.
    looks.starTree = 3000 + who.level % 4;
    return looks;
}

UserProfile DescribeNeighbour(const Neighbour& who, Date now) {
    // MakeHome passes the same looks to MakeNewPlayer, so a neighbour's profile agrees with the
    // character its home is made for.
    const CreateUserReq looks = LooksOf(who);
    UserProfile profile;
    profile.playerId = who.playerId;
    profile.nickname = who.nickname;
    profile.level = who.level;
    profile.todayWord = who.todayWord;
    profile.lastLoginTime = now.ToUnixMilliseconds() - who.sinceLogin;
    profile.profileUrl = profile.profile1Url = who.photo;
    profile.presentAllowType = who.presentAllowType;
    profile.characterId = looks.characterId;
    profile.eyeColorId = looks.eyeColorId;
    profile.hairSkinId = looks.hairSkinId;
    profile.hairColorId = looks.hairColorId;
    profile.clothSkinId = looks.clothSkinId;
    profile.bodyColorId = looks.bodyColorId;
    profile.faceSkinId = looks.faceSkinId;
    profile.starTree = looks.starTree;
    profile.gender = looks.gender;
    return profile;
}

// Null when the villager's home can't be visited.
Row<DBC_NpcData> FindNpc(const Text& playerId) {
    // A row in the table is not enough. The id must also be in ListNpcPlayerIds, or DescribeMadeUp
    // finds nobody.
    for (const Row<DBC_NpcData> npc : DBC_NpcData::GetAll())
        if (npc->NpcPlayerId == playerId && std::ranges::count(ListNpcPlayerIds(), playerId) > 0) return npc;
    return nullptr;
}

UserProfile DescribeNpc(const DBC_NpcData& npc, Date now) {
    UserProfile profile;
    profile.playerId = npc.NpcPlayerId;
    profile.nickname = npc.GetNpcName();
    profile.level = 30;
    profile.lastLoginTime = now.ToUnixMilliseconds();
    profile.presentAllowType = Profile::PRESENT_DENY;
    return profile;
}

std::optional<UserProfile> DescribeMadeUp(const Text& playerId, Date now) {
    if (const Neighbour* neighbour = FindNeighbour(playerId)) return DescribeNeighbour(*neighbour, now);
    if (const Row<DBC_NpcData> npc = FindNpc(playerId)) return DescribeNpc(*npc, now);
    return std::nullopt;
}

// The same ids each day, since a visitor may still be there.
void NumberObjects(UserFieldData& home, int64_t first) {
    // Maps old ids to new ones, for the second pass.
    std::map<int64_t, int64_t> numbers;
    // The right side of an assignment is evaluated first, so size() is read before the new key
    // goes in, and the old id is looked up before it is overwritten. With first at 1000, the
    // objects become 1000, 1001, 1002 and so on in list order.
    for (UserFieldObject& object : home.velmoraFieldObjects)
        object.id = numbers[object.id] = first + int64_t(numbers.size());
    // Needs a pass of its own, since a child may stand before its parent in the list. A parentId
    // of 0 means no parent and stays.
    for (UserFieldObject& object : home.velmoraFieldObjects)
        if (object.parentId != 0) object.parentId = numbers[object.parentId];
}

void MakeHome(Visit& visit, const UserProfile& profile) {
    const Neighbour* neighbour = FindNeighbour(profile.playerId);
    // Villagers are not in the table, so their account is made with the looks of the first
    // neighbour. Their own profile is put in just below.
    MakeNewPlayer(visit, LooksOf(neighbour ? *neighbour : neighbours[0]));
    // From here on info, gameData, fields and a first zone must exist, which is left to
    // MakeNewPlayer.
    UserInfo& info = *visit.player.info;
    info.profile = profile;
    info.gameData->level = profile.level;
    // RequirePlayer compares this with the present time to tell when the home has to be made anew.
    info.gameData->dailyResetTime = NextDay(visit.now);
    for (const int32_t x : {18, 19, 20}) {
        UserFieldObject& bush = visit.player.fields->velmoraFieldObjects.emplace_back();
        // This key only has to be unique until NumberObjects replaces it.
        bush.id = VtKeyGenerator::Instance().NewKey();
        bush.zoneSeq = visit.player.fields->zones.front().zoneSeq;
        bush.itemId = 2106;
        bush.posX = x;
        bush.posY = 24;
        StartProducing(visit, bush);
    }
    // Has to follow the last added object, or that object would keep a generated key that differs
    // with each rebuild.
    NumberObjects(*visit.player.fields, 1000);
    // The neighbours look in on each other, and on the villagers.
    for (const Neighbour& visitor : neighbours)
        if (visitor.playerId != profile.playerId) AddVisitor(visit.player, visitor.playerId, visit.now);
}

}  // namespace

const std::vector<Text>& GetNeighbours() {
    // Built once, at the first call. Callers share this list, and ListPlayerIds copies it before
    // adding to it.
    static const std::vector<Text> ids = [] {
        std::vector<Text> all;
        for (const Neighbour& neighbour : neighbours) all.push_back(neighbour.playerId);
        return all;
    }();
    return ids;
}

const std::vector<Text>& ListNpcPlayerIds() {
    static const std::vector<Text> ids{"npc.003", "npc.004", "npc.010"};
    return ids;
}

bool IsNeighbour(const Text& playerId) { return FindNeighbour(playerId) != nullptr; }
// Goes by the prefix alone, so it is also true for ids that ListNpcPlayerIds doesn't contain.
bool IsNpcPlayer(const Text& playerId) { return playerId.starts_with("npc."); }

bool FollowsByNature(const Text& neighbourId, const Text& otherId) {
    const Neighbour* neighbour = FindNeighbour(neighbourId);
    // Without followsEverybody, a neighbour follows only other neighbours: 2000001.standin follows
    // any player, 2000003.standin doesn't. An unknown neighbourId gives false.
    return neighbour && (neighbour->followsEverybody || IsNeighbour(otherId));
}

std::vector<Text> ListPlayerIds(const Visit& visit) {
    std::vector<Text> ids = GetNeighbours();
    // The neighbours are in the list already, whether or not their homes have been made, so they
    // are skipped here lest they appear twice.
    for (const auto& [playerId, player] : visit.players.All())
        if (player.info && !IsNeighbour(playerId) && !IsNpcPlayer(playerId)) ids.push_back(playerId);
    return ids;
}

std::optional<UserProfile> FindProfile(const Visit& visit, const Text& playerId) {
    // Comes before the stored states because a made-up player with a home has a stored profile
    // too, whose login time dates from when that home was made.
    if (std::optional<UserProfile> madeUp = DescribeMadeUp(playerId, visit.now)) return madeUp;
    const auto found = visit.players.All().find(playerId);
    if (found == visit.players.All().end() || !found->second.info || !found->second.info->profile) return std::nullopt;
    return *found->second.info->profile;
}

PlayerState& RequirePlayer(Visit& visit, const Text& playerId) {
    const std::optional<UserProfile> profile = FindProfile(visit, playerId);
    // Must come before Get, which would create an empty state for an unknown id.
    RefuseUnless(profile.has_value(), Ref_CmdResult::LEAVED_PLAYER);
    PlayerState& player = visit.players.Get(playerId);
    const bool isMadeUp = IsNeighbour(playerId) || IsNpcPlayer(playerId);
    // The test for missing info comes first, since gameData can't be read without it.
    if (isMadeUp && (!player.info || player.info->gameData->dailyResetTime <= visit.now.ToUnixMilliseconds())) {
        // A visit in the made-up player's name, so that MakeHome fills that state and not the one
        // of the player who asks.
        Visit theirs{visit.server, visit.players, player, visit.now, {}, {}};
        MakeHome(theirs, *profile);
    }
    return player;
}
