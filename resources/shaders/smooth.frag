// Softens the steps of slanted edges in a copy of the finished picture: finds how far the step that a pixel belongs to
// reaches to both sides, and mixes in the pixel across the edge accordingly.

uniform sampler2D scene;
out vec4 result;

void main() {
  ivec2 pixel = ivec2(gl_FragCoord.xy), last = textureSize(scene, 0) - 1;
  vec2 size = 1.0 / vec2(last + 1);
  // Green stands for the brightness.
  float here = texelFetch(scene, pixel, 0).g;
  float up = texelFetch(scene, min(pixel + ivec2(0, 1), last), 0).g;
  float down = texelFetch(scene, max(pixel - ivec2(0, 1), ivec2(0)), 0).g;
  float right = texelFetch(scene, min(pixel + ivec2(1, 0), last), 0).g;
  float left = texelFetch(scene, max(pixel - ivec2(1, 0), ivec2(0)), 0).g;
  float brightest = max(max(max(up, down), max(left, right)), here);
  float contrast = brightest - min(min(min(up, down), min(left, right)), here);

  // What isn't an edge stays as it was copied. Even software renderers leave the shader here.
  if (contrast <= max(0.04, brightest * 0.12)) discard;

  vec2 place = gl_FragCoord.xy * size;
  bool isLevel = abs(up + down - 2.0 * here) >= abs(left + right - 2.0 * here);
  float before = isLevel ? down : left, behind = isLevel ? up : right;
  bool isBefore = abs(before - here) >= abs(behind - here);
  float other = isBefore ? before : behind;
  vec2 across = (isLevel ? vec2(0.0, size.y) : vec2(size.x, 0.0)) * (isBefore ? -1.0 : 1.0);
  vec2 along = isLevel ? vec2(size.x, 0.0) : vec2(0.0, size.y);

  // Half a pixel aside, a smooth look-up gives the mean of both sides of the edge.
  vec2 edge = place + across * 0.5;
  float mean = 0.5 * (here + other), limit = 0.25 * abs(here - other);
  float ahead = 0.0, back = 0.0, aheadEnd = 0.0, backEnd = 0.0, step = 1.0;
  for (int i = 0; i < 7 && (abs(aheadEnd) < limit || abs(backEnd) < limit); ++i) {
    if (abs(aheadEnd) < limit) {
      ahead += step;
      aheadEnd = textureLod(scene, edge + along * ahead, 0.0).g - mean;
    }
    if (abs(backEnd) < limit) {
      back += step;
      backEnd = textureLod(scene, edge - along * back, 0.0).g - mean;
    }
    step = i < 3 ? 1.0 : 2.0;
  }
  float nearEnd = ahead < back ? aheadEnd : backEnd;
  bool isStep = (nearEnd < 0.0) != (here < mean);
  vec2 shift = isStep ? across * (0.5 - min(ahead, back) / (ahead + back)) : vec2(0.0);
  result = textureLod(scene, place + shift, 0.0);
}
