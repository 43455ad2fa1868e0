/*
 * Follows a figure from its source text to the baked result. The fixture writes rig.txt,
 * motions.txt and skins.xml into a temporary folder, Read() makes a Figure of them, and the tests
 * hand it to DrawIcons(), PaintFigure(), SkeletonJsonOf() or BakeCharacters(). Two tests compare
 * colours, one examines the animations in the JSON, and two check which problem is reported and
 * where.
 */
#include <gmock/gmock.h>

#include <nlohmann/json.hpp>

#include "artbaker/Sheet.h"
#include "engine/device/TempFolder.h"
#include "figurebaker/Characters.h"
#include "figurebaker/Dye.h"
#include "figurebaker/Icons.h"
#include "figurebaker/SkeletonWriter.h"

namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

// A fixture that writes the source files of a figure with a single arm. A test can replace these files.
class FigureBaker : public testing::Test {
protected:
    FigureBaker() { Reset(); }

    // The three files must fit together: the motion turns the bone that the rig defines, and the
    // skin draws on one of its slots. The slot for the eyes stays without a drawing, which the
    // cases about 'sad' make use of.
    void Reset() {
        Write("rig.txt", "bundle B\ncollection S\nbone arm root 10 -20\nslot top arm\nslot eyes root shows=open\n");
        Write("motions.txt", "stand01 1 loop\n  arm rotate wave 10\n");
        Wear(R"(<wear skin="coat" kind="clothes"><on slot="top"><circle r="9" fill="A"/></on></wear>)");
    }
    void Write(const std::string& file, const std::string& text) { WriteText(folder / "doll" / file, text); }
    void Wear(const std::string& skins) { Write("skins.xml", "<sheet>\n" + skins + "\n</sheet>"); }
    Figure Read() { return {folder / "doll", "content/art"}; }

    // Returns "none" if nothing is thrown, so a table of cases can also hold one that must
    // succeed. Exceptions other than std::runtime_error pass through and fail the test.
    template <class Bake>
    static std::string ProblemOf(Bake bake) {
        try {
            bake();
        } catch (const std::runtime_error& error) {
            return error.what();
        }
        return "none";
    }

    // Must stay above the path, which is initialised from it. The files exist as long as this
    // object does.
    const TempFolder temporary;
    const std::filesystem::path folder = temporary.path;
};

}  // namespace

TEST_F(FigureBaker, AnIconsDyeDoesNotShowThroughAHalfClearColour) {
    // The half-clear white circle lies on top of the larger dyed one, so the middle of the icon is
    // where the dye could show through.
    Wear(R"(<icon name="alone" view="front"/>
            <wear skin="vest" kind="clothes" icon="alone"><on slot="top">
              <circle r="20" fill="A"/><circle r="15" fill="white:50"/>
            </on></wear>)");
    const Figure figure = Read();
    const Tones white = TonesOf(figure.drawings.Palette(), "white");
    const std::vector<SpriteDrawing> icons = DrawIcons({{&figure,
                                                         {figure.FindSkin("vest")},
                                                         {{"A", TonesOf(figure.drawings.Palette(), "mint")}},
                                                         "icon",
                                                         {{"A", "a"}}}});
    ASSERT_EQ(icons.size(), 2u);
    const Picture& icon = icons[0].picture;
    const uint8_t* middle = icon.At(icon.width / 2, icon.height / 2);
    // Tones run from 0 to 1 and pixels from 0 to 255, hence the factor. The loop leaves out the
    // alpha channel.
    for (size_t c = 0; c < 3; c++) EXPECT_NEAR(middle[c], white[PlainLayer][c] * 255, 4);
}

