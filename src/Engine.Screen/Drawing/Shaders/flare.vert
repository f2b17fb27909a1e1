#include frame.glsl

layout(location = 0) in vec4 aPlace;
layout(location = 1) in vec4 aColour;
layout(location = 2) in vec4 aWay; // in which it shines, if that shows

uniform vec4 uRight;
uniform vec4 uUp;

out vec2 vAt;
out vec3 vColour;
flat out vec4 vMiddle; // of the lamp, in the picture and its depth; 1 / the depth of a fifth of a metre there
flat out vec3 vWay;    // in the picture; z: how much of the beam is seen from its side

void main()
{
    handOver();
    vec4 middle = uView * vec4(aPlace.xyz, 1.0);
    vMiddle.xyz = middle.xyz / middle.w * 0.5 + 0.5;
    vec4 behind = uView * vec4(aPlace.xyz + normalize(aPlace.xyz - uEye.xyz) * 0.2, 1.0);
    vMiddle.w = 1.0 / max(behind.z / behind.w * 0.5 + 0.5 - vMiddle.z, 1e-7);
    vAt = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
    vec2 way = vec2(dot(uRight.xyz, aWay.xyz), dot(uUp.xyz, aWay.xyz));
    vWay = vec3(way / max(length(way), 0.001), length(way));
    vec3 p = aPlace.xyz + (uRight.xyz * vAt.x + uUp.xyz * vAt.y) * aPlace.w;
    vColour = aColour.rgb * aColour.a * (1.0 - airAt(aPlace.xyz).a);
    gl_Position = inFrame(uView * vec4(p, 1.0));
}
