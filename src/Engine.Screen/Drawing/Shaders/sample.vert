// One triangle over the whole picture. What is the same in all of it or runs evenly, its corners work out.
uniform vec4 uShift;  // how far the eye was moved, in parts of half the picture; z: 1 if there is no picture before; w: pixels in each sample
uniform mat4 uBack;   // from a place in the picture, with its depth, to where that was in the picture before
uniform mat4 uWithin; // from there to a box from -1 to 1: only what stands in it is meant
uniform mat4 uToGround; // from there to a place in the picture of heights (xz) and to its values (y)
uniform vec4 uEffects;
uniform vec4 uTint;
uniform vec4 uTexel;
noperspective out vec2 vAt;
noperspective out vec4 vBack;   // for depth 0
flat out vec4 hBack;            // what depth adds to that
#ifdef MOVED
noperspective out vec4 vWithin;
flat out vec4 hWithin;
noperspective out vec4 vToGround;
flat out vec4 hToGround;
#else
flat out vec4 hEffects;
flat out vec4 hTint;
flat out vec4 hTexel;
#endif
flat out vec4 hShift;

void main()
{
    vAt = vec2(gl_VertexID == 1 ? 3.0 : -1.0, gl_VertexID == 2 ? 3.0 : -1.0);
    gl_Position = vec4(vAt, 0.0, 1.0);
    vec4 there = vec4(vAt - uShift.xy, -1.0, 1.0);
    vBack = uBack * there;
    hBack = uBack[2] * 2.0;
#ifdef MOVED
    vWithin = uWithin * there;
    hWithin = uWithin[2] * 2.0;
    vToGround = uToGround * there;
    hToGround = uToGround[2] * 2.0;
#else
    hEffects = uEffects;
    hTint = uTint;
    hTexel = uTexel;
#endif
    hShift = uShift;
}
