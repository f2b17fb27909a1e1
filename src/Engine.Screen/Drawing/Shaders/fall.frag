#include frame.glsl
#include stream.glsl

in vec3 vPlace;
in vec4 vAir;
in vec4 vStream;
in vec2 vRough;
uniform vec4 uShallow;
uniform vec4 uDeep;
out vec4 oColour;

void main()
{
    // It parts into threads, between which the rock shows, and most of all at its sides.
    vec4 threads = carried(vStream.zw, vec2(7.0, 0.0), vec2(0.028, 0.33));
    vec4 curtain = carried(vStream.zw, vec2(5.0, 0.0), vec2(0.011, 0.085));
    float side = min(vRough.y, 1.0 - vRough.y) * 2.0;
    float dense = threads.g * 0.75 + curtain.r * 0.5 + threads.b * 0.3 - 0.62 * (1.0 - smoothstep(0.0, 0.45, side));
    // Over the lip it still holds together, clear as it came; at its foot all is foam.
    float whole = 1.0 - smoothstep(0.02, 0.22, vRough.x);
    float foam = smoothstep(0.78, 1.0, vRough.x);
    dense += 0.30 * whole + 0.55 * foam * smoothstep(0.0, 0.3, side);
    float open;
    float sun = sunAt(vPlace, open);
    vec3 white = uSun.rgb * (sun * max(uToSun.y, 0.2)) + uAbove.rgb * open + glowThere;
    vec3 thin = mix(uDeep.rgb + uShallow.rgb, vec3(1.0), 0.5) * 0.6;
    vec3 c = white * mix(thin, vec3(0.95), smoothstep(0.55, 1.05, dense) * (1.0 - 0.6 * whole));
    float alpha = fromBehind(vPlace) ? 0.0 : smoothstep(0.42, 0.80, dense) * 0.96;
    oColour = vec4(finish(mix(c, vAir.rgb, vAir.a)).rgb, alpha);
}
