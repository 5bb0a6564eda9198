// Light that falls on a surface: sun with shadows, sky, lamps.

#ifdef WHOLE_PICTURE
in vec3 ray;
#undef ToEye
#define ToEye(position) (-normalize(ray))
#endif
#ifndef FEW_TRIANGLES
#define evenLight ambient[0].rgb
#define lightFromAbove ambient[1].rgb
#endif

#ifdef SKY_PICTURE
uniform samplerCube skyLight;  // softer with each level
#endif
uniform sampler2DShadow shadowMap;
uniform sampler2D shadowDepth;  // the same map
uniform sampler2D hiders;       // how high things stand around each block of its texels

struct SurfacePoint {
  vec3 position;
  vec3 normal;
  vec3 diffuse;
  vec3 specular;  // reflected when seen straight on
  float roughness;
  float occlusion;
  float shadowed;  // 1: by what hides the sun, 0: by nothing
};

void Paint(inout SurfacePoint point, vec3 color, float metallic) {
  vec3 light = ToLinear(color);
  point.diffuse = light * (1.0 - metallic);
  point.specular = mix(vec3(0.04), light, metallic);
}

// Where a surface lies in the shadow map. It goes on beside the point as a plane: compared with that, a slope doesn't
// shade itself.
struct ShadowPlace {
  vec2 texel;
  float depth;
  vec2 slope;      // depth for each texel aside
  float slack;     // differences that mean nothing
  float sunk;      // depth below level ground through the middle of the map
  vec2 rise;       // slope compared with level ground
  float softness;  // texels of blur for all the depth
  bool isCovered;  // by the map
};

ShadowPlace FindInShadowMap(vec3 position, vec3 normal) {
  float across = shadowTexels.x, count = shadowTexels.y;
  vec3 point = vec3(worldToShadow * vec4(position, 1.0)), away = mat3(worldToShadow) * normal * across;
  float isFar = step(0.48 * count, max(abs(point.x), abs(point.y))) * farShadow.w;
  float size = mix(1.0, 1.0 / farShadow.x, isFar);  // of this part's texels, in those of the near part
  point.xy = mix(point.xy, point.xy * farShadow.x + farShadow.yz, isFar);
  point += vec3(away.xy, away.z * size);

  ShadowPlace place;
  vec2 ground = GroundSlope(size);
  place.texel = point.xy + vec2(0.5 + isFar, 0.5) * count;
  place.depth = point.z;
  place.slope = SlopeInShadowMap(normal, size);
  place.slack = 0.5 * (abs(place.slope.x) + abs(place.slope.y)) + 0.0002;
  place.sunk = point.z - dot(point.xy, ground);
  place.rise = place.slope - ground;
  place.softness = shadowTexels.z / size;
  place.isCovered = max(abs(point.x), abs(point.y)) < 0.49 * count;
  return place;
}

const float WidestBlur = 16.0;  // texels; hiders.frag looks as far

// How deep the surface lies below the highest thing around it, in the map's depth; 0 where nothing stands higher, which
// is so for most of a picture.
float DepthBelowHiders(ShadowPlace place) {
  ivec2 block = ivec2(place.texel) / 8;
  vec2 toBlock = (vec2(block) + 0.5) * 8.0 - place.texel;
  float depth = place.sunk - (texelFetch(hiders, block, 0).r - 0.5) * 8.0;
  float highest = dot(toBlock, place.rise) + (WidestBlur + 4.0) * (abs(place.rise.x) + abs(place.rise.y));
  return place.isCovered && depth + highest > place.slack ? max(depth, 0.0001) : 0.0;
}

// How much of the sun a point sees. The farther away what hides the sun, the softer the shadow's edge.
float SunShadow(vec3 position, vec3 normal) {
  ShadowPlace place = FindInShadowMap(position, normal);
  float deepest = DepthBelowHiders(place);

  // Taps lie like the seeds of a sunflower, turned at each pixel so that no pattern shows.
  const mat2 next = mat2(-0.7373688, 0.6754903, -0.6754903, -0.7373688);
  float turn = GRAIN * 2.0 - 1.0;
  vec2 start = vec2(turn, sqrt(1.0 - turn * turn));

  // Written out: in software renderers a loop costs as much as three taps. The map knows no depth beyond 1.
  float radius = clamp(deepest * place.softness, 1.2, WidestBlur), sum = 0.0, found = 0.0;
  vec2 way = start * radius;
#define SEARCH(share) {                                                                  \
    vec2 aside = way * share;                                                            \
    way = next * way;                                                                    \
    float depth = texelFetch(shadowDepth, ivec2(place.texel + aside), 0).r;              \
    float hides = step(depth, min(place.depth + dot(aside, place.slope), 1.0) - place.slack); \
    sum += depth * hides;                                                                \
    found += hides;                                                                      \
  }
  SEARCH(0.29) SEARCH(0.5) SEARCH(0.65) SEARCH(0.76) SEARCH(0.87) SEARCH(0.96)

  // Only soft edges need a closer look. The loop ends early where all pixels that are drawn together are done.
  bool isSure = found == 0.0 || (found == 6.0 && radius < 4.0);
  if (found > 0.0) radius = clamp((place.depth - sum / found) * place.softness, 1.2, WidestBlur);
  int taps = deepest == 0.0 || isSure ? 0 : int(5.0 + radius);
  vec2 scale = vec2(0.5, 1.0) / shadowTexels.y;
  float lit = 0.0;
  way = start * radius;
  int i = 0;
  do {
    vec2 aside = way * sqrt((float(i) + 0.5) / float(taps));
    way = next * way;
    lit += textureLod(shadowMap, vec3((place.texel + aside) * scale, place.depth + dot(aside, place.slope)), 0.0);
  } while (++i < taps);
  float hidden = deepest == 0.0 ? 0.0 : taps == 0 ? found / 6.0 : 1.0 - lit / float(taps);
  return 1.0 - hidden * towardsSun.w;
}

