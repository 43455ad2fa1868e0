// Bakes the templates and icons of the figures, and the colour table, from the rows of the game's tables.
#pragma once

#include "figurebaker/Figure.h"
#include "tablebaker/Rows.h"

// Writes the colour table, the icons whose names begin with "look_", and a template for each body, villager and pet.
// All files go into the bundles below `out`. If a row names a skin that no figure has, throws a SourceError with the
// row's file and line.
void BakeCharacters(const std::vector<Figure>& figures, const Schema& schema,
                    const std::map<std::string, std::vector<TableRow>>& tables, const std::filesystem::path& out);
