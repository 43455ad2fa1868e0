/*
 * Shows a collection of conditions on a fixed set of line widgets. The lines are gathered once on
 * creation. Binding and each insertion, removal or clearing then run OnItemChanged, which matches
 * conditions to lines by index and switches off lines without one.
 */
#include "game/hud/VtUIOpenConditionRoot.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/hud/CDUIOpenConditionRoot.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilItemDisplay.h"

DESCRIBE(VtUIOpenConditionItem, ContextHolder, FIELD(IconSprite), FIELD(ObjectHandler))
DESCRIBE(VtUIOpenConditionRoot, CollectionBinding, FIELD(OpenConditionItemAlign))

void VtUIOpenConditionItem::SetContext(std::shared_ptr<Context> wanted) {
    // Apply the bindings first. They set the condition's general icon, which the item's icon then replaces.
    ContextHolder::SetContext(wanted);
    auto* line = dynamic_cast<CDUIOpenConditionItem*>(wanted.get());
    const Row<DBC_ItemData> item =
        line && line->Item_ID() >= 1 ? DBC_ItemData::GetData(line->Item_ID(), true) : nullptr;
    // This runs for a null item too, because the same widget may have shown another condition's
    // item before. The result goes back into the condition, where the layout's bindings can read
    // it.
    const bool isIcon = VtUtil::SetKit2dSprite(ObjectHandler.Get(), item, IconSprite.Get());
    if (line) line->SetIsShowIconSprite(isIcon);
}

void VtUIOpenConditionRoot::OnCreated() {
    CollectionBinding::OnCreated();
    for (VtUIOpenConditionItem* item : GetNode().GetAllBelow<VtUIOpenConditionItem>(true)) Items.emplace_back(item);
    if (!OpenConditionItemAlign && !Items.empty()) OpenConditionItemAlign = Items[0]->GetAbove<VtUIChildWidgetAlign>();
}

void VtUIOpenConditionRoot::Bind() {
    CollectionBinding::Bind();
    OnItemChanged();
}

void VtUIOpenConditionRoot::OnItemChanged() {
    for (size_t i = 0; GetCollection() && i < Items.size(); ++i) {
        if (!Items[i]) continue;
        const std::shared_ptr<Context> line = GetCollection()->GetItem(int(i));
        Items[i]->GetNode().SetActive(line != nullptr);
        Items[i]->SetContext(line);
    }
    // This waits until every line is switched on or off, because the arrangement depends on which
    // are visible.
    if (OpenConditionItemAlign) OpenConditionItemAlign->ReAlign();
}
