// Light that falls on a surface: sun with shadows, sky, lamps.

#ifdef SKY_PICTURE
uniform samplerCube skyLight;  // softer with each level
#endif
uniform sampler2DShadow shadowMap;
uniform sampler2D shadowDepth;  // the same map

struct SurfacePoint {
  vec3 position;
  vec3 normal;
  vec3 diffuse;
  vec3 specular;  // reflected when seen straight on
  float roughness;
  float occlusion;
};

#define SEARCHES 6
#define TAPS 10

// How much of the sun a point sees. The farther away what hides the sun, the softer the shadow's edge. Lengths
// across the light are in texels of the map.
float SunShadow(vec3 position, vec3 normal) {
  float across = shadowTexels.x, count = shadowTexels.y, softness = shadowTexels.z;
  vec3 place = (worldToShadow * vec4(position + normal * across, 1.0)).xyz;
  float isFar = step(0.48 * count, max(abs(place.x), abs(place.y))) * farShadow.w;
  place.xy = mix(place.xy, place.xy * farShadow.x + farShadow.yz, isFar);
  if (max(abs(place.x), abs(place.y)) > 0.49 * count) return 1.0;  // no shadow reaches it
  vec2 middle = place.xy + vec2(0.5 + isFar, 0.5) * count;
  vec2 scale = vec2(0.5, 1.0) / count;

  // The surface goes on beside the point as a plane: compared with that, a slope doesn't shade itself.
  float facing = max(dot(normal, towardsSun.xyz), 0.15);
  vec2 slope = (mat3(worldToShadow) * normal).xy * (shadowTexels.w * mix(1.0, 1.0 / farShadow.x, isFar) / facing);
  float even = 0.5 * (abs(slope.x) + abs(slope.y)) + 0.0002;  // within a texel
  place.z -= isFar * 2.0 * even;

  // Taps lie like the seeds of a sunflower, turned at each pixel so that no pattern shows.
  const mat2 next = mat2(-0.7373688, 0.6754903, -0.6754903, -0.7373688);
  float turn = fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715)))) * 2.0 - 1.0;
  vec2 start = vec2(turn, sqrt(1.0 - turn * turn)), way = start;
  const float widest = 16.0;
  float sum = 0.0, hiders = 0.0;
  for (int i = 0; i < SEARCHES; ++i) {
    vec2 aside = way * (sqrt((float(i) + 0.5) / float(SEARCHES)) * widest);
    way = next * way;
    float hider = texelFetch(shadowDepth, ivec2(middle + aside), 0).r;
    float hides = step(hider, place.z + dot(aside, slope) - even);
    sum += hider * hides;
    hiders += hides;
  }
  float gap = place.z - sum / max(hiders, 1.0);
  float radius = clamp(gap * softness * mix(1.0, farShadow.x, isFar), 1.2, widest);

  // The loop ends early where all pixels that are drawn together are done.
  float lit = hiders > 0.0 ? 0.0 : 1.0;
  int taps = hiders > 0.0 ? TAPS : 0;
  way = start * radius;
  for (int i = 0; i < taps; ++i) {
    vec2 aside = way * sqrt((float(i) + 0.5) / float(TAPS));
    way = next * way;
    lit += textureLod(shadowMap, vec3((middle + aside) * scale, place.z + dot(aside, slope)), 0.0) / float(TAPS);
  }
  return 1.0 - (1.0 - lit) * towardsSun.w;
}

vec3 AmbientLight(vec3 n) {
  vec3 light = ambient[0].rgb + ambient[1].rgb * n.y + ambient[2].rgb * (3.0 * n.y * n.y - 1.0);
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
  vec3 most = max(vec3(1.0 - point.roughness), point.specular);
  vec3 share = point.specular + (most - point.specular) * (edge2 * edge2 * edge);
  return MirroredSky(reflect(-toEye, point.normal), point.roughness) * share;
}

vec3 AllLight(SurfacePoint point) {
  vec3 toEye = cameraPosition.w > 0.0 ? normalize(cameraPosition.xyz - point.position) : -cameraForward.xyz;
  float sunlight = mix(1.0, SunShadow(point.position, point.normal), receivesShadows);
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
