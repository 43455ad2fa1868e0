/*
 * Checks textures as pictures in memory: encoding and decoding, reading and writing of rectangles,
 * and smaller levels. It opens no window and draws nothing. Small supplies a picture whose four
 * pixels all differ, so that a flipped or shifted result can't pass for the right one.
 */
#include <gtest/gtest.h>

#include "engine/gfx/Texture.h"

namespace {

// A picture of 2 x 2 pixels. The left column is green above red. The right column is white above half-transparent blue.
Ref<Texture> Small(PixelFormat format) {
    Ref<Texture> picture = Texture::Make(2, 2, format);
    // Rows go from the bottom up, so the first two colours are the lower row.
    picture->Write(0, 0, 2, 2, std::vector<Color32>{{255, 0, 0}, {0, 0, 255, 128}, {0, 255, 0}, {255, 255, 255}});
    return picture;
}

// PNG must return the exact pixels, while JPEG loses some detail and may differ by 8. A file that
// is cut short must be refused as a whole, even if only its last bytes are missing.
TEST(Texture, FilesKeepPixelsAndTheRightWayUp) {
    const std::string png = Small(PixelFormat::Rgba)->EncodePng();
    const Ref<Texture> read = Texture::Decode(png);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->GetFormat(), PixelFormat::Rgba);
    EXPECT_EQ(read->Read(), Small(PixelFormat::Rgba)->Read());

    Ref<Texture> large = Texture::Make(64, 32, PixelFormat::Rgb);
    // Only the lower 16 rows become red. After decoding, row 2 must be red and row 29 black, which
    // would be the other way round in a picture turned upside down.
    large->Write(0, 0, 64, 16, std::vector(64 * 16, Color32(200, 30, 30)));
    const std::string jpeg = large->EncodeJpeg(80);
    const Ref<Texture> photo = Texture::Decode(jpeg);
    ASSERT_TRUE(photo);
    EXPECT_EQ(photo->GetFormat(), PixelFormat::Rgb);
    EXPECT_EQ(photo->GetWidth(), 64);
    EXPECT_NEAR(photo->Read(5, 2, 1, 1)[0].r, 200, 8);
    EXPECT_NEAR(photo->Read(5, 29, 1, 1)[0].r, 0, 8);
    EXPECT_LT(large->EncodeJpeg(20).size(), jpeg.size());

    // Data that was damaged in transfer is no picture.
    for (const std::string& damaged :
         {std::string(), std::string("no picture at all"), png.substr(0, 40), png.substr(0, png.size() - 20),
          jpeg.substr(0, 100), jpeg.substr(0, jpeg.size() - 30)})
        EXPECT_FALSE(Texture::Decode(damaged)) << damaged.size();
}

TEST(Texture, RectanglesAreCutAtTheEdge) {
    const Ref<Texture> picture = Small(PixelFormat::Rgba);
    // Asks for the columns -1 to 1 of the rows 1 and 2. Pixels outside the picture are returned as
    // empty colours, so the result has its full 6 entries.
    const std::vector<Color32> around = picture->Read(-1, 1, 3, 2);
    EXPECT_EQ(around, (std::vector<Color32>{{}, {0, 255, 0}, {255, 255, 255}, {}, {}, {}}));
    // Of these ten pixels only (1, 0) lies inside the picture, which is the second entry.
    picture->Write(1, -1, 5, 2, std::vector(10, Color32(9, 9, 9)));
    EXPECT_EQ(picture->Read(), (std::vector<Color32>{{255, 0, 0}, {9, 9, 9}, {0, 255, 0}, {255, 255, 255}}));
    // This picture was made without smaller levels, so level 1 has nothing to read.
    EXPECT_TRUE(picture->Read(0, 0, 2, 2, 1).empty());
}

TEST(Texture, SmallerLevelsHaveNoDarkSeams) {
    Ref<Texture> picture = Texture::Make(4, 4, PixelFormat::Rgba, true);
    picture->Write(0, 0, 1, 4, std::vector(4, Color32(250, 100, 50)));  // the rest is transparent black
    picture->UpdateMipmaps();
    ASSERT_EQ(picture->GetMipCount(), 3);
    // Two of the four pixels below this one are coloured, so the alpha is 255 / 2, rounded to 128.
    // The colour is weighted by alpha and stays as it was. A plain mean would darken it to (125,
    // 50, 25).
    EXPECT_EQ(picture->Read(0, 0, 1, 1, 1)[0], Color32(250, 100, 50, 128));
    EXPECT_EQ(picture->Copy(false)->GetMipCount(), 1);
}

}  // namespace
