/*
 * Checks the shared helpers for text, colour, curves, room tiles, lists, scene objects, enum
 * names, server constants and XML by calling them directly and comparing the results with worked
 * values. The tests share no fixture; each builds its own input, and the one on materials resets
 * the Engine before and after itself. Where a helper reports a problem through the log, a
 * LogReceiver local to the test catches the line for a later check. For the server constants, a
 * described record goes into Replace while one property is watched for its change.
 */
#include <gmock/gmock.h>

#include "core/collections/VtMDictionary.h"
#include "core/collections/VtUtilList.h"
#include "core/files/XmlTool.h"
#include "core/math/VtUtilArea.h"
#include "core/math/VtUtilColor.h"
#include "core/math/VtUtilCurve.h"
#include "core/scene/VtAuthoring.h"
#include "core/scene/VtUtilObject.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/settings/VtServerConstants.h"
#include "core/text/VtEnum.h"
#include "core/text/VtUtilText.h"
#include "engine/base/Log.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Engine.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/eVtSceneType.h"
#include "generated/enums/eWidgetRectKind.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/enums/Type_ItemGradeType.h"

using namespace VtUtil;
using testing::ElementsAre;

TEST(VtUtilText, FormatsJoinsAndSplitsTexts) {
    EXPECT_EQ(GetComma(1234567), "1,234,567");
    EXPECT_EQ(GetComma(-1000), "-1,000");
    EXPECT_EQ(GetComma(0), "0");
    // The unit changes at the exact power of 1024, before rounding: 1048575 bytes are 1023.999 KB,
    // which two decimals show as 1024.00 KB and not as 1.00 MB.
    const std::pair<uint32_t, const char*> sizes[] = {
        {1023, "1023 B"}, {1024, "1.00 KB"}, {1048575, "1024.00 KB"}, {1048576, "1.00 MB"}};
    for (auto [bytes, text] : sizes) EXPECT_EQ(GetMemoryString(bytes), text);
    EXPECT_EQ(MergeStrings(", ", {"a", "", "b"}), "a, , b");
    // Three separators give four entries, so a trailing one adds an empty text at the end. An
    // empty input is the exception and gives no entries instead of a single empty one.
    EXPECT_THAT(GetSplitListByString("a||b|", '|'), ElementsAre("a", "", "b", ""));
    EXPECT_TRUE(GetSplitListByString("", '|').empty());
    // This join also writes a separator after the last number. Splitting the result with
    // GetSplitListByString would therefore give a third, empty entry.
    EXPECT_EQ(GetSplitStringByList(std::vector{3, 5}, '|'), "3|5|");
    // Case must be ignored outside ASCII too: Ä and ä differ in their UTF-8 bytes, so lowering
    // only A to Z would miss this match.
    EXPECT_TRUE(IsContainStringIgnoreCase("Ein ÄPFEL 집", "äpfel 집"));
    EXPECT_FALSE(IsContainStringIgnoreCase("ab", "abc"));
}

TEST(VtUtilColor, ConvertsColoursToNumbersAndBack) {
    const Color red(1, 0, 0, 1);
    // Alpha is in the highest byte and red in the next, so opaque red is 0xFFFF0000. That exceeds
    // the largest int32_t, hence the cast, which makes it negative.
    EXPECT_EQ(Int32ToColor(int32_t(0xFFFF0000)), red);
    EXPECT_EQ(ColorToInt32(red), int32_t(0xFFFF0000));
    // Four different bytes show both a swapped channel and a loss on the way through the colour's
    // channels, for instance from cutting off where rounding is needed.
    EXPECT_EQ(ColorToInt32(Int32ToColor(0x12345678)), 0x12345678);
    EXPECT_EQ(GetGradeTextColor(Type_ItemGradeType::SS), GetGradeTextColor(Type_ItemGradeType::S));
    EXPECT_EQ(GetGradeTextColor(Type_ItemGradeType::E), Color(0, 0, 0, 1));
    // A byte is divided by 255, so 51 becomes 0.2, and alpha is 1 when it isn't given.
    EXPECT_EQ(CreateColor(255, 0, 51), Color(1, 0, 0.2f, 1));
}

