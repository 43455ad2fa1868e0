/*
 * Checks the schema from its text form to the generated C++. The first three tests use headers
 * generated at build time from test declarations, and compare the classes and their runtime
 * descriptions with what is expected. The fault test gives Schema::Read one small faulty file at a
 * time and compares the whole message. The last test runs the generator as a separate process on a
 * temporary folder, and judges it by its exit code and by which output files it rewrites, keeps or
 * removes.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "engine/device/TempFolder.h"
#include "generated/data/DBC_TestFruit.h"
#include "generated/data/DBC_TestSeed.h"
#include "generated/enums/Ref_TestFruit.h"
#include "generated/net/baskets.h"
#include "generated/net/orchard.h"
#include "generated/net/paid.h"
#include "schema/Schema.h"

namespace {

// Each member of a record as "name type", read from the generated description.
std::vector<std::string> MembersOf(const Type& type) {
    // The type's own name comes first, then the key and the element if it has them. So a
    // dictionary reads "fruits Dict Ref_TestFruit Basket", a list "MatesArray List Ref_TestFruit",
    // and a plain number "state int32".
    std::vector<std::string> members;
    for (const Member& member : type.members) {
        std::string text = std::string(member.name) + " " + member.type->name;
        if (member.type->key) text += std::string(" ") + member.type->key->name;
        if (member.type->element) text += std::string(" ") + member.type->element->name;
        members.push_back(text + (member.kind == MemberKind::Field ? "" : " read-only"));
    }
    return members;
}

// A schema folder of its own for a test. The member path is initialised from temporary, so it has
// to stay declared after it.
struct Folder {
    TempFolder temporary;
    std::filesystem::path path = temporary.path;
    void Write(const std::string& file, const std::string& text) const {
        // An ofstream doesn't create folders. Without this, writing "tables/a.txt" into the empty
        // folder would fail without an exception.
        std::filesystem::create_directories((path / file).parent_path());
        // The stream is a temporary object, so the file is closed at the end of this statement,
        // before a reader or the generator opens it. An existing file is replaced, which the
        // generator test relies on.
        std::ofstream(path / file) << text;
    }
};

}  // namespace

TEST(Schema, MessagesBecomeDescribedRecords) {
    EXPECT_THAT(MembersOf(TypeOf<Tree>()),
                testing::ElementsAre("type Tree_Type", "class Text", "state int32", "fruits Dict Ref_TestFruit Basket",
                                     "neighbour Box Tree"));
    EXPECT_THAT(MembersOf(TypeOf<PickRes>()),
                testing::ElementsAre("trees Box ModifiedInfo", "notes Value", "pickedAt Date"));
    EXPECT_EQ(TypeOf<OldTree>().base, &TypeOf<Tree>());
    EXPECT_EQ(Type::ByName("Basket"), &TypeOf<Basket>());
    EXPECT_EQ(Tree::STATE_RIPE, 1);

    // Texts, dictionaries and boxes of a new record start as None, while an enumeration starts at
    // a value. The C++ member is class_ because class is a keyword, but the description keeps the
    // name "class".
    OldTree tree;
    EXPECT_TRUE(tree.class_.IsNone() && tree.fruits.IsNone() && tree.neighbour.IsNone());
    EXPECT_EQ(tree.type, Tree::Type::Small);
    tree.class_ = "oak";
    tree.neighbour.Make().state = 3;
    tree.fruits[Ref_TestFruit::Pear].contents = {1, 2};
    PickReq request;
    request.tree = tree;
    // The request was filled before this change, so its neighbour must still have state 3 below.
    // Assigning a record copies what is in its boxes too.
    tree.neighbour->state = 4;

    const Req_Nimbo& sent = request;
    EXPECT_EQ(sent.GetUrl(), "velmora_game://v1/orchard/pick");
    EXPECT_EQ(&sent.GetType(), &TypeOf<PickReq>());
    void* owner = request.tree.Get();
    // The member "class" is declared in Tree, so Find has to look through the base of OldTree as
    // well.
    const Member* name = TypeOf<OldTree>().Find("class", owner);
    ASSERT_TRUE(name);
    EXPECT_EQ(*static_cast<const Text*>(name->In(owner)), "oak");
    EXPECT_EQ(request.tree->neighbour->state, 3);
    EXPECT_EQ(request.tree->fruits[Ref_TestFruit::Pear].contents.size(), 2u);
    EXPECT_TRUE((std::is_same_v<PickReq::Reply, PickRes>));
    EXPECT_TRUE(ShakeReq().GetUrl().empty());
    EXPECT_THAT(PAID_REPLIES, testing::ElementsAre("PickRes"));
}

TEST(Schema, EnumerationsKeepTheirNames) {
    const Type& type = TypeOf<Ref_TestFruit>();
    EXPECT_EQ(type.ValueOf("Pear"), 1001);
    // The word default is reserved in C++, so the enumerator has an underscore. Lookup by name
    // still takes the schema's spelling.
    EXPECT_EQ(type.ValueOf("default"), int64_t(Ref_TestFruit::default_));
    EXPECT_STREQ(type.NameOf(-1), "None");
    EXPECT_EQ(TypeOf<Tree::Type>().ValueOf("Large"), 1);
}

TEST(Schema, TablesBecomeRowClasses) {
    EXPECT_THAT(
        MembersOf(TypeOf<DBC_TestFruit>()),
        testing::ElementsAre("FruitId int32", "Kind Ref_TestFruit", "Name_Kor Text", "Name_Eng Text", "Name_Jpn Text",
                             "Price int64", "Weight float", "IsRipe bool", "MatesArray List Ref_TestFruit",
                             "Hint_KorArray List Text", "Hint_EngArray List Text", "Name Text read-only",
                             "HintArray List Text read-only"));
    DBC_TestFruit row;
    // A text column of a new row isn't None, unlike the text of a new record such as class_ above.
    EXPECT_FALSE(row.Name_Kor.IsNone());
    row.Name_Kor = "사과";
    EXPECT_EQ(row.GetName(), "사과");
    Text name;
    // Index 11 is the read-only "Name", after the eleven stored columns 0 to 10. It has no field
    // of its own, so its value comes through read, which must agree with GetName.
    TypeOf<DBC_TestFruit>().members[11].read(&row, &name);
    EXPECT_EQ(name, "사과");
    EXPECT_TRUE((std::is_same_v<DBC_TestSeed::Key, RowName>));
    EXPECT_THAT(DBC_TestSeed::TITLES, testing::ElementsAre(testing::StrEq("Seed"), testing::StrEq("What it becomes")));
}

TEST(Schema, FaultsNameFileAndLine) {
    const std::string BASES = "record Req_Nimbo\nrecord Res_Nimbo\n";
    struct {
        const char* file;
        std::string text;
        // The complete message. Its path starts at "schema/" and not at the temporary folder, so
        // it is the same in every run.
        const char* fault;
    } cases[] = {
        {"messages/a.txt", "record A\n  goods Goods[]\n", "schema/messages/a.txt:2: unknown type 'Goods'"},
        {"messages/a.txt", "record A\n\nrecord A\n",
         "schema/messages/a.txt:3: 'A' is declared already, in schema/messages/a.txt:1"},
        {"messages/a.txt", "record A\n  id int\n\nrecord B : A\n  id int\n",
         "schema/messages/a.txt:5: 'id' stands twice in B"},
        {"messages/a.txt", "record A\n  id int = now\n", "schema/messages/a.txt:2: 'id' can't start as now"},
        {"messages/a.txt", "record A : Z\n", "schema/messages/a.txt:1: the base 'Z' does not exist"},
        {"messages/a.txt", "record A : B\nrecord B : A\n", "schema/messages/a.txt:1: the bases of 'A' form a ring"},
        {"messages/a.txt", BASES + "request GoReq \"x\" -> GoRes\n",
         "schema/messages/a.txt:3: the reply 'GoRes' does not exist"},
        {"messages/a.txt", "record A paid\n", "schema/messages/a.txt:1: unexpected 'paid'"},
        {"messages/a.txt", BASES + "request GoReq \"x -> GoRes\n",
         "schema/messages/a.txt:3: the text in quotes has no end"},
        {"messages/a.txt", "record A\n  m {float: int}\n",
         "schema/messages/a.txt:2: a key is an int, an int64, a text or an enumeration"},
        {"messages/a.txt", "  id int\n", "schema/messages/a.txt:1: an indented line without a declaration above it"},
        {"messages/a.txt", "recrod A\n", "schema/messages/a.txt:1: unknown word 'recrod'"},
        {"messages/a.txt", "table A\n  Id int\n", "schema/messages/a.txt:1: 'table' does not belong into messages/"},
        {"enums/a.txt", "enum A\n  X 1\n  X 2\n", "schema/enums/a.txt:3: 'X' stands twice in A"},
        {"enums/a.txt", "enum A\n  X 3000000000\n", "schema/enums/a.txt:2: the value has more than 32 bits"},
        {"tables/a.txt", "table A\n  Rate float\n", "schema/tables/a.txt:2: the key column is an int or a text"},
        {"tables/a.txt", "table A\n  Id int\n  When date\n", "schema/tables/a.txt:3: no column holds such values"},
        {"tables/a.txt", "table A\n  Id int \"Key\"\n  Size int\n",
         "schema/tables/a.txt:3: either all columns have titles or none"},
    };
    for (const auto& test : cases) {
        // A new folder for each case, so that the file of an earlier case can't add a fault.
        Folder folder;
        folder.Write(test.file, test.text);
        try {
            Schema::Read(folder.path);
            // Reached only if Read accepts the text. The loop then goes on, so one run reports
            // each case that fails.
            ADD_FAILURE() << "no fault found, but expected: " << test.fault;
        } catch (const SchemaError& error) {
            EXPECT_STREQ(error.what(), test.fault);
        }
    }
}

TEST(Schema, GeneratorTouchesOnlyWhatChanged) {
    Folder folder;
    // GENERATOR is a string literal that the build defines. Its error output is dropped, since one
    // run below is meant to fail; a result of 0 means success.
    auto generate = [&] {
        return std::system(
            (GENERATOR " " + folder.path.string() + " " + folder.path.string() + "/out 2>/dev/null").c_str());
    };
    // The test sets files to the clock's zero time as a mark. A file that the generator writes
    // again gets the current time and loses the mark.
    auto isOld = [&](const char* file) {
        return std::filesystem::last_write_time(folder.path / "out" / file) == std::filesystem::file_time_type();
    };
    folder.Write("tables/a.txt", "table Apple\n  Id int\n\ntable Pear\n  Id int\n\ntable Plum\n  Id int\n");
    ASSERT_EQ(generate(), 0);
    for (const char* file : {"data/DBC_Apple.h", "data/DBC_Pear.h", "net/paid.h"})
        std::filesystem::last_write_time(folder.path / "out" / file, {});

    // Apple stays as it was, Pear gets a column and Plum disappears. So one run shows a header
    // left alone, one rewritten and one deleted.
    folder.Write("tables/a.txt", "table Apple\n  Id int\n\ntable Pear\n  Id int\n  Size int\n");
    ASSERT_EQ(generate(), 0);
    EXPECT_TRUE(isOld("data/DBC_Apple.h") && isOld("net/paid.h"));
    EXPECT_FALSE(isOld("data/DBC_Pear.h"));
    EXPECT_FALSE(std::filesystem::exists(folder.path / "out/data/DBC_Plum.h"));

    // A table without columns is refused. Pear is gone from the source too, but its header must
    // survive, because a failed run may not remove earlier output.
    folder.Write("tables/a.txt", "table Apple\n");
    EXPECT_NE(generate(), 0);
    EXPECT_TRUE(std::filesystem::exists(folder.path / "out/data/DBC_Pear.h"));
}
