#include frame.glsl

in vec2 vPicture;
in vec4 vColour;
in vec4 vAir;
uniform sampler2D uPicture;
#ifndef SOFTWARE
in vec3 vSunlight;
in vec2 vBall;
in vec3 vPlace;
in float vSnow;
uniform vec4 uRight;
uniform vec4 uUp;
uniform vec4 uKind;     // x: lit; w: how much it shines
uniform float uBillows; // 1 for dust and smoke, which are clouds of many swirls
uniform float uSolid;   // 1 if only depths are written, as dense parts may do

// What is left of dust, snow and mud that fly between the camera and the vehicle which it follows: one sees the tyres, the ground on
// which they stand, and the tail. Water is clear enough to see the road through. In a photo only a cloud nearer to the lens than the
// whole vehicle thins out.
float veil()
{
    vec3 way = uSubject.xyz - uEye.xyz;
    vec3 off = vPlace - uEye.xyz;
    float part = dot(off, way) / dot(way, way);
    // Where the sight through this place passes the vehicle's middle.
    vec3 aside = (off / max(part, 0.01) - way) / uSubject.w;
    float apart = length(vec2(dot(aside, uRight.xyz), 0.85 * dot(aside, uUp.xyz)));
    if (uHigh.w > 0.0 && uSubject.w > 0.0 && uKind.x > 0.0 && uKind.w < 0.8)
        return mix(mix(0.12, 1.0, smoothstep(0.55, 1.05, apart)), 1.0, smoothstep(0.68, 0.92, part));
    float left = mix(0.30, 1.0, smoothstep(0.24, 0.46, apart));
    // The top of a cloud behind the vehicle would hang in the sky ahead of it, without the rest.
    left *= 1.0 - 0.92 * smoothstep(0.38, 0.65, dot(aside, uUp.xyz));
    left = mix(left, 1.0, max(smoothstep(0.95, 1.1, part), 0.4 * step(0.8, uKind.w)));
    return uSubject.w > 0.0 && uHigh.w == 0.0 && uKind.x > 0.0 ? left : 1.0;
}

// How dense dust is at a place, about 0.5 on average. Swirls stand in the air, not in the single puffs, so that all puffs together
// look like one cloud. Noises that slant through the air in different ways leave no streaks.
float swirlAt(vec3 p)
{
    float wide = texture(uNoise, p.xz * 0.17 + p.y * vec2(0.19, 0.11)).r
        + texture(uNoise, p.zx * vec2(0.23, -0.20) + p.y * vec2(-0.22, 0.26) + uEye.w * 0.01).r;
    float fine = texture(uNoise, p.xz * vec2(-0.61, 0.52) + p.y * vec2(0.57, 0.49)).r;
    return 0.36 * wide + 0.28 * fine;
}
#endif
out vec4 oColour;

void main()
{
    vec4 picture = texture(uPicture, vPicture);
    vec3 light = vColour.rgb;
    vec3 tone = picture.rgb * picture.rgb;
#ifndef SOFTWARE
    if (uBillows == 0.0)
    {
        picture.a *= veil();
        if (picture.a * vColour.a < 0.25 * uSolid)
            discard;
    }
    else
    {
        // Large clouds cover much of the picture, so whatever can't be seen isn't shaded.
        float rim = dot(vBall, vBall);
        if (rim >= 1.0)
            discard;
        float swirl = swirlAt(vPlace);
        // Dense dust is a body with a billowing rim. The thinner it gets, the more it tears into wisps, most of all where a puff ends.
        float torn = 0.44 + 0.22 * rim - 0.16 * min(2.5 * vColour.a, 1.0);
        picture.a = 1.3 * smoothstep(torn, torn + 0.2, swirl) * smoothstep(1.0, 0.3, rim) * veil();
        // By night dust is seen where lamps shine on it, and hardly elsewhere.
        picture.a *= 1.0 - 0.65 * uNight.w;
        if (picture.a * vColour.a < 0.004)
            discard;
        // Billows are bright on the side where the dust between them and the sun is thinner. That each puff is a ball shows a little, too.
        vec3 n = uRight.xyz * vBall.x + uUp.xyz * vBall.y - cross(uRight.xyz, uUp.xyz) * sqrt(max(1.0 - dot(vBall, vBall), 0.0));
        float thinner = swirl - swirlAt(vPlace + 0.4 * uToSun.xyz);
        light += vSunlight * clamp(0.2 * dot(n, uToSun.xyz) + 4.5 * thinner, -0.55, 0.6);
        light *= 0.88 + 0.16 * n.y;
        light = max(light, 0.35 * vColour.rgb);
        tone = mix(vec3(0.85), tone, 0.3);
        if (vSnow > 0.0)
        {
            // Powder is grains that one sees from near, and some of them flash in the sun.
            vec2 grains = vPlace.xz * vec2(0.21, -0.17) + vPlace.y * vec2(0.19, 0.23);
            float grain = texture(uNoise, grains).a;
            picture.a *= 1.0 + vSnow * 0.7 * (grain - 0.5);
            light += vSunlight * (vSnow * 2.5 * smoothstep(0.90, 0.97, texture(uNoise, grains.yx * 1.7).a));
        }
    }
#endif
    vec3 c = tone * light;
    oColour = vec4(finish(mix(c, vAir.rgb, vAir.a)).rgb, picture.a * vColour.a);
}
