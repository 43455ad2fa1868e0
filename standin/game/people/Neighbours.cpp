/*
 * Supplies the other people in the world: a fixed table of neighbours, some villagers, and made-up
 * members who borrow a neighbour's looks. FindMadeUpProfile computes their profiles anew on each
 * call, whereas their homes are kept as player states. RequirePlayer is the way to such a state:
 * it gets the profile from FindProfile, then has MakeHome build the home if there is none or its
 * dailyResetTime has come. FindProfile also covers real players, so callers needn't know which
 * kind an id belongs to. Visits go both ways: MakeHome enters neighbours as guests in made-up
 * homes, and ReceiveNeighbours enters them in the requesting player's home.
 */
#include "standin/game/people/Neighbours.h"

#include "core/text/VtUnicode.h"
#include "data/rules/KnownItems.h"
#include "data/text/VtLanguage.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "engine/base/Utf16.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_NpcScriptData.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/enums/Type_NpcScriptType.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/session.h"
#include "generated/net/timeline.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/homes/Dishes.h"
#include "standin/game/homes/HomePlans.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Greetings.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/Passersby.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/DressRoom.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

using namespace VtNetConstants;
using Profile = UserBriefProfile;
constexpr auto girl = int32_t(Ref_CharData::GIRL01), boy = int32_t(Ref_CharData::BOY01);
// Both are in milliseconds, like sinceLogin and the Unix times with which they are combined.
constexpr int64_t hour = 3'600'000, day = 24 * hour;
constexpr int64_t amplePurse = 1'000'000'000;  // enough gold to buy whatever is fairly priced

// The table fills these by position, so a field added in the middle would shift the numbers of
// each row. The body must be girl or boy, because DescribeNeighbour treats whatever isn't the girl
// as the boy.
struct Looks {
    int32_t body, hair, hairColor, clothes, skin, face;
};

// One row of the table below. Rows name their fields, which C++ accepts only in the order of
// declaration. A field that is left out keeps its default: Maru's row, for example, names no
// photos, title or pet.
struct Neighbour {
    std::string_view playerId, nickname;
    // Must not be 0, because MakeHome divides by it to spread the neighbours' visits over the day.
    int32_t level;
    // At most three, since DescribeNeighbour has only three picture fields to put them in.
    std::vector<const char*> photos;  // the first is the main one
    const char* todayWord = "";
    std::optional<Ref_UIString> ownWord = {};  // a translated text that replaces todayWord
    Looks looks;
    int32_t starTree;
    std::vector<int32_t> worn;
    int32_t titleId = 0;  // the achievement that gives the title
    int32_t presentAllowType = Profile::PRESENT_ALL_ALLOW;
    bool followsEverybody = false;
    // Counted back from the present, so the last login moves along with the clock. A value below
    // one day also makes the neighbour a busy one, and only busy neighbours visit other homes.
    int64_t sinceLogin;  // milliseconds
    int32_t petId = 0, petEvolutionStep = 0;
    // What the neighbour says: three lines to visitors who take a heart, then three to visitors who eat. If empty, the
    // game chooses the lines.
    std::vector<const char*> greetings;
    // Pinned in the guest book.
    const char* notice = "";
    // The password for eating from this home's dishes; empty if visitors need none.
    List<int32_t> password = {};
};

