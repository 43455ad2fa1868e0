// Where the made-up players walk and sit in the square and the guild hall. The server has no map of these places, so
// the ways are listed here; a test compares them with the ground in the game.
#pragma once

#include "engine/base/Date.h"
#include "standin/game/people/Channels.h"

// A tile where somebody can stand.
struct WalkingSpot {
    int32_t x, y;
    std::vector<size_t> next;  // the spots to which a straight way leads
};
// A seat, and the spot in front of it.
struct Bench {
    const char* seat;
    size_t spot;
};
struct Walking {
    Location2 location;
    TimeSpan duration{0};
};

const std::vector<WalkingSpot>& SpotsOf(const Channels::Channel& channel);
const std::vector<Bench>& BenchesOf(const Channels::Channel& channel);
// The way from one spot to another, in the form in which players' games send it to each other.
Walking FindWalk(const Channels::Channel& channel, size_t from, size_t to, Date start, bool withPet);
