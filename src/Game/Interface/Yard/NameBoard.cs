namespace Vostrane.Game;

/// <summary>A low board on the ground at a vehicle's front corner, with its name. The selected vehicle's has a bright frame.</summary>
public sealed class NameBoard : Component
{
    const float Width = 1.3f;
    const float Height = 0.26f;

    /// <summary>
    /// Distance in metres from the vehicle's centre line to its name board. The board must stand beside the wheels, which are
    /// up to 1.2 m from that line.
    /// </summary>
    const float Aside = 1.7f;

    static readonly Color ink = new(0.96f, 0.95f, 0.91f);
    static readonly Color ground = new(0.08f, 0.1f, 0.12f);
    static readonly Color frame = new(0.36f, 0.38f, 0.4f);
    static readonly Color brightFrame = new(1, 0.42f, 0.06f);

    readonly Material writing = new("NameBoard", "Matte");
    readonly Material edge = new("NameBoardFrame", "Matte");

    public string Text { get; private set; } = "";

    public static NameBoard Make(GameObject parent)
    {
        GameObject made = new("NameBoard", parent);
        NameBoard board = made.Add<NameBoard>();
        MeshRenderer back = made.Add<MeshRenderer>();
        back.Mesh = Shapes.Box(new Vector3(Width + 0.05f, Height + 0.05f, 0.03f));
        back.Materials = [board.edge];
        GameObject face = new("Name", made) { LocalPosition = new Vector3(0, 0, 0.018f) };
        MeshRenderer written = face.Add<MeshRenderer>();
        written.Mesh = Shapes.Sheet(Width, Height);
        written.Materials = [board.writing];
        return board;
    }

    /// <summary>
    /// Places the sign beside a vehicle's front wheel, facing the menu's camera. nose is the distance in metres from the
    /// vehicle's position to its front end.
    /// </summary>
    public void Show(string text, bool bright, GameObject place, float nose, bool right)
    {
        float side = right ? 1 : -1;
        Object.SetPose(
            place.Position
                + place.Forward * (0.3f * nose)
                + place.Right * (side * Aside)
                + new Vector3(0, Height / 2, 0),
            place.Rotation * Angles.ToRotation(-35, side * 50, 0)
        );
        edge.Colour = bright ? brightFrame : frame;
        if (Text == text)
            return;
        Text = text;
        writing.SetTexture("_MainTex", WrittenPicture.Of(text, 640, 128, ink, ground));
    }
}
