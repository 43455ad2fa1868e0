#include "game/devtools/localdb/LocalMails.h"

#include "game/NotBuilt.h"

void LocalDB::AddPost(VtDBPostBox& box, Ref_MailBox reason, const VtDBUniqItem& item) { NotBuilt(); }
void LocalDB::AddPost(VtDBPostBox& box, Ref_MailBox reason, const VtDBItem& item, int32_t count) { NotBuilt(); }