// The order matters. LikeWhom picks a row by its index, so adding, removing or moving a row
// changes whose looks and home the made-up members share. ReceiveNeighbours hands out the day's
// visits from the top down. Ids and nicknames must be unique, as a search stops at the first
// match.
const Neighbour neighbours[] = {
    {.playerId = "2000001.standin",
     .nickname = "Bori",
     .level = 13,
     .photos = {"photo_dog.png", "photo_garden.png"},
     .ownWord = Ref_UIString::Dsc_Neighbour_Walk,
     .looks = {boy, 2203, 3201, 4201, 5201, 6202},
     .starTree = StarTree_Blue,
     .worn = {7014, 7106, 7104},
     .titleId = 11,
     .followsEverybody = true,
     .sinceLogin = hour,
     .petId = 4,
     .petEvolutionStep = 2},
    {.playerId = "2000002.standin",
     .nickname = "Juniper",
     .level = 16,
     .photos = {"photo_fox.png", "photo_garden.png", "photo_evening.png"},
     .todayWord = "Berries for everyone!",
     .looks = {girl, 2103, 3102, 4103, 5102, 6106},
     .starTree = StarTree_Red,
     .worn = {7009, 7107, 7121},
     .titleId = 32,
     .presentAllowType = Profile::PRESENT_FRIENDS_ALLOW,
     .followsEverybody = true,
     .sinceLogin = 3 * hour,
     .petId = 8,
     .petEvolutionStep = 4,
     .greetings = {"Take it, there are plenty!", "Mind the thorns.", "Come back when they're ripe!",
                   "Is there jam on my nose?", "Second helpings are free.", "I knew you'd like it."},
     .notice = "The pie on my table is for those who read this: 2-5-8-0.",
     .password = {2, 5, 8, 0}},
    {.playerId = "2000003.standin",
     .nickname = "Kiko",
     .level = 19,
     .photos = {"photo_cat.png", "photo_evening.png"},
     .todayWord = "お昼寝中。起こさないでね。",
     .looks = {girl, 2101, 3105, 4102, 5101, 6103},
     .starTree = StarTree_Blue,
     .worn = {7010, 7117, 7118},
     .titleId = 34,
     .sinceLogin = 20 * hour,
     .petId = 2,
     .petEvolutionStep = 3,
     .greetings = {"ふわぁ……どうぞ。", "しーっ、星が寝てるの。", "夜にまた来てね。", "あったかいうちに、どうぞ。",
                   "おさかな、入ってた？", "食べたら、お昼寝。"}},
    {.playerId = "2000004.standin",
     .nickname = "Maru",
     .level = 22,
     .todayWord = "Off to sea tomorrow!",
     .looks = {boy, 2202, 3205, 4202, 5203, 6205},
     .starTree = StarTree_Green,
     .worn = {7005, 70315},
     .sinceLogin = 23 * day},
    {.playerId = "2000005.standin",
     .nickname = "Nell",
     .level = 25,
     .photos = {"photo_rabbit.png", "photo_evening.png", "photo_garden.png"},
     .todayWord = "Careful, wet paint!",
     .looks = {girl, 2102, 3103, 4101, 5104, 6104},
     .starTree = StarTree_Yellow,
     .worn = {7016, 7111, 7109},
     .titleId = 18,
     .sinceLogin = 5 * hour,
     .petId = 6,
     .petEvolutionStep = 5},
    {.playerId = "2000006.standin",
     .nickname = "Tobi",
     .level = 28,
     .photos = {"photo_chick.png"},
     .todayWord = "No presents, please!",
     .looks = {boy, 2201, 3204, 4203, 5202, 6201},
     .starTree = StarTree_Red,
     .worn = {7019, 7108, 7115},
     .presentAllowType = Profile::PRESENT_DENY,
     .followsEverybody = true,
     .sinceLogin = 2 * day,
     .petId = 7,
     .petEvolutionStep = 1}};

// Returns a pointer into the table, which stays valid as long as the program runs, or null if the
// id isn't a neighbour's. Many functions here use the null to tell neighbours from other players.
const Neighbour* FindNeighbour(const Text& playerId) {
    const auto* found = std::ranges::find(neighbours, std::string_view(playerId), &Neighbour::playerId);
    return found != std::end(neighbours) ? found : nullptr;
}

// Finds a made-up player who is neither a neighbour nor a villager.
std::optional<MadeUpMember> FindOther(const Text& playerId) {
    // Guild members come first; passers-by are searched only if no member has the id.
    const std::optional<MadeUpMember> member = FindMadeUpMember(playerId);
    return member ? member : FindPasserby(playerId);
}

// A made-up guild member or passer-by has the same home and photos as one of the neighbours. Returns that neighbour.
const Neighbour& LikeWhom(const MadeUpMember& member) { return neighbours[member.number % std::size(neighbours)]; }

