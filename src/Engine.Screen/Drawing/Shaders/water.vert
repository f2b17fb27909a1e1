#include frame.glsl

uniform mat4 uPlace;
uniform vec2 uSize;
out vec3 vPlace;
out vec4 vAir;

void main()
{
    int square = gl_VertexID / 6;
    int corner = gl_VertexID % 6;
    vec2 at = vec2(square % 12, square / 12) + vec2(corner == 1 || corner == 4 || corner == 5, corner == 2 || corner == 3 || corner == 5);
    vec4 p = uPlace * vec4((at.x / 12.0 - 0.5) * uSize.x, 0.0, (at.y / 12.0 - 0.5) * uSize.y, 1.0);
    vPlace = p.xyz;
    vAir = airAt(vPlace);
    gl_Position = uView * p;
}
