// Roads to the requests that no tour sends. Where the way there by taps is long or not built, they call the game.
#pragma once

class Spoiler;

namespace ShortRoads {

void Reconnection(Spoiler& road);
void Background(Spoiler& road);
void PlacedPurchase(Spoiler& road);
void MarketPurchase(Spoiler& road);
void Mine(Spoiler& road);
void Avatars(Spoiler& road);
void Offers(Spoiler& road);
void Messenger(Spoiler& road);
void Relations(Spoiler& road);
void FriendsHome(Spoiler& road);
// The server refuses these, so their successful replies are not spoiled.
void GuildWithoutMembership(Spoiler& road);
void Leaving(Spoiler& road);

}  // namespace ShortRoads