// Turns a table row into a profile as of the given time. DescribeLookalike also calls this with an
// altered row, so what is set here holds for guild members and passers-by too, unless it is
// overwritten there.
UserProfile DescribeNeighbour(const Neighbour& who, Date now) {
    UserProfile profile;
    profile.playerId = std::string(who.playerId);
    profile.nickname = std::string(who.nickname);
    profile.level = who.level;
    // A translated text is looked up here rather than in the table, because the table is filled
    // once, when the program starts.
    profile.todayWord = who.ownWord ? VtString::Get(*who.ownWord) : Text(who.todayWord);
    profile.lastLoginTime = now.ToUnixMilliseconds() - who.sinceLogin;
    Text UserProfile::* const pictures[] = {&UserProfile::profile1Url, &UserProfile::profile2Url,
                                            &UserProfile::profile3Url};
    // Picture fields without a photo keep their initial value. With no photos at all, that goes
    // for the main picture as well, which is copied from the first.
    for (size_t i = 0; i < who.photos.size(); ++i) profile.*pictures[i] = who.photos[i];
    profile.profileUrl = profile.profile1Url;
    profile.presentAllowType = who.presentAllowType;
    profile.characterId = who.looks.body;
    profile.gender = who.looks.body == girl ? 2 : 1;
    profile.eyeColorId = who.looks.body == girl ? 1101 : 1201;
    profile.hairSkinId = who.looks.hair;
    profile.hairColorId = who.looks.hairColor;
    profile.clothSkinId = who.looks.clothes;
    profile.bodyColorId = who.looks.skin;
    profile.faceSkinId = who.looks.face;
    profile.starTree = who.starTree;
    profile.equippedPetId = who.petId;
    profile.equippedPetEvolutionStep = who.petEvolutionStep;
    profile.titleId = who.titleId;
    // Tells whether there are greetings of the neighbour's own. It has to agree with what MakeHome
    // stores in the GreetingRecord, which is made from the same lines.
    profile.greetingSetting = !who.greetings.empty();
    return profile;
}

// Collects a villager's lines of one kind in the order of the data table. WriteGreetings relies on
// that order, because it groups the lines by position.
std::vector<Text> ListLines(int32_t npcId, Type_NpcScriptType kind) {
    std::vector<Text> lines;
    for (const Row<DBC_NpcScriptData> line : DBC_NpcScriptData::GetAll())
        if (line->NpcId == npcId && line->NpcScriptType == kind) lines.push_back(line->GetNpcScript());
    return lines;
}

UserProfile DescribeNpc(const DBC_NpcData& npc, Date now) {
    UserProfile profile;
    profile.playerId = npc.NpcPlayerId;
    profile.nickname = npc.GetNpcName();
    profile.level = 30;
    profile.lastLoginTime = now.ToUnixMilliseconds();
    profile.profileUrl = profile.profile1Url = Format("photo_npc_{0:000}.png", npc.NpcId);
    profile.presentAllowType = Profile::PRESENT_DENY;
    // Each line replaces the one before, so the last HELLO line becomes the word of the day.
    // Without such lines, the word keeps its initial value.
    for (const Text& hello : ListLines(npc.NpcId, Type_NpcScriptType::HELLO)) profile.todayWord = hello;
    profile.greetingSetting = true;
    return profile;
}

// Copies the row of the neighbour whom the member resembles, changes the copy, and lets
// DescribeNeighbour do the rest. For example, member number 8 gets row 8 % 6 = 2, which is Kiko's.
// The changes to the row must come before that call, and the member's own id, name and level after
// it, or the neighbour's would replace them.
UserProfile DescribeLookalike(const Text& playerId, const MadeUpMember& member, Date now) {
    Neighbour who = LikeWhom(member);
    // Without lines, DescribeNeighbour turns greetingSetting off, which fits the home: MakeHome
    // writes no greetings for these members.
    who.greetings.clear();
    who.titleId = 0;
    // Gives 1 to 9 hours, always the same for the same member. Number 13 gives 1 + 13 % 9 = 5
    // hours. The neighbour's own value could be many days, as Maru's is.
    who.sinceLogin = (1 + int64_t(member.number) % 9) * hour;
    if (member.number % 3 == 0) who.photos.clear();
    UserProfile profile = DescribeNeighbour(who, now);
    profile.todayWord = "";
    profile.playerId = playerId;
    profile.nickname = member.nickname;
    profile.level = member.level;
    InventParts(profile, member.number);
    return profile;
}

