/*
 * Fills the window with the player's own profile in two steps. OnShowBefore first draws what
 * CDUser already holds and requests the profile again; ShowProfileWindow then stores the loaded
 * data in CDUser and redraws from there. Photos, texts and counts are read back from CDUser and
 * CDPopupProfile, so the data has to be stored before anything is drawn. Visitors take a path of
 * their own: they are requested when the player opens the list, and their pages go through the
 * list kept by the base class. The other buttons hand over to separate windows or send a request.
 */
#include "game/social/profile/VtUIWindowPopupProfile.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pictures/VtUIWindowPopupPhotoPreview.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/platform/social/VtUIWindowOrrinShare.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/VtUIWindowAchievement.h"
#include "game/social/profile/CDPopupProfile.h"
#include "game/social/profile/CDProfileGreeting.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUILayoutProfileVisitSlot.h"
#include "game/social/profile/VtUIWindowPopupEdit.h"
#include "game/social/profile/VtUIWindowPopupEditMessage.h"
#include "game/social/profile/VtUIWindowPopupFriendProfile.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPopupProfile, VtUIWindowProfileBase, FIELD(m_NameWidget))
HANDLERS(VtUIWindowPopupProfile, HANDLER(OnButton_ShowEditWindow), HANDLER(OnButton_ShowEditAchievementWindow),
         HANDLER(OnButton_SelectFirstSlot), HANDLER(OnButton_SelectSecondSlot), HANDLER(OnButton_SelectThirdSlot),
         HANDLER(OnButton_SelectFourthSlot), HANDLER(OnButton_SelectFifthSlot), HANDLER(OnButton_EditMessage),
         HANDLER(OnButton_GreetingMessage), HANDLER(OnButton_ShowVisitorList), HANDLER(OnButton_ShareOrrinBadge))

void VtUIWindowPopupProfile::_Get_MyProfile(bool IsShowWindow) {
    // If the window is already open, the request below refreshes it in place. With IsShowWindow
    // off, a hidden window stays hidden and just the data is requested.
    if (IsShowWindow && !IsShowState()) return ShowWindow();  // ShowWindow loads the profile, too
    VtTask::Request(VtRequest::_Profile_Update());
}

void VtUIWindowPopupProfile::ShowProfileWindow(const FriendInfo& info, int32_t todayVisitCount) {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    // Has to come before ShowFacts, which takes the photo addresses from me->Profile and not from
    // info.
    me->Profile->SetByDB(info.profile);
    me->Profile->SetSocialInfo(todayVisitCount, info.socialInfo);
    // Without a profile in the reply, the star tree and pet drawn by OnShowBefore stay, but the
    // facts below are still refreshed.
    if (const UserProfile* profile = info.profile.Get())
        ShowCompanions(profile->starTree, profile->equippedPetId, profile->equippedPetEvolutionStep);
    ShowFacts();
}

void VtUIWindowPopupProfile::ShowProfileWindow(const VtDBProfile& profile, const List<VtFriendInfo>& friends) {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    me->Profile->SetByDB(profile);
    ShowCompanions(profile.StarTreeID, profile.EquippedPetId, profile.EquippedPetEvolutionStep);
    ShowFacts();
    std::vector<PagedList::Row> rows;
    for (const VtFriendInfo& one : friends)
        rows.push_back({&VtUILayoutProfileVisitSlot::type,
                        std::make_shared<VtUILayoutProfileVisitSlot::FriendSlotData>(one), one.UserId});
    // Drops the rows of an earlier load first, so that this page becomes the start of the list. As
    // the friends come in a single page and are in the list from now on, OnButton_ShowVisitorList
    // finds rows and opens the strip without a request.
    visitors.Restart();
    visitors.AddPage(visitors.Expect(), std::move(rows), friends.size());
    visitors.Show(false);
}

// The common last step of both ShowProfileWindow functions. Expects me->Profile to be up to date.
void VtUIWindowPopupProfile::ShowFacts() {
    if (m_CharacterObjectHandler)
        m_CharacterObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::hi01, {}, ePlayType::AutoSetting, true);
    SetProfileUrl();
    CDPopupProfile::Get()->SetProfilePopup();
    // OnShowBefore makes the same popup and context calls but leaves this flag alone, because the
    // counts are current only after a profile has been loaded.
    if (const CDUser* me = CDUser::Mine()) me->Profile->SetHasCounts(true);
    SetContext(CDPopupProfile::Get());
    // Comes after SetContext, so that the name is aligned with the newly set data in place.
    ReAlignName();
    EventExecuteUpdateInfo();
}

void VtUIWindowPopupProfile::ReAlignName() {
    if (m_NameWidget) m_NameWidget->ReAlign();
}

void VtUIWindowPopupProfile::SetProfileUrl() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    std::array<Text, 5> photos;
    // Photo numbers start at 1 and the array at 0: photos[0] gets photo 1, and photos[4] gets
    // photo 5. The slot buttons count from 1 in the same way.
    for (size_t i = 0; i < photos.size(); ++i) photos[i] = me->Profile->GetProfileUrlByIdx(int32_t(i) + 1);
    ShowPhotos(photos);
}

