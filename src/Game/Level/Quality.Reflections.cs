namespace Vostrane.Game;

/// <summary>Part of the quality settings: the fixed cube maps that vehicles reflect while live reflections are off.</summary>
public partial class Quality
{
    // Reflection cube maps of the level, rendered once at the start point: one by day, one by night.
    CubeTexture? cubemap;
    CubeTexture? nightCube;

    /// <summary>Lets all vehicles reflect the level's fixed cube map, or the live surroundings if the renderer draws those.</summary>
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
