// The scene as a lens shows it: sharp only between two distances.
in vec2 vAt;
uniform sampler2D uPicture;
uniform sampler2D uDepth;
uniform vec2 uRange; // nearest and farthest
uniform vec3 uLens;  // nearest and farthest distance in focus, in metres (0: what the middle shows); strength
uniform vec4 uTexel; // 1 / size; z: a number that differs from frame to frame
out vec4 oColour;

// The full picture gathers several frames, each of which looks at other places around a pixel.
#ifdef SOFTWARE
const int TAPS = 12;
#else
const int TAPS = 40;
#endif

// Radius of the greatest blur, as a part of the picture's height.
const float MOST = 0.02;

float metres(vec2 at)
{
    float z = texture(uDepth, at).r * 2.0 - 1.0;
    return 2.0 * uRange.x * uRange.y / (uRange.y + uRange.x - z * (uRange.y - uRange.x));
}

float blurAt(float far, vec2 focus)
{
    float sharp = clamp(far, focus.x, focus.y);
    return clamp(uLens.z * abs(far - sharp) / (far * sharp), 0.0, MOST);
}

void main()
{
    // Less blur than this, as a part of the picture's height, isn't seen.
    const float LEAST = 0.0004;
    const int PROBES = 8;
    vec2 at = vAt * 0.5 + 0.5;
    vec2 form = vec2(uTexel.x / uTexel.y, 1.0);
    vec4 c = texture(uPicture, at);
    vec2 focus = uLens.x > 0.0 ? uLens.xy : vec2(metres(vec2(0.5, 0.45)));
    float far = metres(at);
    float own = blurAt(far, focus);
    // What is blurred and nearer reaches over what lies behind it.
    float reach = own;
    for (int i = 0; i < PROBES; i++)
    {
        float turn = (float(i) + uTexel.z) * 0.7854;
        float other = metres(at + vec2(cos(turn), sin(turn)) * form * MOST * (0.35 + 0.6 * float(i & 1)));
        reach = other < far ? max(reach, blurAt(other, focus)) : reach;
    }
    if (reach < LEAST)
    {
        oColour = c;
        return;
    }
    vec4 behind = vec4(c.rgb, 1.0);
    vec4 before = vec4(0.0);
    for (int i = 0; i < TAPS; i++)
    {
        float turn = float(i) * 2.4 + uTexel.z * 6.2832;
        float away = sqrt((float(i) + fract(uTexel.z * 7.0)) / float(TAPS)) * reach;
        vec2 there = at + vec2(cos(turn), sin(turn)) * form * away;
        vec3 colour = texture(uPicture, there).rgb;
        float other = metres(there);
        if (other < far * 0.95)
        {
            // Each point spreads over a disc: the larger that is, the thinner.
            float blur = blurAt(other, focus);
            float part = blur < LEAST ? 0.0 : reach * reach / (blur * blur + 0.000002) * clamp((blur - away) * 900.0 + 0.5, 0.0, 1.0);
            before += vec4(colour, 1.0) * part;
        }
        else
            behind += vec4(colour, 1.0) * clamp((own - away) * 900.0 + 0.5, 0.0, 1.0);
    }
    vec3 seen = behind.rgb / behind.a;
    oColour = vec4(before.a > 0.0 ? mix(seen, before.rgb / before.a, min(before.a / float(TAPS), 1.0)) : seen, c.a);
}
