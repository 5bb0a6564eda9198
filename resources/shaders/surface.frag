#ifdef LIT_LATER
out uvec4 result;
#else
out vec4 result;
#endif

#ifdef DEPTH_ONLY

void main() {}

#else

in vec3 worldPosition;
in vec3 worldNormal;
#ifdef LIT_LATER
in float depth;
#endif
flat in vec4 itemColor;
#ifdef HAS_COLORS
in vec4 pointColor;
#endif
#ifdef USES_UV
in vec2 textureUv;
vec2 place;  // in the textures, after the shift by the height map
#endif
#ifdef HAS_SECOND_UV
in vec2 secondPlace;
#define PlaceOf(isSecond) mix(place, secondPlace, isSecond)
#else
#define PlaceOf(isSecond) place
#endif

#if defined(HAS_BumpMap) || defined(HAS_ParallaxMap)
// The frame in which normal maps are written, from the way the texture lies on the surface.
mat3 TextureFrame(vec3 normal) {
  vec3 dx = dFdx(worldPosition), dy = dFdy(worldPosition);
  vec2 du = dFdx(textureUv), dv = dFdy(textureUv);
  vec3 acrossY = cross(dy, normal), acrossX = cross(normal, dx);
  vec3 alongU = acrossY * du.x + acrossX * dv.x, alongV = acrossY * du.y + acrossX * dv.y;
  float scale = inversesqrt(max(max(dot(alongU, alongU), dot(alongV, alongV)), 1e-20));
  scale *= sign(dot(normal, cross(dx, dy)));
  return mat3(alongU * scale, alongV * scale, normal);
}
#endif

#ifdef HAS_ParallaxMap
// What is high in the picture seems to stand out.
vec2 ShiftedByHeight() {
  vec3 toEye = ToEye(worldPosition);
  vec3 seen = toEye * TextureFrame(normalize(worldNormal));
  float height = (texture(_ParallaxMap, textureUv).g - 0.5) * _Parallax;
  return textureUv + height * seen.xy / (seen.z + 0.42);
}
#endif

vec4 BaseColor() {
  vec4 base = vec4(1.0);
#ifdef HAS_MainTex
  base = texture(_MainTex, PlaceOf(baseColorUv));
#endif
#ifdef HAS_COLORS
  base *= pointColor;
#endif
#if defined(LIT) || defined(TINT)
  base *= itemColor;
#endif
  return base;
}

#ifdef LIT

SurfacePoint PointOf(vec4 base, out float metallic) {
  SurfacePoint point;
  point.position = worldPosition;
  point.normal = normalize(worldNormal) * (gl_FrontFacing ? 1.0 : -1.0);
#ifdef HAS_BumpMap
  vec3 bump = texture(_BumpMap, PlaceOf(normalUv)).xyz * 2.0 - 1.0;
  bump.xy *= _BumpScale;
  point.normal = normalize(TextureFrame(point.normal) * bump);
#endif

#ifdef DIFFUSE
  metallic = 0.0;
  float smoothness = 0.0;
#elif defined(FADE)
  metallic = 0.0;
  float smoothness = _Shininess;
#else
  metallic = _Metallic;
  float smoothness = _Glossiness;
#endif
#ifdef HAS_MetallicGlossMap
  vec4 metalMap = texture(_MetallicGlossMap, place);
  metallic = metalMap.r;
  smoothness *= metalMap.a;
#endif
#ifdef HAS_metallicRoughnessTexture
  vec4 roughMap = texture(metallicRoughnessTexture, PlaceOf(metallicRoughnessUv));
  metallic *= roughMap.b;
  smoothness = 1.0 - (1.0 - smoothness) * roughMap.g;
#endif
  point.occlusion = 1.0;
#ifdef HAS_OcclusionMap
#if defined(GLB) || defined(HAS_metallicRoughnessTexture)
  point.occlusion = mix(1.0, texture(_OcclusionMap, PlaceOf(occlusionUv)).r, _OcclusionStrength);
#else
  point.occlusion = mix(1.0, texture(_OcclusionMap, PlaceOf(occlusionUv)).g, _OcclusionStrength);
#endif
#endif

  point.roughness = max(1.0 - smoothness, 0.08);
  point.shadowed = receivesShadows;
  Paint(point, base.rgb, metallic);
  return point;
}

#ifdef LIT_LATER

