#pragma once

namespace Mokura {

// Phone or tablet: which of its two layouts a screen shows.
namespace TabletDetector {

bool TabletDevice();  // an Android device of more than 6.8 inches
float DeviceDiagonalSizeInInches2();

}  // namespace TabletDetector

}  // namespace Mokura
