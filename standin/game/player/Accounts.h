// Makes players' accounts. Features add things to new accounts with StartsWith objects:
//
//     void GivePets(RequestContext& context) { ... }
//     const StartsWith pets(Account::Rich, GivePets);
#pragma once

#include <optional>
#include <string_view>

struct CreateUserReq;
struct RequestContext;

enum class Account {
    None,     // nobody is logged in
    New,      // has no home yet, like every new player
    Settled,  // has just made a home, and is past the prologue and all tutorials
    Known,    // has had the home for a while; no bonus, offer or tutorial opens when the player comes home
    Rich,     // level 30, with money, a stocked bag and a furnished home
    Member    // like Rich, and leads a guild of neighbours
};
// The player to whom an account belongs. An account has the same player id and nickname on every stand-in server.
struct AccountHolder {
    const char *playerId, *nickname;
};
AccountHolder HolderOf(Account account);
// Finds an account by its name on the command line, such as "rich".
std::optional<Account> ReadAccount(std::string_view name);

// Calls `give` for each new account of this kind, to add things to it. The account already has a wallet, a bag and a
// home. The kind New includes all other kinds, Known includes Rich and Member, and Rich includes Member. Functions for
// the same kind are called in the order of their files' names.
class StartsWith {
public:
    StartsWith(Account account, void (*give)(RequestContext& context));
};

// Makes a new account for the requesting player, with the chosen looks. Money and items come from the game's tables.
void MakeNewPlayer(RequestContext& context, const CreateUserReq& looks);
// Like MakeNewPlayer, but uses the default looks, and the account is past the prologue.
void MakeAccount(RequestContext& context, Account account, const std::string& nickname);
