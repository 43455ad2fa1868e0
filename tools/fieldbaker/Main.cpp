// Bakes the templates of the game's fields, such as the home, from the plans in content/fields (see its README.md).
#include <iostream>

#include "artbaker/Sheet.h"
#include "fieldbaker/FieldTemplate.h"

int main(int argc, char** argv) {
    if (argc != 4) {
        std::cerr << "fieldbaker SCHEMA CONTENT OUT\n";
        return 2;
    }
    // An exception stops the run at that row with exit code 1. Templates of earlier rows are
    // already written by then and stay.
    try {
        const std::filesystem::path content = argv[2], out = argv[3];
        const Schema schema = Schema::Read(argv[1]);
        const auto rows = ReadRows(schema, content / "tables");
        const NamedTables tables{schema, rows};
        const ObjectDrawings drawings(content);
        // The name in the row links the files: "Home" reads fields/Home.txt and writes
        // Field/Home.template. A row without a plan is an error, but a plan without a row is
        // simply not read.
        for (const NamedRow& field : tables.Rows("FieldList")) {
            const std::string name = field.Text("FieldPrefabName");
            const std::filesystem::path file = content / "fields" / (name + ".txt");
            if (!exists(file)) field.Fail("FieldPrefabName", "there is no plan " + file.string());
            WriteText(out / "Field" / (name + ".template"), TemplateOf(FieldPlan(file, field, tables, drawings)));
        }
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
