// The ray of each pixel, as far as the camera looks one metre deep.
out vec3 start;
out vec3 ray;

void main() {
  vec2 place = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
  vec4 near = clipToWorld * vec4(place, -1.0, 1.0), far = clipToWorld * vec4(place, 1.0, 1.0);
  start = near.xyz / near.w;
  ray = far.xyz / far.w - start;
  ray /= dot(ray, cameraForward.xyz);
  start -= ray * dot(start - cameraPosition.xyz, cameraForward.xyz);
  HandOn();
  gl_Position = vec4(place, 1.0, 1.0);
}
