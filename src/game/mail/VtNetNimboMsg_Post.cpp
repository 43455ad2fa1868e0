#include "game/mail/VtNetNimboMsg_Post.h"

#include "core/state/VtGameReset.h"
#include "core/tasks/VtTask.h"
#include "engine/scene/Clock.h"
#include "game/mail/CDPostBox.h"
#include "game/mail/VtUIWindowPostBox.h"
#include "game/platform/PlatformAnswer.h"
#include "generated/enums/eVtLock.h"
#include "net/PacketWait.h"
#include "ui/window/VtUIMode.h"

namespace {

RoutineHandle loading, unreadChecks[2];
// Answers for the previous player must not reach the next one.
const VtGameReset forget(VtGameReset::Player, [] {
    loading.Stop();
    for (RoutineHandle& check : unreadChecks) check.Stop();
});

// Waits until the answer has come, or the time is up.
template <class T>
Routine Await(PlatformAnswer<T> answer) {
    const double end = Clock::UnscaledTime() + VtNetNimboMsg_Post::WaitTime;
    while (!answer && Clock::UnscaledTime() <= end) co_await NextFrame();
}

PlatformAnswer<PzMessagePage> AskForPage(const std::string& boxId, int64_t pageKey) {
    PlatformAnswer<PzMessagePage> answer;
    Services::Get().messageBox->LoadMessages(boxId, PzMessageState::Unread | PzMessageState::Read, pageKey,
                                             VtNetNimboMsg_Post::PageSize, answer);
    return answer;
}

// Checks one of the platform's two mailboxes. Both are checked at the same time, so neither check may clear IsNewPost
// or set IsEmpyt: the other check may have found mail.
Routine PostUnreadMessage(std::string boxId, std::shared_ptr<CDPostBox> postBox) {
    if (!postBox->IsNewPost()) {
        PlatformAnswer<int32_t> unread;
        Services::Get().messageBox->LoadUnreadMessageCount(boxId, unread);
        co_await Await(unread);
        if (unread && unread->isSuccess && unread.Value() > 0) postBox->SetNewPostState(true);
    }
    const PlatformAnswer<PzMessagePage> page = AskForPage(boxId, PzMessage::PageKeyInit);
    co_await Await(page);
    if (page && page->isSuccess && !page.Value().messages.empty()) postBox->SetPostBoxStateClose(false);
}

Routine PostLoadMessages() {
    PacketWait wait(eVtLock::PostLoadMessages);
    bool isComplete = false;  // whether all pages of the mailbox have been loaded
    for (const char* boxId : {VtNetNimboMsg_Post::AdminMessageBoxId, VtNetNimboMsg_Post::SystemMessageBoxId}) {
        isComplete = false;
        for (int64_t pageKey = PzMessage::PageKeyInit; !isComplete;) {
            const PlatformAnswer<PzMessagePage> page = AskForPage(boxId, pageKey);
            co_await Await(page);
            if (!page || !page->isSuccess) break;
            if (VtUIWindowPostBox* window = VtUIMode::WindowPostBox()) window->AddMessage(page.Value().messages);
            const int64_t next = page.Value().nextPageKey;
            isComplete = next == PzMessage::PageKeyEnd || next == pageKey;  // also stop if the page key stays the same
            pageKey = next;
        }
    }
    VtUIWindowPostBox* window = VtUIMode::WindowPostBox();
    if (!window) co_return;
    // LoadMessageComplate deletes system mails above the limit, so call it only if the whole system mailbox has been
    // loaded.
    if (isComplete)
        window->LoadMessageComplate(VtNetNimboMsg_Post::SystemMessageBoxId);
    else
        window->UpdataPostlistInfo();
}

Routine Delete(List<PzMessage> messages) {
    PacketWait wait(eVtLock::PostDelete);
    PlatformAnswer<> answer;
    Services::Get().messageBox->DeleteMessages(messages, answer);
    co_await Await(answer);
}

}  // namespace

void VtNetNimboMsg_Post::LoadUnreadMessage() {
    const std::shared_ptr<CDPostBox>& postBox = CDPostBox::Mine();
    postBox->SetNewPostState(false);
    postBox->SetPostBoxStateClose(true);
    unreadChecks[0] = VtTask::StartRoutine(PostUnreadMessage(AdminMessageBoxId, postBox));
    unreadChecks[1] = VtTask::StartRoutine(PostUnreadMessage(SystemMessageBoxId, postBox));
}

void VtNetNimboMsg_Post::LoadUnreadMessageCount(const std::string& messageBoxId) {
    std::weak_ptr<CDPostBox> postBox = CDPostBox::Mine();
    Services::Get().messageBox->LoadUnreadMessageCount(messageBoxId, [postBox](const PzResult& result, int32_t count) {
        if (auto box = postBox.lock(); box && result.isSuccess && count > 0) box->SetNewPostState(true);
    });
}

void VtNetNimboMsg_Post::LoadMessages() {
    loading.Stop();
    loading = VtTask::StartRoutine(PostLoadMessages());
}

void VtNetNimboMsg_Post::ReadMessages(const List<PzMessage>& messages) {
    std::weak_ptr<CDPostBox> postBox = CDPostBox::Mine();
    Services::Get().messageBox->MarkAsReadMessages(messages, [postBox](const PzResult& result) {
        if (auto box = postBox.lock(); box && result.isSuccess) box->SetNewPostState(false);
    });
}

void VtNetNimboMsg_Post::PostDelete(const List<PzMessage>& messages) { VtTask::StartRoutine(Delete(messages)); }
