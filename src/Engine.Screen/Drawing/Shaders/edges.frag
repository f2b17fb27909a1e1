// Takes the steps out of slanting edges and makes all else a little sharper, for the picture is enlarged afterwards.
uniform sampler2D uPicture;
out vec4 oColour;

const vec3 Light = vec3(0.3, 0.6, 0.1);

float off(vec2 at)
{
    return dot(textureLod(uPicture, at, 0.0).rgb, Light);
}

void main()
{
    ivec2 p = ivec2(gl_FragCoord.xy);
    ivec2 size = textureSize(uPicture, 0);
    ivec2 low = max(p - 1, 0);
    ivec2 high = min(p + 1, size - 1);
    vec3 own = texelFetch(uPicture, p, 0).rgb;
    vec3 north = texelFetch(uPicture, ivec2(p.x, high.y), 0).rgb;
    vec3 south = texelFetch(uPicture, ivec2(p.x, low.y), 0).rgb;
    vec3 east = texelFetch(uPicture, ivec2(high.x, p.y), 0).rgb;
    vec3 west = texelFetch(uPicture, ivec2(low.x, p.y), 0).rgb;
    float m = dot(own, Light);
    float n = dot(north, Light);
    float s = dot(south, Light);
    float e = dot(east, Light);
    float w = dot(west, Light);
    float most = max(m, max(max(n, s), max(e, w)));
    float least = min(m, min(min(n, s), min(e, w)));
    vec3 around = (north + south + east + west) * 0.25;
    // By night smaller steps are seen.
    if (most - least < max(0.03, most * 0.2))
    {
        oColour = vec4(own + (own - around) * 0.5, 1.0);
        return;
    }

    bool lies = abs(n + s - 2.0 * m) >= abs(e + w - 2.0 * m);
    float one = lies ? n : e;
    float other = lies ? s : w;
    float side = abs(one - m) >= abs(other - m) ? 1.0 : -1.0;
    float beyond = side > 0.0 ? one : other;
    float jump = abs(beyond - m) * 0.25;
    float edge = (beyond + m) * 0.5;
    // Follows the step to its ends, and moves the edge here as far as a straight line would lie.
    vec2 texel = 1.0 / vec2(size);
    vec2 across = (lies ? vec2(0.0, texel.y) : vec2(texel.x, 0.0)) * side;
    vec2 along = lies ? vec2(texel.x, 0.0) : vec2(0.0, texel.y);
    vec2 at = gl_FragCoord.xy * texel;
    vec2 between = at + across * 0.5;
    // All ends at once: waiting for each would cost more than looking everywhere.
    vec3 back = vec3(off(between - along), off(between - along * 3.0), off(between - along * 7.0)) - edge;
    vec3 ahead = vec3(off(between + along), off(between + along * 3.0), off(between + along * 7.0)) - edge;
    vec2 left = abs(back.x) >= jump ? vec2(1.0, back.x) : abs(back.y) >= jump ? vec2(3.0, back.y) : vec2(7.0, back.z);
    vec2 right = abs(ahead.x) >= jump ? vec2(1.0, ahead.x) : abs(ahead.y) >= jump ? vec2(3.0, ahead.y) : vec2(7.0, ahead.z);
    vec2 near = left.x < right.x ? left : right;
    float shift = (near.y < 0.0) != (m < edge) ? 0.5 - near.x / (left.x + right.x) : 0.0;
    own = mix(own, lies ? (side > 0.0 ? north : south) : (side > 0.0 ? east : west), shift);
    // Single pixels that stand out, as in leaves, sink into what surrounds them.
    float alone = clamp(abs(dot(around, Light) - m) / (most - least), 0.0, 1.0);
    oColour = vec4(mix(own, around, alone * alone * 0.5), 1.0);
}
