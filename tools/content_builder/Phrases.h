#pragma once

#include <string>

// Japanese has no spaces, so its lines could end anywhere, even inside a word. Ties the letters of each phrase
// together, so that they end between phrases.
std::string TiePhrases(const std::string& japanese);
// Chinese may end its lines anywhere, but short texts look better when they don't divide a word.
std::string TieWords(const std::string& chinese);
