// The mailbox of a local player.
#pragma once

#include <cstdint>

enum class Ref_MailBox : int32_t;
struct VtDBItem;
struct VtDBPost;
struct VtDBPostBox;
struct VtDBUniqItem;

namespace LocalDB {

// Mail an item to the player.
VtDBPost& AddPost(VtDBPostBox& box, Ref_MailBox reason, const VtDBUniqItem& item);
VtDBPost& AddPost(VtDBPostBox& box, Ref_MailBox reason, const VtDBItem& item, int32_t count);

}  // namespace LocalDB
