namespace Vostrane.Game;

/// <summary>The part of the level's camera that places it for the photo mode.</summary>
public partial class CarCameras
{
    /// <summary>Degrees that the photo mode's sliders for the field of view and for the sideways turn add at 1.</summary>
    const float LensRange = 30;

    /// <summary>The photo mode's present view, which its sliders change; null while no photo is taken.</summary>
    PhotoView? photo;

    /// <summary>
    /// Shows the vehicle from the given view at once. The photo mode's sliders change it from there; null returns to the chase
    /// view.
    /// </summary>
    internal void Show(PhotoView? view)
    {
        photo = view;
        (screenshotMode, pitchMod) = (view != null, 0);
        if (view is { } shown)
            yawAngle = shown.Around + 180;
        ResetCamera();
    }

    /// <summary>Places the camera for a photo: where the view says, changed by the photo mode's sliders and the mouse.</summary>
    void StandForPhoto(in PhotoView view)
    {
        // The camera's least height above ground and water in metres.
        const float Lowest = 0.3f;
        float zoom = Math.Clamp(1 + scrDistanceMod2 + scrDistanceMod3, 0.3f, 4);
        float field = Math.Clamp(view.FieldOfView + LensRange * scrFovMod, 4, 100);
        float wider = field / view.FieldOfView;
        // A slider moves the picture equally far with each lens and from each distance. This is 1 for the view while driving.
        float scale =
            zoom
            * view.Distance
            * MathF.Tan(view.FieldOfView / 2 * Angles.ToRadians)
            / (preSetDistance * MathF.Tan(fov / 2 * Angles.ToRadians));
        float heading = Angles.FromRotation(target!.Rotation).Y;
        PhotoView shown = view with
        {
            Around = yawAngle + 180,
            Distance = zoom * view.Distance,
            Rise = zoom * view.Rise + scale * (pitchMod + 4 * scrPanVMod),
            Past =
                wider * (view.Past + new Vector2(LensRange * scrLRMod * view.FieldOfView / fov, 0)),
            Roll = view.Roll + 45 * scrRollMod,
        };
        Vector3 right = Vector3.Transform(
            -Vector3.UnitX,
            Angles.ToRotation(0, heading + shown.Around, 0)
        );
        Vector3 shift = scale * (4 * scrPanMod * right + 4 * scrPanVMod * Vector3.UnitY);
        Vector3 subject = shown.SubjectOf(target.Position, heading) + shift;
        Vector3 eye = shown.EyeFor(target.Position, heading) + shift;
        eye = Vector3.Lerp(subject, eye, FreeWay(subject, eye) / Vector3.Distance(subject, eye));
        if (level.Living()?.File is { } land)
            eye.Y = MathF.Max(
                eye.Y,
                (land.WaterAt(eye.X, eye.Z) ?? land.HeightAt(eye.X, eye.Z)) + Lowest
            );
        thisCamera!.FieldOfView = field;
        Position = eye;
        Rotation = shown.LookFrom(eye, subject + new Vector3(0, 2 * scale * scrHeightMod, 0));
        Renderer.Subject = (subject, view.Size);
    }

    /// <summary>
    /// Fraction, from 0 to 1, of the way from a photo's subject to a camera position that is free of walls and other obstacles.
    /// </summary>
    internal float FreePart(Vector3 subject, Vector3 eye) =>
        FreeWay(subject, eye) / Vector3.Distance(subject, eye);
}
