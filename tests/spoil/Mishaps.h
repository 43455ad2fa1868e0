// The faults that the tests inject into requests and their replies.
#pragma once

#include "standin/game/StandInGameServer.h"

struct Mishap {
    // How far the client's data may differ from the server's data after the mishap.
    enum class Knowledge {
        Whole,    // the client agrees with the server
        Partial,  // the client may show old values, but no invented values
        None      // the client's data may differ in any way
    };

    std::string name;
    StandInGameServer::Fault fault;
    std::optional<StandInGameServer::Fault> next;  // the fault injected into the second attempt
    Knowledge knowledge = Knowledge::Whole;
    bool isLasting = false;     // the retries fail, too; this mishap is skipped if the one before it caused no retry
    bool isTriedAgain = false;  // the player repeats the last step
    bool isHealed = false;      // the player notices nothing, and nothing is lost or doubled
};

// Lists the mishaps for a request. `body` is the request's normal reply. If isWhole is false, lists only the main
// mishaps.
std::vector<Mishap> ListMishaps(const std::string& body, bool isWhole);