TEST(VtUtilCurve, CurvesBeginAndEndAtTheirPoints) {
    const glm::vec2 a(1, 2), b(5, -2), c(9, 6), d(0, 4);
    // At 0 and 1 a single point has weight 1 and the others 0, so exact comparison of floats
    // works. The midpoints below have weights in quarters and eighths, which are exact too.
    for (float t : {0.0f, 1.0f}) {
        EXPECT_EQ(ComputeBezier3(a, b, c, t), t > 0 ? c : a);
        EXPECT_EQ(ComputeBezier4(a, b, c, d, t), t > 0 ? d : a);
    }
    EXPECT_EQ(ComputeBezier3(a, b, c, 0.5f), a / 4.0f + b / 2.0f + c / 4.0f);
    EXPECT_EQ(ComputeBezier4(a, b, c, d, 0.5f), (a + 3.0f * b + 3.0f * c + d) / 8.0f);
    // 0.5 to the power of 2 is 0.25, and a quarter of the way from 10 to 20 is 12.5. The two lines
    // after it show that numbers never leave the range, whatever t is.
    EXPECT_EQ(LerpPow(10, 20, 0.5f, 2), 12.5f);
    EXPECT_EQ(LerpPow(10, 20, 3, 2), 20);
    EXPECT_EQ(LerpPow(10, 20, -0.5f, 2), 10);
    // For vectors a negative t isn't limited before the power is taken: (-0.5) squared is 0.25,
    // which gives 1 of 4. The overload for numbers returns the start in the same situation.
    EXPECT_EQ(LerpPow(glm::vec3(0), glm::vec3(4), -0.5f, 2), glm::vec3(1));
    // A negative base with the exponent 0.5 has no real power, and pow gives NaN. The result must
    // be the start point, or NaN would spread into the position.
    EXPECT_EQ(LerpPow(glm::vec3(0), glm::vec3(4), -0.5f, 0.5f), glm::vec3(0));
    // The axes named by the last argument come from the second vector and the other one stays: x 4
    // and z 6 are new, y 2 is kept.
    EXPECT_EQ(SetVectorByCalType({1, 2, 3}, {4, 5, 6}, eXZ), glm::vec3(4, 2, 6));
}

TEST(VtUtilArea, ObjectsFitIntoRoomsAndOntoWalls) {
    using V = glm::ivec2;
    // Without the first flag the end is the last tile covered, so a length of 2 ends one tile
    // after the start. The second flag turns it from y to x.
    EXPECT_EQ(GetFootprintEnd(false, false, {0, 0}, 2, 1), V(0, 1));
    EXPECT_EQ(GetFootprintEnd(false, true, {0, 0}, 2, 1), V(1, 0));
    // With the first flag, which the walls below also carry, the end lies a full length away: 3 +
    // 2 = 5. The second flag turns the other way here, from x to y.
    EXPECT_EQ(GetFootprintEnd(true, false, {3, 1}, 2, 1), V(5, 1));
    EXPECT_EQ(GetFootprintEnd(true, true, {3, 1}, 2, 1), V(3, 3));
    const TileArea floor{false, {0, 0}, {9, 9}}, left{true, {0, 0}, {10, 2}}, right{true, {0, 0}, {2, 10}};
    // The area's end is inclusive: from (8, 8) a 2 by 2 object reaches (9, 9) and fits, while from
    // (9, 8) it would reach x 10.
    EXPECT_TRUE(CheckInArea(floor, false, false, {8, 8}, 2, 2));
    EXPECT_FALSE(CheckInArea(floor, false, false, {9, 8}, 2, 2));
    EXPECT_TRUE(CheckInWall(true, left.start, left.end, {2, 2}, false));
    EXPECT_FALSE(CheckInWall(true, left.start, left.end, {1, 2}, false));
    // An object may end at the edge where the wall ends, but it can't start there.
    EXPECT_TRUE(CheckInArea(left, {9, 2}, {10, 2}));
    EXPECT_FALSE(CheckInArea(left, {10, 2}, {10, 2}));
    // The rule about the start applies along the wall only. Here that is y, so x may already be 2,
    // its last value, while 3 is outside.
    EXPECT_TRUE(CheckInArea(right, {2, 9}, {2, 10}));
    EXPECT_FALSE(CheckInArea(right, {3, 9}, {3, 10}));
}

