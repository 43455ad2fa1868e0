// The made-up players in the channels. They walk, sit, talk and change clothes, so that somebody who plays alone finds
// company. They do so only while a real player is in their channel. They have their own random generators, so that they
// don't change the game's random results.
#pragma once

#include <random>

#include "engine/base/Date.h"
#include "standin/game/people/Channels.h"

struct UserProfile;
struct RequestContext;

class Crowd {
public:
    explicit Crowd(StandInGameServer& server) : server(server) {}

    // Called when a player is about to enter a channel. Fills it with the made-up players who belong there.
    void Gather(RequestContext& context, Channels::Channel& channel);
    // Lets all made-up players do what is due by now.
    void Act();
    // Called when a player has said something. Lets one or two made-up players answer.
    void Hear(const Channels::Channel& channel);

private:
    struct Person {
        Text playerId;
        size_t spot = 0;  // where this person is, or is going
        Date freeAt;      // when this person next does something
        size_t outfit = 0;
        bool hasPet = true;
        Text seat;  // the seat that this person is about to take; empty for none
    };
    struct Line {
        Date time;
        Text playerId;
        int32_t scriptId;
    };
    struct Company {
        std::vector<Person> people;
        std::vector<Text> others;   // made-up players who may later replace some of `people`
        std::vector<Line> lines;    // to be said
        std::vector<int32_t> said;  // the latest lines
        Date nextTalk, lastVisit;
        std::mt19937 dice;

        size_t Draw(size_t count) { return dice() % std::max<size_t>(count, 1); }
        // Returns false if anybody has just said this line, or is about to.
        bool IsFresh(int32_t scriptId) const;
        // A random time between these numbers of seconds.
        TimeSpan DrawTime(int least, int most);
    };

    bool IsVisited(const Channels::Channel& channel) const;
    void ChooseCompany(RequestContext& context, const Channels::Channel& channel, Company& company);
    size_t DrawFreeSpot(Company& company, const Channels::Channel& channel);
    void Enter(Company& company, Channels::Channel& channel, const Text& playerId, size_t spot);
    Dict<Text, Value> DescribeLook(const Person& person, const UserProfile& profile) const;
    void DoSomething(Company& company, Channels::Channel& channel, size_t index);
    void Walk(Company& company, Channels::Channel& channel, Person& person, size_t goal);
    void SitDown(Company& company, Channels::Channel& channel, Person& person);
    void Change(Channels::Channel& channel, const Person& person);
    void Talk(Company& company, Channels::Channel& channel);

    StandInGameServer& server;
    std::map<int64_t, Company> companies;  // by channel
};
