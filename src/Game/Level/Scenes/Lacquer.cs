namespace Vostrane.Game;

/// <summary>
/// Colour of a parked vehicle in a level. Many of these vehicles share one model, so each gets a colour of its own.
/// </summary>
public sealed class Lacquer : Component
{
    const string Paints = "Parked";
    const string Glass = "ParkedGlass";

    [LevelValue]
    Color colour = Color.White;

    public void Dry()
    {
        foreach (MeshRenderer part in Object.GetAllInChildren<MeshRenderer>(true))
            for (int slot = 0; slot < part.Materials.Count; slot++)
                if (
                    part.Materials[slot] is { Name: { } name }
                    && name.StartsWith(Paints, StringComparison.Ordinal)
                    && name != Glass
                )
                    part.OwnMaterial(slot).Colour = colour;
    }
}