TEST_F(FigureBaker, TintedLayersLookAsTheDrawingDoesInThoseColours) {
    // The game finds a sprite's dye by a mark in the sprite's name, such as "ca" for dye A. "captain" contains "ca",
    // too, so the names of the sprites must leave out the skin's name.
    Wear(R"(<wear skin="captain" kind="clothes"><on slot="top">
              <circle r="20" fill="A-light/A/A-deep" stroke="A-line" stroke-width="3"/>
              <circle cx="12" r="12" fill="B" stroke="B-line" stroke-width="2"/>
              <rect x="-8" y="-4" width="24" height="8" fill="honey:60"/><circle cy="12" r="5" fill="A"/>
            </on></wear>)");
    const Figure figure = Read();
    const PaintedFigure painted = PaintFigure(figure);
    const PaintedPiece& piece = painted.skins[0].begin()->second;
    ASSERT_THAT(piece.sprites, ElementsAre("ca0_base", "cb0_base"));

    const std::map<std::string, Tones> tones{{"A", TonesOf(figure.drawings.Palette(), "night")},
                                             {"B", TonesOf(figure.drawings.Palette(), "mint")}};
    // The drawing has half as many units as the piece has pixels. For a piece 100 pixels wide with
    // its middle at 10, the frame starts at (10 - 50) / 2 = -20 and is 50 units wide.
    const DrawingFrame frame{{(piece.middleX - piece.width / 2.0) / 2, (piece.middleY - piece.height / 2.0) / 2,
                              piece.width / 2.0, piece.height / 2.0},
                             piece.width,
                             piece.height};
    // The reference picture: the same drawing, painted directly in the colours of the dyes instead
    // of being tinted afterwards.
    const Picture wanted =
        Paint(DrawingOf("", frame, figure.drawings.Svg(figure.skins[0].pieces.begin()->second, frame, Dyed(tones))));
    double worst = 0;
    for (size_t at = 0; at < wanted.pixels.size(); at++) {
        // Every fourth byte is alpha. It only serves as a weight in over().
        if (at % 4 == 3) continue;
        const auto over = [&](double below, const Picture& picture, double tint) {
            // Setting the two lowest bits gives the alpha byte of the same pixel: for byte 9, that
            // is 11.
            return std::lerp(below, picture.pixels[at] * tint, picture.pixels[at | 3] / 255.0);
        };
        // Both pictures are laid over the same middle grey, so that pixels that are partly clear
        // can be compared as well.
        double shown = 128;
        for (const SpriteDrawing& sprite : painted.sheet.sprites) {
            // The base counts as layer 0, and a name that ends in "_layer2" gives 2. Only the last
            // character is read, so this works for layers up to 9.
            const size_t layer = sprite.name.ends_with("_base") ? 0 : sprite.name.back() - '0';
            const Tones& dye = tones.at(sprite.name.starts_with("ca") ? "A" : "B");
            // The sprites are laid over each other in the order of the sheet. Each is multiplied
            // by the tone of its layer, except the undyed one, which keeps its own colours.
            shown = over(shown, sprite.picture, layer == UNDYED_LAYER ? 1 : dye[layer][at % 4]);
        }
        worst = std::max(worst, std::abs(shown - over(128, wanted, 1)));
    }
    // This is the largest difference of any colour channel in any pixel, on the scale from 0 to
    // 255, so a single bad spot is enough to fail.
    EXPECT_LT(worst, 10);
}

TEST_F(FigureBaker, MotionsBecomeKeysThatTheGameCanPlay) {
    Write("motions.txt",
          "_nod 2\n  arm tall 1:50\n  event 1 eff_Dust arm\n"
          "stand01 1\n  like _nod x2\n  arm rotate 1:360\n"
          "hi01 3\n  top show .5:none\n");
    const Figure figure = Read();
    const auto animations = nlohmann::json::parse(SkeletonJsonOf(figure, PaintFigure(figure), 0))["animations"];
    // Three motions are written, but "_nod" only serves as a source for "like" and gets no
    // animation of its own.
    ASSERT_EQ(animations.size(), 2u);
    const auto& arm = animations["stand01"]["bones"]["arm"];
    for (const auto& key : arm["scale"]) EXPECT_EQ(key["x"], 1.0) << "a scale that is left out reads as 0";
    for (size_t i = 1; i < arm["rotate"].size(); i++) {
        // Between two keys, a rotation takes the shorter way round. The full turn must therefore
        // be split into steps of less than 180 degrees, which takes at least three of them.
        const double step = arm["rotate"][i]["angle"].get<double>() - arm["rotate"][i - 1]["angle"].get<double>();
        EXPECT_TRUE(step <= 0 && step > -180) << "clockwise, and never the long way round";
    }
    // "_nod" lasts 2 seconds with its event in the middle. Played twice within the single second
    // of "stand01", each round takes 0.5 s, so the events fall on 0.25 and 0.75.
    EXPECT_EQ(animations["stand01"]["events"],
              nlohmann::json::parse(R"([{"time": 0.25, "name": "eff_Dust", "float": 1, "string": "arm|1"},
                                        {"time": 0.75, "name": "eff_Dust", "float": 1, "string": "arm|1"}])"));
    // The only change in "hi01" comes at 0.5 s. A last key on the root at 3 s keeps the motion at
    // its full length.
    EXPECT_EQ(animations["hi01"]["bones"]["root"]["rotate"].back()["time"], 3.0) << "it lasts though nothing moves";
}

