// Carries a picture over as it is.
uniform sampler2D uPicture;
uniform vec2 uCorner; // where its first pixel goes
out vec4 oColour;

void main()
{
    oColour = texelFetch(uPicture, ivec2(gl_FragCoord.xy - uCorner), 0);
}
