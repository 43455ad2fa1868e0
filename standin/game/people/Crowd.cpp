/*
 * Fills a channel with made-up players when a real player is about to enter, then plays their
 * lives in small random steps. Gather picks a company and keeps a few of them outside as
 * replacements. Act, which has to be called again and again, lets each person whose `freeAt` has
 * passed do one thing, and then says the chat lines that are due. Talk and Hear don't speak
 * themselves: they queue entries in `lines` for Act. Real players share the channel's members and
 * seats, so the code looks there to find out what is taken.
 */
#include "standin/game/people/Crowd.h"

#include "engine/base/Format.h"
#include "generated/data/DBC_AchieveInfoTable.h"
#include "generated/data/DBC_FriendScript.h"
#include "generated/data/DBC_UserEmotion.h"
#include "generated/enums/Type_FriendScriptType.h"
#include "generated/net/player.h"
#include "standin/game/people/Chatter.h"
#include "standin/game/people/CrowdPaths.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Passersby.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

using std::chrono::milliseconds, std::chrono::seconds;

constexpr size_t squareSizes[] = {18, 20, 15, 20};  // how many made-up players are in the first channels
constexpr size_t waiting = 3;                       // how many made-up players per channel wait to replace others
constexpr size_t remembered = 5;                    // a chat line isn't repeated until this many others were said
constexpr std::chrono::minutes forgotten{2};        // a channel gets a new crowd after this long without players

bool IsHall(const Channels::Channel& channel) { return channel.id > Channels::lastSquare; }

// Returns the made-up players who may visit a channel of the square. Nobody visits two channels.
std::vector<Text> ListSquarePeople(int64_t channelId) {
    std::vector<Text> everybody = ListBusyNeighbours();
    const std::vector<Text> members = ListMadeUpMembers();
    for (size_t i = 0; i < std::max(members.size(), ListPassersby().size()); ++i) {
        if (i < ListPassersby().size()) everybody.push_back(ListPassersby()[i]);
        if (i < members.size()) everybody.push_back(members[i]);
    }
    // Each channel owns a block as long as its size plus the three who wait. Channel 1 takes
    // positions 0 to 20, channel 2 takes 21 to 43, and channel 3 starts at 44. `channelId` must be
    // from 1 to 4, because it indexes `squareSizes`.
    size_t first = 0;
    for (int64_t before = 1; before < channelId; ++before) first += squareSizes[before - 1] + waiting;
    const size_t last = std::min(everybody.size(), first + squareSizes[channelId - 1] + waiting);
    // With 50 people, channel 3 gets the last six, and channel 4, whose block would start at 62,
    // gets an empty list.
    return {everybody.begin() + ptrdiff_t(std::min(first, last)), everybody.begin() + ptrdiff_t(last)};
}

}  // namespace

// For 2 and 6 this gives 2000 to 5999 milliseconds. `most` must not be below `least`, since the
// difference becomes unsigned.
TimeSpan Crowd::Company::DrawTime(int least, int most) {
    return milliseconds(least * 1000 + int(Draw(size_t(most - least) * 1000)));
}

bool Crowd::Company::IsFresh(int32_t scriptId) const {
    return std::ranges::count(said, scriptId) == 0 && std::ranges::count(lines, scriptId, &Line::scriptId) == 0;
}

bool Crowd::IsVisited(const Channels::Channel& channel) const {
    return std::ranges::any_of(channel.members, [&](const auto& entry) { return server.IsConnected(entry.first); });
}

void Crowd::Gather(RequestContext& context, Channels::Channel& channel) {
    Company& company = companies[channel.id];
    // Act renews `lastVisit` while a connected player is present, so the difference tells how long
    // the channel has been without players. Somebody who returns after 90 seconds finds the same
    // people; after two minutes, a new company is chosen.
    const bool isFresh = context.now - company.lastVisit < forgotten;
    company.lastVisit = context.now;
    if (isFresh || IsVisited(channel)) return;
    // The old company has to leave before ChooseCompany runs, because that skips everybody who is
    // in a channel. Otherwise none of them could be chosen again.
    for (const Person& person : company.people) server.channels.Leave(channel, person.playerId);
    company = Company{.said = std::move(company.said), .lastVisit = context.now};
    company.dice.seed(uint32_t(context.now.ToUnixMilliseconds() / 1000 + channel.id));
    ChooseCompany(context, channel, company);
    // Up to three people stay outside, but at most half: of 21 people 18 enter, of 4 people 2, and
    // a single person enters.
    const size_t count = company.others.size() - std::min(waiting, company.others.size() / 2);
    for (size_t i = 0; i < count; ++i) {
        const Text playerId = company.others.front();
        company.others.erase(company.others.begin());
        Enter(company, channel, playerId, DrawFreeSpot(company, channel));
        if (company.Draw(3) == 0) SitDown(company, channel, company.people.back());
    }
    company.nextTalk = context.now + company.DrawTime(2, 6);
}

