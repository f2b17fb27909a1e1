namespace Vostrane.Game;

/// <summary>Carries the menu's camera slowly to and fro before the two vehicles that a newcomer will choose from.</summary>
[Order(10)]
public class IntroFlight : Component
{
    /// <summary>Half the way's angle in degrees, and the seconds that it takes there and back.</summary>
    const float Swing = 38;
    const float Period = 40;

    /// <summary>The flight is on. If off, the camera stays where it is until a menu wants it.</summary>
    public bool animating;

    /// <summary>Places of the vehicles that the flight passes.</summary>
    public GameObject[] around = [];

    float time;

    protected override void OnEnabled() => Steer(false);

    protected override void OnDisabled() => Steer(true);

    /// <summary>Turns the menu's usual camera control on or off, since only one may move the camera.</summary>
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
