/*
 * Splits text at '&' into pieces and each piece at '=' into a key and a value; a repeated key
 * keeps its last value.
 */
#include "devtools/bench/GCSignParser.h"

namespace Mokura::DevTools {

std::map<std::string, std::string> GCSignParser::Parse(const std::string& sign) {
  std::map<std::string, std::string> values;
  for (size_t start = 0; start < sign.size();) {
    size_t end = std::min(sign.find('&', start), sign.size());
    std::string piece = sign.substr(start, end - start);
    size_t equals = std::min(piece.find('='), piece.size());
    // For a piece without '=', the start is held to the piece's end and the value is empty.
    std::string value = piece.substr(std::min(equals + 1, piece.size()));
    values[piece.substr(0, equals)] = value.substr(0, value.find('='));
    start = end + 1;
  }
  return values;
}

}  // namespace Mokura::DevTools
