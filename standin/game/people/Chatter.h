// What the neighbours write by themselves, so that the timeline and the guest book live for one person alone. Their
// words are rows of the table FriendScript. They take their time: everything goes through StandInGameServer::ActAt.
#pragma once

#include "data/store/Row.h"
#include "standin/game/Rules.h"

enum class Type_FriendScriptType : int32_t;
struct DBC_FriendScript;
struct Post;

// What they may say on an occasion.
std::vector<Row<DBC_FriendScript>> ListWords(Type_FriendScriptType type);

// On a new day: the neighbours' posts until the next one, and on the first day some that were there before. One of the
// day's visitors leaves a line in the visiting player's guest book, and one of their guild on its board.
void PlanPosts(Visit& visit);
// Somebody has posted on the timeline or on their guild's board: some of those who follow them, or of the members, like
// it, and one has something to say.
enum class PostSite { Timeline, Board };
void AwaitComments(Visit& visit, PostSite site, const Post& post, const List<Text>& readerIds);
// Somebody has shown something of their own there: perhaps one of them passes it on.
void AwaitShare(Visit& visit, const Post& post, const List<Text>& readerIds);
// The player has commented on a post: its writer, or who commented last on the player's own, likes that and answers.
void AwaitAnswer(Visit& visit, PostSite site, const Post& post);
// Somebody has written in a made-up player's guest book, who answers. Villagers don't.
void AwaitReply(Visit& visit, const Text& hostId, const Text& guestBookId);
