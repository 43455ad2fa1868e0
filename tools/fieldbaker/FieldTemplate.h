// Writes the template of a field.
#pragma once

#include "fieldbaker/FieldPlan.h"

std::string TemplateOf(const FieldPlan& plan);
