#include "engine/web/WebMessage.h"

#include <cctype>
#include <vector>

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

int HexDigit(char letter) {
  if (letter >= '0' && letter <= '9') return letter - '0';
  letter = char(std::tolower(static_cast<unsigned char>(letter)));
  return letter >= 'a' && letter <= 'f' ? letter - 'a' + 10 : -1;
}

}  // namespace

std::string PercentDecoded(std::string_view text) {
  std::string decoded;
  for (size_t i = 0; i < text.size(); ++i) {
    int high = i + 2 < text.size() && text[i] == '%' ? HexDigit(text[i + 1]) : -1;
    int low = high >= 0 ? HexDigit(text[i + 2]) : -1;
    if (low < 0) {
      decoded += text[i];
    } else {
      decoded += char(high * 16 + low);
      i += 2;
    }
  }
  return decoded;
}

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
  message.path = PercentDecoded(path);
  if (parts.size() < 2) return message;
  for (std::string_view pair : Split(parts[1], "&")) {
    auto sides = Split(pair, "=");
    if (sides.size() < 2) continue;
    auto [place, isNew] = message.arguments.try_emplace(PercentDecoded(sides[0]), PercentDecoded(sides[1]));
    if (!isNew) place->second += "," + PercentDecoded(sides[1]);
  }
  return message;
}

}  // namespace Engine
