namespace Vostrane.Game;

/// <summary>Whether a vehicle can have a certain suspension type.</summary>
[Serializable]
public class AvailableSuspension
{
    public string name = "";
    public bool available;
}