vec3 AmbientLight(vec3 n) {
  vec3 light = evenLight + lightFromAbove * n.y + ambient[2].rgb * (3.0 * n.y * n.y - 1.0);
#ifdef SKY_PICTURE
  light += ambient[3].rgb * n.x + ambient[4].rgb * n.z + ambient[5].rgb * (n.x * n.y) +
           ambient[6].rgb * (n.y * n.z) + ambient[7].rgb * (n.x * n.z) +
           ambient[8].rgb * (n.x * n.x - n.z * n.z);
#endif
  return light;
}

// What a light adds, for a surface point that it reaches with `light`.
vec3 Lit(SurfacePoint point, vec3 toEye, vec3 toLight, vec3 light) {
  float facing = max(dot(point.normal, toLight), 0.0);
#ifdef DIFFUSE
  return point.diffuse * light * facing;
#else
  vec3 between = normalize(toLight + toEye);
  float nh = max(dot(point.normal, between), 0.0), lh = max(dot(toLight, between), 0.1);
  float r2 = point.roughness * point.roughness, a2 = r2 * r2;
  float spread = nh * nh * (a2 - 1.0) + 1.0;
  float shine = a2 / (4.0 * spread * spread * lh * lh * (r2 + 0.5) + 0.0001);
  return (point.diffuse + point.specular * min(shine, 16.0)) * light * facing;
#endif
}

vec3 LampLight(SurfacePoint point, vec3 toEye) {
  vec3 sum = vec3(0.0);
  for (int i = 0; i < int(pictureSize.z); ++i) {
    vec3 way = lightPosition[i].w > 0.0 ? lightPosition[i].xyz - point.position : -lightDirection[i].xyz;
    float distance2 = dot(way, way), part = distance2 * lightPosition[i].w;
    vec3 toLight = way * inversesqrt(max(distance2, 0.0001));
    float window = clamp(1.0 - part * part, 0.0, 1.0);
    float strength = lightPosition[i].w > 0.0 ? window * window / (1.0 + 8.0 * part) : 1.0;
    strength *= smoothstep(lightDirection[i].w, lightColor[i].w, dot(-toLight, lightDirection[i].xyz));
    sum += Lit(point, toEye, toLight, lightColor[i].rgb * strength);
  }
  return sum;
}

vec3 MirroredSky(vec3 direction, float roughness) {
#ifdef SKY_PICTURE
  vec3 root = textureLod(skyLight, direction, roughness * 4.0).rgb;
  return root * root * 4.0;
#else
  // The rougher the surface, the softer the horizon.
  float side = clamp(direction.y / (0.1 + 1.8 * roughness) + 0.5, 0.0, 1.0);
  vec3 upper = mix(mirroredAround.rgb, mirroredAbove.rgb, max(direction.y, 0.0));
  return mix(mirroredBelow.rgb, upper, side * side * (3.0 - 2.0 * side));
#endif
}

vec3 SkyReflection(SurfacePoint point, vec3 toEye) {
  float edge = 1.0 - max(dot(point.normal, toEye), 0.0), edge2 = edge * edge;
  float smoothness = 1.0 - point.roughness;
  vec3 most = max(vec3(smoothness * smoothness), point.specular);
  vec3 share = point.specular + (most - point.specular) * (edge2 * edge2 * edge);
  return MirroredSky(reflect(-toEye, point.normal), point.roughness) * share;
}

vec3 AllLight(SurfacePoint point) {
  vec3 toEye = ToEye(point.position);
  float sunlight = mix(1.0, SunShadow(point.position, point.normal), point.shadowed);
  vec3 light = Lit(point, toEye, towardsSun.xyz, sunColor.rgb * sunlight);
  vec3 around = point.diffuse * AmbientLight(point.normal);
#ifndef DIFFUSE
  around += SkyReflection(point, toEye);
#endif
  // What hides the sun hides a part of the sky as well.
  light += around * point.occlusion * mix(0.7, 1.0, sunlight);
#ifdef HAS_LAMPS
  light += LampLight(point, toEye);
#endif
  return light;
}
