#include frame.glsl

in vec2 vPicture;
in vec4 vColour;
in vec4 vAir;
uniform sampler2D uPicture;
#ifndef SOFTWARE
in vec3 vSunlight;
in vec2 vBall;
in vec3 vPlace;
uniform vec4 uRight;
uniform vec4 uUp;
uniform float uBillows; // 1 for dust and smoke, which are clouds of many swirls
#endif
out vec4 oColour;

void main()
{
    vec4 picture = texture(uPicture, vPicture);
    vec3 light = vColour.rgb;
    vec3 tone = picture.rgb * picture.rgb;
#ifndef SOFTWARE
    if (uBillows > 0.0)
    {
        // Swirls stand in the air, not in the single puffs, so that all puffs together look like one cloud.
        // Two noises that slant through the air in different ways leave no streaks.
        float swirl = 0.5 * texture(uNoise, vPlace.xz * 0.17 + vPlace.y * vec2(0.19, 0.11)).r
            + 0.5 * texture(uNoise, vPlace.zx * vec2(0.23, -0.20) + vPlace.y * vec2(-0.22, 0.26) + uEye.w * 0.01).r;
        picture.a *= mix(1.0, smoothstep(0.38, 0.62, swirl) * 1.7, 0.9 * uBillows);
        // By night dust is seen where lamps shine on it, and hardly elsewhere.
        picture.a *= 1.0 - 0.5 * uNight.w;
        // Each puff is lit as a ball of dust: bright towards the sun, darker on its other side and below.
        vec3 n = uRight.xyz * vBall.x + uUp.xyz * vBall.y - cross(uRight.xyz, uUp.xyz) * sqrt(max(1.0 - dot(vBall, vBall), 0.0));
        light += vSunlight * (0.9 * dot(n, uToSun.xyz) - 0.10 + 1.2 * (swirl - 0.5));
        light *= 0.88 + 0.16 * n.y;
        light = max(light, 0.2 * vColour.rgb);
        tone = mix(vec3(0.85), tone, 0.3);
    }
#endif
    vec3 c = tone * light;
    oColour = vec4(finish(mix(c, vAir.rgb, vAir.a)).rgb, picture.a * vColour.a);
}
