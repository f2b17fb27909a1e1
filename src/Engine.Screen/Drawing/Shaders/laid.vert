// One triangle over the picture, for the pixels in which ground was laid.
#define HANDING
#include frame.glsl

uniform vec4 uAhead; // the way through the picture's middle, to its right and to its top, one metre ahead
uniform vec4 uRight;
uniform vec4 uUp;
uniform vec4 uDepths; // 1 / metres ahead: x less y times the depth
uniform vec4 uReach;
uniform vec4 uTiles[8];

noperspective out vec3 vWay;    // to what the pixel shows, one metre ahead
noperspective out vec3 vSunWay; // the same on the sun's plane
flat out vec3 hSunEye;
flat out vec4 hDepths;
flat out vec4 vTiles[2];
flat out vec4 vReach;

void main()
{
    handOver();
    vec2 at = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    gl_Position = inFrame(vec4(at, 0.0, 1.0));
    vWay = uAhead.xyz + uRight.xyz * at.x + uUp.xyz * at.y;
    vSunWay = (uToShadow * vec4(vWay, 0.0)).xyz;
    hSunEye = (uToShadow * vec4(uEye.xyz + vec3(0.0, 0.04, 0.0), 1.0)).xyz;
    hDepths = uDepths;
    vTiles[0] = vec4(uTiles[0].x, uTiles[1].x, uTiles[2].x, uTiles[3].x);
    vTiles[1] = vec4(uTiles[4].x, uTiles[5].x, uTiles[6].x, uTiles[7].x);
    vReach = vec4(uReach.xy, log2(uReach.w), uReach.w);
}
