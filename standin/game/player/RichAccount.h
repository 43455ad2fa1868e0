// The wallet, the bag and the home of the rich account, on top of a new player's. Features add theirs with StartsWith.
#pragma once

struct RequestContext;

void MakeRich(RequestContext& context);