CreateUserReq LooksOf(const UserProfile& profile) {
    CreateUserReq looks;
    looks.nickname = profile.nickname;
    looks.characterId = profile.characterId;
    looks.starTree = profile.starTree;
    return looks;
}

// Replaces the whole wardrobe: both lists are emptied first, then each item is stored and put on.
void Dress(UserInfo& info, const std::vector<int32_t>& worn) {
    info.dressroomItems = info.equipedDressroomItems = Dict<int64_t, UserDressroomItem>::Empty();
    int32_t accessories = 0;
    for (const int32_t itemId : worn) {
        UserDressroomItem& clothes = StoreCloth(info, itemId);
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
        clothes.isEquip = true;
        clothes.avatarId = 1;
        // Accessories are numbered 1, 2, 3 and so on in the order of the list, so that several can
        // be worn at once. Other clothes, and items that the data doesn't know, get slot 0.
        clothes.slot = item && item->SkinType == Type_ItemCharSkinType::ZACC ? ++accessories : 0;
        info.equipedDressroomItems.Set(clothes.id, clothes);
    }
}

// Takes the lines in threes: the first three are for visitors who take a heart, and each later
// three for visitors who eat. Six lines give one greeting of each type. One or two lines left over
// at the end are dropped, and fewer than three lines give an empty list.
List<UserGreeting> WriteGreetings(const std::vector<Text>& lines) {
    List<UserGreeting> greetings;
    // Adding 2 to the index, instead of subtracting 2 from the size, keeps an empty list from
    // wrapping around to a huge unsigned number.
    for (size_t i = 0; i + 2 < lines.size(); i += 3) {
        UserGreeting& greeting = greetings.emplace_back();
        greeting.typeValue = int32_t(i == 0 ? UserGreeting::GreetingType::HEART : UserGreeting::GreetingType::EAT);
        greeting.greeting1 = lines[i];
        greeting.greeting2 = lines[i + 1];
        greeting.greeting3 = lines[i + 2];
    }
    return greetings;
}

// Numbers the objects from 1, so that their ids stay the same when the home is made anew each day.
void NumberObjects(UserFieldData& home) {
    std::map<int64_t, int64_t> numbers;
    // The right side is evaluated first, so the size is read before the new entry is added, and
    // the old id before it is overwritten. Objects with the ids 40 and 75 become 1 and 2. The old
    // ids must be distinct, since the next number comes from the size of the map.
    for (UserFieldObject& object : home.velmoraFieldObjects)
        object.id = numbers[object.id] = int64_t(numbers.size()) + 1;
    // Needs a second pass, because a parent may stand after its child in the list. If object 40
    // has become 1, a child with parentId 40 now gets 1. A parentId of 0 means no parent and
    // stays.
    for (UserFieldObject& object : home.velmoraFieldObjects)
        if (object.parentId != 0) object.parentId = numbers[object.parentId];
}

// Chooses which music box plays, and which car drives to the villa. Cars have the link type GARAGE.
void SwitchOn(UserGameData& data, const UserFieldData& home) {
    // If there are several music boxes or cars, the last one in the list wins. The ids are stored
    // in the game data, so NumberObjects must have run before.
    for (const UserFieldObject& object : home.velmoraFieldObjects) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, false);
        if (item && item->UiLinkType == Ref_UiLinkType::MUSICBOX) data.bgmObjectId = object.id;
        if (item && item->UiLinkType == Ref_UiLinkType::GARAGE) data.garageObjectId = object.id;
    }
}

