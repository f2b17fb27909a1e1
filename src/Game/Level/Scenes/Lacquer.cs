namespace Vostrane.Game;

/// <summary>
/// Paint for a vehicle that stands in a level: many are of one model, so each gets a colour of its own.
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
