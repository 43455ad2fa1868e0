/*
 * Gives the effect a lifetime equal to the tween's total duration: spawning starts the tween and a
 * timer, and the timer empties the icon and switches the node off.
 */
#include "game/quest/book/VtQuestMinusItem.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtQuestMinusItem, Component, FIELD(itemicon), FIELD(tweenPlayer), FIELD(lacount), FIELD(spriteTemp),
         FIELD(WaitTime))
HANDLERS(VtQuestMinusItem, HANDLER(OnSpawned), HANDLER(OnDespawned))

void VtQuestMinusItem::OnSpawned() {
    if (tweenPlayer) tweenPlayer->SelfEnable();
    CallLater(tweenPlayer ? tweenPlayer->SelfEnableTotalDuration() : 0, [this] { OnDespawned(); });
}

void VtQuestMinusItem::SetItem(int32_t ItemID, int32_t count) {
    if (itemicon) itemicon->SetItem(ItemID, nullptr);
    VtUtil::SetActive(spriteTemp.Get(), itemicon && itemicon->IsShowingObject());
    VtUtil::SetLabelText(lacount.Get(), Format("-{0}", count));
}

void VtQuestMinusItem::OnDespawned() {
    // Drops the timer of OnSpawned when the despawn comes early. Otherwise, it could hide the node
    // after its next spawn.
    CancelCalls();
    if (itemicon) itemicon->EmptySlot();
    GetNode().SetActive(false);
}
