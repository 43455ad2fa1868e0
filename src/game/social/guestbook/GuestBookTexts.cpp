/*
 * Converts between the JSON kept in a guest book entry and the words and look that the game shows.
 * SignGuestBookText fills the structure that ReadGuestBookText later parses, and
 * GuestBookSlotData::Make uses the reader for both the entry and its comment.
 */
#include "game/social/guestbook/GuestBookTexts.h"

#include "core/settings/VtServerConstants.h"
#include "core/text/ForeignJson.h"
#include "game/characters/VtUtilCharacter.h"
#include "game/dress/CDChar.h"
#include "game/hud/CDLevelInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/net/timeline.h"
#include "ui/widgets/VtUtilForeignText.h"

std::optional<GuestBookWords> ReadGuestBookText(const Text& json) {
    const std::optional<GuestBookJson> text = ReadForeignJson<GuestBookJson>(json);
    if (!text) return std::nullopt;
    GuestBookWords words{.words = VtUtil::Tidy(text->content, VtServerConstants::Get().GUESTBOOK_BODY_TEXT_MAX())};
    // The avatar is a second JSON document inside the first and is parsed on its own. If that
    // fails, the words are still returned and `look` stays null, so callers must check it.
    if (const std::optional<GameFeed_Avatar> look = ReadForeignJson<GameFeed_Avatar>(text->avatarJson))
        words.look = VtUtil::GetSavedAvatar(&*look);
    return words;
}

GuestBookJson SignGuestBookText(const CDUser& me, const std::string& words) {
    GuestBookJson text;
    text.userId = me.Profile->UserID();
    text.nickName = me.Profile->NickName();
    text.level = me.LevelInfo->UserLevel();
    text.profileUrl = me.Profile->MainProfileUrl();
    text.avatarJson = JsonMapper::ToJson(me.Char->GetGameFeedAvatar());
    text.content = words;
    return text;
}

std::string ShortenGuestBookText(const std::string& words) { return VtUtil::Beginning(words, 20); }

std::shared_ptr<GuestBookSlotData> GuestBookSlotData::Make(const GuestBook& entry, bool isAlarm, Text hostName) {
    std::optional<GuestBookWords> content = ReadGuestBookText(entry.content);
    if (entry.state != GuestBook::State::NORMAL || !content) return nullptr;
    const auto row = std::make_shared<GuestBookSlotData>();
    // The nickname is tidied in a copy, because the caller's entry is const and must keep the name
    // as received.
    const auto shown = std::make_shared<GuestBook>(entry);
    shown->nickname = VtUtil::TidyName(entry.nickname);
    row->mGuestBook = shown;
    row->isAlarm = isAlarm;
    row->hostName = std::move(hostName);
    row->cdMainContent = std::move(*content);
    // A comment that can't be read leaves cdComment empty, but the row is still made.
    row->cdComment = ReadGuestBookText(entry.comment);
    return row;
}
