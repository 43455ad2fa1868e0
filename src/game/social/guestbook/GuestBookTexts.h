// Reads and writes the texts of guest book entries. Other players' clients send these texts, so they can be forged. The
// game therefore takes an entry's writer from the server's record (GuestBook), not from the text.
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

// Reads the text of an entry. Returns nullopt if the text is invalid.
std::optional<GuestBookWords> ReadGuestBookText(const Text& json);
// Adds the player's name, photo and look to `words`.
GuestBookJson SignGuestBookText(const CDUser& me, const std::string& words);
// The beginning of an entry, for the speech balloon over its writer.
std::string ShortenGuestBookText(const std::string& words);

// A row of a guest book: a guest's entry with the host's answer, or the host's pinned notice.
struct GuestBookSlotData : VtUILayoutItem::DrawData {
    // Returns null if the entry was removed or can't be read. Only the activity window passes isAlarm and hostName.
    static std::shared_ptr<GuestBookSlotData> Make(const GuestBook& entry, bool isAlarm = false, Text hostName = "");

    std::shared_ptr<const GuestBook> mGuestBook;
    bool isAlarm = false;  // the row is shown by the activity window
    Text hostName;
    GuestBookWords cdMainContent;
    std::optional<GuestBookWords> cdComment;
};
using GuestBookNoticeData = GuestBookSlotData;
