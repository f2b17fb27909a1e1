// Puts back what was kept of a picture's depths.
uniform sampler2D uPicture;

void main()
{
    gl_FragDepth = texelFetch(uPicture, ivec2(gl_FragCoord.xy), 0).r;
}
