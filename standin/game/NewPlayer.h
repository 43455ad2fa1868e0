// What a new account begins with: money, things, clothes and a home, as the game's tables say.
#pragma once

struct CreateUserReq;
struct Visit;

void MakeNewPlayer(Visit& visit, const CreateUserReq& looks);