// What light.frag reads.
uvec4 RecordOf(vec4 base) {
  float metallic, isMatt = 0.0;
#ifdef DIFFUSE
  isMatt = 1.0;
#endif
  SurfacePoint point = PointOf(base, metallic);
  vec3 n = point.normal / (abs(point.normal.x) + abs(point.normal.y) + abs(point.normal.z));
  vec2 folded = n.z >= 0.0 ? n.xy : (1.0 - abs(n.yx)) * vec2(n.x >= 0.0 ? 1.0 : -1.0, n.y >= 0.0 ? 1.0 : -1.0);
  uvec2 normal = uvec2(folded * 32767.0 + 32768.0);
  uvec3 color = uvec3(clamp(base.rgb, 0.0, 1.0) * 1023.0 + 0.5);
  uvec4 rest = uvec4(vec4(point.roughness, metallic, point.occlusion, 0.0) * 255.0 + 0.5);
  return uvec4(color.r | color.g << 10 | color.b << 20 | uint(receivesShadows) << 30 | uint(isMatt) << 31,
               normal.x | normal.y << 16, floatBitsToUint(depth),
               rest.x | rest.y << 8 | rest.z << 16);
}

#else

vec4 LitColor(vec4 base) {
  float metallic;
  SurfacePoint point = PointOf(base, metallic);
  vec3 light = AllLight(point);

#if defined(FADE)
  light += ToLinear(_Emission.rgb);
#elif !defined(DIFFUSE)
  vec3 glow = ToLinear(_EmissionColor.rgb);
#ifdef HAS_EmissionMap
  glow *= ToLinear(texture(_EmissionMap, PlaceOf(emissiveUv)).rgb);
#endif
  light += glow;
#endif
#ifdef GLASS
  // What it mirrors stays as bright, however clear it is, and hides as much of what lies behind.
  point.diffuse = vec3(0.0);
  vec3 shine = AllLight(point), mirrored = ToScreen(ToneMap(shine));
  float seen = (1.0 - base.a) * (1.0 - max(mirrored.r, max(mirrored.g, mirrored.b)));
  return vec4(ToScreen(ToneMap(max(light - shine, 0.0))) * base.a + mirrored, 1.0 - seen);
#else
  return vec4(Shown(light), base.a);
#endif
}

#endif
#endif

#ifdef CHROMA_KEY
vec2 Chroma(vec3 color) {
  return vec2(dot(color, vec3(-0.169, -0.331, 0.5)), dot(color, vec3(0.5, -0.419, -0.081)));
}

float Brightness(vec3 color) { return max(max(color.r, color.g), max(color.b, 0.1)); }

// 1: it has the key's hue and is as colourful, bright or dark. Filmed cloth is yellower and paler than the key.
float LikeKey(vec3 color) {
  vec2 key = Chroma(itemColor.rgb), hue = normalize(key + vec2(0.0, -1e-6));
  vec2 chroma = Chroma(color) / Brightness(color) * Brightness(itemColor.rgb) / max(length(key), 0.001);
  float along = dot(chroma, hue), across = chroma.x * hue.y - chroma.y * hue.x;
  float likeness = min((along - 0.25) / 0.75, along - across * (across > 0.0 ? 0.8 : -1.3));
  float limit = max(1.0 - 0.83 * _Sens, 0.25);
  return smoothstep(limit * 0.5, limit, likeness);
}

#ifdef HAS_MainTex
// 0: so dark that it may as well be a green thing in front of the screen.
float IsLit(vec3 color) { return smoothstep(0.52, 0.58, Brightness(color) / Brightness(itemColor.rgb)); }

// A shadow on the screen leads to where the screen is lit, and not just for a point; around a dark green thing
// there are others.
float IsScreenNear() {
  vec2 size = vec2(textureSize(_MainTex, 0)), reach = 0.04 * vec2(size.y / size.x, 1.0);
  float most = 0.0;
  for (int i = 0; i < 4; ++i) {
    vec2 way = (i % 2 == 0 ? -1.0 : 1.0) * (i < 2 ? vec2(1.0, 0.0) : vec2(0.0, 1.0)) * reach;
    float before = 0.0;
    for (float steps = 1.0; steps <= 12.0 && most < 1.0; ++steps) {
      vec3 beside = textureLod(_MainTex, place + way * steps, 0.0).rgb;
      float likeness = LikeKey(beside);
      if (likeness < 0.5) break;
      float lit = likeness * IsLit(beside);
      most = max(most, min(lit, before));
      before = lit;
    }
  }
  return most;
}

float isScreenNear = -1.0;  // not known yet

float IsScreen(vec3 color) {
  float likeness = LikeKey(color), isLit = IsLit(color);
  if (likeness == 0.0 || isLit == 1.0) return likeness;
  if (isScreenNear < 0.0) isScreenNear = IsScreenNear();
  return likeness * max(isLit, isScreenNear);
}
#endif

