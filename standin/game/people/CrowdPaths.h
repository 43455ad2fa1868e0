// The paths and seats of the made-up players in the square and the guild hall. The server has no map of these places,
// so CrowdPaths.cpp lists the paths. CrowdTest checks the list against the game's map.
#pragma once

#include "engine/base/Date.h"
#include "standin/game/people/Channels.h"

// A tile where somebody can stand.
struct WalkingSpot {
    int32_t x, y;
    std::vector<size_t> next;  // spots that are one straight walk away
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
// Returns the way from one spot to another, in the format in which clients send their players' walks.
Walking FindWalk(const Channels::Channel& channel, size_t from, size_t to, Date start, bool withPet);
