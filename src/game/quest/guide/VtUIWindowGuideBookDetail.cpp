/*
 * Shows one page at a time, which SetData finds by its book id in the main window's lists. The
 * page's NpcId decides the layout: 0 means a collection, anything else a villager. The previous
 * and next buttons and the refresh of a collection go through SetData too, while a claimed reward
 * redraws only the reward list. The open page is held in current from SetData until the window is
 * hidden, and most other methods depend on it.
 */
#include "game/quest/guide/VtUIWindowGuideBookDetail.h"

#include "core/state/VtNetworkState.h"
#include "core/text/VtUtilText.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/guide/VtUIBookPeriod.h"
#include "game/quest/guide/VtUILayoutBookPageSlots.h"
#include "game/quest/guide/VtUIWindowGuideBookMain.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/data/DBC_BookData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/CenterRow.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowGuideBookDetail, VtUIWindow, FIELD(NpcPage), FIELD(CollectionPage), FIELD(NameLabel),
         FIELD(DescLabel), FIELD(PageLabel), FIELD(Period), FIELD(RewardGroup), FIELD(RewardScrollView),
         FIELD(m_NPCHandler), FIELD(LikeGroup), FIELD(VisitButton), FIELD(LevelLabel), FIELD(TitleLabel),
         FIELD(LikeLabel), FIELD(LikeBar), FIELD(ItemIcon), FIELD(CompleteIcon), FIELD(CollectionGauge),
         FIELD(CollectionLabel), FIELD(ItemScrollView))
HANDLERS(VtUIWindowGuideBookDetail, HANDLER(OnClick_Prev), HANDLER(OnClick_Next), HANDLER(OnClick_VisitNPC))

using namespace VtUtil;

// Looks through both full lists, so a page is found even if the main list's filter hides it.
// Returns null if the main window is missing or has no such page, and SetData then leaves
// everything as it is.
static std::shared_ptr<CDGuideBookData> FindPage(int32_t bookId) {
    const VtUIWindowGuideBookMain* book = VtUIMode::WindowGuideBookMain();
    if (!book) return nullptr;
    for (const GuideBookPages* pages : {&book->NpcPages(), &book->CollectionPages()})
        for (const auto& page : *pages)
            if (page->BookId == bookId) return page;
    return nullptr;
}

void VtUIWindowGuideBookDetail::SetData(int32_t bookId) {
    const std::shared_ptr<CDGuideBookData> page = FindPage(bookId);
    if (!page) return;
    // This must be worked out before current is replaced. It lets a refresh of the same collection
    // keep its scroll position, while a different page starts afresh.
    const bool isSame = current && current->BookId == bookId;
    // Sharing ownership keeps the page alive even if the main window rebuilds its lists. ListPages
    // reads current, so it must be set before that call.
    current = page;
    if (!IsShowState()) ShowWindow();
    SetActive(NpcPage.Get(), page->NpcId != 0);
    SetActive(CollectionPage.Get(), page->NpcId == 0);
    Period->SetEnd(page->endDate);
    const GuideBookPages& pages = ListPages();
    // The search compares pointers, which works because FindPage took the page from these lists.
    // The index starts at 0, so the third of 12 pages shows "3/12". Villagers not yet met are
    // counted here, although Turn skips them.
    const auto place = std::ranges::find(pages, page) - pages.begin();
    SetLabelText(PageLabel.Get(), Format("{0}/{1}", int(place) + 1, int(pages.size())));
    if (page->NpcId != 0)
        ShowNpc(*page);
    else
        ShowCollection(*page, isSame);
    UpdateRewards();
}

void VtUIWindowGuideBookDetail::ShowNpc(const CDGuideBookData& page) {
    const Row<DBC_NpcData> npc = DBC_NpcData::GetData(page.NpcId, true);
    if (!npc) return;
    // SpawnObject takes no arguments, so the villager and the starting animation are set on the
    // handler first.
    m_NPCHandler->DisplayNpcID = page.NpcId;
    m_NPCHandler->SettingStartAnimInfo("stand01");
    m_NPCHandler->SpawnObject();
    SetLabelText(NameLabel.Get(), npc->GetNpcName());
    SetLabelText(DescLabel.Get(), npc->GetNpcDesc());
    SetActive(LikeGroup.Get(), npc->IsGFTable);
    // From the highest experience on, there is no next level to count towards, so the label says
    // "MAX" and the bar is full.
    const bool isMaximum = page.currentExp >= VtNetGameData::Get().GF_MAX_EXP();
    SetLabelText(LevelLabel.Get(), std::to_string(page.GF_Level));
    SetLabelText(TitleLabel.Get(), CDGFInfo::GetNickName(page.currentExp));
    SetLabelText(LikeLabel.Get(), isMaximum ? "MAX" : Format("{0:N0}/{1:N0}", page.currentExp, page.targetExp));
    LikeBar->SetValue(isMaximum ? 1 : page.GetGFProgress());
    // The button needs both a villager whose row allows visits and the friend data's consent for
    // that villager's player id.
    SetActive(VisitButton.Get(), npc->VisitRoom && CDFriend::Get()->IsVisitableNPC(npc->NpcPlayerId));
}

