namespace Vostrane.Game;

/// <summary>A row in the list of suspension types that a vehicle can have.</summary>
[Serializable]
public class AvailableSuspension
{
    public string name = "";
    public bool available;
}
