/*
 * Fills the context of a quest page from a quest, its table rows and the player's current data.
 * Show resets the page, sets the title, the script and the rewards, and then goes through the step
 * slots. ShowStep fills one slot with its text, its buttons, its progress and a picture, which is
 * a sprite, a villager's face or an object spawned in the UI. A slot stays hidden unless the rows
 * of its step and of the step's type are known.
 */
#include "game/quest/book/QuestPage.h"

#include "data/text/VtString.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/RewardFlight.h"
#include "game/items/CDInventory.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/VtGetItemMgr.h"
#include "game/platform/VtDeepLinkUrl.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/CDQuestMain.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/quest/book/QuestActions.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/data/DBC_ShopInfo.h"
#include "generated/data/DBC_StepType.h"
#include "generated/data/DBC_UiLinkType.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/enums/Type_QuestStepValue1Type.h"
#include "generated/enums/Type_QuestType.h"
#include "generated/enums/Type_ShortcutType.h"
#include "generated/enums/Type_VelmoralinkType.h"
#include "net/RewardColumns.h"
#include "ui/widgets/VtUtilItemDisplay.h"

namespace {

// A step's picture: a sprite or a villager's face.
struct StepIcon {
    // The atlas applies to name only. If both strings are empty, the step has no picture.
    Type_AtlasType atlas = Type_AtlasType::ICONATLAS;
    std::string name;
    std::string npcIcon;
};

// The picture of the place that a link step leads to. Nothing for an unknown place.
StepIcon IconOfLink(const DBC_QuestStepTable& row, const DBC_StepType& type) {
    Type_VelmoralinkType kind;
    std::string value;
    // A link that can't be parsed falls back to the general icon of the step's type.
    if (!VtDeepLinkUrl::ParseDeepLinkUrl(row.Value7, kind, value)) return {.name = type.StepTypeIcon};
    // Text that doesn't start with a number gives 0. This doesn't matter for VISITFRIEND and
    // MOVEFIELD, which don't use the id.
    const int32_t id = std::atoi(value.c_str());
    if (int32_t(kind) == 0) {  // the link leads to an item instead of a place
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(id, true);
        return item ? StepIcon{item->AtlasType, item->IconId} : StepIcon();
    }
    constexpr auto signs = Type_AtlasType::UIATLAS;
    switch (kind) {
        case Type_VelmoralinkType::SHOPOPEN:
        case Type_VelmoralinkType::CASHSHOPOPEN: {
            const Row<DBC_ShopInfo> shop = DBC_ShopInfo::GetData(id, true);
            return {signs, shop ? shop->QuestIconName : ""};
        }
        case Type_VelmoralinkType::VISITFRIEND:
            return {signs, "icon_queststep_social"};
        case Type_VelmoralinkType::UIOPEN: {
            const Row<DBC_UiLinkType> place = DBC_UiLinkType::GetData(id, true);
            return {signs, place ? place->QuestIconName : ""};
        }
        case Type_VelmoralinkType::MOVEFIELD:
            return {signs, "icon_queststep_link"};
        default:
            return {};
    }
}

StepIcon IconOfSubject(Type_QuestStepValue1Type kind, int32_t id) {
    switch (kind) {
        case Type_QuestStepValue1Type::ZONEID: {
            const Row<DBC_ZoneList> zone = DBC_ZoneList::GetData(id, true);
            return {.name = zone ? zone->IconId : ""};
        }
        case Type_QuestStepValue1Type::NPCID: {
            const Row<DBC_NpcData> npc = DBC_NpcData::GetData(id, true);
            return {.npcIcon = npc ? npc->NpcIcon : ""};
        }
        case Type_QuestStepValue1Type::FARMID: {
            const Row<DBC_FarmData> farm = DBC_FarmData::GetData(id, true);
            return {.name = farm ? farm->IconId : ""};
        }
        default:
            // Kinds without a picture of their own get a placeholder sprite.
            return {.name = "dummy_item_icon"};
    }
}

void ShowItem(const DBC_ItemData& item, bool hasSprite, CDQuestStep& step, VtObjectHandler* object, UIRect* clip) {
    // An object is preferred to a sprite. If the spawn shows nothing, the code goes on to the
    // sprite, so the slot isn't left empty when one is allowed.
    if (object && VtUtil::IsShownAsObject(&item)) {
        object->SetClippingRect(clip);
        object->SpawnFieldObjectInUI(item.ItemId);
        if (object->IsShowingObject()) return;
    }
    if (!hasSprite) return;
    const VtUtil::SkinColorLayers layers = VtUtil::SetIconSkinColorBGLayer(&item, 0, 0);
    step.SetAtlasType(item.AtlasType);
    step.SetIconName(ItemTexts::GetIconName(item.AtlasType, item.IconId));
    // A layer that isn't shown gets an empty name, so no skin layer of an earlier item stays
    // visible.
    step.SetIconSkinA(layers.showA ? item.IconId_ColorA : "");
    step.SetIconSkinB(layers.showB ? item.IconId_ColorB : "");
    step.SetSkinColorA(layers.colorA);
    step.SetSkinColorB(layers.colorB);
}

// The progress and the target that the page shows for a step. For some kinds of steps, these numbers differ from the
// server's record.
std::pair<int32_t, int32_t> ShownProgress(const CDQuestStepInfo& info, const DBC_QuestStepTable& row) {
    const CDUser* me = CDUser::Mine();
    // A done step shows its target as its progress. With progress 4 and target 10, the page shows
    // 4 of 10 while the step is open, and 10 of 10 once it is done.
    const auto of = [&info](int32_t progress, int32_t target) {
        return std::pair(info.IsDone() ? target : progress, target);
    };
    // Without a player there are no live values, so every kind of step falls back to the server's
    // number.
    if (!me) return of(info.ProgressValue, row.Value2);
    switch (row.StepType) {
        case Ref_StepType::UPGRADE_ITEM:
            // An upgrade shows 0 of 1 and then 1 of 1, whatever Value2 holds.
            return of(0, 1);
        case Ref_StepType::LEVELUP:
            // With a target of 10, level 8 shows 8 of 10 and level 12 shows 10 of 10. The other
            // cases don't cap their progress here.
            return {std::min(me->LevelInfo->UserLevel(), row.Value2),
                    row.Value2};  // shows the player's real level, even if the step is done
        case Ref_StepType::DECOPOINT:
            return of(me->Profile->DisplayDecoPoint(), row.Value2);
        case Ref_StepType::EXPAND_INVENTORY: {
            const Row<DBC_InventoryExpandData> goal = DBC_InventoryExpandData::GetData(row.Value1, true);
            // The target is the slot count of the wanted expansion, not Value2, because the
            // progress counts slots as well. An unknown expansion gives the target 0.
            return of(me->Inventory->InventorySlotCount(), goal ? goal->MaxCnt : 0);
        }
        case Ref_StepType::EXPAND_DRESSROOM: {
            const Row<DBC_DressroomExpandData> goal = DBC_DressroomExpandData::GetData(row.Value1, true);
            return of(me->Inventory->MaxUniqueSlotCount(), goal ? goal->MaxCnt : 0);
        }
        default:
            return of(info.ProgressValue, row.Value2);
    }
}

}  // namespace