void VtUIWindowGuideBookDetail::ShowCollection(const CDGuideBookData& page, bool keepPosition) {
    const Row<DBC_BookData> row = page.BookData();
    SetLabelText(NameLabel.Get(), row->GetCollectionName());
    SetLabelText(DescLabel.Get(), row->GetCollectionDesc());
    ItemIcon->SetItem(row->CollectionItemId, nullptr);
    SetActive(CompleteIcon.Get(), page.isComplete());
    SetLabelText(CollectionLabel.Get(), Format("{0}/{1}", page.ProgressValue, page.TargetValue()));
    // 3 of 4 items fill the gauge to 0.75. With a target of 0 it is full, and nothing is divided
    // by zero.
    CollectionGauge->SetValue(page.TargetValue() > 0 ? float(page.ProgressValue) / float(page.TargetValue()) : 1);
    FillList<VtUILayoutGuideBookCollectionItemSlot::ItemSlotData>(ItemScrollView.Get(), keepPosition,
                                                                  page.CollectionIds);
}

// Lists the page's achievements. Leaves out those whose period hasn't begun or is over, unless the player has reached
// them.
void VtUIWindowGuideBookDetail::UpdateRewards() {
    const CDUser* me = CDUser::Mine();
    const Row<DBC_BookData> row = current->BookData();
    if (!me || !row) return;
    // The achievements' limits are compared with this value, so it uses the server's time in Unix
    // milliseconds and not the device's clock.
    const int64_t now = VtNetworkState::CalculateServerUtcNow().ToUnixMilliseconds();
    std::vector<CDAchievement::Info> rewards;
    for (const int32_t id : row->AchieveIdsArray) {
        const CDAchievement::Info info = me->Achievement->GetAchievementInfo(id);
        // A start below 1 means that there is no period. Otherwise both ends count as open: from
        // 100 to 200, a time of 200 is still inside and 201 is not.
        const bool isOpen =
            info && (info->mStartLimitTime < 1 || (info->mStartLimitTime <= now && now <= info->mEndLimitTime));
        if (info && (isOpen || info->IsEnableComplete || info->RewardComplete)) rewards.push_back(info);
    }
    SetActive(RewardGroup.Get(), !rewards.empty());
    FillList<VtUILayoutBookNPCRewardSlot::ItemSlotData>(RewardScrollView.Get(), false, rewards);
    if (RewardScrollView) CenterRow(*RewardScrollView);
}

// The main window calls this after rebuilding its collection pages. Going through SetData with the
// same id swaps current for the new page object and keeps the list's position.
void VtUIWindowGuideBookDetail::RefreshCollection() {
    if (current && current->NpcId == 0) SetData(current->BookId);
}

// Achievements of other pages are ignored, and so is a call while no page is open.
void VtUIWindowGuideBookDetail::RefreshRewardView(int32_t achieveId) {
    const Row<DBC_BookData> row = current ? current->BookData() : nullptr;
    if (row && row->AchieveIdsArray.Contains(achieveId)) UpdateRewards();
}

// Needs an open page and an existing main window, because it uses both directly.
const GuideBookPages& VtUIWindowGuideBookDetail::ListPages() const {
    const VtUIWindowGuideBookMain& book = *VtUIMode::WindowGuideBookMain();
    return current->NpcId == 0 ? book.CollectionPages() : book.NpcPages();
}

void VtUIWindowGuideBookDetail::Turn(int step) {
    // This is a copy, so removing pages here doesn't change the main window's list.
    GuideBookPages pages = ListPages();
    // Villagers the player hasn't met are skipped, since their cells don't open this window
    // either.
    std::erase_if(pages, [](const auto& page) { return page->NpcId != 0 && !page->hasNPC; });
    // Compares ids and not pointers, because the main window may have rebuilt its list while
    // current still holds the earlier object.
    const auto isCurrent = [this](const auto& page) { return page->BookId == current->BookId; };
    // Adding count before the remainder lets the pages wrap around. With 5 pages, stepping back
    // from index 0 gives (0 - 1 + 5) % 5 = 4, and stepping on from 4 gives 0. The test for count
    // prevents a remainder by zero.
    const auto place = std::ranges::find_if(pages, isCurrent) - pages.begin(), count = std::ssize(pages);
    if (count > 0) SetData(pages[size_t((place + step + count) % count)]->BookId);
}

void VtUIWindowGuideBookDetail::OnClick_VisitNPC() {
    const Row<DBC_NpcData> npc = DBC_NpcData::GetData(current->NpcId, true);
    if (!npc) return;
    // The player id is copied into the callback, because the answer can come after this method has
    // returned.
    const auto visit = [playerId = npc->NpcPlayerId] { VtRequest::UserVisit(playerId); };
    VtString::MsgBox(Ref_MessageBox::Npc_Field_Visit_Ask, OnOkYes(visit), npc->GetNpcName());
}

// If the player comes back from getting one of the page's items, this shows the same page again.
void VtUIWindowGuideBookDetail::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (WindowReturn::IsNow()) SetData(lastBookId);
}

void VtUIWindowGuideBookDetail::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // The id must be saved before current is cleared below, as OnShowAfter needs it to bring the
    // page back.
    if (current) lastBookId = current->BookId;
    m_NPCHandler->DespawnObject(false);
    ItemIcon->EmptySlot();
    for (VtUILayoutScrollView* list : {ItemScrollView.Get(), RewardScrollView.Get()}) list->ClearLayout();
    // With no current page, the next SetData treats even the same collection as new, so its list
    // doesn't keep the old position.
    current = nullptr;
}
