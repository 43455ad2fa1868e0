/*
 * Runs one text through the parser, the mapper and the message handlers, and fills any described
 * struct with sample values. FeedMessage wraps the direct calls to the parser and mapper in Try,
 * but calls the handlers bare, so an exception that leaves a handler reaches the caller.
 * FillEverything walks the type descriptions recursively, and its results can serve as valid texts
 * to start from. The libFuzzer entry point only passes its bytes on to FeedMessage.
 */
#include "MessageFuzz.h"

#include "engine/base/JsonMapper.h"
#include "engine/base/Members.h"
#include "game/server/VtGameServerMessage.h"
#include "generated/net/chat.h"
#include "generated/net/expedition.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/market.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"
#include "generated/net/push.h"
#include "generated/net/quest.h"
#include "generated/net/requestboard.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "generated/net/shop.h"
#include "generated/net/social.h"
#include "generated/net/timeline.h"
#include "net/VtCommandFunction.h"

namespace {

// Calls `read`, and catches a JsonException, as the game does when it reads a message.
template <class Read>
void Try(Read read) {
    // Only JsonException counts as a proper refusal. Any other exception passes through and ends
    // the run, which is how a fault becomes visible.
    try {
        read();
    } catch (const JsonException&) {
    }
}

}  // namespace

void FeedMessage(std::string_view text) {
    Try([text] { ParseJson(text); });
    Try([text] { JsonMapper::ToObject<Login2Res>(text); });
    Try([text] {
        Res_NimboSubInfo changes;
        JsonMapper::FillFromMembers(TypeOf<Res_NimboSubInfo>(), &changes, ParseJson(text));
    });
    for (const char* name : {"GoodsDiscountRateInfoGsm", "FriendInfosGsm", "UserRequestResultGsm", "UserMarketSalesGsm",
                             "FoodInfosGsm", "UserAchievementInfoGsm", "UserTutorialsGsm", "TimelineInfoGsm",
                             "GuestBookInfoGsm", "AddedUserQuestGsm", "ChatCsm", "GuildMemberInfosGsm"})
        VtGameServerMessage::RecvBody(name, std::string(text));
    // The reply is marked as SUCCESS so that the text is read as a Login2Res and not dismissed as
    // a failed request.
    VtCommandFunction reply(
        VtNimboEvent<Login2Res>([](Ref_CmdResult, Login2Res&) { return eCommonResponse::PassThrough; }));
    reply.ExecuteNimbo(Ref_CmdResult::SUCCESS, text, nullptr);
}

void FillEverything(const Type& type, void* value, int depth) {
    // Ends the recursion for types that contain themselves. Depths 0 to 12 are filled, and
    // anything deeper keeps its value.
    if (depth > 12) return;
    switch (type.kind) {
        // The sample has a letter outside ASCII, a quote, a backslash and a line break, so writing
        // it as JSON needs escapes.
        case Kind::Text:
            *static_cast<Text*>(value) = "별\"\\\n";
            break;
        case Kind::Record:
            ForEachMember(type, value, [depth](const Member& member, void* owner) {
                if (member.kind == MemberKind::Field) FillEverything(*member.type, member.In(owner), depth + 1);
            });
            break;
        case Kind::List:
            FillEverything(*type.element, type.list->append(value), depth + 1);
            break;
        case Kind::Dict: {
            // The key is filled before the entry is made, because the entry is looked up by it. A
            // map with integer keys gets its entry under 7.
            Temporary key(*type.key);
            FillEverything(*type.key, key.Get(), depth + 1);
            FillEverything(*type.element, type.dict->value(value, key.Get()), depth + 1);
            break;
        }
        case Kind::Box:
            FillEverything(*type.element, type.box->make(value), depth + 1);
            break;
        case Kind::Int32:
        case Kind::Int64:
            WriteInteger(type, value, 7);
            break;
        default:
            break;
    }
}

// The entry point for libFuzzer. Build with cmake -D FUZZ=ON -D SANITIZE=ON, and run fuzz_messages.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    FeedMessage({reinterpret_cast<const char*>(data), size});
    return 0;
}
