// What all shaders of the scene share: the blocks the renderer fills, and the way from light to screen colour.

layout(std140) uniform Frame {
  mat4 worldToClip;
  mat4 clipToWorld;
  mat4 worldToShadow;    // x, y: texels from the middle of the near part; z: depth, 0 to 1
  vec4 farShadow;        // from there to the far part: scale, offset; w: 1 when there is one
  vec4 shadowTexels;     // a texel's size in metres, how many across, texels of blur for all the depth, slope
  vec4 cameraPosition;   // w: 1 for a perspective camera
  vec4 cameraForward;
  vec4 towardsSun;       // w: how dark shadows are
  vec4 sunColor;
  vec4 ambient[9];       // spherical harmonics of the light from all around; the first three depend on the height
  vec4 mirroredAbove, mirroredAround, mirroredBelow;  // what surfaces mirror where no sky picture is
  vec4 lightPosition[8]; // w: 1 / (range * range), 0: a direction
  vec4 lightColor[8];    // w: the cone's inner cosine
  vec4 lightDirection[8];  // w: its outer cosine
  vec4 pictureSize;      // pixels; z: number of lights; w: pixels in a point
  vec4 skyTop, skyHorizon, skyGround;  // w of the first: the picture's turn
};

#ifdef FEW_TRIANGLES
// Software renderers read a block anew for each pixel and number. Where few triangles make many pixels, the vertices
// hand on what the light needs.
flat PASSED mat4x3 toShadow;
flat PASSED vec4 farPart, texels, sun;
flat PASSED vec3 sunlightColor, evenLight, lightFromAbove, skyAbove, skyAround, skyBelow;
#ifdef VERTEX
void HandOn() {
  toShadow = mat4x3(worldToShadow);
  farPart = farShadow;
  texels = shadowTexels;
  sun = towardsSun;
  sunlightColor = sunColor.rgb;
  evenLight = ambient[0].rgb;
  lightFromAbove = ambient[1].rgb;
  skyAbove = mirroredAbove.rgb;
  skyAround = mirroredAround.rgb;
  skyBelow = mirroredBelow.rgb;
}
#else
#define worldToShadow toShadow
#define farShadow farPart
#define shadowTexels texels
#define towardsSun sun
#define sunColor sunlightColor
#define mirroredAbove skyAbove
#define mirroredAround skyAround
#define mirroredBelow skyBelow
#endif
#endif

// A plain square stands for the exact curve: it is cheap and leads back to the same colour.
vec3 ToLinear(vec3 color) { return color * color; }
vec3 ToScreen(vec3 light) { return sqrt(light); }

// Keeps colours as they are up to a bright white; only what is brighter is pressed together.
vec3 ToneMap(vec3 light) {
  const float start = 0.76;
  float peak = max(light.r, max(light.g, light.b));
  float over = max(peak - start, 0.0);
  float newPeak = min(peak, start) + over * (1.0 - start) / (over + 1.0 - start);
  light *= newPeak / max(peak, 0.0001);
  return mix(light, vec3(newPeak), over / (over + 4.0));
}

// An even spread of numbers from 0 to 1 over neighbouring pixels; for fragment shaders.
#define GRAIN fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))))

// With grain finer than a colour step, against bands.
#define Shown(light) (ToScreen(ToneMap(light)) + (GRAIN - 0.5) / 255.0)

vec3 SkyColor(vec3 direction) {
  float height = clamp(direction.y, 0.0, 1.0);
  vec3 above = mix(skyHorizon.rgb, skyTop.rgb, height * (2.0 - height));
  return mix(above, skyGround.rgb, smoothstep(0.0, 0.4, -direction.y));
}

// How much deeper a surface lies with each texel aside, in a part of the shadow map with texels of that size: 1 in the
// near part.
#define SlopeInShadowMap(normal, texelSize) \
  ((mat3(worldToShadow) * normal).xy * (shadowTexels.w * texelSize / max(dot(normal, towardsSun.xyz), 0.15)))
#define GroundSlope(texelSize) SlopeInShadowMap(vec3(0.0, 1.0, 0.0), texelSize)

#define ToEye(position) (cameraPosition.w > 0.0 ? normalize(cameraPosition.xyz - position) : -cameraForward.xyz)
