#include frame.glsl

in vec3 vPlace;
in vec3 vNormal;
in vec2 vPicture;
in vec4 vColour;
in vec4 vAir;

uniform vec4 uTint;
uniform vec4 uKind; // x: lit, y: round, z: of a tyre's track, how much wider than the tyre it is
uniform sampler2D uPicture;
out vec4 oColour;

// A tyre's track in loose ground. Only its light and shade are drawn over the ground, whose own colour and grain stay: it is a dent with
// steep sides, lugs have printed its floor, and what they pushed aside lies along it.
vec4 dent()
{
    // From the middle of the track (0) to the tyre's edge (1), and on over the earth beside it.
    float across = (vPicture.x - 0.5) * 2.0 * uKind.z;
    // Its edges crumble.
    vec4 crumbs = texture(uNoise, vPlace.xz * 0.6 + vPlace.y);
    float aside = abs(across) + 0.18 * (crumbs.b - 0.5) + 0.16 * (crumbs.g - 0.5);
    float inside = smoothstep(1.02, 0.80, aside);
    float print = texture(uPicture, vec2(clamp(across * 0.5 + 0.5, 0.0, 1.0), vPicture.y)).a * inside;
    float rising = smoothstep(0.50, 0.90, aside) * smoothstep(1.12, 0.95, aside);
    float falling = smoothstep(1.05, 1.20, aside) * smoothstep(uKind.z, 1.25, aside);
    vec3 flat_ = normalize(vNormal);
    vec3 side = normalize(dFdx(vPlace) * dFdx(vPicture.x) + dFdy(vPlace) * dFdy(vPicture.x) + vec3(0.00001));
    vec3 n = normalize(flat_ + side * (sign(across) * (0.40 * falling - 0.60 * rising)));
    float open;
    vec3 sun = uSun.rgb * sunAt(vPlace, open);
    vec3 level = sun * max(dot(flat_, uToSun.xyz), 0.0) + skyLight(flat_) * open + lampLight(vPlace, flat_);
    vec3 light = sun * max(dot(n, uToSun.xyz), 0.0) + skyLight(n) * open + lampLight(vPlace, n);
    vec3 earth = vColour.rgb * vColour.rgb * 2.5;
    // Light shines through snow and pale sand, so that their shade is soft and takes the sky's colour.
    float pale = smoothstep(0.30, 0.60, earth.g);
    // However low the sun, no edge is a line of ink.
    float share = max(light.g / max(level.g, 0.0001), mix(0.5, 0.7, pale)) * (1.0 - 0.16 * inside - 0.20 * print);
    float strength = min(vColour.a * 1.8, 1.0) * (1.0 - vAir.a) * smoothstep(90.0, 40.0, distance(vPlace, uEye.xyz));
    return share < 1.0
        ? vec4(finish(earth * mix(level * 0.06, skyLight(flat_) * 0.55, pale)).rgb, (1.0 - sqrt(share)) * strength * (1.0 - 0.25 * pale))
        : vec4(finish(earth * level * 1.25).rgb, min(share - 1.0, 0.4) * strength);
}

void main()
{
    // Rubber on tarmac is black and lies flat.
    if (uKind.z > 0.0 && vColour.r > 0.02)
    {
        oColour = dent();
        return;
    }
    vec2 at = vPicture;
    at.x = uKind.z > 0.0 ? clamp((at.x - 0.5) * uKind.z + 0.5, 0.0, 1.0) : at.x;
    vec4 base = texture(uPicture, at) * vColour * uTint;
    vec3 c = base.rgb * base.rgb;
    vec3 n = normalize(vNormal);
    if (uKind.y > 0.0)
    {
        // The band stands for a rope: its edges look away to the sides.
        float across = vPicture.x * 2.0 - 1.0;
        vec3 side = normalize(dFdx(vPlace) * dFdx(vPicture.x) + dFdy(vPlace) * dFdy(vPicture.x) + vec3(0.00001));
        n = normalize(n * sqrt(max(0.05, 1.0 - across * across)) + side * across);
        c *= 0.75 + 0.25 * sin(vPicture.y * 160.0 + across * 3.0);
    }
    if (uKind.x > 0.0)
    {
        float open;
        float sun = sunAt(vPlace, open);
        c *= uSun.rgb * (max(dot(n, uToSun.xyz), 0.0) * sun) + skyLight(n) * open + lampLight(vPlace, n);
    }
    oColour = vec4(finish(mix(c, vAir.rgb, vAir.a)).rgb, base.a);
}
