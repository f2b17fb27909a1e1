in vec2 vAt;
uniform sampler2D uPicture;
uniform sampler2D uGlow;
uniform vec4 uEffects; // bloom, vignette, contrast, saturation
uniform vec4 uTint;    // vignette colour, brightness
uniform vec4 uTexel;   // 1 / size of the scene's picture, radial blur
out vec4 oColour;

float light(vec3 c)
{
    return dot(c, vec3(0.3, 0.6, 0.1));
}

void main()
{
    vec2 at = vAt * 0.5 + 0.5;
    vec2 t = uTexel.xy;
    vec3 c = texture(uPicture, at).rgb;
#ifdef SMOOTH
    // Blurs along edges, which takes away their steps, and leaves all else sharp.
    float nw = light(texture(uPicture, at + vec2(-0.5, 0.5) * t).rgb);
    float ne = light(texture(uPicture, at + vec2(0.5, 0.5) * t).rgb);
    float sw = light(texture(uPicture, at + vec2(-0.5, -0.5) * t).rgb);
    float se = light(texture(uPicture, at + vec2(0.5, -0.5) * t).rgb);
    float most = max(max(nw, ne), max(sw, se));
    float least = min(min(nw, ne), min(sw, se));
    vec2 along = vec2(nw + ne - sw - se, ne + se - nw - sw) * vec2(-1.0, 1.0);
    along = clamp(along / (min(abs(along.x), abs(along.y)) + 0.02), -2.0, 2.0) * t;
    vec3 soft = 0.5 * (texture(uPicture, at + along * 0.45).rgb + texture(uPicture, at - along * 0.45).rgb);
    c = mix(c, soft, smoothstep(0.04, 0.12, most - least) * 0.85);
#endif
#ifdef RADIAL
    vec2 inwards = vAt * dot(vAt, vAt) * -0.02 * uTexel.w;
    for (int i = 1; i < 6; i++)
        c += texture(uPicture, at + inwards * float(i)).rgb;
    c /= 6.0;
#endif
#ifdef GLOW
    vec3 glow = texture(uGlow, at).rgb;
    c += glow * uEffects.x * (1.0 - c);
#endif
    c = (c - 0.5) * uEffects.z + 0.5 + uTint.w;
    c = mix(vec3(light(c)), c, uEffects.w);
    c = mix(c, uTint.rgb, uEffects.y * smoothstep(0.35, 1.9, dot(vAt, vAt)));
    oColour = vec4(c, 1.0);
}
