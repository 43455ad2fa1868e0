/*
 * Holds the observed values behind the share window in one shared object, which is created on
 * first use and dropped on a player reset. SetOrrinShare turns a kind into flags and a question
 * text.
 */
#include "game/platform/social/CDOrrinShare.h"

#include "core/state/VtGameReset.h"
#include "data/text/VtString.h"
#include "generated/enums/eOrrinShareType.h"
#include "generated/enums/Ref_GameString.h"

DESCRIBE(CDOrrinShare, Context, OBSERVED(IsPostBadge), OBSERVED(IsLevelUpPostFeed), OBSERVED(IsRoomSharePostFeed),
         OBSERVED(IsShowMainMsg), OBSERVED(TitleBadge), OBSERVED(ShareMainMsg))

namespace {

std::shared_ptr<CDOrrinShare> instance;
// Get returns a reference to this pointer, so a caller that needs the object beyond a reset must
// hold a copy.
const VtGameReset reset(VtGameReset::Player, [] { instance.reset(); });

std::optional<Ref_GameString> GetQuestion(eOrrinShareType kind) {
    switch (kind) {
        case eOrrinShareType::Room_Feed:
            return Ref_GameString::Dsc_Orrin_Profile_Capture_Feed_Share;
        case eOrrinShareType::LevelUp_Feed:
            return Ref_GameString::Dsc_Orrin_Profile_Levelup_Feed_Share;
        case eOrrinShareType::Title_Badge:
            return Ref_GameString::Dsc_Orrin_Profile_Badge_Share;
        default:
            return std::nullopt;
    }
}

}  // namespace

const std::shared_ptr<CDOrrinShare>& CDOrrinShare::Get() {
    if (!instance) instance = std::make_shared<CDOrrinShare>();
    return instance;
}

void CDOrrinShare::SetOrrinShare(eOrrinShareType kind) {
    const std::optional<Ref_GameString> question = GetQuestion(kind);
    if (!question) return;
    // The kind is one of these three by now, so exactly one flag ends up true and those of an
    // earlier share are cleared.
    SetIsPostBadge(kind == eOrrinShareType::Title_Badge);
    SetIsLevelUpPostFeed(kind == eOrrinShareType::LevelUp_Feed);
    SetIsRoomSharePostFeed(kind == eOrrinShareType::Room_Feed);
    SetIsShowMainMsg(true);
    SetShareMainMsg(VtString::Get(*question));
}
