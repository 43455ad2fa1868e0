#include "game/social/profile/VtUIWindowPopupProfile.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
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
#include "game/timeline/images/VtUIUrlImageLoader.h"
#include "game/timeline/images/VtUIWindowPopupPhotoPreview.h"
#include "game/timeline/images/VtUtilPicture.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowPopupProfile, VtUIWindow, FIELD(m_CharacterObjectHandler), FIELD(m_TreeObjectHandler),
         FIELD(m_PetObjectHandler), FIELD(m_TreeSprite), FIELD(m_MainUrlLoader), FIELD(m_MainUrlLoader2),
         FIELD(m_MainUrlLoader3), FIELD(m_MainUrlLoader4), FIELD(m_MainUrlLoader5), FIELD(m_UrlLoader),
         FIELD(m_UrlLoader2), FIELD(m_UrlLoader3), FIELD(m_UrlLoader4), FIELD(m_UrlLoader5), FIELD(m_NameWidget),
         FIELD(VisitFriendLayout), FIELD(m_VisitSubStateHandler), FIELD(m_OpenVisitorsHandler))
HANDLERS(VtUIWindowPopupProfile, HANDLER(OnButton_ShowEditWindow), HANDLER(OnButton_ShowEditAchievementWindow),
         HANDLER(OnButton_SelectFirstSlot), HANDLER(OnButton_SelectSecondSlot), HANDLER(OnButton_SelectThirdSlot),
         HANDLER(OnButton_SelectFourthSlot), HANDLER(OnButton_SelectFifthSlot), HANDLER(OnButton_EditMessage),
         HANDLER(OnButton_GreetingMessage), HANDLER(OnButton_ShowVisitorList), HANDLER(OnButton_ShareOrrinBadge))

namespace {

constexpr int32_t VisitorPage = 50;

}  // namespace

void VtUIWindowPopupProfile::_Get_MyProfile(bool IsShowWindow) {
    if (IsShowWindow && !IsShowState()) return ShowWindow();  // loads it, too
    VtTask::Request(VtRequest::_Profile_Update());
}

void VtUIWindowPopupProfile::ShowProfileWindow(const FriendInfo& info, int32_t todayVisitCount) {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    me->Profile->SetByDB(info.profile);
    me->Profile->SetSocialInfo(todayVisitCount, info.socialInfo);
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
    visitors.Restart();
    visitors.AddPage(visitors.Expect(), std::move(rows), friends.size());
    visitors.Show(false);
}

void VtUIWindowPopupProfile::ShowCompanions(int32_t starTree, int32_t petId, int32_t petEvolutionStep) {
    const Row<DBC_ItemData> tree = DBC_ItemData::GetData(starTree, false);
    VtUtil::SetActive(m_TreeSprite.Get(), tree != nullptr);
    VtUtil::SetKit2dSprite(m_TreeObjectHandler.Get(), tree, m_TreeSprite.Get());
    if (!m_PetObjectHandler) return;
    m_PetObjectHandler->DespawnObject();  // the one before, if there is none now
    m_PetObjectHandler->SpawnPetObjectInUI(petId, petEvolutionStep, eWidgetRectKind::Large);
}

void VtUIWindowPopupProfile::ShowFacts() {
    if (m_CharacterObjectHandler)
        m_CharacterObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::hi01, {}, ePlayType::AutoSetting, true);
    SetProfileUrl();
    CDPopupProfile::Get()->SetProfilePopup();
    SetContext(CDPopupProfile::Get());
    ReAlignName();
    EventExecuteUpdateInfo();
}

void VtUIWindowPopupProfile::ReAlignName() {
    if (m_NameWidget) m_NameWidget->ReAlign();
}

// Also the empty ones: a photo that was deleted must not stay.
void VtUIWindowPopupProfile::SetProfileUrl() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    const std::array large = {m_MainUrlLoader, m_MainUrlLoader2, m_MainUrlLoader3, m_MainUrlLoader4, m_MainUrlLoader5};
    const std::array small = {m_UrlLoader, m_UrlLoader2, m_UrlLoader3, m_UrlLoader4, m_UrlLoader5};
    for (size_t i = 0; i < small.size(); ++i) {
        const Text photo = me->Profile->GetProfileUrlByIdx(int32_t(i) + 1);
        VtUtil::SetProfileImage(photo, large[i].Get(), nullptr, false, true, {}, true);
        VtUtil::SetProfileImage(photo, small[i].Get(), nullptr, true, true, {}, true);
    }
}

