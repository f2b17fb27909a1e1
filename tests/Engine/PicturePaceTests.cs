/*
 * Plays one second on a screen with the given number of pictures per second and checks that drawn
 * things move in equal steps, though game frames run only about sixty times. For each picture the
 * pace tells whether a frame is due: if so RunFrame moves things, else DrawPicture shows them
 * again for the PicturePart just set. The Loop.Draw handler notes what is shown, and the steps
 * between neighbouring notes are compared afterwards.
 */
namespace Vostrane.Tests;

public sealed class PicturePaceTests : EngineTest
{
    sealed class Driver : Component
    {
        protected internal override void OnFrame()
        {
            Object.Position += new Vector3(0, 0, 20 * Clock.Delta);
            Object.Rotate(Vector3.UnitY, 90 * Clock.Delta);
        }
    }

    /// <summary>Looks from behind, as the camera in the game does: after everybody has moved.</summary>
    sealed class Follower : Component
    {
        public GameObject? followed;

        protected internal override void OnAfterFrame() =>
            Object.Position = followed!.Position - new Vector3(0, -2, 7);
    }

    [Theory]
    [InlineData(75)]
    [InlineData(144)]
    [InlineData(165)]
    [InlineData(240)]
    public void MotionHasEvenStepsOnQuickScreens(int pictures)
    {
        GameObject truck = new("Truck");
        truck.Add<Driver>();
        GameObject lamp = new("Lamp", truck) { LocalPosition = new Vector3(0, 0, 2) };
        GameObject camera = new("Camera");
        camera.Add<Follower>().followed = truck;
        List<(float Truck, float Camera, float Heading)> shown = [];
        Loop.Draw += () =>
            shown.Add(
                (
                    truck.Position.Z,
                    camera.Position.Z,
                    MathF.Atan2(lamp.Position.X, lamp.Position.Z - truck.Position.Z)
                )
            );
        PicturePace pace = new();
        pace.Begin(0);
        int frames = 0;
        for (int i = 1; i < pictures; i++)
        {
            double now = i / (double)pictures;
            float due = pace.FrameDue(now);
            Loop.PicturePart = pace.Part(now);
            if (due > 0)
            {
                Loop.RunFrame(due);
                frames++;
            }
            else
                Loop.DrawPicture();
        }
        Assert.InRange(frames, 58, 60);
        // The first two frames have none before them to begin from.
        int settled = pictures / 20;
        // A twentieth of a second is left out: 3 pictures at 75, 12 at 240.
        for (int i = settled; i < shown.Count; i++)
        {
            Assert.Equal(20f / pictures, shown[i].Truck - shown[i - 1].Truck, 0.002f);
            Assert.Equal(20f / pictures, shown[i].Camera - shown[i - 1].Camera, 0.002f);
            // Adding 7π, three and a half turns, keeps the remainder positive and centres it on π,
            // so a step across the seam of Atan2 counts like any other: -2π + 0.01 becomes 5π +
            // 0.01, the remainder is π + 0.01 and the step 0.01.
            float turned =
                (shown[i].Heading - shown[i - 1].Heading + 7 * MathF.PI) % (2 * MathF.PI);
            Assert.Equal(MathF.PI / 2 / pictures, turned - MathF.PI, 0.001f);
        }
        // Rules never see where pictures have shown things.
        Assert.Equal(Clock.Time * 20, truck.Position.Z, 0.01);
    }
}
