/*
 * Builds a placeholder popup from the "PlainWindow" template for a window class that is marked as
 * not built. Make picks the class, refuses classes that are built, and wires the close button to
 * both the window and the current mode. The marks are collected while the program's static
 * variables are initialized, so they exist before a window is requested.
 */
#include "ui/window/VtUIPlainWindow.h"

#include <set>

#include "core/scene/VtUtilTemplate.h"
#include "engine/base/Log.h"
#include "engine/ui/Button.h"
#include "engine/ui/Panel.h"
#include "generated/enums/eBundleNameType.h"
#include "ui/render/VtUIUtils.h"
#include "ui/window/VtUIMode.h"

namespace {

// The set is created on first use because MarkNotBuilt runs during static initialization, when a
// global set in this file might not exist yet.
std::set<const Type*>& NotBuiltClasses() {
    static std::set<const Type*> classes;
    return classes;
}

// Without this, the screen would stay in a mode that has no window left.
void EndModeOf(eVtWindowType windowType) {
    const VtUIModeData* mode = VtUIGlobalWindowMgr::Get()->GetModeData(VtUIMode::Current());
    if (!mode) return;
    // A window that was opened in addition to the mode's default ones closes without ending the
    // mode.
    for (const VtUIModeWindowInfo& info : mode->ShowWindowInfos)
        if (info.WindowType == windowType && info.IsDefaultShow) return VtUIMode::ForceEnd();
}

}  // namespace

Node* VtUIPlainWindow::Make(eVtWindowType windowType, const Type& wanted) {
    const std::string& name = VtUIUtils::eVtWindowType_GetName(windowType);
    const Type* listed = FindClass(windowType);
    // The class in the window list takes precedence over the wanted one. Plain VtUIWindow passes
    // the check below without a mark.
    const Type& windowClass = listed ? *listed : wanted;
    if (&windowClass != &VtUIWindow::type && !IsNotBuilt(windowClass)) {
        LogError("The window " + name + " has no layout");
        return nullptr;
    }
    if (!Engine::IsDevelopmentBuild()) return nullptr;
    const Ref<Template> frame = VtUtil::ResourcesLoad<Template>("PlainWindow", eBundleNameType::UI);
    if (!frame) return nullptr;
    return &frame->CopyAs(name, nullptr, [&](Node& made) {
        Component& window = *made.Add(windowClass);
        made.Get<Panel>()->SetDepth(Panel::NextUnusedDepth());
        // The template must have a Panel on its root and a Button at "Body/Close", since neither
        // is checked.
        EventList& onClose = made.Find("Body/Close")->Get<Button>()->onClick;
        onClose.Wire(window, *Messages::Find(windowClass, "CloseWindow"));
        // The type is captured by value because the click comes after Make has returned.
        onClose.Add([windowType] { EndModeOf(windowType); });
    });
}

const Type* VtUIPlainWindow::FindClass(eVtWindowType windowType) {
    // Each list entry becomes one case, so listing a type twice doesn't compile. Classes are found
    // by name, which spares this file their headers.
    switch (windowType) {
#define VT_WINDOW(ACCESSOR, CLASS, TYPE) \
    case eVtWindowType::TYPE:            \
        return Type::ByName(#CLASS);
#include "ui/window/VtUIWindowList.inc"
#undef VT_WINDOW
        default:
            return nullptr;
    }
}

bool VtUIPlainWindow::IsNotBuilt(const Type& windowClass) { return NotBuiltClasses().contains(&windowClass); }

bool VtUIPlainWindow::MarkNotBuilt(const Type& windowClass) { return NotBuiltClasses().insert(&windowClass).second; }
