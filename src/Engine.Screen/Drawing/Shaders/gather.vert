// One triangle over the full picture. What is the same in all of it or runs evenly, its corners work out.
uniform usampler2D uSamples;
uniform sampler2D uBefore;
uniform vec4 uShift; // how far the eye was moved, in samples; grain
noperspective out vec2 vSample; // where the pixel lies among the samples
flat out vec4 hFull;  // size of the full picture, and 1 / size
flat out vec4 hScale; // the last sample, and pixels in each
flat out float hGrain;

void main()
{
    vec2 at = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
    gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
    vec2 samples = vec2(textureSize(uSamples, 0));
    vec2 full = vec2(textureSize(uBefore, 0));
    vSample = at * samples + uShift.xy;
    hFull = vec4(full, 1.0 / full);
    hScale = vec4(samples - 1.0, full / samples);
    hGrain = uShift.z;
}