// Fills company.others, in random order, with the made-up players who may enter the channel.
void Crowd::ChooseCompany(RequestContext& context, const Channels::Channel& channel, Company& company) {
    if (IsHall(channel)) {
        for (const Text& playerId : ListGuildMembers(context))
            if (IsMadeUp(playerId) && !server.channels.IsAnywhere(playerId)) company.others.push_back(playerId);
    } else if (channel.id <= int64_t(std::size(squareSizes))) {
        for (const Text& playerId : ListSquarePeople(channel.id))
            if (!server.channels.IsAnywhere(playerId)) company.others.push_back(playerId);
    }
    std::ranges::shuffle(company.others, company.dice);
}

// Chooses a random spot that has no bench and that nobody has taken. If there is no such spot, chooses any random spot.
size_t Crowd::DrawFreeSpot(Company& company, const Channels::Channel& channel) {
    const std::vector<WalkingSpot>& spots = SpotsOf(channel);
    std::vector<size_t> free;
    for (size_t i = 0; i < spots.size(); ++i) {
        // A spot is taken if somebody is within one tile of it, diagonals included. Somebody at
        // (21, 8) thus blocks both (20, 7) and (20, 9). Members without a location block nothing.
        const bool isTaken = std::ranges::any_of(channel.members, [&](const auto& entry) {
            const auto& place = entry.second.location;
            return place && std::abs(place->locationX - spots[i].x) <= 1 &&
                   std::abs(place->locationY - spots[i].y) <= 1;
        });
        const bool isSeat =
            std::ranges::any_of(BenchesOf(channel), [&](const Bench& bench) { return bench.spot == i; });
        if (!isTaken && !isSeat) free.push_back(i);
    }
    return free.empty() ? company.Draw(spots.size()) : free[company.Draw(free.size())];
}

void Crowd::Enter(Company& company, Channels::Channel& channel, const Text& playerId, size_t spot) {
    const std::optional<UserProfile> profile = FindMadeUpProfile(playerId, server.Now());
    if (!profile) return;
    Person person{.playerId = playerId, .spot = spot, .freeAt = server.Now() + company.DrawTime(0, 9)};
    PlayerInfo2 member;
    member.playerId = playerId;
    member.nickname = profile->nickname;
    member.properties = DescribeLook(person, *profile);
    const WalkingSpot& place = SpotsOf(channel)[spot];
    member.location = Location2{place.x, place.y, ""};
    server.channels.Join(channel, member);
    company.people.push_back(person);
}

Dict<Text, Value> Crowd::DescribeLook(const Person& person, const UserProfile& profile) const {
    Guild_PlayerData look;
    look.avatar = DescribeOutfit(profile, person.outfit);
    look.level = profile.level;
    const Row<DBC_AchieveInfoTable> title = DBC_AchieveInfoTable::GetData(profile.titleId, false);
    look.title = title ? title->GetTitleName() : Text("");
    look.ProfileUrl = profile.profileUrl;
    const bool hasPet = person.hasPet && profile.equippedPetId != 0;
    look.petInfo =
        UserSimplePetInfo{hasPet, hasPet ? profile.equippedPetId : 0, hasPet ? profile.equippedPetEvolutionStep : 0};
    return Channels::Publish(person.playerId, look);
}

