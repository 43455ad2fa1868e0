/*
 * Checks how versions such as VER_01_002 are looked up in a patch list, and that the local version
 * and the bundles' versions can be used again after storing.
 */
#include <gmock/gmock.h>

#include <pugixml.hpp>

#include "core/files/XmlTool.h"
#include "engine/device/TempFolder.h"
#include "game/startup/content/PatchVersion.h"

using testing::ElementsAre;

TEST(PatchVersion, ReadsRemovesAndStoresVersions) {
    const TempFolder folder;
    const std::string path = folder.path + "/patch.xml";
    auto previousOf = [&](const std::string& last) {
        Files::Write(path, "<VERSIONS><PATCH LastVersion=\"" + last +
                               "\"/><MAJOR value=\"1\"><MINOR value=\"1\"/><MINOR value=\"2\"/></MAJOR>"
                               "<MAJOR value=\"2\"><MINOR value=\"0\"/><MINOR value=\"5\"/></MAJOR></VERSIONS>");
        return PatchVersion::getPreviousVersion(path);
    };
    // The first version's predecessor is VER_00_000, that of 2.0 is the last minor version of
    // major 1, and an unlisted version gives an empty text.
    EXPECT_EQ(previousOf("VER_01_001"), "VER_00_000");
    EXPECT_EQ(previousOf("VER_01_002"), "VER_01_001");
    EXPECT_EQ(previousOf("VER_02_000"), "VER_01_002");
    EXPECT_EQ(previousOf("VER_03_000"), "");

    const std::shared_ptr<pugi::xml_document> document = XmlTool::loadXml(path);
    // Lists what follows 1.1 within major 1, so major 2 is left out.
    EXPECT_THAT(PatchVersion::getPatchList(*document, 1, 1), ElementsAre("VER_01_002"));
    EXPECT_TRUE(PatchVersion::removeVersionNode(*document, 1, 2));
    EXPECT_FALSE(PatchVersion::removeVersionNode(*document, 1, 2));
    EXPECT_THAT(PatchVersion::getPatchList(*document, 1, 1), ElementsAre());

    EXPECT_FALSE(PatchVersion::setVersion("VER_1"));
    EXPECT_TRUE(PatchVersion::setVersion("VER_01_010"));
    // The stored version is VER_01_010, so a different minor number still passes here.
    EXPECT_TRUE(PatchVersion::isEqualToLocalVersion("VER_01_009"));
    EXPECT_FALSE(PatchVersion::isEqualToLocalVersion("VER_02_000"));

    // The quotes in the second name check that it survives being stored and read.
    const std::map<std::string, int32_t> versions = {{"field", 3}, {"ui \"new\"", 12}};
    EXPECT_THAT(PatchVersion::getAssetBundleVerList(), ElementsAre());
    EXPECT_TRUE(PatchVersion::setAssetBundleVerList(versions));
    EXPECT_EQ(PatchVersion::getAssetBundleVerList(), versions);
}
