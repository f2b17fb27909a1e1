#include frame.glsl

in vec3 vPlace;
in vec3 vNormal;
in vec2 vPicture;
in vec4 vColour;
in vec4 vAir;

uniform vec4 uTint;
uniform vec4 uKind; // x: lit, y: round
uniform sampler2D uPicture;
out vec4 oColour;

void main()
{
    vec4 base = texture(uPicture, vPicture) * vColour * uTint;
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
