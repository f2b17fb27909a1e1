namespace Vostrane.Game;

/// <summary>Moves the menu's camera slowly back and forth in front of the two vehicles that a new player chooses from.</summary>
[Order(10)]
public class IntroFlight : Component
{
    /// <summary>
    /// Largest angle in degrees by which the camera swings to either side. A full swing there and back takes <see
    /// cref="Period"/> seconds.
    /// </summary>
    const float Swing = 38;
    const float Period = 40;

    /// <summary>Whether the camera is moving. If false, it stays where it is until a menu moves it.</summary>
    public bool animating;

    /// <summary>The two vehicles' positions; the camera moves around their middle.</summary>
    public GameObject[] around = [];

    float time;

    protected override void OnEnabled() => Steer(false);

    protected override void OnDisabled() => Steer(true);

    /// <summary>
    /// Switches the menu's normal camera control on or off, because it must not move the camera during this flight.
    /// </summary>
    /// <param name="usual">True to switch the normal control on.</param>
    void Steer(bool usual)
    {
        if (Get<MainMenuCameraController>() is { } controller)
            controller.Enabled = usual;
    }

    protected override void OnAfterFrame()
    {
        if (!animating || around.Length == 0)
            return;
        time += Clock.RealDelta;
        Vector3 middle = Vector3.Zero;
        Vector3 facing = Vector3.Zero;
        foreach (GameObject place in around)
            (middle, facing) = (middle + place.Position / around.Length, facing + place.Forward);
        float turn = Swing * MathF.Cos(time * MathF.Tau / Period);
        Vector3 way = Vector3.Transform(
            Vector3.Normalize(facing with { Y = 0 }),
            Angles.ToRotation(0, turn, 0)
        );
        Object.Position = middle + 8.5f * way + new Vector3(0, 1.7f, 0);
        Object.LookAt(middle + new Vector3(0, 0.9f, 0));
    }
}
