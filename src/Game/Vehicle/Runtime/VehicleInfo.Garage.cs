namespace Vostrane.Game;

public partial class VehicleInfo
{
    /// <summary>Place among the owned vehicles, or a number of its own from 10 on.</summary>
    public int garageId;
}
