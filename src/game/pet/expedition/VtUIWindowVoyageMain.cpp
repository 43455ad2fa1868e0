/*
 * Runs the voyage screen, where the player picks avatars as a crew and sends them off. UpdateInfo
 * is the central refresh: it takes the crew from a running expedition or from its caller, drops
 * avatars who can't sail, then updates buttons, list and points. CheckCrew calls its callback only
 * for a crew that can go; SendExpedition rates the crew again and sets a flag that OnHideAfter
 * turns into a sound. GoDress remembers the crew and the avatar in use, so that OnShowAfter can
 * offer to switch back.
 */
#include "game/pet/expedition/VtUIWindowVoyageMain.h"

#include "core/tasks/VtTask.h"
#include "data/rules/ExpeditionPoints.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatarPreset.h"
#include "game/dress/preset/VtUIWindowAvatarPreset.h"
#include "game/dress/VtRequestAvatar.h"
#include "game/items/CDInventory.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/pet/expedition/VtRequestExpedition.h"
#include "game/pet/expedition/VtUILayoutVoyExploreSlots.h"
#include "game/pet/expedition/VtUIWindowVoyageTooltip.h"
#include "game/pet/expedition/VtUIWindowVoyBadgeListPopup.h"
#include "game/player/CDUser.h"
#include "game/sound/VtUISoundManager.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_VoyGradeDesc.h"
#include "generated/data/DBC_VoySeasonInfo.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISound.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowVoyageMain, VtUIWindowExpeditionMain, FIELD(m_btnTrialReward_On), FIELD(m_btnPioneerReward_On),
         FIELD(m_btnRankCheck_On), FIELD(m_countNotice), FIELD(m_pioneerNotice), FIELD(m_rankNotice),
         FIELD(m_rankingIcon), FIELD(m_rankingMyName), FIELD(m_rankingText), FIELD(m_btnPointTip_Expand),
         FIELD(m_btnBuffInfo_Expand))
HANDLERS(VtUIWindowVoyageMain, HANDLER(OnButton_CountReward), HANDLER(OnButton_DevelopReward),
         HANDLER(OnButton_RankingReward), HANDLER(OnButton_Badge_View), HANDLER(OnButton_Avatars),
         HANDLER(OnButton_PointTip_On), HANDLER(OnButton_BuffTip_On))

namespace {

// Without a user, the list is empty, so callers see an avatar that has no clothes and is worth 0
// points.
std::vector<CDInventory::Unique> ClothesOf(int64_t avatarId) {
    const CDUser* me = CDUser::Mine();
    return me ? me->Inventory->GetUniqItemByAvatarID(int32_t(avatarId)) : std::vector<CDInventory::Unique>();
}

bool IsDressedForSeason(int64_t avatarId) {
    return std::ranges::any_of(ClothesOf(avatarId), [](const CDInventory::Unique& item) {
        return ExpeditionPoints::IsSpecialCloth(CDVoyage::Get()->seasonId(), item->Item_ID);
    });
}

// Adds up what the avatar's items are worth in the current season. Items worth 10 and 25 plus one
// without item data give 35.
int32_t PointsOf(int64_t avatarId) {
    int32_t points = 0;
    for (const CDInventory::Unique& item : ClothesOf(avatarId))
        if (item->ItemData()) points += ExpeditionPoints::OfCloth(*item->ItemData(), CDVoyage::Get()->seasonId());
    return points;
}

// Takes the crew by value, because the coroutine goes on after its caller has returned. The change
// of avatar has to finish first: UpdateInfo drops the avatar in use from the crew, and until then
// that is the sailor. The window is looked up afterwards, as it may have closed in the meantime.
Routine _SwitchBack(int32_t avatarId, List<int32_t> crew) {
    co_await VtRequest::_CharChange(avatarId);
    if (VtUIWindowVoyageMain* ship = VtUIMode::WindowVoyageMain().IfShown()) ship->UpdateInfo(&crew);
}

// Shows a hint above a button.
void ShowTip(Node* button, const std::string& text) {
    if (VtUIWindowTooltipString* tooltip = button ? VtUIMode::WindowTooltipString().Get() : nullptr)
        tooltip->ShowTooltip(text, *button, Pivot::Top, true, false);
}

}  // namespace

CDExpedition& VtUIWindowVoyageMain::Expedition() const { return *CDVoyage::Get(); }

