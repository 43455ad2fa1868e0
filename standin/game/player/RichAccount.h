// What the rich account has in its wallet, bag and home beyond a new player's. Features add more (StartsWith).
#pragma once

struct RequestContext;

void MakeRich(RequestContext& context);
