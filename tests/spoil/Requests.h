// The requests that the game can send, found in the schema and the sources.
#pragma once

#include <map>
#include <string>

// The requests' addresses, by their names without "Req". "AppLogin" is the first exchange of a connection.
const std::map<std::string, std::string>& ListRequests();
