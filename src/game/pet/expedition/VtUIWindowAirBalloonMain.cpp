/*
 * Adapts the shared expedition window to the balloon, whose crew members are pets known by their
 * unique ids. UpdateInfo rebuilds the whole window: it settles the crew, fills the pet list and
 * the reward list, and then lets the base class derive buttons and points from them. Taps on pet
 * rows arrive in OnTapped and change the crew through ToggleMember, which refreshes the state and
 * the marks. Season data comes from CDAirBalloon and the pets from the player's PetHouse.
 */
#include "game/pet/expedition/VtUIWindowAirBalloonMain.h"

#include "core/tasks/VtTask.h"
#include "data/rules/ExpeditionPoints.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/VtRequestExpedition.h"
#include "game/pet/expedition/VtUILayoutExplorePetSlots.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pet/house/VtUIWindowPetHouseTooltip.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_HabRewardDesc.h"
#include "generated/data/DBC_HabSeasonInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowAirBalloonMain, VtUIWindowExpeditionMain, FIELD(m_expeditionParty), FIELD(m_noticeIcon),
         FIELD(m_stateScrollView))
HANDLERS(VtUIWindowAirBalloonMain, HANDLER(OnButton_ExpeditionParty), HANDLER(OnButton_ExpeditionState))

namespace {

bool IsSpecial(const CDPet& pet) { return ExpeditionPoints::IsSpecialPet(CDAirBalloon::Get()->seasonId(), pet.PetId); }

// The values are passed by position, so their order must match the type that OfPet takes.
int32_t PointsOf(const CDPet& pet) {
    return ExpeditionPoints::OfPet({pet.PetId, pet.PetGrade(), pet.PetEvolutionStep(), pet.PetRealLv, pet.PetGFPoint()},
                                   CDAirBalloon::Get()->seasonId());
}

// Returns false for the pet that walks with the player, and for a pet that was just caught.
bool IsAtHome(const CDPet& pet) { return pet.PetData() && !pet.IsEquip() && !pet.IsTemp; }

// Stricter than the pet list, which also shows pets in Bad status so that a tap on them can
// explain the problem. A pet that is no longer in the house, or a missing user, gives false.
bool CanFly(int64_t petUid) {
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDPet> pet = me ? me->PetHouse->GetPet(petUid) : nullptr;
    return pet && IsAtHome(*pet) && pet->PetStatusType() != Type_PetStatus::Bad;
}

// Gives an empty text when the season has no such reward or the item has no table row.
Text FindDevelopItem() {
    const CDAirBalloon& balloon = *CDAirBalloon::Get();
    const std::optional<SeasonReward::Item> reward = balloon.GetDevelopRewardItem(balloon.seasonId());
    const Row<DBC_ItemData> item = reward ? DBC_ItemData::GetData(reward->itemId, false) : nullptr;
    return item ? item->GetName() : Text("");
}

}  // namespace

CDExpedition& VtUIWindowAirBalloonMain::Expedition() const { return *CDAirBalloon::Get(); }

VtUIWindowExpeditionMain::SeasonWords VtUIWindowAirBalloonMain::GetSeasonWords() const {
    const Row<DBC_HabSeasonInfo> season = DBC_HabSeasonInfo::GetData(CDAirBalloon::Get()->seasonId(), false);
    return season ? SeasonWords{season->GetRegion(), season->GetDesc(), season->GuideNpcId} : SeasonWords();
}

void VtUIWindowAirBalloonMain::OnShowAfter() {
    VtUIWindowExpeditionMain::OnShowAfter();
    // Each showing starts on the pets' tab, whichever tab was open last. isStateOpen is reset to
    // match, so that the next tap on this tab doesn't request the season's data.
    if (m_expeditionParty) m_expeditionParty->SetValue(true);
    isStateOpen = false;
    UpdateSeason();
}

void VtUIWindowAirBalloonMain::OnHideAfter() {
    VtUIWindowExpeditionMain::OnHideAfter();
    // The base class clears only the pet list, so the reward list is cleared here.
    if (m_stateScrollView) m_stateScrollView->ClearLayout();
}

void VtUIWindowAirBalloonMain::OnButton_ExpeditionParty() {
    // Reads and clears the flag in one step: the first tap after a visit to the rewards' tab sends
    // a request, and further taps on the open tab send none.
    if (std::exchange(isStateOpen, false)) VtTask::Request(VtRequest::_GetHabSeasonRecord());
}

void VtUIWindowAirBalloonMain::UpdateInfo(std::vector<int64_t> party) {
    const List<int64_t>& away = CDAirBalloon::Get()->GetExpeditionMemberList();
    // Travelling pets replace the given party without passing CanFly, so the crew matches the
    // running expedition whatever their status is now. `party` is a copy, so UpdateSeason can pass
    // `crew` itself.
    if (CDAirBalloon::Get()->IsHaveExpedition())
        party.assign(away.begin(), away.end());
    else
        std::erase_if(party, std::not_fn(CanFly));
    SetCrew(std::move(party));
    ShowSeason();
    UpdateMyInfo();
    UpdateStarPetScrollView();
    FillList<VtUILayoutExploreStateSlot::SlotData>(m_stateScrollView.Get(), false, DBC_HabRewardDesc::GetAll(),
                                                   FindDevelopItem(), this);
    // Comes last because it reads the crew and isNobodyThere, which the steps above set. It also
    // ends in UpdateMarks, which needs the filled pet list.
    UpdateExpeditionState();
}

