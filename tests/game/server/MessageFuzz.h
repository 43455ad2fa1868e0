// Feeds untrusted text to every parser.
#pragma once

#include <string>
#include <string_view>

// Feeds one text to the JSON reader, to the mapper in all its ways, to the pushes and to the dispatch of a reply. It
// may be refused everywhere; nothing may crash, hang or throw.
void FeedMessage(std::string_view text);

// A described value in which nothing is none: every list and map has an entry, every record its members.
struct Type;
void FillEverything(const Type& type, void* value, int depth = 0);