// Locks the dishes with the host's password, if there is one. Visitors find the password in the guest book's notice.
void ServeFood(RequestContext& context, const Neighbour& host) {
    ForgetDishes(context.player);
    for (UserFieldObject& object : context.player.fields->velmoraFieldObjects) {
        // Only things that can be eaten are locked, and only if the host has a password.
        if (host.password.empty() || !RequireItem(object.itemId).Eatable) continue;
        object.isSetPassword = true;
        object.password = host.password;
        object.passwordColor = 1;
    }
    // An empty notice means that nothing is pinned.
    if (!*host.notice) return;
    Value words;
    words["content"] = std::string(host.notice);
    WriteGuestBookReq notice;
    notice.hostId = context.player.playerId;
    notice.type = "NOTICE";
    notice.content = JsonMapper::ToJson(words);
    // The notice is written through an ordinary guest book request, with the neighbour as both
    // writer and host.
    context.server.ActAt(context.now, context.player.playerId, notice);
}

// Builds the whole state of a made-up player from the profile. MakeNewPlayer has to run before the
// rest, which fills in the info, game data and fields of the new player. NumberObjects follows
// FurnishHome, and SwitchOn and ServeFood then work on the finished objects.
void MakeHome(RequestContext& context, const UserProfile& profile) {
    const Text& playerId = profile.playerId;
    // Read before MakeNewPlayer starts the player over, and put back afterwards, so that the
    // contribution to the guild outlasts the daily renewal. On the very first visit there is no
    // info yet, and the contribution is 0.
    const int32_t contribution = context.player.info ? MembershipOf(context).userContribution : 0;
    MakeNewPlayer(context, LooksOf(profile));
    UserInfo& info = *context.player.info;
    if (contribution > 0)
        MembershipOf(context).userContribution = MembershipOf(context).totalGuildContribution = contribution;
    info.profile = profile;
    info.gameData->level = profile.level;
    // Level 13 gives 13 / 8 = 1, level 16 gives 2, and level 28 gives 3. Levels below 8 would give
    // 0 and are raised to 1.
    info.gameData->userMarketId = std::max(1, profile.level / 8);  // a larger stall for the higher levels
    // RequirePlayer compares this time with the present to decide whether to renew the home. It is
    // set before ServeFood acts in the neighbour's name, so a call of RequirePlayer for this
    // player from there finds a current home and doesn't start building again.
    info.gameData->dailyResetTime = NextDay(context.now);
    info.gameData->gold = amplePurse;
    info.marketUseLimitCount = INT32_MAX;
    const std::optional<MadeUpMember> member = FindOther(playerId);
    // Members share the home plan of the neighbour they resemble; neighbours and villagers are
    // looked up by their own id.
    FurnishHome(context, GetHomePlan(member ? LikeWhom(*member).playerId : std::string_view(playerId)));
    NumberObjects(*context.player.fields);
    SwitchOn(*info.gameData, *context.player.fields);

    if (const Neighbour* neighbour = FindNeighbour(playerId)) {
        Dress(info, neighbour->worn);
        context.player.Own<GreetingRecord>().greetings =
            WriteGreetings({neighbour->greetings.begin(), neighbour->greetings.end()});
        ServeFood(context, *neighbour);
    }
    if (const int32_t npcId = NpcIdOf(playerId))
        context.player.Own<GreetingRecord>().greetings = WriteGreetings(ListLines(npcId, Type_NpcScriptType::TALK));
    // Uses the same body and number as DescribeOutfit does for outfit 0, so the two agree on what
    // the member wears at home.
    if (member) Dress(info, InventOutfit(profile.characterId, member->number));
    // The busy neighbours, except the host, have already called today. Each visit lies at the time
    // since morning divided by the guest's level, so it is never in the future. If the home is
    // made 13 hours into the day, Bori, at level 13, came one hour after its start, and guests of
    // higher levels came earlier.
    const Date morning = Date::FromUnixMilliseconds(StartOfDay(context.now));
    for (const Neighbour& guest : neighbours)
        if (guest.playerId != playerId && guest.sinceLogin < day)
            AddVisitor(context.player, std::string(guest.playerId), morning + (context.now - morning) / guest.level);
}

}  // namespace

// The list is built on the first call and then shared, so the reference stays valid. The ids are
// in the order of the table.
const std::vector<Text>& GetNeighbours() {
    static const std::vector<Text> ids = [] {
        std::vector<Text> all;
        for (const Neighbour& neighbour : neighbours) all.emplace_back(std::string(neighbour.playerId));
        return all;
    }();
    return ids;
}

