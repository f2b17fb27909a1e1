#include frame.glsl

#ifdef RIVER
const int MOST_ROWS = 24;
uniform vec4 uBanks[MOST_ROWS]; // x and z of both banks
uniform vec4 uFlow[MOST_ROWS];  // height, metres a second along x and z, metres from the source
uniform vec4 uRows[MOST_ROWS];  // x: share of white water; y: 1 where it falls from here to the next row; z: 0 to 1 from a fall's lip to its foot; w: 1 at its lip
out vec4 vStream;               // metres a second along x and z, metres along and across
out vec2 vRough;                // 1 where it is white, or at the foot of a fall; 0 to 1 from bank to bank
out float vLip;                 // 1 where it begins to fall
#else
uniform mat4 uPlace;
uniform vec2 uSize;
uniform float uSteps; // the smallest squares in a row, and rows
#endif
out vec3 vPlace;
#ifndef RIVER
out vec2 vWithin; // -1..1 from edge to edge
#endif
out vec4 vAir;

void main()
{
    handOver();
    int square = gl_VertexID / 6;
    int corner = gl_VertexID % 6;
    ivec2 step = ivec2(corner == 1 || corner == 4 || corner == 5, corner == 2 || corner == 3 || corner == 5);
#ifdef RIVER
    int row = square / 4 + step.y;
    float aside = float(square % 4 + step.x) / 4.0;
    vec4 banks = uBanks[row];
    vec4 stream = uFlow[row];
    vec2 at = mix(banks.xy, banks.zw, aside);
    vLip = uRows[row].w;
    // Rock holds it back here and there before it falls, so that its edge isn't straight.
    float dip = vLip * 0.12 * (1.0 - cos(aside * 10.7));
    vec4 p = vec4(at.x, stream.x - dip, at.y, 1.0);
    vStream = vec4(stream.yz, stream.w, (aside - 0.5) * distance(banks.xy, banks.zw));
#ifdef FALLS
    vRough = vec2(uRows[row].z, aside);
#else
    vRough = vec2(uRows[row].x, aside);
#endif
#else
    // Those of each level are twice as wide.
    int steps = int(uSteps) >> (square >> 16);
    square &= 0xFFFF;
    vWithin = vec2(ivec2(square % steps, square / steps) + step) / float(steps) * 2.0 - 1.0;
    vec4 p = uPlace * vec4(vWithin.x * 0.5 * uSize.x, 0.0, vWithin.y * 0.5 * uSize.y, 1.0);
#endif
    vPlace = p.xyz;
    vAir = airAt(vPlace);
    findShadows(vPlace, vec3(0.0, 1.0, 0.0));
    gl_Position = inFrame(uView * p);
#ifdef RIVER
    // Falls have a shader of their own.
#ifdef FALLS
    bool isOther = uRows[square / 4].y < 0.5;
#else
    bool isOther = uRows[square / 4].y > 0.5;
#endif
    if (isOther)
        gl_Position = vec4(0.0, 0.0, 0.0, 1.0);
#endif
}
