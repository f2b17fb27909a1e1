in vec2 vAt;
uniform sampler2D uPicture;
uniform sampler2D uGlow;
uniform vec4 uEffects; // bloom, vignette, contrast, saturation
uniform vec4 uTint;    // vignette colour, brightness
uniform vec4 uTexel;   // 1 / size of the scene's picture, 1 if the top row comes first, radial blur
out vec4 oColour;

float light(vec3 c)
{
    return dot(c, vec3(0.3, 0.6, 0.1));
}

#ifdef LENS
uniform sampler2D uDepth;
uniform vec2 uRange; // nearest and farthest
uniform vec2 uLens;  // focus in metres (0: what the middle shows), strength

float metres(vec2 at)
{
    float z = texture(uDepth, at).r * 2.0 - 1.0;
    return 2.0 * uRange.x * uRange.y / (uRange.y + uRange.x - z * (uRange.y - uRange.x));
}

float blurAt(float far, float focus)
{
    return clamp(uLens.y * abs(far - focus) / (far * focus), 0.0, 0.02);
}
#endif

void main()
{
    vec2 at = vAt * 0.5 + 0.5;
    if (uTexel.z > 0.0)
        at.y = 1.0 - at.y;
    vec2 t = uTexel.xy;
    vec4 own = texture(uPicture, at);
    vec3 c = own.rgb;
#ifdef LENS
    float focus = uLens.x > 0.0 ? uLens.x : metres(vec2(0.5, 0.45));
    float far = metres(at);
    float own = blurAt(far, focus);
    float total = 1.0;
    for (int i = 1; i <= 28; i++)
    {
        float turn = float(i) * 2.4;
        float out_ = sqrt(float(i) / 28.0);
        vec2 there = at + vec2(cos(turn) * t.x / t.y, sin(turn)) * out_ * max(own, 0.004);
        float other = metres(there);
        // What is sharp must not bleed into the blur behind it.
        float reach = other > far ? own : blurAt(other, focus);
        float weight = clamp((reach - out_ * max(own, 0.004)) * 900.0 + 0.5, 0.0, 1.0);
        c += texture(uPicture, there).rgb * weight;
        total += weight;
    }
    c /= total;
#endif
#ifdef RADIAL
    // Steps of two pixels keep the pattern of thinned leaves even.
    vec2 two = t * 2.0;
    vec2 steps = vAt * dot(vAt, vAt) * -0.012 * uTexel.w / two;
    vec3 streak = texture(uPicture, at + two * (round(steps) + vec2(-0.25, 0.25))).rgb;
    streak += texture(uPicture, at + two * (round(steps * 2.3) + vec2(0.25, -0.25))).rgb;
    streak += texture(uPicture, at + two * (round(steps * 3.7) + vec2(0.25, 0.25))).rgb;
    streak += texture(uPicture, at + two * (round(steps * 5.0) + vec2(-0.25, -0.25))).rgb;
    c = mix(c, streak * 0.25, min(length(steps) * 4.0, 0.85));
#endif
#ifdef GLOW
    vec3 glow = texture(uGlow, at).rgb;
    c += glow * uEffects.x * (1.0 - c);
#endif
    c = (c - 0.5) * uEffects.z + 0.5 + uTint.w;
    c = mix(vec3(light(c)), c, uEffects.w);
    c = mix(c, uTint.rgb, uEffects.y * smoothstep(0.35, 1.9, dot(vAt, vAt)));
    oColour = vec4(c, 1.0);
#ifdef GATHERED
    // `VEIL`, or less of it behind dust.
    oColour.a = own.a > 0.0 && own.a < 2.5 / 255.0 ? 1.0 : 0.0;
#endif
}
