/*
 * Reaches the members of small records through their type descriptions and checks the containers
 * those records hold. The macros describe Friend, Home and Villa, then the first test finds
 * members by name, writes through the untyped pointers it gets back and reads the result from the
 * real object. The container tests keep "none" apart from "empty", and check order, references and
 * copies of a Dict.
 */
#include <gtest/gtest.h>

#include "engine/base/Type.h"

namespace {

enum class Mood : int32_t { Calm = 0, Merry = 7 };

struct Friend {
    Text name;
    Mood mood = Mood::Calm;
    RECORD_TYPE(Friend)
};

struct Home {
    int64_t gold = 0;
    List<Friend> friends;
    Dict<int32_t, Box<Friend>> byId;
    RECORD_TYPE(Home)
};

struct Villa : Home {
    int GetFloors() const { return floors; }
    void SetFloors(int count) { floors = std::max(count, 1); }
    RECORD_TYPE(Villa)
private:
    int floors = 1;
};

}  // namespace

ENUM_TYPE(Mood)
ENUM_VALUES(Mood, {"Calm", 0}, {"Merry", 7})
DESCRIBE(Friend, void, FIELD(name), FIELD(mood))
DESCRIBE(Home, void, FIELD(gold), FIELD(friends), FIELD(byId))
DESCRIBE(Villa, Home, PROPERTY(Floors))

TEST(Type, MembersAreReachedByName) {
    Villa villa;
    void* owner = &villa;
    const Member* gold = Villa::type.Find("gold", owner);
    ASSERT_TRUE(gold);
    WriteInteger(*gold->type, gold->In(owner), 5'000'000'000);
    EXPECT_EQ(villa.gold, 5'000'000'000);

    // The owner is set anew before each Find, and In, read and write get it as Find left it.
    owner = &villa;
    const Member* floors = Villa::type.Find("Floors", owner);
    ASSERT_TRUE(floors);
    // Writing goes through SetFloors, which raises -3 to max(-3, 1) = 1, so 1 is read back.
    int wanted = -3, read = 0;
    floors->write(owner, &wanted);
    floors->read(owner, &read);
    EXPECT_EQ(read, 1);

    owner = &villa;
    const Member* byId = Villa::type.Find("byId", owner);
    int32_t key = 9;
    // Key 9 isn't in the dict yet. The call gives its box, and make then gives the Friend inside
    // it.
    void* box = byId->type->dict->value(byId->In(owner), &key);
    static_cast<Friend*>(byId->type->element->box->make(box))->mood = Mood::Merry;
    EXPECT_EQ(villa.byId[9]->mood, Mood::Merry);
    EXPECT_EQ(TypeOf<Mood>().ValueOf("Merry"), 7);
    EXPECT_TRUE(Type::ByName("Villa")->Is(Home::type));
}

TEST(Containers, NoneIsNotEmpty) {
    Home home;
    EXPECT_TRUE(home.friends.IsNone() && home.byId.IsNone());
    home.friends = List<Friend>::Empty();
    // Adding and removing a key leaves a dict that is empty but no longer none.
    home.byId[1];
    home.byId.Remove(1);
    EXPECT_FALSE(home.friends.IsNone() || home.byId.IsNone());
    Text text;
    EXPECT_TRUE(text.IsNone());
    text = "";
    EXPECT_FALSE(text.IsNone());
}

TEST(Containers, DictKeepsOrderAndReferences) {
    Dict<std::string, int> dict{{"b", 1}, {"a", 2}};
    int& kept = dict["b"];
    // The 1000 new keys must not move the value that kept refers to. With "b" and "a" there are
    // 1002 entries, and 1001 after "0" is removed.
    for (int i = 0; i < 1000; ++i) dict[std::to_string(i)] = i;
    dict.Set("a", 3);
    kept = 9;
    dict.Remove("0");
    Dict<std::string, int> copy = dict;
    EXPECT_EQ(copy.begin()->first, "b");
    EXPECT_EQ(copy.begin()->second, 9);
    EXPECT_EQ((++copy.begin())->second, 3);
    EXPECT_EQ(copy.size(), 1001u);
    EXPECT_EQ(copy, dict);
}
