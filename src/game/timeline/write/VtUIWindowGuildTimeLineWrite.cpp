/*
 * Sends the finished text to the guild's board in one request with the player's guild id, while
 * the draft, its checks and the opening and closing of the window come from the base class.
 */
#include "game/timeline/write/VtUIWindowGuildTimeLineWrite.h"

#include "core/tasks/VtTask.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/timeline/write/VtRequestTimelineWrite.h"
#include "generated/net/guild.h"

DESCRIBE_EMPTY(VtUIWindowGuildTimeLineWrite, VtUIWindowArticleWrite)

void VtUIWindowGuildTimeLineWrite::Write(const std::string& words) {
    WriteGuildBoardReq post;
    if (const CDUser* me = CDUser::Mine()) post.guildId = me->Profile->GuildID();
    post.content = words;
    VtTask::Request(VtRequest::_Guild_Timeline_WriteUserArticle(post));
}
