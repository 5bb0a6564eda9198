// Lights the surfaces that surface.frag has recorded: each pixel once, however many triangles meet there.

uniform highp usampler2D surfaces;
in vec3 start;
out vec4 result;

void main() {
  uvec4 record = texelFetch(surfaces, ivec2(gl_FragCoord.xy), 0);
  vec4 rest = vec4(record.w & 255u, record.w >> 8 & 255u, record.w >> 16 & 255u, 0.0) / 255.0;
  vec2 folded = (vec2(record.y & 65535u, record.y >> 16) - 32768.0) / 32767.0;
  float z = 1.0 - abs(folded.x) - abs(folded.y), back = max(-z, 0.0);
  folded += vec2(folded.x >= 0.0 ? -back : back, folded.y >= 0.0 ? -back : back);

  SurfacePoint point;
  point.position = start + ray * uintBitsToFloat(record.z);
  point.normal = normalize(vec3(folded, z));
  point.roughness = rest.x;
  point.occlusion = rest.z;
  point.shadowed = float(record.x >> 30 & 1u);
  Paint(point, vec3(record.x & 1023u, record.x >> 10 & 1023u, record.x >> 20 & 1023u) / 1023.0, rest.y);
  point.specular *= 1.0 - float(record.x >> 31);
  result = vec4(Shown(AllLight(point)), 1.0);
}
