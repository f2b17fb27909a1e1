namespace Vostrane.Game;

public partial class ScalableTire
{
    /// <summary>Whether the tyre has models of mud in its tread, which are shown when it gets muddy.</summary>
    public bool hasMudder;
    bool snowMudder;
    float muddiness;
    int frames;

    protected override void OnFrame()
    {
        if (++frames % 4 != 0 || wheel == null)
            return;
        // While time stands still, as in photos, so do the wheels.
        spinWheel?.SetSpeed(
            Clock.TimeScale > 0 ? MathF.Abs(wheel!.angularVelocity * 3.6f * wheel.radius) : 0
        );
        if (!hasMudder)
            return;
        muddiness = wheel!.Mud.InTread;
        SetMudder(muddiness);
    }

    /// <summary>
    /// Attaches the models of the mud in the tread to the objects that scale the tyre, so that the mud follows the tyre's
    /// size. Returns false if the tyre has no such models.
    /// </summary>
    bool SetUpMud(TireReference tyre)
    {
        if (tyre.InsideScalerMud == null)
            return false;
        if (tyre.InsideScalerMud!.Parent is { Name: "InsideParentMud" })
            return true;
        Follow(tyre.InsideScalerMud, tyre.InsideScaler, "InsideParentMud");
        Follow(tyre.OutsideScalerMud, tyre.OutsideScaler, "OutsideParentMud");
        Follow(tyre.OutsideScalerMudBase, tyre.OutsideScaler, "OutsideParentBsMud");
        ShowMud(tyre, false);
        if (LevelList.Current.IsSnowy && wheel != null)
            SetMudderSnow(true, true);
        return true;
    }

    static void Follow(GameObject? mud, GameObject? scaler, string name)
    {
        if (mud == null || scaler == null)
            return;
        GameObject pivot = new(name, mud!.Parent);
        pivot.SetPose(mud.Position, mud.Rotation);
        pivot.SetParent(scaler, true);
        mud.SetParent(pivot, true);
        mud.LocalScale = Vector3.One;
    }

    /// <summary>
    /// Amount of mud in the tread from which on it stands out of it. Less is only a soft film in the grooves, which the tyre's
    /// shader draws.
    /// </summary>
    const float Brimful = 0.6f;

    /// <summary>Sets the amount of mud in the tread: 0 is clean, and the higher the value, the more the mud sticks out.</summary>
    void SetMudder(float inTread)
    {
        float mudd = MathF.Max(inTread - Brimful, 0) * 2;
        Set(tireRef);
        if (hasSecondDuallyWheel)
            Set(duallyTireRef);

        void Set(TireReference? tyre)
        {
            if (tyre == null)
                return;
            ShowMud(tyre!, mudd > 0.1f);
            if (mudd <= 0.1f)
                return;
            // Make the clods of mud more opaque the more mud there is, but keep their colour.
            if (tyre!.MudBaseRenderer is { Materials: [{ } clods, ..] } seat)
                seat.SetValue(0, "_Color", clods.Colour.WithAlpha(Maths.Clamp01(mudd)));
            if (tyre.OutsideScalerMud != null)
                tyre.OutsideScalerMud!.LocalScale = new Vector3(mudd / 3 + 0.75f);
        }
    }

    static void ShowMud(TireReference tyre, bool shown)
    {
        if (tyre.MudBaseRenderer != null)
            tyre.MudBaseRenderer!.Visible = shown;
        if (tyre.BlobsRenderer != null)
            tyre.BlobsRenderer!.Visible = shown;
    }

    /// <summary>Chooses whether the material in the tyre's tread looks like snow or like mud.</summary>
    /// <param name="snow">True for snow, false for mud.</param>
    /// <param name="force">True to set the look even if it seems unchanged, as for new models.</param>
    public void SetMudderSnow(bool snow, bool force)
    {
        if (snow == snowMudder && !force)
            return;
        snowMudder = snow;
        Set(tireRef);
        if (hasSecondDuallyWheel)
            Set(duallyTireRef);

        void Set(TireReference? tyre)
        {
            if (tyre == null)
                return;
            Wear(tyre!.MudBaseRenderer, snow ? "TyreSnow" : "TyreMud");
            Wear(tyre.BlobsRenderer, snow ? "TyreSnowLump" : "TyreMudLump");
        }

        static void Wear(MeshRenderer? renderer, string material)
        {
            if (renderer != null)
                renderer!.Materials = [MaterialLibrary.Get(material)];
        }
    }
}
