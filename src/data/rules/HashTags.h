// Hashtags of posts: the game makes them from names, and the server finds posts by them.
#pragma once

#include <string>
#include <string_view>

namespace HashTags {

// "Sturdy carpenter's bench" becomes "SturdyCarpentersBench".
std::string FromName(std::string_view name);
// Returns the same key for all spellings of a tag, such as "Sturdycarpenter'sbench" in older posts.
std::string GetKey(std::string_view tag);

}  // namespace HashTags
