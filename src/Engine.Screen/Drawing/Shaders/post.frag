in vec2 vAt;
uniform sampler2D uPicture;
uniform sampler2D uGlow;
uniform vec4 uEffects; // bloom, vignette, contrast, saturation
uniform vec4 uTint;    // vignette colour, brightness
uniform vec4 uTexel;   // 1 / size of the scene's picture, sharpness, radial blur
out vec4 oColour;

void main()
{
    vec2 at = vAt * 0.5 + 0.5;
    vec3 c = texture(uPicture, at).rgb;
#ifdef SHARPEN
    vec3 around = texture(uPicture, at + vec2(uTexel.x, 0.0)).rgb + texture(uPicture, at - vec2(uTexel.x, 0.0)).rgb
        + texture(uPicture, at + vec2(0.0, uTexel.y)).rgb + texture(uPicture, at - vec2(0.0, uTexel.y)).rgb;
    c = clamp(c + (c - around * 0.25) * uTexel.z, 0.0, 1.0);
#endif
#ifdef RADIAL
    vec2 inwards = vAt * dot(vAt, vAt) * -0.02 * uTexel.w;
    for (int i = 1; i < 6; i++)
        c += texture(uPicture, at + inwards * float(i)).rgb;
    c /= 6.0;
#endif
    vec3 glow = texture(uGlow, at).rgb;
    c += glow * uEffects.x * (1.0 - c);
    c = (c - 0.5) * uEffects.z + 0.5 + uTint.w;
    c = mix(vec3(dot(c, vec3(0.3, 0.59, 0.11))), c, uEffects.w);
    c = mix(c, uTint.rgb, uEffects.y * smoothstep(0.35, 1.9, dot(vAt, vAt)));
    oColour = vec4(c, 1.0);
}
