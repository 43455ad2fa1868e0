// The base class of VtUIWindowGuestBookWrite, for writing in the player's own guest book, and of
// VtUIWindowGuestBookFriendWrite, for writing in other guest books.
#pragma once

#include "generated/net/timeline.h"
#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIWindow.h"

class Button;
class Toggle;
class VtUIWindowGuestBookMain;
enum class Ref_MessageBox : int32_t;

enum class GuestBookEditType : int32_t { NONE = 0, WRITE = 1, COMMENT = 2, MODIFY = 3, MODIFY_COMMENT = 4 };

class VtUIWindowGuestBookWriteBase : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuestBookWriteBase)

public:
    void OnShowBefore() override;

    void OnChangeInput();
    // Closes the window. If typed words would be lost, asks first.
    void OnClose();
    // Tells the player that the kind of an entry (open, secret or notice) can't be changed later.
    void OnClickToggle();

    // Called when the server has changed an entry, or refused to.
    void OnModifyGuestbookComplete(int32_t errCode, const Box<GuestBook>& entry);

    GuestBookEditType EditType() const { return editType; }

    // Set by the layout.
    Ref<UIInput> Input_Message;
    Ref<Button> Button_Send;
    Ref<Toggle> Toggle_Kind;  // in the player's own book, makes the entry a notice; in other books, makes it secret
    Ref<Node> Toggle_Locked;  // covers the toggle while the player can't change it

protected:
    struct Task {
        GuestBookEditType type = GuestBookEditType::NONE;
        // The id of the entry that the player is changing or answering. For a new entry in another player's book, the
        // host's id. Empty for a new entry in the player's own book.
        Text purpose = "";
        std::string words = "";
        bool hasToggle = false, isOn = false;
    };
    void Open(const Task& task, std::string title);
    const Text& Target() const { return target; }
    bool IsToggleOn() const;
    // Returns the text to send, or nullopt if the typed words can't be sent.
    std::optional<GuestBookJson> GetReady();
    // Tells the player whether the server has accepted the words, and closes the window in both cases.
    void Finish(bool isDone, const Box<GuestBook>& entry, Ref_MessageBox failure,
                void (VtUIWindowGuestBookMain::*show)(const GuestBook&));

private:
    TextDraft draft;
    GuestBookEditType editType = GuestBookEditType::NONE;
    Text target;
};
