#pragma once
#include <string>
#include <string_view>

namespace Mokura {

// The files that come with the app. They lie in $MOKURA_RESOURCES, else where the app was built.
namespace Resources {

std::string Path(std::string_view name);  // Path("locales"), Path("sounds/click.wav")

}  // namespace Resources

}  // namespace Mokura
