#include <gtest/gtest.h>

#include "engine/gfx/AtlasIndex.h"
#include "engine/gfx/SpriteCollection.h"

TEST(AtlasIndex, ReadsWhatTheBakerWrites) {
    const auto atlas = AtlasIndex::Parse(
        "atlas field 200 100 50\n"
        "button 10 20 40 30  8 9 10 11  0 0 0 0  20 15\n"
        "tree 100 0 100 50  0 0 0 0  5 15 10 40  60 90\n"
        "outside 190 0 11 10  0 0 0 0  0 0 0 0  0 0\n"
        "short 1 2 3\n");
    ASSERT_TRUE(atlas);
    ASSERT_EQ(atlas->sprites.size(), 2u);
    EXPECT_EQ(atlas->sprites[0].border, (AtlasIndex::Sides{8, 9, 10, 11}));
    EXPECT_EQ(atlas->sprites[1].padding, (AtlasIndex::Sides{5, 15, 10, 40}));

    // The bounds are relative to the tree's pivot. In the painted picture, the pivot is at (60, 10) from the lower left
    // corner, and the trimmed picture begins at (5, 40).
    const auto collection = SpriteCollection::Make();
    atlas->AddTo(*collection);
    const SpriteDefinition* tree = collection->Find("tree");
    ASSERT_TRUE(tree);
    EXPECT_NEAR(tree->bounds.min.x, -55 / 50.0f, 1e-5f);
    EXPECT_NEAR(tree->bounds.min.y, 30 / 50.0f, 1e-5f);
    EXPECT_NEAR(tree->bounds.max.y, 80 / 50.0f, 1e-5f);
    EXPECT_EQ(tree->uvs[0], glm::vec2(0.5f, 0.5f));
    EXPECT_EQ(tree->uvs[3], glm::vec2(1, 1));
}

TEST(AtlasIndex, RefusesWhatIsNoIndex) {
    for (const char* text : {"", "atlas", "picture a 1 1 1", "atlas a 10 10 0"})
        EXPECT_FALSE(AtlasIndex::Parse(text)) << text;
}
