// Hashtags of posts: the game makes them from names, and the server finds posts by them.
#pragma once

#include <string>
#include <string_view>

namespace HashTags {

// "Sturdy carpenter's bench" becomes "SturdyCarpentersBench".
std::string FromName(std::string_view name);
// The key of a tag. All spellings of a tag have the same key: older posts have "Sturdycarpenter'sbench".
std::string GetKey(std::string_view tag);

}  // namespace HashTags
