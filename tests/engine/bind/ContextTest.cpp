/*
 * Follows dotted paths from a Context to its observables and collections, and checks when
 * observables tell their listeners of a change. A path names members without the ending
 * "Property", and goes through pointers, list positions and the selected item. Listeners run
 * during the assignment, so the tests also let them replace or destroy the very observable that is
 * telling them.
 */
#include <gtest/gtest.h>

#include "engine/bind/Context.h"

namespace {

struct Thing : Context {
    CLASS_TYPE(Thing)
public:
    explicit Thing(const char* name = "") : NameProperty(Text(name)) {}
    Observable<Text> NameProperty;
};

struct Player : Context {
    CLASS_TYPE(Player)
public:
    Observable<int32_t> GoldProperty;
    Observable<float> Tempo;
    std::shared_ptr<Thing> Pet = std::make_shared<Thing>("Momo");
    Collection<Thing> Items;
};

}  // namespace

DESCRIBE(Thing, Context, FIELD(NameProperty))
DESCRIBE(Player, Context, FIELD(GoldProperty), FIELD(Tempo), FIELD(Pet), FIELD(Items))

TEST(Context, PathsLeadToMembers) {
    Player player;
    player.Items.Add(std::make_shared<Thing>("bed"));
    player.Items.Add(std::make_shared<Thing>("lamp"));
    player.Items.Select(1);
    // Turns a path into the text of its property, or "(none)" if the path leads to no property.
    auto text = [&](const char* path) {
        Watched<ObservableBase> property = player.FindProperty(path);
        return property ? property->ToText() : "(none)";
    };
    player.GoldProperty = 50;
    EXPECT_EQ(text("Gold"), "50");
    EXPECT_EQ(text("Pet.Name"), "Momo");
    EXPECT_EQ(text("Items.0.Name"), "bed");
    EXPECT_EQ(text("Items.Selected.Name"), "lamp");
    // "Items" and "Pet" do exist, but they are no properties, so FindProperty gives nothing for
    // them.
    for (const char* nothing : {"", "Items", "Items.7.Name", "Items.x.Name", "Pet", "Gold.Name", "Pet.", ".."})
        EXPECT_EQ(text(nothing), "(none)") << nothing;
    EXPECT_EQ(player.FindCollection("Items").Get(), &player.Items);
    // The lamp was selected at 1 and moves to 0 when the bed goes, and the selection follows it.
    // Once the lamp is removed too, nothing is selected.
    player.Items.RemoveAt(0);
    EXPECT_EQ(player.Items.GetSelected(), 0);
    player.Items.RemoveAt(0);
    EXPECT_EQ(text("Items.Selected.Name"), "(none)");
}

TEST(Observable, AListenerMayPutAnotherInItsPlace) {
    std::optional<Observable<int>> count(std::in_place);
    int toldOfSecond = 0;
    // During Set(1) the listener destroys the observable and puts a new one in its place. The new
    // listener must hear only of Set(2), so the count ends at 1.
    count->changed.Add([&] { count.emplace().changed.Add([&] { ++toldOfSecond; }); });
    count->Set(1);
    count->Set(2);
    EXPECT_EQ(toldOfSecond, 1);

    // If the notification touches the freed observable, the sanitizer reports an error.
    auto owned = std::make_unique<Observable<int>>();
    owned->changed.Add([&] { owned.reset(); });
    owned->Set(1);
    EXPECT_EQ(owned, nullptr);
}

TEST(Observable, TellsOfDifferencesOnly) {
    Player player;
    int told = 0;
    player.GoldProperty.changed.Add([&] {
        ++told;
        player.GoldProperty = 7;  // ignored, because a listener can't change the value
    });
    player.GoldProperty = 0;
    EXPECT_EQ(told, 0);
    player.GoldProperty = 3;
    EXPECT_EQ(told, 1);
    EXPECT_EQ(player.GoldProperty, 3);

    int changes = 0;
    player.Tempo.changed.Add([&] { ++changes; });
    // NaN differs even from itself, so both assignments count. The change from "Momo" to none and
    // from none to "" add two more, which makes 4.
    for (int i = 0; i < 2; ++i) player.Tempo = NAN;
    player.Pet->NameProperty.changed.Add([&] { ++changes; });
    player.Pet->NameProperty = Text();
    player.Pet->NameProperty = Text("");
    EXPECT_EQ(changes, 4);
}
