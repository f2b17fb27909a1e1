#include frame.glsl

uniform vec4 uMiddle; // of the thing's underside; w: half its width
uniform vec4 uAhead;  // its way ahead on the ground; w: half its length
uniform sampler2D uHeights;
uniform float uFloor; // where there is no land

out vec2 vAt;   // metres beyond its edges, to the side and along
out float vGap; // metres of air below it

void main()
{
    handOver();
    int square = gl_VertexID / 6;
    int corner = gl_VertexID % 6;
    vec2 at = vec2(square % 6, square / 6) + vec2(corner == 1 || corner == 4 || corner == 5, corner == 2 || corner == 3 || corner == 5);
    at = (at / 3.0 - 1.0) * (vec2(uMiddle.w, uAhead.w) + 0.3);
    vec3 p = uMiddle.xyz + uAhead.xyz * at.y + vec3(uAhead.z, 0.0, -uAhead.x) * at.x;
    p.y = uLand.x > 0.0 ? heightOf(textureLod(uHeights, (p.xz / uLand.z + 0.5) / uLand.y, 0.0)) + 0.01 : uFloor + 0.01;
    vAt = at;
    vGap = max(uMiddle.y - p.y, 0.0);
    gl_Position = inFrame(uView * vec4(p, 1.0));
}
