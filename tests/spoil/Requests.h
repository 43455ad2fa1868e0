// The requests that the game can send, found in the schema and the sources.
#pragma once

#include <map>
#include <string>

// Maps each request's name, without "Req", to its address. Also has "AppLogin", the login that begins each connection.
const std::map<std::string, std::string>& ListRequests();
