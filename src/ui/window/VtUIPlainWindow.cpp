#include "ui/window/VtUIPlainWindow.h"

#include "core/VtUtilTemplate.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Arrange.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "generated/enums/eBundleNameType.h"
#include "ui/render/VtUIUtils.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

namespace {

const char* GetClassName(eVtWindowType windowType) {
    switch (windowType) {
#define VT_WINDOW(ACCESSOR, CLASS, TYPE) \
    case eVtWindowType::TYPE: return #CLASS;
#include "ui/window/VtUIWindowList.inc"
#undef VT_WINDOW
        default: return "";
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

// A part that a member can refer to: the sample has the usual components, others are added.
Object* FindPart(Node& part, const Type& wanted) {
    if (wanted.Is(Node::type)) return &part;
    for (Component* component : part.GetAllBelow<Component>(true))
        if (component->GetType().Is(wanted)) return component;
    return part.Add(wanted);
}

void Fill(Node& frame, Component& window, const std::string& title) {
    if (const Node* place = frame.FindDeep("Title")) SetText(*place, title);
    if (Node* close = frame.FindDeep("Close"))
        if (Button* button = close->Get<Button>()) button->onClick.Wire(window, *Messages::Find(window.GetType(), "CloseWindow"));
    Node* list = frame.FindDeep("Parts");
    const Node* sample = frame.FindDeep("Sample");
    if (!list || !sample) return;
    const auto add = [&](const char* name) -> Node& {
        Node& part = CopyNode(*sample, list);
        part.name = name;
        part.SetActive(true);
        SetText(part, name);
        return part;
    };
    void* object = dynamic_cast<void*>(&window);
    for (const Type* type = &window.GetType(); type && type != &VtUIWindow::type; object = type->toBase(object), type = type->base) {
        for (const Member& member : type->members) {
            const RefType* reference = member.kind == MemberKind::Field ? RefType::From(*member.type) : nullptr;
            const Type* wanted = reference ? reference->element : nullptr;
            if (!wanted || !(wanted->Is(Component::type) || wanted->Is(Node::type))) continue;
            if (!wanted->Is(Node::type) && !wanted->construct) continue;
            reference->set(member.In(object), FindPart(add(member.name), *wanted));
        }
        for (const Handler& handler : Messages::GetOwn(*type))
            if (Button* button = add(handler.name).Get<Button>()) button->onClick.Wire(window, handler);
    }
}

}  // namespace

Node* VtUIPlainWindow::Make(eVtWindowType windowType, const Type& wanted) {
    const Type* windowClass = FindClass(windowType, wanted);
    const Ref<Template> frame = windowClass ? VtUtil::ResourcesLoad<Template>("PlainWindow", eBundleNameType::UI) : nullptr;
    if (!frame) return nullptr;
    const std::string& name = VtUIUtils::eVtWindowType_GetName(windowType);
    return &frame->CopyAs(name, nullptr, [&](Node& made) { Fill(made, *made.Add(*windowClass), name); });
}
