// FOR_EACH(MACRO, a, b, c) expands to MACRO(a) MACRO(b) MACRO(c), for up to 256 names.
#pragma once

#define FOR_EACH_PARENS_ ()
#define FOR_EACH_EXPAND_(...) FOR_EACH_EXPAND3_(FOR_EACH_EXPAND3_(FOR_EACH_EXPAND3_(FOR_EACH_EXPAND3_(__VA_ARGS__))))
#define FOR_EACH_EXPAND3_(...) FOR_EACH_EXPAND2_(FOR_EACH_EXPAND2_(FOR_EACH_EXPAND2_(FOR_EACH_EXPAND2_(__VA_ARGS__))))
#define FOR_EACH_EXPAND2_(...) FOR_EACH_EXPAND1_(FOR_EACH_EXPAND1_(FOR_EACH_EXPAND1_(FOR_EACH_EXPAND1_(__VA_ARGS__))))
#define FOR_EACH_EXPAND1_(...) __VA_ARGS__
// Four at a time, since each way around costs the compiler a look at everything.
#define FOR_EACH_STEP_(macro, first, ...) macro(first) __VA_OPT__(FOR_EACH_SECOND_(macro, __VA_ARGS__))
#define FOR_EACH_SECOND_(macro, second, ...) macro(second) __VA_OPT__(FOR_EACH_THIRD_(macro, __VA_ARGS__))
#define FOR_EACH_THIRD_(macro, third, ...) macro(third) __VA_OPT__(FOR_EACH_FOURTH_(macro, __VA_ARGS__))
#define FOR_EACH_FOURTH_(macro, last, ...) macro(last) __VA_OPT__(FOR_EACH_AGAIN_ FOR_EACH_PARENS_(macro, __VA_ARGS__))
#define FOR_EACH_AGAIN_() FOR_EACH_STEP_
#define FOR_EACH(macro, ...) __VA_OPT__(FOR_EACH_EXPAND_(FOR_EACH_STEP_(macro, __VA_ARGS__)))

// A name in brackets carries its text with it: NAME_MEMBER((isDefault, "default")) is isDefault, NAME_TEXT(...)
// "default". A plain name is its own text.
#define NAME_PROBE_(...) ~, ~
#define NAME_PICK_(a, b, chosen, ...) chosen
#define NAME_PICK(...) NAME_PICK_(__VA_ARGS__)
#define NAME_FIRST_(a, b) a
#define NAME_SECOND_(a, b) b
#define NAME_FIRST_OF_PAIR_(pair) NAME_FIRST_ pair
#define NAME_SECOND_OF_PAIR_(pair) NAME_SECOND_ pair
#define NAME_SAME_(name) name
#define NAME_QUOTED_(name) #name
#define NAME_MEMBER(name) NAME_PICK(NAME_PROBE_ name, NAME_FIRST_OF_PAIR_, NAME_SAME_, ~)(name)
#define NAME_TEXT(name) NAME_PICK(NAME_PROBE_ name, NAME_SECOND_OF_PAIR_, NAME_QUOTED_, ~)(name)
