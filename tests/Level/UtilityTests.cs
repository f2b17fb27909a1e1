namespace Vostrane.Tests;

public class UtilityTests : EngineTest
{
    [Fact]
    public void Components_are_found_among_direct_children_only()
    {
        GameObject car = new("Car");
        car.Add<FollowTransform>();
        GameObject body = new("Body", car);
        new GameObject("Deep", body).Add<FollowTransform>();
        Assert.Null(car.GetComponentInDirectChildren<FollowTransform>());
        FollowTransform first = new GameObject("First", car).Add<FollowTransform>();
        FollowTransform second = new GameObject("Second", car).Add<FollowTransform>();
        Assert.Same(first, car.GetComponentInDirectChildren<FollowTransform>());
        Assert.Equal([first, second], car.GetComponentsInDirectChildren<FollowTransform>());
    }

    [Fact]
    public void The_camera_flies_while_the_world_stands()
    {
        Camera camera = new GameObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        new GameObject("Tools").Add<CameraFreeflight>();
        Hands.Press(Key.F8);
        Hands.Frame(static () => Input.SetKey(Key.W, true));
        double time = Clock.Time;
        for (int i = 0; i < 30; i++)
            Hands.Frame();
        Hands.Frame(static () => Input.SetKey(Key.W, false));
        Assert.InRange(camera.Position.Z, 5, 8);
        Assert.Equal(time, Clock.Time);
        Hands.Press(Key.F8);
        Hands.Frame();
        Assert.True(Clock.Time > time);
    }

    [Fact]
    public void Effect_bursts_as_strongly_as_asked_right_after_it_was_made()
    {
        GameObject blow = new("Blow");
        ParticleSystem sparks = blow.Add<ParticleSystem>();
        (sparks.PlayAtStart, sparks.Speed) = (false, new(2, 4));
        sparks.Bursts = [new(0, 11, 21)];
        blow.Add<ParticleBurster>().intensity = 0.5f;
        Frames(3);
        Assert.Equal(new(0, 5, 10), Assert.Single(sparks.Bursts));
        Assert.Equal(new Vector2(1, 2), sparks.Speed);
        Assert.True(sparks.IsPlaying);
    }
}