TEST(VtUtilList, ListsLeaveOutNullsAndDuplicates) {
    // All bits of the flag must be set: 6 & 5 is 4, not 5, so that check fails. A flag of 0 asks
    // for nothing and passes.
    EXPECT_TRUE(HasBitFlag(6, 4) && HasBitFlag(6, 0) && !HasBitFlag(6, 5));
    int something = 0;
    EXPECT_EQ(CompareNullObject(nullptr, &something), -1);
    EXPECT_EQ(CompareNullObject(&something, &something), 0);
    // A positive result puts 1 after 2, so sorting with this comparer starts with the largest
    // number.
    EXPECT_EQ(Int_Reverse_Comparer::Compare(1, 2), 1);
    std::vector<int*> there;
    ArrayToList(std::vector<int*>{nullptr, &something}, there);
    EXPECT_THAT(there, ElementsAre(&something));
    // An empty list becomes none rather than an array without items, so callers have to expect
    // IsNone.
    EXPECT_TRUE(ListToArray(List<int>::Empty()).IsNone());
    // AddItemToArray hands back the longer list, whereas the calls below change numbers in place
    // and return whether the item was added.
    List<int> numbers = AddItemToArray(List<int>{1}, 2);
    EXPECT_FALSE(AddItemToCollectionNoDuplicate(numbers, 2));
    EXPECT_TRUE(AddItemToCollectionNoDuplicate(numbers, 3));
    EXPECT_THAT(numbers, ElementsAre(1, 2, 3));

    // Sorting works with this local type, so visitTime is the only member it may rely on. The
    // latest visit comes first.
    struct Visit {
        int64_t visitTime;
    };
    List<Visit> visits = {{3}, {9}, {5}};
    EXPECT_EQ(SortUserVisitHistory(visits)[0].visitTime, 9);

    VtMDictionary<int, std::string> words;
    words.Add(7, "b");
    words.Add(3, "c");
    words.Add(7, "a");
    std::string all;
    auto add = [&](int key, const std::string& word) { all += std::to_string(key) + word; };
    words.ForEach(add);
    // Keys come in the order in which they were first added, not sorted, and the values of a key
    // stay together in their own order. That is why 7a precedes 3c although it was added last.
    EXPECT_EQ(all, "7b7a3c");
    words.ClearValueList(7);
    // Clearing the values keeps the key. Reading the absent key 9 gives an empty list, and as the
    // operands run from left to right, the last one proves that this read didn't add the key.
    EXPECT_TRUE(words.ContainsKey(7) && words[7].empty() && words[9].empty() && !words.ContainsKey(9));
    EXPECT_TRUE(words.ContainsValue("c") && !words.ContainsValue("a"));
}

