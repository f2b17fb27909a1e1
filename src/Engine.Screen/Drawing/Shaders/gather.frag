// Puts the full picture together: from a frame's samples, each time taken with the eye moved by a part of a pixel, and from
// the full picture before it, in which all is looked up where it was then.
uniform sampler2D uPicture;
uniform sampler2D uLeast;
uniform sampler2D uMost;
uniform sampler2D uWay;
uniform sampler2D uBefore;
uniform vec4 uShift; // how far the eye was moved, in samples; grain
out vec4 oColour;

void main()
{
    ivec2 last = textureSize(uPicture, 0) - 1;
    ivec2 far = textureSize(uBefore, 0) - 1;
    vec2 full = vec2(far + 1);
    vec2 scale = vec2(last + 1) / full;
    vec2 at = gl_FragCoord.xy * scale + uShift.xy;
    ivec2 p = clamp(ivec2(at), ivec2(0), last);
    vec4 own = texelFetch(uPicture, p, 0);

    vec2 was = gl_FragCoord.xy + texelFetch(uWay, p, 0).rg * full;
    vec2 part = fract(was - 0.5);
    vec3 before = textureLod(uBefore, was / full, 0.0).rgb;
    before = clamp(before, texelFetch(uLeast, p, 0).rgb, texelFetch(uMost, p, 0).rgb);

    // The nearer a sample lies to this pixel, the more it tells about it; the more the picture before is blurred by being
    // moved, the less that tells.
    vec2 apart = (at - vec2(p) - 0.5) / scale;
    float blur = dot(part, 1.0 - part);
    float tells = (0.10 + 1.5 * blur * max(own.a, 0.1)) * exp2(-1.5 * dot(apart, apart)) + 0.02;
    tells = was == clamp(was, vec2(0.0), full) ? tells : 1.0;
    // Else small differences would be rounded away each time, and what was there would never quite go.
    float grain = fract(52.9829189 * fract(dot(gl_FragCoord.xy + uShift.z, vec2(0.06711056, 0.00583715)))) - 0.5;
    oColour = vec4(mix(before, own.rgb, tells) + grain / 255.0, 1.0);
}
