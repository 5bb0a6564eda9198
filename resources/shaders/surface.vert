layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 vertexColor;
// For each copy of the mesh:
layout(location = 4) in vec4 toWorldX;
layout(location = 5) in vec4 toWorldY;
layout(location = 6) in vec4 toWorldZ;
layout(location = 7) in vec4 color;
#ifdef HAS_SECOND_UV
layout(location = 8) in vec2 secondUv;
out vec2 secondPlace;
#endif

invariant gl_Position;  // what is drawn twice meets its own depth again, whatever else the shaders do

#ifndef DEPTH_ONLY
out vec3 worldPosition;
out vec3 worldNormal;
#ifdef LIT_LATER
out float depth;  // how far in front of the camera
#endif
flat out vec4 itemColor;
#endif
#ifdef HAS_COLORS
out vec4 pointColor;
#endif
#ifdef USES_UV
out vec2 textureUv;
#endif

vec3 TurnNormal(vec3 direction) {
  // The cofactors keep it upright under uneven scaling; the sign is for mirrored objects.
  vec3 x = toWorldX.xyz, y = toWorldY.xyz, z = toWorldZ.xyz, yz = cross(y, z);
  return vec3(dot(yz, direction), dot(cross(z, x), direction), dot(cross(x, y), direction)) * sign(dot(x, yz));
}

void main() {
  vec4 point = vec4(position, 1.0);
  vec3 world = vec3(dot(toWorldX, point), dot(toWorldY, point), dot(toWorldZ, point));
  gl_Position = worldToClip * vec4(world, 1.0);
#ifdef OUTLINE
  // By so many pixels in any distance.
  gl_Position.xy += movedBy * (2.0 * _Outline * pictureSize.y / pictureSize.xy) * gl_Position.w;
#endif
#ifndef DEPTH_ONLY
#ifdef LIT_LATER
  depth = dot(world - cameraPosition.xyz, cameraForward.xyz);
#endif
  worldPosition = world;
  worldNormal = TurnNormal(normal);
  itemColor = color;
#endif
#ifdef FEW_TRIANGLES
  HandOn();
#endif
#ifdef HAS_COLORS
  pointColor = vertexColor;
#endif
#ifdef HAS_SECOND_UV
  secondPlace = secondUv;
#endif
#ifdef USES_UV
  textureUv = mat2(mainTurn, -mainTurn.y, mainTurn.x) * (uv * mainTransform.xy) + mainTransform.zw;
#endif
}