TEST(VtUtilObject, MaterialsAreDestroyedUnlessTheyWereLoaded) {
    Engine::Reset();
    std::vector<Component*> parts;
    for (const char* name : {"b1", "B", "_x", "a", "10"}) parts.push_back(&Node::Create(name).Add<Renderer>());
    SortByName(parts);
    std::string order;
    for (Component* part : parts) order += part->GetNode().name + " ";
    // Underscores come before digits and digits before letters, and case is ignored. Plain
    // character codes would give 10, B, _x, a, b1 instead.
    EXPECT_EQ(order, "_x 10 a B b1 ");

    Renderer& renderer = static_cast<Renderer&>(*parts[0]);
    Ref<Material> wood = Material::Make(), iron = Material::Make();
    // Nulls are left out in both calls below. By default repeats are too, which leaves two
    // materials; with false the second wood counts again, which makes three.
    renderer.SetSharedMaterials({wood, nullptr, iron, wood});
    EXPECT_THAT(GetMaterials(renderer), ElementsAre(wood, iron));
    EXPECT_EQ(GetMaterials(renderer, false).size(), 3);

    // DestroyMaterial empties the Ref it is given, so it gets a second one, and wood remains to
    // show whether the material still exists.
    Ref<Material> held = wood;
    DestroyMaterial(held);
    EXPECT_TRUE(wood && !held);  // the material itself is destroyed at the end of the frame
    Engine::Frame(0.1f);
    Asset::DestroyLeft();
    EXPECT_FALSE(wood);
    // A loaded material is only let go: the Ref is emptied but the material stays. Passing true as
    // the second argument destroys it all the same.
    iron->loaded = true;
    held = iron;
    DestroyMaterial(held);
    Asset::DestroyLeft();
    EXPECT_TRUE(iron && !held);
    held = iron;
    DestroyMaterial(held, true);
    Asset::DestroyLeft();
    EXPECT_FALSE(iron);
    Engine::Reset();
    Asset::DestroyUnused();
}

TEST(VtUtilTemplate, AMissingTemplateIsNullAndLogged) {
    EXPECT_EQ(GetUnitTemplateName("Objects.v2/Tree01.template"), "Tree01");
    // The dot in the folder name must not be taken for the start of an extension, so only the part
    // after the last slash may be searched for one.
    EXPECT_EQ(GetUnitTemplateName("Objects.v2/Tree01"), "Tree01");
    // Declared before the receiver, which writes to it by reference, so that it is destroyed after
    // it.
    std::string line;
    LogReceiver log([&](const LogLine& l) { line = l.text; });
    EXPECT_EQ(InstantiateTemplate("Nowhere/Nothing", eBundleNameType::UI), nullptr);
    EXPECT_THAT(line, testing::HasSubstr("Nowhere/Nothing"));
}

TEST(VtEnum, FindsValuesByNameAndNamesByValue) {
    EXPECT_EQ(VtEnum::eVtSceneType_GetValue("MainRoom"), eVtSceneType(3));
    // Names are case-sensitive, and an unknown one gives a fallback that belongs to the enum:
    // None, Max or, below, a fixed number. Callers can't test for one common value.
    EXPECT_EQ(VtEnum::eVtSceneType_GetValue("mainroom"), eVtSceneType::None);
    EXPECT_EQ(VtEnum::Ref_GameString_GetValue("?"), Ref_GameString::Max);
    EXPECT_EQ(int(VtEnum::Ref_MessageBox_GetValue("?")), 7477);
    EXPECT_EQ(int(VtEnum::Ref_AnimationLists_GetValue("?")), 1010);
    EXPECT_EQ(int(VtEnum::Ref_PushData_GetValue("?")), 32);
    EXPECT_EQ(int(VtEnum::eWidgetRectKind_GetValue("?")), 100);
    EXPECT_EQ(uint64_t(VtEnum::eVtDebug_GetValue("Network")), 4096);
    EXPECT_EQ(uint64_t(VtEnum::eVtDebug_GetValue("network")), 0);
    EXPECT_EQ(VtEnum::eVtSortingLayer_GetName(eVtSortingLayer(9)), "UI");
    EXPECT_EQ(VtEnum::eBundleNameType_GetName(eBundleNameType::skins_boy01_back), "skins_boy01_back");
    // The way from value to name has no fallback: a value without a name throws.
    EXPECT_THROW(VtEnum::eVtSceneType_GetName(eVtSceneType(50)), std::out_of_range);
    EXPECT_EQ(VtEnum::GetAllSkeletonRendererParts().size(), 21);
}

