#include frame.glsl

uniform vec4 uMiddle; // of the thing's underside; w: half its width
uniform vec4 uAhead;  // its way ahead on the ground; w: half its length
uniform float uFloor; // where there is no land
uniform float uCell;  // metres along a square of the ground
uniform int uSide;    // squares in a row
uniform int uTyres;
uniform vec4 uFeet[8];  // lowest point of each tyre, and its radius
uniform vec4 uAxles[8]; // xy: its axle's way on the ground; z: half its width

out vec3 vPlace;
out float vClear; // share of the light that no air hides
// The tyre nearest to this square of the ground. No other one's shadow reaches it, and asking all for each pixel takes time.
flat out vec4 vFoot;
flat out vec3 vAxle;
#ifndef SOFTWARE
out float vSunny;
#endif

void main()
{
    handOver();
    int square = gl_VertexID / 6;
    int corner = gl_VertexID % 6;
    vec2 at = vec2(square % uSide, square / uSide) + floor(uMiddle.xz / uCell + 0.5) - float(uSide / 2);
    vec2 way = (at + 0.5) * uCell - uMiddle.xz;
    vec2 beyond = abs(vec2(dot(way, vec2(uAhead.z, -uAhead.x)), dot(way, uAhead.xz))) - vec2(uMiddle.w, uAhead.w);
    vFoot = vec4(0.0, 10000.0, 0.0, 1.0);
    vAxle = vec3(0.0);
    float nearest = 1000.0;
    for (int i = 0; i < uTyres; i++)
    {
        vec2 off = (at + 0.5) * uCell - uFeet[i].xz;
        bool isNearer = dot(off, off) < nearest;
        nearest = isNearer ? dot(off, off) : nearest;
        vFoot = isNearer ? uFeet[i] : vFoot;
        vAxle = isNearer ? uAxles[i].xyz : vAxle;
    }
    // Each square is cut into triangles as the ground's is, along the other diagonal than its neighbours.
    bool right = corner == 1 || corner == 4 || corner == 5;
    bool across = mod(at.x + at.y, 2.0) > 0.5;
    at += vec2(right != across, corner == 2 || corner == 3 || corner == 5);
    vPlace = vec3(at.x * uCell, uFloor, at.y * uCell);
    if (uLand.x > 0.0)
        vPlace.y = heightOf(texelFetch(uHeights, ivec2(clamp(at, vec2(0.0), vec2(uLand.y - 1.0))), 0));
    vClear = 1.0 - airAt(vPlace).a;
#ifndef SOFTWARE
    findShadows(vPlace, vec3(0.0, 1.0, 0.0));
    vSunny = throughClouds(vPlace);
#endif
    // Squares beside the thing would cost time and show nothing.
    gl_Position = max(beyond.x, beyond.y) > 0.5 + uCell ? vec4(0.0) : inFrame(uView * vec4(vPlace + vec3(0.0, 0.004, 0.0), 1.0));
}
