namespace Vostrane.Game;

/// <summary>
/// Reflections on vehicles at low quality, where no picture of the land around them is kept up to date.
/// </summary>
public partial class Quality
{
    // Reflection pictures of the level from the start place, by day and by night.
    CubeTexture? cubemap;
    CubeTexture? nightCube;

    /// <summary>Lets all vehicles mirror the level's picture, or the land around them again if that is drawn.</summary>
    public void SetCubeMaps()
    {
        CubeTexture? shown =
            Renderer.Reflections ? null
            : Get<StartGame>()!.isNight ? nightCube ??= Capture()
            : cubemap ??= Capture();
        foreach (VehicleInfo vehicle in GameObject.FindAll<VehicleInfo>(true))
            vehicle.Dirt.SetCube(shown);
    }

    CubeTexture Capture()
    {
        CubeTexture made = new(64);
        made.Capture(
            PlayerVehicle.StartPlace!.Position + new Vector3(0, 2, 0),
            ~(1u << Layers.Vehicle)
        );
        return made;
    }
}
