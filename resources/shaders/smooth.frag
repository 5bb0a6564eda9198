// Softens the steps of slanted edges in a copy of the finished picture: finds how far the step that a pixel belongs to
// reaches to both sides, and mixes in the pixel across the edge accordingly.

uniform sampler2D scene;
out vec4 result;

// Any colour differs from any other one that is seen beside it.
float Tone(vec4 color) { return dot(color.rgb, vec3(0.35, 0.5, 0.15)); }

void main() {
  ivec2 pixel = ivec2(gl_FragCoord.xy), last = textureSize(scene, 0) - 1;
  vec2 size = 1.0 / vec2(last + 1);
  float here = Tone(texelFetch(scene, pixel, 0));
  float up = Tone(texelFetch(scene, min(pixel + ivec2(0, 1), last), 0));
  float down = Tone(texelFetch(scene, max(pixel - ivec2(0, 1), ivec2(0)), 0));
  float right = Tone(texelFetch(scene, min(pixel + ivec2(1, 0), last), 0));
  float left = Tone(texelFetch(scene, max(pixel - ivec2(1, 0), ivec2(0)), 0));
  float brightest = max(max(max(up, down), max(left, right)), here);
  float contrast = brightest - min(min(min(up, down), min(left, right)), here);
#ifdef FIND
  // What isn't an edge stays as it was copied.
  if (contrast <= max(0.04, brightest * 0.12)) discard;
#else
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
      aheadEnd = Tone(textureLod(scene, edge + along * ahead, 0.0)) - mean;
    }
    if (abs(backEnd) < limit) {
      back += step;
      backEnd = Tone(textureLod(scene, edge - along * back, 0.0)) - mean;
    }
    step = i < 3 ? 1.0 : 2.0;
  }
  float nearEnd = ahead < back ? aheadEnd : backEnd;
  bool isStep = (nearEnd < 0.0) != (here < mean);
  float share = isStep ? 0.5 - min(ahead, back) / (ahead + back) : 0.0;

  // Short steps and lone pixels: by how much this one differs from those around it.
  float alone = clamp(abs((up + down + left + right) * 0.25 - here) / contrast, 0.0, 1.0);
  share = max(share, alone * alone * (3.0 - 2.0 * alone) * 0.4);
  result = textureLod(scene, place + across * share, 0.0);
#endif
}
