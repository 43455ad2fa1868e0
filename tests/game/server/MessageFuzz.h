// Feeds untrusted text to every parser.
#pragma once

#include <string>
#include <string_view>

// Feeds one text to the JSON parser, to the mapper from JSON to structs, and to the handlers of pushes and replies.
// The parser and the mapper may refuse the text with a JsonException. Nothing may crash, hang or throw anything else.
void FeedMessage(std::string_view text);

// Fills `value`: every list, map and Box gets an entry, and every Text, int32_t and int64_t gets a value. Members of
// other types, such as bool, stay as they are.
struct Type;
void FillEverything(const Type& type, void* value, int depth = 0);
