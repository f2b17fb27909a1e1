/*
 * Covers small helpers that have little to do with each other: the search among direct children, a
 * generator of chained copies, a free camera that stops the clock, and a burster that scales a
 * particle effect.
 */
namespace Vostrane.Tests;

public class UtilityTests : EngineTest
{
    [Fact]
    public void Components_are_found_among_direct_children_only()
    {
        GameObject car = new("Car");
        car.Add<ParticleBurster>();
        GameObject body = new("Body", car);
        new GameObject("Deep", body).Add<ParticleBurster>();
        // Neither the car's own burster nor the one two levels down counts, so the search finds
        // nothing yet.
        Assert.Null(car.GetComponentInDirectChildren<ParticleBurster>());
        ParticleBurster first = new GameObject("First", car).Add<ParticleBurster>();
        new GameObject("Second", car).Add<ParticleBurster>();
        Assert.Same(first, car.GetComponentInDirectChildren<ParticleBurster>());
    }

    [Fact]
    public void A_chain_grows_to_its_middle_and_is_replaced_by_the_next()
    {
        GameObject holder = new("Chain");
        new GameObject("Log", holder) { LocalPosition = new Vector3(0, 1, 0) };
        ObstacleGenerator chain = holder.Add<ObstacleGenerator>();
        (chain.amountOfClones, chain.offset, chain.checkeredX) = (5, new Vector3(1, 0, 2), true);
        (chain.scaleOffset, chain.scaleDownAfterHalf) = (2, true);
        // The second round must replace the first chain: six children again, the log and its five
        // copies, not eleven. The frame after Spawn lets the old copies go before they are
        // counted.
        for (int round = 0; round < 2; round++)
        {
            chain.Spawn();
            Frames(1);
            Assert.Equal(
                [1, 2, 4, 8, 4, 2],
                holder.Children.Select(static log => log.LocalScale.Y)
            );
        }
        Assert.Equal([0, 1, 0, 1, 0, 1], holder.Children.Select(static log => log.LocalPosition.X));
        // The last copy has the odd column's X of 1, the log's own height of 1, and five times the
        // offset of 2 along Z.
        Assert.Equal(new Vector3(1, 1, 10), holder.Children[5].LocalPosition);
    }

    [Fact]
    public void The_camera_flies_while_the_world_stands()
    {
        Camera camera = new GameObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        new GameObject("Tools").Add<CameraFreeflight>();
        Hands.Press(Key.F8);
        Hands.Frame(static () => Input.SetKey(Key.W, true));
        // Taken while flying. The camera has to move over the next 30 frames although this time
        // stays the same; the second F8 lets it run on.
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
        // Set after the component was added but before its first frame, and it must still count.
        // Half of 11 and 21 is 5.5 and 10.5, cut to 5 and 10. The burster also has to start the
        // effect, since PlayAtStart is off.
        blow.Add<ParticleBurster>().intensity = 0.5f;
        Frames(3);
        Assert.Equal(new(0, 5, 10), Assert.Single(sparks.Bursts));
        Assert.Equal(new Vector2(1, 2), sparks.Speed);
        Assert.True(sparks.IsPlaying);
    }
}
