// What the neighbours write by themselves, so that the timeline and the guest book live for one person alone. Their
// words are rows of the table FriendScript. They take their time: everything goes through StandInGameServer::ActAt.
#pragma once

#include "standin/game/Rules.h"

struct Post;

// On a new day: the neighbours' posts until the next one, and on the first day some that were there before. One of the
// day's visitors leaves a line in the visiting player's guest book.
void PlanPosts(Visit& visit);
// Somebody has posted on the timeline: some of those who follow them like it, and one has something to say.
void AwaitComments(Visit& visit, const Post& post);
// Somebody has commented on a neighbour's post, or has written in a neighbour's guest book.
void AwaitAnswer(Visit& visit, const Post& post);
void AwaitReply(Visit& visit, const Text& hostId, const Text& guestBookId);
