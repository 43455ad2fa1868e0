// Packs the game's assets: packer TARGET_FOLDER SOURCE_FOLDER...
//
// Each subfolder of a source folder becomes one packed file. Subfolders with the same name are merged, for example
// one with hand-written files and one with baked files.
#include <filesystem>
#include <iostream>

#include "engine/asset/Packer.h"

static const char* const MANIFEST = "quillbrookden";

// Links the files of a folder and its subfolders into another folder. Fails if a file of the same name exists there.
static void Gather(const std::filesystem::path& source, const std::filesystem::path& target) {
    std::filesystem::create_directories(target);
    for (const auto& entry : std::filesystem::directory_iterator(source)) {
        if (entry.path().filename().string().starts_with('.')) continue;
        const std::filesystem::path to = target / entry.path().filename();
        if (entry.is_directory())
            Gather(entry.path(), to);
        else
            std::filesystem::create_symlink(entry.path(), to);
    }
}

int main(int argc, char** argv) {
    if (argc < 3) {
        std::cerr << "usage: packer TARGET_FOLDER SOURCE_FOLDER...\n";
        return 2;
    }
    const std::filesystem::path target = argv[1], gathered = target.string() + ".sources";
    try {
        std::filesystem::remove_all(gathered);
        std::filesystem::remove_all(target);  // also removes bundles that are no longer made
        std::filesystem::create_directories(target);
        for (int i = 2; i < argc; ++i) Gather(std::filesystem::absolute(argv[i]), gathered);
    } catch (const std::filesystem::filesystem_error& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
    const std::vector<std::string> problems = Packer::Pack(gathered.string(), target.string(), MANIFEST);
    for (const std::string& problem : problems) std::cerr << problem << "\n";
    return problems.empty() ? 0 : 1;
}