void VtUIWindowPopupProfile::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDPopupProfile::Get());
    visitors.Connect(VisitFriendLayout.Get(), [](ListPage page) {
        VtTask::Request(VtRequest::_GetTavrinVisitHistory(page, VisitorPage), true);
    });
}

void VtUIWindowPopupProfile::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    CDPopupProfile::Get()->SetIsShowOrrinShareBadge(false);
    CloseWindow(VtUIMode::WindowFriendProfile().IfShown());
    visitors.Restart();
    if (m_VisitSubStateHandler) m_VisitSubStateHandler->OnSettingSubState();
    if (m_CharacterObjectHandler) m_CharacterObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::stand01);
    if (const CDUser* me = CDUser::Mine())  // what is known already, until the server has answered
        ShowCompanions(me->Profile->StarTreeID, me->Profile->EquippedPetId, me->Profile->EquippedPetEvolutionStep);
    SetProfileUrl();
    CDPopupProfile::Get()->SetProfilePopup();
    SetContext(CDPopupProfile::Get());
    _Get_MyProfile(false);
}

void VtUIWindowPopupProfile::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    ReAlignName();
}

void VtUIWindowPopupProfile::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    for (const auto& loader : {m_MainUrlLoader, m_MainUrlLoader2, m_MainUrlLoader3, m_MainUrlLoader4, m_MainUrlLoader5,
                               m_UrlLoader, m_UrlLoader2, m_UrlLoader3, m_UrlLoader4, m_UrlLoader5})
        if (loader) loader->ReleaseLoadedTexture();
}

void VtUIWindowPopupProfile::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    visitors.Restart();
}

void VtUIWindowPopupProfile::OnButton_ShowEditWindow() {
    if (VtUIWindowPopupEdit* editor = VtUIMode::WindowProfileEdit()) editor->ShowProfileEditWindow();
}

void VtUIWindowPopupProfile::OnButton_ShowEditAchievementWindow() {
    if (VtUIWindowAchievement* window = VtUIMode::WindowAchievementMain()) window->ShowTitleNamesTab();
    VtUIMode::Begin(eVtUIMode::Achievement, VtUIMode::useWindowTask);
}

void VtUIWindowPopupProfile::SelectSlot(int32_t idx) {
    if (VtUIWindowPopupPhotoPreview* preview = VtUIMode::WindowPhotoPreview()) preview->ShowSlot(idx);
}

void VtUIWindowPopupProfile::OnButton_EditMessage() {
    if (VtUIWindowPopupEditMessage* popup = VtUIMode::WindowProfileEditMessage()) popup->ShowPopupEditTodayMessage();
}

void VtUIWindowPopupProfile::OnButton_GreetingMessage() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    VtTask::Request(me->Greeting->isSetGreeting() ? VtRequest::_Greeting_GetMessage()
                                                  : VtRequest::_Greeting_SetRandomMessage());
}

void VtUIWindowPopupProfile::OnButton_ShareOrrinBadge() {
    if (VtUIWindowOrrinShare* window = VtUIMode::WindowOrrinShare()) window->ShowTitlePostBadge();
}

// Visitors

// The strip opens with its first page.
void VtUIWindowPopupProfile::OnButton_ShowVisitorList() {
    const CDUser* me = CDUser::Mine();
    if (me && visitors.GetRows().empty() && me->Profile->TodayVisited() > 0)
        VtTask::StartRoutine(OrrinFriendsWaitProcess(this));
}

// The rows mark messenger friends.
Routine VtUIWindowPopupProfile::OrrinFriendsWaitProcess(Ref<VtUIWindowPopupProfile> popup) {
    co_await VtOrrinFriendInfo::WaitForResponse();
    if (popup && popup->IsShowWindow()) popup->visitors.AskNext();
}

void VtUIWindowPopupProfile::SetVisitFriendLayoutView(const ListPage& page, List<UserVisitHistoryEx> historys) {
    std::vector<PagedList::Row> rows = VtUILayoutProfileVisitSlot::MakeRows(historys);
    const bool isFirstPage = page.Offset() == 0;
    if (!visitors.AddPage(page, std::move(rows), historys.size()) || !isFirstPage) return;
    if (m_OpenVisitorsHandler) m_OpenVisitorsHandler->OnSettingSubState();
    visitors.Show(false);
}
