/*
 * Takes an address apart by splitting it at one separator after another: first scheme and rest,
 * then path and query, then the pairs of keys and values.
 */
#include "engine/web/WebMessage.h"

#include <vector>

#include "engine/net/Http.h"

namespace Engine {

namespace {

std::vector<std::string_view> Split(std::string_view text, std::string_view separator) {
  std::vector<std::string_view> pieces;
  for (;;) {
    size_t end = text.find(separator);
    pieces.push_back(text.substr(0, end));
    if (end == text.npos) return pieces;
    text.remove_prefix(end + separator.size());
  }
}

}  // namespace

WebMessage WebMessage::Parse(std::string_view address) {
  WebMessage message;
  message.raw = address;
  std::vector<std::string_view> pieces;
  for (const char* separator : {"://", ":/", ":"}) {
    pieces = Split(address, separator);
    if (pieces.size() > 1) break;
  }
  message.scheme = pieces[0];
  std::string rest;
  for (size_t i = 1; i < pieces.size(); ++i) rest += pieces[i];

  auto parts = Split(rest, "?");
  std::string_view path = parts[0];
  while (path.ends_with('/')) path.remove_suffix(1);
  message.path = UrlDecode(path);
  if (parts.size() < 2) return message;
  for (std::string_view pair : Split(parts[1], "&")) {
    auto sides = Split(pair, "=");
    if (sides.size() < 2) continue;
    auto [place, isNew] = message.arguments.try_emplace(UrlDecode(sides[0]), UrlDecode(sides[1]));
    if (!isNew) place->second += "," + UrlDecode(sides[1]);
  }
  return message;
}

}  // namespace Engine