VtUIWindowExpeditionMain::SeasonWords VtUIWindowVoyageMain::GetSeasonWords() const {
    const Row<DBC_VoySeasonInfo> season = DBC_VoySeasonInfo::GetData(CDVoyage::Get()->seasonId(), false);
    return season ? SeasonWords{season->GetName(), season->GetDesc(), season->GuideNpcId} : SeasonWords();
}

void VtUIWindowVoyageMain::OnShowBefore() {
    VtUIWindowExpeditionMain::OnShowBefore();
    UpdateInfo();  // already calls AskForSeason if the time for taking rewards is over
    if (!CDVoyage::Get()->isEndSeasonRewardTime()) AskForSeason();
}

void VtUIWindowVoyageMain::AskForSeason() {
    VtUIWindowExpeditionMain::AskForSeason();
    // The placeholder replaces an earlier badge while the request is under way. It stays if
    // SetRankingData finds no grade.
    ShowRank(VtString::Get(Ref_UIString::Dsc_No_Ranking), "", "icon_medal_hidden");
    VtTask::Request(VtRequest::_GetVoyEPointRank(false));
}

void VtUIWindowVoyageMain::OnShowAfter() {
    VtUIWindowExpeditionMain::OnShowAfter();
    if (CDAvatarPreset::Get()->AvatarDic().empty()) VtTask::Request(VtRequest::_GetAvatarList());
    if (VtObjectHandler* avatar = VtObjectHandler::UniqueRoomCharHandler.Get()) avatar->StopMove();
    // The offer reads fitting, so it must come before the reset below. The reset keeps a later
    // opening from using the same data again.
    if (WindowReturn::IsNow()) OfferToSwitchBack();
    fitting = {};
}

void VtUIWindowVoyageMain::OfferToSwitchBack() {
    const CDAvatarPreset::Avatar sailor = CDAvatarPreset::Get()->GetAvatar(fitting.sailorId),
                                 usual = CDAvatarPreset::Get()->GetAvatar(fitting.usualId);
    // There is only something to switch back if the player now uses the avatar that was dressed
    // and the former one is still known.
    if (!sailor || !sailor->IsUse || !usual) return;
    // The dressed avatar joins the remembered crew if there is room. A full crew stays as it was.
    List<int32_t> members = fitting.crew;
    if (!members.Contains(sailor->AvatarId) && members.size() < ExpeditionPoints::PetMaxCount)
        members.push_back(sailor->AvatarId);
    // Captures copies, because OnShowAfter clears fitting right after this method returns, while
    // the answer may come later.
    const auto switchBack = [id = usual->AvatarId, members] { VtTask::Request(_SwitchBack(id, members)); };
    VtString::MsgBoxOkCancel(VtString::Get(Ref_UIString::Dsc_Voyage_Switch_Back), OnOkYes(this, switchBack),
                             usual->AvatarName(), sailor->AvatarName());
}

void VtUIWindowVoyageMain::OnHideAfter() {
    VtUIWindowExpeditionMain::OnHideAfter();
    // The exchange clears the flag on each close, even if no sound follows. If the expedition
    // isn't running by then, the window closes silently, and a later close doesn't make up for it.
    if (!std::exchange(m_isPlaySfxOnClose, false) || !CDVoyage::Get()->isExploring()) return;
    if (VtUISoundManager* sounds = VtUISoundManager::Get()) sounds->PlaySound(eVtUISound::TreasureShip_Start);
}

void VtUIWindowVoyageMain::UpdateInfo(const List<int32_t>* members) {
    const CDVoyage& voyage = *CDVoyage::Get();
    // A running expedition overrides the caller's list. With neither, the crew stays as the player
    // left it.
    if (voyage.IsHaveExpedition()) members = &voyage.GetExpeditionMemberList();
    if (members) SetCrew({members->begin(), members->end()});
    ShowSeason();
    UpdateMyInfo();
    std::vector<CDAvatarPreset::Avatar> sailors = CDAvatarPreset::Get()->GetListSortById();
    // Read before the avatar in use is removed. If the only avatar is in use, nobody is there to
    // sail; if the list was empty from the start, that can't be said yet.
    const bool areKnown = !sailors.empty();  // the avatars may not be loaded yet
    std::erase_if(sailors, [](const CDAvatarPreset::Avatar& avatar) { return avatar->IsUse; });
    isNobodyThere = areKnown && sailors.empty();
    // The avatar that the player is using can't stay in the crew, nor can an avatar without clothes.
    const auto canSail = [&](int64_t id) {
        return std::ranges::count(sailors, id, &CDAvatar::AvatarId) > 0 && !ClothesOf(id).empty();
    };
    // A crew that is already under way isn't trimmed, even if the player now uses one of its
    // avatars. Otherwise, this must come before the points are worked out, because RateCrew counts
    // everyone in crew.
    if (!voyage.IsHaveExpedition()) std::erase_if(crew, std::not_fn(canSail));
    UpdateExpeditionState();
    FillList<VtUILayoutVoyExplorePetSlot::SlotData>(m_exploreScrollView.Get(), true, sailors);
    CalculateExplorePoint();
}

