#include <fmt/core.h>

int main() { fmt::print("This build of Vorn has no match to play yet: it can only say so.\n"); }