void VtUIWindowPopupProfile::OnAwakeUI() {
    VtUIWindowProfileBase::OnAwakeUI();
    SetContext(CDPopupProfile::Get());
    // The list calls this function when it needs a page, for example after AskNext. The page that
    // comes back belongs in SetVisitFriendLayoutView of the base class.
    visitors.Connect(VisitFriendLayout.Get(), [](ListPage page) {
        VtTask::Request(VtRequest::_GetTavrinVisitHistory(page, VisitorPage), VtTask::ALLOW_SAME_NAME);
    });
}

void VtUIWindowPopupProfile::OnShowBefore() {
    VtUIWindowProfileBase::OnShowBefore();
    CDPopupProfile::Get()->SetIsShowOrrinShareBadge(false);
    // Another player's profile may still be open. It is closed here so that the two profile
    // windows don't show at once.
    CloseWindow(VtUIMode::WindowFriendProfile().IfShown());
    // An empty list makes OnButton_ShowVisitorList load the visitors again instead of opening old
    // rows. The strip itself is closed in the next step.
    visitors.Restart();
    if (m_VisitSubStateHandler) m_VisitSubStateHandler->OnSettingSubState();
    if (m_CharacterObjectHandler) m_CharacterObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::stand01);
    if (const CDUser* me = CDUser::Mine()) {  // until the server replies, shows the last known star tree and pet
        const std::shared_ptr<CDPet> pet = me->PetHouse->GetEquipPet();
        ShowCompanions(me->Profile->StarTreeID, pet ? pet->PetId : 0, pet ? pet->PetEvolutionStep() : 0);
    }
    SetProfileUrl();
    CDPopupProfile::Get()->SetProfilePopup();
    SetContext(CDPopupProfile::Get());
    // Passes false because the window is already being shown, so this just sends the request and
    // doesn't go through ShowWindow again.
    _Get_MyProfile(false);
}

// The reply can arrive before or after the opening action ends. So the name is aligned both here
// and in ShowFacts.
void VtUIWindowPopupProfile::OnShowActionFinish() {
    VtUIWindowProfileBase::OnShowActionFinish();
    ReAlignName();
}

void VtUIWindowPopupProfile::OnButton_ShowEditWindow() {
    if (VtUIWindowPopupEdit* editor = VtUIMode::WindowProfileEdit()) editor->ShowProfileEditWindow();
}

void VtUIWindowPopupProfile::OnButton_ShowEditAchievementWindow() {
    // The tab is chosen before either branch below, so the achievements window is on the right tab
    // whether it is uncovered or newly opened.
    if (VtUIWindowAchievement* window = VtUIMode::WindowAchievementMain()) window->ShowTitleNamesTab();
    if (VtUIMode::Current() == eVtUIMode::Achievement) return CloseWindow();  // uncovers the achievements window
    VtUIMode::Begin(eVtUIMode::Achievement, VtUIMode::useWindowTask);
}

// idx is the photo's number from 1 to 5, as in SetProfileUrl.
void VtUIWindowPopupProfile::SelectSlot(int32_t idx) {
    if (VtUIWindowPopupPhotoPreview* preview = VtUIMode::WindowPhotoPreview()) preview->ShowSlot(idx);
}

void VtUIWindowPopupProfile::OnButton_EditMessage() {
    if (VtUIWindowPopupEditMessage* popup = VtUIMode::WindowProfileEditMessage()) popup->ShowPopupEditTodayMessage();
}

void VtUIWindowPopupProfile::OnButton_GreetingMessage() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // A player who has set no greeting yet gets a random one; otherwise, the existing one is
    // fetched.
    VtTask::Request(me->Greeting->isSetGreeting() ? VtRequest::_Greeting_GetMessage()
                                                  : VtRequest::_Greeting_SetRandomMessage());
}

void VtUIWindowPopupProfile::OnButton_ShareOrrinBadge() {
    if (VtUIWindowOrrinShare* window = VtUIMode::WindowOrrinShare()) window->ShowTitlePostBadge();
}

// Visitors

// Opens the list of visitors once its first page is loaded. In the developer mode, that page comes with the profile.
void VtUIWindowPopupProfile::OnButton_ShowVisitorList() {
    if (!visitors.GetRows().empty()) return OpenVisitors();
    const CDUser* me = CDUser::Mine();
    // With no visits today there is nothing to load, so the button does nothing.
    if (me && me->Profile->TodayVisited() > 0) VtTask::StartRoutine(OrrinFriendsWaitProcess(this));
}

// Waits until the player's messenger friends are known, and then loads the visitors. Visitors who are messenger friends
// get a mark.
Routine VtUIWindowPopupProfile::OrrinFriendsWaitProcess(Ref<VtUIWindowPopupProfile> popup) {
    // The window can be closed or destroyed during this wait. That is why the routine is static
    // and holds a Ref, which is checked again afterwards.
    co_await VtOrrinFriendInfo::WaitForResponse();
    // AskNext runs the function connected in OnAwakeUI. The strip opens later, when
    // SetVisitFriendLayoutView receives the first page.
    if (popup && popup->IsShowWindow()) popup->visitors.AskNext();
}