void Crowd::Act() {
    const Date now = server.Now();
    for (auto& [channelId, company] : companies) {
        Channels::Channel& channel = server.channels.Get(channelId);
        if (!IsVisited(channel)) continue;
        company.lastVisit = now;
        // Runs backwards because DoSomething may remove person `i` and append a replacement. If
        // person 2 of 0 to 4 is replaced, the old 3 and 4, already handled, move to 2 and 3, the
        // newcomer becomes 4, and the loop goes on with 1.
        for (size_t i = company.people.size(); i-- > 0;)
            if (company.people[i].freeAt <= now) DoSomething(company, channel, i);
        if (company.nextTalk <= now) Talk(company, channel);
        // Taking the whole list out lets the loop put future lines back while it runs. Talk has to
        // come first, so that its opening line, which is due at once, is said in the same pass.
        const std::vector<Line> lines = std::exchange(company.lines, {});
        for (const Line& line : lines) {
            const Row<DBC_FriendScript> script = DBC_FriendScript::GetData(line.scriptId, false);
            if (line.time > now) {
                company.lines.push_back(line);
            } else if (script && channel.members.Contains(line.playerId)) {
                // A due line is dropped, neither said nor put back, if its speaker has left the
                // channel or its text isn't found.
                server.channels.Say(channel, line.playerId, script->GetFsDesc());
                company.said.push_back(line.scriptId);
                if (company.said.size() > remembered) company.said.erase(company.said.begin());
            }
        }
    }
}

void Crowd::DoSomething(Company& company, Channels::Channel& channel, size_t index) {
    Person& person = company.people[index];
    const Date now = server.Now();
    if (!person.seat.empty()) return SitDown(company, channel, person);
    const size_t choice = company.Draw(100);
    // This pause is for the branches that set none of their own. Walk replaces it, unless the
    // person is already at the goal.
    person.freeAt = now + company.DrawTime(4, 12);
    if (choice < 70) {
        Walk(company, channel, person, DrawFreeSpot(company, channel));
    } else if (choice < 86) {
        std::vector<Bench> benches = BenchesOf(channel);
        // A seat is also unavailable while somebody is still walking to it. Otherwise two people
        // could head for the same seat, and the second would end up standing.
        std::erase_if(benches, [&](const Bench& bench) {
            return channel.seats.Contains(bench.seat) ||
                   std::ranges::any_of(company.people, [&](const Person& other) { return other.seat == bench.seat; });
        });
        if (benches.empty()) return;
        const Bench& bench = benches[company.Draw(benches.size())];
        // Has to be set before the call of Walk, which reads `seat` to decide whether the person
        // pauses after arriving.
        person.seat = bench.seat;
        Walk(company, channel, person, bench.spot);
    } else if (choice < 90) {
        const Rows<DBC_UserEmotion> emotions = DBC_UserEmotion::GetAll();
        const Row<DBC_UserEmotion> emotion = emotions.empty() ? nullptr : emotions[company.Draw(emotions.size())];
        if (emotion && emotion->IsShow)
            server.channels.ShowEmotion(channel, person.playerId, std::to_string(emotion->Value), "");
    } else if (choice < 93) {
        person.outfit++;
        Change(channel, person);
    } else if (choice < 96) {
        person.hasPet = !person.hasPet;
        Change(channel, person);
    } else if (!company.others.empty()) {
        // One made-up player goes home, and another comes.
        const Text leaving = person.playerId, arriving = company.others.front();
        company.others.erase(company.others.begin());
        company.others.push_back(leaving);
        // `person` refers to the erased element, so it must not be used from here on. The code
        // below works with the copied ids.
        company.people.erase(company.people.begin() + ptrdiff_t(index));
        server.channels.Leave(channel, leaving);
        Enter(company, channel, arriving, 0);
    }
}

void Crowd::Walk(Company& company, Channels::Channel& channel, Person& person, size_t goal) {
    if (goal == person.spot) return;
    // FindWalk needs the old spot as its start, so `spot` changes afterwards. From then on it
    // names the goal, though the person is still on the way.
    const Walking walk = FindWalk(channel, person.spot, goal, server.Now(), person.hasPet);
    person.spot = goal;
    // A person who walks to a seat sits down on arrival. Anybody else waits a while before the next action.
    person.freeAt = server.Now() + walk.duration;
    if (person.seat.empty()) person.freeAt += company.DrawTime(2, 14);
    server.channels.Move(channel, person.playerId, walk.location);
}

