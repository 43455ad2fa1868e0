// What the neighbours write, so that somebody who plays alone has a lively timeline and guest book. The texts are rows
// of the table FriendScript. Nothing is written at once: everything goes through StandInGameServer::ActAt.
#pragma once

#include "data/store/Row.h"
#include "standin/game/Rules.h"

enum class Type_FriendScriptType : int32_t;
struct DBC_FriendScript;
struct Post;

// Returns the texts for an occasion.
std::vector<Row<DBC_FriendScript>> ListWords(Type_FriendScriptType type);

// Plans the neighbours' posts for a new day, and on the first day also some older ones. One of the day's visitors
// leaves a line in the requesting player's guest book, and a member of the player's guild leaves one on its board.
void PlanPosts(RequestContext& context);
// Called after a post on the timeline or a guild's board. Some of the writer's followers, or of the guild's members,
// like it, and one of them comments on it.
enum class PostSite { Timeline, Board };
void AwaitComments(RequestContext& context, PostSite site, const Post& post, const List<Text>& readerIds);
// Called after somebody's post about an event of the game. One of the readers may share it.
void AwaitShare(RequestContext& context, const Post& post, const List<Text>& readerIds);
// Called after the player's comment on a post. The post's writer likes and answers the comment. If the writer is a real
// player, the last made-up commenter does so.
void AwaitAnswer(RequestContext& context, PostSite site, const Post& post);
// Called after an entry in a made-up player's guest book. The host answers, unless the host is a villager.
void AwaitReply(RequestContext& context, const Text& hostId, const Text& guestBookId);
