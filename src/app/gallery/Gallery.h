// A screen with every widget and every shared part of the layouts, to look at and to try out (./run --scene gallery).
// Its pages are in content/assets/builtin/Gallery; the class Gallery wires the widgets together.
#pragma once

#include "engine/bind/Context.h"
#include "engine/ui/DragItem.h"

class ContextHolder;
class ProgressBar;
class Slider;
class Typewriter;
class UIInput;
class VtUIWindow;

struct GalleryRow : Context {
    CLASS_TYPE(GalleryRow)

public:
    OBSERVABLE(std::string, Name, "")
    OBSERVABLE(std::string, Icon, "")
};

// The data to which the gallery's pages are bound.
struct GalleryContext : Context {
    CLASS_TYPE(GalleryContext)

public:
    OBSERVABLE(int32_t, Taps, 0)
    OBSERVABLE(int32_t, Percent, 0)
    OBSERVABLE(int32_t, Stars, 0)
    OBSERVABLE(int32_t, Gifts, 0)
    OBSERVABLE(std::string, Greeting, "")
    Collection<GalleryRow> Rows;
};

class Gallery final : public Component {
    CLASS_TYPE(Gallery)

public:
    Ref<ContextHolder> holder;  // the context of the whole screen
    Ref<Slider> level, stars;
    List<Ref<ProgressBar>> gauges;  // show the value of `level`
    Ref<UIInput> name;
    Ref<Typewriter> story;
    List<Ref<VtUIWindow>> frames;  // examples of a window, a popup and a sheet

    const std::shared_ptr<GalleryContext>& GetContext() const { return context; }

    void OnTap();
    void OnStartOver();
    void OnLevel();
    void OnStars();
    void OnName();
    void OnTellAgain();
    void OnFillLists();

protected:
    void OnCreated() override;
    void OnFirstFrame() override;

private:
    std::shared_ptr<GalleryContext> context;
};

// A gift that the player can drag. The bag counts the gifts that it gets. A dropped gift returns to its old place.
class GalleryGift final : public DragItem {
    CLASS_TYPE(GalleryGift)

public:
    Ref<Node> bag;

protected:
    void OnFirstFrame() override;
    void OnDragDropStart() override;
    void OnDragDropRelease(Node* surface) override;

private:
    glm::vec3 place{0};
};