// Judges by the letters alone. One Hangul syllable makes the words Korean; failing that, one
// letter from the start of Hiragana to the end of Katakana makes them Japanese. Everything else,
// even an empty text, counts as English.
bool IsInOurLanguage(std::string_view words) {
    const std::u16string letters = ToUtf16(words);
    const auto has = [&](int32_t first, int32_t last) {
        return std::ranges::any_of(letters, [=](char16_t letter) { return letter >= first && letter <= last; });
    };
    const bool isKorean = has(VtUnicode::Hangul_Syllables_Start, VtUnicode::Hangul_Syllables_End);
    const bool isJapanese = has(VtUnicode::Hiragana_Start, VtUnicode::Katakana_End);
    return VtLanguage::CurrentLanguage == (isKorean     ? VtLanguage::_Kor
                                           : isJapanese ? VtLanguage::_Jpn
                                                        : VtLanguage::_Eng);
}

// At present these are Bori, Juniper, Kiko and Nell. Maru and Tobi last logged in more than a day
// ago.
std::vector<Text> ListBusyNeighbours() {
    std::vector<Text> ids;
    for (const Neighbour& neighbour : neighbours)
        if (neighbour.sinceLogin < day) ids.emplace_back(std::string(neighbour.playerId));
    return ids;
}

// FindMadeUpProfile gives profiles only to the villagers listed here, so RequirePlayer refuses the
// others. IsNpcPlayer, in contrast, goes by the prefix of the id alone.
const std::vector<Text>& ListNpcPlayerIds() {
    static const std::vector<Text> ids{"npc.003", "npc.004", "npc.010"};
    return ids;
}

bool IsNeighbour(const Text& playerId) { return FindNeighbour(playerId) != nullptr; }

Text FindNeighbourId(std::string_view nickname) {
    const auto* found = std::ranges::find(neighbours, nickname, &Neighbour::nickname);
    return found != std::end(neighbours) ? Text(std::string(found->playerId)) : Text();
}

bool IsMadeUp(const Text& playerId) {
    return IsNeighbour(playerId) || IsNpcPlayer(playerId) || FindOther(playerId).has_value();
}

bool IsNpcPlayer(const Text& playerId) { return playerId.starts_with("npc."); }
// Skips the four characters of the prefix and reads the rest as a decimal number, so leading zeros
// do no harm: "npc.010" gives 10.
int32_t NpcIdOf(const Text& playerId) { return IsNpcPlayer(playerId) ? std::atoi(playerId.c_str() + 4) : 0; }

// Maru follows Bori, for example, but not a real player, whereas Bori follows both. An id that
// isn't a neighbour's gives false.
bool FollowsByNature(const Text& neighbourId, const Text& otherId) {
    const Neighbour* neighbour = FindNeighbour(neighbourId);
    return neighbour && (neighbour->followsEverybody || IsNeighbour(otherId));
}

std::vector<Text> ListPlayerIds(const RequestContext& context) {
    std::vector<Text> ids = GetNeighbours();
    // Made-up players can have a state among the real ones, since RequirePlayer stores their homes
    // there. Without the check, neighbours would be listed twice. Players without info have no
    // account yet.
    for (const auto& [playerId, player] : context.players.All())
        if (player.info && !IsMadeUp(playerId)) ids.push_back(playerId);
    return ids;
}

std::optional<UserProfile> FindMadeUpProfile(const Text& playerId, Date now) {
    if (const Neighbour* neighbour = FindNeighbour(playerId)) return DescribeNeighbour(*neighbour, now);
    if (const auto member = FindOther(playerId)) return DescribeLookalike(playerId, *member, now);
    if (std::ranges::count(ListNpcPlayerIds(), playerId) > 0)
        for (const Row<DBC_NpcData> npc : DBC_NpcData::GetAll())
            if (npc->NpcPlayerId == playerId) return DescribeNpc(*npc, now);
    return std::nullopt;
}

