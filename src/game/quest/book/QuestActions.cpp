/*
 * Carries out the button actions for quest steps and daily missions: going to a step's place,
 * paying for a step, confirming a completion and playing the hand-in of items. Quests and missions
 * share OpenPlace, which picks the action from the ShortcutType of the step's type. OpenShortCut
 * and OpenMissionPlace supply the step's values and the callback that opens the window for item
 * steps. Actions that wait for the player's answer keep ids instead of pointers, because the quest
 * may change in the meantime.
 */
#include "game/quest/book/QuestActions.h"

#include "core/tasks/VtTask.h"
#include "data/rules/KnownItems.h"
#include "data/text/VtString.h"
#include "engine/device/Device.h"
#include "game/edit/zones/VtUIWindowZoneOpenReady.h"
#include "game/farm/parking/CDParkingObject.h"
#include "game/farm/parking/VtUIWindowGarage.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/model/CDField.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/hud/VtUtilShortcut.h"
#include "game/items/CDInventory.h"
#include "game/items/VtGetItemMgr.h"
#include "game/pet/house/VtUIWindowPetHouse.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/platform/VtDeepLinkUrl.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/CDQuestMain.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "game/quest/book/VtRequestQuest.h"
#include "game/quest/book/VtUIWindowQuestStepShortcut.h"
#include "game/quest/guide/VtUIWindowGuideBookMain.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_GameFeed.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_QuestCutSceneTable.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/data/DBC_StepType.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/enums/Type_ShortcutType.h"
#include "generated/net/quest.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

namespace {

// Opens a web page or a place in the game. Returns false if the game can't follow the link.
bool OpenLink(const Text& link) {
    // A web address goes to the device and counts as followed. Other text is tried as a link into
    // the game, and that result is passed on.
    if (!VtUtil::IsWebAddress(link)) return VtDeepLinkUrl::VelmoraDeppLinkUrl(link);
    Device::Get().OpenLink(link);
    return true;
}

// Opens the camera or the wardrobe, where the player can write a timeline post of this kind.
void OpenGameFeed(Ref_GameFeed kind) {
    // Other kinds of posts open nothing.
    if (kind == Ref_GameFeed::FIELD_) VtUtil::ShortCutUILink(Ref_UiLinkType::SCREENSHOT);
    if (kind == Ref_GameFeed::AVATAR) VtUtil::ShortCutUILink(Ref_UiLinkType::WARDROBE);
}

// A car item in the inventory is enough, even if there is no ParkingObjectContext. The player must
// be loaded, because Mine() is used without a check.
bool HasCar() {
    return CDParkingObject::Get()->ParkingObjectContext ||
           std::ranges::any_of(CDUser::Mine()->Inventory->StackItemList, [](const CDInventory::Stack& stack) {
               return VtUIWindowGarage::IsCarItem(stack->ItemData());
           });
}

// Leads the player to the place where a zone (a part of a field) can be opened.
void LeadToZone(int32_t zoneId) {
    // The zone's row names its field. If either row is unknown, nothing opens.
    const Row<DBC_ZoneList> zone = DBC_ZoneList::GetData(zoneId, true);
    const Row<DBC_FieldList> field = zone ? DBC_FieldList::GetData(zone->FieldId, true) : nullptr;
    if (!field) return;
    // The order of the tests matters. A room in another field group needs a drive first, and a
    // room in the current group, or with no field loaded, opens the room list. A zone with the
    // DEFAULT price leads to the parking sign if the player has a car, and to the cars in the shop
    // if not. Any other zone gets the purchase window.
    const auto group = Ref_FieldGroup(field->FieldGroupId);
    if (field->FieldType == Type_FieldType::Room && MyField() && MyField()->FieldGroup() != group)
        VtRequest::AskToDrive(*CDUser::Mine()->Home, group);  // the player must be at a house to buy its rooms
    else if (field->FieldType == Type_FieldType::Room)
        VtUIMode::Begin(eVtUIMode::SubRoom_List, VtUIMode::useWindowTask);
    else if (zone->BuyPriceTypeArray.Contains(Ref_PriceType::DEFAULT))  // the first drive to the field opens the zone
        HasCar()
            ? VtGetItemMgr::OnClickQuickMove(eQuickMove::FieldObject, {VtNetConstants::ParkingSign}, 0)
            : VtGetItemMgr::ShowInShop([](const DBC_ItemData& item) { return VtUIWindowGarage::IsCarItem(&item); });
    else if (VtUIWindowZoneOpenReady* offer = VtUIMode::WindowZoneOpenReady())
        offer->ShowZoneOpenReady(zoneId);
}

// Whether the player can still pay for a step. The quest may expire while a message box asks for the payment.
bool IsStepOpen(int32_t questId, int32_t stepId) {
    // Looks up the player and the quest again by id, since either may be gone when the player
    // answers.
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDQuestInfo> quest = me ? me->Quest->GetQuestInfo(questId) : nullptr;
    // Also rejects a step that was finished in the meantime, so that the player doesn't pay for
    // it.
    return quest && !quest->IsExpired() && std::ranges::any_of(quest->QuestStepInfoList, [stepId](const auto& step) {
               return step->StepId == stepId && !step->IsDone();
           });
}

}  // namespace