void QuestPage::Show(const CDQuestInfo& quest) const {
    // Comes before the check of the row, so that an unknown quest doesn't leave the previous quest
    // on the page.
    page.DataInit();
    const Row<DBC_QuestInfoTable> row = quest.QuestData();
    if (!row) return;
    page.SetIsTypeMain(row->QuestType == Type_QuestType::MAINQUEST);
    page.SetQuestTitle(row->GetQuestTitle());
    page.SetQuestScript(VtString::GetWithFormat(row->GetQuestNpcScript()));
    page.SetIsCutScene(QuestActions::HasCutScene(quest.m_QuestId));
    page.SetIsEnableComplate(quest.IsEnableComplete);
    ShowRewards(rewards, GetRewards(*row, CDChar::IsGenderGirl()), clippingRect);
    // Goes through all slots instead of the quest's steps, so that slots beyond the last step are
    // hidden and lose their objects. There may be fewer icon handlers than slots.
    for (int32_t i = 0; i < MaxSteps; ++i) {
        CDQuestStep& step = *page.GetQuestStep(i);
        VtObjectHandler* icon = i < int32_t(stepIcons.size()) ? stepIcons[size_t(i)].Get() : nullptr;
        // Hidden first, because ShowStep makes the slot visible only after it has found the step's
        // rows.
        step.SetIsVisible(false);
        if (icon) icon->DespawnObject(false);
        if (const auto* info = quest.QuestStepInfoList.At(i)) ShowStep(**info, step, icon);
    }
}

void QuestPage::ShowStep(const CDQuestStepInfo& info, CDQuestStep& step, VtObjectHandler* icon) const {
    const Row<DBC_QuestStepTable> row = info.StepData();
    const Row<DBC_StepType> type = row ? DBC_StepType::GetData(row->StepType, true) : nullptr;
    if (!type) return;
    // The male text needs both a row with the gender check and an avatar that isn't a girl.
    // KeyItemId picks the item by the same test, so the text and the picture match.
    const bool isMale = row->IsGenderCheck && !CDChar::IsGenderGirl();
    step.SetIsVisible(true);
    step.SetDesc(isMale ? row->GetStepDescMale() : row->GetStepDesc());
    step.SetIsClear(info.IsDone());
    // A step can be skipped for a price only while it is open and its row allows it.
    step.SetIsPass(!info.IsDone() && row->IsPass);
    step.SetPassPriceValue(info.GetPassPriceValue());
    step.SetIsGoFindItem(!info.IsDone() && QuestActions::HasShortCut(info));
    const auto [progress, target] = ShownProgress(info, *row);
    step.SetProgressValue(progress);
    step.SetComplateValue(target);
    // Must come before the picture is set, because the code below leaves out the parts that a step
    // doesn't have.
    step.InitItemIcon();

    // StepTypeIconType is 2 if all steps of this type have the same icon, and 1 if the icon shows the step's subject.
    StepIcon shown;
    // The order of the tests matters: a link step takes its picture from the link, whatever its
    // type says, and a shared icon wins over the step's subject. KeyItemId is valid here, because
    // the row was checked above.
    const auto subject = Type_QuestStepValue1Type(type->StepValue1Type);
    if (row->StepType == Ref_StepType::OPEN_LINK)
        shown = IconOfLink(*row, *type);
    else if (type->StepTypeIconType == 2)
        shown.name = type->StepTypeIcon;
    else if (subject != Type_QuestStepValue1Type::ITEMID)
        shown = IconOfSubject(subject, info.KeyItemId());
    else if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(info.KeyItemId(), true))
        return ShowItem(*item, type->StepTypeIconType == 1, step, icon, clippingRect);
    // An unknown item also ends up here with nothing filled in, and so gets the default atlas and
    // no villager.
    step.SetAtlasType(shown.atlas);
    step.SetNpcIconName(shown.npcIcon);
    // An empty name is not looked up, so the slot keeps the state that InitItemIcon gave it.
    if (!shown.name.empty()) step.SetIconName(ItemTexts::GetIconName(shown.atlas, shown.name));
}