void VtUIWindowVoyageMain::UpdateExpeditionState() {
    VtUIWindowExpeditionMain::UpdateExpeditionState();
    const CDVoyage& voyage = *CDVoyage::Get();
    using enum DisplayStateRewardType;
    VtUtil::SetActive(m_countNotice.Get(), voyage.isAbleTake(Count_Reward));
    VtUtil::SetActive(m_pioneerNotice.Get(), voyage.isAbleTake(Develop_Reward));
    VtUtil::SetActive(m_rankNotice.Get(), voyage.isAbleTake(Ranking_Reward));
    const bool isOver = voyage.isEndSeasonRewardTime();
    if (m_btnTrialReward_On) m_btnTrialReward_On->SetUsable(!isOver);
    if (m_btnRankCheck_On) m_btnRankCheck_On->SetUsable(!isOver);
    // Unlike the two buttons above, this one also needs a reward that can be taken now.
    if (m_btnPioneerReward_On) m_btnPioneerReward_On->SetUsable(!isOver && voyage.isAbleTake(Develop_Reward));
}

void VtUIWindowVoyageMain::SetRankingData(int32_t, int64_t myRank, int64_t total) {
    const Row<DBC_VoyGradeDesc> grade = CDVoyage::GetVoyGradeDesc(myRank, total);
    if (!grade) return;
    // A grade with a CriteriaType other than 0 shows its description. With 0, the exact rank goes
    // into the text, such as 3 for the third player. The total only serves to find the grade.
    ShowRank(grade->GetName(),
             grade->CriteriaType != 0 ? std::string(grade->GetDesc())
                                      : VtString::GetWithFormat(VtString::Get(Ref_UIString::Title_Rank), myRank),
             grade->IconId);
}

// Shows the player's badge: its icon and its name, with the player's rank below. Without a rank, the name is centred.
void VtUIWindowVoyageMain::ShowRank(const std::string& name, const std::string& place, const std::string& icon) {
    VtUtil::SetLabelText(m_rankingMyName.Get(), name);
    VtUtil::SetLabelText(m_rankingText.Get(), place);
    if (m_rankingIcon) m_rankingIcon->SetSpriteName(icon);
    if (!m_rankingMyName || !m_rankingText) return;
    const glm::vec3 second = m_rankingText->GetNode().GetLocalPosition();
    // The name mirrors the rank label across the parent's origin: with the rank at y = -14, the
    // name goes to y = 14. Without a rank, it sits at 0. Both share the same x.
    m_rankingMyName->GetNode().SetLocalPosition({second.x, place.empty() ? 0 : -second.y, 0});
}

VtUIWindowExpeditionMain::Rating VtUIWindowVoyageMain::RateCrew() const {
    std::vector<int32_t> points;
    // The points follow the order of crew, so the captain's index in the rating also fits crew. An
    // empty crew has no element to read and gets captain 0.
    for (const int64_t avatarId : crew) points.push_back(PointsOf(avatarId));
    const ExpeditionPoints::Crew rated = ExpeditionPoints::RateCrew(points);
    return {crew.empty() ? 0 : crew[rated.captain], rated.total};
}

void VtUIWindowVoyageMain::UpdateMarks() {
    const CDVoyage& voyage = *CDVoyage::Get();
    // During an expedition, the captain comes from the voyage data. Before that, the current crew
    // is rated, so the mark can move to another avatar whenever the crew changes. It is set before
    // the slots refresh their marks.
    captainAvatarId = voyage.IsHaveExpedition() ? voyage.expectLeader() : int32_t(RateCrew().captain);
    if (!m_exploreScrollView) return;
    for (auto* slot : m_exploreScrollView->FindDrawItems<VtUILayoutVoyExplorePetSlot>(true, false)) slot->UpdateMarks();
}