namespace {
struct FromServer {
    int32_t NICK_MAX_COUNT = 0;
    int32_t USER_HEART_MAX = 7000;
    bool WAKEUP_PROMOTION = true;
    float MARKET_ITEM_LIMIT = 3;  // ignored, since the constant is an int
    bool CASH_GOODS_SALE_GROUP = true;
    RECORD_TYPE(FromServer)
};
}  // namespace
// Replace pairs the fields with the constants by name, so a field has to be listed here to take
// part.
DESCRIBE(FromServer, void, FIELD(NICK_MAX_COUNT), FIELD(USER_HEART_MAX), FIELD(WAKEUP_PROMOTION),
         FIELD(MARKET_ITEM_LIMIT), FIELD(CASH_GOODS_SALE_GROUP))

TEST(VtServerConstants, TheServerReplacesThemByName) {
    VtServerConstants constants;
    EXPECT_EQ(constants.FindProperty("GUILD_DANATE_BADGEMAX")->ToNumber(), 99'999'999);
    int told = 0;
    // The property is held across Replace, so reading 7000 from it later shows that it was updated
    // in place and that watchers needn't look it up again.
    Watched<ObservableBase> hearts = constants.FindProperty("USER_HEART_MAX");
    hearts->changed.Add([&] { ++told; });
    // An empty box changes nothing: the constant keeps 5000 and the watcher isn't told, which is
    // why told ends at 1 and not 2.
    constants.Replace(Box<FromServer>());
    EXPECT_EQ(constants.USER_HEART_MAX(), 5000);
    constants.Replace(Box<FromServer>(FromServer()));
    EXPECT_EQ(constants.USER_HEART_MAX(), 7000);
    EXPECT_EQ(hearts->ToNumber(), 7000);
    EXPECT_EQ(told, 1);
    EXPECT_EQ(constants.NICK_MAX_COUNT(), 0);  // the reply sets it to 0
    EXPECT_TRUE(constants.WAKEUP_PROMOTION());
    EXPECT_EQ(constants.MARKET_ITEM_LIMIT(), 20);
    EXPECT_EQ(constants.REQUEST_MAX_COUNT(), 10);  // not in the reply, so it stays
}

TEST(XmlTool, OnlyADamagedDocumentIsAnError) {
    TempFolder folder;
    int errors = 0;
    LogReceiver log([&](const LogLine& line) { errors += line.level == LogLevel::Error; });
    const std::string path = folder.path + "/a.xml";
    auto document = XmlTool::loadXml(std::vector<uint8_t>{'<', 'a', '/', '>'});
    ASSERT_TRUE(document && XmlTool::writeXml(path, *document));
    std::string content;
    Files::Read(path, content);
    // The file begins with the UTF-8 byte order mark directly before the first tag, so loading
    // from a path has to accept the mark.
    EXPECT_THAT(content, testing::StartsWith("\xEF\xBB\xBF<"));
    EXPECT_TRUE(XmlTool::loadXml(path));
    // A missing file and empty data give no document but log no error. Callers can thus try a file
    // that may not exist; the unclosed element below is what counts as damage.
    EXPECT_FALSE(XmlTool::loadXml(folder.path + "/none.xml"));
    EXPECT_FALSE(XmlTool::loadXml(std::vector<uint8_t>()));
    EXPECT_EQ(errors, 0);
    Files::Write(path, "<a>");
    EXPECT_FALSE(XmlTool::loadXml(path));
    EXPECT_EQ(errors, 1);
}

TEST(VtAuthoring, SaysWhatCannotBeCompared) {
    std::string line;
    LogReceiver log([&](const LogLine& l) { line = l.text; });
    // The check runs in the constructor, so the line is logged before anything is compared.
    VtDisplayAttribute flag("isOpen", true, eOperatorKind::Less);
    EXPECT_EQ(line, "VtDisplayAttribute Error! < Bool does not allow Less >");
    // The arguments name the Int kind together with an enum's type. Nothing is thrown; the
    // attribute is built with the kind UnDefined.
    EXPECT_EQ(VtDisplayAttribute("kind", eValueKind::Int, TypeOf<eValueKind>(), {1}).CheckValueKind,
              eValueKind::UnDefined);
}
