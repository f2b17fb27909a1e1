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
        vec2 at = vPlace.xz * 0.16 + vPlace.y * vec2(0.21, 0.13);
        float swirl = 0.6 * texture(uNoise, at).r + 0.4 * texture(uNoise, at * 2.7 + uEye.w * 0.01).g;
        picture.a *= mix(1.0, smoothstep(0.36, 0.64, swirl) * 1.7, 0.9 * uBillows);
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
