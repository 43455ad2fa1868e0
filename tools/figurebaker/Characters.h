// Bakes what the tables' rows ask for: templates and icons of the figures, and the colour table.
#pragma once

#include "figurebaker/Figure.h"
#include "tablebaker/Rows.h"

// Checks that every skin and motion that a row names is there. Then it writes into the bundles below `out` a template
// for each body, villager and pet, the colour table, and the icons whose names begin with "look_". Throws a SourceError
// with the row's file and line.
void BakeCharacters(const std::vector<Figure>& figures, const Schema& schema,
                    const std::map<std::string, std::vector<TableRow>>& tables, const std::filesystem::path& out);
