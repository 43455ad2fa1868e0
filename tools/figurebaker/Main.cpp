// Bakes the figures in content/figures. The README.md in that folder describes the source files.
#include <algorithm>
#include <iostream>

#include "artbaker/Sheet.h"
#include "figurebaker/Characters.h"
#include "figurebaker/Look.h"
#include "figurebaker/SkeletonWriter.h"

namespace {

const char* const USAGE =
    "figurebaker figure FOLDER OUT                           the sprites and skeletons of one figure\n"
    "figurebaker characters SCHEMA CONTENT OUT               the templates and icons that the tables ask for\n"
    "figurebaker look OUT.png FOLDER OUTFIT... [in MOTION...]  a contact sheet, or film strips\n";

// The path is made absolute first, because a relative one such as "people" has too few parents to
// climb. From content/figures/people, two steps up and "art" lead to content/art. canonical()
// throws if the folder doesn't exist.
Figure ReadFigure(const std::string& argument) {
    const std::filesystem::path folder = std::filesystem::canonical(argument);
    return {folder, folder.parent_path().parent_path() / "art"};
}

void Bake(const std::string& folder, const std::string& out) {
    const Figure figure = ReadFigure(folder);
    BakeFigure(figure, out);
    std::vector<std::string> sources = figure.drawings.Sources();
    sources.insert(sources.end(), figure.sources.begin(), figure.sources.end());
    // The folder itself is listed as a source, besides the files in it.
    sources.push_back(folder);
    WriteDependencies(out, sources);
}

}  // namespace

int main(int argc, char** argv) {
    const std::vector<std::string> words(argv + 1, argv + argc);
    try {
        if (words.size() == 3 && words[0] == "figure") {
            Bake(words[1], words[2]);
        } else if (words.size() == 4 && words[0] == "characters") {
            const std::filesystem::path content = words[2];
            const Schema schema = Schema::Read(words[1]);
            BakeCharacters(ReadFigures(content), schema, ReadRows(schema, content / "tables"), words[3]);
        } else if (words.size() >= 4 && words[0] == "look") {
            // The search begins after the first outfit, so Look gets at least one, which it needs
            // to choose an outfit for each row.
            const auto in = std::find(words.begin() + 4, words.end(), "in");
            // Skips the word "in" if it is there. Without it, the list of motions is empty and
            // Look draws the contact sheet.
            Look(ReadFigure(words[2]), {words.begin() + 3, in}, {in + (in != words.end()), words.end()}, words[1]);
        } else {
            // Wrong arguments end with code 2, and a failure during the work with code 1.
            std::cerr << USAGE;
            return 2;
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
