// Noise that runs along: two layers take turns, so that none is drawn out where the water is faster.
const float TURN = 2.4; // seconds
vec4 carried(vec2 at, vec2 speed, vec2 scale)
{
    vec2 turn = fract(vec2(uEye.w / TURN, uEye.w / TURN + 0.5));
    vec2 gone = (turn - 0.5) * TURN;
    vec4 a = texture(uNoise, (at - speed * gone.x) * scale);
    vec4 b = texture(uNoise, (at - speed * gone.y) * scale + 0.37);
    return mix(a, b, abs(turn.x * 2.0 - 1.0));
}

// Who looks over a fall's lip sees the water go, not the back of the curtain through it.
bool fromBehind(vec3 place)
{
    vec3 up = cross(dFdx(place), dFdy(place));
    return up.y * dot(up, uEye.xyz - place) < 0.0;
}
