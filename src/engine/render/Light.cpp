/*
 * Keeps a light in the Graphics service's list for as long as it is enabled.
 */
#include "engine/render/Light.h"

#include "engine/render/Graphics.h"

namespace Engine {

void Light::OnComponentEnabled() { GetApp().Service<Graphics>().Add(*this); }
void Light::OnComponentDisabled() { GetApp().Service<Graphics>().Remove(*this); }

}  // namespace Engine
