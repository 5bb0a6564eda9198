/*
 * Makes the text valid UTF-8 first, because GLib's normalizing returns null for invalid text, then
 * folds case and normalizes, freeing each step's buffer with g_free.
 */
#include "engine/data/FoldCase.h"

#include <glib.h>

#include <memory>

namespace Engine {

std::string FoldCase(const std::string& text) {
  struct Free {
    void operator()(char* owned) const { g_free(owned); }
  };
  using Owned = std::unique_ptr<char, Free>;
  Owned valid(g_utf8_make_valid(text.data(), gssize(text.size())));
  Owned folded(g_utf8_casefold(valid.get(), -1));
  return Owned(g_utf8_normalize(folded.get(), -1, G_NORMALIZE_ALL)).get();
}

}  // namespace Engine
