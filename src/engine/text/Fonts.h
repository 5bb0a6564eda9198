#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Result.h"

namespace Engine {

// The fonts that texts can name: those of the app, added from files, and those installed. A name is a font's
// own one ("Bangers-Regular", "Nunito Sans SemiBold") or a family's ("Nunito Sans"), in any letter case.
// Texts that name an unknown font get the default one. Main thread only.
namespace Fonts {

void AddFolder(const std::string& folder);  // every font file in it
Result<void> AddFile(const std::string& path);
// A further name for a font; texts already laid out keep what they have.
void AddName(std::string name, std::string font);
bool Has(std::string_view name);

void SetDefault(std::string name);  // "NunitoSans-Regular" unless set
const std::string& Default();

}  // namespace Fonts

}  // namespace Engine