// Seats a person on the seat that they chose, or on a random one. If the seat is taken, the person stays standing.
void Crowd::SitDown(Company& company, Channels::Channel& channel, Person& person) {
    // Gather calls this for people who haven't chosen a seat. They are put in front of the bench
    // directly, without a walk, so that the arriving player finds them already sitting.
    if (person.seat.empty() && !BenchesOf(channel).empty()) {
        const Bench& bench = BenchesOf(channel)[company.Draw(BenchesOf(channel).size())];
        person.seat = bench.seat;
        if (!channel.seats.Contains(bench.seat)) {
            person.spot = bench.spot;
            const WalkingSpot& place = SpotsOf(channel)[bench.spot];
            channel.members[person.playerId].location = Location2{place.x, place.y, ""};
        }
    }
    // Clears the choice even if the seat turns out to be taken. Otherwise the next DoSomething
    // would try to sit down again instead of drawing a new action.
    const Text seat = std::exchange(person.seat, "");
    person.freeAt = server.Now() + company.DrawTime(3, 8);
    if (seat.empty() || channel.seats.Contains(seat)) return;
    server.channels.CheckIn(channel, person.playerId, seat);
    person.freeAt = server.Now() + company.DrawTime(20, 60);
}

void Crowd::Change(Channels::Channel& channel, const Person& person) {
    const std::optional<UserProfile> profile = FindMadeUpProfile(person.playerId, server.Now());
    if (!profile) return;
    // ShowLook gets only the id, so the new properties have to be stored first.
    channel.members[person.playerId].properties = DescribeLook(person, *profile);
    server.channels.ShowLook(channel, person.playerId);
}

// Lets one person speak and another person reply.
void Crowd::Talk(Company& company, Channels::Channel& channel) {
    const Date now = server.Now();
    // Set before the checks below, so that a failed attempt also waits 12 to 25 seconds instead of
    // being repeated at the next Act.
    company.nextTalk = now + company.DrawTime(12, 25);
    using enum Type_FriendScriptType;
    // The two lists belong together by position: the answer at index 4 replies to the line at
    // index 4. If their lengths differ, nobody speaks.
    const std::vector<Row<DBC_FriendScript>> words = ListWords(IsHall(channel) ? FSHALL : FSSQUARE),
                                             answers = ListWords(IsHall(channel) ? FSHALLANSWER : FSSQUAREANSWER);
    if (company.people.size() < 2 || words.size() != answers.size()) return;
    std::vector<size_t> topics;
    for (size_t i = 0; i < words.size(); ++i)
        if (company.IsFresh(words[i]->FsId) && company.IsFresh(answers[i]->FsId)) topics.push_back(i);
    if (topics.empty()) return;
    const size_t topic = topics[company.Draw(topics.size())], speaker = company.Draw(company.people.size());
    // With five people and speaker 3, the draw gives 0 to 3, and so listener 4, 0, 1 or 2, but not
    // the speaker. This needs at least two people.
    const size_t listener = (speaker + 1 + company.Draw(company.people.size() - 1)) % company.people.size();
    company.lines.push_back({now, company.people[speaker].playerId, words[topic]->FsId});
    company.lines.push_back({now + company.DrawTime(3, 5), company.people[listener].playerId, answers[topic]->FsId});
}

void Crowd::Hear(const Channels::Channel& channel) {
    const auto found = companies.find(channel.id);
    if (found == companies.end() || found->second.people.empty()) return;
    Company& company = found->second;
    std::vector<Row<DBC_FriendScript>> answers = ListWords(Type_FriendScriptType::FSTALK);
    if (company.lines.size() > 4) return;  // they can't all talk at once
    const Date now = server.Now();
    for (size_t i = 0, count = 1 + company.Draw(2); i < count; ++i) {
        // Repeated in each round, because an answer that was queued in the first round is no
        // longer fresh in the second.
        std::erase_if(answers, [&](Row<DBC_FriendScript> answer) { return !company.IsFresh(answer->FsId); });
        if (answers.empty()) break;
        company.lines.push_back({now + company.DrawTime(1 + int(i) * 2, 4 + int(i) * 2),
                                 company.people[company.Draw(company.people.size())].playerId,
                                 answers[company.Draw(answers.size())]->FsId});
    }
    // Holds small talk back until the answers, which are due within 6 seconds, have been said. A
    // later `nextTalk` stays as it is.
    company.nextTalk = std::max(company.nextTalk, now + seconds(8));
}
