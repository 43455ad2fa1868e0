/*
 * Checks how ReadRows turns the text of table files into cells, using the project's own schema.
 * Read puts the text into a temporary folder as a.txt, with an optional b.txt, and returns the
 * rows by table name. The tests cover the values and defaults of cells, tables that are spread
 * over two files, and the exact message for each kind of mistake.
 */
#include <gmock/gmock.h>

#include <fstream>

#include "engine/device/TempFolder.h"
#include "tablebaker/Rows.h"

namespace {

std::map<std::string, std::vector<TableRow>> Read(const std::string& text, const std::string& secondFile = "") {
    // Read once and shared by all calls. The path is relative, so the tests have to run in the
    // project's root folder.
    static const Schema schema = Schema::Read("schema");
    const TempFolder temporary;
    const std::filesystem::path folder = temporary.path;
    std::ofstream(folder / "a.txt") << text;
    std::ofstream(folder / "b.txt") << secondFile;
    return ReadRows(schema, folder);
}

}  // namespace

TEST(TableBaker, CellsFollowTheColumnsInTheLineTable) {
    // The first ItemData line lists columns that each row fills in order, and defaults written as
    // column=value. A line that is indented further continues the one above. Name covers a text
    // for each language, so row 7 gives three.
    auto rows = Read(
        "# Things.\n"
        "table OpenData  OpenDataId OpenType\n  4  HAVEITEM\n"
        "table ItemData  ItemId IconId\n    Name  IsShow=true BuyPriceType=HEART\n"
        "  7  chair  \"나무 의자\" Chair \"木, 椅子\"  IsShow=false OpenDataId=4,4 OpenValue=1,-2  # the first\n"
        "    BuffName=\"a b\",c d  Desc=\"one\\ntwo # three\" - -\n\n"
        "  8  -\n    -\n"
        "table ItemData  ItemId\n  9\n");
    const std::vector<TableRow>& items = rows["ItemData"];
    // Rows 7 and 8 come from the first ItemData block and row 9 from the second. Both blocks add
    // to one list, in the order of the text.
    ASSERT_EQ(items.size(), 3u);
    static const Schema schema = Schema::Read("schema");
    // Cells are in the order of the schema's columns, not of the line "table", so the index is
    // looked up there. The column has to exist in ItemData.
    auto cell = [&](size_t row, const std::string& column) {
        const std::vector<SchemaMember>& columns = schema.FindTable("ItemData")->members;
        return items[row].cells[size_t(
            std::find_if(columns.begin(), columns.end(), [&](auto& c) { return c.name == column; }) - columns.begin())];
    };
    EXPECT_EQ(cell(0, "Name_Kor"), Cell("나무 의자"));
    EXPECT_EQ(cell(0, "Name_Jpn"), Cell("木, 椅子"));
    // The row's own IsShow=false wins over the default true of the line "table". Row 8 doesn't set
    // it and keeps 1.
    EXPECT_EQ(cell(0, "IsShow"), Cell(int64_t(0)));
    EXPECT_EQ(cell(0, "BuyPriceType"), Cell(int64_t(2)));
    // A list is stored as one text, with its commas turned into '|'. That is why a text in a list
    // can't contain '|'.
    EXPECT_EQ(cell(0, "OpenValue"), Cell("1|-2"));
    EXPECT_EQ(cell(0, "BuffName_Kor"), Cell("a b|c"));
    EXPECT_EQ(cell(0, "BuffName_Eng"), Cell("d"));
    // Inside quotes, \n becomes a line break and # doesn't start a comment.
    EXPECT_EQ(cell(0, "Desc_Kor"), Cell("one\ntwo # three"));
    EXPECT_EQ(cell(1, "IconId"), Cell());
    EXPECT_EQ(cell(1, "IsShow"), Cell(int64_t(1)));
    EXPECT_EQ(cell(1, "ReqItemId"), Cell());
    // Defaults end with their block: HEART belongs to the first ItemData line, and row 9 is under
    // the second.
    EXPECT_EQ(cell(2, "BuyPriceType"), Cell());
}

TEST(TableBaker, ATableGoesOnInAnotherFileWithOtherKeys) {
    const std::string levels = "table LevelTable  UserLevel\n", formats = "table StringFormat  Enum\n";
    // Keys must differ across files, not just within one. Keys 1 and 2 make two rows, but the same
    // key in both files is a fault, for numbers and for names.
    EXPECT_EQ(Read(levels + "  1\n", levels + "  2\n")["LevelTable"].size(), 2u);
    EXPECT_THROW(Read(levels + "  1\n", levels + "  1\n"), RowError);
    EXPECT_THROW(Read(formats + "  day\n", formats + "  day\n"), RowError);
}

TEST(TableBaker, FaultsNameTheirCell) {
    const std::string item = "table ItemData  ItemId BuyPriceType\n  7  ";
    const struct {
        std::string text;
        const char* fault;
    } cases[] = {
        {item + "GOLDD\n",
         "2: ItemData 7, BuyPriceType: Ref_PriceType has no 'GOLDD'; its names stand in schema/enums/kinds.txt"},
        {"table UIString  String_ID\n  Btn_Opne\n",
         "2: UIString, String_ID: Ref_UIString has no 'Btn_Opne'; its names stand in schema/enums/uistrings.txt"},
        {item + "GOLD\n  7  CASH\n", "3: ItemData 7, ItemId: there is such a row already, at content/tables/a.txt:2"},
        {item + "- ReqItemId=7,8\n", "2: ItemData 7, ReqItemId: there is no ItemData 8"},
        {item + "- MaxStack=1.5\n", "2: ItemData 7, MaxStack: expected a whole number, found '1.5'"},
        {item + "- MaxStack=3000000000\n", "2: ItemData 7, MaxStack: expected a whole number, found '3000000000'"},
        {item + "- IsShow=yes\n", "2: ItemData 7, IsShow: expected true or false, found 'yes'"},
        {item + "- IconId=a,b\n",
         "2: ItemData 7, IconId: expected one value, found a list; a text with commas stands in quotes"},
        {item + "- BuffNameValue=a|b\n", "2: ItemData 7, BuffNameValue: texts in lists can't hold '|'"},
        {item + "- Name=a b\n", "2: the text for Name_Jpn is missing"},
        {item + "- Price=1\n", "2: ItemData has no column 'Price'"},
        {item + "- 5\n", "2: '5' is one cell too many"},
        {item + "- IconId=a IconId=b\n", "2: IconId stands twice in the row"},
        {item + "- IconId=\"a\n", "2: a text in quotes has no end"},
        {"table ItemData  IconId\n  chair\n", "2: ItemData without a key, ItemId: the row needs a key"},
        {"table ItemData  ItemId\n  -\n", "2: ItemData without a key, ItemId: the row needs a key"},
        {"table Items  ItemId\n  7\n", "1: there is no table 'Items'"},
        {"  7\n", "1: expected a line 'table' above"},
    };
    for (const auto& test : cases) {
        try {
            Read(test.text);
            ADD_FAILURE() << "expected: " << test.fault;
        } catch (const RowError& error) {
            // Read puts the text of each case into a.txt, so the expected faults start at the line
            // number.
            EXPECT_EQ(error.what(), std::string("content/tables/a.txt:") + test.fault);
        }
    }
}
