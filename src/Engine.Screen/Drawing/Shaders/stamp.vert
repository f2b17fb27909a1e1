uniform vec4 uAcross;
uniform vec2 uCorner;
out vec2 vPicture;

void main()
{
    vPicture = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    vec2 at = uCorner + uAcross.xy * vPicture.x + uAcross.zw * vPicture.y;
    gl_Position = vec4(at * 2.0 - 1.0, 0.0, 1.0);
}
