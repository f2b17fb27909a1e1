namespace Vostrane.Game;

/// <summary>The part of the level's camera that places it for the photo mode.</summary>
public partial class CarCameras
{
    /// <summary>Degrees that are added to the field of view when the photo mode's slider for it is at 1.</summary>
    const float LensRange = 30;

    /// <summary>
    /// Returns how many times higher than usual the camera must be if it is <c>zoom</c> times as far away as usual.
    /// </summary>
    static float HeightFor(float zoom) => (zoom - 1) / 2.5f + 1;

    /// <summary>
    /// Fraction, from 0 to 1, of the way from the vehicle to a camera position that is free of walls and other obstacles.
    /// </summary>
    internal float FreePart(Vector3 eye)
    {
        Vector3 from = target!.Position + Vector3.UnitY;
        return FreeWay(from, eye) / Vector3.Distance(from, eye);
    }

    /// <summary>Shows the vehicle from the given view at once, by setting the same values as the photo mode's sliders.</summary>
    internal void Show(in PhotoView view)
    {
        screenshotMode = true;
        float zoom = view.Distance / preSetDistance;
        float high = HeightFor(zoom);
        float body = target!.Position.Y;
        (scrDistanceMod2, scrFovMod) = (
            zoom - zoomAmount - scrDistanceMod3,
            (view.FieldOfView - fov) / LensRange
        );
        scrLRMod = view.Aside / LensRange;
        yawAngle = view.Around + 180;
        pitchMod = (view.Eye - body) / high - height;
        // The camera is placed twice. The first time only measures how low the rear wheels hang, because the point that the
        // camera looks at depends on that.
        ResetCamera();
        scrHeightMod = ((view.Aim - body - whlOffset) / high - height - pitchAngle) / 2;
        ResetCamera();
    }
}
