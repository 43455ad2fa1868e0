#include "ui/window/VtUIGlobalDialogMgr.h"

#include "core/diagnostics/VtDebug.h"
#include "core/scene/VtCamera.h"
#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Engine.h"
#include "generated/enums/eBundleNameType.h"
#include "ui/window/VtUIWindowBalloonDialog.h"

DESCRIBE(VtUIGlobalDialogMgr, Component, FIELD(DialogPool), FIELD(Dialog_01), FIELD(Dialog_02), FIELD(DialogStartDepth))
DESCRIBE(VtUIDialogData, void, FIELD(DisplayText), FIELD(DisplaySeconds), FIELD(WaitSeconds))

VtUIGlobalDialogMgr* VtUIGlobalDialogMgr::Get() {
    if (Engine::IsQuitting()) return nullptr;
    if (m_Instance) return m_Instance.Get();
    const Ref<Template> layout = VtUtil::ResourcesLoad<Template>("UI_Dialog", eBundleNameType::UI);
    if (!layout || !layout->Has<VtUIGlobalDialogMgr>()) return nullptr;
    layout->Copy(nullptr, [](Node& made) { m_Instance = made.Get<VtUIGlobalDialogMgr>(); }).KeepAcrossScenes();
    return m_Instance.Get();
}

void VtUIGlobalDialogMgr::OnCreated() {
    if (!m_Instance) m_Instance = this;
    VtCamera::ApplySafeArea(GetNode().GetBelow<Camera>());
}

VtUIWindowBalloonDialog* VtUIGlobalDialogMgr::Spawn_Dialog(ePrefabKind kind) {
    const Ref<Template> source = kind == ePrefabKind::Dialog01   ? Dialog_01
                                 : kind == ePrefabKind::Dialog02 ? Dialog_02
                                                                 : nullptr;
    Node* copy = source && DialogPool ? DialogPool->Spawn(source.Get()) : nullptr;
    if (!copy) return nullptr;
    VtUIWindowBalloonDialog* dialog = copy->Get<VtUIWindowBalloonDialog>();
    if (!dialog) {
        VtDebug::Crash_Critical_Exception(
            "VtUIGlobalDialogMgr.Spawn_Dialog() VtUIWindowBalloonDialog Component is Null !!!");
        DialogPool->Despawn(*copy);
        return nullptr;
    }
    dialog->HideForAccess();
    UsedBalloonList.emplace_back(dialog);
    dialog->Init(kind);
    dialog->ShowWindow();
    return dialog;
}

void VtUIGlobalDialogMgr::Despawn_Dialog(VtUIWindowBalloonDialog* dialog) {
    if (!DialogPool || !dialog) return;
    std::erase(UsedBalloonList, dialog);
    if (dialog->IsSpawned()) DialogPool->Despawn(dialog->GetNode());
}

void VtUIGlobalDialogMgr::OnFrame() {
    std::erase(UsedBalloonList, nullptr);
    const auto isBehind = [](const auto& a, const auto& b) {
        const glm::vec3 first = a->GetNode().GetPosition(), second = b->GetNode().GetPosition();
        return first.y != second.y ? first.y > second.y : first.x < second.x;
    };
    // An insertion sort: the order seldom changes, and std::stable_sort would allocate in every frame.
    for (auto next = UsedBalloonList.begin(); next != UsedBalloonList.end(); ++next)
        std::rotate(std::upper_bound(UsedBalloonList.begin(), next, *next, isBehind), next, next + 1);
    int depth = DialogStartDepth;
    for (const Ref<VtUIWindowBalloonDialog>& balloon : UsedBalloonList) balloon->SetPanelDepth(depth);
}
