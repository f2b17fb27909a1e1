namespace Vostrane.Game;

/// <summary>Another player's name above his vehicle, with a mark if blows break its wheels and springs.</summary>
public class LookAtCameraNametag : Component
{
    /// <summary>Metres above the vehicle, and level metres to the camera from which it can't be read any more.</summary>
    const float Height = 4;
    const float Reach = 180;

    /// <summary>Frames from one look at the vehicle to the next.</summary>
    const int Pause = 90;

    public WorldText? text;
    public VehicleInfo? vehicleInfo;
    string name = "";
    int frames;

    protected override void OnCreated()
    {
        text = GetInChildren<WorldText>(true);
        vehicleInfo = GetInParents<VehicleInfo>(true);
    }

    protected override void OnFirstFrame() => Refresh(vehicleInfo!.myName);

    /// <summary>Shows a name; nobody needs one above his own vehicle.</summary>
    public void Refresh(string txt)
    {
        name = txt;
        Object.Active = !vehicleInfo!.MySim();
        Write();
    }

    void Write()
    {
        string mark =
            !vehicleInfo!.GetMechanicalDamageAllowed() ? ""
            : vehicleInfo.GetRealsiticMechanicalDamageAllowed()
                ? " <color=#ff3b30><sprite name=\"wrench\"></color>"
            : " <sprite name=\"wrench\">";
        text!.Content = name + mark;
    }

    protected override void OnFrame()
    {
        Vector3 place = vehicleInfo!.Position;
        Object.Position = place + new Vector3(0, Height, 0);
        if (Camera.Main is { } camera)
            text!.Enabled = ((camera.Position - place) with { Y = 0 }).Length() <= Reach;
        if (++frames % Pause == 0)
            Write();
    }
}
