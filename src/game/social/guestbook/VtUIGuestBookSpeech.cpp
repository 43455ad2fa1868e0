/*
 * Fills one speech balloon from a writer, the words, a time and a secrecy flag, then sizes it to
 * its text. SetButtons has to run first, because Show ends by measuring the words and the active
 * footer. The writer is kept until Clear or the next Show, so that a tap on the profile opens the
 * right player.
 */
#include "game/social/guestbook/VtUIGuestBookSpeech.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/characters/VtUtilCharacter.h"
#include "game/dress/CDChar.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/enums/eVtCharKind.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/widgets/WriteTime.h"

DESCRIBE(VtUIGuestBookSpeech, Component, FIELD(figure), FIELD(bubble), FIELD(tail), FIELD(userName), FIELD(level),
         FIELD(words), FIELD(time), FIELD(levelBadge), FIELD(secretIcon), FIELD(menu), FIELD(footer))
HANDLERS(VtUIGuestBookSpeech, HANDLER(OnClick_Profile))

namespace {

constexpr Color SlotColor_Normal(1, 0.992f, 0.976f, 1), SlotColor_Sceret(1, 0.925f, 0.671f, 1);
constexpr int leastHeight = 148, aroundWords = 84, footerHeight = 64;

}  // namespace

void VtUIGuestBookSpeech::SetButtons(bool hasMenu, bool hasFooter) {
    VtUtil::SetActive(menu.Get(), hasMenu);
    VtUtil::SetActive(footer.Get(), hasFooter);
}

void VtUIGuestBookSpeech::Show(Speaker who, const GuestBookWords& said, int64_t writtenAt, bool isSecret,
                               UIRect* clip) {
    // The writer is moved into the member, so the code below reads speaker; who no longer holds
    // the values.
    speaker = std::move(who);
    if (VtUtil::ReadNpcId(speaker.playerId)) isSecret = false;  // villagers' entries are never secret
    VtUtil::SetLabelText(userName.Get(), speaker.name);
    VtUtil::SetActive(levelBadge.Get(), speaker.level > 0);
    VtUtil::SetLabelText(level.Get(), std::to_string(speaker.level));
    VtUtil::SetLabelText(words.Get(), said.words);
    ShowWriteTime(time.Get(), writtenAt);
    VtUtil::SetActive(secretIcon.Get(), isSecret);
    VtUtil::SetWidgetColor(bubble.Get(), isSecret ? SlotColor_Sceret : SlotColor_Normal);
    VtUtil::SetWidgetColor(tail.Get(), isSecret ? SlotColor_Sceret : SlotColor_Normal);
    ShowFigure(said, clip);
    FitHeight();
}

// Picks one of three figures: a villager by the number in its id, a player from the saved look, or
// none. The last case also removes a figure left from an earlier call.
void VtUIGuestBookSpeech::ShowFigure(const GuestBookWords& said, UIRect* clip) {
    if (!figure) return;
    figure->SetClippingRect(clip);
    if (const std::optional<int32_t> npcId = VtUtil::ReadNpcId(speaker.playerId)) {
        VtUtil::SetCharacterAnim(figure.Get(), eVtCharKind::Npc, *npcId, "stand01");
    } else if (said.look) {
        figure->InitCustomObject(said.look);
        figure->SettingStartAnimInfo("stand01");
    } else {
        figure->DespawnObject();
    }
}

void VtUIGuestBookSpeech::FitHeight() {
    UIWidget* widget = Get<UIWidget>();
    if (!widget || !words || !bubble) return;
    const bool hasFooter = footer && footer->IsActive();
    // A text 40 high gives 84 + 40 = 124, raised to 148; with the footer it gives 188. The
    // footer's y is then 32 + 13 - 188 = -143, so it falls as the balloon grows.
    const int height =
        std::max(leastHeight, aroundWords + int(words->GetTextSize().y) + (hasFooter ? footerHeight : 0));
    bubble->SetHeight(height);
    widget->SetHeight(height);
    if (hasFooter) footer->SetLocalPosition({footer->GetLocalPosition().x, float(footerHeight / 2 + 13 - height), 0});
}

void VtUIGuestBookSpeech::Clear() {
    speaker = {};
    if (figure) figure->DespawnObject();
}

void VtUIGuestBookSpeech::OnClick_Profile() { VtUIFace::ShowProfile(speaker.playerId, speaker.name); }
