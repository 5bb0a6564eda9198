layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 box;     // the place in it, its half size
layout(location = 4) in vec2 border;  // corner radius, width

uniform mat4 toClip;

out vec2 place;
out vec2 textureUv;
out vec4 tint;
out vec4 boxPlace;
flat out vec2 boxBorder;

void main() {
  gl_Position = toClip * vec4(position, 1.0);
  place = position.xy;
  textureUv = uv;
  tint = color;
  boxPlace = box;
  boxBorder = border;
}
