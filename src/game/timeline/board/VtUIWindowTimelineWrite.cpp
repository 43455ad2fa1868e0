/*
 * Entry points for posts about game events. They all run the same two steps, NotBuilt() and then
 * ShowWindow(), and read none of their arguments. The kind, the event's data and IsShareWrite
 * therefore make no difference to what appears, and nothing about the event is stored in the
 * window.
 */
#include "game/timeline/board/VtUIWindowTimelineWrite.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowTimelineWrite, VtUIWindow)

// Until the editor is built, each of these shows a window that says "Coming soon!".

void VtUIWindowTimelineWrite::SetGameFeedWrite_Levelup(Ref_GameFeed kind, int32_t level, bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_ZoneOpen(Ref_GameFeed kind, int32_t zoneId, bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Achieve(Ref_GameFeed kind, int32_t achieveId, bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}

// A null outfit is a valid argument. It does no harm here because the pointer is never
// dereferenced, but code that reads the outfit has to test for null first.
void VtUIWindowTimelineWrite::SetGameFeedWrite_Avatar(Ref_GameFeed kind, const GameFeed_Avatar* outfit,
                                                      bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_LuckBox_Nimbo(Ref_GameFeed kind, int32_t luckyBoxId,
                                                             const List<int32_t>& goodsIds, bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}

// This method, SetGameFeedWrite_Market and SetGameFeedWrite_Request have no IsShareWrite, so their
// callers can't pass that choice.
void VtUIWindowTimelineWrite::SetGameFeedWrite_Market_Nimbo(Ref_GameFeed kind, const UserMarketSale& sale) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Market(Ref_GameFeed kind, const CDMarketItem& marketItem) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Request(Ref_GameFeed kind, const CDRequestItem& request) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Food(Ref_GameFeed kind, int32_t itemId, int32_t count,
                                                    bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}

// The list still belongs to the caller, and no reference to it is kept after the return. Data that
// the window needs later, while the player is writing, has to be copied during this call.
void VtUIWindowTimelineWrite::SetGameFeedWrite_Craft(Ref_GameFeed kind, int32_t itemId,
                                                     const std::vector<ContentInfo>& list, bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Upgrade(Ref_GameFeed kind, int32_t itemId,
                                                       const std::vector<ContentInfo>& list, bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Square_Nimbo(Ref_GameFeed kind, int64_t channel, bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Dye(Ref_GameFeed kind, int32_t itemId, const GameFeed_DyeColor& dyeColor,
                                                   bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Box(Ref_GameFeed kind, const List<Reward>& rewards, bool IsShareWrite) {
    NotBuilt();
    ShowWindow();
}
