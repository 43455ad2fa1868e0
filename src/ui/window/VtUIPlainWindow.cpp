#include "ui/window/VtUIPlainWindow.h"

#include "core/VtUtilTemplate.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Camera.h"
#include "engine/ui/Arrange.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "generated/enums/eBundleNameType.h"
#include "ui/render/VtUIUtils.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

namespace {

const char* GetClassName(eVtWindowType windowType) {
    switch (windowType) {
#define VT_WINDOW(ACCESSOR, CLASS, TYPE) \
    case eVtWindowType::TYPE:            \
        return #CLASS;
#include "ui/window/VtUIWindowList.inc"
#undef VT_WINDOW
        default:
            return "";
    }
}

const Type* FindClass(eVtWindowType windowType, const Type& wanted) {
    const Type* own = Type::ByName(GetClassName(windowType));
    for (const Type* type : {own, &wanted})
        if (type && type != &VtUIWindow::type && type->Is(VtUIWindow::type) && type->construct) return type;
    return Engine::IsDevelopmentBuild() ? &VtUIWindow::type : nullptr;
}

void SetText(const Node& part, const std::string& text) {
    if (Label* label = part.GetBelow<Label>(true)) label->SetText(text);
}

// Whether a member refers to a piece of the window, and not to a camera or another window.
bool IsPart(const Type* wanted) {
    if (!wanted || wanted->Is(Camera::type) || wanted->Is(VtUIWindow::type)) return false;
    return wanted->Is(Node::type) || (wanted->Is(Component::type) && wanted->construct);
}

// A part that a member can refer to: the sample has the usual components, others are added.
Object* FindPart(Node& part, const Type& wanted) {
    if (wanted.Is(Node::type)) return &part;
    for (Component* component : part.GetAllBelow<Component>(true))
        if (component->GetType().Is(wanted)) return component;
    return part.Add(wanted);
}

// Gives the frame room for its parts. Small ones lie at different heights, so that those of one screen can all be seen.
void FitFrame(const Node& frame, int parts, eVtWindowType windowType) {
    constexpr int border = 144, line = 58, perLine = 2, places = 9;
    Node* body = frame.FindDeep("Body");
    Node* back = frame.FindDeep("Back");
    if (!body || !back) return;
    const int height = border + (parts + perLine - 1) / perLine * line;
    if (UIWidget* widget = back->Get<UIWidget>()) widget->SetHeight(height);
    const int place = parts == 0 ? (int(windowType) * 4 % places - places / 2) * (border - 20) : 0;
    body->SetLocalPosition({0, height / 2 + place, 0});
}

void Fill(Node& frame, Component& window, eVtWindowType windowType) {
    const std::string& title = VtUIUtils::eVtWindowType_GetName(windowType);
    if (const Node* place = frame.FindDeep("Title")) SetText(*place, title);
    if (Node* close = frame.FindDeep("Close"))
        if (Button* button = close->Get<Button>())
            button->onClick.Wire(window, *Messages::Find(window.GetType(), "CloseWindow"));
    Node* list = frame.FindDeep("Parts");
    const Node* sample = frame.FindDeep("Sample");
    if (!list || !sample) return;
    int parts = 0;
    const auto add = [&](const char* name) -> Node& {
        ++parts;
        Node& part = CopyNode(*sample, list);
        part.name = name;
        part.SetActive(true);
        SetText(part, name);
        return part;
    };
    void* object = dynamic_cast<void*>(&window);
    for (const Type* type = &window.GetType(); type && type != &VtUIWindow::type;
         object = type->toBase(object), type = type->base) {
        for (const Member& member : type->members) {
            const RefType* reference = member.kind == MemberKind::Field ? RefType::From(*member.type) : nullptr;
            if (reference && IsPart(reference->element))
                reference->set(member.In(object), FindPart(add(member.name), *reference->element));
        }
        for (const Handler& handler : Messages::GetOwn(*type))
            if (Button* button = add(handler.name).Get<Button>()) button->onClick.Wire(window, handler);
    }
    FitFrame(frame, parts, windowType);
}

}  // namespace

Node* VtUIPlainWindow::Make(eVtWindowType windowType, const Type& wanted) {
    const Type* windowClass = FindClass(windowType, wanted);
    const Ref<Template> frame =
        windowClass ? VtUtil::ResourcesLoad<Template>("PlainWindow", eBundleNameType::UI) : nullptr;
    if (!frame) return nullptr;
    return &frame->CopyAs(VtUIUtils::eVtWindowType_GetName(windowType), nullptr, [&](Node& made) {
        if (Panel* panel = made.Get<Panel>()) panel->SetDepth(Panel::NextUnusedDepth());
        Fill(made, *made.Add(*windowClass), windowType);
    });
}
