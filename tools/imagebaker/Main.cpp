// imagebaker SHEET FOLDER: writes each sprite of a sheet as FOLDER/NAME.png.
#include <cstdio>

#include "artbaker/Sheet.h"

int main(int count, char** words) try {
    if (count != 3) throw std::runtime_error("expected SHEET FOLDER");
    const std::string folder = words[2];
    const SheetDrawing sheet = ReadSheet(words[1]);
    for (const SpriteDrawing& sprite : sheet.sprites) WritePng(Paint(sprite), folder + "/" + sprite.name + ".png");
    WriteDependencies(folder, sheet.sources);
    // Comes last because an exception in a step above jumps past it to the handler. The mark lies
    // beside the folder, not inside it: "out/a" gets "out/a.done".
    WriteText(folder + ".done", "");
    return 0;
} catch (const std::exception& problem) {
    std::fprintf(stderr, "imagebaker: %s\n", problem.what());
    return 1;
}