std::optional<UserProfile> FindProfile(const RequestContext& context, const Text& playerId) {
    // Made-up players are tried first, so their profile is always computed for the present moment
    // and never read from the copy that MakeHome stored.
    if (std::optional<UserProfile> madeUp = FindMadeUpProfile(playerId, context.now)) {
        // Somebody who is in a channel right now must not appear to have logged in hours ago.
        if (context.server.channels.IsAnywhere(playerId)) madeUp->lastLoginTime = context.now.ToUnixMilliseconds();
        return madeUp;
    }
    const auto found = context.players.All().find(playerId);
    if (found == context.players.All().end() || !found->second.info || !found->second.info->profile)
        return std::nullopt;
    // A copy, so that hiding the birthday from others leaves the stored profile as it is. Players
    // still see their own birthday.
    UserProfile profile = *found->second.info->profile;
    if (!profile.showBirthday && playerId != context.player.playerId) profile.birthday = 0;
    return profile;
}

// Keeps the order of the ids and skips unknown ones, so the result can be shorter than the list
// that was passed in.
List<UserBriefProfile> ListBriefProfiles(const RequestContext& context, const List<Text>& playerIds) {
    auto profiles = List<UserBriefProfile>::Empty();
    for (const Text& playerId : playerIds)
        if (const std::optional<UserProfile> profile = FindProfile(context, playerId)) profiles.push_back(*profile);
    return profiles;
}

// Dresses a temporary UserInfo, so the player's stored clothes don't change. A neighbour's outfit
// 0 comes from the table, and all others are invented from a number: member 7 gets 7 for outfit 0
// and 2007 for outfit 2. Players who aren't members count from 0.
GameFeed_Avatar DescribeOutfit(const UserProfile& profile, size_t outfit) {
    const Neighbour* neighbour = FindNeighbour(profile.playerId);
    const std::optional<MadeUpMember> other = FindOther(profile.playerId);
    UserInfo info;
    info.profile = profile;
    Dress(info, neighbour && outfit == 0
                    ? neighbour->worn
                    : InventOutfit(profile.characterId, (other ? other->number : 0) + outfit * 1000));
    return DescribeLook(info);
}

// Unknown ids are refused before a state is requested for them. A made-up player's home is built
// on the first call, and again on the first call after the daily reset. Real players' states are
// returned as they are.
PlayerState& RequirePlayer(RequestContext& context, const Text& playerId) {
    const std::optional<UserProfile> profile = FindProfile(context, playerId);
    RefuseUnless(profile.has_value(), Ref_CmdResult::LEAVED_PLAYER);
    PlayerState& player = context.players.Get(playerId);
    if (IsMadeUp(playerId) &&
        (!player.info || player.info->gameData->dailyResetTime <= context.now.ToUnixMilliseconds())) {
        // MakeHome works on context.player, so it needs a context in which the host, not the
        // visitor, is the player.
        RequestContext theirs = context.For(player);
        MakeHome(theirs, *profile);
    }
    return player;
}

void ReceiveNeighbours(RequestContext& context) {
    const int64_t morning = StartOfDay(context.now);
    // The day's visits begin in the morning, but not before the home was made.
    const int64_t open = std::max(morning, InfoOf(context).userOrrinIds.Make().regTime);
    const int64_t soFar = context.now.ToUnixMilliseconds() - open;
    // The number of visits alternates between 1 and 2 from one day to the next.
    int64_t left = 1 + morning / day % 2;
    for (const Neighbour& neighbour : neighbours) {
        const Text playerId = std::string(neighbour.playerId);
        // Only neighbours who follow everybody and are busy come by, which leaves Bori and
        // Juniper. A blocked neighbour uses up no visit, so the next one can come instead.
        if (!neighbour.followsEverybody || neighbour.sinceLogin >= day || left == 0 ||
            Blocks(context, context.player.playerId, playerId))
            continue;
        // Spreads the visits over the time since opening, with the later rows nearer to the
        // present. If the home opened six hours ago and two visits are due, Bori came after 6 / 3
        // = 2 hours and Juniper after 6 / 2 = 3 hours.
        AddVisitor(context.player, playerId, Date::FromUnixMilliseconds(open + soFar / (1 + left--)));
    }
}
