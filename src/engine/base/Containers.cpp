/*
 * Defines Text's special members and instantiates DictOrder for the four key types that
 * Containers.h declares as extern templates.
 */
#include "engine/base/Containers.h"

Text::Text(const Text&) = default;
Text::Text(Text&&) noexcept = default;
Text& Text::operator=(const Text&) = default;
Text& Text::operator=(Text&&) noexcept = default;
Text::~Text() = default;

template class DictOrder<int32_t>;
template class DictOrder<int64_t>;
template class DictOrder<Text>;
template class DictOrder<std::string>;
