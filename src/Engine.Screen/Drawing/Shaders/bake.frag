// Whether the sun reaches each texel of the ground, past all that stands still.
#include frame.glsl

uniform sampler2DShadow uMap;
uniform mat4 uToMap;
uniform vec4 uTexel; // metres of a texel on the ground; the size of one in the shadow map
out vec4 oColour;

void main()
{
    vec2 at = gl_FragCoord.xy * uTexel.x;
    vec2 cell = at / uLand.z;
    ivec2 last = ivec2(int(uLand.y) - 2);
    ivec2 c = clamp(ivec2(cell), ivec2(0), last);
    vec2 part = clamp(cell - vec2(c), 0.0, 1.0);
    float near = mix(texelFetch(uHeights, c, 0).r, texelFetch(uHeights, c + ivec2(1, 0), 0).r, part.x);
    float far = mix(texelFetch(uHeights, c + ivec2(0, 1), 0).r, texelFetch(uHeights, c + ivec2(1, 1), 0).r, part.x);
    vec3 place = vec3(at.x, uHigh.x + uHigh.y * mix(near, far, part.y) + 0.12, at.y);
    float lit = 0.0;
    // A texel is half a metre wide: its light is the mean of nine places in it and around it.
    for (int i = 0; i < 9; i++)
    {
        vec3 aside = vec3(float(i % 3 - 1), 0.0, float(i / 3 - 1)) * (0.42 * uTexel.x);
        vec3 seen = (uToMap * vec4(place + aside, 1.0)).xyz * 0.5 + 0.5;
        lit += texture(uMap, seen);
    }
    oColour = vec4(1.0, lit / 9.0, 1.0, 1.0);
}
