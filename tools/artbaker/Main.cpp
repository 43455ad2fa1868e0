// Bakes the game's pictures: a folder of drawings becomes textures with an index.
//
//   artbaker SHEET OUT                          bakes the folder SHEET into the folder OUT; OUT.d lists the sources
//   artbaker look OUT.png COLOUR SHEET [WORD]   one picture of all sprites whose names hold WORD, to look at

#include <cstdio>

#include "Sheet.h"

namespace {

void Bake(const std::string& folder, const std::string& out) {
    SheetDrawing sheet = HasDestination(folder) ? ReadSheet(folder) : SheetDrawing();
    BakeSheet(sheet, out);
    sheet.sources.push_back(folder);
    WriteDependencies(out, sheet.sources);
}

void Look(const std::string& out, const std::string& ground, const std::string& folder, const std::string& word) {
    SheetDrawing sheet = ReadSheet(folder);
    std::erase_if(sheet.sprites,
                  [&](const SpriteDrawing& sprite) { return sprite.name.find(word) == std::string::npos; });
    WritePng(PaintContactSheet(sheet.sprites, std::stoi(ground, nullptr, 16)), out);
}

}  // namespace

int main(int count, char** words) {
    try {
        if (count >= 5 && std::string(words[1]) == "look") {
            Look(words[2], words[3], words[4], count > 5 ? words[5] : "");
        } else if (count == 3) {
            Bake(words[1], words[2]);
        } else {
            std::fprintf(stderr, "artbaker SHEET OUT | artbaker look OUT.png COLOUR SHEET [WORD]\n");
            return 2;
        }
        return 0;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "artbaker: %s\n", problem.what());
        return 1;
    }
}