TEST_F(FigureBaker, MistakesNameTheirFileAndLine) {
    const std::string dot = R"(<circle r="5" fill="A"/>)";
    const struct {
        std::string file, text, place, problem;
    } cases[] = {
        {"rig.txt", "bundle B\ncollection S\nbone arm neck 0 0\n", "rig.txt:3", "no bone 'neck'"},
        {"motions.txt", "hi01 1\n  leg rotate 5\n", "motions.txt:2", "no bone 'leg'"},
        {"motions.txt", "hi01 1\n  arm rotate .5:1 .4:2\n", "motions.txt:2", "out of order"},
        {"motions.txt", "hi01 1\n\n  event 0 eff_Dust\n", "motions.txt:3", "after the start"},
        {"motions.txt", "hi01 1\n  like hi01\n", "motions.txt:2", "no motion 'hi01'"},
        {"motions.txt", "hi01 1\n  eyes show sad\n", "motions.txt:1", "no skin draws 'sad'"},
        {"skins.xml", "<wear skin='a'>\n<on slot='hat'/></wear>", "skins.xml:3", "no slot 'hat'"},
        {"skins.xml", "<wear skin='a'>\n<on slot='top'><circle r='5' fill='red'/></on></wear>", "skins.xml:3",
         "no colour"},
        {"skins.xml", "<wear skin='a'><on slot='top'><circle r='500' fill='sky'/></on></wear>", "skins.xml:2", "box"},
        {"skins.xml", "<wear skin='a' kind='face'><on slot='top'>" + dot + "</on></wear>", "skins.xml:2", "no dye A"},
        {"skins.xml", "<wear skin='a-b' kind='accessory'><on slot='top'>" + dot + "</on></wear>", "skins.xml:2", "'-'"},
    };
    for (const auto& wrong : cases) {
        // Restores all three files, so that the mistake of one case can't cause the problem of the
        // next.
        Reset();
        wrong.file == "skins.xml" ? Wear(wrong.text) : Write(wrong.file, wrong.text);
        // Reading and painting run together, so it doesn't matter which of them finds the mistake.
        // The colon after the place keeps "skins.xml:2" from matching a line such as 23.
        EXPECT_THAT(ProblemOf([&] { PaintFigure(Read()); }),
                    AllOf(HasSubstr(wrong.place + ": "), HasSubstr(wrong.problem)));
    }

    Write("motions.txt", "hi01 1\n  eyes show sad\n");
    Wear("<wear skin='whole'><on slot='eyes' key='open sad'/></wear>\n<wear skin='half'><on slot='eyes'/></wear>");
    EXPECT_THAT(ProblemOf([&] { Read(); }), HasSubstr("skins.xml:3: half lacks 'sad'"));
}

TEST_F(FigureBaker, ARowWithoutItsDrawingFails) {
    const Schema schema = Schema::Read("schema");
    const std::string item = "table ItemData  ItemId SkinType SkinName SkinColorAId  ItemType=CLOTHITEM\n";
    const std::pair<std::string, std::string> cases[] = {
        {item + "  1 CLOTHES coat 1\n", "none"},
        {item + "  1 CLOTHES coat 1\n  2 CLOTHES cape 1\n", "a.txt:3: ItemData, SkinName: no figure has a drawing"},
        {item + "  1 HAIR coat 1\n", "a.txt:2: ItemData, SkinName: 'coat' is not of the kind 'hair'"},
        {item + "  1 CLOTHES coat\n", "a.txt:2: ItemData, SkinColorAId: 'coat' needs a colour"},
        {"table NpcData  NpcId NpcObjName\n  1 Nobody\n", "a.txt:2: NpcData, NpcObjName: no figure"},
        {"table PetSkinInfo  PetSkinId PetSkinHeadSkinName PetSkinBodyAcc01\n  1 coat bell\n", "a.txt:2: PetSkinInfo"},
    };
    std::vector<Figure> figures;
    figures.push_back(Read());
    for (const auto& [rows, problem] : cases) {
        // The tables that the rows refer to are appended at the end, so they don't shift the line
        // numbers that the cases expect.
        WriteText(folder / "tables/a.txt",
                  rows + "table ColorListData  ColorId\n  1\ntable AnimationLists  AnimName\n  stand01\n");
        EXPECT_THAT(
            ProblemOf([&] { BakeCharacters(figures, schema, ReadRows(schema, folder / "tables"), folder / "out"); }),
            HasSubstr(problem));
    }
}
