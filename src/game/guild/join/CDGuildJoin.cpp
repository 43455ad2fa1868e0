/*
 * Holds the list of guilds for the join window and starts the requests that fill it. Replies come
 * back through SetRecommendGuildList or SetBySearchGuildList, and both store through SetGuildList.
 * Storing doesn't redraw the window; the reply handlers do that afterwards.
 */
#include "game/guild/join/CDGuildJoin.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/guild/office/GuildRecords.h"
#include "game/guild/office/VtRequestGuild.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_MessageBox.h"

DESCRIBE_EMPTY(CDGuildJoin, Context)

void CDGuildJoin::RecommendGuild() { VtTask::Request(VtRequest::_RecommendGuild()); }

void CDGuildJoin::_GetSearchGuild(const std::string& searchString) {
    // Kept for the reply: the message for an empty result quotes this text.
    m_searchString = searchString;
    VtTask::Request(VtRequest::_GetSearchGuilds(searchString));
}

void CDGuildJoin::SetRecommendGuildList(const List<GuildProfile>& guilds) {
    SetGuildList(guilds);
    const CDUser* me = CDUser::Mine();
    if (!me || me->Profile->GuildState() != int32_t(GuildMember::UserGuildState::requestJoin) || guilds.empty()) return;
    // The first entry stays and only later repeats go. With an application to A, the list A, B, A,
    // C becomes A, B, C. The check for an empty list above must come first, because begin() + 1
    // needs an entry.
    const auto again =
        std::ranges::remove(m_guildList.begin() + 1, m_guildList.end(), me->Profile->GuildID(), &GuildProfile::id);
    m_guildList.erase(again.begin(), again.end());
}

void CDGuildJoin::SetBySearchGuildList(const List<GuildProfile>& guilds) {
    if (guilds.empty())
        VtString::MsgBox(Ref_MessageBox::Guild_Search_Failed_Desc, {}, m_searchString);
    else
        SetGuildList(guilds);
}

void CDGuildJoin::SetGuildList(const List<GuildProfile>& guilds) {
    m_guildList = guilds;
    for (GuildProfile& guild : m_guildList) ShortenTexts(guild);
}
