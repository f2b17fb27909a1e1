#include frame.glsl

#ifdef RIVER
const int MOST_ROWS = 24;
uniform vec4 uBanks[MOST_ROWS]; // x and z of both banks
uniform vec4 uFlow[MOST_ROWS];  // height, metres a second along x and z, metres from the source
out vec4 vStream;               // metres a second along x and z, metres along and across
out float vRough;               // 1 where it is white
#else
uniform mat4 uPlace;
uniform vec2 uSize;
uniform float uSteps; // squares in a row, and rows
#endif
out vec3 vPlace;
out vec4 vAir;

void main()
{
    int square = gl_VertexID / 6;
    int corner = gl_VertexID % 6;
    ivec2 step = ivec2(corner == 1 || corner == 4 || corner == 5, corner == 2 || corner == 3 || corner == 5);
#ifdef RIVER
    int row = square / 4 + step.y;
    float aside = float(square % 4 + step.x) / 4.0;
    vec4 banks = uBanks[row];
    vec4 stream = uFlow[row];
    vec2 at = mix(banks.xy, banks.zw, aside);
    vec4 p = vec4(at.x, stream.x, at.y, 1.0);
    vStream = vec4(stream.yz, stream.w, (aside - 0.5) * distance(banks.xy, banks.zw));
    vRough = smoothstep(1.0, 3.3, length(stream.yz));
#else
    vec2 at = vec2(square % int(uSteps), square / int(uSteps)) + vec2(step);
    vec4 p = uPlace * vec4((at.x / uSteps - 0.5) * uSize.x, 0.0, (at.y / uSteps - 0.5) * uSize.y, 1.0);
#endif
    vPlace = p.xyz;
    vAir = airAt(vPlace);
    gl_Position = uView * p;
}
