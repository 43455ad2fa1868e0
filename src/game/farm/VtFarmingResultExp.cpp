/*
 * Dresses an icon as a reward and sends it off. Each Init function first hides the icons of the
 * previous use, shows its own, and passes the amount and the new total to Launch, which stores
 * them and starts the motion of the base class. When the icon lands, OnComplete informs the target
 * handler and hands the stored total to the HUD. OnDespawned lets go of the handler and the drawn
 * object, so that the icon can be used again.
 */
#include "game/farm/VtFarmingResultExp.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/VtUIResultTargetHandler.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/widgets/VtUtilItemDisplay.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtFarmingResultExp, VtFarmingResultMove, FIELD(expText), FIELD(ItemIcon), FIELD(ItemIconLayerA),
         FIELD(ItemIconLayerB), FIELD(ObjectHandler), FIELD(HandlerTempBG))

namespace {

void ShowIcon(Sprite* sprite, Type_AtlasType atlasType, const std::string& name) {
    VtUtil::SetActive(sprite, true);
    if (const VtUIAtlasManager* atlases = VtUIAtlasManager::Get()) atlases->SetSpriteInfo(sprite, atlasType, name);
}

}  // namespace

void VtFarmingResultExp::InitText(const VtResultFlight& flight, Ref_RewardType rewardType, int64_t rewardValue,
                                  int64_t totalValue) {
    HideIcons();
    Launch(flight, rewardType, rewardValue, totalValue, true);
}

// If the price type has no row, the amount still flies, but without an icon.
void VtFarmingResultExp::InitPrice(const VtResultFlight& flight, Ref_PriceType priceType, int64_t priceValue,
                                   int64_t totalValue, const Color& priceTextColor) {
    HideIcons();
    if (const Row<DBC_PriceType> row = DBC_PriceType::GetData(priceType, false))
        ShowIcon(ItemIcon.Get(), row->AtlasType, row->LargeIcon);
    VtUtil::SetLabelColor(expText.Get(), priceTextColor);
    // Price types other than gold and cash are treated as hearts, so their total goes to the HUD's
    // heart value.
    const Ref_RewardType rewardType = priceType == Ref_PriceType::GOLD   ? Ref_RewardType::GOLD
                                      : priceType == Ref_PriceType::CASH ? Ref_RewardType::CASH
                                                                         : Ref_RewardType::HEART;
    // A single coin or heart flies without a number; from 2 on, the label shows the amount, such
    // as "+2".
    Launch(flight, rewardType, priceValue, totalValue, priceValue > 1);
}

// The total passed on for items is the number of used inventory slots, not the number of items
// owned.
void VtFarmingResultExp::InitItem(const VtResultFlight& flight, int32_t itemId, int32_t itemCount, int64_t usedSlots,
                                  int32_t textShowCount) {
    HideIcons();
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    const bool isObject = item && ShowAsObject(*item);
    VtUtil::SetActive(HandlerTempBG.Get(), isObject);
    if (item && !isObject) {
        ShowIcon(ItemIcon.Get(), item->AtlasType, item->IconId);
        VtUtil::SetIconSkinColorBGLayer(item, ItemIconLayerA.Get(), ItemIconLayerB.Get());
    }
    // The lower limit of 1 keeps a count of 0 unwritten even if textShowCount is 0. With a
    // textShowCount of 2, one item shows no number and two items show "+2".
    Launch(flight, Ref_RewardType::ITEM, itemCount, usedSlots, itemCount >= std::max(textShowCount, 1));
}

// Returns true only if ObjectHandler has been told to draw the item; on false, InitItem falls back
// to the flat icon. Money items with a pet are checked first, so they appear as the pet and never
// as a field object.
bool VtFarmingResultExp::ShowAsObject(const DBC_ItemData& item) {
    using eDisplay = VtObjectHandler::eDisplay;
    if (!ObjectHandler) return false;
    if (item.ItemType == Ref_ItemType::MONEYITEM && item.GetPetId >= 1) {
        ObjectHandler->SetDisplayType(eDisplay::Pet);
        ObjectHandler->SpawnPetObjectInUI(item.GetPetId, 1, eWidgetRectKind::Small);
    } else if (VtUtil::IsShownAsObject(&item)) {
        ObjectHandler->SetDisplayType(eDisplay::FieldObject);
        ObjectHandler->SpawnFieldObjectInUI(item.ItemId, 0, eWidgetRectKind::Small);
    } else {
        return false;
    }
    return true;
}

void VtFarmingResultExp::HideIcons() {
    for (const Ref<Sprite>& sprite : {ItemIcon, ItemIconLayerA, ItemIconLayerB}) VtUtil::SetActive(sprite.Get(), false);
}

// All fields must be set before ShowAction, because the flight reads them when it ends: OnComplete
// needs the handler, the reward type and the total, and OnActionFinished is called last.
void VtFarmingResultExp::Launch(const VtResultFlight& flight, Ref_RewardType rewardType, int64_t value, int64_t total,
                                bool showValue) {
    TargetHandler = flight.handler;
    TemplateKind = flight.templateKind;
    OnActionFinished = flight.finished;
    RewardType = rewardType;
    RewardValue = value;
    TotalValue = total;
    VtUtil::SetActive(expText.Get(), showValue);
    VtUtil::SetLabelText(expText.Get(), "+" + VtUtil::GetComma(value));
    ShowAction(flight.createIndex, flight.currentPos, flight.targetPos);
}

void VtFarmingResultExp::OnComplete() {
    if (TargetHandler) TargetHandler->OnResultObjectArrive();
    // The HUD gets the total, not this icon's amount, so the amounts of several icons are not
    // added up here. Reward types without a HUD value are skipped.
    if (CDHudValue* value = CDHudDisplay::FindValue(RewardType)) value->SetTargetValue(TotalValue);
}

void VtFarmingResultExp::OnDespawned() {
    // The base class stops the flight first, so OnComplete can't run for an icon that has already
    // been given back.
    VtFarmingResultMove::OnDespawned();
    TargetHandler = nullptr;
    if (ObjectHandler) ObjectHandler->DespawnObject(false);
}