namespace QuestActions {

// A scene's id is its quest's id, followed by two digits for the scene's number, from 01.
bool HasCutScene(int32_t questId) { return DBC_QuestCutSceneTable::GetData(questId * 100 + 1, false) != nullptr; }

bool HasShortCut(const CDQuestStepInfo& step) {
    const Row<DBC_QuestStepTable> row = step.StepData();
    const Row<DBC_StepType> type = row ? DBC_StepType::GetData(row->StepType, true) : nullptr;
    // A GAMEFEEDUI step has a shortcut only if its feed's row names one. VtGetItemMgr decides for
    // the other steps, including those with an unknown row or type.
    if (!type || type->ShortcutType != Type_ShortcutType::GAMEFEEDUI) return VtGetItemMgr::IsQuestQuickkMove(step);
    const Row<DBC_GameFeed> feed = DBC_GameFeed::GetData(row->Value1, true);
    return feed && feed->ShortcutType != 0;
}

bool OpenPlace(const StepPlace& step, const std::function<void(Type_ShortcutType)>& showItemPlaces) {
    const Row<DBC_StepType> type = DBC_StepType::GetData(step.kind, true);
    if (!type) return false;
    switch (type->ShortcutType) {
        case Type_ShortcutType::UPGRADESHORTCUT:
            // Among the steps with this shortcut, only UPGRADE_ITEM opens the item window; the
            // others do nothing.
            if (step.kind != Ref_StepType::UPGRADE_ITEM) return false;
            [[fallthrough]];
        case Type_ShortcutType::ITEMSHORTCUT:
        case Type_ShortcutType::FARMINNSHORTCUT:
            showItemPlaces(type->ShortcutType);
            return false;
        case Type_ShortcutType::OPENUI:
            // Only a COLLECT_PROGRESS step picks a book. The id is set before the link below is
            // followed, so that it is in place when the guide opens.
            if (VtUIWindowGuideBookMain* guide =
                    step.kind == Ref_StepType::COLLECT_PROGRESS ? VtUIMode::WindowGuideBookMain().Get() : nullptr)
                guide->OpenBookId = step.subject;
            // For GET_REFORM_BY_GRADE, the workbenches are tried first, and the general link is
            // the fallback if ShowWorkbenches returns false. For other kinds, the short circuit
            // skips ShowWorkbenches and follows the link directly.
            if (step.kind != Ref_StepType::GET_REFORM_BY_GRADE || !VtGetItemMgr::ShowWorkbenches(true))
                VtUtil::ShortCutUILink(type->UILink);
            if (step.kind == Ref_StepType::PET_FOOD_COUNT) VtUIWindowPetHouse::OfferFoodToCompanion();
            return true;
        case Type_ShortcutType::ZONEOPENUI:
            if (step.kind != Ref_StepType::EXPAND_ZONE) return false;
            LeadToZone(step.subject);
            return true;
        // Opens nothing here and only lets the villager leave. OpenShortCut follows the link of an
        // OPEN_LINK step afterwards, where it can also tell the server.
        case Type_ShortcutType::EXTERNALLINK:
            return true;
        case Type_ShortcutType::GAMEFEEDUI:
            OpenGameFeed(Ref_GameFeed(step.subject));
            return true;
        case Type_ShortcutType::MOVEFIELD:
            // The link's result is ignored, and the villager stays either way.
            OpenLink(step.link);
            return false;
        default:
            return false;
    }
}

void OpenMissionPlace(const DBC_DailyMissionInfoTable& mission, int64_t progress, int64_t target) {
    // The callback may capture by reference, because OpenPlace calls it before it returns and
    // doesn't keep it. The result is dropped, since a mission has no villager to send away.
    OpenPlace({mission.StepType, mission.Value1, mission.Value7}, [&](Type_ShortcutType kind) {
        if (VtUIWindowQuestStepShortcut* places = VtUIMode::WindowQuestStepShortcut())
            places->OpenStepShortCut_Mission(mission, kind, int32_t(progress), int32_t(target));
    });
}

bool OpenShortCut(const CDQuestInfo& quest, int32_t stepIndex, const CDQuestMain& page, bool isReturning) {
    // An index without a step leaves info null, and so ends in the same early return as a step
    // with an unknown row.
    const std::shared_ptr<CDQuestStepInfo>* found = quest.QuestStepInfoList.At(stepIndex);
    const std::shared_ptr<CDQuestStepInfo> info = found ? *found : nullptr;
    const Row<DBC_QuestStepTable> row = info ? info->StepData() : nullptr;
    if (!row || !CDUser::Mine()) return false;
    // Recorded before OpenPlace runs, so the quest book already has this step when the place
    // opens.
    CDUser::Mine()->Quest->SetShortCut(quest.m_QuestId, stepIndex);
    const bool leaves = OpenPlace({row->StepType, row->Value1, row->Value7}, [&](Type_ShortcutType) {
        if (VtUIWindowQuestStepShortcut* places = VtUIMode::WindowQuestStepShortcut())
            isReturning ? places->OpenStepShortCut_Retention(*info, *page.GetQuestStep(stepIndex))
                        : places->OpenStepShortCut(*info, *page.GetQuestStep(stepIndex));
    });
    // The server is told only after OpenLink succeeds, so a link that the game can't follow sends
    // no request.
    if (row->StepType == Ref_StepType::OPEN_LINK && OpenLink(row->Value7))
        VtTask::Request(VtRequest::_DoQuest(info->StepId, DoQuestReq::Type::openLink));
    return leaves;
}

void PassStep(const CDQuestInfo& quest, int32_t stepIndex, Object* owner) {
    const std::shared_ptr<CDQuestStepInfo>* info = quest.QuestStepInfoList.At(stepIndex);
    const Row<DBC_QuestStepTable> row = info ? (*info)->StepData() : nullptr;
    if (!row) return;
    // Captures the two ids by value, because this may run long after the call, when the quest and
    // its step may no longer exist.
    const auto pass = [questId = quest.m_QuestId, stepId = row->StepId] {
        VtTask::Request(VtRequest::_CompleteQuestStepUsingMoneyReq(questId, stepId));
    };
    // A free step skips the message box, and with it the IsStepOpen check, since no time passes in
    // which the quest could expire.
    if (row->PassPriceType == Ref_PriceType::DEFAULT) return pass();  // for free
    VtUtil::ConfirmPayment(row->PassPriceType, (*info)->GetPassPriceValue(), {owner, pass},
                           [questId = quest.m_QuestId, stepId = row->StepId] { return IsStepOpen(questId, stepId); });
}

void ConfirmCompletion(int32_t questId, Object* owner, std::function<void()> onConfirmed) {
    const Row<DBC_QuestInfoTable> row = DBC_QuestInfoTable::GetData(questId, true);
    if (!row) return;
    std::string closedTitles;
    // Collects the titles of the group's other quests for the message. In a group of quests 1, 2
    // and 3, completing 1 lists the titles of 2 and 3, separated by a comma and a line break.
    if (row->QuestGroupId != 0)
        for (const Row<DBC_QuestInfoTable> other : DBC_QuestInfoTable::GetAll())
            if (other->QuestGroupId == row->QuestGroupId && other->QuestId != questId)
                closedTitles += (closedTitles.empty() ? "" : ",\n") + other->GetQuestTitle();
    // Group 0 means that the quest has no group, and onConfirmed then runs before this function
    // returns. Otherwise it runs only after the player agrees, so the caller must not count on it
    // having run.
    if (row->QuestGroupId == 0)
        onConfirmed();
    else
        VtString::MsgBox(Ref_MessageBox::QuestSelect_Confirm, OnOkYes(owner, std::move(onConfirmed)), closedTitles);
}

float PlayHandIn(const CDQuestInfo& quest, const List<Ref<Node>>& stepPlaces) {
    VtUIPanelResultObjMgr* icons = VtUIPanelResultObjMgr::Get();
    float seconds = 0;
    // Without the icon panel, the loop doesn't run and the rewards wait 0 seconds.
    for (size_t i = 0; icons && i < quest.QuestStepInfoList.size(); ++i) {
        const CDQuestStepInfo& step = *quest.QuestStepInfoList[i];
        const Row<DBC_QuestStepTable> row = step.StepData();
        const Ref<Node>* place = stepPlaces.At(int64_t(i));
        // The list of places may be shorter than the list of steps, and a step without a place is
        // skipped. The row is checked before KeyItemId, which needs it. Each call replaces the
        // seconds, so the result comes from the last item that flew and is not a sum.
        if (row && row->StepType == Ref_StepType::GIVE_ITEM && place && *place)
            seconds = icons->QuestItemMinus(step.KeyItemId(), row->Value2, (*place)->GetPosition());
    }
    return seconds;
}

}  // namespace QuestActions
