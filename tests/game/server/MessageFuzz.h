// Feeds untrusted text to every parser.
#pragma once

#include <string>
#include <string_view>

// Feeds one text to the JSON reader, to the mapper in all its ways, to the pushes and to the dispatch of a reply. It
// may be refused everywhere; nothing may crash, hang or throw.
void FeedMessage(std::string_view text);

// Fills a described value completely: every list and map gets an entry, every record all its members.
struct Type;
void FillEverything(const Type& type, void* value, int depth = 0);
