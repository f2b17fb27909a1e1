#include frame.glsl

layout(location = 0) in vec4 aPlace;
layout(location = 1) in vec4 aColour;

uniform vec4 uRight;
uniform vec4 uUp;
uniform sampler2D uDepth;

out vec2 vAt;
out vec3 vColour;

void main()
{
    handOver();
    vec4 middle = uView * vec4(aPlace.xyz, 1.0);
    vec3 at = middle.xyz / middle.w * 0.5 + 0.5;
    float seen = 0.0;
    for (int i = 0; i < 9; i++)
    {
        vec2 near = vec2(i % 3 - 1, i / 3 - 1) * 2.5 / vec2(textureSize(uDepth, 0));
        seen += step(at.z, textureLod(uDepth, at.xy + near, 0.0).r);
    }
    vAt = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0 - 1.0;
    vec3 p = aPlace.xyz + (uRight.xyz * vAt.x + uUp.xyz * vAt.y) * aPlace.w;
    vColour = aColour.rgb * aColour.a * seen / 9.0 * (1.0 - airAt(aPlace.xyz).a);
    gl_Position = uView * vec4(p, 1.0);
}
