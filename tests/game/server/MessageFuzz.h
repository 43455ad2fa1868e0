// Feeds untrusted text to every parser.
#pragma once

#include <string>
#include <string_view>

// Feeds one text to the JSON parser, to the mapper from JSON to structs, and to the handlers of pushes and replies.
// Each of them may refuse the text, but none may crash, hang or throw.
void FeedMessage(std::string_view text);

// Fills `value` completely: every list and map gets an entry, and every member of a record a value.
struct Type;
void FillEverything(const Type& type, void* value, int depth = 0);
