// A dialog with a message and buttons. Call VtString::MsgBox to open one. The player's answer calls the callback, and
// then closes the box.
#pragma once

#include "data/text/VtString.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/window/VtUIWindow.h"

class Button;
class Label;
class Template;
class VtUIBackButtonHandler;
class VtUIGlobalCommon;

// The content of a message box. Buttons without a caption get the default caption.
struct VtMessageBoxText {
    Ref_MessageBox id = Ref_MessageBox::Max;  // Max if the text isn't from the table MessageBox
    Ref_FreeBundleString freeBundleId = Ref_FreeBundleString::Max;
    Type_MessageBoxKind kind{};
    std::string text, addString;
    std::string okYes, no, cancel;
    bool ignoreBackButton = false;  // the back key doesn't close the box
};

class VtUIMessageBox final : public VtUIWindow {
    CLASS_TYPE(VtUIMessageBox)

public:
    using ReceiveFun = MessageBoxes::ReceiveFun;

    VtUIMessageBox() { ApplyShowHideBatchProcessing = false; }

    // Whether boxes of this kind have buttons.
    static bool HasButtons(Type_MessageBoxKind kind);
    // The values fill the text's placeholders. Returns false and shows nothing if boxes of this kind have no buttons.
    bool Show(const VtMessageBoxText& shown, const ReceiveFun& receive, MessageBoxes::Values values = {});
    // Shows the question again after the box's node was deactivated. `receive` gets the answer.
    void Show(const ReceiveFun& receive);

    void OnButtonOk();
    void OnButtonNo();
    void OnButtonCancel();
    // Closes the box without an answer.
    void CloseMsgBox() { CloseWindow(); }
    // Closes the box as soon as the condition fails, for instance when the question no longer applies.
    void KeepWhile(std::function<bool()> condition) { isMeant = std::move(condition); }
    // Puts a picture above the text, such as an ornament for a success. The picture is removed with the box.
    void Crown(const Template& source);
    // Handles the back key. Returns whether it was consumed.
    bool ExecuteBackButton();

    // The question that the box shows. After the answer, the ids and the kind have the value `Max`.
    Ref_MessageBox CurrentMessageBoxID() const { return shown.id; }
    Ref_FreeBundleString CurrentFreeBundleString() const { return shown.freeBundleId; }
    void SetCurrentFreeBundleString(Ref_FreeBundleString id) { shown.freeBundleId = id; }
    Type_MessageBoxKind CurrentMessageBoxType() const { return shown.kind; }
    const std::string& CurrentOutputString() const { return shown.text; }

    // Sets the depths of the box's panels, beginning with `depth`. Returns the next free depth.
    int32_t SetParent(VtUIGlobalCommon* owner, int32_t depth);
    int32_t KeyDepth() const { return m_KeyDepth; }  // the box's key in VtUIGlobalCommon::m_MessageBoxDic

    // Set by the layout. Boxes with one button use the Type1 button. Boxes with more buttons use the others.
    Ref<Label> m_MessageText;
    Ref<Button> m_Type1_Button_Ok, m_Type2_Button_Ok, m_Type2_Button_Cancel, m_Type2_Button_Close;
    // Set by the layout. This node makes the OK button red. It is active only if "OK" destroys something for good.
    Ref<Node> m_Warning;

    void OnAwakeUI() override;
    void OnStartUI() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

private:
    void SetButton(const Ref<Button>& button, void (VtUIMessageBox::*answer)() = nullptr,
                   const std::string& caption = {});
    void SetButtons();
    void SendResult(Type_MessageBoxResult result);
    void Forget();

    Ref<VtUIGlobalCommon> m_UIProcessCommon;
    int32_t m_KeyDepth = 0;
    ReceiveFun DelegateFunc;
    std::function<bool()> isMeant;  // the condition of KeepWhile
    VtMessageBoxText shown;
    std::string m_strButtonOk, m_strButtonCancel, m_strButtonNo;
    std::vector<Ref<VtUIBackButtonHandler>> BackButtonHandlers;
    Ref<Node> crown;
};