void VtUIWindowAirBalloonMain::UpdateExpeditionState() {
    VtUIWindowExpeditionMain::UpdateExpeditionState();
    VtUtil::SetActive(m_noticeIcon.Get(), CDAirBalloon::Get()->isShowNoticeEStateTab());
    if (!m_stateScrollView) return;
    // The rows refresh their own notice, and the list is not filled again, because this method
    // runs after each change of the crew too.
    for (auto* slot : m_stateScrollView->FindDrawItems<VtUILayoutExploreStateSlot>(true, false)) slot->UpdateNotice();
}

// Pets that suit the season come first, then the strongest ones.
void VtUIWindowAirBalloonMain::UpdateStarPetScrollView() {
    const CDUser* me = CDUser::Mine();
    std::vector<std::shared_ptr<CDPet>> pets = me ? me->PetHouse->GetPetList() : std::vector<std::shared_ptr<CDPet>>();
    std::erase_if(pets, [](const auto& pet) { return !IsAtHome(*pet); });
    // std::greater turns the order round, so true comes before false and high values before low
    // ones. A grade 1 pet that suits the season stands above a grade 5 pet that doesn't. Full ties
    // keep the order of the house.
    std::ranges::stable_sort(pets, std::greater(), [](const auto& pet) {
        return std::tuple(IsSpecial(*pet), pet->PetGrade(), pet->PetEvolutionStep(), pet->PetLv, pet->PetGFPoint());
    });
    // UpdateExpeditionState reads this to replace the start button when the list is empty.
    isNobodyThere = pets.empty();
    FillList<VtUILayoutExplorePetSlot::SlotData>(m_exploreScrollView.Get(), false, pets, this);
}

VtUIWindowExpeditionMain::Rating VtUIWindowAirBalloonMain::RateCrew() const {
    // Leaves captain at 0, since a balloon crew has none. Pets no longer in the house add nothing:
    // members worth 120 and 80 and one missing pet give 200. GetRating may still shorten or
    // replace the sum.
    Rating rating;
    const CDUser* me = CDUser::Mine();
    for (const int64_t petUid : crew)
        if (const std::shared_ptr<CDPet> pet = me ? me->PetHouse->GetPet(petUid) : nullptr)
            rating.points += PointsOf(*pet);
    return rating;
}

void VtUIWindowAirBalloonMain::UpdateMarks() {
    if (!m_exploreScrollView) return;
    for (auto* slot : m_exploreScrollView->FindDrawItems<VtUILayoutExplorePetSlot>(true, false))
        slot->UpdateCheckIcon();
}

void VtUIWindowAirBalloonMain::UpdatePetInfo(const std::shared_ptr<CDPet>& pet) {
    if (!pet || !m_exploreScrollView) return;
    // Rows keep their own pointer to the pet, so the data of the matching row is replaced before
    // the spawned rows redraw themselves.
    for (const VtUILayout::Item& item : m_exploreScrollView->GetLayoutItems())
        if (auto* row = item->GetDrawData<VtUILayoutExplorePetSlot::SlotData>();
            row && row->m_pet->PetUid == pet->PetUid)
            row->m_pet = pet;
    for (auto* slot : m_exploreScrollView->FindDrawItems<VtUILayoutExplorePetSlot>(true, false)) slot->SetPetInfo();
    // The points are summed from the pets in PetHouse, not from the rows, so the house must
    // already hold the changed pet.
    CalculateExplorePoint();
}

void VtUIWindowAirBalloonMain::OnTapped(VtUILayoutDrawItem& cell) {
    const auto* data = cell.GetDrawData<VtUILayoutExplorePetSlot::SlotData>();
    if (!data) return;
    if (data->m_pet->PetStatusType() != Type_PetStatus::Bad) {
        ToggleMember(data->m_pet->PetUid);
        return;
    }
    using Option = eVtUITooltipOption;
    // A pet in Bad status can't be chosen. Its tooltip opens at the tapped row, and then a message
    // gives the reason.
    if (VtUIWindowPetHouseTooltip* tooltip = VtUIMode::WindowPetHouseTooltip())
        tooltip->ShowTooltipInfo(data->m_pet, cell.GetNode(),
                                 Option::TouchHider | Option::Pivot | Option::RestrictInCamera, Pivot::Center,
                                 eVtUIPetTooltipOption::Tooltip_AirBalloon);
    VtString::MsgBox(Ref_MessageBox::Pet_GF_Bad);
}

Ref_MessageBox VtUIWindowAirBalloonMain::FullCrewMessage() const { return Ref_MessageBox::Over_Nine_Pet; }

bool VtUIWindowAirBalloonMain::IsCrewComplete() const { return crew.size() >= ExpeditionPoints::PetMinCount; }

void VtUIWindowAirBalloonMain::CheckCrew(Callback<> onReady) {
    if (!IsCrewComplete())
        VtString::MsgBox(Ref_MessageBox::Check_Pet_Party);
    else
        onReady();
}

void VtUIWindowAirBalloonMain::SendExpedition() {
    // The size is checked again because a question about the price can lie between CheckCrew and
    // this call, and UpdateInfo may remove pets from the crew meanwhile. Outside the limits,
    // nothing is sent.
    if (crew.size() >= ExpeditionPoints::PetMinCount && crew.size() <= ExpeditionPoints::PetMaxCount)
        VtTask::Request(VtRequest::_GoHabExpedition(List<int64_t>(crew.begin(), crew.end())));
}
