// How high things stand in each block of 8 x 8 texels of the shadow map, and then in that and the blocks around it:
// measured towards the sun from level ground, so that ground with nothing on it is known at once.

uniform sampler2D shadowDepth;
uniform sampler2D hiders;

void main() {
  ivec2 block = ivec2(gl_FragCoord.xy);
  float nearest = 1.0;
#ifdef WIDEN
  ivec2 last = textureSize(hiders, 0) - 1;
  for (int y = -2; y <= 2; ++y) {
    for (int x = -2; x <= 2; ++x) {
      nearest = min(nearest, texelFetch(hiders, clamp(block + ivec2(x, y), ivec2(0), last), 0).r);
    }
  }
#else
  float count = shadowTexels.y, isFar = step(count, gl_FragCoord.x * 8.0);
  vec2 ground = GroundSlope(mix(1.0, 1.0 / farShadow.x, isFar));
  ivec2 texel = block * 8;
  float level = dot(vec2(texel) + 0.5 - vec2(0.5 + isFar, 0.5) * count, ground), highest = 4.0;
#define LOOK(aside) \
  row = min(row, texelFetch(shadowDepth, texel + ivec2(aside, 0), 0).r - float(aside) * ground.x);
  do {
    float row = 8.0;
    LOOK(0) LOOK(1) LOOK(2) LOOK(3) LOOK(4) LOOK(5) LOOK(6) LOOK(7)
    highest = min(highest, row - level);
    level += ground.y;
  } while ((++texel.y & 7) != 0);
  nearest = 0.5 + highest / 8.0;  // the slope leads out of the range from 0 to 1
#endif
  gl_FragDepth = nearest;
}
