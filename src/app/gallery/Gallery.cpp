/*
 * Connects the gallery's widgets to one shared context. The gallery fills that context with rows
 * and gives it to the holder; later the handlers read the widgets and write the results into the
 * context. A dragged gift finds the gallery among the nodes above it and raises the count in the
 * same context.
 */
#include "app/gallery/Gallery.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Binding.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Spring.h"
#include "engine/ui/UIInput.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIWindow.h"

DESCRIBE(GalleryRow, Context, OBSERVED(Name), OBSERVED(Icon))
DESCRIBE(GalleryContext, Context, OBSERVED(Taps), OBSERVED(Percent), OBSERVED(Stars), OBSERVED(Gifts),
         OBSERVED(Greeting), FIELD(Rows))
DESCRIBE(Gallery, Component, FIELD(holder), FIELD(level), FIELD(stars), FIELD(gauges), FIELD(name), FIELD(story),
         FIELD(frames))
HANDLERS(Gallery, HANDLER(OnTap), HANDLER(OnStartOver), HANDLER(OnLevel), HANDLER(OnStars), HANDLER(OnName),
         HANDLER(OnTellAgain), HANDLER(OnFillLists))
DESCRIBE(GalleryGift, DragItem, FIELD(bag))

void Gallery::OnCreated() {
    context = std::make_shared<GalleryContext>();
    for (const char* name :
         {"Home", "Bag", "Shop",  "Mail", "Friends",  "Guild", "Quest",  "Camera", "Chat",  "Craft",
          "Farm", "Pet", "Dress", "Map",  "Calendar", "Gift",  "Trophy", "Bell",   "Clock", "Music"}) {
        auto row = std::make_shared<GalleryRow>();
        row->SetName(name);
        // The icon's name follows from the row's name: "Home" gives "icon_home".
        row->SetIcon("icon_" + VtUtil::ToLower(name));
        context->Rows.Add(row);
    }
    if (holder) holder->SetContext(context);
}

void Gallery::OnFirstFrame() {
    for (const Ref<VtUIWindow>& frame : frames) {
        frame->AttachToCamera(frame->BaseCamera());
        frame->HideForAccess();
    }
    // The handlers run once here so that the context and gauges match the widgets' starting values
    // before the player touches anything.
    OnLevel();
    OnStars();
    OnName();
}

void Gallery::OnTap() { context->SetTaps(context->Taps() + 1); }

// The gift count and the greeting keep their values.
void Gallery::OnStartOver() {
    context->SetTaps(0);
    if (level) level->SetValue(0.5f);
    if (stars) stars->SetValue(0.5f);
}

void Gallery::OnLevel() {
    if (!level) return;
    context->SetPercent(int32_t(std::lround(level->GetValue() * 100)));
    for (const Ref<ProgressBar>& gauge : gauges)
        if (gauge) gauge->SetValue(level->GetValue());
}

void Gallery::OnStars() {
    // Turns the slider's fraction into a step number counted from 0: with 6 steps, a value of 0.4
    // gives 2 and a value of 1 gives 5.
    if (stars) context->SetStars(int32_t(std::lround(stars->GetValue() * float(stars->numberOfSteps - 1))));
}

void Gallery::OnName() {
    // A missing text field counts as an empty name.
    const std::string given = name ? name->GetValue() : "";
    context->SetGreeting(given.empty() ? "Who is there?" : Format("Hello, {0}!", given));
}

void Gallery::OnTellAgain() {
    if (story) story->Restart();
}

void Gallery::OnFillLists() {
    for (VtUILayoutScrollView* list : GetNode().GetAllBelow<VtUILayoutScrollView>()) list->AutoSettingLayout(false, 30);
}

void GalleryGift::OnFirstFrame() { place = GetNode().GetLocalPosition(); }

void GalleryGift::OnDragDropStart() {
    // A spring from an earlier drop may still be moving the gift home and would pull against the
    // drag.
    if (SpringPosition* spring = GetNode().Get<SpringPosition>()) spring->SetEnabled(false);
    DragItem::OnDragDropStart();
}

void GalleryGift::OnDragDropRelease(Node* surface) {
    DragItem::OnDragDropRelease(surface);
    // Without the check for null, a drop on nothing would count as a gift when no bag is set.
    if (surface && surface == bag)
        if (Gallery* gallery = GetNode().GetAbove<Gallery>())
            gallery->GetContext()->SetGifts(gallery->GetContext()->Gifts() + 1);
    // Runs after every drop, whether or not the bag got the gift, and leads back to the position
    // noted in the first frame.
    SpringPosition::Begin(GetNode(), place, 12);
}
