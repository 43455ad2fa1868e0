// The faults that the tests inject into requests and their replies.
#pragma once

#include "standin/game/StandInGameServer.h"

struct Mishap {
    // How much the client can know of what the server did. The less it knows, the less the test demands of it.
    enum class Knowledge {
        Whole,    // the client agrees with the server
        Partial,  // the client may show old values, but none that the server never had
        None      // wrong values can't be told from right ones
    };

    std::string name;
    StandInGameServer::Fault fault;
    std::optional<StandInGameServer::Fault> next;  // the fault of the second attempt
    Knowledge knowledge = Knowledge::Whole;
    bool isLasting = false;     // the retries fail, too. ListMishaps puts such a mishap after its one-time version
    bool isTriedAgain = false;  // the player repeats the last step
    bool isHealed = false;      // the player notices nothing, and nothing is lost or doubled
};

// The mishaps for a request that is normally answered with this body: all of them, or only one of each main kind.
std::vector<Mishap> ListMishaps(const std::string& body, bool isWhole);
