// Fills translated templates: "{0} of {1}". They come from outside, so no printf-like function may see them.
#pragma once
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

// "{{" and "}}" stand for the braces themselves. None for a text that is no template: a lone brace, an unknown number.
std::optional<std::string> FillTemplate(std::string_view text, std::initializer_list<std::string_view> values);
