// The texts of a guest book. They come from other players' clients, so each is read and checked once, when it arrives,
// and the rows show the result. Who has written an entry is taken from the server's record, not from the text.
#pragma once

#include <optional>

#include "engine/base/Containers.h"
#include "ui/layout/VtUILayoutItem.h"

class CDChar;
class CDUser;
struct GuestBook;
struct GuestBookJson;

struct GuestBookWords {
    Text words;
    std::shared_ptr<const CDChar> look;  // the writer's avatar as it was when they wrote
};

// Reads the text of an entry; none if it can't be read.
std::optional<GuestBookWords> ReadGuestBookText(const Text& json);
// Adds the player's name, photo and look to their words.
GuestBookJson SignGuestBookText(const CDUser& me, const std::string& words);
// The beginning of an entry, for the balloon over its writer.
std::string ShortenGuestBookText(const std::string& words);

// A row of a guest book: a guest's entry with the host's answer, or the notice that the host has pinned.
struct GuestBookSlotData : VtUILayoutItem::DrawData {
    // Makes a row; null if the entry is gone or can't be read. The activity window also gives the host's name.
    static std::shared_ptr<GuestBookSlotData> Make(const GuestBook& entry, bool isAlarm = false, Text hostName = "");

    std::shared_ptr<const GuestBook> mGuestBook;
    bool isAlarm = false;  // the row is shown by the activity window
    Text hostName;
    GuestBookWords cdMainContent;
    std::optional<GuestBookWords> cdComment;
};
using GuestBookNoticeData = GuestBookSlotData;
