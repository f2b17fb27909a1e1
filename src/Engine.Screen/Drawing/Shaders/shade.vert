#include frame.glsl

uniform vec4 uMiddle; // of the thing's underside; w: half its width
uniform vec4 uAhead;  // its way ahead on the ground; w: half its length
uniform sampler2D uHeights;
uniform float uFloor; // where there is no land
uniform float uCell;  // metres along a square of the ground
uniform int uSide;    // squares in a row

out vec3 vPlace;
out float vClear; // share of the light that no air hides

void main()
{
    handOver();
    int square = gl_VertexID / 6;
    int corner = gl_VertexID % 6;
    vec2 at = vec2(square % uSide, square / uSide) + floor(uMiddle.xz / uCell + 0.5) - float(uSide / 2);
    vec2 way = (at + 0.5) * uCell - uMiddle.xz;
    vec2 beyond = abs(vec2(dot(way, vec2(uAhead.z, -uAhead.x)), dot(way, uAhead.xz))) - vec2(uMiddle.w, uAhead.w);
    // Each square is cut into triangles as the ground's is, along the other diagonal than its neighbours.
    bool right = corner == 1 || corner == 4 || corner == 5;
    bool across = mod(at.x + at.y, 2.0) > 0.5;
    at += vec2(right != across, corner == 2 || corner == 3 || corner == 5);
    vPlace = vec3(at.x * uCell, uFloor, at.y * uCell);
    if (uLand.x > 0.0)
        vPlace.y = heightOf(texelFetch(uHeights, ivec2(clamp(at, vec2(0.0), vec2(uLand.y - 1.0))), 0));
    vClear = 1.0 - airAt(vPlace).a;
    // Squares beside the thing would cost time and show nothing.
    gl_Position = max(beyond.x, beyond.y) > 0.5 + uCell ? vec4(0.0) : inFrame(uView * vec4(vPlace + vec3(0.0, 0.004, 0.0), 1.0));
}