vec4 WithoutKey(vec4 base) {
#ifdef HAS_MainTex
  float keyed = IsScreen(base.rgb);
  // Beside what is keyed, some of it has mixed with the picture. That share goes, and nowhere else any green.
  vec2 reach = max(2.0 / vec2(textureSize(_MainTex, 0)), fwidth(place));
  vec3 screen = vec3(0.0);
  float most = 0.9;
  for (int i = 0; i < 8 && keyed < 1.0; ++i) {
    vec2 corner = vec2(i % 2 == 0 ? -1.0 : 1.0, i % 4 < 2 ? -1.0 : 1.0) * (i < 4 ? 1.0 : 2.5);
    vec3 beside = textureLod(_MainTex, place + corner * reach, 0.0).rgb;
    float likeness = IsScreen(beside);
    if (likeness <= most) continue;
    most = likeness;
    screen = beside;
  }
  if (most > 0.9) {
    vec2 chroma = Chroma(screen);
    keyed = clamp(dot(Chroma(base.rgb), chroma) / dot(chroma, chroma), keyed, 1.0);
    base.rgb = clamp((base.rgb - screen * keyed) / max(1.0 - keyed, 0.05), 0.0, 1.0);
  }
#else
  float keyed = LikeKey(base.rgb);
#endif
  base.a *= itemColor.a * (1.0 - keyed);
  return base;
}
#endif

#ifdef RADIAL_FILL
float RadialFill() {
  vec2 spot = textureUv - 0.5;
  float radius = length(spot), edge = fwidth(radius);
  float turn = atan(spot.y, spot.x) / 6.2831853;
  turn = fract(_FillDirection > 0.5 ? -turn : turn);
  float ring = smoothstep(_InnerRadius - edge, _InnerRadius, radius) * (1.0 - smoothstep(_Radius - edge, _Radius, radius));
  return ring * (_MaskValue >= 1.0 ? 1.0 : step(turn, _MaskValue) * step(0.00001, _MaskValue));
}
#endif

#ifdef GRID
vec4 GridColor() {
  vec2 spot = abs(_Axis.y) > 0.5 ? worldPosition.xz : abs(_Axis.x) > 0.5 ? worldPosition.xy : worldPosition.zy;
  spot /= max(_GridSpacing, 0.0001);
  vec2 pixel = fwidth(spot), width = pixel * pictureSize.w;
  vec2 line = 1.0 - smoothstep(width - pixel * 0.5, width + pixel * 0.5, abs(fract(spot - 0.5) - 0.5));
  // Lines that lie closer than two points melt into an even tone.
  line = mix(line, vec2(0.1), clamp(width * 2.0 - 0.5, 0.0, 1.0));
  vec4 color = mix(_BaseColor, _GridColor, max(line.x, line.y));
  color.a *= 1.0 - smoothstep(_ODistance, max(_TDistance, _ODistance + 0.001), distance(worldPosition, _FocusPos.xyz));
  bool isBelow = gl_FrontFacing == (_InvertTopSide > 0.5);
  return isBelow ? vec4(color.rgb, color.a * _BelowOpacity) : color;
}
#endif

void main() {
#if defined(HAS_ParallaxMap) && defined(LIT)
  place = ShiftedByHeight();
#elif defined(USES_UV)
  place = textureUv;
#endif
  vec4 color = BaseColor();
#if defined(CUTOUT)
  if (color.a < _Cutoff) discard;
#elif defined(SOFT_EDGE)
  if (color.a >= _Cutoff || color.a < 0.004) discard;
#endif

#if defined(LIT_LATER)
  result = RecordOf(color);
#else
#if defined(SHADOW)
  // A see-through thing throws a shadow with holes, which the soft edge turns into a faint one.
  if (color.a < GRAIN * 0.96 + 0.02) discard;
#elif defined(SHADOW_RECEIVER) && defined(FIND)
  if (DepthBelowHiders(FindInShadowMap(worldPosition, normalize(worldNormal))) == 0.0) discard;
#elif defined(SHADOW_RECEIVER)
  color.a *= 1.0 - SunShadow(worldPosition, normalize(worldNormal));
#elif defined(LIT)
  color = LitColor(color);
#elif defined(CHROMA_KEY)
  color = WithoutKey(color);
#elif defined(ALPHA_MASK)
  vec4 mask = texture(_Alpha, place);
  color.a *= mask.a * dot(mask.rgb, vec3(1.0 / 3.0));
#elif defined(OUTLINE)
  color = _OutlineColor;
#elif defined(GHOST)
  color = vec4(_OutlineColor.rgb, _OutlineColor.a * 0.4);
#elif defined(OCCLUDED)
  color *= _OccludeColor;
#elif defined(PALE)
  color.a *= 0.45;
#elif defined(RADIAL_FILL)
  color.a *= RadialFill();
#elif defined(GRID)
  color = GridColor();
#endif
#if defined(GLASS) && !defined(LIT)
  color.rgb *= color.a;
#endif

  result = vec4(color.rgb, max(color.a, isOpaque));
#endif
}

#endif
