// Lets the neighbours write posts, comments and guest book entries, so that somebody who plays alone has company. The
// texts come from the table FriendScript. StandInGameServer::ActAt sends each text at its planned time.
#pragma once

#include "data/store/Row.h"
#include "standin/game/Rules.h"

enum class Type_FriendScriptType : int32_t;
struct DBC_FriendScript;
struct Post;

// Returns the texts for an occasion.
std::vector<Row<DBC_FriendScript>> ListWords(Type_FriendScriptType type);

// Called when the requesting player's day begins. Plans the neighbours' posts on the timeline, a post on the board of
// the player's guild, and a visitor's entry in the player's guest book.
void PlanPosts(RequestContext& context);
// AwaitComments is called after a new post on the timeline or on a guild's board. Some made-up players among the
// readers will like the post, and at most one of them will comment on it.
enum class PostSite { Timeline, Board };
void AwaitComments(RequestContext& context, PostSite site, const Post& post, const List<Text>& readerIds);
// Called after somebody's post about an event of the game. One of the readers may share it.
void AwaitShare(RequestContext& context, const Post& post, const List<Text>& readerIds);
// Called after the player has commented on a post. The post's writer answers. If the writer is a real player, the
// answer comes from the last made-up player who commented on the post.
void AwaitAnswer(RequestContext& context, PostSite site, const Post& post);
// Called after a new entry in a guest book. If the book belongs to a made-up player who isn't a villager, this player
// writes an answer.
void AwaitReply(RequestContext& context, const Text& hostId, const Text& guestBookId);