void VtUIWindowVoyageMain::OnTapped(VtUILayoutDrawItem& cell) {
    const auto* data = cell.GetDrawData<VtUILayoutVoyExplorePetSlot::SlotData>();
    if (!data) return;
    if (VtUIWindowVoyageTooltip* tooltip = VtUIMode::WindowVoyageTooltip())
        tooltip->ShowTooltipInfo(data->avatar, cell.GetNode());
    // The tap changes the crew even if no tooltip window is available.
    ToggleMember(data->avatar->AvatarId);
}

bool VtUIWindowVoyageMain::CanJoin(int64_t avatarId) const {
    // The same clothes rule by which UpdateInfo trims the crew, but here the player is told why.
    if (!ClothesOf(avatarId).empty()) return true;
    VtString::MsgBox(Ref_MessageBox::Check_Voyage_Party);
    return false;
}

Ref_MessageBox VtUIWindowVoyageMain::FullCrewMessage() const { return Ref_MessageBox::Voyage_Char_Max; }

// An incomplete crew or one worth 0 points only gets a message, and onReady isn't called. One
// member in clothes for the season is enough to go on at once. With none, onReady waits until the
// player agrees.
void VtUIWindowVoyageMain::CheckCrew(Callback<> onReady) {
    if (!IsCrewComplete()) {
        VtString::MsgBox(Ref_MessageBox::Voyage_Char_Start);
    } else if (RateCrew().points == 0) {
        VtString::MsgBox(Ref_MessageBox::Check_Voyage_Party);
    } else if (std::ranges::any_of(crew, IsDressedForSeason)) {
        onReady();
    } else {
        VtString::MsgBox(Ref_MessageBox::Voyage_No_BuffChar_Ask, OnOkYes(this, onReady));
    }
}

void VtUIWindowVoyageMain::SendExpedition() {
    // Rating the crew again makes sure that the captain sent belongs to the crew as it is now. A
    // crew without points isn't sent.
    const Rating rating = RateCrew();
    if (rating.points <= 0) return;
    List<int32_t> avatarIds;
    for (const int64_t avatarId : crew) avatarIds.push_back(int32_t(avatarId));
    // Only a note for OnHideAfter, which plays the sound if the expedition is running when the
    // window closes.
    m_isPlaySfxOnClose = true;
    VtTask::Request(VtRequest::_GoVoyExpedition(avatarIds, int32_t(rating.captain)));
}

void VtUIWindowVoyageMain::OnButton_Badge_View() {
    if (VtUIWindowVoyBadgeListPopup* window = VtUIMode::WindowVoyageBadgePopup()) window->OnShowWindow();
}

void VtUIWindowVoyageMain::OnButton_Avatars() {
    VtUIMode::Begin(eVtUIMode::Room_Dress, VtUIMode::useWindowTask);
    ShowWindow(VtUIMode::WindowAvatarPreset().Get());
}

void VtUIWindowVoyageMain::GoDress(const CDAvatar& sailor) {
    const CDUser* me = CDUser::Mine();
    VtUIWindowAvatarPreset* avatars = VtUIMode::WindowAvatarPreset();
    // Checked before anything changes, so that a missing user or window leaves both the mode and
    // fitting as they were.
    if (!me || !avatars) return;
    // The crew is copied as it stands before the mode changes, so that OfferToSwitchBack can
    // restore it later.
    fitting = {sailor.AvatarId, me->Avatar->AvatarId, List<int32_t>(crew.begin(), crew.end())};
    VtUIMode::Begin(eVtUIMode::Room_Dress, VtUIMode::useWindowTask);
    avatars->ShowForClothes(sailor.AvatarId);
}

void VtUIWindowVoyageMain::OnButton_PointTip_On() {
    ShowTip(m_btnPointTip_Expand.Get(), VtString::Get(Ref_UIString::Dsc_Voyage_PointTip));
}

void VtUIWindowVoyageMain::OnButton_BuffTip_On() {
    const Row<DBC_VoySeasonInfo> season = DBC_VoySeasonInfo::GetData(CDVoyage::Get()->seasonId(), false);
    if (!season) return;
    std::string names;
    // Items without a row are skipped. The line break goes in front of each name but the first, so
    // two names give two lines and no empty one. If no name is found, the tip says so instead.
    for (const int32_t itemId : season->SpecialClothesListArray)
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false))
            names += (names.empty() ? "" : "\n") + item->GetName();
    ShowTip(m_btnBuffInfo_Expand.Get(), names.empty() ? VtString::Get(Ref_UIString::Dsc_Voyage_NoBuff) : names);
}
