// Writes the template of one of the game's fields, such as the home.
#pragma once

#include "fieldbaker/FieldPlan.h"

std::string TemplateOf(const FieldPlan& plan);
