// Flat pictures, glyphs and rounded boxes of the UI.

uniform sampler2D picture;
uniform vec4 clip;        // left, bottom, right, top
uniform float isGlyphs;

in vec2 place;
in vec2 textureUv;
in vec4 tint;
in vec4 boxPlace;
flat in vec2 boxBorder;
out vec4 result;

// 1 inside a rounded box, smooth over a pixel at its edge.
float BoxCover() {
  vec2 corner = abs(boxPlace.xy) - boxPlace.zw + boxBorder.x;
  float outside = length(max(corner, 0.0)) + min(max(corner.x, corner.y), 0.0) - boxBorder.x;
  float pixel = max(length(vec2(dFdx(outside), dFdy(outside))), 0.00001);
  float cover = clamp(0.5 - outside / pixel, 0.0, 1.0);
  float hole = boxBorder.y > 0.0 ? clamp(0.5 - (outside + boxBorder.y) / pixel, 0.0, 1.0) : 0.0;
  return boxPlace.z > 0.0 ? cover - hole : 1.0;
}

void main() {
  vec4 color = texture(picture, textureUv);
  color = tint * (isGlyphs > 0.5 ? vec4(1.0, 1.0, 1.0, color.a) : color);
  vec2 inside = step(clip.xy, place) * step(place, clip.zw);
  color.a *= BoxCover() * inside.x * inside.y;
  result = color;
}
