// One triangle over the whole picture.
#define HANDING
#include frame.glsl

out vec2 vAt;

void main()
{
    handOver();
    vAt = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    gl_Position = vec4(vAt, 0.999999, 1.0);
}
