/*
 * Bakes small sheets of sprites and checks the files that come out. Bake() writes the XML into a
 * temporary folder, runs ReadSheet() and BakeSheet() on it and returns the parsed index, while
 * Read() fetches baked files for a closer look. The tests cover trimmed sizes, the choice of
 * pages, and error messages. One test calls Pack() directly, without any files.
 */
#include <gmock/gmock.h>

#include "artbaker/Packing.h"
#include "artbaker/Sheet.h"
#include "engine/device/TempFolder.h"
#include "engine/gfx/AtlasIndex.h"
#include "engine/gfx/Texture.h"

namespace {

class ArtBaker : public testing::Test {
protected:
    std::string Read(const std::string& path) {
        std::string content;
        Files::Read(folder.path + "/out/" + path, content);
        return content;
    }
    std::vector<AtlasIndex> Bake(const std::string& sprites) {
        WriteText(folder.path + "/toys/toys.xml",
                  R"(<sheet collection="sp_objs" unit="50"><set size="100 100">)" + sprites + "</set></sheet>");
        BakeSheet(ReadSheet(folder.path + "/toys", "content/art"), folder.path + "/out");
        const std::string index = Read("sp_objs/toys.sprites");
        // Skips what stands before the first "atlas ". If there is none, find() returns npos and
        // substr() throws, so the test fails here.
        return AtlasIndex::ParsePages(index.substr(index.find("atlas ")));
    }
    // The offset applies to both axes: 10 gives a square from 10 to 30 across and down.
    static std::string Square(const std::string& attributes, int at) {
        const std::string place = std::to_string(at);
        return "<sprite " + attributes + "><rect x='" + place + "' y='" + place +
               "' width='20' height='20' fill='sky'/></sprite>";
    }

    TempFolder folder;
};

TEST_F(ArtBaker, DyeLayersShareTheCornersAndThePageOfTheirBase) {
    const std::vector<AtlasIndex> pages =
        Bake(Square("name='hat_base' page='people'", 10) + Square("name='hat_layer1'", 50) +
             "<sprite name='hat_layer2'/>" + Square("name='ball'", 50) + "<sprite name='dot' empty='yes'/>");
    ASSERT_EQ(pages.size(), 2u);
    EXPECT_EQ(pages[0].sprites.size(), 2u);
    // The square is 20 wide, and a margin of 3 on each side makes 26.
    EXPECT_EQ(pages[0].sprites[0].width, 26);
    // The base and the first layer. The second layer draws nothing and leaves no sprite, yet it
    // isn't an error as it is for 'ghost' below.
    ASSERT_EQ(pages[1].sprites.size(), 2u);
    for (const AtlasIndex::Sprite& sprite : pages[1].sprites) {
        // The base covers 10 to 30 and the layer 50 to 70, so together they span 60, or 66 with
        // margins. Of the set's 100, that leaves 10 - 3 = 7 on one side and 100 - 70 - 3 = 27 on
        // the other.
        EXPECT_EQ(sprite.width, 66);
        EXPECT_EQ(sprite.padding, (AtlasIndex::Sides{7, 27, 7, 27}));
    }
    const std::optional<Bitmap> high = Bitmap::Decode(Read("raw_toys_people.high/toys/High/toys_people.page")),
                                low = Bitmap::Decode(Read("raw_toys_people.low/toys/Low/toys_people.page"));
    ASSERT_TRUE(high && low);
    EXPECT_EQ(high->width, pages[1].width);
    EXPECT_EQ(low->width * 2, high->width);
}

TEST_F(ArtBaker, WhatDoesNotFitGoesOnAFurtherPage) {
    // Two of these need 8000 across or 4200 down, which is more than a page takes, though one
    // alone fits.
    const std::string wide = " size='4000 2100' whole='yes'";
    const std::vector<AtlasIndex> pages = Bake(Square("name='a'" + wide, 1) + Square("name='b'" + wide, 2));
    ASSERT_EQ(pages.size(), 2u);
    EXPECT_EQ(pages[1].name, "toys_2");
    EXPECT_EQ(pages[1].sprites[0].name, "b");
}

TEST_F(ArtBaker, APageIsNearlyFull) {
    std::vector<Area> sizes;
    int total = 0;
    for (int i = 0; i < 400; ++i) {
        // Gives the same mixed sizes in each run: widths from 24 to 248 and heights from 24 to
        // 200, in steps of 8.
        sizes.push_back({0, 0, 8 * (3 + i * 7 % 29), 8 * (3 + i * 11 % 23)});
        total += sizes.back().width * sizes.back().height;
    }
    const std::optional<PackedSheet> sheet = Pack(sizes);
    ASSERT_TRUE(sheet);
    EXPECT_LT(sheet->width * sheet->height, total * 1.06);
    // One flag for each cell of 8 by 8 pixels is enough, since all sizes are multiples of 8. This
    // relies on Pack() choosing places that are multiples of 8, too.
    std::vector<bool> isTaken(size_t(sheet->width / 8 * sheet->height / 8));
    for (const Area& place : sheet->places)
        for (int y = place.y; y < place.y + place.height; y += 8)
            for (int x = place.x; x < place.x + place.width; x += 8) {
                // On a sheet 800 wide, the place 16,24 has the index 3 * 100 + 2 = 302.
                auto cell = isTaken.begin() + y / 8 * (sheet->width / 8) + x / 8;
                ASSERT_FALSE(*cell) << "two lie on " << x << "," << y;
                *cell = true;
            }
}

TEST_F(ArtBaker, NamesWhatIsWrong) {
    // Each sheet has a single mistake, and the message must begin its complaint with the sprite's
    // name. In the third case, the layer has 50 by 50 while its base takes the set's 100 by 100.
    const std::pair<std::string, const char*> cases[] = {
        {"<sprite name='ghost'/>", "ghost: nothing is drawn"},
        {Square("name='a'", 1) + Square("name='a'", 2), "a: there is another"},
        {Square("name='a_base'", 1) + Square("name='a_layer1' size='50 50'", 2), "a_layer1: its size"},
        {Square("name='wall' size='5000 30' whole='yes'", 1), "wall: too large"}};
    for (const auto& one : cases)
        EXPECT_THAT([&] { Bake(one.first); },
                    testing::ThrowsMessage<std::runtime_error>(testing::HasSubstr(one.second)));
}

}  // namespace
